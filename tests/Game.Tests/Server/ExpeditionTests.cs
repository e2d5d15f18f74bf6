using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class ExpeditionTests
{
    const int refused = 22, closed = 500, fullOfHoles = 501, beaten = 502, nobodyStands = 503, whole = 1_000_000;
    const int sea = 18001, first = 1800101, second = 1800102;

    [Theory, InlineData(0, 43), InlineData(1_000_000, 47)]
    public void WhoeverLagsBehindMeetsHisOwnKind(int might, int level)
    {
        using var harbour = Harbour.Grown(50, "mira");
        harbour.Edit(role => role["record"]["might"] = might);
        Assert.Equal(level, harbour["mira"].Call("get_scene_yuanzheng", [0])[1][$"{sea}"][$"{first}"][3][2].Int(5));
    }

    [Theory, InlineData("SSS", 1_000_000, 1000), InlineData("SS", 0, 0), InlineData("S+", 500_000, 375), InlineData("A", 999_999, 499)]
    public void AShipThatStillFloatsCountsByHerMark(string mark, int life, int points) =>
        Assert.Equal(points, Tables.ExpeditionRules.Worth(mark, life));

    static JsonValue Lives(params int[] lives) => JsonValue.ListOf(lives.Select(life => (JsonValue)life));

    const int fights = 6, open = 1, won = 2;

    static JsonValue Begin(Sailor mira, int fight) =>
        mira.Call("enter_scene_yuanzheng", [18, sea, fight, Lives(9010, 9001, 9008, 9004, 9007)]);
    static void Win(Sailor mira, int from, int to)
    {
        for (var fight = first + from; fight < first + to; fight++)
            Assert.Equal((fight, 0), (fight, mira.Call("end_scene_yuanzheng", [18, sea, fight, 1, 0, Lives(0, 0, 0, 0, 0),
                Begin(mira, fight)[1].Text(0), JsonValue.Null, JsonValue.List(JsonValue.List(9010, whole)), 0]).Int(0)));
    }
    static int First(Sailor mira, int seas) => mira.Call("get_scene_yuanzheng", [seas])[1][$"{sea}"][$"{first}"].Int(0);

    [Fact]
    public void ASeaThatIsWonOnALaterDayStaysWonForThatDay()
    {
        using var harbour = Harbour.Grown(40, "mira");
        var mira = harbour["mira"];
        harbour.WaitFor(DayOfWeek.Wednesday);
        Win(mira, 0, fights - 1);
        // The sea is closed to others by then.
        harbour.WaitFor(DayOfWeek.Tuesday);
        Win(mira, fights - 1, fights);
        Assert.Equal((won, won), (First(mira, 0), First(mira, sea)));
        harbour.Ahead += TimeSpan.FromDays(1);
        Assert.Equal(open, First(mira, sea));
    }

    /// <summary>On Sunday and Monday the sea is open.</summary>
    [Fact]
    public void AVoyageOfYesterdayTakesNothingOfTodays()
    {
        using var harbour = Harbour.Grown(40, "mira");
        var mira = harbour["mira"];
        harbour.WaitFor(DayOfWeek.Sunday);
        Win(mira, 0, fights - 1);
        harbour.WaitFor(DayOfWeek.Monday);
        Win(mira, fights - 1, fights);
        // That of today waits as soon as he comes to the sea again, not while he only looks at all seas, and there is no third one.
        Assert.Equal((won, open), (First(mira, 0), First(mira, sea)));
        Win(mira, 0, fights);
        Assert.Equal((won, beaten), (First(mira, sea), Begin(mira, first).Int(0)));

        // Whoever leaves yesterday's for it pays nothing.
        harbour.WaitFor(DayOfWeek.Sunday);
        Win(mira, 0, 1);
        harbour.WaitFor(DayOfWeek.Monday);
        Assert.Equal((won, 0, open), (First(mira, sea), mira.Call("scene_yuanzheng_reset", [sea]).Int(0), First(mira, sea)));
    }

    [Fact]
    public void WhatIsBrokenStaysBrokenAndTheVoyageGoesOnAnotherDay()
    {
        using var harbour = Harbour.Grown(40, "mira");
        Sailor mira = harbour["mira"];
        harbour.WaitFor(DayOfWeek.Tuesday);
        Assert.Equal(closed, mira.Call("get_scene_yuanzheng", [sea]).Int(0));
        harbour.WaitFor(DayOfWeek.Wednesday);
        Assert.Equal(0, mira.Call("get_scene_yuanzheng", [sea]).Int(0));
        harbour.Look(server =>
        {
            var record = server.Store[$"players/{harbour.Ids["mira"]}"]["record"];
            (record["vip_level"], record["credits"]) = (10, 5000);
            return record;
        });
        Assert.Equal(1, mira.Call("scene_yuanzheng_reset", [sea])[1][0][$"{sea}"][$"{first}"].Int(2));
        var team = new[] { 9010, 9001, 9008, 9004, 9007 };
        JsonValue Begin(int fight) => mira.Call("enter_scene_yuanzheng", [18, sea, fight, Lives(team)]);
        JsonValue End(int fight, int won, string token, int[] foes, int[] own, int rage) =>
            mira.Call("end_scene_yuanzheng", [18, sea, fight, won, 0, Lives(foes), token, JsonValue.Null,
                JsonValue.ListOf(team.Zip(own, (hero, life) => JsonValue.List(hero, life))), rage]);
        JsonValue Ships() => mira.Call("get_yuanzheng_ship_info", [0])[1];

        Assert.Equal(refused, Begin(second).Int(0));
        var lost = Begin(first)[1];
        Assert.Equal(Lives(whole, whole, whole, whole, whole).ToString(), lost[1].ToString());
        Assert.Equal(refused, End(first, 1, "out of the air", [0, 0, 0, 0, 0], [whole, whole, whole, whole, whole], 0).Int(0));
        int[] own = [123_457, 0, 999_999, 1, 250_000];
        Assert.Equal(0, End(first, 0, lost.Text(0), [0, 0, 765_433, whole, -1], own, 1234).Int(0));

        // Both sides go on with exactly what they had, also after the sea has closed for others.
        harbour.Ahead += TimeSpan.FromDays(1);
        mira = harbour["mira"];
        var foe = mira.Call("get_scene_yuanzheng", [sea])[1][$"{sea}"][$"{first}"];
        Assert.Equal(Lives(0, 0, 765_433, whole, whole).ToString(), foe[3][1].ToString());
        // New starts are counted by the day.
        Assert.Equal((1, 0), (foe.Int(1), foe.Int(2)));
        var again = Begin(first)[1];
        Assert.Equal((Lives(own).ToString(), 1234), (again[1].ToString(), again.Int(2)));
        // A healer among the foes brings nothing back that was taken.
        End(first, 0, again.Text(0), [whole, 0, whole, 1, whole], own, 1234);
        foe = mira.Call("get_scene_yuanzheng", [sea])[1][$"{sea}"][$"{first}"];
        Assert.Equal(Lives(0, 0, 765_433, 1, whole).ToString(), foe[3][1].ToString());
        again = Begin(first)[1];
        var won = mira.Call("end_scene_yuanzheng", [18, sea, first, 1, 0, Lives(0, 0, 0, 0, 0), again.Text(0), JsonValue.Null,
            JsonValue.ListOf(team.Select(hero => JsonValue.List(hero, 0))), 0]);
        Assert.Equal((0, 100, 1), (won.Int(0), won[1].Int(0), won[1][4].Int(1)));
        Assert.Equal((beaten, nobodyStands), (Begin(first).Int(0), Begin(second).Int(0)));

        // Another ship has a crew of her own. A wreck is mended once a day.
        var (wreck, fresh) =
            (won[1][4].Int(0), Ships()[4].Pairs.Select(ship => int.Parse(ship.Key)).First(ship => ship != won[1][4].Int(0)));
        Assert.Equal((0, 0), (mira.Call("get_yuanzheng_ship_activate", [fresh]).Int(0), Begin(second).Int(0)));
        Assert.Equal(refused, mira.Call("get_yuanzheng_ship_relive", [fresh]).Int(0));
        var sunk = Begin(second)[1];
        Assert.Equal(0, End(second, 0, sunk.Text(0), [whole, 1, 1, 1, 1], [0, 0, 0, 0, 0], 0).Int(0));
        Assert.Equal((fullOfHoles, 0), (Begin(second).Int(0), mira.Call("get_yuanzheng_ship_relive", [fresh]).Int(0)));
        Assert.Equal((0, whole), (Begin(second).Int(0), Ships()[4][$"{fresh}"].Int(1)));
        Assert.NotEqual(wreck, fresh);

        // Nobody has had a better day than the best one.
        Assert.True(mira.Call("get_yuanzheng_his_user_rank")[1].Int(1) >= mira.Call("get_yuanzheng_rank_list", [0, 1])[1][0][0].Int(1));

        // The points of a day bring a letter on the next, also to whoever stays in the game.
        harbour.Ahead += TimeSpan.FromDays(1);
        harbour.Look(server => { server.Sessions.Single().Pass(); return 0; });
        Assert.Contains(harbour["mira"].Call("email_list")[1], letter => letter.Int(2) == 5);
    }
}
