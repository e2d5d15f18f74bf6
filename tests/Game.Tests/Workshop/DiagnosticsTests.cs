using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class DiagnosticsTests : TestGame
{
    [Fact]
    public void GizmosShowAxesAndCurves()
    {
        var axes = new GizmosHelpRenderer { drawScale = 2 };
        new Node("Axes").Add(axes);
        axes.DrawArrow(Vector3.Zero, axes.Node.Forward * 2, axes.forwardColor);
        Assert.Equal([Vector3.Zero, new(-0.2f, 0, 1.6f), new(0.2f, 0, 1.6f)], axes.Gizmos.Lines.Select(line => line.From));
        Assert.All(axes.Gizmos.Lines, line => Assert.Equal(new(0, 0, 2), line.To));

        var parent = new Node("Curve");
        for (var i = 0; i < 3; i++) new Node("Point", parent).LocalPosition = new(i, 0, 0);
        var curve = parent.Add<TestCatmullRom>();
        curve.DrawCurve();
        // A cube has twelve edges; there is one at the first point and at each of the 22 that follow, and a line to each of these.
        Assert.Equal(23 * 12 + 22, curve.Gizmos.Lines.Count);
        Assert.Equal(3 * 12, curve.Gizmos.Lines.Count(line => line.Colour == new Colour(1, 0, 0, 1)));
        Assert.Equal(2, curve.Gizmos.Lines[^1].To.X, 0.06);
    }

    [Fact]
    public void A_push_moves_a_body_that_comes_back()
    {
        var node = new Node("Body") { LocalPosition = new(1, 2, 3) };
        var test = node.Add<TestPhysics>();
        Frames(2);
        Assert.Equal((new Vector3(50, 20, 20), new Vector3(-50, -20, -20)), (test.forcePositions[0], test.forcePositions[7]));
        (test.force, test.forceMode, test.autoRecovery, test.selectPositionIndex, test.testForce) =
            (new(0, 3, 0), ForceMode.VelocityChange, false, 0, true);
        Frames(10);
        Assert.False(test.testForce);
        Assert.True(node.Position.Y > 2.3f && test.rb.AngularVelocity != Vector3.Zero);
        test.autoRecovery = true;
        Frames(300);
        Assert.Equal(0, Vector3.Distance(node.Position, new(1, 2, 3)), 0.01);
    }

    [Fact]
    public void A_free_camera_turns_flies_and_comes_back()
    {
        var node = new Node("Eye") { LocalPosition = new(4, 5, 6) };
        var free = node.Add<FreeCameraController>();
        Frames();
        free.OnFireDrag(new(0, 0), new(0, 72));
        Assert.Equal(MathF.Sin(12 * MathF.PI / 180), node.Forward.Y, 0.001);
        free.enableCameraMove = true;
        World.Input.Post(new InputEvent.Touch(TouchKind.Down, new(1280, 360)));
        Frames(10);
        // Nothing happens before half a second.
        Assert.Equal(new(4, 5, 6), node.Position);
        Frames(35);
        Assert.True(node.Position.X > 10);
        World.Input.Post(new InputEvent.Touch(TouchKind.Up, new(1280, 360)));
        Frames();
        free.Enabled = false;
        Assert.Equal((new Vector3(4, 5, 6), 0f), (node.Position, node.Forward.Y));
    }

    [Fact]
    public void FramesAndParticlesAreCounted()
    {
        var frames = new FPSOnly();
        for (var i = 1; i <= 31; i++) frames.Count(i * 0.52 / 31);
        Assert.Equal(59.62, frames.m_fCurrFPS, 0.005);

        var label = new Node("Label").Add<Label>();
        new Node("Spray").Add(new Particles { Burst = 12, Life = new(0.3f, 0.3f), Duration = 0.1f });
        var review = new Node("Review").Add(new ParticleReview { labView = label });
        Frames(4);
        Assert.Equal("PS: 1 Particles: 12, max: 12", label.Text);
        Frames(30);
        Assert.Equal((0, 12), (review.mCurParticleCount, review.mMaxParticleCount));
    }

    [Fact]
    public void SettingsAreChangedFieldByField()
    {
        var tool = new Node("Eye").Add<BattleCameraEmulator>();
        var angle = Switch.All(tool).Single(entry => entry.Name == "config maxFov");
        Assert.Equal((true, false, "44"), (angle.Write("44"), angle.Write("wide"), angle.Text));
        Assert.Equal(44, tool.config.maxFov);
    }
}
