using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class GearTests
{
    const int poor = 20, gone = 21, refused = 22;

    /// <summary>Blessings and refines are kept as counts, whatever attribute the tables make of them.</summary>
    [Theory]
    [InlineData(5001, PlayerActor.Attr_Dodge), InlineData(5002, PlayerActor.Attr_Crit)]
    [InlineData(5010, PlayerActor.Attr_CritResistance), InlineData(5011, PlayerActor.Attr_Accuracy)]
    public void WhatIsKeptOfGemsAndGearCountsInFights(int gem, int attribute)
    {
        const int blessing = 80, coat = 7058, ring = 7060;
        using var game = new RealFights();
        using var harbour = Harbour.Grown(45, "mira");
        var role = harbour.Look(server => server.Sessions.Single().Role.Copy());
        var place = role["teams"][0][3][0];
        var stone = role["gems"].Single(one => one.Long(0) == place[4].Long(0));
        PlayerActor Fighter() => BattleShareData.ParseTeamData(People.Muster(role), out _).Single(hero => hero.ID == place.Int(0));

        (stone[1], stone[4]) = (gem, JsonValue.List(0, 0, 0));
        var plain = Fighter().GetAttr(attribute);
        stone[4] = JsonValue.List(0, blessing, 9);
        Assert.Equal(plain + blessing, Fighter().GetAttr(attribute), 0.1);
        var shown = new GemItem(Reading.Record<GemRecord>(stone));
        Assert.Equal((attribute, blessing), (shown.FightAttrType, shown.BlessFightAttr));

        foreach (var (item, woken) in new[] { (coat, PlayerActor.Attr_CritResistance), (ring, PlayerActor.Attr_Crit) })
        {
            var piece = role["equipment"].Single(one => one.Int(2) == place.Int(0) && one.Int(1) % 8 == item % 8);
            (piece[1], piece[4]) = (item, 0);
            plain = Fighter().GetAttr(woken);
            piece[4] = 5;
            Assert.True(Fighter().GetAttr(woken) > plain);
        }
    }

    /// <summary>What somebody wears stays with him, and nothing is raised for nothing, whatever a client asks.</summary>
    [Fact]
    public void WhoeverIsRefusedHasLostNothing()
    {
        using var harbour = Harbour.Grown(45, "mira");
        var mira = harbour["mira"];
        T Own<T>(Func<JsonValue, T> look) => harbour.Look(server => look(server.Sessions.Single().Role));
        int Try(string method, JsonValue args)
        {
            var before = Own(role => role.ToString());
            var code = mira.Call(method, args).Int(0);
            Assert.Equal(before, Own(role => role.ToString()));
            return code;
        }

        // A badge that is worn is neither sewn on nor together with others. It is [_, item, _, number, wearer, star, …].
        var badges = Own(role => role["badges"].Copy());
        var worn = badges.First(badge => badge.Int(4) != 0);
        var equals = badges.Where(badge => badge.Int(4) == 0 && badge.Int(5) == worn.Int(5)).Take(3).Select(badge => badge[3].Copy());
        Assert.Equal(refused, Try("badge_merge_star", JsonValue.ListOf([.. equals, worn[3].Copy()])));
        var pair = badges.Where(badge => badge.Int(4) == 0).GroupBy(badge => badge.Int(1)).First(kind => kind.Count() > 1).ToArray();
        Assert.Equal(0, mira.Call("fellow_badge_change", [worn.Int(4), worn.Int(3), pair[0].Int(3)]).Int(0));
        Assert.Equal(refused, Try("badge_level_up", [pair[1].Int(3), pair[0].Int(3)]));
        // One that cannot grow any more takes no other.
        harbour.Look(server => server.Sessions.Single().Role["badges"].First(badge => badge.Int(3) == pair[0].Int(3))[6] = BagRules.HighestBadge);
        Assert.Equal(refused, Try("badge_level_up", [pair[0].Int(3), pair[1].Int(3)]));

        // The same gem on two heroes is on the second one.
        var heroes = Own(role => role["teams"][0][3].Select(place => place.Int(0)).Take(2).ToArray());
        var gem = Own(role => role["teams"][0][3][0][4].Long(0));
        Assert.Equal(0, mira.Call("edit_treasure", [0, heroes[1], gem, 0]).Int(0));
        Assert.Equal([[], [gem]], Own(role => role["teams"][0][3].Take(2).Select(place => place[4].Select(worn => worn.Long()).ToArray())));
        Assert.Equal(refused, Try("treasure_split", [gem]));

        // Two taps at once: a gem melts once.
        var free = Own(role => role["gems"].Select(held => held.Long(0))
            .Except(role["teams"][0][3].SelectMany(place => place[4]).Select(worn => worn.Long())).First());
        Assert.Equal((0, gone), (mira.Call("treasure_split", [free]).Int(0), Try("treasure_split", [free])));

        // Without money nothing grows.
        harbour.Edit(role => role["record"]["golds"] = role["record"]["credits"] = 0);
        mira = harbour["mira"];
        var piece = Own(role => role["equipment"][0].Long(0));
        Assert.Equal((poor, refused, poor), (Try("treasure_up_star", [gem, JsonValue.List()]), Try("equip_levelup", [piece, 0, 0]),
            Try("badge_merge_star", JsonValue.ListOf(badges.Where(badge => badge.Int(5) == 1).Take(4).Select(badge => badge[3].Copy())))));
    }
}
