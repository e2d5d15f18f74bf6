using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public sealed class GrownTests
{
    [Theory]
    [InlineData(3, 4, 1, 0), InlineData(30, 5, 6, 5), InlineData(60, 5, 10, 9)]
    public void ACaptainOfAnyLevelHasWhatSomebodyLikeHimWouldHave(int level, int heroes, int chapters, int storms)
    {
        using var harbour = Harbour.Grown(level, "mira");
        var captain = harbour["mira"];
        Assert.Equal(level, captain.Record.Int("level"));
        var seen = captain.Call("get_target_team_info", captain.Record.Long("id"))[1][0];
        Assert.Equal((heroes, true), (seen.Count, seen.All(hero => hero[2].Count == 6)));
        Assert.Equal((chapters, storms),
            (captain.Call("get_scene_info", [1])[1][0].Count, captain.Call("get_scene_info", [2])[1][0].Count));
        const int winTwenty = 3012, growTenTimes = 3013;
        foreach (var task in captain.Call("daily_quest_status")[1][3].Where(task => task.Int(0) is winTwenty or growTenTimes))
            Assert.Equal(level > 10 ? 1 : 0, task.Int(2));
        // Nothing of it is given twice.
        Assert.Equal(captain.Record.Int("golds"), captain.Login("mira").Int("golds"));
    }

    [Fact]
    public void TheClockOfTheServerCanBeSetForward()
    {
        using var harbour = Harbour.Grown(7, "mira");
        var captain = harbour["mira"];
        int Free() => captain.Call("get_lottery_status")[1][0].Int(1);
        // The hero who waits on the quay on a second day.
        int Welcome() => captain.Call("get_reward_second_day").Int(0);
        captain.Call("get_lottery_info", [1, 1]);
        Assert.Equal((4, Refusal.NotNow), (Free(), Welcome()));
        harbour.Ahead = TimeSpan.FromDays(1);
        Assert.Equal((5, 0), (Free(), Welcome()));
    }
}
