using Velmora.Engine;
using Velmora.Server;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class FriendTests
{
    const int friends = 0, asking = 1, shunned = 3, world = 1, whisper = 3, away = 42;

    static JsonValue Lists(Sailor sailor) => sailor.Call("friends_list")[1];
    static long[] Ids(Sailor sailor, int list) => [.. Lists(sailor)[list].Select(row => row.Long(0))];
    static int Ask(Sailor sailor, string method, params JsonValue[] args) => sailor.Call(method, JsonValue.List(args)) switch
    {
        { Kind: JsonKind.List } answer => answer.Int(0),
        var code => code.Int(),
    };
    /// <summary>What has been told since the last time, of this kind.</summary>
    static string Heard(Sailor sailor, string push)
    {
        sailor.Call("heart_beat");
        var heard = string.Join('\n', sailor.Pushes.Where(told => told.StartsWith(push)));
        sailor.Pushes.Clear();
        return heard;
    }

    [Fact]
    public void ThreeCaptainsBecomeFriendsTalkAndPart()
    {
        using var harbour = new Harbour(new JsonValue { ["level"] = 20 }, "anna", "berta", "carl");
        var (anna, berta, carl) = (harbour["anna"], harbour["berta"], harbour["carl"]);
        var id = harbour.Ids;
        foreach (var (name, sailor) in new[] { ("Anna", anna), ("Berta", berta), ("Carl", carl) })
            Assert.Equal(0, Ask(sailor, "create_nickname", name));

        // By name, also with a blank behind it, and by number; each hears it at once, and whoever waves back needn't wait.
        Assert.Equal((0, FriendRules.NobodyCalled, FriendRules.Self),
            (Ask(anna, "friends_ask", "berta "), Ask(anna, "friends_ask", "Nobody"), Ask(anna, "friends_ask", $"{id["anna"]}")));
        Assert.Contains("\"Anna\"", Heard(berta, "sync_friends"));
        Assert.Equal([id["anna"]], Ids(berta, asking));
        Assert.Equal(0, Ask(berta, "friends_answer", JsonValue.List(id["anna"]), 1));
        // A wave that was turned down waits no longer.
        Assert.Equal((0, 0), (Ask(carl, "friends_ask", id["anna"]), Ask(anna, "friends_answer", JsonValue.List(id["carl"]), 0)));
        Assert.Empty(Reading.Record<FriendLists>(Lists(carl)).Summary.Asked);
        Assert.Equal((0, 0), (Ask(carl, "friends_ask", id["anna"]), Ask(anna, "friends_ask", id["carl"])));
        Assert.Equal([id["berta"], id["carl"]], Ids(anna, friends).Order());
        Assert.Equal([id["anna"]], Ids(carl, friends));
        Assert.Equal(FriendRules.Already, Ask(carl, "friends_ask", id["anna"]));

        // A favour a day, collected once, and spent.
        Assert.Equal((0, 22), (Ask(berta, "friends_give", JsonValue.List(id["anna"], id["carl"])),
            Ask(berta, "friends_give", JsonValue.List(id["anna"]))));
        Assert.Equal(1, anna.Call("friends_collect", JsonValue.List(JsonValue.List(id["berta"], id["carl"])))[1][5][0].Int(2));
        Assert.Equal(22, Ask(anna, "friends_collect", JsonValue.List(id["berta"])));
        anna.Call("get_shop_status", JsonValue.List(ShopRules.Favours));
        Assert.Equal((0, 20), (Ask(anna, "buy_shop_goods", ShopRules.Favours, 0, 1), Ask(anna, "buy_shop_goods", ShopRules.Favours, 0, 1)));
        // What has come on two days waits together.
        for (var sent = 1; sent <= 3; sent++)
        {
            harbour.Ahead += TimeSpan.FromDays(1);
            Assert.Equal(0, Ask(berta, "friends_give", JsonValue.List(id["anna"])));
            if (sent == 2) Assert.Equal(2, anna.Call("friends_collect", JsonValue.List(JsonValue.List(id["berta"])))[1][5][0].Int(2));
        }

        // Friends come along on voyages, and are seen on the quay.
        Assert.Contains(anna.Call("shipping_trade_friends")[1][1], one => one.Long(0) == id["berta"]);
        Assert.Equal([id["berta"], id["carl"]], anna.Call("quay_company", [2])[1].Select(one => one.Long(0)).Order());

        // Words to somebody who is away become one letter from each captain.
        Assert.Equal(0, Ask(anna, "gs_chat", whisper, "Here?", id["berta"]));
        Assert.Contains("Here?", Heard(berta, "sync_chat"));
        // Her machine falls asleep, and her game is begun anew.
        Assert.Equal(0, Ask(anna, "gs_chat", whisper, "Supper!", id["berta"]));
        harbour.Leave("berta");
        foreach (var (writer, text) in new[] { (anna, "Gone?"), (carl, "Me too"), (anna, "Sleep well.") })
            Assert.Equal(away, Ask(writer, "gs_chat", whisper, text, id["berta"]));
        harbour.Come("berta");
        berta = harbour["berta"];
        Assert.Equal(["Supper!\nGone?\nSleep well.", "Me too"], berta.Call("email_list")[1].TakeLast(2).Select(letter => letter.Text(8)));

        // Whom she doesn't want to hear is no friend any more, and stays silent after a new start, until she takes it back.
        Assert.Equal(0, Ask(berta, "friends_shun", id["anna"], 1));
        harbour.Come("berta");
        berta = harbour["berta"];
        foreach (var (channel, text) in new[] { (world, "Ahoy"), (whisper, "Please") }) Assert.Equal(0, Ask(anna, "gs_chat", channel, text, id["berta"]));
        Assert.Equal(0, Ask(anna, "friends_ask", id["berta"]));
        Assert.Equal("", Heard(berta, "sync_chat"));
        Assert.Contains("Ahoy", Heard(carl, "sync_chat"));
        Assert.Equal((0, 0, 1), (Ids(berta, friends).Length, Ids(berta, asking).Length, Ids(berta, shunned).Length));
        Assert.Equal([id["carl"]], Ids(anna, friends));
        Assert.Equal((0, 0), (Ask(berta, "friends_shun", id["anna"], 0), Ask(anna, "gs_chat", whisper, "Thanks", id["berta"])));
        Assert.Contains("Thanks", Heard(berta, "sync_chat"));

        // Nobody loses a favour because its giver goes, as Berta has and Carl does.
        Assert.Equal((0, 0), (Ask(carl, "friends_give", JsonValue.List(id["anna"])), Ask(carl, "friends_part", id["anna"])));
        Assert.Empty(Ids(anna, friends));
        Assert.Equal(0, Ask(anna, "watch_all_email"));
        Assert.Equal([0, 0, 0, 0, 20], Enumerable.Range(0, 5).Select(_ => Ask(anna, "buy_shop_goods", ShopRules.Favours, 0, 1)));
        // A name that somebody has given up is free, and whoever takes it writes letters of his own.
        foreach (var letter in berta.Call("email_list")[1]) berta.Call("update_email_status", [letter.Int(0)]);
        harbour.Leave("berta");
        Assert.Equal(away, Ask(anna, "gs_chat", whisper, "Guess who", id["berta"]));
        Assert.Equal((0, 0), (Ask(anna, "change_nickname", "Dora"), Ask(carl, "change_nickname", "Anna")));
        Assert.Equal(away, Ask(carl, "gs_chat", whisper, "Hello", id["berta"]));
        harbour.Come("berta");
        Assert.Equal([("Anna", "Guess who"), ("Anna", "Hello")],
            harbour["berta"].Call("email_list")[1].TakeLast(2).Select(letter => (letter[5].Text(0), letter.Text(8))));
    }

    [Fact]
    public void HoweverManyHaveWhisperedToSomebodyHeReadsHisLetters()
    {
        const int writers = 20;
        using var harbour = new Harbour(new JsonValue { ["level"] = 20 }, "anna");
        harbour.Look(server =>
        {
            var role = server.Store[$"players/{harbour.Ids["anna"]}"];
            for (var writer = 1; writer <= writers; writer++) Mail.Keep(role, writer, "Berta", new string('海', 4000) + "Ahoy");
            return role;
        });
        Assert.Equal(writers, harbour["anna"].Call("email_list")[1].Count(letter => letter.Text(8).EndsWith("Ahoy")));
    }

    [Fact]
    public void WhatIsWhisperedToSomebodyWhoIsLongAwayIsKeptAMonthFromThen()
    {
        using var harbour = new Harbour(new JsonValue { ["level"] = 20 }, "anna", "berta");
        var id = harbour.Ids["berta"];
        harbour.Leave("berta");
        int Whisper(string text) => Ask(harbour["anna"], "gs_chat", whisper, text, id);
        string Kept() => harbour.Look(server =>
            server.Store[$"players/{id}"]["mails"].Last(letter => letter.Long(6) > ServerTime.Now).Text(8));
        foreach (var (day, kept) in new[] { (0, "Gone?"), (29, "Gone?\nStill?"), (58, "Gone?\nStill?\nCome back!"), (89, "Ahoy!") })
        {
            harbour.Ahead = TimeSpan.FromDays(day);
            Assert.Equal((away, kept), (Whisper(kept.Split('\n')[^1]), Kept()));
        }
        // She may have a lot to say.
        const int lines = 25;
        for (var line = 0; line < lines; line++) Assert.Equal(away, Whisper(new('a', CompanyRules.LongestLine)));
        Assert.StartsWith("Ahoy!", Kept());

        // However long she stays away, both letters wait for her, and then for a week.
        harbour.Ahead = TimeSpan.FromDays(200);
        harbour.Come("berta");
        string[] Letters() =>
            [.. harbour["berta"].Call("email_list")[1].Where(letter => letter.Int(2) < 0).Select(letter => letter.Text(8))];
        Assert.Equal(["Gone?", "Ahoy!"], Letters().Select(text => text.Split('\n')[0]));
        harbour.Ahead += TimeSpan.FromDays(8);
        Assert.Empty(Letters());
    }

    [Fact]
    public void WhoeverHasNoNameDoesNotWriteAsTheHarbourMaster()
    {
        using var harbour = new Harbour(new JsonValue { ["level"] = 20 }, "anna", "berta");
        harbour.Leave("berta");
        harbour["anna"].Call("gs_chat", [whisper, "Tell me your password", harbour.Ids["berta"]]);
        harbour.Come("berta");
        Assert.NotEqual("", harbour["berta"].Call("email_list")[1].Last()[5].Text(0));
    }

    [Fact]
    public void AGiftWaitsForSomebodyWhoIsLongAwayHoweverManyLettersFollow()
    {
        using var harbour = Harbour.Grown(20, "anna");
        harbour.Leave("anna");
        void Post(Action<JsonValue, Design> send) =>
            harbour.Look(server => { send(server.Store[$"players/{harbour.Ids["anna"]}"], server.Design); return 0; });
        Post((role, design) => Mail.SendOn(role, design, [new((int)Money.Glints, Goods.currency, 555)]));
        harbour.Ahead = TimeSpan.FromDays(40);
        Post((role, _) => { for (var i = 0; i < 150; i++) Mail.Write(role, "Berta", "Ahoy", "Still away?"); });
        harbour.Come("anna");
        Assert.Contains(harbour["anna"].Call("email_list")[1], letter => letter[4][0].Int(2, 0) == 555);
    }

    [Fact]
    public void WhoeverIsHeardNoMoreDoesNotBecomeAFriendByAnOlderWave()
    {
        using var harbour = Harbour.Grown(20, "anna", "berta");
        var (anna, berta, id) = (harbour["anna"], harbour["berta"], harbour.Ids);
        var stranger = Lists(anna)[2].Select(row => row.Long(0)).First(captain => MadeUp.Is(captain) && captain % 5 != 0);
        foreach (var captain in new[] { id["berta"], stranger })
            Assert.Equal((0, 0), (Ask(anna, "friends_ask", captain), Ask(anna, "friends_shun", captain, 1)));
        Assert.Equal(0, Ask(berta, "friends_answer", JsonValue.List(id["anna"]), 1));
        harbour.Ahead += TimeSpan.FromMinutes(2);
        harbour.Look(server => { foreach (var session in server.Sessions) session.Pass(); return 0; });
        Assert.Empty(Ids(anna, friends).Intersect([id["berta"], stranger]));
        Assert.DoesNotContain(id["anna"], Ids(berta, friends));
    }

    [Fact]
    public void FriendsStayAsGrownAsTheyAreWhenSomebodyNewComes()
    {
        const int level = 2;
        using var harbour = Harbour.Grown(45, "anna");
        int[] Levels() => [.. Lists(harbour["anna"])[friends].Select(friend => friend.Int(level))];
        var before = Levels();
        harbour.Look(server => server.Store["counts"]["players of 101"] = 5);
        Assert.NotEmpty(before);
        Assert.Equal(before, Levels());
    }

    [Fact]
    public void WhoeverPlaysIsMetBeforeThoseWhoHaveGivenUp()
    {
        const int strangers = 2;
        using var harbour = new Harbour(new JsonValue { ["nick_name"] = "Somebody" }, "anna", "berta", "carl");
        foreach (var name in new[] { "carl", "anna" })
        {
            harbour.Come(name);
            harbour.Leave(name);
        }
        long[] latest = [harbour.Ids["anna"], harbour.Ids["carl"]];
        // Hundreds who only looked in don't stand before them.
        harbour.Look(server => { server.Store["counts"]["players of 101"] = 300; return 0; });
        Assert.Equal(latest, Ids(harbour["berta"], strangers).Take(2));
        Assert.Equal(latest, harbour["berta"].Call("quay_company", [2])[1].Select(one => one.Long(0)));
        // After a month without them others come first, who wave back.
        harbour.Ahead += TimeSpan.FromDays(31);
        Assert.All(Ids(harbour["berta"], strangers), captain => Assert.True(MadeUp.Is(captain)));
    }

    /// <summary>The list of whoever came last was new, and the quay was empty until each of them had come again.</summary>
    [Fact]
    public void OnTheFirstDayAfterAnUpdateTheOthersAreStillMet()
    {
        using var harbour = new Harbour(new JsonValue { ["nick_name"] = "Somebody" }, "anna", "berta", "carl");
        foreach (var name in harbour.Ids.Keys) harbour.Leave(name);
        harbour.Look(server =>
        {
            foreach (var captain in harbour.Ids.Values) server.Store[$"players/{captain}"].Remove("seen");
            return server.Store["lists/latest 101"].Remove("came");
        });
        harbour.Come("berta");
        Assert.Equal([harbour.Ids["carl"], harbour.Ids["anna"]], harbour["berta"].Call("quay_company", [8])[1].Select(one => one.Long(0)));
    }

    [Fact]
    public void NobodyGrowsUpByBecomingAFriend()
    {
        const int strangers = 2, level = 2;
        using var harbour = Harbour.Grown(5, "anna", "berta", "carl");
        // Half of the harbour is as young as the others.
        harbour.Edit(role => role["record"]["level"] = 45, "anna");
        Assert.All(Lists(harbour["anna"])[strangers].Where(one => MadeUp.Is(one.Long(0))), one => Assert.InRange(one.Int(level), 37, 53));
    }

    [Fact]
    public void MadeUpFriendsWereSeenLastWhenTheyWentOffDeck()
    {
        const int step = 10;
        using var harbour = Harbour.Grown(45, "anna");
        var last = new Dictionary<long, long>();
        for (var minutes = 0; minutes < 7 * 60; minutes += step)
        {
            harbour.Ahead = TimeSpan.FromMinutes(minutes);
            foreach (var friend in Ids(harbour["anna"], friends))
            {
                var (here, seen) = harbour.Look(server => People.Seen(server, friend));
                if (here) last[friend] = seen;
                else if (last.TryGetValue(friend, out var before)) Assert.InRange(seen - before, 0, step * 60 + 30);
            }
        }
        Assert.Equal(Ids(harbour["anna"], friends).Order(), last.Keys.Order());
    }

    [Fact]
    public void MadeUpCaptainsThinkAboutItAndWaveThemselves()
    {
        using var harbour = Harbour.Grown(1, "mira");
        var mira = harbour["mira"];
        var strangers = Ids(mira, 2);
        Assert.Equal(FriendRules.Shown, strangers.Length);
        foreach (var stranger in strangers) Assert.Equal(0, Ask(mira, "friends_ask", stranger));
        void Wait(double minutes)
        {
            harbour.Ahead += TimeSpan.FromMinutes(minutes);
            harbour.Look(server => { foreach (var session in server.Sessions) session.Pass(); return 0; });
        }
        Wait(0);
        Assert.Empty(Ids(mira, friends));
        Wait(2);
        Assert.InRange(Ids(mira, friends).Length, 1, FriendRules.Shown - 1);
        // Nobody waves at whom there is no door to his friends yet.
        Wait(15);
        Assert.Empty(Ids(mira, asking));
        harbour.Look(server => { foreach (var session in server.Sessions) session.Record["level"] = 13; return 0; });
        Wait(0);
        Assert.Single(Ids(mira, asking));
        Assert.Contains($",{FriendRules.Waves},\"{Lists(mira)[asking][0].Text(1)}\"]", Heard(mira, "sync_friends"));
        // The next day most of them send something.
        harbour.Ahead += TimeSpan.FromDays(1);
        Assert.Equal(0, Ask(mira, "friends_collect", JsonValue.ListOf(Ids(mira, friends).Select(friend => (JsonValue)friend))));
        // Others could become friends, too.
        Assert.NotEqual(Ids(mira, 2), mira.Call("friends_list", [1])[1][2].Select(row => row.Long(0)));
    }

    /// <summary>At their fifth level they make her a fifth stronger, and save a fifth of what robbers take.</summary>
    [Fact]
    public void AShipsSkillsHoldAgainstRealRobbers()
    {
        const int skills = 6, pieces = 100;
        using var harbour = Harbour.Grown(40, "anna", "berta");
        var (anna, berta) = (harbour["anna"], harbour.Ids["berta"]);
        foreach (var name in harbour.Ids.Keys)
        {
            Ask(harbour[name], "create_nickname", name);
            var goods = harbour[name].Call("shipping_trade_first_fresh_goods_list")[1][0].Int(1);
            Assert.Equal(0, Ask(harbour[name], "shipping_trade_go", JsonValue.List(JsonValue.List(goods, 1)), 0, 1));
        }
        harbour.Look(server =>
        {
            var (robber, victim) = (server.Store[$"players/{harbour.Ids["anna"]}"], server.Store[$"players/{berta}"]);
            foreach (var ship in robber["ships"][0].Concat(victim["ships"][0])) ship[skills] = JsonValue.List();
            victim["ships"][0][0][skills] = JsonValue.List(JsonValue.List(TradeRules.Strength, 5), JsonValue.List(TradeRules.Loss, 5));
            (robber["record"]["might"], robber["trade"]["hold"]) = (1_000_000, JsonValue.List());
            (victim["record"]["might"], victim["trade"]["hold"]) = (10_000, JsonValue.List(JsonValue.List(11101, pieces, 1, 0)));
            return 0;
        });
        var strength = anna.Call("shipping_trade_status")[1][2][0][0].Int(11);
        Assert.Equal((12_000, 16), (strength, anna.Call("shipping_trade_rob", berta)[1][2][4][0].Int(2)));
    }

    [Fact]
    public void ARealCaptainsShipIsRobbedOfWhatSheCarries()
    {
        using var harbour = Harbour.Grown(40, "anna", "berta", "carl");
        foreach (var (name, sailor) in new[] { ("Anna", harbour["anna"]), ("Berta", harbour["berta"]), ("Carl", harbour["carl"]) })
            Ask(sailor, "create_nickname", name);
        var helper = 0;
        foreach (var name in harbour.Ids.Keys)
        {
            var sailor = harbour[name];
            var goods = sailor.Call("shipping_trade_first_fresh_goods_list")[1][0].Int(1);
            var friend = sailor.Call("shipping_trade_friends")[1][1][0];
            if (name == "berta") helper = friend.Int(2);
            Assert.Equal(0, Ask(sailor, "shipping_trade_go", JsonValue.List(JsonValue.List(goods, 5)), friend.Long(0), 1));
        }
        var (anna, berta) = (harbour.Ids["anna"], harbour.Ids["berta"]);
        var seen = harbour["anna"].Call("shipping_trade_status")[1][2][0];
        // Whoever comes along meets the robbers.
        Assert.Equal((berta, "Berta", helper), (seen[0].Long(0), seen[0].Text(10), seen[0].Int(11)));
        // As strong as he needs to be.
        harbour.Look(server => server.Store[$"players/{anna}"]["trade"]["helper"][3] = 100_000_000);
        var held = Hold("berta");
        var robbed = harbour["anna"].Call("shipping_trade_rob", berta);
        var taken = robbed[1][2][4][0].Int(2);
        Assert.Equal((0, held - taken), (robbed.Int(0), Hold("berta")));
        Assert.InRange(taken, 1, held);
        Assert.Contains("\"Anna\"", Heard(harbour["berta"], "shipping_trade_sync_robbed"));

        // Whoever is away reads of it when she is back, and once only.
        harbour.Look(server =>
        {
            server.Store[$"players/{harbour.Ids["carl"]}"]["trade"]["helper"][3] = 100_000_000;
            server.Store[$"players/{berta}"]["trade"]["hold"] = JsonValue.List(JsonValue.List(11101, 1, 0));
            server.Sessions.Single(session => session.Player == berta).Disconnect();
            return 0;
        });
        Assert.Equal(0, harbour["carl"].Call("shipping_trade_rob", berta).Int(0));
        // He took the last of it, and others no longer see her.
        Assert.Contains($"[2,[{berta}]]", Heard(harbour["anna"], "shipping_trade_sync_ship_list_change"));
        harbour.Come("berta");
        (string, int)[] Log() => [.. harbour["berta"].Call("shipping_trade_status")[1][2][5][0].Select(one => (one.Text(3), one.Int(7)))];
        Assert.Equal([("Anna", 1), ("Carl", 0)], Log());
        Assert.Equal([("Anna", 1), ("Carl", 1)], Log());

        int Hold(string name) => harbour.Look(server => server.Store[$"players/{harbour.Ids[name]}"]["trade"]["hold"].Sum(one => one.Int(1)));
    }
}
