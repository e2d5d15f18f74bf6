using Velmora.Game;
using Velmora.Server;
using Velmora.Tables;
using Velmora.Tests;

namespace Velmora.Bench;

/// <summary>
/// How many of the six fights of an expedition Auto wins on each of some days, sea by sea: for a careless captain,
/// who fights on until his ship is down, and for one who always takes the ship whose crew is least hurt.
/// </summary>
static class Voyage
{
    const int days = 28, seas = 4, fights = 6, places = 5, firstScene = 18001, whole = 1_000_000, most = 40;

    sealed class Ship
    {
        public int[] Lives = Whole;
        public int Rage;
        public int Life => (int)Lives.Average();
    }

    [Bench("voyage", "how far a usual crew gets in the expedition")]
    internal static void Run()
    {
        using var setting = new RealFights();
        // A repair a day counts as one more ship.
        foreach (var (level, ships) in new[] { (30, 4), (35, 4), (40, 4), (45, 7), (50, 7), (60, 7), (70, 8), (80, 8) })
            foreach (var (who, fleet) in new[] { ("careless", 1), ("careful", ships) })
            {
                var ends = Enumerable.Range(0, days).Select(day => Sail(level, day, fleet)).ToArray();
                var bySea = Enumerable.Range(0, seas)
                    .Select(sea => string.Concat(ends.Where((_, day) => day % seas == sea).Select(end => end.Won)));
                Console.WriteLine($"  captain {level}, {who,-8} {string.Join("  ", bySea)}   {ends.Average(end => end.Fought):0.0} fights");
            }
    }

    static (int Won, int Fought) Sail(int level, int day, int ships)
    {
        var fleet = Enumerable.Range(0, ships).Select(_ => new Ship()).ToList();
        var (camp, won, fought, foes) = (day % seas + 1, 0, 0, Whole);
        while (won < fights && fleet.Count > 0 && fought < most)
        {
            var ship = fleet.MaxBy(one => one.Life)!;
            var waits = MadeUp.Role(DataTableMgr.Instance, 0, Expedition.Level(level, camp, won), day * 7 + camp * 31 + won * 17, camp);
            var scene = firstScene + camp - 1;
            var end = Fought.Live(new(scene, scene * 100 + won + 1, offline: true)
            {
                overrideLeftFighters = Crew(GrownCaptain.Role(level), ship.Lives, ship.Rage), overrideRightFighters = Crew(waits, foes, 0),
            }, day * most + ++fought);
            (ship.Lives, ship.Rage) = ([.. LogicBattleRecorder.LastBattleLeftLifeMillionPercents!], LogicBattleRecorder.LastBattleLeftRage);
            if (ship.Life == 0) fleet.Remove(ship);
            if (end.Score > 0) (won, foes) = (won + 1, Whole);
            else foes = [.. foes.Zip(LogicBattleRecorder.LastBattleRightLifeMillionPercents!, Math.Min)];
        }
        return (won, fought);
    }

    static int[] Whole => [.. Enumerable.Repeat(whole, places)];

    static List<LogicBattleFighterStartInfo> Crew(Engine.JsonValue role, int[] lives, int rage)
    {
        var heroes = BattleShareData.ParseTeamData(People.Muster(role), out _);
        var leads = Array.FindIndex(lives, life => life > 0);
        return [.. heroes.Select((hero, place) => new LogicBattleFighterStartInfo(hero)
        {
            isCaptain = place == leads, startRage = place == leads ? rage : 0,
            startLife = (int)Math.Ceiling((double)hero.Life * lives[place] / whole),
        })];
    }
}
