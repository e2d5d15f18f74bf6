using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class ShoutTests
{
    [Fact]
    public void WhatIsShoutedCostsGlintsAndIsHeardByWhoeverComesLater()
    {
        using var harbour = Harbour.Grown(60, "mira", "tib");
        JsonValue Call(string method, JsonValue args) => harbour["mira"].Call(method, args);
        var stage = Call("get_adventure_rank_num_one", JsonValue.List())[1][0].Int(0);
        // First made-up captains, page by page, then nobody.
        var first = Call("get_adventure_danmu", [stage, 0, 20])[1];
        var rest = Call("get_adventure_danmu", [stage, first.Int(0), 30])[1];
        Assert.Equal((20, 24, 4), (first.Int(0), rest.Int(0), rest[1].Count));
        Assert.Empty(Call("get_adventure_danmu", [stage, 24, 30])[1][1]);

        Assert.Equal(21, Call("send_adventure_danmu", [stage, new string('a', 39)]).Int(0));
        Assert.Equal(21, Call("send_adventure_danmu", [1, "Hello"]).Int(0));
        Assert.Equal(0, Call("send_adventure_danmu", [stage, "Hello"]).Int(0));
        Assert.Equal("Hello", Call("get_adventure_danmu", [stage, 24, 30])[1][1][0].Text(3));

        // Whoever has blocked her hears nothing of it, whatever she calls herself by now, and what comes after it.
        Assert.Equal(0, harbour["tib"].Call("friends_shun", [harbour.Ids["mira"], 1]).Int(0));
        Assert.Equal(0, Call("change_nickname", ["Moira"]).Int(0));
        var heard = harbour["tib"].Call("get_adventure_danmu", [stage, 24, 30])[1];
        Assert.Equal((25, 0), (heard.Int(0), heard[1].Count));
    }
}
