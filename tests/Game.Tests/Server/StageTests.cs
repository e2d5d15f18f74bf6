using Velmora.Engine;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class StageTests
{
    [Fact]
    public void AStageIsWonByAFightThatTakesItsTime()
    {
        const int refused = 22, chapter = 10001, first = 1000101, second = 1000102, captain = 9001;
        using var harbour = new Harbour(new(), "mira");
        var mira = harbour["mira"];
        JsonValue Begin(int stage, JsonValue crew) => mira.Call("start_scene", [1, chapter, stage, 6, crew]);
        int End(int stage, string token, int won = 1) => mira.Call("balance_scene", [1, chapter, stage, 3, won, token]).Int(0);

        foreach (var crew in new JsonValue[] { [], [0, 0], [captain, captain], [4711], [captain, 9002, 9003, 9004, 9005, 9006] })
            Assert.NotEqual(0, Begin(first, crew).Int(0));
        var token = Begin(first, [captain, 0, 0, 0, 0])[1][0].Text(0);
        // Nobody is that quick, and nobody wins where he has not fought.
        Assert.Equal((refused, refused), (End(first, token), End(second, token)));
        harbour.Ahead += TimeSpan.FromSeconds(30);
        Assert.Equal((refused, 0, refused), (End(first, "another"), End(first, token), End(first, token)));
        // The stars of one stage are too few for the chapter's first chest.
        var row = harbour.Look(server => server.Design.Tables.GetSceneSettingTable(chapter)!);
        Assert.Equal(StageRules.TooFewStars, mira.Call("get_scene_reward", [chapter, row.StarNum / row.Chest.Length]).Int(0));
        // Whoever gives up may do so at once.
        Assert.Equal(0, End(second, Begin(second, [captain])[1][0].Text(0), won: 0));
    }
}
