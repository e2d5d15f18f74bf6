using static Velmora.ContentBuilder.Crew;
using static Velmora.Tables.Goods;
using Velmora.Tables;

namespace Velmora.ContentBuilder;

/// <summary>
/// The expedition of tables/sea/expedition.txt: its fights, what their boxes hold, which ship is at home where, and the prizes of the day.
/// </summary>
static class Expedition
{
    const string file = "tables/sea/expedition.txt";
    const int firstScene = 18001, fights = 6, stars = 5, firstBuff = 180010, salt = 180020, ownSide = 2,
        attack = 41, magicAttack = 43, healing = 56, always = 10_000;
    const int pennant = (int)EItemID.ExpeditionLowCoin, silk = (int)EItemID.ExpeditionHighCoin;
    const int firstSharp = 301, firstCalm = 305, third = 3;
    static readonly string[] camps = ["selvane", "navy", "humfolk", "strays"];

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content) =>
        content.Has(file) && Crew.Of(content) is { } crew ? Tables(content.Recipe(file), crew) : [];

    static IEnumerable<(string, JsonValue)> Tables(Recipe told, Crew crew)
    {
        var rules = new Numbers(told);
        var seas = Enumerable.Range(1, camps.Length).ToArray();
        var ships = seas.SelectMany(sea => rules.Values(camps[sea - 1])
            .Select(key => (Id: crew.Partner("ship", key), Camp: sea)));

        yield return ("YuanzhengSceneInfo", Table(seas, sea => sea, sea => Fights(rules, firstScene + sea - 1)));
        yield return ("yuanzheng_sceneRewardBox",
            Steps(1, fights, fight => Table(seas, sea => sea, sea => Boxes(rules, crew, fight, sea))));
        yield return ("yuanzheng_ShipInfo", Table(ships, ship => ship.Id, ship => Steps(1, stars, star => new()
        {
            ["buffDescription"] = $"At home she hits {rules.Int("harder", star - 1)}% harder", ["scene_type"] = ship.Camp,
            ["buffIDList"] = JsonValue.List(firstBuff + star),
        })));
        // By place, or else by points.
        var prizes = told.Each("place").Select(line => Prize(line, "place")).Concat(told.Each("from").Select(line => Prize(line, "from")));
        yield return ("YuanzhengRankInfo", new() { ["1"] = Table(prizes.Index(), prize => prize.Index + 1, prize => prize.Item) });
        var buffs = Buffs(rules);
        yield return ("role_buff", Table(buffs, buff => buff.Id, buff => LastingBuff.Row(buff.Name, ownSide)));
        yield return ("role_buff_function", Table(buffs, buff => buff.Id,
            buff => LastingBuff.Does(buff.Functions.Select(function => (function, buff.PerCent * always / 100)))));
    }

    static JsonValue Fights(Numbers rules, int scene) =>
        Table(Enumerable.Range(1, fights), fight => scene * 100 + fight, fight => new()
    {
        ["baseScores"] = rules.Int("points", fight - 1), ["boxID"] = fight, ["finalScores"] = 0, ["sceneScores"] = 0, ["sceneId"] = scene,
        ["rewards"] = JsonValue.List(), ["targetBuffList"] = JsonValue.List(JsonValue.List(salt), JsonValue.List(salt)),
    });

    /// <summary>One for each band of levels.</summary>
    static JsonValue Boxes(Numbers rules, Crew crew, int fight, int sea) => Table(Bands(rules), band => band.Place + 1, band => new()
    {
        ["level_range"] = JsonValue.List(band.From, band.To), ["daily_rewards"] = Box(rules, crew, fight, sea, band.Place, band.From),
    });

    sealed record Buff(int Id, string Name, int PerCent, params int[] Functions);

    static Buff[] Buffs(Numbers rules) =>
    [
        new(salt, "Salt in the wounds", -rules.Int("salt"), healing),
        .. Enumerable.Range(1, stars)
            .Select(star => new Buff(firstBuff + star, "Home waters", rules.Int("harder", star - 1), attack, magicAttack)),
    ];

    static (int Place, int From, int To)[] Bands(Numbers rules)
    {
        const int open = 200;
        var levels = rules.Values("levels").Select(int.Parse).ToArray();
        return [.. levels.Select((level, place) => (place, level, place + 1 < levels.Length ? levels[place + 1] - 1 : open))];
    }

    static JsonValue Box(Numbers rules, Crew crew, int fight, int sea, int band, int level)
    {
        const int opens = 30;
        var box = JsonValue.List(Item(currency, gulls, rules["gulls"] * Math.Max(level, opens)),
            Item(consumable, pennant, rules["pennants"]),
            Item(consumable, rules.Int("tales", band), rules["how many", band]));
        if (fight % third == 0) box.Add(Item(crystal, (fight == third ? firstSharp : firstCalm) + sea, rules["crystals"]));
        if (fight < fights) return box;
        box.Add(Item(consumable, silk, rules["silk"]));
        // Higher captains bring home keepsakes of rarer people.
        var people = crew.People.Where(person => person.IsHero && person.Data.Int("camp") == sea)
            .OrderBy(person => Array.IndexOf(Marks, person.Mark)).ThenBy(person => person.Id).ToArray();
        box.Add(Item(soul, people[Math.Min(band * 3 + 1, people.Length - 1)].Id + keepsake, rules["keepsakes"]));
        return box;
    }

    static JsonValue Prize(Recipe line, string name)
    {
        var (from, to, prize) = ((int)line.Number(name, 0), (int)line.Number(name, 0, 1), line.Number(name, 0, 2));
        return new()
        {
            ["rank_range"] = from == to ? JsonValue.List(from) : JsonValue.List(from, to),
            ["rank_rewards"] = JsonValue.List(Item(currency, glints, prize)),
        };
    }
}
