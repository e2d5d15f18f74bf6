using static Velmora.ContentBuilder.Crew;
using static Velmora.Tables.Goods;

namespace Velmora.ContentBuilder;

/// <summary>
/// What can be drawn in the tavern. A share of a pool stands in it as often as it is likely, so that every entry has the same chance.
/// </summary>
sealed class Tavern(Recipe file, Crew crew)
{
    const int hundred = 100, whole = 100;
    static readonly string[] rounds = ["ale", "bottle"];

    readonly Numbers numbers = new(file);

    sealed record Share(int Chance, string Of);

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content) =>
        Crew.Of(content) is { } crew && content.Has("tables/crew/tavern.txt")
            ? new Tavern(content.Recipe("tables/crew/tavern.txt"), crew).Tables() : [];

    IEnumerable<(string, JsonValue)> Tables()
    {
        // Two for each round: the usual one, and that of every tenth draw.
        var pools = rounds.SelectMany(round => new[] { Shares(round), Shares($"tenth {round}") }).ToArray();
        string[] parts = [.. pools.SelectMany(pool => pool).Select(share => share.Of).Distinct()];
        return
        [
            ("lottery_item", Steps(1, parts.Length, part => Things(parts[part - 1]))),
            ("lottery_item_group", Steps(1, pools.Length, pool => Pool(pools[pool - 1], parts))),
            // One draw of each round, and ten of it.
            ("lottery_group", Steps(1, rounds.Length * 2, type => Offer((type - 1) / 2, ten: type % 2 == 0))),
            ("lottery_favourable", Table(file.Each("choice").Select(line => line.Lines.First().Values),
                choice => int.Parse(choice[0]), choice => Choice(choice.Skip(1)))),
        ];
    }

    Share[] Shares(string pool)
    {
        Share[] shares = [.. file.Each(pool).Select(line => new Share((int)line.Number(pool, 0), line.Word(pool, "", 1)))];
        var sum = shares.Sum(share => share.Chance);
        return sum == hundred ? shares : throw file.Wrong(pool, $"the chances of {pool} make {sum} and not {hundred}");
    }

    static JsonValue Pool(Share[] shares, string[] parts)
    {
        var entries = shares.SelectMany(share => Enumerable.Repeat(Array.IndexOf(parts, share.Of) + 1, share.Chance));
        return JsonValue.ListOf(entries.Select(part => new JsonValue { ["SubGroupID"] = part }));
    }

    /// <summary>What a round costs and where it draws from.</summary>
    JsonValue Offer(int round, bool ten)
    {
        var (costs, pool) = (rounds[round] + " costs", round * 2 + 1);
        var (type, id, one, tenOfThem) = (numbers.Int(costs), numbers.Int(costs, 1), numbers[costs, 2], numbers[costs, 3]);
        var (discount, free) = (numbers.Int(costs, 4), numbers.Int(costs, 5));
        // Nobody owes anything for ale.
        var favour = rounds[round] == "ale" ? [] : numbers.Values("favour");
        var offer = new JsonValue
        {
            ["NormalGroupId"] = pool, ["SpecialGroup"] = JsonValue.List(JsonValue.List(numbers.Int("promise"), pool + 1)),
            ["ConsumeItemList"] = JsonValue.List(Item(type, id, ten ? tenOfThem : one)), ["Discount"] = ten ? discount : whole,
            ["FreeTime"] = free, ["Favourable"] = JsonValue.ListOf(favour.Select(gain => JsonValue.List(int.Parse(gain)))),
        };
        return new() { ["0"] = new() { ["0"] = offer } };
    }

    /// <summary>Who comes for so much favour.</summary>
    JsonValue Choice(IEnumerable<string> names) => new()
    {
        ["AddItemList"] = JsonValue.ListOf(names.Select(name => Item(hero, Hero(name).Id, 1))), ["ConsumeItemList"] = JsonValue.List(),
    };
    Somebody Hero(string name) => crew.People.FirstOrDefault(person => person.IsHero && person.Name == name)
        ?? throw file.Wrong("choice", $"there is no hero {name}");

    /// <summary>All heroes of a mark, their keepsakes, or what the file lists under this name.</summary>
    JsonValue Things(string name)
    {
        static JsonValue One(int type, int id, int count) => new() { ["ItemType"] = type, ["ItemID"] = id, ["ItemNum"] = count };
        if (name.Split(' ') is [var kind and ("heroes" or "keepsakes"), var mark])
        {
            if (Array.IndexOf(Marks, mark) is not (>= 0 and var place)) throw file.Wrong(name, $"there is no mark {mark}");
            var marked = crew.People.Where(person => person.IsHero && person.Mark == mark);
            var count = (int)file.Number("keepsakes", 1, place);
            return JsonValue.ListOf(marked.Select(
                person => kind == "heroes" ? One(hero, person.Id, 1) : One(soul, person.Id + keepsake, count)));
        }
        if (!file.Has(name)) throw file.Wrong(name, $"it does not say what {name} are");
        var things = file.Values(name).Select(thing => Array.ConvertAll(thing.Split(' '), int.Parse));
        return JsonValue.ListOf(things.Select(thing => One(thing[0], thing[1], thing[2])));
    }
}
