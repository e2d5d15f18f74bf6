using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class HelperTests : TestGame
{
    [Theory]
    [InlineData("Lasts %t s, heals %a%% of attack, %B times, chance %r%%", "Lasts 3\u00a0s, heals 15.0% of attack, 2 times, chance 25.0%")]
    [InlineData("%%a %c %T", "%15.0 %c %T")]
    [InlineData("no code", "no code")]
    public void DescriptionsTakeTheirNumbers(string template, string text) =>
        Assert.Equal(text, QivHelper.FormatDescription(template, 3, [1500, 2], 0.25f, 0, 1, 0));

    [Fact]
    public void DescriptionsShowWhatTheNextLevelBrings()
    {
        Assert.Equal("15.0 → 20.0, 1500 → 2000", QivHelper.FormatDescription("%a → %(a+1), %A → %(A+1)", 0, [1500], [2000], 0, 0, 1, 0));
        Assert.Equal("15.0(+5.0%)%, 3\u00a0s", QivHelper.FormatUpgradeDescription("%a%%, %t s", 3, [1500], 0, 0, [500], 0, 0, 1, 0));
    }

    [Theory]
    [InlineData(2.5f, 0, "3"), InlineData(15, 1, "15.0"), InlineData(0.125f, 2, "0.13"), InlineData(-2.5f, 0,
        "-3"), InlineData(-0.4f, 0, "0")]
    public void HalvesAreRoundedAsPeopleDo(float value, int decimals, string text) =>
        Assert.Equal(text, QivHelper.Number(value, decimals));

    [Fact]
    public void BattlesRoundHalvesToTheEvenNumber()
    {
        Assert.Equal([2, 4, 0.12f],
            new[] { QivHelper.RoundFloat(2.5f, 1), QivHelper.RoundFloat(3.5f, 1), QivHelper.RoundFloat(0.125f, 100) });
        Assert.Equal((-2, int.MaxValue, 0),
            (QivHelper.CompareUnScrict(0.5f, 1.5f, 1), QivHelper.Round(1e20f), QivHelper.Round(float.NaN)));
        Assert.False(QivHelper.FEqual(1, 1.1f, 0.1f));
    }

    [Theory]
    [InlineData(2, 5, true), InlineData(2, -5, false), InlineData(0, 5, false), InlineData(0, 0, true)]
    public void DirectionsAreComparedWithoutTheirLength(float first, float second, bool same) =>
        Assert.Equal(same, QivHelper.DirEqual(new(0, first, 0), new(0, second, 0), 0.01f));

    [Fact]
    public void LinesKnowTheirClosestPoints()
    {
        Assert.Equal(1, QivHelper.MinSqrDistanceOfLine(default, Vector3.UnitX, new(5, 1, 0), Vector3.UnitX, out var t1, out var t2));
        Assert.Equal((0, -5), (t1, t2));
        Assert.Equal(4, QivHelper.MinSqrDistanceOfLine(default, Vector3.UnitX, new(3, 7, 2), Vector3.UnitY, out t1, out t2));
        Assert.Equal((3, -7), (t1, t2));
    }

    [Theory]
    [InlineData(-5, 1, 1, true), InlineData(-5, 1, -1, false)] // towards it, away from it
    [InlineData(0.5f, 1, -1, true), InlineData(-5, 4, 1, false)] // from inside, over it
    [InlineData(-5, 2.5f, 1, true)] // just above its end
    public void ARayHitsACylinderWithinItsRadius(float from, float high, float towards, bool hit) =>
        Assert.Equal(hit, QivHelper.RayHitCheckCylinder(new(new(from, high, 0), Vector3.UnitX * towards), default, 1, 2));

    [Fact]
    public void PlacesInTablesAreNumbersOnly()
    {
        Assert.Equal(new(1, 2.5f, 3), QivHelper.ConvertCfgVector3([1, 2.5, 3]));
        Assert.Equal(default, QivHelper.ConvertCfgVector3([1, 2]));
        Assert.Equal(default, QivHelper.ConvertCfgVector2([1, "2"]));
    }

    [Fact]
    public void AnOpponentsLineUpHasEmptyPlaces()
    {
        var hero = new PlayerActor { ID = 9001 };
        var team = LuaMethodTrans.Instance.GetArenaEnemyTeamData([hero, null, null, null, null], 1200)!;
        Assert.Equal((1200, true, 1), (team.CombatPower, team.IsOtherPlayer, team.ActorNumInTeam));
        Assert.Equal([9001, 0, 0, 0, 0], team.TeamActors.Select(member => member!.ActorId));
        Assert.Null(LuaMethodTrans.Instance.GetArenaEnemyTeamData(null, 1));
    }

    [Fact]
    public void TheSearchAndTheSortKeepTheirOrder()
    {
        List<(string Name, int Size)> list = [("b1", 2), ("a", 1), ("b2", 2)];
        Common.SortList(list, (one, other) => one.Size - other.Size);
        Assert.Equal(["a", "b1", "b2"], list.Select(item => item.Name));
        int[] places = [0, 1, 2, 3, 4];
        Assert.Equal((3, 0, 4, -1),
            (BattleOrder.MiddleSearch(places, 2, place => place is 1 or 3), BattleOrder.MiddleSearch(places, -3, _ => true),
            BattleOrder.MiddleSearch(places, 9, _ => true), BattleOrder.MiddleSearch(places, 2, _ => false)));
    }

    [Fact]
    public void AHolderStandsWhereItsObjectStood()
    {
        var ship = new Node("ship") { LocalPosition = new(1, 2, 3) };
        var sail = new Node("sail", ship, active: false) { LocalPosition = new(0, 5, 0), Layer = 4 };
        var holder = QivHelper.CreateTransformHolder(sail)!;
        Assert.Equal(("Holder_sail", false, true, new Vector3(1, 7, 3), ship),
            (holder.Name, holder.Active, sail.Active, sail.Position, holder.Parent));
        Common.SetGameObjectLayerExcept(ship, 7, 1 << 4);
        Assert.Equal((7, 7, 4), (ship.Layer, holder.Layer, sail.Layer));
        Assert.Same(sail, QivHelper.SearchFirstInChildrenByName(ship, "sail"));
    }
}
