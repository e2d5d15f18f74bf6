using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

/// <summary>What heroes wear and are raised with, asked for wrongly: it is refused, and nothing is lost or doubled.</summary>
public sealed class WardrobeTests : IDisposable
{
    const int poor = 20, refused = 22, strap = 31101;

    readonly Harbour harbour = Harbour.Grown(40, "mira");
    Sailor Mira => harbour["mira"];
    int Call(string method, params JsonValue[] args) => Mira.Call(method, JsonValue.List(args)).Int(0);

    public void Dispose() => harbour.Dispose();

    JsonValue Sailing => Mira.Call("team_list")[1].First(team => team.Int(2) != 0);
    int[] Crew => [.. Sailing[3].Select(place => place.Int(0)).Where(hero => hero != 0)];
    long[] GemsWorn => [.. Sailing[3].SelectMany(place => place[4]).Select(gem => gem.Long())];
    JsonValue Badges => Mira.Call("badge_list")[1];
    string Owned => $"{Mira.Call("badge_list")} {Mira.Call("treasure_list")} {Mira.Call("equip_list")} {Mira.Call("get_fellow_list")}";

    [Fact]
    public void AGemSitsWithOneHeroAndIsNotConsumedThere()
    {
        var (team, crew, gem) = (Sailing.Int(0), Crew, Mira.Call("treasure_list")[1][0]);
        foreach (var hero in crew) Assert.Equal(0, Call("edit_treasure", team, hero, gem[0]));
        Assert.Single(GemsWorn, gem.Long(0));
        var before = Owned;
        Assert.Equal(refused, Call("treasure_split", gem[0]));
        Assert.Equal(before, Owned);
    }

    [Fact]
    public void ABadgeSitsWithOneHeroAndIsNotConsumedThere()
    {
        var (crew, pair) = (Crew, Badges.Where(badge => badge.Int(1) == strap).ToArray());
        foreach (var hero in crew) Assert.Equal(0, Call("fellow_badge_change", hero, 0, pair[0][3]));
        Assert.Equal(crew[^1], Badges.Single(badge => badge.Int(3) == pair[0].Int(3)).Int(4));
        var before = Owned;
        Assert.Equal((refused, refused), (Call("badge_level_up", pair[1][3], pair[0][3]), Call("badge_level_up", pair[0][3], pair[0][3])));
        Assert.NotEqual(0, Call("badge_merge_star", pair[0][3], pair[1][3], pair[0][3], pair[1][3]));
        Assert.Equal(before, Owned);
    }

    [Fact]
    public void WhoCannotPayRaisesNothing()
    {
        harbour.Edit(role => (role["record"]["golds"], role["items"]) = (0, JsonValue.List()));
        var (hero, piece, before) = (Crew[0], Mira.Call("equip_list")[1][0], Owned);
        Assert.NotEqual(0, Call("equip_levelup", piece[0], 0, 0));
        Assert.Equal(poor, Call("up_fellow_skill", hero, JsonValue.List(1, 0, 0, 0)));
        Assert.NotEqual(0, Call("up_fellow_star", hero, 9));
        Assert.NotEqual(0, Call("potential_inspire", hero, 1, 1));
        // Nobody comes aboard twice.
        Assert.Equal(refused, Call("add_fellow", hero));
        Assert.Equal(before, Owned);
    }

    /// <summary>Two taps at once: the second finds that the first has used it up.</summary>
    [Fact]
    public void TheSamePieceIsMeltedOnce()
    {
        var piece = Mira.Call("equip_list")[1].First(piece => piece.Int(2) == 0 && piece.Int(5) == 0);
        using var other = new Sailor(harbour.Ports);
        other.Login("mira");
        var answers = new[] { other, other }.Select(sailor => sailor.Call("equip_melt", [JsonValue.List(piece[0]), 0]).Int(0)).ToArray();
        Assert.Equal((0, 21), (answers[0], answers[1]));
    }
}
