using Velmora.Engine;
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
        var scene = Go(harbour, weekday, near);
        var steps = Steps(Enumerable.Range(0, 5).SelectMany(_ =>
            harbour["mira"].Call("sweep", [common, scene.Int(0), scene[1].Int(0), 10])[1][0].SelectMany(run => run)));
        Assert.Equal((times, true), (steps.Min(), steps.Length > 20));
    }

    [Fact]
    public void AFightThatEndsAfterMidnightBringsWhatItWasBegunFor()
    {
        const int items = 5;
        using var harbour = Harbour.Grown(30, "mira");
        var (scene, mira) = (Go(harbour, DayOfWeek.Tuesday, near: 6), harbour["mira"]);
        IEnumerable<JsonValue> Fight()
        {
            JsonValue stage = [common, scene.Int(0), scene[1].Int(0)];
            var token = mira.Call("start_scene", [.. stage, 0, [9001]])[1][0].Text(0);
            harbour.Look(server => server.Store[$"players/{harbour.Ids["mira"]}"]["fight"]["since"] = ServerTime.Now - 24 * 3600);
            return mira.Call("balance_scene", [.. stage, 3, 1, token])[1][items];
        }
        var steps = Steps(Enumerable.Range(0, 60).SelectMany(_ => Fight()));
        Assert.Equal((2, true), (steps.Min(), steps.Length > 20));
    }

    /// <summary>To a weekday of the next festival.</summary>
    /// <returns>A chapter with its stages.</returns>
    static JsonValue Go(Harbour harbour, DayOfWeek weekday, int near)
    {
        var year = ServerTime.Date.Year + 1;
        // The week around the 7th of August lies within the festival, apart from its edges.
        harbour.Date = Enumerable.Range(near - 2, 7).Select(date => new DateTime(year, 8, date, 12, 0, 0))
            .Single(date => date.DayOfWeek == weekday);
        harbour.Edit(role => (role["record"]["stamina"], role["wind since"]) = (9000, ServerTime.Now));
        return harbour["mira"].Call("get_scene_info", [common])[1][0][0];
    }

    /// <summary>By how much each thing has grown each time.</summary>
    static int[] Steps(IEnumerable<JsonValue> changes)
    {
        var totals = new Dictionary<int, int>();
        var steps = new List<int>();
        foreach (var change in changes.Where(change => change.Int(0) != piece))
        {
            var (id, total) = (change.Int(1), change.Int(2));
            if (totals.TryGetValue(id, out var before)) steps.Add(total - before);
            totals[id] = total;
        }
        return [.. steps];
    }
}
