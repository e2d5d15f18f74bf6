using Velmora.Engine;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class LoftTests
{
    const int refused = 22, nobody = 21, moved = 480;

    [Fact]
    public void EverybodyOnTheLadderCanBeLookedAt()
    {
        using var harbour = Harbour.Grown(30, "mira");
        var ladder = harbour["mira"].Call("loft_ladder", [1, 1, 3])[1];
        Assert.Equal(3, ladder.Count);
        foreach (var rung in ladder)
        {
            var seen = harbour["mira"].Call("get_active_team_common_info", [rung[1].Copy()])[1][0];
            Assert.Equal((rung.Text(3), rung.Int(4), rung.Int(5), 5), (seen.Text(1), seen.Int(3), seen.Int(4), seen[7][1].Count));
        }
        Assert.Equal(nobody, harbour["mira"].Call("get_active_team_common_info", [-4001]).Int(0));

        // Nobody is called like somebody else there, nor as captains of the harbour are, or may be.
        var names = Enumerable.Range(0, 50).SelectMany(page => harbour["mira"].Call("loft_ladder", [0, page * 20 + 1, page * 20 + 20])[1])
            .Where(rung => rung.Long(1) < 0).Select(rung => rung.Text(3)).ToArray();
        Assert.Equal(names.Length, names.Distinct().Count());
        Assert.All(names, name => Assert.True(name.Length > CompanyRules.LongestName));
    }

    [Fact]
    public void NobodyStandsOnTwoPlaces()
    {
        using var harbour = Harbour.Grown(30, "mira");
        // Made-up captains have climbed from 12 to 3, from 3 to 7 and from 7 to 5; another one was once written down twice.
        foreach (var (place, captain) in new[] { (3, -12), (7, -3), (5, -7), (9, -1900), (14, -1900) })
            harbour.Look(server => server.Store["lofts/101"][$"{place}"] = captain);
        var captains = harbour["mira"].Call("loft_ladder", [0, 1, 20])[1].Select(rung => rung.Long(1)).ToArray();
        Assert.Equal((20, -5, -14), (captains.Distinct().Count(), captains[11], captains[13]));
    }

    [Fact]
    public void WhoeverIsBeatenStandsWhereTheWinnerStood()
    {
        using var harbour = Harbour.Grown(30, "mira", "corvin");
        var mira = harbour["mira"];
        var rival = mira.Call("loft_info", [0])[1][6][0];
        var token = mira.Call("loft_fight", [0, rival.Int(0), rival.Long(1)])[1].Text(0);
        harbour.Ahead += TimeSpan.FromSeconds(30);
        mira.Call("loft_end", [0, rival.Int(0), token, 1]);
        long Foot() => mira.Call("loft_ladder", [0, 1000, 1000])[1][0].Long(1);
        Assert.Equal(rival.Long(1), Foot());
        // Newcomers begin there all the same.
        Assert.Equal((1000, harbour.Ids["corvin"]), (harbour["corvin"].Call("loft_info", [0])[1].Int(0), Foot()));
    }

    [Fact]
    public void TheLoftsBestAreTheHarboursStrongest()
    {
        using var harbour = Harbour.Grown(30, "mira");
        var mira = harbour["mira"];
        var famous = mira.Call("rank_of_char_might_history", [1, 20])[1][0];
        var home = harbour.Ids["mira"] / 100_000;
        foreach (var great in new[] { 0, 1 })
            foreach (var rung in mira.Call("loft_ladder", [great, 1, 10])[1].Where(rung => rung.Long(2) == home))
                Assert.Contains(famous, one => (one.Long(1), one.Text(2), one.Int(5)) == (rung.Long(1), rung.Text(3), rung.Int(5)));
        Assert.Equal(famous[0].Int(5), mira.Call("get_digest_of_some_user", famous[0].Long(1))[1].Int(4));
        Assert.Equal(20, mira.Call("rank_of_char_team_fellow", [1, 20])[1][0].Count);
    }

    [Fact]
    public void WhoeverWinsChangesPlacesAndTheOtherHearsOfIt()
    {
        using var harbour = Harbour.Grown(30, "mira", "corvin");
        JsonValue Info(string who) => harbour[who].Call("loft_info", [0])[1];
        Assert.Equal((1000, 999), (Info("mira").Int(0), Info("corvin").Int(0)));

        // Somebody real is always among those above.
        harbour["mira"].Call("loft_others", [0]);
        var rival = Info("mira")[6].First(rung => rung.Long(1) == harbour.Ids["corvin"]);
        Assert.Equal(moved, harbour["mira"].Call("loft_fight", [0, 999, -999]).Int(0));
        Assert.Equal(moved, harbour["mira"].Call("loft_fight", [0, 1, -1]).Int(0));
        var token = harbour["mira"].Call("loft_fight", [0, rival.Int(0), rival.Long(1)])[1].Text(0);
        // Whoever presses twice spends one try.
        Assert.Equal(refused, harbour["mira"].Call("loft_fight", [0, rival.Int(0), rival.Long(1)]).Int(0));
        Assert.Equal(refused, harbour["mira"].Call("loft_end", [0, 999, "out of the air", 1]).Int(0));
        harbour.Ahead += TimeSpan.FromSeconds(30);
        Assert.Equal(999, harbour["mira"].Call("loft_end", [0, 999, token, 1])[1].Int(0));
        Assert.Equal(999, harbour.Look(server => server.Store[$"players/{harbour.Ids["mira"]}"]["loft"].Int("best")));
        Assert.Equal((1000, 999, 4), (Info("corvin").Int(0), Info("mira").Int(0), Info("mira").Int(2)));
        Assert.Contains(harbour["corvin"].Pushes, push => push.StartsWith("loft_moved"));
        Assert.Equal("[0,1,999,1000]",
            JsonValue.ListOf(harbour["corvin"].Call("loft_log", [0])[1][0].Skip(1).Take(4).Select(part => part.Copy())).ToString());

        // He tries to get even, and is driven back: she hears of that, too.
        token = harbour["corvin"].Call("loft_fight", [0, 0, harbour.Ids["mira"]])[1].Text(0);
        harbour.Ahead += TimeSpan.FromSeconds(30);
        Assert.Equal(1000, harbour["corvin"].Call("loft_end", [0, 999, token, 0])[1].Int(0));
        var held = harbour["mira"].Call("loft_log", [0])[1][0];
        Assert.Contains("loft_moved [0,999,[]]", harbour["mira"].Pushes);
        Assert.Equal((1, 1, 999, 999, harbour["corvin"].Record.Text("nick_name")),
            (held.Int(1), held.Int(2), held.Int(3), held.Int(4), held.Text(5)));
        // When he wins she can get even for that, not for what she has won herself.
        token = harbour["corvin"].Call("loft_fight", [0, 0, harbour.Ids["mira"]])[1].Text(0);
        harbour.Ahead += TimeSpan.FromSeconds(30);
        harbour["corvin"].Call("loft_end", [0, 999, token, 1]);
        Assert.Equal([harbour.Ids["corvin"], 0, 0], harbour["mira"].Call("loft_log", [0])[1].Select(note => note.Long(8)));

        // One fight opens one chest; a pelican comes for each evening.
        Assert.Equal((0, refused, refused), (harbour["mira"].Call("loft_chest", [0, 0]).Int(0),
            harbour["mira"].Call("loft_chest", [0, 0]).Int(0), harbour["mira"].Call("loft_chest", [0, 1]).Int(0)));
        int Letters() => harbour["mira"].Call("email_list")[1].Count(letter => letter.Int(2) == 2);
        Assert.Equal(0, Letters());
        // What a day has earned is taken on that day.
        harbour.Ahead += TimeSpan.FromDays(2);
        Assert.Equal(refused, harbour["mira"].Call("loft_chest", [0, 0]).Int(0));
        Info("mira");
        Assert.Equal(2, Letters());
        // Corvin has left his chest there.
        Info("corvin");
        static bool IsOverdue(JsonValue letter) => (letter.Int(2), letter.Int(3)) == (1, 5);
        Assert.Equal("[[1,1,3000]]", harbour["corvin"].Call("email_list")[1].Single(IsOverdue)[4].ToString());
        Assert.DoesNotContain(harbour["mira"].Call("email_list")[1], IsOverdue);
    }

    [Fact]
    public void WhoeverIsAwayAtNineIsPaidForThePlaceThatWasHisThen()
    {
        using var harbour = Harbour.Grown(60, "mira", "corvin");
        foreach (var great in new[] { 0, 1 })
        {
            var (mira, corvin) = (harbour.Ids["mira"], harbour["corvin"]);
            harbour["mira"].Call("loft_info", [great]);
            harbour.Look(server =>
            {
                var ladder = server.Store["lofts/" + (great == 1 ? "all" : "101")];
                foreach (var place in ladder.Pairs.Select(held => held.Key).ToArray()) ladder.Remove(place);
                (ladder["10"], ladder["11"]) = (mira, harbour.Ids["corvin"]);
                return 0;
            });
            harbour.Ahead += TimeSpan.FromDays(2);
            corvin.Call("loft_others", [great]);
            var token = corvin.Call("loft_fight", [great, 10, mira])[1].Text(0);
            harbour.Ahead += TimeSpan.FromSeconds(30);
            Assert.Equal(10, corvin.Call("loft_end", [great, 10, token, 1])[1].Int(0));
            // She comes back a day later.
            harbour.Ahead += TimeSpan.FromDays(1);
            harbour.Come("mira");
            int Glints(int place) => LoftRules.Glints(LoftRules.Band(place), great == 1);
            Assert.Equal([Glints(10), Glints(10), Glints(11)], harbour["mira"].Call("email_list")[1]
                .Where(letter => letter.Int(2) == 2 + great).Select(letter => letter[4][0].Int(2)).TakeLast(3));
        }
    }

    [Fact]
    public void ACaptainDefendsHisPlaceAndHisFreightWithHisShips()
    {
        const int kettle = 6001;
        using var harbour = Harbour.Grown(45, "mira", "corvin");
        var (mira, corvin) = (harbour["mira"], harbour.Ids["corvin"]);
        var ships = harbour.Look(server =>
        {
            var ladder = server.Store["lofts/101"];
            foreach (var place in ladder.Pairs.Select(held => held.Key).ToArray()) ladder.Remove(place);
            (ladder["999"], ladder["1000"]) = (corvin, harbour.Ids["mira"]);
            return Server.Ships.InFight(server.Store[$"players/{corvin}"]).ToString();
        });
        mira.Call("loft_others", [0]);
        var inLoft = Reading.Record<LoftBegun>(mira.Call("loft_fight", [0, 999, corvin])[1]);
        harbour["corvin"].Call("freight_sailing", [1, 1, kettle]);
        var atSea = Reading.Record<FreightShipDetails>(mira.Call("freight_get_target_ship_details", [101, corvin, kettle])[1]);
        Assert.Equal((corvin, ships, ships), (inLoft.Rival.Player, inLoft.Ships.ToString(), atSea.Crew[1].ToString()));
    }

    [Fact]
    public void WhoeverCameMeanwhileIsReadOfAndCanBeMetAgain()
    {
        using var harbour = Harbour.Grown(30, "mira");
        var mira = harbour["mira"];
        int Climb()
        {
            var rival = mira.Call("loft_info", [0])[1][6][0];
            var token = mira.Call("loft_fight", [0, rival.Int(0), rival.Long(1)])[1].Text(0);
            harbour.Ahead += TimeSpan.FromSeconds(30);
            return mira.Call("loft_end", [0, rival.Int(0), token, 1])[1].Int(0);
        }
        var place = Climb();
        // Somebody from below is stronger.
        harbour.Look(server => { server.Sessions.Single().Record["might"] = 0; return 0; });
        harbour.Ahead += TimeSpan.FromHours(7);
        var state = mira.Call("loft_info", [0])[1];
        Assert.Equal((true, 1), (state.Int(0) > place, state.Int(8)));
        var visit = mira.Call("loft_log", [0])[1][0];
        // Where fights are worked out beside the calls, she has read of her old place by then.
        Assert.Contains($"loft_moved [0,{state.Int(0)},[]]", mira.Pushes);
        Assert.Equal((0, 1, place, state.Int(0), 0),
            (visit.Int(1), visit.Int(2), visit.Int(3), visit.Int(4), mira.Call("loft_info", [0])[1].Int(8)));

        // He stands where he was going, under the same name, and once he is beaten nothing is left to get even for.
        var even = mira.Call("loft_fight", [0, 0, visit.Long(8)])[1];
        Assert.Equal((place, visit.Text(5)), (even[3].Int(0), even[3].Text(3)));
        harbour.Ahead += TimeSpan.FromSeconds(30);
        Assert.Equal(place, mira.Call("loft_end", [0, place, even.Text(0), 1])[1].Int(0));
        Assert.Equal(moved, mira.Call("loft_fight", [0, 0, visit.Long(8)]).Int(0));

        // Who has come since yesterday is only worked out when she looks, and may find her where she climbed this morning.
        harbour.Ahead += TimeSpan.FromHours(13);
        var above = mira.Call("loft_others", [0])[1][6][0];
        var climb = mira.Call("loft_fight", [0, above.Int(0), above.Long(1)])[1].Text(0);
        harbour.Ahead += TimeSpan.FromSeconds(30);
        mira.Call("loft_end", [0, above.Int(0), climb, 1]);
        Assert.Equal(2, mira.Call("loft_info", [0])[1].Int(8));
        var times = mira.Call("loft_log", [0])[1].Select(note => note.Long(0)).ToArray();
        Assert.Equal(times.OrderDescending(), times);
    }

    [Fact]
    public void WhoeverAsksForOtherCaptainsSeesOthersAlsoFarUp()
    {
        using var harbour = Harbour.Grown(65, "mira");
        var asked = Enumerable.Range(0, 20).Select(_ => harbour["mira"].Call("loft_others", [0])[1]).ToArray();
        Assert.InRange(asked[0].Int(0), 5, 50);
        Assert.All(asked, state => Assert.Equal(4, state[6].Where(rung => rung.Int(0) < asked[0].Int(0)).Distinct().Count()));
        Assert.True(asked.Select(state => string.Join(' ', state[6].Select(rung => rung.Int(0)))).Distinct().Count() > 3);
    }

    [Fact]
    public void WhoeverHasTakenAPlaceMeanwhileKeepsIt()
    {
        using var harbour = Harbour.Grown(30, "mira", "corvin");
        var rival = harbour["mira"].Call("loft_info", [0])[1][6][0];
        var token = harbour["mira"].Call("loft_fight", [0, rival.Int(0), rival.Long(1)])[1].Text(0);
        harbour.Look(server =>
        {
            server.Store["lofts/" + server.Sessions.First().Harbour][$"{rival.Int(0)}"] = harbour.Ids["corvin"];
            return 0;
        });
        harbour.Ahead += TimeSpan.FromSeconds(30);
        Assert.Equal(1000, harbour["mira"].Call("loft_end", [0, rival.Int(0), token, 1])[1].Int(0));
        Assert.Equal(rival.Int(0), harbour["corvin"].Call("loft_info", [0])[1].Int(0));

        // Nobody falls to the place of somebody whom he has beaten.
        harbour["mira"].Call("loft_others", [0]);
        token = harbour["mira"].Call("loft_fight", [0, rival.Int(0), harbour.Ids["corvin"]])[1].Text(0);
        harbour.Look(server =>
        {
            var ladder = server.Store["lofts/" + server.Sessions.First().Harbour];
            ladder.Remove("1000");
            return ladder["1"] = harbour.Ids["mira"];
        });
        harbour.Ahead += TimeSpan.FromSeconds(30);
        Assert.Equal(1, harbour["mira"].Call("loft_end", [0, rival.Int(0), token, 1])[1].Int(0));
    }

    [Theory, InlineData(false, 910, 910, 5), InlineData(true, 910, 910, 5), InlineData(false, 912, 911, 4)]
    public void OfTwoWhoBeatTheSameCaptainTheSecondHasHisTryBackUnlessHeClimbs(bool real, int from, int to, int tries)
    {
        using var harbour = Harbour.Grown(30, "mira", "corvin", "tib");
        var rival = real ? harbour.Ids["tib"] : -900;
        harbour.Look(server =>
        {
            var ladder = server.Store["lofts/101"];
            foreach (var place in ladder.Pairs.Select(held => held.Key).ToArray()) ladder.Remove(place);
            (ladder[$"{from}"], ladder["911"], ladder["900"]) = (harbour.Ids["mira"], harbour.Ids["corvin"], rival);
            return 0;
        });
        var tokens = new Dictionary<string, string>();
        foreach (var who in (string[])["corvin", "mira"])
        {
            harbour[who].Call("loft_info", [0]);
            harbour.Look(server => server.Store[$"players/{harbour.Ids[who]}"]["loft"]["shown"] = JsonValue.List(900, 901, 902, 903));
            tokens[who] = harbour[who].Call("loft_fight", [0, 900, rival])[1].Text(0);
        }
        harbour.Ahead += TimeSpan.FromSeconds(30);
        (int, int) End(string who) => (harbour[who].Call("loft_end", [0, 900, tokens[who], 1])[1].Int(0),
            harbour[who].Call("loft_info", [0])[1].Int(2));
        // What stands below her is no gain.
        Assert.Equal(((900, 4), (to, tries)), (End("corvin"), End("mira")));
        // Nor can he get even with her, who has taken nothing from him.
        if (real) Assert.Equal([0, harbour.Ids["corvin"]], harbour["tib"].Call("loft_log", [0])[1].Select(note => note.Long(8)));
    }

    [Fact]
    public void WhoeverIsOvertakenMeetsThoseAboveHisNewPlace()
    {
        using var harbour = Harbour.Grown(30, "mira", "corvin");
        var (mira, corvin) = (harbour.Ids["mira"], harbour.Ids["corvin"]);
        harbour.Look(server => (server.Store["lofts/101"]["10"], server.Store["lofts/101"]["200"]) = (corvin, mira));
        foreach (var who in (string[])["mira", "corvin"]) harbour[who].Call("loft_others", [0]);
        harbour.Look(server => server.Store[$"players/{mira}"]["loft"]["shown"] = JsonValue.List(10, 11, 12, 13));
        var token = harbour["mira"].Call("loft_fight", [0, 10, corvin])[1].Text(0);
        harbour.Ahead += TimeSpan.FromSeconds(30);
        Assert.Equal(10, harbour["mira"].Call("loft_end", [0, 10, token, 1])[1].Int(0));
        Assert.All(harbour["corvin"].Call("loft_info", [0])[1][6], rung => Assert.InRange(rung.Int(0), 100, 199));
    }

    [Fact]
    public void WhoeverFindsTheLadderFullHangsBelowAndClimbsAllTheSame()
    {
        using var harbour = Harbour.Grown(30, "mira", "corvin");
        harbour.Look(server =>
        {
            var ladder = server.Store["lofts/" + server.Sessions.First().Harbour];
            for (var place = 1; place <= 1000; place++) ladder[$"{place}"] = harbour.Ids["corvin"];
            return 0;
        });
        var mira = harbour["mira"];
        var state = mira.Call("loft_info", [0])[1];
        Assert.Equal((1001, 1001, refused), (state.Int(0), state.Int(1), mira.Call("loft_band", [0, 9]).Int(0)));
        harbour["corvin"].Call("loft_info", [0]);
        harbour.Ahead += TimeSpan.FromDays(1);
        Assert.Equal(1001, mira.Call("loft_info", [0])[1].Int(0));
        Assert.Equal(1, mira.Call("email_list")[1].Count(letter => letter.Int(2) == 2));
        // The first has the first prize.
        harbour["corvin"].Call("loft_info", [0]);
        Assert.Equal(LoftRules.Glints(band: 0, great: false),
            harbour["corvin"].Call("email_list")[1].Single(letter => letter.Int(2) == 2)[4][0].Int(2));
    }
}
