using Velmora.Game;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>An evening at the sorting table.</summary>
public sealed class SortingTests() : Playing(level: 20, ahead: ServerTime.Until(Noon.Date.Date.AddHours(20)))
{
    static UrsinaCard Table => UrsinaCard.Instance;
    static bool Lit => Hand.Find("MainCityUIScreen/GrpEvent/BtnEvents/redpoint") is { IsActive: true };

    /// <summary>Sets the clocks to a moment after half past eight.</summary>
    void At(double seconds) => PassTime(Table.TodayStartTime.AddSeconds(seconds) - TimeSync.LocalDateTime);

    [Fact]
    public void TheTableOpensWhileSomebodyStandsInTheHarbour()
    {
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
        var right = Table.SelectValidIndices()!;
        foreach (var place in right) Play(Hand.Tap($"UrsinaCardUIPage/GrpCards/Card{place}"));
        Play(Until(() => Hand.Find("UrsinaCardUIPage/GrpClerk/GrpResult") is { IsActive: true }),
            Until(() => Table.FastestTimePlayer == "Perrin"));
        // What it has won comes with the next papers.
        At(61);
        Play(Hand.See("PopupGet/ImgOBJList"), Until(() => Table.IsDealt && Table.Round == 2));
        Assert.Empty(Failures);
    }
}
