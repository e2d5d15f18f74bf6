using Velmora.Engine;
using Xunit;

using Velmora.Server;

namespace Velmora.Tests;

/// <summary>Trade, dice and the Dark Isles, played to their end three days in a row by a clock that is set forward.</summary>
public sealed class ThreeDaysTests
{
    const int refused = 22, level = 30, currency = 1, badge = 28;

    static JsonValue Ask(Sailor who, string what, JsonValue args) => who.Call(what, args);
    static int Gulls(JsonValue changes) =>
        changes.Where(gain => (gain.Int(0), gain.Int(1)) == (currency, 1)).Select(gain => gain.Int(2)).LastOrDefault();

    [Fact]
    public void NobodyGetsRichBySailingInACircle()
    {
        using var harbour = Harbour.Grown(level, "mira");
        var mira = harbour["mira"];
        for (var day = 0; day < 3; day++, harbour.Ahead += TimeSpan.FromDays(1))
        {
            Assert.Equal(3, Ask(mira, "shipping_trade_status", [])[1].Int(1));
            for (var voyage = 0; voyage < 3; voyage++)
            {
                var before = mira.Call("shipping_trade_first_fresh_goods_list")[1];
                // As much of the best as the hold takes.
                Assert.NotEqual(0, Ask(mira, "shipping_trade_go", [JsonValue.List(JsonValue.List(before[^1].Int(1), 9999)), 0, 1]).Int(0));
                var count = before[before.Count - 1].Int(2);
                while (Ask(mira, "shipping_trade_go", [JsonValue.List(JsonValue.List(before[before.Count - 1].Int(1), count)), 0, 1])
                    .Int(0) != 0) Assert.True(--count > 0);
                for (var island = 1; island <= 2; island++)
                {
                    harbour.Ahead += TimeSpan.FromMinutes(5);
                    Assert.Equal(0, Ask(mira, "shipping_trade_get_on_island", [0, island]).Int(0));
                    // Without what robbers took on the way.
                    var market = Ask(mira, "shipping_trade_status", [])[1][2];
                    // Everything that may be sold is sold, and the chits buy whatever is cheapest for what it is.
                    var sold = JsonValue.ListOf(market[1].Where(goods => goods.Int(3) != island)
                        .Select(goods => JsonValue.List(goods[0].Copy(), goods[1].Copy())));
                    market = Ask(mira, "shipping_trade_sell_and_buy", [sold, JsonValue.List()])[1];
                    // it isn't aboard
                    Assert.NotEqual(0,
                        Ask(mira, "shipping_trade_sell_and_buy", [JsonValue.List(JsonValue.List(11101, 1)), JsonValue.List()]).Int(0));
                    foreach (var offered in market[0].OrderBy(goods => goods.Int(2)))
                        for (var many = offered.Int(1); many > 0 && Ask(mira, "shipping_trade_sell_and_buy", [JsonValue.List(),
                            JsonValue.List(JsonValue.List(offered[0].Copy(), many))]).Int(0) != 0;) many /= 2;
                    Assert.Equal(0, Ask(mira, "shipping_trade_go_on", island).Int(0));
                }
                harbour.Ahead += TimeSpan.FromMinutes(10);
                var owned = mira.Record.Int("golds");
                harbour.Come("mira");
                mira = harbour["mira"];
                owned = mira.Record.Int("golds");
                var home = Ask(mira, "shipping_trade_return", 3);
                Assert.Equal(0, home.Int(0));
                // Her ships are good at coming home, too.
                Assert.InRange(Gulls(home[1][1]) - owned, 0, 440 * level);
            }
            Assert.Equal(0, mira.Call("shipping_trade_first_fresh_goods_list").Int(0));
            // no fourth voyage
            Assert.Equal(refused, Ask(mira, "shipping_trade_go", [JsonValue.List(JsonValue.List(11101, 1)), 0, 1]).Int(0));
        }
    }

    [Fact]
    public void WhoeverDealsOverFiveOClockPaysThePricesThatHeReads()
    {
        const int boots = 11103, pieces = 20;
        using var harbour = Harbour.Grown(level, "mira");
        var mira = harbour["mira"];
        mira.Call("shipping_trade_first_fresh_goods_list");
        Assert.Equal(0, Ask(mira, "shipping_trade_go", [JsonValue.List(JsonValue.List(boots, pieces)), 0, 1]).Int(0));
        harbour.Ahead += TimeSpan.FromMinutes(5);
        Assert.Equal(0, Ask(mira, "shipping_trade_get_on_island", [0, 1]).Int(0));
        var read = mira.Call("shipping_trade_status")[1][2];
        harbour.Ahead += TimeSpan.FromDays(1);
        var sold = JsonValue.List(JsonValue.List(boots, 1));
        var market = Ask(mira, "shipping_trade_sell_and_buy", [sold, JsonValue.List()])[1];
        static IEnumerable<(int, int)> Factors(JsonValue goods) => goods.Select(one => (one.Int(0), one.Int(2)));
        Assert.Equal(Factors(read[0]), Factors(market[0]));
    }

    [Fact]
    public void SheEarnsAlsoWithoutHerCaptain()
    {
        const int boots = 11103, byHerself = 1;
        using var harbour = Harbour.Grown(level, "mira");
        var mira = harbour["mira"];
        mira.Call("shipping_trade_first_fresh_goods_list");
        Assert.Equal(0, Ask(mira, "shipping_trade_go", [JsonValue.List(JsonValue.List(boots, 20)), 0, 1]).Int(0));
        for (var island = 1; island <= 2; island++)
        {
            harbour.Ahead += TimeSpan.FromMinutes(5);
            var market = Ask(mira, "shipping_trade_get_on_island", [byHerself, island])[1];
            // The boots have become chits, or what is cheap here.
            if (island == 2) Assert.DoesNotContain(market[1], goods => goods.Int(0) == boots && goods.Int(3) == 0);
            Assert.Equal(0, Ask(mira, "shipping_trade_go_on", island).Int(0));
        }
        // She comes home the next day, which has all its own voyages left.
        harbour.Ahead += TimeSpan.FromDays(1);
        var before = mira.Record.Int("golds");
        var home = Ask(mira, "shipping_trade_return", 3)[1];
        Assert.True(Gulls(home[1]) > before);
        Assert.Equal((TradeRules.Voyages, TradeRules.Voyages), (home.Int(2), mira.Call("shipping_trade_status")[1].Int(1)));
    }

    [Fact]
    public void AFriendComesAlongThreeTimesADay()
    {
        using var harbour = Harbour.Grown(level, "mira");
        var mira = harbour["mira"];
        var friend = mira.Call("shipping_trade_friends")[1].SelectMany(people => people).First().Int(0);
        int Left() => mira.Call("shipping_trade_friends")[1].SelectMany(people => people).First(one => one.Int(0) == friend).Int(5);
        var goods = mira.Call("shipping_trade_first_fresh_goods_list")[1][0].Int(1);
        // Somebody whom she doesn't know would lend her his power.
        var known = mira.Call("shipping_trade_friends")[1].SelectMany(people => people).Select(one => one.Long(0)).ToHashSet();
        var stranger = harbour.Look(server => MadeUp.In(server, (int)(friend / Roles.Room)).First(one => !known.Contains(one)));
        Assert.NotEqual(0, Ask(mira, "shipping_trade_go", [JsonValue.List(JsonValue.List(goods, 1)), stranger, 1]).Int(0));
        Assert.Equal((3, 0, 2),
            (Left(), Ask(mira, "shipping_trade_go", [JsonValue.List(JsonValue.List(goods, 1)), friend, 1]).Int(0), Left()));
        // she is at sea
        Assert.NotEqual(0, Ask(mira, "shipping_trade_go", [JsonValue.List(JsonValue.List(goods, 1)), friend, 1]).Int(0));
    }

    [Fact]
    public void AMateWhoIsAFriendTooStandsOnceAmongThoseWhoMayComeAlong()
    {
        using var harbour = Harbour.Grown(40, "mira");
        var mira = harbour["mira"];
        Ask(mira, "alliance_req", Ask(mira, "alliance_list", 1)[1][0][0].Long(0));
        var mate = mira.Call("shipping_trade_friends")[1][0][0].Long(0);
        harbour.Look(server => { server.Store[$"players/{harbour.Ids["mira"]}"]["friends"]["all"].Add(mate); return 0; });
        Assert.Single(mira.Call("shipping_trade_friends")[1].SelectMany(people => people), one => one.Long(0) == mate);
    }

    [Fact]
    public void WhatTheQuayRefusesHasNotHappened()
    {
        using var harbour = Harbour.Grown(level, "mira");
        var mira = harbour["mira"];
        JsonValue Goods(int kind, int count) => JsonValue.List(JsonValue.List(kind, count));
        JsonValue Offer() => mira.Call("shipping_trade_first_fresh_goods_list")[1];
        var offer = Offer();
        var goods = offer[0].Int(1);
        // All of it is more than she can carry.
        var all = JsonValue.ListOf(offer.Select(one => JsonValue.List(one[1].Copy(), one[2].Copy())));
        Assert.Equal(refused, Ask(mira, "shipping_trade_go", [all, 0, 1]).Int(0));
        Assert.Equal($"{offer}", $"{Offer()}");

        Assert.Equal(0, Ask(mira, "shipping_trade_go", [Goods(goods, 1), 0, 1]).Int(0));
        harbour.Ahead += TimeSpan.FromMinutes(5);
        JsonValue Hold() => mira.Call("shipping_trade_status")[1][2][1];
        Assert.Equal(0, Ask(mira, "shipping_trade_get_on_island", [0, 1]).Int(0));
        var hold = $"{Hold()}";
        // Sold, but for something that nobody has.
        Assert.NotEqual(0, Ask(mira, "shipping_trade_sell_and_buy", [Goods(goods, 1), Goods(goods, 9999)]).Int(0));
        Assert.Equal(hold, $"{Hold()}");
    }

    [Fact]
    public void NobodyRobsWithAFullHold()
    {
        const int cheapest = 11101, noRoom = 524;
        using var harbour = Harbour.Grown(level, "mira");
        var mira = harbour["mira"];
        mira.Call("shipping_trade_first_fresh_goods_list");
        var other = Ask(mira, "shipping_trade_go", [JsonValue.List(JsonValue.List(cheapest, 1)), 0, 1])[1][0][0].Long(0);
        int Left() => mira.Call("shipping_trade_status")[1][2].Int(9);
        void Load(int count) => harbour.Look(server =>
            server.Store[$"players/{harbour.Ids["mira"]}"]["trade"]["hold"] = JsonValue.List(JsonValue.List(cheapest, count, 0)));
        Load(9999);
        Assert.Equal((noRoom, 3), (Ask(mira, "shipping_trade_rob", other).Int(0), Left()));
        Load(1);
        Assert.Equal((0, 2), (Ask(mira, "shipping_trade_rob", other).Int(0), Left()));
    }

    [Fact]
    public void GiftsOfTheSeaSpoilNothingThatWasPaidFor()
    {
        const int bought = 11101, found = 11102, pieces = 200;
        using var harbour = Harbour.Grown(level, "mira");
        var mira = harbour["mira"];
        mira.Call("shipping_trade_first_fresh_goods_list");
        Ask(mira, "shipping_trade_go", [JsonValue.List(JsonValue.List(bought, 1)), 0, 1]);
        long Home(JsonValue hold, Action<JsonValue> gift)
        {
            harbour.Look(server =>
            {
                var role = server.Store[$"players/{harbour.Ids["mira"]}"];
                (role["trade"]["state"], role["trade"]["since"], role["trade"]["hold"]) = (102, 0, hold);
                // Luck may have brought chits when she left.
                (role["trade"]["chits"], role["record"]["golds"]) = (0, 0);
                gift(role["trade"]);
                return 0;
            });
            Assert.Equal(0, Ask(mira, "shipping_trade_return", 3).Int(0));
            return harbour.Look(server => server.Store[$"players/{harbour.Ids["mira"]}"]["record"].Long("golds"));
        }
        JsonValue Hold(int port) => JsonValue.List(JsonValue.List(bought, pieces, port));

        Assert.Equal(0, Home(Hold(0), _ => { }));
        var paid = Home(Hold(2), trade => TradeSea.Stow(trade, bought, 1));
        Assert.True(paid > 0);
        Assert.True(Home(Hold(0), trade => TradeSea.Stow(trade, found, pieces)) > 0);
    }

    /// <summary>10,000 throws: each opponent wins as often as the plan says, and one prize in four is a badge.</summary>
    [Fact]
    public void TheServersDiceAreFair()
    {
        const int throws = 10_000, dice = 52;
        using var harbour = Harbour.Grown(40, "mira");
        harbour.Edit(role =>
        {
            role["items"] = JsonValue.ListOf([.. role["items"].Where(item => item.Int(1) != dice), JsonValue.List(2, dice, throws + 10)]);
            (role["record"]["credits"], role["badges"]) = (9_000_000, JsonValue.List());
        });
        var mira = harbour["mira"];
        var (met, won, badges) = (new int[5], new int[5], 0);
        for (var thrown = 0; thrown < throws; thrown += 10)
        {
            var reply = Ask(mira, "gs_dice", [10]);
            Assert.Equal(0, reply.Int(0));
            for (var i = 0; i < 10; i++)
            {
                var who = reply[1][4].Int(i);
                met[who]++;
                if (reply[1][2].Int(i) != 1) continue;
                won[who]++;
                if (reply[1][3][i].Int(0) == badge) badges++;
            }
        }
        int[] chances = [0, 60, 50, 40, 30];
        for (var who = 1; who <= 4; who++)
        {
            // Four times as far as chance usually strays.
            var stray = 4 * Math.Sqrt(chances[who] * (100 - chances[who]) / (double)met[who]);
            Assert.InRange(100.0 * won[who] / met[who], chances[who] - stray, chances[who] + stray);
        }
        Assert.InRange(100.0 * badges / won.Sum(), 22, 28);
        Assert.Equal(10, Ask(mira, "gs_get_dice_game_info", [])[1].Int(0));
        Ask(mira, "gs_dice", [10]);
        // without dice
        Assert.NotEqual(0, Ask(mira, "gs_dice", [1]).Int(0));
    }

    [Fact]
    public void TheLampIsFilledEachDayAndEmptyInBetween()
    {
        using var harbour = Harbour.Grown(level, "mira");
        var mira = harbour["mira"];
        int Badges(JsonValue gains) => gains.Count(gain => gain.Int(0) == badge);
        for (var day = 0; day < 3; day++, harbour.Ahead += TimeSpan.FromDays(1))
        {
            var (fights, found) = (0, 0);
            Assert.Equal(0, Ask(mira, "badge_game_choose_level", [1, 1]).Int(0));
            while (fights <= 100 / 4)
            {
                var state = mira.Call("badge_game_get_game_info")[1].First(isle => isle.Int(0) == 1);
                var next = state.Int(4) is 0 ? 101 : state.Int(4) < 106 ? state.Int(4) + 1 : state.Int(2);
                if (Ask(mira, "badge_game_enter_scene", [next]).Int(0) != 0) break;
                Assert.NotEqual(0, Ask(mira, "badge_game_enter_scene", [next + 1]).Int(0));
                harbour.Ahead += TimeSpan.FromSeconds(20);
                found += Badges(mira.Call("badge_game_fight_over")[1][0]);
                fights++;
            }
            Assert.Equal(100 / 4, fights);
            // the last cave of each way has one for certain
            Assert.InRange(found, 4, fights);
        }
    }
}
