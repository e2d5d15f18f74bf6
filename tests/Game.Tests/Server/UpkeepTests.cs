using System.Collections.Concurrent;
using Velmora.Engine;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public sealed class UpkeepTests : IDisposable
{
    public void Dispose() => Statics.PutBack();

    const int thursday = 4;

    static int Ask(Harbour harbour, bool strict, string call = "alliance_war_match_info")
    {
        harbour.Look(server => server.Upkeep.IsStrict = strict);
        return Refusal.CodeOf(harbour["wren"].Call(call));
    }

    /// <summary>One slip in what all share, and no captain could do anything from the next morning on.</summary>
    [Theory]
    [InlineData("guilds/1010003", "given", "alliance_war_match_info")]
    [InlineData("isles/101", "week")]
    [InlineData("lists/expedition 0", "day")]
    [InlineData("lists/freight 0", "week")]
    [InlineData("lists/room 101 1 0", "ranks")]
    [InlineData("lofts/101", null)]
    public void WhatCantGoOnHoldsUpNobodyElse(string document, string? field, string call = "stamina_status")
    {
        using var harbour = Harbour.Grown(60, "wren");
        // The evening before a Regatta. Its draw looks at all guilds.
        harbour.Date = Noon.Date.Date.AddDays(7) + TimeSpan.FromHours(21);
        harbour["wren"].Call("loft_info", [0]);
        Assert.Equal(0, Ask(harbour, strict: true, call));
        harbour.Look(server =>
        {
            // She is owed the prizes of a room that has closed.
            server.Store[$"players/{harbour.Ids["wren"]}"]["rooms"] =
                new() { ["1"] = new() { ["since"] = 0, ["until"] = 0, ["points"] = 1, ["favour"] = 0 } };
            return server.Store[document][field ?? server.Store[document].Pairs.First().Key] = JsonValue.List("?");
        });
        harbour.Ahead += TimeSpan.FromDays(1);
        // Tests hear of it.
        Assert.Equal((Refusal.Failed, 0), (Ask(harbour, strict: true, call), Ask(harbour, strict: false, call)));
    }

    [Fact]
    public void WhoeverSailsInARaceThatCantGoOnStillComesHomeWithHisHonour()
    {
        using var harbour = Harbour.Grown(60, "wren");
        var (wren, said) = (harbour["wren"], new ConcurrentQueue<string>());
        Journal.Output = entry => said.Enqueue(entry.Text);
        void Go(string time) => harbour.Date = Noon.Date.Date.AddDays(thursday - (int)Noon.Date.DayOfWeek + 7)
            + TimeSpan.Parse(time, System.Globalization.CultureInfo.InvariantCulture);
        (int Honour, int Wins) Home() => harbour.Look(server => (Guilds.Life(server.Store[$"players/{harbour.Ids["wren"]}"]).Int("honour"),
            server.Store["regatta/101"]["wins"].Count));
        Go("12:00");
        var guild = wren.Call("alliance_war_match_info")[1][1].Long(0);
        wren.Call("alliance_req", guild);
        Go("19:45");
        Assert.Equal(0, Refusal.CodeOf(wren.Call("alliance_war_enter_scene", [guild, [0, 0], 6001])));
        harbour.Look(server =>
        {
            var course = server.Store["regatta/101"]["courses"]["0/0"];
            // Neither of the two has a boat any more.
            course["fights"]["1-2"] = new() { ["one"] = 1, ["other"] = 2, ["end"] = 0, ["back"] = JsonValue.List() };
            return course["boats"][$"{harbour.Ids["wren"]}"]["honour"] = 30;
        });
        foreach (var time in new[] { "20:00:05", "20:00:06", "20:05:00" })
        {
            Go(time);
            Assert.Equal((0, (0, 0)), (Ask(harbour, strict: false), Home()));
        }
        Go("20:30:01");
        Assert.Equal((0, (30, 8)), (Ask(harbour, strict: false), Home()));
        Assert.Single(said, text => text.StartsWith("Race 0/0 of regatta/101 can't go on until tomorrow", StringComparison.Ordinal));
    }
}
