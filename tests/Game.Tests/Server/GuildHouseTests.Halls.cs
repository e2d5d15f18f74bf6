using Velmora.Engine;
using Velmora.Server;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

// The Sunken Hall to its end: who wins it, and what becomes of its chests.
partial class GuildHouseTests
{
    const int firstChest = 4850, knots = 6, knotsInAChest = 40;

    static int Chest(Sailor sailor, int place) => Code(sailor.Call("alliance_received_chest", [ankleDeep, firstChest + place]));
    /// <summary>How many chests each letter brings.</summary>
    static int[] Posted(Sailor sailor) => [.. sailor.Call("email_list")[1].Where(letter => (letter.Int(2), letter.Int(3)) == (4, 11))
        .Select(letter => letter[4].Where(gift => gift.Int(1) == knots).Sum(gift => gift.Int(2)) / knotsInAChest)];

    static void OpenWon(Harbour harbour, string head, long guild)
    {
        harbour.Look(server => server.Store[$"guilds/{guild}"]["stores"] = 500);
        Assert.Equal(0, Code(harbour[head].Call("alliance_open_scene", [ballroom, ankleDeep])));
        harbour.Look(server =>
            server.Store[$"guilds/{guild}"]["halls"][$"{ballroom}"]["rooms"] = JsonValue.List(0, 0, 0, 0, 0, 0, 0, 0));
    }

    [Theory]
    [InlineData(false, 2, 3)]
    [InlineData(true, 2, 3)]
    [InlineData(false, 1, 2)]
    public void TheOnlyRealCaptainWinsAHallIfHeFightsOnTwoDays(bool founds, int days, int chests)
    {
        using var harbour = Open("wren");
        var wren = harbour["wren"];
        if (founds) Found(harbour, "wren"); else Join(harbour, "wren");
        // By then a new table has its dozen, and they have filled the stores.
        harbour.Ahead = TimeSpan.FromDays(5);
        Assert.Equal(0, Code(wren.Call("alliance_open_scene", [ballroom, ankleDeep])));
        for (var fight = 0; fight < 2 * days; fight++)
        {
            harbour.Ahead = TimeSpan.FromDays(5 + fight / 2);
            var room = wren.Call("alliance_scene_info", [ankleDeep])[1][0].Pairs.First(room => room.Value.Int(0) > 0);
            var (stage, host, team) = (int.Parse(room.Key), room.Value[1][0][0].Int(0), Team(harbour, "wren"));
            var token = wren.Call("alliance_enter_scene", [ballroom, ankleDeep, stage, team])[1];
            Assert.Equal(0, Code(wren.Call("alliance_end_scene",
                [ballroom, ankleDeep, stage, 1, team, token, 5000, 0, 0, JsonValue.List(JsonValue.List(host, 0)), 1])));
        }
        harbour.Ahead = TimeSpan.FromDays(6);
        Assert.Equal(0, Chest(wren, 0));

        // He comes back when it has long been shut: the others have gone on, and what he has left standing was sent after him.
        foreach (var day in (int[])[12, 13])
        {
            harbour.Ahead = TimeSpan.FromDays(day);
            wren.Call("alliance_info");
            Assert.Equal([chests - 1], Posted(wren));
        }
    }

    [Fact]
    public void EachChestIsPaidOnceWhereverACaptainSitsMeanwhile()
    {
        using var harbour = Open("wren", "ottie", "carl");
        var (carl, id, one) = (harbour["carl"], harbour.Ids["carl"], Found(harbour, "wren", "carl"));
        var two = harbour["ottie"].Call("alliance_create", ["Clams", 1, 101, 2])[1][1].Long(0);
        OpenWon(harbour, "wren", one);
        harbour.Ahead = TimeSpan.FromMinutes(1);
        OpenWon(harbour, "ottie", two);
        // The second chest stands in his own record, where they were once kept.
        harbour.Look(server => server.Store[$"players/{id}"]["guild"]["halls"] = new()
        {
            [$"{ballroom}"] = new()
            {
                ["since"] = server.Store[$"guilds/{one}"]["halls"][$"{ballroom}"]["since"].Copy(),
                ["chests"] = JsonValue.List(firstChest + 1),
            },
        });
        void Move(string head, long to) =>
            Assert.Equal((0, 0), (Code(harbour[head].Call("alliance_clean", [id])), Code(carl.Call("alliance_req", to))));
        Assert.Equal(0, Chest(carl, 0));
        Move("wren", two);
        Assert.Equal(0, Chest(carl, 0));
        Move("ottie", one);
        Assert.Equal((22, 22), (Chest(carl, 0), Chest(carl, 1)));

        // What he had left standing has followed him each time. It is opened anew before he has come again.
        OpenWon(harbour, "wren", one);
        Assert.Equal([1, 2], Posted(carl));
    }

    [Fact]
    public void WhateverOthersDoMeanwhileAFightCounts()
    {
        const int million = 1_000_000, room = ankleDeep * 100 + 1;
        using var harbour = Open("wren", "ottie");
        var guild = Found(harbour, "wren", "ottie");
        harbour.Look(server => server.Store[$"guilds/{guild}"]["stores"] = 500);
        Assert.Equal(0, Code(harbour["wren"].Call("alliance_open_scene", [ballroom, ankleDeep])));
        JsonValue Rooms() => harbour.Look(server => server.Store[$"guilds/{guild}"]["halls"][$"{ballroom}"]["rooms"].Copy());
        (int Left, int Host) Look(string who)
        {
            var seen = harbour[who].Call("alliance_scene_info", [ankleDeep])[1][0][$"{room}"];
            return (seen.Int(0), seen[1][0][0].Int(0));
        }
        JsonValue Enter(string who) => harbour[who].Call("alliance_enter_scene", [ballroom, ankleDeep, room, Team(harbour, who)])[1];
        // As the game does it: what he saw, less what he took off.
        void End(string who, JsonValue token, (int Left, int Host) seen, int taken) => Assert.Equal(0, Code(harbour[who].Call(
            "alliance_end_scene", [ballroom, ankleDeep, room, 1, Team(harbour, who), token, 5000, 0, 0,
                JsonValue.List(JsonValue.List(seen.Host, seen.Left - taken)), 1])));

        // While she chooses her crew, a mate's fight ends.
        var hers = Look("wren");
        End("ottie", Enter("ottie"), Look("ottie"), 900);
        End("wren", Enter("wren"), hers, 700);
        Assert.Equal(million - 160_000, Rooms().Int(0));

        // Both fight for the last of him.
        harbour.Look(server => server.Store[$"guilds/{guild}"]["halls"][$"{ballroom}"]["rooms"][0] = 60_000);
        (hers, var his, var first, var second) = (Look("wren"), Look("ottie"), Enter("wren"), Enter("ottie"));
        End("wren", first, hers, hers.Left);
        End("ottie", second, his, his.Left);
        Assert.Equal([0, million - 60_000, million], Rooms().Take(3).Select(left => left.Int()));

        // The hall closes while she fights. What stands behind the room follows both by letter.
        harbour.Look(server =>
        {
            var kept = server.Store[$"guilds/{guild}"];
            (kept["door"], var rooms) = (Guild.Closed, kept["halls"][$"{ballroom}"]["rooms"]);
            return (rooms[0], rooms[1]) = (60_000, 0);
        });
        harbour.Ahead = TimeSpan.FromHours(71.5);
        (hers, first) = (Look("wren"), Enter("wren"));
        harbour.Ahead = TimeSpan.FromHours(72.5);
        End("wren", first, hers, hers.Left);
        foreach (var who in (string[])["wren", "ottie"]) Assert.Equal([1], Posted(harbour[who]));
    }

    [Theory]
    [InlineData(71)]
    [InlineData(73)]
    public void WhoeverIsSentAwayWhileHeIsAwayIsToldAndGetsHisChests(int hours)
    {
        using var harbour = Open("wren", "ottie");
        var guild = Found(harbour, "wren", "ottie");
        OpenWon(harbour, "wren", guild);
        harbour.Leave("ottie");
        // Today's look at the guild was before the hall closed.
        harbour.Ahead = TimeSpan.FromHours(70);
        harbour["wren"].Call("alliance_info");
        harbour.Ahead = TimeSpan.FromHours(hours);
        Assert.Equal(0, Code(harbour["wren"].Call("alliance_clean", [harbour.Ids["ottie"]])));
        harbour.Come("ottie");
        Assert.Equal([3], Posted(harbour["ottie"]));
        // Nor does he only find his chair gone.
        Assert.Contains(harbour["ottie"].Call("email_list")[1], letter => (letter.Int(2), letter.Int(3)) == (4, 13));
    }

    /// <summary>Nobody at that table could log in any more.</summary>
    [Theory]
    [InlineData(ankleDeep, 7)]
    [InlineData(ankleDeep, 9)]
    [InlineData(ankleDeep + 9, 8)]
    public void AnOpenHallMayBeBuiltOtherwiseAndKeepsItsChests(int scene, int rooms)
    {
        const int kitchen = 2;
        using var harbour = Open("wren");
        var guild = Join(harbour, "wren");
        OpenWon(harbour, "wren", guild);
        void Build(int scene) => harbour.Look(server => server.Store[$"guilds/{guild}"]["halls"][$"{ballroom}"]["scene"] = scene);
        harbour.Look(server =>
        {
            var kept = server.Store[$"guilds/{guild}"];
            kept["stores"] = 500;
            return kept["halls"][$"{ballroom}"]["rooms"] =
                JsonValue.ListOf(Enumerable.Range(1, rooms).Select(room => (JsonValue)(room < rooms ? 0 : 1_000_000)));
        });
        Build(scene);
        harbour.Ahead = TimeSpan.FromDays(1);
        harbour.Come("wren");
        var wren = harbour["wren"];
        Assert.Equal((scene == ankleDeep ? 0 : GuildRules.HallGone, 0),
            (Code(wren.Call("alliance_scene_info", [ankleDeep])), Code(wren.Call("alliance_open_scene", [kitchen, ankleDeep + 3]))));
        // One that was gone may come back.
        Build(ankleDeep);
        harbour.Ahead = TimeSpan.FromDays(3.5);
        wren.Call("alliance_info");
        Assert.Equal([3], Posted(wren));
    }

    [Fact]
    public void AWrongClockHoldsUpNoHallAndCostsNoChest()
    {
        const int kitchen = 2;
        using var harbour = Open("wren");
        harbour.Ahead = TimeSpan.FromDays(400);
        var (wren, guild) = (harbour["wren"], Join(harbour, "wren"));
        harbour.Look(server => server.Store[$"guilds/{guild}"]["stores"] = 5000);
        Assert.Equal(0, Code(wren.Call("alliance_open_scene", [ballroom, ankleDeep])));
        harbour.Ahead = default;
        Assert.Equal([HallState.Shut, HallState.Next, HallState.Shut], wren.Call("alliance_scene_list")[1].Select(hall => hall.Int(2)));
        // Nor does it matter that he has sat down then.
        Assert.Equal(0, Code(wren.Call("alliance_open_scene", [kitchen, ankleDeep + 3])));
        // While the clock is behind no letter is written: it would have expired when it is right again.
        foreach (var day in (int[])[1, -400])
        {
            harbour.Ahead = TimeSpan.FromDays(day);
            wren.Call("alliance_scene_list");
        }

        // The letter is written after his login, and before the hours have looked at him. Any look at the guild may write it.
        harbour.Ahead = TimeSpan.FromDays(1);
        harbour.Come("wren");
        harbour.Ahead = TimeSpan.FromDays(4);
        wren = harbour["wren"];
        wren.Call("alliance_info");
        harbour.Look(server => { server.Sessions.Single().Pass(); return 0; });
        Assert.Equal([2], Posted(wren));
        Assert.Contains("sync_multicast [2,0]", wren.Pushes);
    }
}
