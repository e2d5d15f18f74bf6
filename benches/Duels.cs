using Velmora.Game;
using Velmora.Tables;
using Velmora.Tests;

namespace Velmora.Bench;

/// <summary>Broadside's cannons: how usual captains do against today's letters, by how well they fire.</summary>
static class Duels
{
    const int duels = 40;

    [Bench("duels", "how usual captains do against today's letters in Broadside, by how well they fire")]
    internal static void Run()
    {
        using var game = new RealFights();
        Console.WriteLine("  level  colour      perfect                fair                   careless");
        foreach (var level in new[] { 18, 25, 35, 45, 60, 75 })
            foreach (var letter in DataTableMgr.Instance.Rows<ShipActivityTable>()
                .Where(row => row.LimitLevelRange[0] <= level && level <= row.LimitLevelRange[1]).DistinctBy(row => row.Quality)
                .OrderBy(row => row.Quality))
                Console.WriteLine($"  {level,5}  {letter.Quality,6}" + Fight(level, letter, 0.95f) + Fight(level, letter, 0.6f)
                    + Fight(level, letter, 0.2f));
    }

    /// <param name="skill">The share of bombs that are fired perfectly; half of the others are passed over.</param>
    static string Fight(int level, ShipActivityTable letter, float skill)
    {
        var (won, lost, seconds, shortest, ours, theirs) = (0, 0, 0f, float.MaxValue, 0f, 0f);
        for (var number = 0; number < duels; number++)
        {
            var luck = new Random(number);
            var duel = new Duel(new()
            {
                LeftActors = GrownCaptain.Crew(level),
                RightActors = [.. letter.NPCList.Select(id => PlayerActor.Npc(id)!)], LeftShipId = 6001, RightShipId = letter.ShipId,
                LeftShipLevel = 2, RightShipLevel = 1,
            },
                BattleConfig.Instance.seabattle_speedup_level is var fast && level >= fast, luck);
            BombTrack.Bomb? decided = null;
            var (fires, hands) = (true, 0f);
            while (duel.Result is null)
            {
                duel.Step(1f / 30);
                if (duel.Left.IsRaging) { if ((hands += 1f / 30) > 0.15f) { hands = 0; duel.Track.Tap(); } continue; }
                if (duel.Track.Bombs is not [var oldest, ..] || !duel.Track.IsPerfect(oldest)) continue;
                if (decided != oldest) (decided, fires) = (oldest, luck.NextSingle() < skill || luck.Next(2) == 0);
                if (fires) duel.Track.Tap();
            }
            seconds += duel.Time;
            (ours, theirs) = (ours + duel.Left.Life / (float)duel.Left.MaxLife, theirs + duel.Right.Life / (float)duel.Right.MaxLife);
            if (duel.Result == Duel.Won) { won++; shortest = MathF.Min(shortest, duel.Time); }
            if (duel.Result == Duel.Lost) lost++;
        }
        return $"   {100 * won / duels,3} % won {100 * lost / duels,3} % lost {seconds / duels,3:0} s, left {100 * ours / duels,3:0}:{100 * theirs / duels,3:0}{(won > 0 ? $" (from {shortest:0})" : "          ")}";
    }
}
