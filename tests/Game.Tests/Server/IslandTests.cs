using Velmora.Engine;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public sealed class IslandTests
{
    const int far = 15, refused = 22, notPassed = 613, nothingToSweep = 617, first = 15001;

    static JsonValue Fight(Harbour harbour, string who, int stage, int seconds)
    {
        var hero = harbour[who].Record["fellows"] is { Count: > 0 } crew ? crew[0].Int(0) : 9001;
        var begun = harbour[who].Call("start_scene", [far, stage / 100, stage, 0, [hero, 0, 0, 0, 0]]);
        if (begun.Int(0) != 0) return begun;
        harbour.Ahead += TimeSpan.FromSeconds(seconds);
        return harbour[who].Call("balance_scene", [far, stage / 100, stage, 0, 1, begun[1][0].Text(0), [hero], JsonValue.Null]);
    }

    [Fact]
    public void IslandsOpenOneAfterTheOtherAndEachStageBringsItsGiftsOnce()
    {
        using var harbour = Harbour.Grown(24, "mira");
        var mira = harbour["mira"];
        // Level 24 stands at the first stage of the first island. What lies ahead is closed.
        Assert.Equal("[1,0,0,0]", mira.Call("get_scene_info", [far])[1][$"{first}"]["1500101"].ToString());
        Assert.Equal((refused, refused),
            (mira.Call("open_new_scene", [far, first + 1]).Int(0), Fight(harbour, "mira", 1500102, 30).Int(0)));

        // An end without a start, then an honest fight that is told twice.
        Assert.Equal(refused, mira.Call("balance_scene", [far, first, 1500101, 0, 1, "", [], JsonValue.Null]).Int(0));
        var gains = Fight(harbour, "mira", 1500101, 30)[1];
        Assert.Equal((6, 3), (gains[0].Count, gains[1].Count));
        Assert.Equal(refused, Fight(harbour, "mira", 1500101, 30).Int(0));
        Assert.Equal("[2,0,0,0]", mira.Call("get_scene_info", [far])[1][$"{first}"]["1500101"].ToString());

        Assert.Equal((notPassed, notPassed, nothingToSweep),
            (mira.Call("adventure_scene_reward", [first]).Int(0), mira.Call("adventure_scene_dungeon_reward", [first, 1500105]).Int(0),
            mira.Call("start_adventure_scene_sweep", [far, -1, 1]).Int(0)));
        for (var stage = 1500102; stage <= 1500115; stage++) Assert.Equal(0, Fight(harbour, "mira", stage, 30).Int(0));
        Assert.Equal((0, refused, 0), (mira.Call("adventure_scene_reward", [first]).Int(0),
            mira.Call("adventure_scene_reward", [first]).Int(0), mira.Call("adventure_scene_dungeon_reward", [first, 1500105]).Int(0)));
        Assert.Equal(refused, mira.Call("open_new_scene", [far, first + 1]).Int(0));                   // from level 30 on
    }

    [Fact]
    public void TheCrewSweepsAloneAndEverythingComesHomeOnce()
    {
        using var harbour = Harbour.Grown(40, "mira");
        // Patrons don't pay for the last minutes.
        harbour.Edit(role => role["record"]["vip_level"] = 0);
        var mira = harbour["mira"];
        var run = mira.Call("start_adventure_scene_sweep", [far, -1, 1])[1];
        Assert.Equal(["15001", "15002"], run.Pairs.Select(island => island.Key));                     // the third is not cleared yet
        var found = run.Pairs.SelectMany(island => island.Value[5].Pairs).SelectMany(stage => stage.Value).ToArray();
        Assert.Equal((300 * 40, 10, 2),
            (found.Where(thing => thing.Int(1) == 1).Sum(thing => thing.Int(2)), found.Where(thing => thing.Int(1) == 51)
                .Sum(thing => thing.Int(2)), found.Where(thing => thing.Int(0) == 6).Sum(thing => thing.Int(2))));

        JsonValue Collect() => mira.Call("sweep", [far, -1, -1, 1]);
        Assert.Equal((refused, refused), (Collect().Int(0), mira.Call("start_adventure_scene_sweep", [far, -1, 1]).Int(0)));
        harbour.Ahead += TimeSpan.FromMinutes(59);
        Assert.Equal(refused, Collect().Int(0));
        // A minute of sixty costs a sixtieth of sixty glints.
        var glints = mira.Record.Int("credits");
        Assert.Equal($"[[1,2,{glints - 1}]]", mira.Call("buy_adventure_scene_sweep", [far, -1])[1][1].ToString());
        Assert.Equal((0, refused, refused),
            (Collect().Int(0), Collect().Int(0), mira.Call("start_adventure_scene_sweep", [far, -1, 1]).Int(0)));
        harbour.Ahead += TimeSpan.FromDays(1);
        Assert.Equal(0, mira.Call("start_adventure_scene_sweep", [far, -1, 1]).Int(0));
    }

    [Fact]
    public void WhatWashesUpIsDraggedAshoreAndOpenedOnce()
    {
        using var harbour = Harbour.Grown(40, "mira");
        var mira = harbour["mira"];
        JsonValue Luggage() => mira.Call("get_adventure_treasure_list")[1];
        Assert.Empty(Luggage());
        mira.Call("start_adventure_scene_sweep", [far, -1, 1]);
        harbour.Ahead += TimeSpan.FromHours(2);
        Assert.Equal(0, mira.Call("sweep", [far, -1, -1, 1]).Int(0));
        var (island, stage) = (Luggage()[0].Int(0), Luggage()[0][1][0].Int(0));
        Assert.Equal(island, stage / 100);

        JsonValue Unpack() => mira.Call("get_adventure_treasure_reward", [far, island, stage, [0, 1], 0]);
        int Drag() => mira.Call("open_adventure_treasure_box", [far, island, stage]) is { Kind: JsonKind.List } answer ? answer.Int(0) : 0;
        Assert.Equal((21, 0), (Unpack().Int(0), Drag()));
        // Three shovels leave nothing to chance.
        var glints = mira.Record.Int("credits");
        for (var shovel = 1; shovel <= 3; shovel++)
            Assert.Equal($"[{shovel},[1,2,{glints - 10 * shovel}]]", mira.Call("buy_big_treasure_num", [island, stage])[1].ToString());
        Assert.Equal(refused, mira.Call("buy_big_treasure_num", [island, stage]).Int(0));
        Assert.Equal((2, 21), (Unpack()[1].Count, Unpack().Int(0)));
    }

    [Fact]
    public void TheQuickestGetTheirPrizeOnTuesdays()
    {
        using var harbour = Harbour.Grown(40, "mira");
        const int boss = 1500115;
        JsonValue Wall() => harbour["mira"].Call("get_adventure_dungeon_rank_list", [boss])[1];
        Assert.Equal((3, 0), (Wall()[0].Count, Wall().Int(1)));
        // He has been beaten before: a first win brings its gifts once.
        var again = Fight(harbour, "mira", boss, 6);
        Assert.Equal((0, 0), (again.Int(0), again[1][1].Count));
        // A time that nobody can prove counts for nothing.
        Assert.DoesNotContain(Wall()[0], entry => entry.Text(0) == harbour["mira"].Record.Text("nick_name"));
        harbour.Look(server => { IslandFame.Enter(server.Sessions.Single(), boss, 6000); return 0; });
        Assert.Equal((harbour["mira"].Record.Text("nick_name"), 0), (Wall()[0][0].Text(0), Wall().Int(1)));
        Assert.Equal(refused, harbour["mira"].Call("receive_adventure_rank_reward", [boss]).Int(0));
        harbour.Ahead += TimeSpan.FromDays(7);
        Assert.Equal(1, Wall().Int(1));
        Assert.Equal((0, refused, -1), (harbour["mira"].Call("receive_adventure_rank_reward", [boss]).Int(0),
            harbour["mira"].Call("receive_adventure_rank_reward", [boss]).Int(0), Wall().Int(1)));
        Assert.Equal(harbour.Ids["mira"],
            harbour["mira"].Call("get_adventure_rank_num_one")[1].First(champion => champion.Int(0) == boss).Long(3));
        // The prize of another week waits until the next one.
        int Letters() => harbour["mira"].Call("email_list")[1].Count(letter => letter[4].ToString() == "[[1,2,30]]");
        harbour.Ahead += TimeSpan.FromDays(7);
        Assert.Equal((1, 0), (Wall().Int(1), Letters()));
        harbour.Ahead += TimeSpan.FromDays(7);
        Assert.Equal((1, 1), (Wall().Int(1), Letters()));
    }

    [Fact]
    public void WhoeverIsQuickestAgainstSeveralBossesGetsOneLetterForAllOfThem()
    {
        using var harbour = Harbour.Grown(60, "mira");
        foreach (var boss in new[] { 1500115, 1500215, 1500315 })
            harbour.Look(server => { IslandFame.Enter(server.Sessions.Single(), boss, 5000); return 0; });
        for (var week = 0; week < 3; week++)
        {
            harbour["mira"].Call("get_adventure_rank_num_one");
            harbour.Ahead += TimeSpan.FromDays(7);
        }
        harbour["mira"].Call("get_adventure_rank_num_one");
        // Of two weeks.
        Assert.Equal(["[[1,2,90]]", "[[1,2,90]]"], harbour["mira"].Call("email_list")[1].Select(letter => letter[4].ToString())
            .Where(gifts => gifts is "[[1,2,30]]" or "[[1,2,90]]"));
    }

    [Fact]
    public void EachTuesdayIsPaidAlsoWhenNobodyLooksAtTheIslands()
    {
        const int boss = 1500115;
        using var harbour = Harbour.Grown(40, "mira", "corvin");
        harbour["mira"].Call("get_adventure_rank_num_one");
        harbour.Look(server =>
        {
            IslandFame.Enter(server.Sessions.First(session => session.Player == harbour.Ids["mira"]), boss, 6000);
            return 0;
        });
        for (var week = 0; week < 2; week++)
        {
            harbour.Ahead += TimeSpan.FromDays(7);
            harbour.Come("corvin");
        }
        harbour.Come("mira");
        Assert.Equal(1, harbour["mira"].Call("get_adventure_dungeon_rank_list", [boss])[1].Int(1));
        Assert.Contains("[[1,2,30]]", harbour["mira"].Call("email_list")[1].Select(letter => letter[4].ToString()));
    }
}
