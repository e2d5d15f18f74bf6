using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// Works fights out by the game's own rules, on the cores that are free: no call
/// waits for them. What has come of a fight is told between two calls.
/// <code>
/// session.Server.Referee?.Repeat(scene, stage, team, proof, fight => …);      // what a captain reports, fought again from where it began
/// session.Server.Referee?.Decide(People.Muster(one), People.Muster(other), fight => …);
/// session.Server.Referee?.Fire(letter, team, ship, stars, level, can => …);      // what a captain's cannons can do at the most
/// session.Server.Referee?.Judge(scene, stage, team, proof, stars);      // what a reported victory counts; he waits for it
/// session.Server.Referee?.Try(scene, stage, People.Muster(session.Role), fight => …);      // how a crew would fare there
/// </code>
/// </summary>
/// <param name="content">The built content, for the places of fights.</param>
sealed partial class Referee(GameServer game, string content) : IDisposable
{
    const int arena = SceneTypes.SCENE_ID_ARENA, records = 4;

    /// <param name="Stars">None for a defeat.</param>
    /// <param name="Milliseconds">How long they fought, without the ways between them.</param>
    /// <param name="Share">What a boss who fights alone has lost of his life.</param>
    internal readonly record struct Verdict(int Stars, int Milliseconds, float Share) { internal bool Won => Stars > 0; }

    /// <param name="Seconds">Nobody sinks the other ship sooner.</param>
    /// <param name="Damage">The share of her life that can be shot away.</param>
    internal readonly record struct Cannons(int Seconds, float Damage);

    static IBattleGame Game => IBattleGame.Instance;

    /// <param name="team">As it was told to the captain at the start: [heroes, ships, who leads].</param>
    /// <param name="proof">[seed, result, [version, kind, code, code, decisions]]</param>
    /// <param name="then">Not called for a report that does not hold.</param>
    internal Task Repeat(int scene, int stage, JsonValue team, JsonValue proof, Action<Verdict> then) =>
        Repeat(scene, stage, team, JsonValue.Null, proof, then);
    /// <param name="rivals">Another captain's crew; none for those of the stage.</param>
    internal Task Repeat(int scene, int stage, JsonValue team, JsonValue rivals, JsonValue proof, Action<Verdict> then) =>
        Work(() => Again(scene, stage, team, rivals, proof), then);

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

    /// <summary>A crew that fights by itself.</summary>
    internal Task Try(int scene, int stage, JsonValue team, Action<Verdict> then) => Work(() =>
    {
        var left = Game.Crew(team, out var captain);
        return Run(new(new LogicBattleStartInfo(scene, stage, left, null, captain, 0, true, 0, 0)), Random.Shared.Next(1, int.MaxValue));
    }, then);

    /// <param name="team">As for a fight.</param>
    internal Task Fire(ShipActivityTable letter, JsonValue team, int ship, int stars, int level, Action<Cannons> then) =>
        Work(() => Fire(letter, team, ship, stars, level), then);

    static Cannons? Fire(ShipActivityTable letter, JsonValue team, int ship, int stars, int level)
    {
        const int duels = 6;
        // Somebody may be luckier than all of these.
        const float luck = 0.8f;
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
        Decide(challenger, defender, Random.Shared.Next(1, int.MaxValue), then);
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

    static Verdict Run(LogicBattle battle, int seed)
    {
        battle.Start(seed);
        Fighter? boss = null;
        while (battle is { CurrentState: not (LogicBattleStateType.End or LogicBattleStateType.None) }
            && battle.FrameCount < LogicBattleSimulator.Longest(battle))
        {
            battle.Update(LogicBattle.fixed_delta_time);
            boss ??= battle.FighterMgr.AllFighters.FirstOrDefault(fighter => fighter.TeamSide != 0);
        }
        var verdict = new Verdict(battle.BattleScore, (int)(battle.BattleScene.TotalBattleTime * 1000),
            1 - (float)(boss?.Life ?? 0) / Math.Max(boss?.MaxLife ?? 0, 1));
        battle.Clear();
        return verdict;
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
