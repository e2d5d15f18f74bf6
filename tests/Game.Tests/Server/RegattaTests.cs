using Velmora.Engine;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public sealed class RegattaTests
{
    const int thursday = 4;

    static int Code(JsonValue answer) => answer.Kind == JsonKind.List ? answer.Int(0) : answer.Int();

    /// <summary>Sets the clock to an evening of next week's Regatta.</summary>
    static void Go(Harbour harbour, int evening, string time) =>
        harbour.Date = Noon.Date.Date.AddDays(thursday - (int)Noon.Date.DayOfWeek + 7 + evening)
            + TimeSpan.Parse(time, System.Globalization.CultureInfo.InvariantCulture);

    [Fact]
    public void FourEveningsFromTheBetsToThePrizes()
    {
        using var harbour = Harbour.Grown(60, "wren", "ottie", "tib");
        var (wren, ottie) = (harbour["wren"], harbour["ottie"]);
        JsonValue[] Bracket() => [.. wren.Call("alliance_war_match_info")[1].Skip(1)];
        int Wins(long guild) => Bracket().FirstOrDefault(slot => slot.Count > 0 && slot.Long(0) == guild)?.Int(4) ?? 0;

        // Two captains in two guilds that meet on the first evening. There are sixteen guilds before anybody founds one.
        Go(harbour, 0, "12:00");
        var bracket = Bracket();
        Assert.Equal((16, 16), (bracket.Length, bracket.Count(slot => slot.Count > 5)));
        var race = Enumerable.Range(0, 8).First(race => bracket[race * 2].Count > 0 && bracket[race * 2 + 1].Count > 0);
        var (one, other) = (bracket[race * 2].Long(0), bracket[race * 2 + 1].Long(0));
        Assert.Equal((0, 0), (Code(wren.Call("alliance_req", one)), Code(ottie.Call("alliance_req", other))));

        // Bets: one for each race, before it begins, with what one has.
        long Gulls(string who) => harbour.Look(server => server.Store[$"players/{harbour.Ids[who]}"]["record"].Long("golds"));
        var purse = Gulls("tib");
        foreach (var (guild, code) in new[] { (one, 0), (other, 267), (one, 267), (7L, 266) })
            Assert.Equal((guild, code), (guild, Code(harbour["tib"].Call("alliance_war_guess", [guild]))));
        Assert.Equal((purse - 10_000, true), (Gulls("tib"),
            harbour["tib"].Call("alliance_war_match_info")[1].Skip(1).First(slot => slot.Count > 0 && slot.Long(0) == one)[5].Bool()));

        // Nobody is on the water before 19:40, and nobody new after the start.
        JsonValue Enter(string who, long guild) => harbour[who].Call("alliance_war_enter_scene", [guild, [0, 0], 6001]);
        Assert.Equal((268, 185), (Code(Enter("wren", one)), Code(Enter("tib", one))));
        Go(harbour, 0, "19:45");
        Assert.Equal((0, 0, 515), (Code(Enter("wren", one)), Code(Enter("ottie", other)), Code(Enter("wren", one))));
        // Whoever is among the boats is told so with the bracket, for he may come back.
        Assert.Equal([one], Bracket().Where(slot => slot.Count > 8 && slot[8].Bool()).Select(slot => slot.Long(0)));
        Assert.Equal(22, Code(wren.Call("alliance_war_fight_end", [one, harbour.Ids["ottie"], 1, JsonValue.List()])));
        Assert.Equal(269, Code(wren.Call("alliance_war_fight", [one, harbour.Ids["ottie"]])));
        Go(harbour, 0, "20:00:05");
        Assert.Equal(265, Code(harbour["tib"].Call("alliance_war_guess",
            [Bracket().First(slot => slot.Count > 0 && slot.Long(0) != one && slot.Long(0) != other && slot.Int(4) == 0).Long(0)])));

        // The server ends in the middle of the race and goes on with it.
        harbour.Edit(_ => { });
        (wren, ottie) = (harbour["wren"], harbour["ottie"]);
        Assert.Equal((515, 515), (Code(Enter("wren", one)), Code(Enter("ottie", other))));
        var fight = wren.Call("alliance_war_fight", [one, harbour.Ids["ottie"]]);
        Assert.Equal((0, 5), (Code(fight), fight[1][0].Count));
        Assert.Equal((269, 0, 22), (Code(ottie.Call("alliance_war_fight", [other, harbour.Ids["wren"]])),
            Code(wren.Call("alliance_war_fight_end", [one, harbour.Ids["ottie"], 1, JsonValue.List()])),
            Code(wren.Call("alliance_war_fight_end", [one, harbour.Ids["ottie"], 1, JsonValue.List()]))));
        ottie.Call("alliance_war_match_info");
        Assert.Contains(ottie.Pushes,
            push => push.StartsWith($"sync_multicast [16,[{harbour.Ids["wren"]},{harbour.Ids["ottie"]},1,30,", StringComparison.Ordinal));

        // Whoever closes the game in a fight doesn't wait for its end when he comes back.
        var boats = harbour.Look(server => Guilds.Find(server, other)!.Extras.ToArray());
        // Nobody sinks one after the other in a moment.
        Assert.All(boats, boat => Assert.Equal(269, Code(wren.Call("alliance_war_fight", [one, boat]))));
        harbour.Ahead += TimeSpan.FromSeconds(5);
        Assert.Contains(boats, boat => Code(wren.Call("alliance_war_fight", [one, boat])) == 0);
        Enter("wren", one);
        wren.Call("alliance_war_match_info");
        Assert.Contains(wren.Pushes, push => push.StartsWith($"sync_multicast [10,[{harbour.Ids["wren"]},1,", StringComparison.Ordinal));

        // Half past eight. Precisely. Whoever has sunk a boat goes home with more honour.
        int Honour() => harbour.Look(server => Guilds.Life(server.Store[$"players/{harbour.Ids["wren"]}"]).Int("honour"));
        var honour = Honour();
        Go(harbour, 0, "20:30:01");
        Assert.Equal(1, Wins(one) + Wins(other));
        Assert.Equal(honour + 30, Honour());
        Assert.Equal(8, Bracket().Count(slot => slot.Count > 0 && slot.Int(4) == 1));
        Assert.Equal(Wins(one), harbour["tib"].Call("email_list")[1].Count(mail => mail.Int(2) == 6));

        // The others sail without an audience. On Sunday everybody who was there has a letter.
        Go(harbour, 3, "20:30:01");
        Assert.Equal([1, 1, 2, 4, 8],
            new[] { 4, 3, 2, 1, 0 }.Select(wins => Bracket().Count(slot => slot.Count > 0 && slot.Int(4) == wins)));
        Assert.Single(wren.Call("email_list")[1], mail => mail.Int(2) == 4 && mail[4].Count == 2);
        // The harbour has heard of the first evening and of the last: who was there, how his
        // own guild has sailed. What was on between them is no news any more.
        var told = wren.Pushes.Where(push => push.StartsWith("sync_broadcast [[8,", StringComparison.Ordinal))
            .Select(push => JsonText.Read(push["sync_broadcast ".Length..])[0][1]).ToArray();
        Assert.Equal(2, told.Length);
        Assert.All(told, news => Assert.Equal((1, 1), (news[1].Count, news[2].Count)));
        Assert.Contains(Bracket().First(slot => slot.Count > 0 && slot.Long(0) == one).Text(1),
            new[] { told[0][1].Text(0), told[0][2].Text(0) });
        Assert.NotEqual("", wren.Call("alliance_war_base_info", [one])[1].Text(0));
        Assert.Equal(266, Code(harbour["tib"].Call("alliance_war_guess", [one])));

        // A Regatta whose file is lost is sailed again, but has been paid.
        File.Delete(harbour.FileOf("regatta/101") + ".before");
        harbour.Damage("regatta/101");
        Assert.Equal(0, Code(harbour["wren"].Call("alliance_war_match_info")));
        Assert.Single(harbour["wren"].Call("email_list")[1], mail => mail.Int(2) == 4 && mail[4].Count == 2);
    }

    [Fact]
    public void WhoeverGoesToTheBoatsInTheLastSecondSails()
    {
        using var harbour = Harbour.Grown(60, "wren", "tib");
        ServerTime.Stopped = DateTime.UtcNow;
        try
        {
            Go(harbour, 0, "12:00");
            var guild = harbour["wren"].Call("alliance_war_match_info")[1].Skip(1).Chunk(2)
                .First(race => race.All(slot => slot.Count > 0))[0].Long(0);
            int Enter(string who)
            {
                Assert.Equal(0, Code(harbour[who].Call("alliance_req", guild)));
                return Code(harbour[who].Call("alliance_war_enter_scene", [guild, [0, 0], 6001]));
            }
            // By his own clock it hasn't begun.
            Go(harbour, 0, "20:00:01");
            Assert.Equal(0, Enter("wren"));
            Go(harbour, 0, "20:00:02");
            Assert.Equal(265, Enter("tib"));
        }
        finally { ServerTime.Stopped = null; }
    }

    /// <summary>His boat was gone from its fight, and that stopped all races of the harbour, for good.</summary>
    [Fact]
    public void WhoeverChangesSidesInTheLastSecondAndIsAttackedMeanwhileGivesThatFightUp()
    {
        using var harbour = Harbour.Grown(60, "wren", "ottie");
        var (wren, ottie, first, second) = (harbour["wren"], harbour["ottie"], harbour.Ids["wren"], harbour.Ids["ottie"]);
        ServerTime.Stopped = DateTime.UtcNow;
        try
        {
            var sides = SailAgainstEachOther(harbour);
            Go(harbour, 0, "20:00:01");
            harbour.Look(server => { Guilds.Find(server, sides[0])!.Rise(first, waits: false); return 0; });
            var third = wren.Call("alliance_war_match_info")[1][3].Long(0);
            Assert.Equal((0, 0, 0), (Code(wren.Call("alliance_req", third)), Code(ottie.Call("alliance_war_fight", [sides[1], first])),
                Code(wren.Call("alliance_war_enter_scene", [third, [0, 0], 6001]))));
            // Ottie watches it to its end.
            Go(harbour, 0, "20:00:09");
            Assert.Equal((0, 0), (Code(ottie.Call("alliance_war_transmit_fight_msg")),
                Code(ottie.Call("alliance_war_fight_end", [sides[1], first, 1, JsonValue.List()]))));
            Assert.Equal((Course.Free, 30), Water(harbour, course => (course[second]!.Int("state"), course[second]!.Int("honour"))));
            Assert.DoesNotContain(wren.Pushes, push => push.StartsWith("sync_multicast [12,", StringComparison.Ordinal));
        }
        finally { ServerTime.Stopped = null; }
    }

    [Fact]
    public void BoatsStayWithThoseWithWhomTheyCame()
    {
        using var harbour = Harbour.Grown(60, "wren", "ottie");
        var (wren, ottie) = (harbour["wren"], harbour["ottie"]);
        Go(harbour, 0, "12:00");
        long[] sides = [.. wren.Call("alliance_war_match_info")[1].Skip(1).Take(2).Select(slot => slot.Long(0))];
        var (one, other) = (sides[0], sides[1]);
        int Enter(Sailor sailor, long guild) => Code(sailor.Call("alliance_war_enter_scene", [guild, [0, 0], 6001]));
        int State(string who) => harbour.Look(server =>
            server.Store["regatta/101"]["courses"].Single()["boats"][$"{harbour.Ids[who]}"].Int("state"));
        void ChangeTable(Sailor sailor, string who, long guild)
        {
            Assert.Equal(0, Code(sailor.Call("alliance_leave")));
            harbour.Look(server => Guilds.Life(server.Store[$"players/{harbour.Ids[who]}"])["left"] = 0);
            Assert.Equal(0, Code(sailor.Call("alliance_req", guild)));
        }

        // Before the start one may still change sides.
        Assert.Equal((0, 0), (Code(wren.Call("alliance_req", other)), Code(ottie.Call("alliance_req", other))));
        Go(harbour, 0, "19:45");
        Assert.Equal((0, 0), (Enter(wren, other), Enter(ottie, other)));
        ChangeTable(wren, "wren", one);
        Assert.Equal(0, Enter(wren, one));

        // Whoever loses his chair in a duel fights it out, and doesn't come back with the others.
        Go(harbour, 0, "20:00:05");
        wren.Call("alliance_war_match_info");
        Assert.Equal(0, Code(wren.Call("alliance_war_fight", [one, harbour.Ids["ottie"]])));
        ChangeTable(wren, "wren", other);
        Assert.Equal(0, Code(wren.Call("alliance_war_fight_end", [one, harbour.Ids["ottie"], 1, JsonValue.List()])));
        Assert.Equal((0, 1), (State("wren"), State("ottie")));
        Assert.Equal(265, Enter(wren, other));

        // A boat that is mended waits at home for its captain.
        Assert.Equal(0, Code(ottie.Call("alliance_war_quit")));
        Go(harbour, 0, "20:03");
        ottie.Call("alliance_war_match_info");
        Assert.Equal(4, State("ottie"));
        Assert.Equal(515, Enter(ottie, other));
        harbour.Ahead += TimeSpan.FromSeconds(2);
        ottie.Call("alliance_war_match_info");
        Assert.Equal(8, State("ottie"));
        // The rules say so.
        Assert.Contains($"mended in {RegattaRules.Mends} seconds",
            harbour.Look(server => server.Design.Tables.GetHelpInfoTable(167)!.Content));
        // Who is spared needn't spare others.
        var rival = harbour.Look(server => server.Store["regatta/101"]["courses"].Single()["boats"].Pairs
            .First(boat => boat.Value.Long("guild") == one && boat.Value.Int("state") == 0).Key);
        Assert.Equal(0, Code(ottie.Call("alliance_war_fight", [other, long.Parse(rival)])));

        // Nobody sails on when his race is decided, however long the others of the evening last.
        int Move() => Code(ottie.Call("alliance_war_move", [other, [10, 0]]));
        Assert.Equal(0, Move());
        harbour.Look(server => server.Store["regatta/101"]["wins"][$"{one}"] = 1);
        Assert.Equal(266, Move());
    }

    /// <summary>Wren and Ottie sit in two guilds whose race has just begun.</summary>
    /// <param name="mate">Sits with Wren, and stays at home.</param>
    static long[] SailAgainstEachOther(Harbour harbour, string? mate = null)
    {
        var (wren, ottie) = (harbour["wren"], harbour["ottie"]);
        Go(harbour, 0, "12:00");
        long[] sides = [.. wren.Call("alliance_war_match_info")[1].Skip(1).Take(2).Select(slot => slot.Long(0))];
        Assert.Equal((0, 0), (Code(wren.Call("alliance_req", sides[0])), Code(ottie.Call("alliance_req", sides[1]))));
        if (mate is not null) Assert.Equal(0, Code(harbour[mate].Call("alliance_req", sides[0])));
        Go(harbour, 0, "19:45");
        foreach (var (sailor, side) in new[] { (wren, sides[0]), (ottie, sides[1]) })
            Assert.Equal(0, Code(sailor.Call("alliance_war_enter_scene", [side, [0, 0], 6001])));
        Go(harbour, 0, "20:00:05");
        return sides;
    }
    static T Water<T>(Harbour harbour, Func<Course, T> look) =>
        harbour.Look(server => look(new(Regatta.Of(server, 101), evening: 0, race: 0)));

    /// <summary>The server works a fight out while both captains watch it.</summary>
    [Fact]
    public void WhoeverIsBackBeforeTheWinnerIsKnownIsFreeAsSoonAsHeHasWon()
    {
        using var harbour = Harbour.Grown(60, "wren", "ottie");
        var (wren, ottie, first, second) = (harbour["wren"], harbour["ottie"], harbour.Ids["wren"], harbour.Ids["ottie"]);
        var sides = SailAgainstEachOther(harbour);
        (int, int) States() => Water(harbour, course => (course[first]!.Int("state"), course[second]!.Int("state")));
        var chance = wren.Call("alliance_war_fight", [sides[0], second])[1].Int(5);
        Assert.Equal(0, Code(ottie.Call("alliance_war_fight_end", [sides[1], first, 1, JsonValue.List()])));
        Assert.Equal((Course.Fighting, Course.Fighting), States());
        Water(harbour, course => { course.Decide(first, chance, won: false); return 0; });
        Assert.Equal((Course.Sunk, Course.Free), States());
    }

    [Fact]
    public void WhoeverIsAttackedDoesNotWaitForARivalWhoseLineIsCut()
    {
        using var harbour = Harbour.Grown(60, "wren", "ottie");
        var (wren, ottie) = (harbour["wren"], harbour["ottie"]);
        var sides = SailAgainstEachOther(harbour);
        Assert.Equal(0, Code(wren.Call("alliance_war_fight", [sides[0], harbour.Ids["ottie"]])));
        int Shown()
        {
            ottie.Call("alliance_war_match_info");
            ottie.Call("alliance_war_match_info");
            return ottie.Pushes.Count(push => push.StartsWith($"sync_multicast [12,[{harbour.Ids["wren"]},", StringComparison.Ordinal));
        }
        harbour.Ahead += TimeSpan.FromSeconds(5);
        Assert.Equal(1, Shown());
        // Her line is back.
        wren.Call("alliance_war_transmit_fight_msg");
        Assert.Equal(1, Shown());
    }

    [Fact]
    public void WhoeverHasSailedAndLosesHisChairBeforeSundayHasHisPrize()
    {
        using var harbour = Harbour.Grown(60, "wren", "ottie", "tib", "mae");
        var (wren, ottie) = (harbour["wren"], harbour["ottie"]);
        var sides = SailAgainstEachOther(harbour, "tib");
        Go(harbour, 1, "12:00");
        Assert.Equal(0, Code(wren.Call("alliance_leave")));
        // What the guild wins without her isn't hers.
        var rival = ottie.Call("alliance_war_match_info")[1].Last().Long(0);
        void Win(int wins) =>
            harbour.Look(server => server.Store["regatta/101"]["wins"] = new JsonValue { [$"{sides[0]}"] = wins, [$"{rival}"] = 3 });
        Win(3);
        Go(harbour, 3, "12:00");
        Assert.Equal(0, Code(harbour["mae"].Call("alliance_req", sides[0])));
        Go(harbour, 3, "19:45");
        Assert.Equal(0, Code(harbour["mae"].Call("alliance_war_enter_scene", [sides[0], [0, 0], 6001])));
        Win(4);
        Go(harbour, 3, "20:30:01");
        ottie.Call("alliance_war_match_info");
        // Tib has sat there all week, Mae since noon, whether she sails or not.
        foreach (var (name, prize) in new[] { ("wren", 4), ("ottie", 4), ("tib", 1), ("mae", 4) })
            Assert.Equal((name, prize),
                (name, Assert.Single(harbour[name].Call("email_list")[1], mail => mail.Int(2) == 4).Int(3)));
    }

    /// <summary>Wren sails on Saturday with the first guild, is sent away, and sails on Sunday, when that or the last one wins.</summary>
    [Theory]
    [InlineData(0, true, 0, 2)]
    [InlineData(0, true, 15, 1)]
    [InlineData(1, false, 15, 3)]
    public void WhoeverLosesHisChairAndSailsAgainKeepsWhatHeHasWon(int since, bool wins, int next, int prize)
    {
        using var harbour = Harbour.Grown(60, "wren");
        var wren = harbour["wren"];
        Go(harbour, 0, "12:00");
        long[] slots = [.. wren.Call("alliance_war_match_info")[1].Skip(1).Select(slot => slot.Long(0))];
        void Sail(int place, int evening, int winner)
        {
            Assert.Equal(0, Code(wren.Call("alliance_req", slots[place])));
            Go(harbour, evening, "19:45");
            wren.Call("alliance_war_match_info");
            int[] left = evening == 2 ? [0, 7, 15] : [wins ? 0 : 7, 15];
            harbour.Look(server =>
            {
                var all = server.Store["regatta/101"]["wins"] = JsonValue.Map();
                all[$"{slots[0]}"] = 2;
                foreach (var guild in left) all[$"{slots[guild]}"] = evening;
                return 0;
            });
            Assert.Equal(0, Code(wren.Call("alliance_war_enter_scene", [slots[place], [0, 0], 6001])));
            harbour.Look(server => server.Store["regatta/101"]["wins"][$"{slots[winner]}"] = evening + 1);
            Go(harbour, evening, "20:30:01");
            wren.Call("alliance_war_match_info");
        }
        Go(harbour, since, "12:00");
        Sail(0, 2, winner: wins ? 0 : 7);
        harbour.Look(server => { Guilds.Find(server, slots[0])!.Rise(harbour.Ids["wren"], waits: false); return 0; });
        Sail(next, 3, winner: 15);
        Assert.Equal(prize, Assert.Single(wren.Call("email_list")[1], mail => mail.Int(2) == 4).Int(3));
    }

    [Fact]
    public void WhoeverWatchesAFightForTooLongDoesNotEndTheNextOneWithIt()
    {
        using var harbour = Harbour.Grown(60, "wren", "ottie");
        var (wren, ottie, first, second) = (harbour["wren"], harbour["ottie"], harbour.Ids["wren"], harbour.Ids["ottie"]);
        var sides = SailAgainstEachOther(harbour);
        var boat = harbour.Look(server => Guilds.Find(server, sides[1])!.Extras
            .First(extra => Water(harbour, course => course.MayFight(first, extra))));
        Assert.Equal(0, Code(wren.Call("alliance_war_fight", [sides[0], boat])));
        // Wren pauses it. Four minutes later she is out of it, and when her boat is mended somebody attacks her.
        foreach (var time in new[] { "20:04:10", "20:05:45", "20:06:05" })
        {
            Go(harbour, 0, time);
            wren.Call("alliance_war_match_info");
        }
        Assert.Equal(0, Code(ottie.Call("alliance_war_fight", [sides[1], first])));
        Assert.Equal(22, Code(wren.Call("alliance_war_fight_end", [sides[0], boat, 1, JsonValue.List()])));
        Assert.Equal(Course.Fighting, Water(harbour, course => course[first]!.Int("state")));
        Assert.Equal(0, Code(wren.Call("alliance_war_fight_end", [sides[0], second, 1, JsonValue.List()])));
    }

    /// <summary>Guests fill the boats of somebody who has founded a guild for himself.</summary>
    [Fact]
    public void ASmallGuildHasAsManyBoatsAsTheOther()
    {
        using var harbour = Harbour.Grown(60, "wren");
        var wren = harbour["wren"];
        var own = wren.Call("alliance_create", ["Socks", 3, 104, 2])[1][1].Long(0);
        Go(harbour, 0, "19:45");
        Assert.Equal(0, Code(wren.Call("alliance_war_enter_scene", [own, [0, 0], 6001])));
        Go(harbour, 0, "20:00:01");
        wren.Call("alliance_war_match_info");

        var boats = harbour.Look(server => server.Store["regatta/101"]["courses"].Single()["boats"].CountBy(boat => boat.Long("guild")).ToArray());
        Assert.Equal((2, boats[0].Value), (boats.Length, boats[1].Value));
        Assert.InRange(boats[0].Value, 12, 14);

        // Whoever goes home in the race is mended first when he comes back.
        wren.Call("alliance_war_quit");
        Assert.Equal(515, Code(wren.Call("alliance_war_enter_scene", [own, [0, 0], 6001])));
        wren.Call("alliance_info");
        Assert.Contains(wren.Pushes, push => push.StartsWith($"sync_multicast [10,[{harbour.Ids["wren"]},1,", StringComparison.Ordinal));
    }

    /// <summary>Guests would often have won for it.</summary>
    [Fact]
    public void AGuildThatIsGivenUpWhileItSailsHasLost()
    {
        using var harbour = Harbour.Grown(60, "wren", "ottie");
        var (wren, ottie) = (harbour["wren"], harbour["ottie"]);
        var own = wren.Call("alliance_create", ["Socks", 3, 104, 2])[1][1].Long(0);
        // Nobody else comes in.
        wren.Call("alliance_setting", [2, 3, 10]);
        Go(harbour, 0, "12:00");
        long[] slots = [.. wren.Call("alliance_war_match_info")[1].Skip(1).Select(slot => slot.Long(0))];
        var rival = slots[Array.IndexOf(slots, own) ^ 1];
        Assert.Equal((0, 0), (Code(ottie.Call("alliance_req", rival)), Code(ottie.Call("alliance_war_guess", [own]))));
        Go(harbour, 0, "19:45");
        foreach (var (sailor, guild) in new[] { (wren, own), (ottie, rival) })
            Assert.Equal(0, Code(sailor.Call("alliance_war_enter_scene", [guild, [0, 0], 6001])));
        Go(harbour, 0, "20:05");
        Assert.Equal(0, Code(wren.Call("alliance_leave")));
        void Look() { ottie.Call("alliance_war_match_info"); ottie.Call("alliance_war_match_info"); }
        Look();
        Assert.Contains($"sync_multicast [20,[{rival},{own}]]", ottie.Pushes);
        Go(harbour, 0, "20:30:01");
        Look();
        Assert.DoesNotContain(ottie.Pushes, push => push.StartsWith("sync_broadcast", StringComparison.Ordinal) && push.Contains("[\"\"]"));
        // Her bet on it is off.
        Assert.Equal($"[[1,1,{RegattaRules.Stake}]]", $"{Assert.Single(ottie.Call("email_list")[1], mail => mail.Int(2) == 6)[4]}");
    }
}
