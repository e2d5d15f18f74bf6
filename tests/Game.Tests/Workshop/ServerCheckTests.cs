using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Xunit;
using static Velmora.Game.BattleCheck;

namespace Velmora.Tests;

/// <summary>The server fights again what was decided here.</summary>
public sealed class ServerCheckTests : TestServer
{
    static readonly SimulateRandomCfg cfg = SimulateRandomCfg.Instance;

    public ServerCheckTests()
    {
        RandomBattles.Prepare();
        cfg.Read(DrawingTests.Config("simulate_cfg"));
        (cfg.SceneId, cfg.DungeonId) = (7, 100);
        Server.Referee = new(Server, "");
        // Who may ask is another matter.
        Server.Methods["transmit_battle_data"] = Checks.Battle;
        Login();
    }

    Verdict Ask(BattleCheck check)
    {
        check.Ask();
        var answer = check.Answer();
        Until(() => !answer.MoveNext());
        return check.Said;
    }

    [Fact]
    public void BothComeToTheSameEndAndAnythingElseIsNoticed()
    {
        using var check = new BattleCheck();
        Assert.True(check.Simulate());
        Assert.Equal(Verdict.Same, Ask(check));
        check.Record!.ResultCode = check.ServerResult + 5000;
        Assert.Equal(Verdict.Different, Ask(check));
        (JsonValue, Verdict)[] answers = [([0, 1, 0], Verdict.Failed), ([600], Verdict.Unreadable), ([0, 0, "won"], Verdict.Unreadable)];
        foreach (var (answer, verdict) in answers)
        {
            Server.Methods["transmit_battle_data"] = (_, _) => answer.Copy();
            Assert.Equal(verdict, Ask(check));
        }
        // Half a record.
        Server.Methods["transmit_battle_data"] = (session, args) =>
            Checks.Battle(session, ["check_battle", JsonValue.ListOf(args[1].Take(4).Select(part => part.Copy()))]);
        Assert.Equal(Verdict.Failed, Ask(check));
    }

    [Fact]
    public void ResultsMayDifferByAThousandth()
    {
        (int, int, bool)[] cases = [(0, 7, true), (300, 0, false), (1000, 1001, true), (1000, 1002, false), (-500, 500, false)];
        foreach (var (here, there, same) in cases)
            Assert.Equal(same, CompareBattleResult(here, there));
        Assert.Equal((0, 2), (UIGMPage.ArrayAverage([]), UIGMPage.ArrayAverage([1, 2, 5])));
    }
}
