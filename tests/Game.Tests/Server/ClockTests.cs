using Velmora.Engine;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>Clocks go wrong, and are set. Nobody loses by it, and nobody gets a day twice.</summary>
public sealed class ClockTests : IDisposable
{
    readonly Harbour harbour = Harbour.Grown(40, "mira");
    Sailor Mira => harbour["mira"];

    public void Dispose() => harbour.Dispose();

    int Letters => Mira.Call("email_list")[1].Count;
    int Points => Mira.Call("skill_status")[1].Int(3);
    int Wind { get { harbour.Come("mira"); return Mira.Record.Int("stamina"); } }
    /// <summary>Gulls, glints and gifts that cost nothing, as many as there are. They would all come again with another day.</summary>
    int Free()
    {
        var free = 0;
        while (Took("treasure_lottery", 1)) free++;
        while (Took("activity_use", 1, 0) || Took("gs_get_daily_dice_num") || Took("gold_scene_quickly_fight", 1)) free++;
        return free;

        bool Took(string method, params int[] args)
        {
            // Something that comes for ever is found out here.
            Assert.InRange(free, 0, 100);
            var before = harbour.Look(server => server.Store[$"players/{harbour.Ids["mira"]}"]["record"].Int("credits"));
            return Mira.Call(method, JsonValue.ListOf(args.Select(arg => (JsonValue)arg))).Int(0) == 0
                && harbour.Look(server => server.Store[$"players/{harbour.Ids["mira"]}"]["record"].Int("credits")) >= before;
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(40)]
    [InlineData(400)]
    public void AClockThatWasWrongCostsAndBringsNothing(int days)
    {
        harbour.Edit(role => role["record"]["credits"] = 0);
        var (letters, points) = (Letters, Points);
        Assert.True(letters > 0 && points > 0);
        Assert.True(Free() > 0);

        for (var turn = 0; turn < 3; turn++)
        {
            harbour.Ahead = TimeSpan.FromDays(days);
            _ = (Letters, Points, Wind);
            // One day that nobody has had yet.
            if (turn == 0) Assert.True(Free() > 0);
            Assert.Equal(0, Free());
            harbour.Ahead = default;
            Assert.Equal(0, Free());
        }
        Assert.InRange(Letters, letters, int.MaxValue);
        Assert.InRange(Points, points, int.MaxValue);

        // Wind goes on growing, and the next day comes when it is due.
        harbour.Edit(role => role["record"]["stamina"] = 0);
        harbour.Ahead = TimeSpan.FromHours(4);
        Assert.InRange(Wind, 1, int.MaxValue);
        harbour.Ahead = TimeSpan.FromDays(days == 1 ? 2 : 1);
        Assert.True(Free() > 0);
    }

    /// <summary>Mira's computer is switched on between the two days, and its clock stands at a date of long ago. Wren sleeps.</summary>
    [Theory]
    [InlineData(6, 8)]
    [InlineData(9, 15)]
    public void AFlatBatteryCostsNothingThatALetterBrings(int before, int after)
    {
        Sailor.Account(harbour.Ports, "regist", "wren", "red sails");
        void Come(int day, params string[] names)
        {
            harbour.Ahead = TimeSpan.FromDays(day);
            foreach (var name in names) harbour.Come(name);
        }
        string[] Gifts(string name) => [.. harbour[name].Call("email_list")[1].SelectMany(letter => letter[4])
            .GroupBy(gift => $"{gift[0]}/{gift[1]}", gift => gift.Int(2)).Select(gift => $"{gift.Key}: {gift.Sum()}").Order()];
        Come(0, "wren");
        Come(before, "mira", "wren");
        Come(-400, "mira");
        Come(after, "mira", "wren");
        Assert.Equal(Gifts("wren"), Gifts("mira"));
    }

    /// <summary>The days on which the clock stands when the lists begin, and on which it is right; each + brings a new one.</summary>
    [Theory]
    [InlineData("400 +0 400 0 +1 400 1 +2")]
    [InlineData("400 +1 +2")]
    [InlineData("400 +401 1 +2 401 2 +3")]
    // A flat battery brings no day, unless its clock goes on.
    [InlineData("0 +1 -400 1 -30 1 +2 -400 +-399 2 +3")]
    public void TheNextDayComesWhicheverStartHadTheWrongClock(string starts)
    {
        var store = new Store();
        using var _ = Almanac.Of(store);
        List<int> been = [];
        foreach (var (place, start) in starts.Split(' ').Index())
        {
            harbour.Ahead = TimeSpan.FromDays(int.Parse(start.TrimStart('+')));
            int[] now = [ServerTime.Today, -ServerTime.Sheet.DayNumber];
            if (place == 0 || start[0] == '+') Assert.Empty(now.Intersect(been));
            else Assert.Equal(been[^2..], now);
            been.AddRange(now);
        }
    }

    [Fact]
    public void SignInAndRegattaGoOnAfterTheirListsBeganInTheFuture()
    {
        harbour.Edit(role => role["record"]["register_time"] = ServerTime.Now - 60 * 86_400);
        harbour.Look(server => (server.Store["almanac"]["sheets"], server.Store["almanac"]["weeks"]) =
            (JsonValue.List(ServerTime.Today + 400), JsonValue.List(ServerTime.Today / 7 + 57)));
        for (var week = 0; week < 2; week++)
        {
            harbour.WaitFor(DayOfWeek.Thursday);
            Assert.Equal((0, Refusal.NotNow), (Mira.Call("activity_use", [1, 0]).Int(0), Mira.Call("activity_use", [1, 0]).Int(0)));
            Assert.Equal(0, harbour.Look(server => Regatta.Of(server, 101).Evening));
        }
    }

    [Fact]
    public void AClockThatWasAheadCostsNoRegatta()
    {
        harbour.WaitFor(DayOfWeek.Sunday);
        int Evening(int days)
        {
            harbour.Ahead += TimeSpan.FromDays(days);
            return harbour.Look(server => Regatta.Of(server, 101).Evening);
        }
        Assert.Equal([3, 4, 4], [Evening(0), Evening(1), Evening(-1)]);
        // Thursday, a year later, Thursday, Friday.
        Assert.Equal([0, 0, 0, 1], [Evening(4), Evening(371), Evening(-371), Evening(1)]);
        // Nor does one that stands at a Friday of long ago.
        string Drawn() => harbour.Look(server => $"{Regatta.Of(server, 101).Kept["slots"]}");
        var drawn = Drawn();
        Assert.Equal([1, 1], [Evening(-707), Evening(707)]);
        Assert.Equal(drawn, Drawn());
    }

    /// <summary>She comes on the first of these days and logs in on the others.</summary>
    [Theory]
    [InlineData(1, new[] { 0, -30, 1 })]
    [InlineData(5, new[] { 0, 2, -400, -399, 4, -3, 5 })]
    [InlineData(1, new[] { 0, -400, -30, 1 })]
    [InlineData(2, new[] { 400, 0, 2 })]
    [InlineData(3, new[] { 400, 0, 2, 400, 3 })]
    [InlineData(4, new[] { 3, 0, 2, 3, 4 })]
    public void AWrongClockCostsANewcomerNoneOfHerDays(int aboard, int[] days)
    {
        Sailor.Account(harbour.Ports, "regist", "wren", "red sails");
        foreach (var day in days)
        {
            harbour.Ahead = TimeSpan.FromDays(day);
            harbour.Come("wren");
        }
        int Gift(int day) => harbour["wren"].Call("gs_get_7days_reward", [day]).Int(0);
        Assert.Equal((0, Refusal.NotNow), (Gift(aboard + 1), Gift(aboard + 2)));
    }

    [Fact]
    public void TheLoftPaysNoEveningTwice()
    {
        const int letters = 2;
        Mira.Call("loft_info", [0]);
        foreach (var day in new[] { 1, 2, -400, -399, 3 })
        {
            harbour.Ahead = TimeSpan.FromDays(day);
            harbour.Come("mira");
        }
        Assert.Equal(3, Mira.Call("email_list")[1].Count(letter => letter.Int(2) == letters));
    }

    [Fact]
    public void LampsAreFilledAtFiveAlsoForWhomeverPlaysOn()
    {
        harbour.Edit(role => (role["record"]["energy"], role["record"]["stamina"]) = (3, 500));
        Mira.Call("request_sync_data");
        Mira.Pushes.Clear();
        harbour.Ahead = TimeSpan.FromHours(17.1);
        harbour.Look(server => { foreach (var session in server.Sessions.ToArray()) session.Pass(); return 0; });
        Mira.Call("email_list");
        Assert.Contains(Mira.Pushes, push => push.StartsWith("sync_multicast [8,[500,1"));
    }
}
