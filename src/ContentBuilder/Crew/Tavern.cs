using static Velmora.ContentBuilder.Crew;
using static Velmora.Tables.Goods;

namespace Velmora.ContentBuilder;

/// <summary>
/// What can be drawn in the tavern. A share of a pool stands in it as often as it is likely, so that every entry has the same chance.
/// </summary>
static class Tavern
{
    const int hundred = 100, whole = 100;
    static readonly string[] rounds = ["ale", "bottle"];

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content) =>
        Crew.Of(content) is { } crew && content.Has("tables/crew/tavern.txt")
            ? Tables(content.Recipe("tables/crew/tavern.txt"), crew) : [];

    static IEnumerable<(string, JsonValue)> Tables(Recipe file, Crew crew)
    {
        var numbers = new Numbers(file);
        var pools = rounds.SelectMany(round => new[] { round, $"tenth {round}" })
            .Select(pool => (Name: pool, Shares: file.Each(pool)
                .Select(line => (Chance: (int)line.Number(pool, 0), Of: line.Word(pool, "", 1))).ToArray())).ToArray();
        foreach (var (name, shares) in pools)
            if (shares.Sum(share => share.Chance) is var sum and not hundred)
                throw file.Wrong(name, $"the chances of {name} make {sum} and not {hundred}");
        string[] parts = [.. pools.SelectMany(pool => pool.Shares).Select(share => share.Of).Distinct()];

        yield return ("lottery_item", Steps(1, parts.Length, part => Things(file, crew, parts[part - 1])));
        yield return ("lottery_item_group", Steps(1, pools.Length, pool => JsonValue.ListOf(pools[pool - 1].Shares
            .SelectMany(share => Enumerable.Repeat(Array.IndexOf(parts, share.Of) + 1, share.Chance))
            .Select(part => new JsonValue { ["SubGroupID"] = part }))));
        yield return ("lottery_group", Steps(1, rounds.Length * 2, type =>
        {
            var (place, ten) = ((type - 1) / 2, type % 2 == 0);
            var (round, costs) = (rounds[place], rounds[place] + " costs");
            var offer = new JsonValue
            {
                ["NormalGroupId"] = place * 2 + 1,
                ["SpecialGroup"] = JsonValue.List(JsonValue.List(numbers.Int("promise"), place * 2 + 2)),
                ["ConsumeItemList"] = JsonValue.List(Item(numbers.Int(costs), numbers.Int(costs, 1), numbers[costs, ten ? 3 : 2])),
                ["Discount"] = ten ? numbers.Int(costs, 4) : whole,
                ["FreeTime"] = numbers.Int(costs, 5), ["Favourable"] = round == "ale" ? JsonValue.List() : JsonValue.ListOf(
                    numbers.Lines.First(line => line.Name == "favour").Values.Select(gain => JsonValue.List(int.Parse(gain)))),
            };
            return new() { ["0"] = new() { ["0"] = offer } };
        }));
        yield return ("lottery_favourable", Table(file.Each("choice").Select(line => line.Lines.First().Values),
            choice => int.Parse(choice[0]), choice => new()
        {
            ["AddItemList"] = JsonValue.ListOf(choice.Skip(1).Select(name => Item(hero, (crew.People.FirstOrDefault(
                person => person.IsHero && person.Name == name) ?? throw file.Wrong("choice", $"there is no hero {name}")).Id, 1))),
            ["ConsumeItemList"] = JsonValue.List(),
        }));
    }

    static JsonValue Things(Recipe file, Crew crew, string name)
    {
        static JsonValue One(int type, int id, int count) => new() { ["ItemType"] = type, ["ItemID"] = id, ["ItemNum"] = count };
        if (name.Split(' ') is [var kind and ("heroes" or "keepsakes"), var mark])
        {
            if (Array.IndexOf(Marks, mark) is not (>= 0 and var place)) throw file.Wrong(name, $"there is no mark {mark}");
            return JsonValue.ListOf(crew.People.Where(person => person.IsHero && person.Mark == mark)
                .Select(person => kind == "heroes" ? One(hero, person.Id, 1)
                    : One(soul, person.Id + keepsake, (int)file.Number("keepsakes", 1, place))));
        }
        if (!file.Has(name)) throw file.Wrong(name, $"it does not say what {name} are");
        return JsonValue.ListOf(file.Lines.First(line => line.Name == name).Values
            .Select(thing => Array.ConvertAll(thing.Split(' '), int.Parse)).Select(thing => One(thing[0], thing[1], thing[2])));
    }
}
