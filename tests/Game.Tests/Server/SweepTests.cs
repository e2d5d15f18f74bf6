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

        var answer = mira.Call("sweep", [common, chapter.Int(0), chapter.Last().Int(0), runs])[1];
        var (learned, risen) = ((long)answer[1][0].Int(2) * Tales(), answer.Int(2));
        Assert.InRange(learned, Needed(risen), Needed(risen + 2));
    }
}
