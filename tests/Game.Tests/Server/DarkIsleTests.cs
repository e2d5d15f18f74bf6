using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

/// <summary>The Dark Isles, as the server sees them.</summary>
public sealed class DarkIsleTests
{
    const int refused = 22, caves = 6, minutes = 60;

    [Fact]
    public void ALampLeadsThroughSixCavesAndNoFurther()
    {
        using var harbour = Harbour.Grown(31, "mira");
        var mira = harbour["mira"];
        int Ask(string what, params JsonValue[] args) => mira.Call("badge_game_" + what, JsonValue.List(args)).Int(0);
        // The first isle was passed on the way to this level. The third one is still too dark.
        Assert.Equal((refused, refused, 0), (Ask("enter_scene", 201), Ask("choose_level", 3, 3), Ask("choose_level", 2, 2)));
        Assert.Equal((refused, refused, refused), (Ask("enter_scene", 202), Ask("enter_scene", 101), Ask("fight_over")));

        for (var cave = 1; cave <= caves; cave++)
        {
            var before = mira.Record.Int("energy");
            Assert.Equal($"[0,[{mira.Record.Int("credits")},{before - 5 * cave}]]",
                mira.Call("badge_game_enter_scene", [200 + cave]).ToString());
            // twice at once costs nothing more; nobody is that quick
            Assert.Equal((refused, refused), (Ask("enter_scene", 200 + cave), Ask("fight_over")));
            harbour.Ahead += TimeSpan.FromSeconds(30);
            var (gains, state) = (mira.Call("badge_game_fight_over")[1][0], mira.Call("badge_game_get_game_info")[1].Last());
            Assert.Equal(refused, Ask("fight_over"));
            if (cave == caves) Assert.Contains(gains, gain => gain.Int(0) == 28);                       // the last one always has a badge
            Assert.Equal((2, cave == caves ? 1 : 0), (state.Int(0), state.Int(5)));
            // With an odd door, the way is not over yet.
            Assert.Equal(cave == caves && state.Int(2) == 0 ? 0 : 200 + cave, state.Int(4));
        }
    }

    [Fact]
    public void TheOddDoorStandsForHalfAnHour()
    {
        using var harbour = Harbour.Grown(31, "mira", "corvin");
        void Door(string who, int last) =>
            harbour.Edit(role => role["dark isles"]["isles"]["1"] = JsonValue.List(1, 0, 107, Server.ServerTime.Now, last, 1), who);
        JsonValue State(string who) => harbour[who].Call("badge_game_get_game_info")[1][0];

        Door("mira", 106);
        Assert.Equal((0, 0), (harbour["mira"].Call("badge_game_choose_level", [1, 1]).Int(0),
            harbour["mira"].Call("badge_game_enter_scene", [107]).Int(0)));
        // the one behind it has to be fought
        Assert.Equal(refused, harbour["mira"].Call("badge_game_fight_over").Int(0));
        harbour.Ahead += TimeSpan.FromSeconds(30);
        var badge = harbour["mira"].Call("badge_game_fight_over")[1][0].First(gain => gain.Int(0) == 28);
        // one star more than the caves have
        Assert.Equal((2, 0, 0), (badge.Int(1) % 100, State("mira").Int(2), State("mira").Int(4)));

        // In the middle of the way it goes alone; with all caves seen, the way ends with it.
        foreach (var (last, then) in new[] { (103, 103), (106, 0) })
        {
            Door("corvin", last);
            Assert.Equal(107, State("corvin").Int(2));
            harbour.Ahead += TimeSpan.FromMinutes(minutes);
            Assert.Equal((0, then), (State("corvin").Int(2), State("corvin").Int(4)));
        }
        Assert.Equal(refused, harbour["corvin"].Call("badge_game_restart").Int(0));
    }

    [Fact]
    public void WhoeverKnowsAnIsleSweepsWhatIsLeftOfIt()
    {
        using var harbour = Harbour.Grown(52, "mira");
        var mira = harbour["mira"];
        Assert.Equal(refused, mira.Call("badge_game_fastPassIsland", [5]).Int(0));
        mira.Call("badge_game_choose_level", [4, 4]);
        // A cave that was won before takes no time.
        Assert.Equal((0, 0), (mira.Call("badge_game_enter_scene", [401]).Int(0), mira.Call("badge_game_fight_over").Int(0)));
        if (mira.Call("badge_game_get_game_info")[1][3].Int(2) != 0) mira.Call("badge_game_restart");
        var swept = mira.Call("badge_game_fastPassIsland", [4])[1];
        Assert.Equal(100 - 7 * caves, swept.Int(1));
        Assert.Contains(swept[2], gain => gain.Int(0) == 28);
    }
}
