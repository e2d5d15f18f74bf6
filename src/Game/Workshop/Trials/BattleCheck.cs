/*
 * Draws two random line-ups, simulates their battle here and has the server judge the same record.
 * Simulate fills Record, which Ask then sends along with both teams; Answer is stepped until a
 * reply or the timeout ends the wait. Said and ServerResult carry the outcome. The asking flag is
 * shared by the reply callback and Answer, so whichever clears it first decides the verdict.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>A fight between two random line-ups, to whose end the server has to come too.</summary>
sealed class BattleCheck : IDisposable
{
    /// <summary>What the server has said of it.</summary>
    internal enum Verdict { Same, Failed, Different, Unreadable, Silent }

    /// <summary>
    /// The tolerance is relative to the server's result: 1000 against 1001 is off by about 0.000999
    /// and passes, 1000 against 1002 by about 0.002 and doesn't.
    /// </summary>
    const float patience = 10, tolerance = 0.001f;

    readonly SimulateTeamInfo left = SimulateRandomProcess.Instance.RandomTeam(), right = SimulateRandomProcess.Instance.RandomTeam();
    bool asking;

    public BattleCheck()
    {
        var cfg = SimulateRandomCfg.Instance;
        Info = left.Against(right, cfg.SceneId, cfg.DungeonId);
    }

    public LogicBattleStartInfo Info { get; }
    public LogicBattleRecorder? Record { get; set; }
    public Verdict Said { get; private set; }
    public int ServerResult { get; private set; }

    public bool Simulate()
    {
        // A throw skips the assignment, so after a failed first run Record is still null and the
        // log shows seed 0.
        try { Record = LogicBattleSimulator.SimulateBattle(Info, 0); }
        catch (Exception problem)
        {
            Log.SE("random team test error: team1:{0}, team2:{1}, seed {2}, simulate error: {3}, {4}",
                left.ToTeamData(), right.ToTeamData(), Record?.Seed ?? 0, problem.Message, problem.StackTrace);
        }
        return Record is not null;
    }

    /// <summary>[_, scene, stage, left, right, seed, proof, result, _, _]</summary>
    internal JsonValue Payload(LogicBattleRecorder record) =>
        [
            0, Info.SceneId, Info.DungeonId, left.ToTeamData(), right.ToTeamData(),
            record.Seed, record.ToVerifyParams()[2].Copy(), record.ResultCode, 0, 0,
        ];

    /// <summary>
    /// Needs a Record. Said starts as Same, which is no verdict until Answer has run to its end.
    /// </summary>
    public void Ask()
    {
        (Said, ServerResult, asking) = (Verdict.Same, 0, true);
        Client.Instance.DesCall("transmit_battle_data", ["check_battle", Payload(Record!)], reply =>
        {
            // A reply that comes after Answer has given up is dropped, so Silent stands.
            if (!asking) return;
            asking = false;
            try { Said = Judge(reply); }
            catch (JsonException problem)
            {
                Log.E("{0}, {1}", problem.Message, problem.StackTrace);
                Said = Verdict.Unreadable;
            }
        });
    }

    /// <param name="reply">[_, 0 when it could be fought, its end]</param>
    Verdict Judge(JsonValue reply)
    {
        // ServerResult keeps the 0 that Ask gave it when the server couldn't fight the battle.
        if (reply.Int(1) != 0) return Verdict.Failed;
        ServerResult = reply.Int(2);
        return CompareBattleResult(Record!.ResultCode, ServerResult) ? Verdict.Same : Verdict.Different;
    }

    /// <summary>Until the server has answered, or has had its time.</summary>
    public IEnumerator Answer()
    {
        for (var waited = 0f; asking; waited += World.Current.Clock.RealDelta)
        {
            if (waited > patience) (asking, Said) = (false, Verdict.Silent);
            yield return null;
        }
    }

    /// <summary>No end of our own fits every other one.</summary>
    internal static bool CompareBattleResult(int result1, int result2) =>
        result1 == 0 || result2 != 0 && MathF.Abs((float)result1 / result2 - 1) <= tolerance;

    public void Report(string what) =>
        Log.SE("random team test error: " + what + "! team1:{0}, team2:{1}, seed {2}",
            left.ToTeamData(), right.ToTeamData(), Record?.Seed ?? 0);

    public void Dispose()
    {
        left.Dispose();
        right.Dispose();
    }
}
