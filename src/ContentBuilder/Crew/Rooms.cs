using static Velmora.ContentBuilder.Crew;
using static Velmora.Tables.Goods;

namespace Velmora.ContentBuilder;

/// <summary>The rooms that are open for a few days of each month. A hundred draws stand in each pool, so every entry is one in a
/// hundred.</summary>
sealed class Rooms
{
    const string path = "tables/crew/rooms.txt";
    const int patterns = 10000, hundred = 100, months = 12, usual = 1, special = 2;

    readonly Recipe file;
    readonly Crew crew;
    readonly Things things;
    /// <summary>What people wear, and its patterns.</summary>
    readonly (int Id, JsonValue Row)[] wear;

    Rooms(Content content, Crew crew)
    {
        (file, this.crew, things) = (content.Recipe(path), crew, Things.Of(content, crew));
        wear = [.. Equipment.Make(content).First(made => made.Table == "item").Rows.Pairs.Select(row => (int.Parse(row.Key), row.Value))];
    }

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content)
    {
        if (Crew.Of(content) is not { } crew || !content.Has(path)) return [];
        var rooms = new Rooms(content, crew);
        // The numbers of the Pattern Room's months begin above those of the Back Room.
        return [.. rooms.Room("back room", "activity_lottery", "guest", 1), .. rooms.Room("pattern room", "equip_lottery", "sheet", 101)];
    }

    IEnumerable<(string Table, JsonValue Rows)> Room(string name, string table, string guests, int first)
    {
        var waiting = file.Values(guests).Select(guest => things.Item(guest, path)).ToArray();
        JsonValue Guest(int month) => waiting[(month + months) % months].Copy();
        JsonValue EachMonth(Func<int, JsonValue> row) => Steps(first, first + months - 1, id => row(id - first));
        return
        [
            (table, EachMonth(month => Opening(name, month))),
            (table + "_item", EachMonth(month => Pools(name, month, Guest(month)))),
            (table + "_score", EachMonth(month => Choice(Guest(month), Guest(month - 1), Guest(month + 1)))),
            (table + "_rank", EachMonth(month => new()
            {
                ["1"] = Bands("place", Guest(month)), ["2"] = Bands("points", Guest(month)),
            })),
        ];
    }

    /// <summary>When it is open, and what a draw costs. Without a year the dates hold for every year.</summary>
    JsonValue Opening(string name, int month)
    {
        var (days, prices) = (file.Values(name), file.Values("price"));
        var (first, last, gift) = (int.Parse(days[0]), int.Parse(days[1]), things.Item(days[2], path));
        // The day turns at five.
        string Begins(int day) => $"{month + 1:00}{day:00}050000";
        return new()
        {
            ["StartTime"] = Begins(first), ["EndTime"] = Begins(last + 1), ["Discount"] = (int)file.Number("discount", 100),
            ["NormalGroupId"] = usual, ["SpecialGroupId"] = special, ["Score1"] = 1, ["Score2"] = 1, ["FixAward"] = JsonValue.List(gift),
            ["ConsueItemList1"] = JsonValue.List(things.Item(prices[0], path)),
            ["ConsueItemList2"] = JsonValue.List(things.Item(prices[1], path)),
        };
    }

    /// <summary>What a hundred draws bring: the guest stands apart from all else.</summary>
    JsonValue Pools(string room, int month, JsonValue guest)
    {
        var brings = room + " brings";
        var shares = file.Each(brings).Select(line => (Count: (int)line.Number(brings, 0), Of: line.Word(brings, "", 1))).ToArray();
        if (shares.Sum(share => share.Count) is var sum and not hundred)
            throw file.Wrong(brings, $"the {room} brings {sum} things in a hundred draws");
        var guests = shares.First(share => share.Of == "guest").Count;
        var others = shares.Where(share => share.Of != "guest").SelectMany(share => Some(share.Of, share.Count, month, guest));
        return new() { [$"{usual}"] = Pool(others), [$"{special}"] = Pool(Enumerable.Repeat(guest, guests)) };
    }
    static JsonValue Pool(IEnumerable<JsonValue> things) =>
        Table(things.Index(), thing => thing.Index + 1, thing => new() { ["Item"] = thing.Item });

    /// <summary>So many of one kind; where there are more to choose from, each month takes others.</summary>
    IEnumerable<JsonValue> Some(string told, int count, int month, JsonValue guest)
    {
        var words = told.Split(' ');
        JsonValue[] from = words[0] switch
        {
            "heroes" => [.. Marked().Where(person => person.Id != guest.Int(1)).Select(person => Item(hero, person.Id, 1))],
            "keepsakes" => [.. Marked().Select(person => Item(soul, person.Id + keepsake, 5))],
            "patterns" => Patterns(quality: int.Parse(words[1]), each: int.Parse(words[2])),
            _ => [things.Item(told, path)],
        };
        return Enumerable.Range(month * count, count).Select(place => from[place % from.Length].Copy());

        IEnumerable<Somebody> Marked() => crew.People.Where(person => person.IsHero && words.Skip(1).Contains(person.Mark));
    }
    JsonValue[] Patterns(int quality, int each) =>
        [.. wear.Where(thing => thing.Row.Int("ItemType") == pattern && thing.Row.Int("Quality") == quality)
            .Select(thing => Item(pattern, thing.Id, each))];

    /// <summary>For enough hearts the player says who comes: the guest of this month, of the last or of the next.</summary>
    JsonValue Choice(params JsonValue[] guests) =>
        new() { [$"{(int)file.Number("hearts", 0)}"] = new() { ["RewardItemList"] = JsonValue.ListOf(guests) } };

    /// <summary>What the best of the month get, by their place or by their points.</summary>
    JsonValue Bands(string kind, JsonValue guest)
    {
        var (rows, points) = (JsonValue.Map(), kind == "points");
        int? edge = points ? null : 1;
        foreach (var line in file.Each(kind))
        {
            var (bound, count) = ((int)line.Number(kind, 0), (int)line.Number(kind, 0, 1));
            // Places count up to a number, points from one on, and the most of them have no end.
            var other = edge ?? bound;
            var range = other == bound ? JsonValue.List(bound) : JsonValue.List(Math.Min(bound, other), Math.Max(bound, other));
            rows[$"{rows.Count + 1}"] = new() { ["RankRange"] = range, ["RewardItemList"] = JsonValue.List(Parts(guest, count)) };
            edge = bound + (points ? -1 : 1);
        }
        return rows;
    }
    static JsonValue Parts(JsonValue guest, int count) => guest.Int(0) == hero
        ? Item(soul, guest.Int(1) + keepsake, count) : Item(pattern, guest.Int(1) + patterns, count);
}
