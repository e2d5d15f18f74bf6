using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>What authors hang on things that fights show.</summary>
public sealed class MotionTests : TestGame
{
    [Theory]
    [InlineData(false), InlineData(true)]
    public void WhateverFollowsAPathStaysThereOrBeginsAnew(bool repeat)
    {
        LinePointInfo[] way = [new(default, false, false), new(default, false, false), new(new(3, 0, 0), true, true),
            new(new(6, 0, 0), false, false)];
        var node = new Node("Boat");
        var mover = node.Add(new MoveByMovePath { movePath = new(1, 8, way), moveSpeed = 3, currentDistance = -5, repeat = repeat });
        Frames(46);
        Assert.Equal(4.5f, node.Position.X, 0.2f);
        Assert.Equal(1, node.Forward.X, 0.01f);
        Frames(20);
        Assert.Equal(repeat ? 0.4f : 6, node.Position.X, 0.35f);
        Assert.True(mover.currentDistance < 6.2f);
    }

    [Fact]
    public void WhatAFighterHoldsGoesForSomeSteps()
    {
        var model = new Node("avatar");
        var (hand, hat) = (new Node("WeaponR", new Node("Hand", model)), new Node("Hat", model));
        var switches = model.Add<SwitchNode>();
        switches.Swith("weapon", 2, show: false, usePath: true);
        switches.Swith("Hat", 0, show: false, usePath: true);
        switches.Swith("Nose", 0, show: false, usePath: true);
        Assert.Equal((Vector3.Zero, false), (hand.LocalScale, hat.Active));
        // A motion puts it back.
        hand.LocalScale = Vector3.One;
        Frames();
        Assert.Equal(Vector3.Zero, hand.LocalScale);
        Frames(5);
        Assert.Equal((Vector3.One, true), (hand.LocalScale, hat.Active));
        switches.Swith("weapon", 99, show: false, usePath: false);
        switches.Enabled = false;
        Assert.Equal(Vector3.One, hand.LocalScale);
    }

    [Fact]
    public void WhoHasEndedFadesAndABossIsNamed()
    {
        var node = new Node("Clip");
        node.NeedBox();
        var (waits, fades) = (node.Add<SpineFadeout>(), new Node("Other").Add(new SpineFadeout { waitAnimation = false }));
        Frames(20);
        // Without a movement there is nothing to wait for.
        Assert.Equal((false, false, true), (waits.CanStart, waits.IsFadeoutEnd, fades.IsFadeoutEnd));

        var page = new Node("Page");
        var name = new Node("LblBossName0", new Node("GrpBossName", page)).Add<Label>();
        page.Add(new BossTimeConfigData { bossName = "Gaffer Moule" });
        page.Add(new BossTimeConfigData { bossName = "Rubric" });
        var config = page.Add(new BossTimeConfig { selectData = 0.7f });
        Frames();
        config.selectData = 4;
        Frames();
        Assert.Equal(("Rubric", 4), (name.Text, config.currentData));
    }
}
