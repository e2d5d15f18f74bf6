using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class DayFightTests
{
    const int refused = 22;

    [Fact]
    public void AFightCountsOnceForTheStageForWhichItWasBegun()
    {
        using var harbour = Harbour.Grown(30, "mira");
        var mira = harbour["mira"];
        int End(int stage, int share) => mira.Call("gold_scene_fight_over", [stage, share]).Int(0);
        Assert.Equal(refused, End(3, 100));
        Assert.Equal((0, refused), (mira.Call("gold_scene_fight", [3]).Int(0), End(3, 100)));          // nobody is that quick
        harbour.Ahead += TimeSpan.FromSeconds(60);
        Assert.Equal(refused, End(2, 100));
        var gulls = mira.Record.Int("golds");
        Assert.Equal($"[0,[[[1,1,{gulls + 18200 / 2}]],[]]]", mira.Call("gold_scene_fight_over", [3, 50]).ToString());
        // told twice; too high for level 30
        Assert.Equal((refused, refused), (End(3, 50), mira.Call("gold_scene_fight", [4]).Int(0)));

        // Without a fight it brings the best share so far, as long as there are tries.
        Assert.Equal((0, refused), (mira.Call("gold_scene_quickly_fight", [3]).Int(0), mira.Call("gold_scene_quickly_fight", [3]).Int(0)));
        Assert.Equal(2, mira.Call("gold_scene_get_today_times")[1].Int(0));
        harbour.Ahead += TimeSpan.FromDays(1);
        Assert.Equal(0, mira.Call("gold_scene_get_today_times")[1].Int(0));

        // One that ends past five was a try of the day before.
        Assert.Equal(0, mira.Call("gold_scene_fight", [3]).Int(0));
        harbour.Ahead += TimeSpan.FromDays(1);
        Assert.Equal((0, 0), (End(3, 50), mira.Call("gold_scene_get_today_times")[1].Int(0)));

        // Whoever has done any harm doesn't go home with nothing.
        Assert.Equal(0, mira.Call("experience_scene_fight", [1]).Int(0));
        harbour.Ahead += TimeSpan.FromSeconds(60);
        Assert.NotEmpty(mira.Call("experience_scene_fight_over", [1, 1])[1][0]);
    }

    /// <summary>Client and server agree on what each says.</summary>
    [Fact]
    public void TheSameFightsAreScenesForWhoeverAsksSo()
    {
        const int rock = 3, scene = 30002, stage = 3000203;
        using var harbour = Harbour.Grown(30, "mira");
        var mira = harbour["mira"];
        Assert.Contains(mira.Call("get_active_scene_info", [rock])[1], entry => entry.Int(0) == scene);
        var token = mira.Call("start_active_scene", [rock, scene, stage, JsonValue.List(9001)])[1][0].Text(0);
        harbour.Ahead += TimeSpan.FromSeconds(60);
        var gulls = mira.Record.Int("golds");
        Assert.Equal(refused, mira.Call("balance_active_scene", [rock, scene, stage, 3, 0, 50, "another", JsonValue.List()]).Int(0));
        var end = new ProtoBalanceActiveScene();
        Assert.True(end.ParseFromJSON(mira.Call("balance_active_scene", [rock, scene, stage, 3, 0, 50, token, JsonValue.List()])));
        Assert.Equal((gulls + 18200 / 2, 30), (end.golds, end.lv));

        // The rest of the day's tries at once.
        var spared = new ProtoActiveSuperChallenge();
        Assert.True(spared.ParseFromJSON(mira.Call("active_super_challenge", [rock, scene, stage, 1])));
        Assert.Equal((end.golds + 18200 / 2, 0), (spared.golds, spared.result));
        Assert.Equal(refused, mira.Call("active_super_challenge", [rock, scene, stage, 1]).Int(0));
    }

    [Fact]
    public void FiveWhoCanBeBeatenHaveThePartAndTwoLeaveTheirPocketsOpen()
    {
        const int fight = 0;
        using var harbour = Harbour.Grown(30, "mira");
        var mira = harbour["mira"];
        var part = harbour.Look(server => server.Design.Tables.Rows<Tables.TreasureFragmentArrayTable>().First().Fragments[0]);
        JsonValue Five() => mira.Call("snatch_match_oppo")[1].Pairs.Single().Value;
        var (today, team) = (Five(), JsonValue.List());
        Assert.Equal((5, 2), (today.Count, today.Count(captain => captain.Int(7) == 1)));
        Assert.All(today, captain => Assert.InRange(captain.Int(1), 22, 25));
        Assert.Equal(0, mira.Call("snatch_treasure_enter_scene", [part, 1, fight, team, today[0].Text(0)]).Int(0));
        harbour.Ahead += TimeSpan.FromDays(1);
        Assert.NotEqual(today.Select(captain => captain.Text(0)), Five().Select(captain => captain.Text(0)));
    }

    [Fact]
    public void TheyCanBeBeatenAlsoByWhomAllWhoCameLaterHaveOutgrown()
    {
        string[] later = ["corvin", "ottie", "tib", "wren"];
        using var harbour = new Harbour(new JsonValue { ["level"] = 25 }, ["mira", .. later]);
        foreach (var name in later) harbour.Look(server => server.Store[$"players/{harbour.Ids[name]}"]["record"]["level"] = 60);
        Assert.All(harbour["mira"].Call("snatch_match_oppo")[1].Pairs.Single().Value, captain => Assert.InRange(captain.Int(1), 17, 25));
    }

    [Fact]
    public void EachFlagOfALandingIsWonOnce()
    {
        const int tower = 1, hero = 9001;
        using var harbour = Harbour.Grown(30, "mira");
        var mira = harbour["mira"];
        var landing = mira.Call("tower_max_info", [tower])[1].Last().Int(0);
        int Flags() => harbour.Look(server => server.Sessions.Single().Role["tower"].Int("flags"));
        var before = Flags();
        // One at first; the other two when he is better; none when he is worse again.
        foreach (var (won, flags) in new[] { (1, 1), (3, 3), (2, 3) })
        {
            var token = mira.Call("tower_enter_scene", [tower, landing, [hero]])[1].Text(0);
            harbour.Ahead += TimeSpan.FromMinutes(2);
            Assert.Equal(0, mira.Call("tower_end_scene", [tower, landing, [hero], won, 1, token]).Int(0));
            Assert.Equal(before + flags, Flags());
        }
    }

    [Fact]
    public void AllFourDoorsOnTheStairsStandOpenFromTheStart()
    {
        const int opens = 24;
        using var harbour = Harbour.Grown(opens, "mira");
        Assert.Equal(4, harbour["mira"].Call("get_challenge_scene_info")[1][0].Count);
    }

    [Fact]
    public void TheFirstPartOfAGemComesFromTheStory()
    {
        const int chapter = 10004, captain = 9001;
        using var harbour = Harbour.Grown(17, "mira");
        var mira = harbour["mira"];
        Assert.Empty(mira.Call("treasure_fragment_info")[1]);
        for (var stage = 1; stage <= 8; stage++)
        {
            var begun = mira.Call("start_scene", [1, chapter, chapter * 100 + stage, 0, JsonValue.List(captain)]);
            harbour.Ahead += TimeSpan.FromMinutes(1);
            if (begun.Int(0) == 0) mira.Call("balance_scene", [1, chapter, chapter * 100 + stage, 3, 1, begun[1][0].Text(0)]);
        }
        Assert.NotEmpty(mira.Call("treasure_fragment_info")[1]);
    }

    [Fact]
    public void QuickCaptainsStandOnTheWallAndEarnPrizes()
    {
        using var harbour = Harbour.Grown(30, "mira", "corvin");
        JsonValue Wall(string who) => harbour[who].Call("global_gold_scene_get_rank_data", [9])[1];
        foreach (var (who, share, time) in new[] { ("mira", 100, 14_000), ("corvin", 99, 20_000), ("corvin", 100, 900) })
        {
            Assert.Equal(0, harbour[who].Call("global_gold_scene_fight", [9]).Int(0));
            harbour.Ahead += TimeSpan.FromSeconds(40);
            Assert.Equal(0, harbour[who].Call("global_gold_scene_fight_over", [9, share, time]).Int(0));
        }
        // Only a boss who is beaten counts, and no time that nobody can reach.
        Assert.Equal((14_000, "[1,1,1,1,0]"), (Wall("mira").Int(3), Wall("mira")[2].ToString()));
        Assert.Equal("[0,0,0,0,0]", Wall("corvin")[2].ToString());
        var (place, wall) = (Wall("mira").Int(1), Wall("corvin")[0]);
        Assert.Equal((0, harbour.Ids["mira"], 50), (Wall("corvin").Int(1), wall[place - 1].Long(1), wall.Count));
        Assert.Equal((0, refused, refused), (harbour["mira"].Call("global_gold_scene_receive_achivement_reward", [9, 3]).Int(0),
            harbour["mira"].Call("global_gold_scene_receive_achivement_reward", [9, 3]).Int(0),
            harbour["mira"].Call("global_gold_scene_receive_achivement_reward", [9, 4]).Int(0)));
    }
}
