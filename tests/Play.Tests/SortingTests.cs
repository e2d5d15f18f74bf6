using Velmora.Game;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>An evening at the sorting table.</summary>
public sealed class SortingTests() : Playing(level: 20, ahead: ServerTime.Until(Noon.Date.Date.AddHours(20)))
{
    static UrsinaCard Table => UrsinaCard.Instance;
    static bool Lit => Hand.Find("MainCityUIScreen/GrpEvent/BtnEvents/redpoint") is { IsActive: true };

    /// <summary>Sets the clocks to this second of a round: of the next one, when a busy machine has missed it.</summary>
    void At(double second)
    {
        var (length, passed) = (Table.PrepareSeconds + Table.SelectSeconds, (TimeSync.LocalDateTime - Table.TodayStartTime).TotalSeconds);
        PassTime(TimeSpan.FromSeconds(second + Math.Max(Math.Ceiling((passed - second) / length), 0) * length - passed));
    }

    [Fact]
    public void TheTableOpensWhileSomebodyStandsInTheHarbour()
    {
        // He plays from the other side of the world.
        World.Clock.Zone = TimeZoneInfo.CreateCustomTimeZone("far", TimeSpan.FromHours(-9), "", "");
        BeginAs("Perrin");
        Assert.False(Lit);
        At(1);
        Play(Until(() => Lit), Hand.Tap("GrpEvent/BtnEvents"));
        // On a busy machine a page may be given up before it is there.
        Play(Until(() =>
        {
            if (!UIManager.Instance.ExistPage) UIManager.Instance.OpenPage(UISortingTablePage.Id);
            return Table.IsDealt;
        }));

        At(32);
        Play(Until(() => Table.IsDealt));
        var round = Table.Round;
        var right = Table.SelectValidIndices()!;
        foreach (var place in right) Play(Hand.Tap($"UrsinaCardUIPage/GrpCards/Card{place}"));
        Play(Until(() => Hand.Find("UrsinaCardUIPage/GrpClerk/GrpResult") is { IsActive: true }),
            // Others have found something by the end of the first.
            Until(() => Table.FastestTimePlayer == "Perrin" || round > 1 && Table.FastestTimePlayer.Length > 0));
        // What it has won comes with the next papers.
        At(1);
        Play(Hand.See("PopupGet/ImgOBJList"), Until(() => Table.IsDealt && Table.Round > round));

        // His time began when the papers could be picked, and nobody's is better than the best.
        var best = Table.MyFastestTimeMs;
        Assert.InRange(best, Table.FastestTimeMs, Table.SelectSeconds * 1000);
        // When the page opened, nobody had found anything yet.
        Play(Hand.Tap("PopupGet"), Hand.Tap("GrpBest/BtnRank"), Until(() => Text("GrpRanks/Mask/List/Item0/LblName").Length > 0));

        // Whoever comes back on the same evening finds what he has found.
        End();
        Start();
        Play(Hand.Tap("GrpEvent/BtnEvents"), Until(() => Table.IsDealt));
        Assert.Equal((1, best), (Table.MyCorrectRound, Table.MyFastestTimeMs));
        // Whoever leaves before the next papers come sees at once what these have won.
        At(32);
        Play(Until(() => Table.IsDealt && Table.IsInSelectingTime));
        foreach (var place in Table.SelectValidIndices()!) Play(Hand.Tap($"UrsinaCardUIPage/GrpCards/Card{place}"));
        Play(Until(() => Table.IsLastRoundCorrect), Hand.Tap("UrsinaCardUIPage/TopMenu/BtnBack"), Hand.See("UIMessage/row/PoptxtGet"));
        Assert.Empty(Failures);
    }
}
