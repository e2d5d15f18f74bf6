using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class FreightTests
{
    const int refused = 22, arrived = 510, somebodyQuicker = 511, robbedByYou = 513, outAlready = 514, sailedToday = 515, crateShut = 517,
        kettle = 6001, ropewalk = 1;

    static JsonValue Board(Harbour harbour, string robber, string owner, int ship = kettle, int revenge = 0, long when = 0) =>
        harbour[robber].Call("freight_start_fight",
            [19, 19001, 1900101, JsonValue.List(9001, 0, 0, 0, 0), 101, harbour.Ids[owner], ship, revenge, when]);
    static JsonValue End(Harbour harbour, string robber, string token, int won) =>
        harbour[robber].Call("freight_end_fight", [19, 19001, 1900101, won, token, JsonValue.Null]);
    static int Tries(Harbour harbour, string who) => harbour[who].Call("freight_getCommonInfo")[1].Int(1);

    [Fact]
    public void OfTwoRobbersOneWinsAndTheOtherKeepsHisTry()
    {
        using var harbour = Harbour.Grown(40, "mira", "corvin", "orla");
        harbour.WaitFor(DayOfWeek.Tuesday);
        var mira = harbour["mira"];
        int Sail(int crate, int ship) => mira.Call("freight_sailing", [ropewalk, crate, ship]).Int(0);
        Assert.Equal((crateShut, 0, outAlready), (Sail(2, kettle), Sail(1, kettle), Sail(1, kettle + 1)));

        // In the same second.
        var (first, second) = (Board(harbour, "corvin", "mira"), Board(harbour, "orla", "mira"));
        Assert.Equal((0, somebodyQuicker, 2, 3), (first.Int(0), second.Int(0), Tries(harbour, "corvin"), Tries(harbour, "orla")));
        var gulls = harbour["corvin"].Record.Int("golds");
        var loot = End(harbour, "corvin", first[1].Text(0), 1)[1];
        Assert.Equal((gulls + 8800 / 5, 2), (loot[0][0].Int(2), loot.Int(2)));
        Assert.Equal((robbedByYou, 0), (Board(harbour, "corvin", "mira").Int(0), Board(harbour, "orla", "mira").Int(0)));

        // The owner finds both in her log, and what she has lost comes back once.
        var report = mira.Call("freight_fight_reports")[1].Single(entry => entry.Long(5) == harbour.Ids["corvin"]);
        Assert.Equal((1, kettle), (report.Int(1), report.Int(3)));
        Assert.Contains(mira.Pushes, push => push.Contains("[28,[1,1]]"));
        JsonValue Revenge() =>
            mira.Call("freight_start_fight", [19, 19001, 1900101, JsonValue.List(9001, 0, 0, 0, 0), 101, harbour.Ids["corvin"], 501, 1]);
        gulls = mira.Record.Int("golds");
        Assert.Equal(gulls + 8800 / 5, End(harbour, "mira", Revenge()[1].Text(0), 1)[1][0][0].Int(2));
        Assert.NotEqual(0, Revenge().Int(0));

        // While she is unloaded nobody can rob her any more; who was too late keeps his try.
        harbour.Ahead += TimeSpan.FromHours(2.1);
        Assert.Equal((arrived, 2), (Board(harbour, "corvin", "mira").Int(0), Tries(harbour, "corvin")));
        var home = mira.Call("freight_get_last_rewards")[1];
        Assert.Equal((10, refused - 1), (home.Int(4), mira.Call("freight_get_last_rewards").Int(0)));
        Assert.Equal((sailedToday, 0), (Sail(1, kettle), Sail(1, kettle + 1)));
    }

    [Theory]
    [InlineData(100)]
    [InlineData(60, "ida", "jon", "kay", "lou")]
    public void WhoeverIsFarAheadOfAllOthersStillMeetsThem(int level, params string[] newcomers)
    {
        using var harbour = Harbour.Grown(level, ["mira", .. newcomers]);
        harbour.Look(server => { foreach (var name in newcomers) server.Store[$"players/{harbour.Ids[name]}"]["record"]["level"] = 1; return 0; });
        harbour.WaitFor(DayOfWeek.Tuesday);
        Assert.NotEmpty(harbour["mira"].Call("freight_sea_info")[1][4]);
    }

    [Fact]
    public void WhatHappenedWhileTheCaptainWasAwayIsToldOnceAndPaidOnMonday()
    {
        using var harbour = Harbour.Grown(40, "mira", "corvin");
        harbour.WaitFor(DayOfWeek.Tuesday);
        Assert.Equal(0, harbour["mira"].Call("freight_sailing", [ropewalk, 1, kettle]).Int(0));
        // So strong that made-up captains come by, too: they spare the weak.
        harbour.Look(server => server.Store[$"players/{harbour.Ids["mira"]}"]["record"]["might"] = 30_000);
        var token = Board(harbour, "corvin", "mira")[1].Text(0);
        harbour.Ahead += TimeSpan.FromSeconds(60);
        End(harbour, "corvin", token, 1);
        harbour.Ahead += TimeSpan.FromHours(20);
        harbour.Come("mira");
        var news = harbour["mira"].Call("freight_news")[1];
        // Once she is home nobody comes for her cargo, however long it lies there.
        Assert.All(news[6], visit => Assert.InRange(visit.Long(1), 0, news.Long(4)));
        Assert.Equal((1, ropewalk, kettle), (news.Int(0), news.Int(1), news.Int(3)));
        Assert.Contains(news[6], entry => entry.Int(0) == 1 && entry.Int(3) == 1760);
        Assert.True(news.Int(5) >= 1);
        // A ship that waits is news until she is unloaded, and so is who came by.
        Assert.Equal(news[6].ToString(), harbour["mira"].Call("freight_news")[1][6].ToString());
        Assert.Equal(0, harbour["mira"].Call("freight_get_last_rewards").Int(0));
        Assert.Equal("[0,[]]", harbour["mira"].Call("freight_news").ToString());

        harbour.Look(server =>
        {
            new Server.Ranking(server.Store, $"freight {Server.ServerTime.Week % 3}").Enter(harbour.Ids["mira"], 900);
            return 0;
        });
        Assert.Equal(1, harbour["mira"].Call("freight_get_rank_list", [0, 100])[1].Int(1));
        harbour.Ahead += TimeSpan.FromDays(7);
        // What is refused on Monday morning takes nothing back of that.
        Assert.NotEqual(0, harbour["mira"].Call("freight_get_last_rewards").Int(0));
        harbour["mira"].Call("freight_getCommonInfo");
        harbour.Come("mira");
        Assert.Contains(harbour["mira"].Call("email_list")[1], letter => letter.Int(2) == 6);
        Assert.Equal(0, harbour["mira"].Call("freight_getCommonInfo")[1].Int(6));

        // Nobody stands above the others for what he did weeks ago.
        harbour.Ahead += TimeSpan.FromDays(14);
        harbour.Come("mira");
        Assert.Equal(0, harbour["mira"].Call("freight_get_rank_list", [0, 100])[1].Int(1));
    }

    [Fact]
    public void ThePlaceOfSundayIsPaidAlsoToWhoeverComesWeeksLaterWhenOthersHaveGrown()
    {
        using var harbour = Harbour.Grown(40, "mira", "corvin");
        harbour.WaitFor(DayOfWeek.Sunday);
        harbour["corvin"].Call("freight_getCommonInfo");
        harbour.Look(server =>
        {
            Server.Freight.Score(server.Sessions.First(session => session.Player == harbour.Ids["mira"]), 450);
            return 0;
        });
        var place = harbour["mira"].Call("freight_get_rank_list", [0, 1])[1].Int(1);
        harbour["mira"].Call("request_sync_data");
        harbour.Leave("mira");
        harbour.Ahead += TimeSpan.FromDays(1);
        harbour.Come("corvin");
        harbour.Look(server =>
        {
            // The server runs on, and made-up captains grow with him.
            Server.Hours.PassForAll(server);
            return server.Store[$"players/{harbour.Ids["corvin"]}"]["record"]["level"] = 70;
        });
        harbour.Ahead += TimeSpan.FromDays(23);
        harbour.Come("mira");
        var bands = harbour.Look(server => server.Design.Tables.GetFreightRankInfoTable(1)!.data);
        Assert.Equal(bands.Single(band => band.RankRange.Holds(place)).RankRewards[0].Count,
            harbour["mira"].Call("email_list")[1].Single(letter => letter.Int(2) == 6)[4][0].Int(2));
    }

    [Fact]
    public void TheSeaIsFullOfOthers()
    {
        using var harbour = Harbour.Grown(40, "mira");
        var ships = harbour["mira"].Call("freight_sea_info")[1][4];
        Assert.Equal(24, ships.Count);
        var other = ships[0];
        var details = harbour["mira"].Call("freight_get_target_ship_details", [other.Int(0), other.Long(1), other.Int(3)])[1];
        Assert.Equal((other.Text(2), other.Long(5), 5), (details.Text(1), details.Long(2), details[6][0].Count));
        Assert.Equal(0, harbour["mira"].Call("freight_start_fight", [19, 19001, 1900101, JsonValue.List(9001, 0, 0, 0, 0), other.Int(0),
            other.Long(1), other.Int(3), 0]).Int(0));
    }

    [Fact]
    public void WhoeverIsRobbedOnASundayFetchesBackAllThatIsMissingAtHome()
    {
        using var harbour = Harbour.Grown(40, "mira", "corvin");
        harbour.WaitFor(DayOfWeek.Sunday);
        long Gulls() => harbour.Look(server => server.Store[$"players/{harbour.Ids["mira"]}"]["record"].Long("golds"));
        var before = Gulls();
        harbour["mira"].Call("freight_sailing", [ropewalk, 1, kettle]);
        // Nobody else comes for it.
        harbour.Look(server => server.Store["freight"][$"{harbour.Ids["mira"]}"]["seen"] = long.MaxValue / 2);
        End(harbour, "corvin", Board(harbour, "corvin", "mira")[1].Text(0), 1);
        harbour.Ahead += TimeSpan.FromHours(2.1);
        harbour["mira"].Call("freight_get_last_rewards");
        End(harbour, "mira", Board(harbour, "mira", "corvin", revenge: 1)[1].Text(0), 1);
        Assert.Equal(2 * 8800, Gulls() - before);
    }

    [Fact]
    public void WhoeverFightsLongerThanAnotherWaitsStillHasHisLoot()
    {
        using var harbour = Harbour.Grown(40, "mira", "corvin", "orla");
        harbour.WaitFor(DayOfWeek.Tuesday);
        harbour["mira"].Call("freight_sailing", [ropewalk, 1, kettle]);
        harbour.Look(server => server.Store["freight"][$"{harbour.Ids["mira"]}"]["tries"] = FreightRules.MostRobberies - 1);
        var first = Board(harbour, "corvin", "mira")[1].Text(0);
        harbour.Ahead += TimeSpan.FromMinutes(4);
        var second = Board(harbour, "orla", "mira")[1].Text(0);
        Assert.NotEmpty(End(harbour, "corvin", first, 1)[1][0]);
        Assert.NotEmpty(End(harbour, "orla", second, 1)[1][0]);
        Assert.Equal((2, 2), (Tries(harbour, "corvin"), Tries(harbour, "orla")));
        // Nobody reads that she can still be robbed less than never.
        Assert.Equal(FreightRules.MostRobberies, harbour["mira"].Call("freight_sea_info")[1].Int(3));
    }

    [Fact]
    public void TheCargoComesHomeAlsoWhenTheSeaCannotBeRead()
    {
        using var harbour = Harbour.Grown(40, "mira");
        harbour.WaitFor(DayOfWeek.Tuesday);
        harbour["mira"].Call("freight_sailing", [ropewalk, 1, kettle]);
        File.Delete(harbour.FileOf("freight") + ".before");
        harbour.Damage(["freight"]);
        harbour.Ahead += TimeSpan.FromHours(2.1);
        Assert.Equal((0, refused - 1), (harbour["mira"].Call("freight_get_last_rewards").Int(0),
            harbour["mira"].Call("freight_get_last_rewards").Int(0)));
    }

    [Fact]
    public void WhatWasTakenCanBeFetchedBackHoweverManyCameSince()
    {
        using var harbour = Harbour.Grown(40, "mira", "corvin");
        const int later = 50;
        var first = harbour.Look(server =>
        {
            var (role, ship) = (server.Store[$"players/{harbour.Ids["mira"]}"], new JsonValue { ["ship"] = kettle, ["double"] = 0 });
            var now = Server.ServerTime.Now;
            // The last of them has taken some as well.
            for (var visit = 0; visit < later; visit++)
                Server.Freight.Note(role, visit is 0 or later - 1, now + visit, ship, harbour.Ids["corvin"], 1760 - visit);
            return now;
        });
        var gulls = harbour["mira"].Record.Long("golds");
        var token = Board(harbour, "mira", "corvin", revenge: 1, when: first)[1].Text(0);
        Assert.Equal(gulls + 1760, End(harbour, "mira", token, 1)[1][0][0].Long(2));
        Assert.InRange(harbour["mira"].Call("freight_fight_reports")[1].Count, 20, 40);
    }

    [Fact]
    public void WhoeverOnlyLooksAtTheSeaTakesNobodysLoot()
    {
        using var harbour = Harbour.Grown(40, "mira", "corvin");
        var ship = harbour["corvin"].Call("freight_sea_info")[1][4].MinBy(ship => ship.Long(5))!;
        harbour.Ahead += TimeSpan.FromSeconds(ship.Long(5) - harbour.Look(_ => Server.ServerTime.Now) - 30);
        var begun = harbour["corvin"].Call("freight_start_fight",
            [19, 19001, 1900101, JsonValue.List(9001, 0, 0, 0, 0), ship.Int(0), ship.Long(1), ship.Int(3), 0]);
        // She reaches port before he has won.
        harbour.Ahead += TimeSpan.FromSeconds(60);
        Assert.DoesNotContain(harbour["mira"].Call("freight_sea_info")[1][4], other => other.Long(1) == ship.Long(1));
        Assert.NotEmpty(End(harbour, "corvin", begun[1].Text(0), 1)[1][0]);
    }

    [Theory, InlineData(1000, 0, 1000, 200), InlineData(1000, 2, 640, 128), InlineData(100, 2, 64, 12), InlineData(3, 5, 0, 0)]
    public void EachRobberyTakesAFifthOfWhatIsLeft(int cargo, int robberies, int left, int loot) =>
        Assert.Equal((left, loot), (FreightRules.Left(cargo, robberies), FreightRules.Loot(cargo, robberies)));
}
