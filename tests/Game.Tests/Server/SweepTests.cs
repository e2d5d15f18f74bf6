using Velmora.Engine;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public sealed class SweepTests
{
    [Theory]
    [InlineData(12), InlineData(30)]
    public void AWholeTeamKeepsPaceWithACaptainWhoSweeps(int level)
    {
        const int common = 1, runs = 10, team = 5, tale = 201;
        using var harbour = Harbour.Grown(level, "mira");
        harbour.Edit(role => (role["record"]["stamina"], role["wind since"], role["items"]) = (9000, ServerTime.Now, JsonValue.List()));
        var mira = harbour["mira"];
        var chapter = mira.Call("get_scene_info", [common])[1][0].Last(open => open.Count > 1);
        int Tales() => harbour.Look(server => server.Design.Tables.GetItemTable(tale)!.Value);
        long Needed(int upTo) => harbour.Look(server =>
            Enumerable.Range(level, upTo - level).Sum(now => (long)server.Design.Tables.GetRoleLevelTable(now)!.HeroExp * team));

        var before = mira.Record.Int("exp");
        var answer = mira.Call("sweep", [common, chapter.Int(0), chapter.Last().Int(0), runs])[1];
        var (learned, risen) = ((long)answer[1][0].Int(2) * Tales(), answer.Int(2));
        Assert.InRange(learned, Needed(risen), Needed(risen + 2));
        // He himself has learned from each run.
        var taught = harbour.Look(server => server.Design.Tables.GetSceneTable(chapter.Int(0))!.Items[chapter.Last().Int(0)]!.TeamExp);
        var spent = harbour.Look(server =>
            Enumerable.Range(level, risen - level).Sum(now => server.Design.Tables.GetRoleLevelTable(now)!.Exp));
        Assert.Equal(before + runs * taught, spent + answer.Int(3));
    }

    [Fact]
    public void WhoeverBuysNewTriesInAStormHasThem()
    {
        const int storm = 2, left = 3;
        using var harbour = Harbour.Grown(40, "mira");
        harbour.Edit(role => (role["record"]["stamina"], role["wind since"], role["record"]["credits"]) = (900, ServerTime.Now, 1000));
        var mira = harbour["mira"];
        JsonValue Chapter() => mira.Call("get_scene_info", [storm])[1][0].First(open => open.Count > 1);
        var (chapter, stage) = (Chapter().Int(0), Chapter()[1].Int(0));
        int Sweep(int runs) => mira.Call("sweep", [storm, chapter, stage, runs]).Int(0);
        var tries = Chapter()[1].Int(left);
        Assert.Equal((0, Refusal.NotNow), (Sweep(tries), Sweep(1)));
        int Buy() => mira.Call("buy_elite_cnt", [storm, chapter, stage]).Int(0);
        Assert.Equal((0, 0), (Buy(), Sweep(tries)));
        // Whoever was asked before five and answers after it has all of them again, and pays nothing.
        harbour.Ahead = TimeSpan.FromDays(1);
        Assert.Equal(Refusal.NotNow, Buy());
    }
}
