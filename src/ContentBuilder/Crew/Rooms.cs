using static Velmora.ContentBuilder.Crew;
using static Velmora.Tables.Goods;

namespace Velmora.ContentBuilder;

/// <summary>The rooms that are open for a few days of each month. A hundred draws stand in each pool, so every entry is one in a
/// hundred.</summary>
static class Rooms
{
    const string path = "tables/crew/rooms.txt";
    const int patterns = 10000, hundred = 100, months = 12, usual = 1, special = 2;
    // The numbers of the Pattern Room's months begin above those of the Back Room.
    static readonly (string Name, string Table, string Guests, int First)[] all =
        [("back room", "activity_lottery", "guest", 1), ("pattern room", "equip_lottery", "sheet", 101)];

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content)
    {
        if (Crew.Of(content) is not { } crew || !content.Has(path)) yield break;
        var (file, things) = (content.Recipe(path), Things.Of(content, crew));
        var (hearts, discount) = ((int)file.Number("hearts", 0), (int)file.Number("discount", 100));
        string[] Words(string name) => [.. file.Lines.First(line => line.Name == name).Values];
        var prices = Words("price");
        (int Id, JsonValue Row)[] made =
            [.. Equipment.Make(content).First(made => made.Table == "item").Rows.Pairs.Select(row => (int.Parse(row.Key), row.Value))];

        foreach (var (name, table, guests, first) in all)
        {
            var (days, waiting) = (Words(name), Words(guests).Select(guest => things.Item(guest)).ToArray());
            var pools = file.Each(name + " brings")
                .Select(line => (Count: (int)line.Number(name + " brings", 0), Of: line.Word(name + " brings", "", 1))).ToArray();
            if (pools.Sum(pool => pool.Count) is var sum and not hundred)
                throw file.Wrong(name + " brings", $"the {name} brings {sum} things in a hundred draws");
            JsonValue Guest(int month) => waiting[(month + months) % months].Copy();
            JsonValue Parts(int month, int count) => Guest(month) is var guest && guest.Int(0) == hero
                ? Item(soul, guest.Int(1) + keepsake, count) : Item(pattern, guest.Int(1) + patterns, count);
            JsonValue Months(Func<int, JsonValue> row) => Steps(first, first + months - 1, id => row(id - first));

            yield return (table, Months(month => new()
            {
                // The day turns at five. Without a year they hold for every year.
                ["StartTime"] = $"{month + 1:00}{int.Parse(days[0]):00}050000",
                    ["EndTime"] = $"{month + 1:00}{int.Parse(days[1]) + 1:00}050000", ["Discount"] = discount,
                ["NormalGroupId"] = usual, ["SpecialGroupId"] = special, ["Score1"] = 1, ["Score2"] = 1,
                    ["FixAward"] = JsonValue.List(things.Item(days[2])),
                ["ConsueItemList1"] = JsonValue.List(things.Item(prices[0])), ["ConsueItemList2"] = JsonValue.List(things.Item(prices[1])),
            }));
            yield return (table + "_item", Months(month => new()
            {
                [$"{usual}"] = Pool(pools.Where(pool => pool.Of != "guest")
                    .SelectMany(pool => Some(crew, things, made, pool.Of, pool.Count, month, Guest(month)))),
                [$"{special}"] = Pool(Enumerable.Repeat(Guest(month), pools.First(pool => pool.Of == "guest").Count)),
            }));
            yield return (table + "_score",
                Months(month => new() { [$"{hearts}"] = new() { ["RewardItemList"] = JsonValue.List(Guest(month), Guest(month - 1),
                Guest(month + 1)) } }));
            yield return (table + "_rank", Months(month => new() { ["1"] = Bands("place", month), ["2"] = Bands("points", month) }));

            JsonValue Bands(string kind, int month)
            {
                var (rows, from) = (JsonValue.Map(), 1);
                foreach (var line in file.Each(kind))
                {
                    var to = (int)line.Number(kind, 0);
                    // Points count from a number on, places up to one.
                    var range = kind == "points" || from == to ? JsonValue.List(to) : JsonValue.List(from, to);
                    rows[$"{rows.Count + 1}"] =
                        new() { ["RankRange"] = range, ["RewardItemList"] = JsonValue.List(Parts(month, (int)line.Number(kind, 0, 1))) };
                    from = to + 1;
                }
                return rows;
            }
        }
    }

    static JsonValue Pool(IEnumerable<JsonValue> things) =>
        Table(things.Index(), thing => thing.Index + 1, thing => new() { ["Item"] = thing.Item });

    /// <summary>So many of one kind; where there are more to choose from, each month takes others.</summary>
    static IEnumerable<JsonValue> Some(Crew crew, Things things, (int Id, JsonValue Row)[] made, string told, int count, int month,
        JsonValue guest)
    {
        var words = told.Split(' ');
        JsonValue[] from = words[0] switch
        {
            "heroes" => [.. Marked().Where(person => person.Id != guest.Int(1)).Select(person => Item(hero, person.Id, 1))],
            "keepsakes" => [.. Marked().Select(person => Item(soul, person.Id + keepsake, 5))],
            "patterns" => [.. made.Where(thing => thing.Row.Int("ItemType") == pattern && thing.Row.Int("Quality") == int.Parse(words[1]))
                .Select(thing => Item(pattern, thing.Id, int.Parse(words[2])))],
            _ => [things.Item(told)],
        };
        return Enumerable.Range(month * count, count).Select(place => from[place % from.Length].Copy());

        IEnumerable<Somebody> Marked() => crew.People.Where(person => person.IsHero && words.Skip(1).Contains(person.Mark));
    }
}
