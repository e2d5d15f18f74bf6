using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class ChartTests
{
    const int refused = 22, noWay = 520, chest = 1, foe = 4, hero = 5;

    static JsonValue Place(Harbour harbour, int point) =>
        harbour.Look(server => JsonValue.ListOf(ChartRules.Places(server.Design.Tables)[point].Select(number => (JsonValue)number)));

    [Fact]
    public void ThreeCrossingsADayAndNoWayBack()
    {
        using var harbour = Harbour.Grown(40, "mira");
        var mira = harbour["mira"];
        JsonValue Place(int point) => ChartTests.Place(harbour, point);
        JsonValue Look() => mira.Call("explore_get_map_info")[1];
        JsonValue Sail(int to, int lost = 0) => mira.Call("explore_on_move", [Place(to), [lost]]);
        int Today() => mira.Call("explore_get_explore_count")[1].Int(0);

        var gulls = mira.Record.Int("golds");
        for (var crossing = 1; crossing <= 3; crossing++)
        {
            var (map, at) = (Look(), ChartRules.Start);
            Assert.Equal((ChartRules.Points, Place(at).ToString()), (map[0].Count, map[1].ToString()));
            while (at != ChartRules.End)
            {
                var points = Look()[0];
                // Whoever loses to heroes has another way.
                var next = ChartRules.WaysFrom(at)
                    .First(point => points[point].Int(2) == 0 && points[point].Int(1) is not (hero or hero + 1));
                var fights = points[next].Int(1) == foe;
                // Nobody wins so soon after the last move. It comes first, for a slow server needs time for all that follows.
                if (fights)
                {
                    Assert.Equal((5, refused), (points[next][4][1].Count, Sail(next).Int(0)));
                    harbour.Ahead += TimeSpan.FromSeconds(20);
                }
                // Not where no way leads, and not where she has been.
                foreach (var other in Enumerable.Range(0, ChartRules.Points)
                    .Where(point => point != at && !ChartRules.Leads(at, point) || points[point].Int(2) == 1))
                    Assert.Equal(noWay, Sail(other).Int(0));
                var reply = Sail(next, lost: fights && crossing == 1 ? 1 : 0);
                Assert.Equal(0, reply.Int(0));
                if (crossing == 1 && fights) Assert.Equal(gulls, reply[1].Int(1));
                (at, gulls) = (next, reply[1].Int(1));
                Assert.Equal(Place(at).ToString(), Look() is var seen && at == ChartRules.End ? Place(at).ToString() : seen[1].ToString());
            }
            Assert.Equal(crossing, Today());
        }
        Assert.Equal((Place(ChartRules.End).ToString(), noWay), (Look()[1].ToString(), Sail(ChartRules.End).Int(0)));
        harbour.Ahead += TimeSpan.FromDays(1);
        Assert.Equal((0, Place(ChartRules.Start).ToString()), (Today(), Look()[1].ToString()));
    }

    [Fact]
    public void TheFirstChestIsFreeAndThePriceOfTheNextOnesRises()
    {
        using var harbour = Harbour.Grown(40, "mira");
        harbour["mira"].Call("explore_get_map_info");
        harbour.Edit(role => role["chart"]["map"][2] = JsonValue.List(chest, 0, 0, 0));
        harbour.Edit(role => role["record"]["credits"] = 35);
        var mira = harbour["mira"];
        JsonValue Place(int point) => ChartTests.Place(harbour, point);
        JsonValue Open() => mira.Call("explore_on_move", [Place(2), [0]]);
        Assert.Equal([35, 25, 5], new[] { Open(), Open(), Open() }.Select(reply => reply[1].Int(0)));
        Assert.NotEqual(0, Open().Int(0));
        // Nothing was lost but the price.
        Assert.Equal(Place(2).ToString(), mira.Call("explore_get_map_info")[1][1].ToString());
    }
}
