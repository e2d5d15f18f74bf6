using Velmora.Engine;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public sealed class GuildTests
{
    const int makeHead = 11, makeRightHand = 12, makeKeeper = 13, makeMember = 14;

    static Harbour Open(params string[] names) =>
        new(new() { ["level"] = 40, ["vip_level"] = 3, ["credits"] = 2000, ["golds"] = 100_000 }, names);

    [Fact]
    public void TheServerJudgesWhoMayDoWhatAtTheTable()
    {
        using var harbour = Open("wren", "ottie", "tib", "mae");
        int Do(string who, string method, JsonValue args) => harbour[who].Call(method, args) is var answer ? answer.Int(0) : 0;
        long Id(string who) => harbour.Ids[who];

        // Names that are no names cost nothing.
        foreach (var (name, code) in new[] { ("", 181), (new string('a', 10_000), 181), ("<b>x", 181), ("Whelks", 0) })
            Assert.Equal((name, code), (name, Do("wren", "alliance_create", [name, 1, 101, 2])));
        Assert.Equal((180, 182),
            (Do("ottie", "alliance_create", ["whelks", 1, 101, 2]), Do("wren", "alliance_create", ["Otters", 1, 101, 2])));
        var guild = harbour["ottie"].Call("alliance_search_by_name", ["helk"])[1][0].Long(0);

        // An open door, then one at which somebody has to say yes.
        Assert.Equal(0, Do("ottie", "alliance_req", guild));
        Assert.Equal(253, Do("ottie", "alliance_setting", [2, 2, 30]));
        Assert.Equal(0, Do("wren", "alliance_setting", [2, 2, 30]));
        Assert.Equal((0, 0), (Do("tib", "alliance_req", guild), Do("mae", "alliance_req", guild)));
        Assert.Equal(253, Do("ottie", "alliance_join_audit", [Id("tib"), 1]));
        Assert.Equal((0, 0), (Do("wren", "alliance_join_audit", [Id("tib"), 1]), Do("wren", "alliance_join_audit", [Id("mae"), 0])));
        Assert.Equal((185, 271), (Do("mae", "alliance_info", JsonValue.Null), Do("wren", "alliance_join_audit", [Id("mae"), 1])));

        // Too late: she has sat down elsewhere.
        Assert.Equal((0, 182), (Do("mae", "alliance_req", harbour["mae"].Call("alliance_list", [1])[1][0]
            .First(line => line.Int(6) == 1 && line.Long(0) != guild).Long(0)), Do("wren", "alliance_join_audit", [Id("mae"), 1])));
        Assert.Equal(0, Do("mae", "alliance_leave", JsonValue.Null));

        // Chairs: nobody moves his equals, and the head of the table is never missing.
        Assert.Equal((0, 184, 0), (Do("wren", "alliance_manager", [makeRightHand, Id("ottie")]),
            Do("wren", "alliance_manager", [makeRightHand, Id("tib")]), Do("ottie", "alliance_manager", [makeKeeper, Id("tib")])));
        Assert.Equal((253, 253, 253), (Do("tib", "alliance_clean", [Id("ottie")]),
            Do("ottie", "alliance_manager", [makeMember, Id("wren")]), Do("ottie", "alliance_manager", [makeHead, Id("tib")])));
        // The others see her chair beside what she says.
        const int guildChannel = 2;
        Assert.Equal(0, Do("ottie", "gs_chat", [guildChannel, "Ahoy", 0]));
        Assert.Equal(0, Do("tib", "alliance_info", JsonValue.Null));
        Assert.Contains(harbour["tib"].Pushes, push => push.EndsWith($",{Guild.RightHand},{guildChannel},\"Ahoy\"]"));
        Assert.Equal((255, 253), (Do("wren", "alliance_leave", JsonValue.Null), Do("ottie", "alliance_dissolve", JsonValue.List())));
        Assert.Equal((0, 0), (Do("wren", "alliance_manager", [makeHead, Id("ottie")]), Do("wren", "alliance_leave", JsonValue.Null)));
        Assert.Equal((189, 185), (Do("wren", "alliance_req", guild), Do("wren", "alliance_update_anno", ["I am back"])));
        Assert.Equal(Id("ottie"), harbour["tib"].Call("alliance_info")[1][0].Long(1));

        // Whoever was sent away still knows the calls, and finds another chair at once.
        Assert.Equal((257, 0), (Do("ottie", "alliance_update_anno", [new string('x', 41)]), Do("ottie", "alliance_clean", [Id("tib")])));
        Assert.Equal((185, 0, 0),
            (Do("tib", "alliance_alms", [1, 1]), Do("ottie", "alliance_setting", [2, 1, 30]), Do("tib", "alliance_req", guild)));
        Assert.Contains("sync_multicast [3,2]", harbour["tib"].Pushes);
        Assert.Contains("sync_multicast [3,5]", harbour["ottie"].Call("alliance_info").Count > 0 ? harbour["ottie"].Pushes : []);
    }

    [Fact]
    public void NobodyWaitsAtADoorThatNobodyRealWatches()
    {
        using var harbour = Open("wren", "ottie");
        var guild = harbour["wren"].Call("alliance_list", [1])[1][0][0].Long(0);
        harbour.Look(server => { Guilds.Find(server, guild)!.Kept["door"] = Guild.Asked; return 0; });
        Assert.Equal(1, harbour["wren"].Call("alliance_req", guild).Int(1));

        // She may say who comes in. When she has gone, nobody may.
        Assert.Equal(0, harbour["ottie"].Call("alliance_req", guild).Int(1));
        Assert.Equal(0, harbour["wren"].Call("alliance_leave").Int(0));
        Assert.Equal(guild, harbour["ottie"].Call("alliance_info")[1][0].Long(0));
    }

    [Fact]
    public void WhoeverWaitsAtADoorComesInWhenItOpens()
    {
        using var harbour = Open("wren", "ottie");
        var guild = harbour["wren"].Call("alliance_create", ["Whelks", 1, 101, 2])[1][1].Long(0);
        harbour["wren"].Call("alliance_setting", [2, Guild.Asked, 30]);
        Assert.Equal(0, harbour["ottie"].Call("alliance_req", guild).Int(1));
        harbour["wren"].Call("alliance_setting", [2, Guild.Free, 200]);
        Assert.Equal(0, harbour["ottie"].Call("alliance_info")[1][0].Long(0, 0));
        harbour["wren"].Call("alliance_setting", [2, Guild.Free, 30]);
        Assert.Equal(guild, harbour["ottie"].Call("alliance_info")[1][0].Long(0));
    }

    [Fact]
    public void AShutDoorStandsBehindTheOpenOnes()
    {
        using var harbour = Open("wren");
        long First() => harbour["wren"].Call("alliance_list", [1])[1][0][0].Long(0);
        var first = First();
        harbour.Look(server =>
        {
            var guild = Guilds.Find(server, first)!;
            guild.Kept["door"] = Guild.Closed;
            Guilds.Note(guild);
            return 0;
        });
        Assert.NotEqual(first, First());
    }

    [Fact]
    public void WhoeverIsAwayReadsWhatHasBecomeOfHisChair()
    {
        const int letters = 4, letIn = 14, moved = 15;
        using var harbour = Open("wren", "ottie");
        var (wren, ottie) = (harbour["wren"], harbour.Ids["ottie"]);
        var guild = wren.Call("alliance_create", ["Whelks", 1, 101, 2])[1][1].Long(0);
        wren.Call("alliance_setting", [2, Guild.Asked, 30]);
        harbour["ottie"].Call("alliance_req", guild);
        harbour.Leave("ottie");
        wren.Call("alliance_join_audit", [ottie, 1]);
        // Hundreds of such letters would leave no room for those of others.
        foreach (var chair in new[] { makeKeeper, makeMember, makeHead }) wren.Call("alliance_manager", [chair, ottie]);
        harbour.Come("ottie");
        Assert.Equal([letIn, moved], harbour["ottie"].Call("email_list")[1].Where(letter => letter.Int(2) == letters)
            .Select(letter => letter.Int(3)));
    }

    /// <summary>One of the two files that tell of a chair falls back to the state before.</summary>
    [Theory]
    [InlineData(false), InlineData(true)]
    public void WhoeverHasNoChairHasNoGuild(bool sentAway)
    {
        using var harbour = Open("wren", "ottie");
        var guild = harbour["wren"].Call("alliance_create", ["Whelks", 1, 101, 2])[1][1].Long(0);
        harbour["ottie"].Call("alliance_req", guild);
        if (sentAway) harbour["wren"].Call("alliance_clean", [harbour.Ids["ottie"]]);
        harbour.Damage(sentAway ? $"players/{harbour.Ids["ottie"]}" : $"guilds/{guild}");
        Assert.Equal(0, harbour["ottie"].Record["alliance"].Long(0));
        Assert.Equal((0, 0), (harbour["ottie"].Call("alliance_req", guild).Int(0), harbour["ottie"].Call("alliance_leave").Int(0)));
    }

    [Fact]
    public void AMateWhoCannotBeReadHoldsUpNobodyElse()
    {
        using var harbour = Open("wren", "ottie");
        var guild = harbour["wren"].Call("alliance_list", [1])[1][0][0].Long(0);
        foreach (var who in (string[])["wren", "ottie"]) harbour[who].Call("alliance_req", guild);
        var his = $"players/{harbour.Ids["ottie"]}";
        File.Delete(harbour.FileOf(his) + ".before");
        harbour.Damage(his);
        harbour.Ahead = TimeSpan.FromDays(1);
        harbour.Come("wren");
        Assert.Equal(0, harbour["wren"].Call("alliance_info").Int(0));
    }

    [Fact]
    public void WhoeverMayAnswerHearsThatSomebodyElseHas()
    {
        using var harbour = Open("wren", "ottie", "tib");
        var (wren, ottie, tib) = (harbour["wren"], harbour["ottie"], harbour["tib"]);
        var guild = wren.Call("alliance_create", ["Whelks", 1, 101, 2])[1][1].Long(0);
        ottie.Call("alliance_req", guild);
        wren.Call("alliance_manager", [Guild.MakeRightHand, harbour.Ids["ottie"]]);
        wren.Call("alliance_setting", [2, Guild.Asked, 30]);
        tib.Call("alliance_req", guild);
        ottie.Call("alliance_info");
        ottie.Pushes.Clear();
        Assert.Equal(0, wren.Call("alliance_join_audit", [harbour.Ids["tib"], 0]).Int(0));
        Assert.Equal(0, ottie.Call("alliance_info")[1][2].Int());
        Assert.Contains("sync_multicast [3,6]", ottie.Pushes);
        // So does whoever has asked: he may ask again.
        Assert.Equal(0, tib.Call("alliance_req", guild).Int(1));
        Assert.Contains("sync_multicast [3,6]", tib.Pushes);
    }

    /// <summary>The file of the second guild falls back to the state in which he asked there.</summary>
    [Fact]
    public void WhoeverHasFoundAChairGetsNoOther()
    {
        using var harbour = Open("wren", "ottie", "tib");
        var tib = harbour.Ids["tib"];
        long Found(string head, string name)
        {
            var guild = harbour[head].Call("alliance_create", [name, 1, 101, 2])[1][1].Long(0);
            harbour[head].Call("alliance_setting", [2, Guild.Asked, 30]);
            harbour["tib"].Call("alliance_req", guild);
            return guild;
        }
        var (his, other) = (Found("wren", "Whelks"), Found("ottie", "Crabs"));
        harbour["wren"].Call("alliance_join_audit", [tib, 1]);
        harbour.Damage($"guilds/{other}");
        Assert.Equal((182, 0), (harbour["ottie"].Call("alliance_join_audit", [tib, 1]).Int(0),
            harbour["ottie"].Call("alliance_join_audit", [tib, 0]).Int(0)));
        Assert.Equal(his, harbour["tib"].Call("alliance_info")[1][0].Long(0));
    }

    [Fact]
    public void AMadeUpCaptainWhoHasFoundAChairKnocksNowhereElse()
    {
        using var harbour = Open("wren", "ottie");
        var (wren, ottie) = (harbour["wren"], harbour["ottie"]);
        var guilds = new[] { (wren, "Whelks"), (ottie, "Crabs") }
            .Select(head => head.Item1.Call("alliance_create", [head.Item2, 1, 101, 2])[1][1].Long(0)).ToArray();
        wren.Call("alliance_setting", [2, Guild.Asked, GuildRules.LowestLevel]);
        for (var day = 1; day < 4; day++)
        {
            harbour.Ahead = TimeSpan.FromDays(day);
            foreach (var head in new[] { wren, ottie }) head.Call("alliance_info");
            foreach (var asker in wren.Call("alliance_request_list")[1]) wren.Call("alliance_join_audit", [asker[0].Copy(), 1]);
        }
        string[] At(long guild) =>
            harbour.Look(server => server.Store[$"guilds/{guild}"]["members"].Pairs.Select(one => one.Key).ToArray());
        Assert.Empty(At(guilds[0]).Intersect(At(guilds[1])));
        Assert.True(At(guilds[0]).Length > 1);
    }

    [Fact]
    public void WhoeverIsPlayedStandsAtTheDoorBeforeMadeUpCaptains()
    {
        using var harbour = Open("wren", "ottie");
        var wren = harbour["wren"];
        var guild = wren.Call("alliance_create", ["Whelks", 1, 101, 2])[1][1].Long(0);
        wren.Call("alliance_setting", [2, Guild.Asked, GuildRules.LowestLevel]);
        harbour.Ahead = TimeSpan.FromDays(1);
        Assert.True(wren.Call("alliance_info")[1][2].Int() > 0);
        harbour["ottie"].Call("alliance_req", guild);
        Assert.Equal(harbour.Ids["ottie"], wren.Call("alliance_request_list")[1][0].Long(0));
    }

    [Fact]
    public void AStepOfTheFlagPaysACaptainOnceWhereverHeSits()
    {
        const int letters = 4, step = 10;
        using var harbour = Open("wren");
        var wren = harbour["wren"];
        foreach (var guild in wren.Call("alliance_list", [1])[1][0].Take(2).Select(line => line.Long(0)))
        {
            harbour.Look(server =>
            {
                var table = Guilds.Find(server, guild)!;
                (table.Kept["rooms"], table.Kept["buildings"]["1"]) = (2, 8000);
                return Guilds.Life(table.Role(harbour.Ids["wren"]))["left"] = 0;
            });
            wren.Call("alliance_req", guild);
            Assert.Equal(2, wren.Call("getAllianceAimsStatus")[1].Int(0));
            wren.Call("alliance_leave");
        }
        Assert.Single(wren.Call("email_list")[1], letter => (letter.Int(2), letter.Int(3)) == (letters, step));
    }

    [Fact]
    public void AStepOfTheFlagPaysThoseWhoReachItAndNotWhoeverLooksFirst()
    {
        const int letters = 4, step = 10, bakery = 3;
        using var harbour = Open("wren", "ottie", "tib", "mae");
        var guild = harbour["wren"].Call("alliance_create", ["Whelks", 1, 101, 2])[1][1].Long(0);
        foreach (var mate in (string[])["ottie", "tib"]) harbour[mate].Call("alliance_req", guild);
        harbour.Look(server =>
        {
            var kept = server.Store[$"guilds/{guild}"];
            (kept["rooms"], kept["buildings"]["2"]) = (2, 100);
            return 0;
        });
        // Seven levels of eight: hers is the last, and nobody looks at the wall before she has gone.
        Assert.Equal((0, 0), (harbour["ottie"].Call("alliance_alms", [1, bakery]).Int(0), harbour["ottie"].Call("alliance_leave").Int(0)));
        harbour["mae"].Call("alliance_req", guild);
        Assert.Equal(2, harbour["wren"].Call("getAllianceAimsStatus")[1].Int(0));
        Assert.Equal([1, 1, 1, 0], harbour.Ids.Keys.Select(who =>
            harbour[who].Call("email_list")[1].Count(letter => (letter.Int(2), letter.Int(3)) == (letters, step))));
    }

    [Fact]
    public void WhatCannotBeDoneChangesNothing()
    {
        using var harbour = Open("wren", "ottie", "tib", "mae");
        var guild = harbour["wren"].Call("alliance_create", ["Whelks", 1, 101, 2])[1][1].Long(0);
        Assert.Equal(0, harbour["ottie"].Call("alliance_req", guild).Int(0));
        // One chair is left, and two want it.
        harbour.Look(server =>
        {
            var members = server.Store[$"guilds/{guild}"]["members"];
            for (var i = 1; i <= 17; i++) members[$"{10150000 + i}"] = new() { ["chair"] = 4, ["given"] = 0, ["since"] = 0 };
            return 0;
        });
        Assert.Equal((0, 187), (harbour["tib"].Call("alliance_req", guild).Int(0), harbour["mae"].Call("alliance_req", guild).Int(0)));
        const long ofAnotherHarbour = 1_020_001;
        Assert.Equal(21, harbour["mae"].Call("alliance_req", ofAnotherHarbour).Int(0));

        string Purse() => harbour.Look(server => server.Store[$"players/{harbour.Ids["ottie"]}"] is var role
            ? $"{role["record"]["credits"]} {role["record"]["golds"]} {role["record"]["alli_coin"]} {role["guild"]["honour"]}" : "");
        var before = Purse();
        foreach (var (method, args, code) in new (string, JsonValue, int)[]
        {
            ("alliance_alms", [1, 99], 21), ("alliance_alms", [99, 1], 21), ("alliance_alms", [-1, -1], 21),
            ("alliance_update_anno", [new string('a', 10_000)], 253),
            ("alliance_send_email", ["Cake"], 253), ("alliance_setting", [1, 1, 101], 253),
            ("alliance_manager", [99, harbour.Ids["wren"]], 21), ("alliance_manager", [11, harbour.Ids["mae"]], 253),
            ("alliance_transfer", harbour.Ids["ottie"], 253),
            ("alliance_clean", [harbour.Ids["wren"]], 253), ("alliance_clean", [123L], 253),
            ("alliance_join_audit", [harbour.Ids["mae"], 1], 253), ("buy_shop_goods", [9, 0, 1], 21),
        }) Assert.Equal((method, args.ToString(), code, before),
            (method, args.ToString(), harbour["ottie"].Call(method, args).Int(0), Purse()));
        // The Back Door of a young guild keeps the better things, and opens for nobody else.
        Assert.Equal((0, 264),
            (harbour["ottie"].Call("get_shop_status", [4]).Int(0), harbour["ottie"].Call("buy_shop_goods", [4, 2, 1]).Int(0)));
        Assert.Equal((0, 185),
            (harbour["mae"].Call("get_shop_status", [4]).Int(0), harbour["mae"].Call("buy_shop_goods", [4, 0, 1]).Int(0)));
        // Too poor for a bakery.
        harbour.Look(server => server.Store[$"players/{harbour.Ids["ottie"]}"]["record"]["credits"] = 149);
        before = Purse();
        Assert.Equal((20, before), (harbour["ottie"].Call("alliance_alms", [1, 3]).Int(0), Purse()));
    }

    [Fact]
    public void AGiftBringsItsKnotsAndTheHallGrows()
    {
        using var harbour = Open("wren", "ottie");
        var wren = harbour["wren"];
        var guild = wren.Call("alliance_create", ["Whelks", 9, 101, 2])[1][1].Long(0);
        // The emblem that it was founded with may be dyed, though the guild could not change to it yet.
        Assert.Equal((0, 21), (wren.Call("alliance_setting", [1, 9, 102]).Int(0), wren.Call("alliance_setting", [1, 8, 102]).Int(0)));
        Assert.Equal(0, harbour["ottie"].Call("alliance_req", guild).Int(0));
        // Two a day for this patron.
        var given = wren.Call("alliance_alms", [1, 3])[1];
        Assert.Equal("[1,1350,100000,240,50,100,100]", given.ToString());
        Assert.Equal((0, 256), (wren.Call("alliance_alms", [2, 1]).Int(0), wren.Call("alliance_alms", [2, 1]).Int(0)));
        // The other one sees the dyed emblem, and the new level without asking for buildings.
        var info = harbour["ottie"].Call("alliance_info")[1];
        Assert.Equal((9, 102, 2, 100, 55), (info[0].Int(3), info[0].Int(4), info[0].Int(8), info[1][0].Int(1), info[3][0].Int(9)));
        Assert.Contains("sync_multicast [3,6]", harbour["ottie"].Pushes);
        // Once a day each, whatever happens.
        Assert.Equal((0, 22), (wren.Call("alliance_achievement_receive_daily_rewards", JsonValue.List()).Int(0),
            wren.Call("alliance_achievement_receive_daily_rewards", JsonValue.List()).Int(0)));
    }
}
