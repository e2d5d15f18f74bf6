using Velmora.Tables;
using static Velmora.ContentBuilder.Crew;
using static Velmora.Tables.Goods;

namespace Velmora.ContentBuilder;

/// <summary>Broadside: every captain of tables/sea/letters.json writes to captains of all levels, in three degrees of rudeness.</summary>
static class Letters
{
    const int levels = 10, colours = 3, scene = 13001, crews = 13, ordinary = 1, ruder = 3, ownCaptain = 1;
    const int rudeLetter = (int)EItemID.ShipActivityLegendaryScroll;
    const string file = "tables/sea/letters.json", numbers = "tables/sea/ships.txt";
    static readonly string[] stages = ["On their deck", "On their deck, in a hurry", "On their deck, uninvited"];

    sealed record Letter(int Step, int Captain, int Colour, JsonValue Data)
    {
        public int Id => (Step + 1) * 100 + Captain * colours + Colour;
        public int Dialog => Captain + 1;
    }

    [TableMaker]
    public static IEnumerable<(string Table, JsonValue Rows)> Make(Content content) =>
        content.Has(file) && Crew.Of(content) is { } crew
            ? Tables(content.Json(file), new Numbers(content.Recipe(numbers)), crew) : [];

    static IEnumerable<(string, JsonValue)> Tables(JsonValue told, Numbers rules, Crew crew)
    {
        var captains = told["captains"].ToArray();
        Letter[] letters = [.. told["crews"].SelectMany((_, step) => captains.SelectMany(
            (captain, place) => Enumerable.Range(1, colours).Select(colour => new Letter(step, place, colour, captain))))];
        yield return ("ship_activity", Table(letters, letter => letter.Id, letter =>
        {
            var (lowest, crewNames) = (letter.Step * levels + 1, told["crews"][letter.Step]);
            var level = lowest + rules.Int("foes", letter.Colour - 1);
            var timber = 11001 + letter.Id % 10;
            return new()
            {
                ["ActivityName"] = letter.Data.Text("name"), ["EnemyTeamName"] = letter.Data.Text("name"),
                ["ActivityDescribe"] = letter.Data.Text("letter"), ["ActivityNum"] = 1, ["ActivityType"] = 1,
                ["ConsumeList"] = JsonValue.List(), ["CorpsDialogId"] = letter.Dialog, ["CorpsWarId"] = letter.Colour, ["Enable"] = 1,
                ["StartTime"] = "", ["EndTime"] = "",
                ["LimitLevelRange"] = JsonValue.List(lowest, lowest + levels - 1),
                ["LimitVipRange"] = JsonValue.List(), ["NPCLevel"] = level,
                ["NPCList"] = JsonValue.ListOf(crewNames.Select(name => (JsonValue)crew.Npc(name.Text(), level, name.Path))),
                ["Quality"] = letter.Colour, ["Star"] = letter.Colour * 2 - 1,
                ["ShipId"] = crew.Partner("ship", letter.Data.Text("ship")), ["Logo"] = $"mission-{letter.Data.Text("ship")}",
                ["ShowGifts"] = JsonValue.List(timber, 40 + letter.Colour),
                ["ShowChestGifts"] = JsonValue.ListOf(BroadsideRules.ChestGifts(timber).Select(id => (JsonValue)id)), ["FightValue"] = 0,
            };
        }));
        yield return ("ship_activity_consume",
            Table(Enumerable.Range(1, 8).SelectMany(time => new[] { (Kind: ordinary, Time: time), (Kind: ruder, Time: time) }),
                price => price.Kind * 100 + price.Time, price => new()
        {
            ["ActivityQuality"] = price.Kind, ["BuyActivityNum"] = price.Time,
            ["ConsumeList"] = JsonValue.List(price.Kind == ordinary ? Item(currency, glints, rules["other letters", price.Time - 1])
                : Item(consumable, rudeLetter, 1)),
        }));
        yield return ("corps_dialog", Table(captains.Index(), captain => captain.Index + 1, captain => new()
        {
            ["0"] = Line(captain.Item.Int("face"), 1, captain.Item.Text("name") + ":", captain.Item.Text("says")),
            ["1"] = Line(ownCaptain, 0, "", captain.Item.Text("answer")),
        }));
        yield return ("ship_corps_war", Steps(1, colours, war => new()
        {
            ["SceneType"] = crews, ["SceneId"] = scene, ["SceneName"] = stages[war - 1], ["DungeonId"] = scene * 100 + war,
        }));
        yield return ("scene_setting", new()
        {
            [$"{scene}"] = new SceneRow(crews, "Broadside", "Both crews meet on deck.") { SceneDiff = crews },
        });
        yield return ("scene", new()
        {
            [$"{scene}"] = Table(Enumerable.Range(1, colours), war => scene * 100 + war,
                war => new StageRow(scene * 100 + war, crews, war, stages[war - 1]) { Waves = [0] }),
        });
    }

    static JsonValue Line(int who, int side, string title, string words) =>
        new() { ["CorpsID"] = who, ["Side"] = side, ["Expression"] = 0, ["Title"] = title, ["Content"] = words };
}
