using Velmora.Engine;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class ChalkboardTests : IDisposable
{
    const int series = 1, done = 1, gulls = 1;
    readonly Harbour harbour = Harbour.Grown(40, "mira");

    public void Dispose() => harbour.Dispose();

    [Fact]
    public void ClaimAllPaysOnceForWhatIsDoneAndForAllThatFollowsIt()
    {
        harbour.Edit(role => role["tasks"]["past"] = JsonValue.List());
        var mira = harbour["mira"];
        var player = $"players/{harbour.Ids["mira"]}";
        int Gulls() => harbour.Look(server => server.Store[player]["record"].Int("golds"));
        var before = Gulls();
        Assert.Equal(0, mira.Call("daily_quest_onekey_receive", JsonValue.List(series)).Int(0));
        Assert.DoesNotContain(mira.Call("daily_quest_status")[1][2], task => task.Int(2) == done);

        var (past, owed) = harbour.Look(server =>
        {
            var claimed = server.Store[player]["tasks"]["past"].Select(id => id.Int()).ToArray();
            return (claimed, claimed.SelectMany(id => server.Design.Tables.GetTaskInfoTable(id)!.TaskReward)
                .Where(thing => thing.Type == 1 && thing.ID == gulls).Sum(thing => thing.Count));
        });
        Assert.True(past.Length > 10 && past.Distinct().Count() == past.Length);
        Assert.Equal(before + owed, Gulls());
        Assert.NotEqual(0, mira.Call("daily_quest_onekey_receive", JsonValue.List(series)).Int(0));
    }
}
