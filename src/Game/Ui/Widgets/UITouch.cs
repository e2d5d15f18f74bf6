using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// Shows where the player touches, for a moment or as long as the finger stays down. It covers the whole page, so that places fit.
/// </summary>
public sealed class UITouch : Component
{
    const float touchTime = 0.5f, dragTime = 0.3f;

    /// <summary>The marks; without them, the children "Touch" and "Drag".</summary>
    public Node? TouchEffectTemplate { get; set; }
    public Node? DragEffectTemplate { get; set; }

    float touched, dragged;
    bool pressed;
    PointerEvent finger = new();
    Pointer Pointer => World.Interface.Pointer;

    protected override void OnCreated() => Pointer.Touched.Add(Touched);
    protected override void OnDestroyed() => Pointer.Touched.Remove(Touched);

    protected override void OnStart()
    {
        (TouchEffectTemplate ??= Node.Find("Touch"))?.Active = false;
        (DragEffectTemplate ??= Node.Find("Drag"))?.Active = false;
    }

    // A tap on a touchpad is over before the next frame.
    void Touched(Node? on) => (pressed, touched, finger) = (true, touchTime, Pointer.Fingers.FirstOrDefault(finger));

    void Put(Node? mark)
    {
        if (!mark.IsAlive()) return;
        mark.NeedBox().Place = finger.Place - new Vector2(Drawing.Width, Drawing.Height) / 2;
        if (Clock.Scale > 0.01f) mark.Active = true;
    }

    protected override void OnFrame()
    {
        var held = Pointer.Fingers.Any();
        finger = Pointer.Fingers.FirstOrDefault(finger);
        if (pressed)
        {
            dragged = dragTime;
            // In battle only the smaller mark is seen.
            if (!GameMgr.Instance.InBattle) Put(TouchEffectTemplate);
        }
        if (dragged > 0) Put(DragEffectTemplate); else DragEffectTemplate.IfAlive()?.Active = false;
        if (!held && touched <= 0)
        {
            pressed = false;
            TouchEffectTemplate.IfAlive()?.Active = false;
        }
        if (touched > 0) touched -= Clock.RealDelta;
        if (touched <= 0 && !held) dragged -= Clock.RealDelta;
    }
}
