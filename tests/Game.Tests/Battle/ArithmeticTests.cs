using System.Numerics;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>What replays and the server's check rest on, to the last bit.</summary>
public sealed class ArithmeticTests
{
    [Fact]
    public void ChanceIsTheKnownGenerator()
    {
        var random = new BattleRandom(5489);
        Assert.Equal(3499211612, random.NextWord());
        for (var i = 0; i < 9998; i++) random.NextWord();
        Assert.Equal(4123659995, random.NextWord());
        // A single possible value takes no word, everything else takes two.
        BattleRandom one = new(7), other = new(7);
        Assert.Equal(5, one.NextInt(5, 5));
        Assert.InRange(one.NextInt(0, 9), 0, 9);
        other.NextWord();
        other.NextWord();
        Assert.Equal(other.NextWord(), one.NextWord());
        Assert.ThrowsAny<Exception>(() => one.NextInt(int.MinValue, int.MaxValue));
    }

    [Fact]
    public void WholeNumbersForgiveNoise()
    {
        foreach (var (value, grid, whole) in new[] { (2.95f, 0.1f, 3), (2.94f, 0.1f, 3), (2.84f, 0.1f, 2), (-2.95f, 0.1f, -3),
            (2.99f, 0.001f, 2) }) Assert.Equal(whole, LogicBattle.SafeToInt(value, grid));
        foreach (var (value, up) in new[] { (3.0005f, 3f), (3.002f, 4), (-1.2f, -1) }) Assert.Equal(up, LogicBattle.SafeCeil(value));
        foreach (var (value, down) in new[] { (2.9995f, 3f), (2.998f, 2) }) Assert.Equal(down, LogicBattle.SafeFloor(value));
        Assert.Equal((-2, -1), (LogicBattle.AbsCeilToInt(-1.2f), LogicBattle.AbsFloorToInt(-1.8f)));
    }

    [Fact]
    public void DelaysHandOverTheOldestFirstAndSurviveTheirCallbacks()
    {
        var heard = "";
        TimeDelayManager<char> delays = null!;
        delays = new(value =>
        {
            heard += value;
            if (value == 'x') delays.Clear();
            if (value == 'n') delays.Add('m', 0.01f);
        });
        delays.Add('0', 0);
        delays.Add('a', 0.1f);
        delays.Add('b', 0.05f);
        delays.Add('c', 0.1f);
        delays.Add('l', 1);
        // The remainder of repeated subtraction counts: one second is 30 steps, 0.2 s would be 7.
        for (var step = 1; step <= 30; step++, heard += step is 2 or 3 or 4 ? "|" : "") delays.Update(LogicBattle.fixed_delta_time);
        Assert.Equal("0|b|ac|l", heard);
        foreach (var value in "nxy") delays.Add(value, 0.01f);
        delays.Update(1);
        delays.Update(1);
        Assert.Equal("0|b|ac|lnx", heard);

        var steps = new FrameDelayManager<char>(value => heard += value);
        steps.Add('1', 1);
        steps.Add('2', 2);
        steps.Update();
        Assert.EndsWith("x1", heard);
    }

    [Fact]
    public void AFighterLooksAlongTheGroundAndIsHitByItsCylinder()
    {
        var body = new LogicTransform();
        body.LookForward(new(1, 1, 0), default);
        Assert.Equal((new Vector3(1, 0, 0), Vector3.UnitY), (body.Forward, body.Up));
        // Straight up has no direction on the ground; what comes of it must still be numbers.
        body.LookForward(new(0, 1, 0), default);
        Assert.Equal(Vector3.Zero, body.InverseTransformPoint(new(1, 2, 3)));

        var free = new LogicTransform { KeepHorizontalLook = false };
        free.LookForward(new(0, 1, 0), default);
        Assert.Equal((new Vector3(0, 1, 0), new Vector3(0, 0, -1)), (free.Forward, free.Up));
        free.SetPosition(new(1, 2, 3));
        free.SetScale(2);
        var there = free.TransformPoint(new(0.5f, 1, 1.5f));
        Assert.True(QivHelper.FEqual(new(0.5f, 1, 1.5f), free.InverseTransformPoint(there), 1e-6f));

        var child = new LogicTransform();
        child.SetParent(free, keepWorldTransform: false);
        Assert.Equal(free.Position, child.Position);

        // Radius 0.5 and a box 2 wide: 1.5 still touches. The height is compared in whole metres.
        var target = new LogicTransform();
        foreach (var (x, y, height, hit, loose) in new[] { (1.5f, -0.9f, 0f, true, true), (1.50001f, -0.9f, 0, false, false),
            (1.500001f, -0.9f, 0, false, true), (0, 0.05f, 0.2f, true, true), (0, 0.2f, 0.2f, false, false) })
        {
            target.SetPosition(new(x, y, 0));
            Assert.Equal((hit, loose), (target.CheckHitBox(default, Vector3.UnitZ, new(2, height, 4)),
                target.CheckHitBoxUnscrict(default, Vector3.UnitZ, new(2, height, 4))));
        }
    }

    [Fact]
    public void APictureTrailsItsPlace()
    {
        var places = new InterpolateCache();
        places.Reset(default);
        for (var i = 0; i < 5; i++) places.Add(1 + i * 0.1f, new(i, 0, 0));
        foreach (var (time, x, arrived) in new[] { (1.25f, 2.5f, false), (1.4f, 4, true), (0.5f, 0, false) })
        {
            Assert.Equal(arrived, places.Interpolate(time, out var position));
            Assert.Equal(x, position.X, 3);
        }
    }
}
