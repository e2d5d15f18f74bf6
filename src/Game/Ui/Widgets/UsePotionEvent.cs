namespace Velmora.Game;

/// <summary>A tap uses something once. Held down, it is used again and again, quicker and quicker.</summary>
public sealed class UsePotionEvent : Component, IPressed
{
    /// <summary>Seconds of holding, and the frames that one use takes until then.</summary>
    static readonly (float Until, int Frames)[] paces = [(0.6f, 25), (1, 20), (2, 10), (4, 5), (float.MaxValue, 2)];

    bool mIsPressingDown, held;
    /// <summary>Not a tap.</summary>
    internal bool IsHeld => held;
    PointerEvent? finger;
    float mPressDownTime;

    /// <summary>Seconds until a press is a hold.</summary>
    public float PressTime { get; set; } = 0.35f;
    /// <summary>The frames that one use takes after so many seconds.</summary>
    public Func<float, int> Pace { get; set; } = held => Array.Find(paces, pace => held <= pace.Until).Frames;
    /// <summary>Uses one and gets the frames for it. False ends the hold.</summary>
    public Func<int, bool>? Use { get; set; }
    /// <summary>The last use can still be seen; the next one waits.</summary>
    public Func<bool>? Busy { get; set; }

    /// <summary>Until then it waits.</summary>
    internal double Rests { get; set; }

    /// <summary>For the button beside it.</summary>
    public void Click() { if (!held) Use?.Invoke(Pace(0)); }

    void IPressed.Down(PointerEvent touch) =>
        (mIsPressingDown, held, mPressDownTime, finger) = (Node.Get<Button>() is not { Interactable: false }, false, 0, touch);
    void IPressed.Up(PointerEvent touch) => mIsPressingDown = false;
    // Hidden while it is held, it must not go on when it is shown again.
    protected override void OnDisabled() => mIsPressingDown = false;

    protected override void OnFixedStep()
    {
        // Whoever drags wants to scroll.
        if (!mIsPressingDown || !held && finger is { Dragging: true }) return;
        // Something lies over it by now, or the finger has left it.
        if (held && finger is not null && World.Interface.Pointer.At(finger.Place)?.IsWithin(Node) != true)
        {
            mIsPressingDown = false;
            return;
        }
        mPressDownTime += Clock.Delta;
        if (mPressDownTime <= PressTime || Busy?.Invoke() == true) return;
        held = true;
        mIsPressingDown = Use?.Invoke(Pace(mPressDownTime)) == true;
    }
}
