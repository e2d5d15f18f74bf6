using Velmora.Tables;
using static Velmora.ContentBuilder.Crew;
using static Velmora.ContentBuilder.Numbers;
using static Velmora.Tables.Goods;

namespace Velmora.ContentBuilder;

/// <summary>
/// Badges by star and level, how they are sewn together, the enchantments for them, and what all of these do in a fight.
/// </summary>
/// <param name="inCaves">What the Dark Isles give.</param>
sealed class Badges(Recipe file, Numbers effects, int[] inCaves)
{
    const int badges = 5, firstBadge = 31000, firstEnchantment = 32000, kinds = 100, wholeFight = 600000, usual = 10000;
    // Functions, and the ways to them. The ways to sewing are counted by the stars that go into it.
    const int darkIsles = 127, rollingTable = 131, sewing = 1260;

    readonly Numbers numbers = new(file);
    readonly JsonValue buffs = JsonValue.Map(), functions = JsonValue.Map(), items = JsonValue.Map(), all = JsonValue.Map(),
        enchants = JsonValue.Map();

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content) =>
        Crew.Of(content) is { } crew && content.Has("tables/crew/badges.txt")
            ? new Badges(content.Recipe("tables/crew/badges.txt"), crew.Effects, DarkIsles.Finds(content)).Tables() : [];

    /// <summary>A text may hold commas.</summary>
    string Words(string name) => string.Join(", ", file.Values(name));
    string[][] Lines(string name) => [.. file.Lines.Where(line => line.Name == name).Select(line => line.Values)];
    int Stars => numbers.Values("stars").Length;

    IEnumerable<(string, JsonValue)> Tables()
    {
        foreach (var kind in Lines("badge"))
            for (var star = 1; star <= Stars; star++) Badge(kind, star);
        foreach (var (place, one) in Lines("enchantment").Index()) Enchantment(place + 1, one);
        yield return ("badge", all);
        yield return ("enchants", enchants);
        yield return ("item", items);
        yield return ("item_path", new()
        {
            [$"{darkIsles}"] = Ways.To("The Dark Isles", darkIsles), [$"{rollingTable}"] = Ways.To("The Rolling Table", rollingTable),
        });
        yield return ("item_path", Table(Enumerable.Range(1, Stars - 1), star => sewing + star, star => Ways.To(
            $"Sew together {numbers.Int("merge")} badges of {star} {(star == 1 ? "star" : "stars")}", FunctionID.BadgeSystem, star)));
        yield return ("role_buff", buffs);
        yield return ("role_buff_function", functions);
        yield return ("badge_merge", Steps(1, Stars - 1, star => new()
        {
            ["TargetStar"] = star + 1, ["ConsumeSelfNum"] = numbers.Int("merge"), ["MergeRate"] = JsonValue.List(),
            ["ConsumeItem"] = JsonValue.List(Item(1, gulls, numbers["merge", 1] * (star + 1))),
        }));
        yield return ("badge_attr", Steps(1, Stars, _ => new()
        {
            ["BaseValue"] = numbers.Int("power"), ["StarCoefficient"] = Share(numbers["power", 1]),
            ["QualityCoefficient"] = Share(numbers["power", 2]),
        }));
    }

    void Badge(string[] kind, int star)
    {
        var (number, id) = (int.Parse(kind[0]), firstBadge + int.Parse(kind[0]) * kinds + star);
        var value = Number(kind[4]);
        // What is on or off cannot be more on, but longer.
        var (fades, more) = (kind[1] != "immunity", numbers["stars", star - 1] / 100);
        Buff(id, Words($"name {number}"), kind[1], int.Parse(kind[2]), (int)(Number(kind[3]) * 1000 * (fades ? 1 : more)),
            (int)(value * (fades ? more : 1)), kind[5..], fades);
        all[$"{id}"] = Steps(0, numbers.Int("levels"), level => new()
        {
            ["Star"] = star, ["Level"] = level, ["BufferId"] = id,
            ["TimeAdd"] = kind[1] == "courage gain" ? 0 : (int)(numbers["levels", 2] * 1000 * level),
            ["ValueAdd"] = Share(numbers["levels", 1] / 100) * level,
            ["ConsumeItem"] = JsonValue.List(), ["BadgeDescribe"] = Words($"does {number}"), ["BigImage"] = $"badge-{number}",
            ["BadgeGameImage"] = $"badge-{number}", ["BadgeType"] = number,
            ["RebornConsumeItem"] = level == 0 ? JsonValue.List()
                : JsonValue.List(JsonValue.List(glints, 1, numbers.Int("reborn") * level)),
        });
        Thing(id, badge, badges, Words($"name {number}"), Words($"story {number}"), $"badge-icon-{number}",
            numbers.Int("colours", star - 1), most: 1, price: 500 * star);
        if (star is DiceRules.WonStars or DiceRules.ConsolingStars) items[$"{id}"]["Location"].Add(rollingTable);
        if (star > 1) items[$"{id}"]["Location"].Add(sewing + star - 1);

        static double Number(string text) => double.Parse(text, System.Globalization.CultureInfo.InvariantCulture);
    }

    void Enchantment(int place, string[] one)
    {
        var (id, family, value, name) = (firstEnchantment + place, int.Parse(one[0]), int.Parse(one[4]),
            file.Values("words")[place - 1]);
        var says = Words($"gives {family}").Replace("%a", $"{value / 100.0:0.##}").Replace("%%", "%");
        Buff(id, name, one[3], 0, wholeFight, value, one[5..], grows: false);
        enchants[$"{id}"] = new()
        {
            ["BufferId"] = id, ["NeedBadgeStar"] = int.Parse(one[2]), ["EnchantsDescribe"] = says, ["ConsumeItem"] = JsonValue.List(),
            ["PrefixName"] = name + " ", ["EnchantType"] = family,
        };
        Thing(id, enchantment, consumable, name, says, $"item-{id}", int.Parse(one[1]), most: 999, price: 800);
    }

    void Buff(int id, string name, string boon, int side, int time, int value, string[] changes, bool grows)
    {
        buffs[$"{id}"] = new()
        {
            ["Name"] = name, ["Description"] = "", ["BuffTarget"] = side, ["BuffTime"] = time, ["BuffTimeDe"] = 0, ["AvilablePeriod"] = 0,
            ["EffectID"] = effects.Has("look " + boon) ? effects.Int("look " + boon) : 0,
            ["Limitation"] = "", ["Rate"] = 0, ["FollowSkill"] = 0, ["BuffFunctionType"] = effects.Int(boon), ["SortValue"] = 0,
            ["SelectTargetRule"] = JsonValue.List(),
            // The captain keeps the courage of all.
            ["FilterTargetRule"] = boon == "courage gain" ? JsonValue.List(effects.Int("at crew", 3)) : JsonValue.List(),
        };
        functions[$"{id}"] = JsonValue.ListOf(changes.Select(int.Parse).Select(change => new JsonValue
        {
            ["BuffFuctionType"] = Math.Abs(change), ["Value"] = change < 0 ? -value : value, ["Description"] = "",
            ["AddPercent"] = grows ? usual : 0,
        }));
    }

    void Thing(int id, int type, int bag, string name, string story, string icon, int quality, int most, int price) =>
        items[$"{id}"] = new()
    {
        ["ItemType"] = type, ["BagType"] = bag, ["Name"] = name, ["Description"] = story, ["Icon"] = icon, ["Resource"] = "",
        ["MaxCount"] = most, ["Quality"] = quality, ["SortVal"] = 40, ["Price"] = price,
        ["Path"] = "1", ["EnchantValue"] = 0, ["IsUsed"] = type == enchantment ? 1 : 0, ["UseLevel"] = 0, ["Value"] = 0,
        ["ChangeList"] = JsonValue.List(),
        ["Location"] = inCaves.Contains(id) ? JsonValue.List(darkIsles) : JsonValue.List(),
    };
}
