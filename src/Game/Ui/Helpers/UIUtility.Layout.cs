/*
 * Moves and places widgets by handing values to components on their nodes. The static methods only
 * set up or stop; UIFollowTarget does its own work in OnLate, which reads its properties anew on
 * each run, so a changed target, camera or offset counts from the next one.
 */
using System.Numerics;

namespace Velmora.Game;

partial class UIUtility
{
    public static void SetHorizontalLayoutState(Arrange? hlg, bool b) { if (hlg is not null) hlg.Enabled = b; }

    public static void RunTimeMoveUIElement(Node? go, Vector3 start, Vector3 end, float time, float delayStartTime)
    {
        if (!go.IsAlive()) return;
        var mover = go.Need<RuntimeMoveUIElement>();
        (mover.start, mover.end, mover.time, mover.delayStartTime) = (start, end, time, delayStartTime);
        // All four values are in place before Reset and the switch, so neither meets those of an
        // earlier move.
        mover.Reset();
        mover.Enabled = true;
    }
    public static void StopRunTimeMoveUIElement(Node? go)
    {
        if (go.IfAlive()?.Get<RuntimeMoveUIElement>() is { Enabled: true } mover) mover.Stop();
    }

    /// <summary>Pins a widget to something in a scene.</summary>
    public static void SetUIFollowTarget(Node? uiElement, Node? targetGo, Camera? cam, Vector2 offset)
    {
        if (!uiElement.IsAlive() || !targetGo.IsAlive()) return;
        var pin = uiElement.Need<UIFollowTarget>();
        (pin.followTarget, pin.camera3D, pin.offset) = (targetGo, cam, offset);
    }
}

/// <summary>Keeps a widget over something that a camera sees.</summary>
[Scripted]
public sealed class UIFollowTarget : Component
{
    public Node? followTarget { get; set; }
    public Camera? camera3D { get; set; }
    /// <summary>In units of the page.</summary>
    public Vector2 offset { get; set; }

    protected override void OnLate()
    {
        if (!followTarget.IsAlive() || !camera3D.IsAlive()) return;
        var seen = camera3D.ToViewport(followTarget.Position);
        // The middle of the view, 0.5, becomes 0: with a Drawing.Width of 1000, a seen.X of 0.75
        // gives 250, plus offset.X.
        Node.NeedBox().Place = offset + new Vector2((seen.X - 0.5f) * Drawing.Width, (seen.Y - 0.5f) * Drawing.Height);
    }
}
