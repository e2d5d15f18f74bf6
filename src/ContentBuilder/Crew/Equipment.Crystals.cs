using Velmora.Tables;
using static Velmora.ContentBuilder.Crew;
using static Velmora.Tables.Goods;

namespace Velmora.ContentBuilder;

// What is set into equipment, and what it does there.
static partial class Equipment
{
    const int firstCrystal = 302, firstBuff = 33000, aBuffLevel = 50, sharp = 1, calm = 2;
    static readonly string[] sizes = ["chip", "crystal", "prism", "heart"],
        camps = ["the Selvane", "the navy", "the Humfolk", "the Strays"];

    /// <param name="Type">A sharp one strikes harder at its camp, a calm one keeps its blows off.</param>
    /// <param name="Camp">From 1 on, as heroes have it.</param>
    sealed record Crystal(int Size, int Type, int Camp)
    {
        int Kind => (Type - 1) * camps.Length + Camp;
        /// <summary>The ids that the bag knows: by size, then by kind.</summary>
        public int Id => firstCrystal + Size * 2 * camps.Length + Kind - 1;
        public int Buff => firstBuff + Kind;
        public Crystal Bigger => this with { Size = Size + 1 };

        public string Name(Numbers wear) => $"{(Type == sharp ? "Sharp" : "Calm")} {wear.Word("crystal", Camp - 1)} {sizes[Size]}";
        public string Effect(Numbers wear)
        {
            var (share, camp) = ($"{wear["crystal worth", Size]}%", camps[Camp - 1]);
            return "In a piece of equipment it " + (Type == sharp ? $"adds {share} to the damage done to {camp}."
                : $"takes {share} off the damage taken from {camp}.");
        }
    }

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Crystals(Content content)
    {
        if (!content.Has("tables/crew/equipment.txt")) return [];
        var wear = new Numbers(content.Recipe("tables/crew/equipment.txt"));
        Crystal[] all = [.. from size in Enumerable.Range(0, sizes.Length)
                            from type in (int[])[sharp, calm]
                            from camp in Enumerable.Range(1, camps.Length)
                            select new Crystal(size, type, camp)];
        // All sizes of a kind share one buff, which grows with them.
        var (kinds, growing) = (all.Where(one => one.Size == 0).ToArray(), all.Where(one => one.Size < sizes.Length - 1));
        return
        [
            ("item", Table(all, one => one.Id, one => InBag(one, wear))),
            ("crystal_item", Table(all, one => one.Id, one => InPiece(one, wear))),
            ("compound_crystal", Table(growing, one => one.Id, one => Combining(one, wear))),
            ("imbue_srystal", Steps(firstBroken, colours, _ => Steps(1, steps, step => Imbuing(step, wear)))),
            ("role_buff", Table(kinds, one => one.Buff, one => Buff(one, wear))),
            ("role_buff_function", Table(kinds, one => one.Buff, Changes)),
        ];
    }

    static JsonValue InBag(Crystal one, Numbers wear) => new()
    {
        ["ItemType"] = crystal, ["BagType"] = 2, ["Name"] = one.Name(wear), ["Icon"] = $"item-{one.Id}", ["Resource"] = "",
        ["MaxCount"] = 9999, ["Quality"] = one.Size + 2, ["Description"] = one.Effect(wear), ["SortVal"] = 30,
        ["Price"] = 200 * (one.Size + 1), ["Path"] = "0", ["EnchantValue"] = 0, ["IsUsed"] = 0, ["UseLevel"] = 0, ["Value"] = 0,
        ["ChangeList"] = JsonValue.List(),
    };

    static JsonValue InPiece(Crystal one, Numbers wear) => new()
    {
        ["attr_type"] = one.Type, ["camp_type"] = one.Camp, ["buffID"] = one.Buff, ["exp"] = wear.Int("crystal experience", one.Size),
        // A buff level is half a per cent.
        ["level"] = one.Size + 1, ["addition"] = (int)(wear["crystal worth", one.Size] * 2), ["description"] = "",
        ["name"] = one.Name(wear),
    };

    static JsonValue Combining(Crystal one, Numbers wear)
    {
        var (count, money) = (wear["combining"], wear["combining", 1] * (one.Size + 1));
        return new()
        {
            ["consume_items_list"] = JsonValue.List(Item(crystal, one.Id, count), Item(currency, gulls, money)),
            ["new_crystal_items"] = JsonValue.List(Item(crystal, one.Bigger.Id, 1)),
        };
    }

    static JsonValue Imbuing(int step, Numbers wear) =>
        new() { ["consume_items_list"] = JsonValue.List(Item(currency, gulls, wear["imbuing"] * step)) };

    static JsonValue Buff(Crystal one, Numbers wear)
    {
        var row = LastingBuff.Row(one.Bigger.Name(wear));
        row["AvilablePeriod"] = 1;
        return row;
    }

    static JsonValue Changes(Crystal one)
    {
        var function = one.Type == sharp ? Buff_Function_Type.Damage_Change_Percent_Pirate
            : Buff_Function_Type.Be_Hurt_Change_Percent_Pirate;
        return LastingBuff.Does([((int)function + one.Camp - 1, one.Type == sharp ? aBuffLevel : -aBuffLevel)]);
    }
}
