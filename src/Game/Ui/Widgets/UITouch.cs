using System.Numerics;

namespace Velmora.Game;

/// <summary>Shows where the player touches, and follows a finger that stays down. It covers the whole page, so that places fit.</summary>
public sealed class UITouch : Component
{
    const float touchTime = 0.5f, dragTime = 0.3f;

    /// <summary>The marks; without them, the children "Touch" and "Drag".</summary>
    public Node? TouchEffectTemplate { get; set; }
    public Node? DragEffectTemplate { get; set; }

    float touched, dragged;
    Pointer Pointer => World.Interface.Pointer;

    protected override void OnCreated() => Pointer.Touched.Add(Touched);
    protected override void OnDestroyed() => Pointer.Touched.Remove(Touched);

    protected override void OnStart()
    {
        (TouchEffectTemplate ??= Node.Find("Touch"))?.Active = false;
        (DragEffectTemplate ??= Node.Find("Drag"))?.Active = false;
    }

    // In battle only the finger itself is followed.
    void Touched(Node? on)
    {
        (touched, dragged) = (touchTime, dragTime);
        if (!GameMgr.Instance.InBattle) Put(TouchEffectTemplate, Pointer.Fingers.Last().Place);
    }

    void Put(Node? mark, Vector2 place)
    {
        if (!mark.IsAlive()) return;
        mark.NeedBox().Place = place - new Vector2(Drawing.Width, Drawing.Height) / 2;
        if (Clock.Scale > 0.01f) mark.Active = true;
    }

    protected override void OnFrame()
    {
        if (Pointer.Fingers.FirstOrDefault() is { } finger) { dragged = dragTime; Put(DragEffectTemplate, finger.Place); }
        else if (touched <= 0) dragged -= Clock.Delta;
        touched -= Clock.Delta;
        if (touched <= 0) TouchEffectTemplate.IfAlive()?.Active = false;
        if (dragged <= 0) DragEffectTemplate.IfAlive()?.Active = false;
    }
}
