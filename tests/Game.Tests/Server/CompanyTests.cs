using Velmora.Engine;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public sealed class CompanyTests
{
    [Fact]
    public void ACaptainWhoCannotBeReadKeepsNobodyElseFromPlaying()
    {
        using var harbour = Harbour.Grown(60, "mira", "corvin");
        var corvin = $"players/{harbour.Ids["corvin"]}";
        harbour.Look(server =>
        {
            (server.Store["lofts/101"]["1"], server.Store["lofts/101"]["2"]) = (harbour.Ids["corvin"], harbour.Ids["mira"]);
            Freight.Score(server.Sessions.First(session => session.Player == harbour.Ids["mira"]), 400);
            return 0;
        });
        File.Delete(harbour.FileOf(corvin) + ".before");
        harbour.Damage(corvin);
        // On Monday her place is worth something, and others stand around it.
        harbour.Ahead += TimeSpan.FromDays(7);
        harbour.Come("mira");
        Assert.Equal(harbour.Ids["mira"], harbour["mira"].Record.Long("id", 0));
        foreach (var (method, args) in new (string, JsonValue)[]
        {
            ("loft_others", [0]), ("loft_ladder", [0, 1, 20]), ("snatch_match_oppo", []), ("rank_of_char_might_history", [1, 20]),
            ("global_gold_scene_get_rank_data", [9]), ("freight_get_rank_list", [0, 20]), ("freight_sea_info", []), ("quay_company", [5]),
        }) Assert.Equal((method, 0), (method, harbour["mira"].Call(method, args).Int(0)));
    }

    [Fact]
    public void TwoHundredCaptainsAndSixteenGuildsKeepARealOneCompany()
    {
        using var harbour = Harbour.Grown(30, "mira");
        var captains = harbour.Look(server => MadeUp.In(server, 101).Select(player => People.Role(server, player)["record"]).ToArray());
        Assert.Equal((199, 199), (captains.Length, captains.DistinctBy(record => record.Text("nick_name")).Count()));
        Assert.Equal((22, 38), (captains.Min(record => record.Int("level")), captains.Max(record => record.Int("level"))));
        var guilds = harbour.Look(server => MadeUp.GuildsOf(server, 101).ToArray());
        Assert.Equal((16, 16, 199),
            (guilds.Length, guilds.DistinctBy(guild => guild.Name).Count(), guilds.Sum(guild => guild.Members.Length)));

        // Nobody takes the name of one of them.
        Assert.Equal((14, 14, 0), (Named(captains[0].Text("nick_name")), Named(captains[^1].Text("nick_name").ToUpperInvariant()),
            Named("Mira")));
        // Whoever bore it before they came keeps it, and one of them is called otherwise.
        var old = captains[0].Text("nick_name");
        var names = harbour.Look(server =>
        {
            server.Store["names/101"][old.ToLowerInvariant()] = 1;
            return MadeUp.In(server, 101).Select(player => People.Role(server, player)["record"].Text("nick_name")).ToArray();
        });
        Assert.Equal((false, 199), (names.Contains(old), names.Distinct().Count()));
        int Named(string name) => harbour["mira"].Call("create_nickname", [name]).Int(0);

        // Others see them as they see each other, and always in the same way.
        var seen = harbour["mira"].Call("get_target_team_info", captains[5].Long("id"));
        Assert.Equal((0, 5, 6), (seen.Int(0), seen[1][0].Count, seen[1][0][0][2].Count));
        Assert.Equal(seen.ToString(), harbour["mira"].Call("get_target_team_info", captains[5].Long("id")).ToString());
        Assert.Contains(harbour["mira"].Call("get_digest_of_some_user", captains[5].Long("id"))[1].Text(8),
            guilds.Select(guild => guild.Name));
        Assert.Equal(21, harbour["mira"].Call("get_digest_of_some_user", captains[^1].Long("id") + 2).Int(0));
    }

    [Fact]
    public void HundredsOfGuestsLeaveOthersTheirCompany()
    {
        using var harbour = Harbour.Grown(40, "mira");
        var mira = harbour["mira"];
        Assert.Equal(16, mira.Call("alliance_list", [1])[1][0].Count);
        harbour.Look(server =>
        {
            for (var guest = 0; guest < 300; guest++) Roles.Create(server.Sessions.Single(), "guest", 101);
            return 0;
        });
        harbour.Ahead += TimeSpan.FromDays(1);
        Assert.Equal(5, mira.Call("snatch_match_oppo")[1].Single().Count);
        Assert.Equal((0, 0), (mira.Call("alliance_req", [1010003]).Int(0), mira.Call("alliance_info").Int(0)));
    }

    [Fact]
    public void FewCaptainsChangeTheirLevelWhenSomebodyNewComes()
    {
        using var harbour = Harbour.Grown(60, "mira", "corvin", "berta", "ottie");
        var levels = harbour.Look(server =>
        {
            foreach (var (place, id) in harbour.Ids.Values.Index()) server.Store[$"players/{id}"]["record"]["level"] = 60 - place * 15;
            return Enumerable.Range(0, 2).Select(come =>
            {
                server.Store["counts"]["players of 101"] = harbour.Ids.Count + come;
                return MadeUp.In(server, 101).Select(player => MadeUp.Level(server, player)).ToArray();
            }).ToArray();
        });
        Assert.InRange(levels[0].Zip(levels[1]).Count(level => level.First != level.Second), 40, 50);
    }

    [Fact]
    public void WhoeverHasGivenUpLeavesHisCompanyToThoseWhoPlay()
    {
        using var harbour = Harbour.Grown(5, "mira", "corvin", "berta", "ottie", "tib");
        harbour.Edit(role => role["record"]["level"] = 60, "mira");
        harbour.Look(server => { MadeUp.Meet(server, 10190001, harbour.Ids["tib"]); return 0; });
        int Grown() => harbour.Look(server => MadeUp.In(server, 101).Count(player => MadeUp.Level(server, player) > 50));
        Assert.Equal(0, Grown());
        foreach (var name in harbour.Ids.Keys.Except(["mira"])) harbour.Leave(name);
        harbour.Ahead = TimeSpan.FromDays(31);
        // They take over from one after the other, so that all who play have some company.
        for (var gone = 1; gone <= 4; gone++)
        {
            harbour.Come("mira");
            Assert.InRange(Grown(), gone * 45, gone * 50);
        }
        // Whoever meets them now keeps them when he comes back. So does he when it was only the clock.
        harbour.Look(server => { MadeUp.Meet(server, 10190001, harbour.Ids["mira"]); return 0; });
        harbour.Ahead = default;
        foreach (var name in harbour.Ids.Keys.Except(["mira"])) harbour.Come(name);
        Assert.Equal(1, Grown());
    }

    /// <summary>Whoever came often had all of it for good, and younger captains met only ships that they couldn't rob.</summary>
    [Theory, InlineData("mira corvin"), InlineData("mira wren", "corvin")]
    public void WhoeverComesOftenSharesTheCompanyThatHeHasTakenOver(params string[] months)
    {
        using var harbour = Harbour.Grown(5, "vic", "mira", "wren", "corvin", "berta", "ottie", "tib");
        foreach (var grown in new[] { "mira", "wren", "corvin", "berta" }) harbour.Edit(role => role["record"]["level"] = 60, grown);
        foreach (var name in harbour.Ids.Keys) harbour.Leave(name);
        foreach (var names in months)
        {
            harbour.Ahead += TimeSpan.FromDays(31);
            foreach (var name in names.Split(' ')) harbour.Come(name);
            foreach (var name in names.Split(' ')) harbour.Leave(name);
        }
        int Young() => harbour.Look(server => MadeUp.In(server, 101).Count(player => MadeUp.Level(server, player) < 30));
        Assert.Equal(0, Young());
        harbour.Come("vic");
        harbour.Come("mira");
        Assert.InRange(Young(), 45, 50);
    }

    /// <summary>Friends of level 60 would be newcomers, too.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void ANewcomerDoesNotTakeOverTheCompanyOfAGrownCaptain(bool damaged)
    {
        using var harbour = Harbour.Grown(5, "mira", "tib", "berta");
        foreach (var grown in new[] { "mira", "berta" }) harbour.Edit(role => role["record"]["level"] = 60, grown);
        int Grown() => harbour.Look(server => MadeUp.In(server, 101).Count(player => MadeUp.Level(server, player) > 50));
        var before = Grown();
        foreach (var name in harbour.Ids.Keys) harbour.Leave(name);
        var mira = $"players/{harbour.Ids["mira"]}";
        File.Delete(harbour.FileOf(mira) + ".before");
        if (damaged) harbour.Damage(mira); else harbour.Ahead = TimeSpan.FromDays(31);
        harbour.Come("tib");
        Assert.Equal((before, true), (Grown(), before > 0));
    }

    /// <summary>Whoever was first in the Great Freight was paid for place 400: half of the others had grown up since.</summary>
    [Fact]
    public void WhatAWeekWasWorthIsSettledInTheCompanyOfThen()
    {
        using var harbour = Harbour.Grown(5, "mira", "corvin", "berta", "ottie", "tib");
        harbour.Edit(role => role["record"]["level"] = 60, "mira");
        harbour.Look(server =>
        {
            Freight.Score(server.Sessions.Single(one => one.Player == harbour.Ids["mira"]), 300);
            return 0;
        });
        foreach (var name in harbour.Ids.Keys) harbour.Leave(name);
        harbour.Ahead = TimeSpan.FromDays(31);
        harbour.Come("mira");
        Assert.Contains(harbour["mira"].Call("email_list")[1], letter => $"{letter[4]}" == "[[1,2,300],[1,29,1500]]");
    }

    [Fact]
    public void TheirCrewsAreWhatARealCaptainCouldHave()
    {
        const int guard = 1, healer = 2;
        using var harbour = Harbour.Grown(30, "mira");
        var crews = harbour.Look(server => MadeUp.In(server, 101).Select(player => People.Role(server, player)["heroes"].Select(hero =>
            server.Design.Tables.GetRoleTable(hero.Int(0)) is var born ? (Type: born!.CharacterType, Born: born.Star,
                Stars: hero.Int(Server.Crew.Star)) : default).ToArray()).ToArray());
        Assert.All(crews, crew =>
        {
            Assert.Contains(crew, hero => hero.Type == guard);
            Assert.Contains(crew, hero => hero.Type == healer);
            // Nobody has fewer stars than he was born with.
            Assert.All(crew, hero => Assert.InRange(hero.Stars, hero.Born, int.MaxValue));
        });
    }

    [Fact]
    public void TheListOfTheStrongestKeepsUpWithHer()
    {
        const int power = 5;
        using var harbour = Harbour.Grown(30, "mira");
        long All() => harbour["mira"].Call("rank_of_char_might_history", [1, 20])[1][0].Sum(captain => captain.Long(power));
        var before = All();
        harbour.Look(server => server.Store[$"players/{harbour.Ids["mira"]}"]["record"]["level"] = 60);
        Assert.InRange(All(), before + 1, long.MaxValue);
    }

    [Fact]
    public void AListKeepsTheBestOfTenThousandAndEachCaptainOnce()
    {
        using var store = new Store();
        var (power, times) = (new Ranking(store, "power"), new Ranking(store, "times", most: 3, least: true));
        for (var player = 1; player <= 10_000; player++)
        {
            power.Enter(player % 2 == 0 ? 1 : player, player * 7 % 9973);
            times.Enter(player, player % 100);
        }
        Assert.Equal((100, 9972, 1), (power.With([]).Length, power.With([])[0].Score, power.With([]).Count(entry => entry.Player == 1)));
        // Whoever came first to a time stands in front.
        Assert.Equal([(100, 0L), (200, 0), (300, 0)], times.With([(7, 0), (8, 1)]));
    }

    /// <summary>A list of heroes tells the power that their captain reads, as long as it can be.</summary>
    [Fact]
    public void HeroesAreListedWithTheirPower()
    {
        using var harbour = Harbour.Grown(60, "mira");
        var mira = harbour["mira"];
        int Best() => mira.Call("rank_of_char_team_fellow", [1, 20])[1][1].Int(2);
        var usual = Best();
        const int hero = 9001;
        Assert.Equal(0, mira.Call("fellow_might_update", [JsonValue.List(hero, usual + 500), JsonValue.List(1, 9)]).Int(0));
        Assert.Equal(usual + 500, Best());
        mira.Call("fellow_might_update", [JsonValue.List(hero, int.MaxValue)]);
        Assert.InRange(Best(), usual, usual * 3);
        // She isn't one of the strongest captains.
        mira.Call("fellow_might_update", [JsonValue.List(hero, usual * 2)]);
        Assert.Equal([1, 0, usual * 2], mira.Call("rank_of_char_team_fellow", [1, 20])[1][1].Select(number => number.Int()));
    }
}
