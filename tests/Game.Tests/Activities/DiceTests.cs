using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class DiceTests
{
    [Fact]
    public void TheWinnersDiceAreAlwaysHigherAndAreDice()
    {
        var chance = new Random(5);
        for (var i = 0; i < 5000; i++)
        {
            var (winner, loser) = DiceFaces.Throw(chance);
            Assert.True(winner.Sum() >= loser.Sum() + (loser.Sum() == 3 ? 1 : 2),
                $"{string.Join(' ', winner)} against {string.Join(' ', loser)}");
            Assert.All([.. winner, .. loser], face => Assert.InRange(face, 1, 6));
        }
    }

    /// <summary>Dice are free at 12:00, 18:00 and 21:00.</summary>
    [Theory]
    [InlineData("11:59", "00:00", false, 0, "12:00")]
    [InlineData("12:00", "00:00", true, 3, "12:00")]
    [InlineData("17:00", "13:00", false, 0, "18:00")]
    [InlineData("19:00", "13:00", true, 2, "18:00")]
    [InlineData("18:30", "18:00", false, 0, "21:00")]
    [InlineData("23:00", "21:00", false, 0, "12:00")]
    [InlineData("23:00", "20:59", true, 1, "21:00")]
    public void FreeDiceWaitFromTheirTimeOn(string now, string last, bool waits, int times, string next)
    {
        DateTime At(string time) => new DateTime(2026, 3, 4).Add(TimeSpan.Parse(time, System.Globalization.CultureInfo.InvariantCulture));
        var free = TreasureShipGameData.FreeDiceAt([18 * 60, 12 * 60, 21 * 60], At(now), At(last));
        Assert.Equal((waits, times, next), (free.Waits, free.RemainingTimes, $"{free.Next:HH:mm}"));
        Assert.Equal(now == "23:00" && !waits, free.NextDay);
    }
}
