using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Tables;
using static Velmora.Game.UIPageIDs;

namespace Velmora.Tests;

// One captain goes through all rows of a list, so whatever a fight leaves behind meets the next one.
partial class WayOutTests
{
    static readonly Way[] usual = [Way.Left, Way.Lost, Way.Won], skippable = [.. usual, Way.Skipped],
        lofts = [Way.Won, Way.Lost, Way.Skipped], distracted = [Way.Distracted];

    const string stage = "GrpEnemyInfo/BtnBattleBegainAnime/BtnBattleBegain", crew = "GrpHeroListBattle/BtnBattleBegain",
        go = "ImgFrame/GrpRight/BtnGo", rung = "ArenaUIPage/AnimeMidRect/GrpLadder/List/Item3/BtnFight";

    Kind[] Kinds(string where) => where switch
    {
        "harbour" =>
        [
            new("chapter", [Way.Withdrawn, .. usual], PAGE_ID_DUNGEON_SCENE, () => Then(ChapterStops.Grown(), stage)),
            new("storm", usual, PAGE_ID_DUNGEON_SCENE, () => Then(ChapterStops.GrownStorm(), stage)) { Tries = StormTries },
            new("loft", lofts, PAGE_ID_ARENA_MAIN, () => Press("GrpBuilding/BtnArena", rung)) { Tries = Left("loft", Player.NetLoft) },
            new("practice", lofts, PAGE_ID_FRIEND_LIST, Practise) { Pays = false },
            new("doors", usual, PAGE_ID_CHALLENGE, Room) { Tries = DoorTries },
            new("islands", usual, PAGE_ID_THE_WORLD_OF_ADVENTURE, Island),
        ],
        "today" =>
        [
            new("rock", [Way.Withdrawn, .. usual], PAGE_ID_RESOURCE_DUNGEON, () => Today("GrpActivityCoin", go)) { Tries = Used("rock") },
            new("cove", usual, PAGE_ID_RESOURCE_DUNGEON, () => Today("GrpActivityEXP", go)) { Tries = Used("cove") },
            new("bells", usual, PAGE_ID_GOLDCLASH, () => Abroad("GrpGoldClash", go)) { Tries = Used("bells") },
            new("sparks", usual, PAGE_ID_MAGICCLASH, () => Abroad("GrpMagicClash", go)) { Tries = Used("sparks") },
            new("great loft", lofts, PAGE_ID_ARENA_MAIN, GreatLoft) { Tries = Left("great loft", Player.GreatLoft) },
            new("light fingers", usual, PAGE_ID_SNATCH, Raid) { HomeOfVictors = PAGE_ID_SNATCH_FRAGMENT },
        ],
        "sea" =>
        [
            new("steps", usual, PID_TOWER_LEVEL_PAGE, () => Press("GrpBuilding/BtnBeacon", "GrpClimb/BtnClimb")) { Again = true },
            new("next landing", [Way.Won], PID_TOWER_LEVEL_PAGE, NextLanding),
            new("duel", usual, PAGE_ID_SEA_BATTLE_ACTIVITY, Duel) { Tries = Answered, Waits = true },
            new("boarding", usual, PAGE_ID_SEA_BATTLE_ACTIVITY, Boarding) { Tries = Answered, Waits = true },
            new("dark isles", usual, PAGE_ID_TREASURE_PLAY_CHOOSE_DUNGEON, Cave),
            new("cards", skippable, PAGE_ID_EXPLORE, Card) { Tries = Hull, Before = PAGE_ID_WORLD_EXPLORE },
            new("chart", skippable, PAGE_ID_WORLD_EXPLORE, Point) { Tries = Reached },
        ],
        "company" =>
        [
            new("expedition", [Way.Unseen, Way.Won, Way.Left, Way.Lost], PAGE_ID_EXPEDITION_CHOOSE_SHIP, Voyage)
            {
                Tries = Endurance, Before = PAGE_ID_EXPEDITION_CHOOSE_BATTLEFIELD,
            },
            new("freight", [.. skippable, Way.Unseen], PAGE_ID_CROSS_SERVICE_RESOURCE_SEA, Robbery)
            {
                Tries = Robberies, Before = PAGE_ID_CROSS_SERVICE_RESOURCE_CHOOSE_DIFFICULTY,
            },
            new("sunken hall", [Way.Lost, Way.Won], PAGE_ID_GUILD_INSTANCE_GO, Hall) { Tries = HallTries, Pays = false },
            new("regatta", [Way.Won, Way.Left, Way.Attacked, Way.Skipped, Way.Lost], PAGE_GUILD_BATTLE_FIGHT, Race)
            {
                Tries = OpenFights, Pays = false,
            },
        ],
        "distracted" =>
        [
            new("rock, opened again", distracted, PAGE_ID_RESOURCE_DUNGEON, () => Today("GrpActivityCoin", "GrpLeft/List/Item6", go))
            {
                Tries = Used("rock"), Meanwhile = ["NewDunResUIPage/TopMenu/BtnBack", "GrpActivityCoin/GrpFunction/ButtonGo"],
            },
            new("cove, another swept", distracted, PAGE_ID_RESOURCE_DUNGEON, () => Today("GrpActivityEXP", go))
            {
                Tries = Used("cove"), Meanwhile = ["GrpLeft/List/Item6", "GrpRight/BtnSweep"],
            },
            Isle("left", "TopMenu/BtnBack"), Isle("swept", "GrpChoose/BtnSweep"), Isle("changed", "MaskContent/GrpDungeon/BtnDungeon1"),
            new("another card", distracted, PAGE_ID_EXPLORE, Card) { Tries = Hull, Meanwhile = ["GrpCards/card5"] },
            new("another freighter", distracted, PAGE_ID_CROSS_SERVICE_RESOURCE_SEA, Robbery)
            {
                Tries = Robberies, Meanwhile = ["CrossServiceResourceShipInfoUIPage/ImgFrame/BtnClose", "GrpShipList/ship9/shipImg"],
            },
        ],
        _ => throw new ArgumentOutOfRangeException(nameof(where)),
    };

    /// <summary>The first of the Dark Isles, and what is pressed among them.</summary>
    Kind Isle(string what, string press) => new($"isle, {what}", distracted, PAGE_ID_TREASURE_PLAY_CHOOSE_DUNGEON, KnownCave)
    {
        Tries = Lamp, Meanwhile = ["TreasureOutputUIPage/TopMenu/BtnBack", $"TreasureIslandUIPage/{press}"],
    };

    static SceneData Scenes => Player.SceneMgr;
    static DungeonItem Here => Scenes.CurSceneItem!.CurrentDungeon!;
    static WorldExploreData Chart => WorldExploreData.Instance;
    static GuildBattleData War => Player.GuildBattleData;

    static Count Used(string name) => new(() => Game.DayFights.Of(Here.Type)!.HavePlayCount, session => session.Tries(name).Used);
    static Count Left(string name, LoftData loft) => new(() => loft.Tries, session => session.Tries(name).Left(LoftRules.Free));
    static Count StormTries =>
        new(() => Here.Rushed, session => session.Role["scenes"][$"{Here.ScreenId}"]["stages"][$"{Here.Id}"].Int(2));
    static Count DoorTries =>
        new(() => Scenes.ChallengeMgr.ChallengeTimesMax - Scenes.ChallengeMgr.RestChallengeTime, session => session.Tries("doors").Used);
    static Count Answered => new(() => SeaBattleManager.Instance.ActivityNum, session => session.Role["letters of war"].Int("answered"));
    static Count Hull => new(() => Player.Explore.CurDurability, session => session.Role["sea cards"].Int("hull"));
    /// <summary>Whoever has fought a plain foe is past him, also when he was beaten; -1 for who is not.</summary>
    Count Reached => new(() => way == Way.Left || Chart.CurrentPoint == ahead ? Chart.CurrentPoint : -1,
        session => session.Role["chart"].Int("at"));
    /// <summary>Where that foe waits.</summary>
    int ahead;
    /// <summary>It stands in the first cave of that isle, where he comes back to, and has burnt no other oil.</summary>
    Count Lamp => new(() => Scenes.TreasurePlaySceneMgr.CurrentTreasureScene is { IslandID: 1, PreDungeonID: > 0 and var cave }
        && oil - Player.Energy == DataTableMgr.Instance.GetTreasureGameSceneTable(cave)!.EnterEnergy ? cave : -1,
        session => Reading.Record<IsleState>(session.Role["dark isles"]["isles"]["1"]).Last);
    /// <summary>What he has had when he came there.</summary>
    int oil;
    static Count Endurance => new(() => Player.ExpeditionMgr.CurrentShip!.Endurance,
        session => Sailed(session)["fleet"][$"{Sailed(session).Int("ship")}"].Int(0));
    static Count Robberies => new(() => Player.CrossServiceResourceMgr.RestRobNumber, Freight.RobberiesLeft);
    static Count HallTries => new(() => Player.GuildMgr.CurGuildItem!.HallOf(1)!.RestNumbers,
        session => Reading.Record<HallState>(SunkenHall.List(session, [])[1]["1"]).TriesLeft);
    /// <summary>He is back on the water, so the server must not have his boat in a fight.</summary>
    static Count OpenFights => new(() => 0, session => Course(session)[session.Player]!.Int("state") == Server.Course.Fighting ? 1 : 0);
    static JsonValue Sailed(Server.Session session) =>
        session.Role["expedition"]["seas"][$"{Player.ExpeditionMgr.CurrentBattleField!.SceneID}"];
}
