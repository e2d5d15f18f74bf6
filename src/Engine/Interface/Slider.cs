namespace Velmora.Engine;

/// <summary>
/// Shows a value as the length of a bar. With a knob the player can drag it. Values beyond the ends are cut.
/// </summary>
[Scripted]
public sealed class Slider : Control, IDragged
{
    float value;
    public Signal<float> Changed { get; } = new();

    public float Least { get; set { field = value; Value = this.value; } }
    public float Most { get; set { field = value; Value = this.value; } } = 1;
    /// <summary>Only whole numbers.</summary>
    public bool Whole { get; set; }
    /// <summary>Writing another value raises <see cref="Changed"/> inside the assignment.</summary>
    public float Value
    {
        get => value;
        set
        {
            value = float.IsNaN(value) ? Least : Math.Clamp(Whole ? MathF.Round(value) : value, Least, Math.Max(Least, Most));
            if (this.value == value) return;
            this.value = value;
            // What has just come into sight shows its value at once, and so does a page that is still being filled.
            var seen = Running && Clock.Frame != began && Surface.Of(Node) is { Running: true };
            if (Seconds > 0 && seen) (from, passed) = (shown, 0); else Place(Share);
            Changed.Raise(value);
        }
    }
    /// <summary>How long the bar takes to show another value.</summary>
    public float Seconds { get; set; }
    public float Share => Most > Least ? (value - Least) / (Most - Least) : 0;

    /// <summary>What grows with the value. It begins at the left edge of the slider.</summary>
    public Node? Bar { get; set; }
    public Node? Knob { get; set; }

    protected override bool Catches => Knob is not null;
    protected override void OnEnabled() { base.OnEnabled(); began = Clock.Frame; Place(Share); }
    protected override void OnAnimate()
    {
        if (shown == Share) return;
        passed += Clock.RealDelta;
        Place(passed < Seconds ? from + (Share - from) * ValueTrack.Curve(Ease.Out, passed / Seconds) : Share);
    }

    // A layout or a stretched parent may give it another size at any time.
    protected override void OnLayout() { if (Node.NeedBox().Size != placed) Place(shown); }
    System.Numerics.Vector2 placed;
    float shown, from, passed;
    int began = -1;

    void Place(float share)
    {
        shown = share;
        var size = placed = Node.NeedBox().Size;
        if (Bar?.Box is { } bar)
        {
            Bar.Active = share > 0;
            // Shorter than its height, its round ends would no longer fit the track.
            bar.PlaceAt(0, 0, Math.Max(size.Y, size.X * share), size.Y);
        }
        if (Knob?.Box is { } knob) knob.PlaceAt(size.X * share - knob.Width / 2, (size.Y - knob.Height) / 2, knob.Width, knob.Height);
    }

    protected override void OnDown(PointerEvent touch) => Follow(touch);
    void IDragged.Drag(PointerEvent touch) => Follow(touch);

    void Follow(PointerEvent touch)
    {
        if (!Usable || Knob is null) return;
        var rect = Node.NeedBox().Rect;
        Value = Least + (Node.ToLocal(Interface.InWorld(touch.Place)).X - rect.X) / Math.Max(1, rect.Width) * (Most - Least);
    }
}
