using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>Festivals come every year, and bring more loot on some of their days.</summary>
public sealed class FestivalTests
{
    const int common = 1, piece = 7;

    // 4 to 10 August; chapters on Mondays, storms on Tuesdays.
    [Theory]
    [InlineData(DayOfWeek.Monday, 6, 2), InlineData(DayOfWeek.Tuesday, 6, 1), InlineData(DayOfWeek.Monday, 20, 1)]
    public void LuckBringsTwiceAsMuch(DayOfWeek weekday, int near, int times)
    {
        using var harbour = Harbour.Grown(30, "mira");
        var year = ServerTime.Date.Year + 1;
        // The week around the 7th of August lies within the festival, apart from its edges.
        var day = Enumerable.Range(near - 2, 7).Select(date => new DateTime(year, 8, date, 12, 0, 0))
            .Single(date => date.DayOfWeek == weekday);
        harbour.Date = day;
        harbour.Edit(role => (role["record"]["stamina"], role["wind since"]) = (9000, ServerTime.Now));
        var mira = harbour["mira"];
        var scene = mira.Call("get_scene_info", [common])[1][0][0];
        var totals = new Dictionary<int, int>();
        var steps = new List<int>();
        for (var sweep = 0; sweep < 5; sweep++)
            foreach (var change in mira.Call("sweep", [common, scene.Int(0), scene[1].Int(0), 10])[1][0].SelectMany(run => run)
                .Where(change => change.Int(0) != piece))
            {
                var (id, total) = (change.Int(1), change.Int(2));
                if (totals.TryGetValue(id, out var before)) steps.Add(total - before);
                totals[id] = total;
            }
        Assert.Equal((times, true), (steps.Min(), steps.Count > 20));
    }
}
