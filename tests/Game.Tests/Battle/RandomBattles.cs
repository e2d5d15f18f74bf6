using System.Text;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>
/// Battles of every kind of stage and map between teams of the game's own people. The same number always gives the same battle.
/// </summary>
static class RandomBattles
{
    const int scene = 7, stageTypes = 21;

    // Everything that a map may do to a fight. The limits of time keep each battle within three minutes.
    static readonly string[] maps =
    [
        """{ "battle": [{ "field": 1 }] }""",
        """{ "battle": [{ "field": 1, "time": 30 }, { "field": 2, "time": 30, "interlude": 2 }, { "field": 3, "time": 30, "interlude": 3 }] }""",
        """{ "battle": [{ "field": 1, "time": 40 }, { "field": 2, "time": 40 }] }""",
        """{ "battle": [{ "field": 1, "time": 20 }, { "field": 2, "time": 20 }], "gamemode": 1, "maxtime": 40 }""",
        """{ "battle": [{ "field": 1 }], "gamemode": 2, "maxtime": 45 }""",
        """{ "battle": [{ "field": 1, "leftspawnid": 1, "rightspawnid": 1, "time": 40 }, { "field": 2, "rightspawnid": 2, "time": 40, "interlude": { "type": 2, "path": 1 } }], "triggername": "crooked" }""",
    ];

    /// <summary>Fields that stand askew, people who come one by one, and a winding way to the second field.</summary>
    const string crooked = """
        {
          "fields": [{ "id": 1, "position": [3.337, 2.251, -7.773], "forward": [0.26, 0, 0.97], "size": [11.115, 7, 18.005] }, { "id": 2, "position": [12.005, 3, 40.1], "forward": [-0.333, 0.2, 0.9] }],
          "spawns": [{ "id": 1, "team": 0, "position": [1.2345, 0, -19.8765], "forward": [0.1, 0, 1] },
                     { "id": 1, "team": 1, "interval": 1.5, "places": [{ "position": [6.6666, 0, 3], "forward": [0, 0, -1] }, { "position": [7.7777, 0, 4], "forward": [0.5, 0, -1] }] },
                     { "id": 2, "team": 1, "alive": 2, "interval": 0.5, "position": [10, 1, 52], "forward": [0, 0, -1] }],
          "paths": [{ "id": 1, "points": [{ "point": [4, 0, 0], "out": true }, { "point": [9, 0, 12], "in": true, "out": true }, { "point": [11, 0.5, 30], "in": true }] }]
        }
        """;

    static int[] heroes = [], enemies = [];

    /// <summary>Needs a world.</summary>
    public static void Prepare()
    {
        RealTables.Load();
        // Whoever watches leaves the skills to the heroes, as battles without a spectator do.
        World.Current.Platform.Preferences.Set("AutoMode", 1);
        var stages = new SceneTable { id = scene, Items = [] };
        for (var type = 1; type <= stageTypes; type++)
            for (var map = 0; map < maps.Length; map++)
            {
                var id = type * 100 + map;
                stages.Items.Add(id, new()
                {
                    DungeonID = id, Type = type, Turn = 1, CheckLevel = 2,
                    DropList = [], ShowMonster = [], StarJudgement = [], SweepExp = [], Waves = [], ShowEnemyMonster = [],
                    ShowEnemyBoss = [], ShowEnemyBossIntro = [],
                });
                var record = JsonText.Read(maps[map]);
                record["id"] = id;
                DataMgr.Instance.GetAllMaps()[id] = MapItemData.CreateMapItems(record)![0];
            }
        var rows = new TableWriter();
        rows.Variant(1);
        stages.Serialize(rows);
        if (!DataTableMgr.Instance.ParseTable("scene", rows.Written.ToArray(), rows.Written.Length, 0, common: true))
            throw new TableException("scene");
        DataMgr.Instance.triggers_map["crooked"] = BattleTriggers.Read(JsonText.Read(crooked));
        // Whoever comes aboard later changes none of the battles that are kept.
        const int first = 9001, last = 9060;
        heroes = [.. DataTableMgr.Instance.Rows<RoleTable>().Select(role => role.id).Where(id => id is >= first and <= last).Order()];
        // Only those of the chapters: the hosts of new places would change every battle.
        enemies = [.. DataTableMgr.Instance.Rows<NpcTable>().Select(npc => npc.id).Where(id => id is >= 22010000 and < 22013000).Order()];
    }

    public static LogicBattleStartInfo Make(int number)
    {
        var chance = new BattleRandom(number);
        int type = chance.NextInt(1, stageTypes), map = chance.NextInt(0, maps.Length - 1), level = chance.NextInt(1, 60);
        var info = new LogicBattleStartInfo(scene, type * 100 + map, offline: true)
        {
            leftForce = chance.NextInt(0, 1) * chance.NextInt(1000, 50000), rightForce = chance.NextInt(1000, 50000),
            overrideLeftFighters = Team(chance, level, 1, ofHeroes: true),
            overrideRightFighters = Team(chance, level, DataMgr.Instance.GetMapItemData(type * 100 + map)!.battles!.Length,
                chance.NextInt(0, 1) == 0),
        };
        return info;
    }

    /// <summary>Five heroes against five, on a common stage.</summary>
    public static LogicBattleStartInfo FiveAgainstFive(int number)
    {
        var chance = new BattleRandom(number);
        return new(scene, 100, offline: true) { overrideLeftFighters = Five(), overrideRightFighters = Five() };

        List<LogicBattleFighterStartInfo> Five() =>
            [.. Draw(chance, heroes, 5).Select((id, i) => new LogicBattleFighterStartInfo(Hero(chance, id, 60)) { isCaptain = i == 0 })];
    }

    static List<LogicBattleFighterStartInfo> Team(BattleRandom chance, int level, int waves, bool ofHeroes)
    {
        var team = new List<LogicBattleFighterStartInfo>();
        for (var wave = 1; wave <= waves; wave++)
        {
            var count = chance.NextInt(0, 3) > 0 ? 5 : chance.NextInt(0, 5);
            foreach (var id in Draw(chance, ofHeroes ? heroes : enemies, count))
                team.Add(new(ofHeroes ? Hero(chance, id, level) : PlayerActor.Npc(id)!)
                {
                    wave = wave, isCaptain = team.TrueForAll(fighter => fighter.wave < wave),
                    startLife = chance.NextInt(0, 9) > 0 ? -1 : chance.NextInt(0, 500),
                });
        }
        return team;
    }

    static PlayerActor Hero(BattleRandom chance, int id, int level)
    {
        var hero = PlayerActor.CreatePlayerActor(id, Math.Clamp(level + chance.NextInt(-3, 3), 1, 60));
        (hero.Star, hero.Quality) = (chance.NextInt(1, 6), chance.NextInt(1, 12));
        foreach (var skill in hero.SkillInSeq) if (skill is not null) skill.Level = chance.NextInt(1, hero.Level);
        return hero;
    }

    static IEnumerable<int> Draw(BattleRandom chance, int[] from, int count)
    {
        var left = from.ToList();
        while (count-- > 0 && left.Count > 0)
        {
            var at = chance.NextInt(0, left.Count - 1);
            yield return left[at];
            left.RemoveAt(at);
        }
    }
}

/// <summary>A battle fought to its end, and what is left of it.</summary>
sealed record Fought(LogicBattleRecorder Record, int Score, int Steps, float FightingTime, string Digest, string Problem)
{
    public static Fought Live(LogicBattleStartInfo info, int seed, IBattleListener? listener = null) => ToEnd(new(info, listener), seed);
    public static Fought Again(LogicBattleRecorder record, IBattleListener? listener = null) => ToEnd(new(record, listener), 0);

    public static Fought ToEnd(LogicBattle battle, int seed)
    {
        var problem = "";
        LogicBattleField? field = null;
        battle.Start(seed);
        while (battle.CurrentState != LogicBattleStateType.End && problem.Length == 0)
        {
            battle.Update(LogicBattle.fixed_delta_time);
            field = battle.CurrentBattleField ?? field;
            if (battle.FrameCount >= 5401)
                problem = $"wave {battle.Wave} of {battle.BattleCount} has no end: {battle.CurrentState}, {field?.CurrentState}";
        }
        var fighting = battle.BattleScene.TotalBattleTime;
        // A winner has somebody standing, a loser nobody or no time.
        if (problem.Length == 0 && field is { Result: LogicBattleField.FightingResult.None }) problem = "no result";

        // The next draw tells whether both took the same ones before.
        var end = new StringBuilder().Append(battle.IsPlayRecord ? battle.Recorder.ReplayResultCode : battle.Recorder.ResultCode)
            .Append(' ').Append(battle.RandomValue());
        foreach (var fighter in battle.FighterMgr.AllFighters)
            end.Append($" {fighter.Life}/{fighter.MaxLife}@{BitConverter.SingleToInt32Bits(fighter.Position.X):x},{BitConverter.SingleToInt32Bits(fighter.Position.Z):x}");
        var steps = battle.FrameCount;
        battle.Clear();
        return new(battle.Recorder, battle.BattleScore, steps, fighting, MD5Util.Encode(end.ToString())[..12], problem);
    }
}

/// <summary>How a hundred battles ended when the rules were last changed on purpose.</summary>
static class KnownEnds
{
    const int battles = 100;

    static readonly string file = Path.Combine(RealTables.Checkout(AppContext.BaseDirectory), "tests/Game.Tests/Battle/ends.txt");

    public static string[] Kept => File.ReadAllLines(file);
    public static string[] Now() =>
        [.. Enumerable.Range(1, battles).Select(number => $"{number} {Fought.Live(RandomBattles.Make(number), number).Digest}")];
    public static void Keep()
    {
        var (before, now) = (File.Exists(file) ? Kept : [], Now());
        File.WriteAllLines(file, now);
        Console.WriteLine($"  {now.Except(before).Count()} of {battles} battles end in a new way");
    }
}
