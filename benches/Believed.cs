using System.Diagnostics;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Tables;
using Velmora.Tests;
using Player = Velmora.Tests.StagePlayers.Player;

namespace Velmora.Bench;

/// <summary>
/// Whether the server believes honest captains. Good hands fight in each mode with crews that barely win there, and the server judges
/// what they tell: how many are refused, and by how much the closest ones were believed. BELIEVED=loft looks at one mode.
/// </summary>
static class Believed
{
    const int whole = 1_000_000, above = 8, easy = 50, threads = 3;
    static readonly int seeds = int.TryParse(Environment.GetEnvironmentVariable("SEEDS"), out var asked) ? asked : 9;
    static readonly int[] crews = [1, 4, 9];

    /// <param name="Level">Of a crew that should win there.</param>
    readonly record struct Place(int Scene, int Stage, int Level, JsonValue Foes, bool IsAuto = false);

    static DataTableMgr Tables => DataTableMgr.Instance;
    static JsonValue Rivals(int level, int number) => JsonValue.List(People.Snapshots(MadeUp.Role(Tables, -1, level, number)));
    static JsonValue Waves(IEnumerable<int[]> waves) =>
        JsonValue.ListOf(waves.Select(wave => JsonValue.ListOf(wave.Select(foe => (JsonValue)foe))));
    static IEnumerable<Place> Scenes(params int[] scenes) => from scene in scenes from stage in Tables.GetSceneTable(scene)!.Items.Values
        select new Place(scene, stage.DungeonID, Math.Max(stage.ActiveOpenLevel, 8), JsonValue.Null);
    static IEnumerable<int> Chapters(int type) => Tables.Rows<SceneSettingTable>().Where(row => row.type == type).Select(row => row.id);
    static IEnumerable<Place> Duels(int scene, bool auto) => from level in (int[])[10, 20, 30, 40, 55, 70] from number in (int[])[3, 8]
        select new Place(scene, scene * 100 + 1, level, Rivals(level, number), auto);

    static readonly (string Name, Func<IEnumerable<Place>> Places)[] modes =
    [
        ("chapters", () => Scenes([.. Chapters(SceneTypes.SCENE_TYPE_COMMON)])),
        ("storms", () => Scenes([.. Chapters(SceneTypes.SCENE_TYPE_ELITE)])),
        ("isles", () => Scenes([.. Chapters(SceneTypes.SCENE_TYPE_THE_WORLD_OF_ADVENTURE)])),
        ("rock and cove", () => Scenes(30001, 30002)), ("bells and sparks", () => Scenes(30003, 30004)),
        ("doors", () => Scenes(50001, 50002, 50003, 50004)),
        ("steps", () => Enumerable.Range(1, 10).Select(part => part * 10 - part % 2).Select(landing => new Place(Steps.Scenes + 1,
            (Steps.Scenes + 1) * 100 + 1 + Steps.View(landing), Math.Min(Steps.Level(landing), 70), Waves([Steps.Foes(landing)])))),
        ("dark isles", () => Tables.Rows<TreasureGameSceneTable>().Select(cave => new Place(12001, cave.FightScene,
            Tables.GetTreasureGameIslandTable(cave.id / 100)?.data[cave.id / 100]?.UnlockLevel ?? 40, Waves(cave.Opponent)))),
        ("lofts", () => Duels(SceneTypes.SCENE_ID_ARENA, auto: true)), ("fingers", () => Duels(SnatchRules.Scene, auto: false)),
        ("cards", () => Duels(CardRules.Scene, auto: false)), ("chart", () => Duels(70002, auto: true)),
        ("freight", () => Duels(FreightRules.Scene, auto: true)), ("expedition", () => Duels(18001, auto: false)),
        ("boarding", () => Tables.Rows<ShipActivityTable>().Where((_, place) => place % 6 == 0).Select(letter =>
            Tables.GetShipCorpsWarTable(letter.CorpsWarId) is var war ? new Place(war!.SceneId, war.DungeonId,
                Math.Clamp(letter.LimitLevelRange[0] + 5, 8, 70), Waves([letter.NPCList]), IsAuto: true) : default)),
        ("halls", () => from type in Tables.GetTableByName("alliance_scene_setting")!.Keys
            from scene in Tables.GetAllianceSceneSettingTable(type)!.Items.Keys from place in Scenes(scene)
            select place with { Level = Math.Clamp(Tables.GetSceneSettingTable(scene)!.LowLevel, 8, 70) }),
    ];

    [Bench("believed", "how many honest victories the server refuses, by mode; BELIEVED=lofts looks at one")]
    internal static void Run()
    {
        using var setting = new RealFights();
        using var server = new GameServer(Wire.WireKeys.Own, design: new(given: Tables));
        using var referee = new Referee(server, "");
        var only = Environment.GetEnvironmentVariable("BELIEVED");
        var lives = (Environment.GetEnvironmentVariable("LIVES") ?? "30").Split(' ').Select(int.Parse).ToArray();
        Console.WriteLine("  foes' life                won   not believed: victories, stars, times, harm"
            + "   most above: harm, boss, left   levels below   slowest");
        foreach (var (name, places) in modes.Where(mode => only is null || mode.Name.Contains(only)))
        {
            var found = lives.Select(_ => new Found()).ToArray();
            Parallel.ForEach(places().SelectMany(place => crews, (place, crew) => (place, crew)),
                new() { MaxDegreeOfParallelism = threads },
                one => Try(referee, one.place, one.crew, lives, found));
            foreach (var (life, all) in lives.Zip(found))
                Console.WriteLine($"  {name,-17}{life,3} %{all.Won,10}{all.Refused,26}{all.Stars,7}{all.Times,7}{all.Harm,6}"
                    + $"{all.Most,8:0.00}{all.MostBoss,6:0.00}{all.MostLeft,6:0.00}"
                    + $"{all.Below / (float)all.Crews,15:0.0}{all.Slowest,10:0} ms");
        }
    }

    sealed class Found
    {
        public int Won, Refused, Stars, Times, Harm, Below, Crews;
        public double Most, MostBoss, MostLeft, Slowest;
    }

    /// <summary>From a crew that wins easily down to one that never does.</summary>
    static void Try(Referee referee, Place place, int crew, int[] lives, Found[] found)
    {
        Encounter At(int level) => new(place.Scene, place.Stage, People.Muster(MadeUp.Role(Tables, -1, level, crew)), place.Foes)
        {
            CrewLives = [whole, whole, whole, whole, whole],
        };
        var (lowest, lost) = (0, 0);
        for (var level = Math.Min(place.Level + above, UsualCrew.HighestLevel); level > 0 && lost < 2; level--)
        {
            var sides = At(level);
            var fought = Enumerable.Range(1, seeds).Select(seed => StagePlayers.Fight(Referee.Start(sides, whole),
                place.IsAuto || seed % 3 == 0 ? Player.Auto : Player.Good, seed * 7919 + level)).ToArray();
            // A boss who is left alone goes home.
            var wins = fought.Where(fight => fight is { Won: true, Harm: >= 1 }).ToArray();
            if (wins.Length > 0) (lowest, lost) = (level, 0); else if (lowest > 0 || level < place.Level - above) lost++;
            if (wins.Length * 100 > easy * seeds) continue;
            foreach (var (life, all) in lives.Zip(found))
            {
                var began = Stopwatch.GetTimestamp();
                var best = referee.AtBest(sides, whole / 100 * life).ToArray();
                var took = Stopwatch.GetElapsedTime(began).TotalMilliseconds;
                lock (all)
                {
                    all.Slowest = Math.Max(all.Slowest, took);
                    all.Won += wins.Length;
                    if (!best.Any(fight => fight is { Won: true, Harm: >= 1 })) all.Refused += wins.Length;
                    all.Stars += wins.Count(fight => fight.Stars > best.Max(one => one.Stars) + 1);
                    all.Times += wins.Count(fight => !best.Any(one =>
                        one is { Won: true, Harm: >= 1 } && one.Milliseconds <= fight.Milliseconds));
                    all.Harm += fought.Count(fight => fight.Harm > best.Max(one => one.Harm) + 0.1);
                    all.Most = Math.Max(all.Most, fought.Max(fight => fight.Harm) - best.Max(one => one.Harm));
                    all.MostBoss = Math.Max(all.MostBoss, fought.Max(fight => fight.Share) - best.Max(one => one.Share));
                    all.MostLeft = Math.Max(all.MostLeft,
                        wins.Select(fight => fight.Left).DefaultIfEmpty().Max() - best.Max(one => one.Left));
                }
            }
        }
        if (lowest == 0) return;
        foreach (var (life, all) in lives.Zip(found))
        {
            var level = lowest;
            while (level > 1 && referee.AtBest(At(level - 1), whole / 100 * life).Any(fight => fight is { Won: true, Harm: >= 1 })) level--;
            lock (all) (all.Below, all.Crews) = (all.Below + lowest - level, all.Crews + 1);
        }
    }
}
