using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// Works fights out by the game's own rules, on the cores that are free: no call
/// waits for them. What has come of a fight is told between two calls.
/// <code>
/// session.Server.Referee?.Decide(People.Muster(one), People.Muster(other), fight => …);
/// session.Server.Referee?.Fire(letter, team, ship, stars, level, can => …);      // what a captain's cannons can do at the most
/// session.Server.Referee?.AtBest(sides).Any(fight => fight.Won);      // whether a reported victory can be true; he waits for it
/// </code>
/// </summary>
/// <param name="content">The built content, for the places of fights.</param>
sealed partial class Referee(GameServer game, string content) : IDisposable
{
    const int arena = SceneTypes.SCENE_ID_ARENA, records = 4;

    /// <param name="Stars">None for a defeat.</param>
    /// <param name="Milliseconds">How long they fought, without the ways between them.</param>
    /// <param name="Share">What their captain has lost of the life with which he came, when he was worst off; many heal themselves.
    /// Without a captain it is whoever stands first.</param>
    /// <param name="Harm">The same of all foes together.</param>
    /// <param name="Left">What the crew has left of the life with which it came.</param>
    internal readonly record struct Verdict(int Stars, int Milliseconds, float Share, float Harm, float Left)
    {
        internal bool Won => Stars > 0;
    }

    /// <param name="Seconds">Nobody sinks the other ship sooner.</param>
    /// <param name="Damage">The share of her life that can be shot away.</param>
    internal readonly record struct Cannons(int Seconds, float Damage);

    static IBattleGame Game => IBattleGame.Instance;

    /// <param name="team">As it was told to the captain at the start: [heroes, ships, who leads].</param>
    /// <param name="rivals">Another captain's crew; none for those of the stage.</param>
    /// <param name="proof">[seed, result, [version, kind, code, code, decisions]]</param>
    /// <returns>None when it ends otherwise.</returns>
    static Verdict? Again(int scene, int stage, JsonValue team, JsonValue rivals, JsonValue proof)
    {
        if (proof.Count <= 2) return null;
        IBattleActor[] left = Game.Crew(team, out var captain),
            right = Game.Crew(rivals, out var other);
        List<LogicBattleRecorder.Record> decisions = [.. proof[2][records].Select(decision => new LogicBattleRecorder.Record(decision))];
        var recorder = new LogicBattleRecorder(scene, stage, left, right, captain, other, proof.Int(0),
            decisions) { ResultCode = proof.Int(1) };
        var fight = Run(new(recorder), 0);
        return recorder.ReplayResultCode == recorder.ResultCode ? fight : null;
    }

    /// <param name="team">As for a fight.</param>
    internal Task Fire(ShipActivityTable letter, JsonValue team, int ship, int stars, int level, Action<Cannons> then) =>
        Work<Cannons>(() => Reckon(letter, team, ship, stars, level), then);

    /// <summary>The same for somebody who waits for it.</summary>
    internal Cannons Reckon(ShipActivityTable letter, JsonValue team, int ship, int stars, int level)
    {
        const int duels = 6;
        // Somebody may be luckier than all of these.
        const float luck = 0.8f;
        Prepare();
        var fast = BattleConfig.Instance.seabattle_speedup_level is > 0 and var from && level >= from;
        Duel[] fought = [.. Enumerable.Range(0, duels).Select(chance => new Duel(new()
        {
            LeftActors = Game.Crew(team, out _), LeftShipId = ship, LeftShipLevel = stars,
            RightActors = [.. letter.NPCList.Select(Game.Npc).OfType<IBattleActor>()],
            RightShipId = letter.ShipId, RightShipLevel = 1,
        }, fast, new Random(chance)).Perfectly())];
        return new((int)(fought.Min(duel => duel.Time) * luck),
            fought.Max(duel => 1 - Math.Max(duel.Right.Life, 0) / (float)Math.Max(duel.Right.MaxLife, 1)) / luck);
    }

    /// <summary>Two line-ups in a loft.</summary>
    internal Task Decide(JsonValue challenger, JsonValue defender, Action<Verdict> then) =>
        Decide(challenger, defender, Luck.Dice.Next(1, int.MaxValue), then);
    /// <param name="seed">With the same one it goes the same way.</param>
    internal Task Decide(JsonValue challenger, JsonValue defender, int seed, Action<Verdict> then) =>
        Work(() => Decide(challenger, defender, seed), then);

    /// <summary>Two line-ups anywhere.</summary>
    internal Task Meet(int scene, int stage, JsonValue challenger, JsonValue defender, int seed, Action<Verdict> then) =>
        Work(() => Decide(scene, stage, challenger, defender, seed), then);

    internal static Verdict Decide(JsonValue challenger, JsonValue defender, int seed) =>
        Decide(arena, arena * 100 + 1, challenger, defender, seed);
    internal static Verdict Decide(int scene, int stage, JsonValue challenger, JsonValue defender, int seed)
    {
        var (left, right) = (Game.Crew(challenger, out var captain),
            Game.Crew(defender, out var other));
        return Run(new(new LogicBattleStartInfo(scene, stage, left, right, captain, other, true, 0, 0)), seed);
    }

    static Verdict Run(LogicBattle battle, int seed) => Run(battle, seed, LogicBattleSimulator.Longest(battle), () => { });
    /// <param name="longest">In steps.</param>
    /// <param name="play">What somebody does before each of them.</param>
    internal static Verdict Run(LogicBattle battle, int seed, int longest, Action play)
    {
        const int often = 10;
        battle.Start(seed);
        var fighters = battle.FighterMgr;
        Fighter? boss = null;
        var (share, harm) = (0f, 0f);
        while (battle is { CurrentState: not (LogicBattleStateType.End or LogicBattleStateType.None) } && battle.FrameCount < longest)
        {
            play();
            battle.Update(LogicBattle.fixed_delta_time);
            boss = fighters.Captain(1) ?? boss ?? fighters.AllFighters.Find(fighter => fighter.TeamSide != 0);
            if (battle.FrameCount % often == 0) Look();
        }
        Look();
        var verdict = new Verdict(battle.BattleScore, (int)(battle.BattleScene.TotalBattleTime * 1000), share, harm,
            Left(fighters.AllFighters.Where(fighter => fighter.TeamSide == 0)));
        battle.Clear();
        return verdict;

        void Look() => (share, harm) = (Math.Max(share, boss is null ? 0 : 1 - Left([boss])),
            Math.Max(harm, 1 - Left(fighters.AllFighters.Where(fighter => fighter.TeamSide != 0))));
        // Whoever hasn't come yet has lost nothing.
        static float Left(IEnumerable<Fighter> side)
        {
            var (now, before) = (0L, 0L);
            foreach (var fighter in side.Where(fighter => fighter.SummonOwner is null))
            {
                var began = fighter.IsSpawned ? fighter.StartLife
                    : fighter.StartInfo is { startLife: >= 0 and var brought } ? brought : fighter.MaxLife;
                (now, before) = (now + (fighter.IsSpawned ? Math.Max(fighter.Life, 0) : began), before + began);
            }
            return before == 0 ? 0 : (float)now / before;
        }
    }

    Task Work<T>(Func<T?> fight, Action<T> then) where T : struct => Task.Run(() =>
    {
        try
        {
            Prepare();
            if (fight() is { } verdict) game.Run(_ => then(verdict));
        }
        catch (Exception problem) { Journal.Exception(problem, "A fight cannot be worked out"); }
    });
}
