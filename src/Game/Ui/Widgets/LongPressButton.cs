namespace Velmora.Game;

/// <summary>Tells when it has been held down for a while, once or again and again. The click of a button beside it stays.</summary>
[Scripted]
public sealed class LongPressButton : Component, IPressed
{
    public Signal onLongPress { get; } = new();
    /// <summary>It was let go after at least one long press.</summary>
    public Signal onLongPressEnd { get; } = new();
    /// <summary>In seconds.</summary>
    public float pressTime { get; set; } = 1;
    public bool repeatable { get; set; }

    PointerEvent? finger;
    bool invoked;
    float downTime;

    void IPressed.Down(PointerEvent touch) => finger = touch;
    void IPressed.Up(PointerEvent touch) => Reset();
    // Hidden while it is held, it must not go on counting when it is shown again.
    protected override void OnDisabled() => Reset();

    public void Reset()
    {
        var ended = invoked;
        (finger, invoked, downTime) = (null, false, 0);
        if (ended) onLongPressEnd.Raise();
    }

    protected override void OnFrame()
    {
        if (finger is null) return;
        // Off the button, or dragging something, a finger holds nothing.
        if (finger.Dragging || World.Interface.Pointer.At(finger.Place)?.IsWithin(Node) != true) { Reset(); return; }
        downTime += Clock.Delta;
        if (downTime <= pressTime || invoked && !repeatable) return;
        downTime -= pressTime;
        invoked = true;
        onLongPress.Raise();
    }
}
