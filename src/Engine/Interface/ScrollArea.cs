using System.Numerics;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>
/// Lets the player move a larger content within its box. The position runs from 0 to 1: horizontally 0 is the left end,
/// vertically 1 is the top and 0 the bottom.
/// </summary>
[Scripted]
public sealed class ScrollArea : Component, IDragged, IWheeled, IPressed
{
    const float wheelStep = 60;
    Vector2 speed, moved, kept = new(0, 1), told = new(-1);
    bool dragged;

    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;
    /// <summary>The content may be drawn beyond its ends and swings back; otherwise it stops there.</summary>
    public bool Elastic { get; set; } = true;
    /// <summary>What moves; without one, the first child.</summary>
    public Node? Content { get; set; }
    /// <summary>Shows in its parent which part is seen; without one, the child "ScrollBar/Thumb".</summary>
    public Node? Thumb { get; set; }
    /// <summary>The position after every change, by the player or by code.</summary>
    public Signal<Vector2> Changed { get; } = new();

    internal Node? Moved => Content.IfAlive() ?? Node.Children.FirstOrDefault();

    /// <summary>How much of the content lies outside, along each axis.</summary>
    public Vector2 Hidden =>
        Moved?.NeedBox() is { } content ? Vector2.Max(Vector2.Zero, content.Size - Node.NeedBox().Size) : Vector2.Zero;

    /// <summary>How far the content has left its start: to the left, and upwards.</summary>
    public Vector2 Offset
    {
        get
        {
            if (Moved?.Box is not { } content) return Vector2.Zero;
            var (own, local, around) = (content.Rect, Moved.LocalPosition, Node.NeedBox().Rect);
            return new(around.X - (local.X + own.X), local.Y + own.Top - around.Top);
        }
        set
        {
            if (Moved?.Box is not { } content) return;
            var way = value - Offset;
            content.Place += new Vector2(-way.X, way.Y);
        }
    }

    /// <summary>How much of the content lies beyond each side.</summary>
    internal SKRect Further()
    {
        var (hidden, offset) = (Hidden, Offset);
        return new(Side(offset.X, hidden.X), Side(offset.Y, hidden.Y), Side(hidden.X - offset.X, hidden.X),
            Side(hidden.Y - offset.Y, hidden.Y));

        static float Side(float beyond, float all) => all < 1 || beyond < 1 ? 0 : beyond;
    }

    /// <summary>From 0 to 1 along each axis. What was written can be read again, also when there is nothing to move.</summary>
    [NotCopied]
    public Vector2 Position
    {
        get
        {
            var (hidden, offset) = (Hidden, Offset);
            return new(Share(offset.X, hidden.X, kept.X), Share(hidden.Y - offset.Y, hidden.Y, kept.Y));
        }
        set
        {
            kept = Vector2.Clamp(value, Vector2.Zero, Vector2.One);
            var (hidden, offset) = (Hidden, Offset);
            Offset = new(Horizontal || hidden.X > 0.5f ? hidden.X * kept.X : offset.X,
                Vertical || hidden.Y > 0.5f ? hidden.Y * (1 - kept.Y) : offset.Y);
            speed = Vector2.Zero;
        }
    }

    // Whoever scrolls until a value is reached must be able to read exactly that value.
    static float Share(float part, float all, float written) =>
        all <= 0.5f || Math.Abs(part / all - written) < 1e-4f ? written : Math.Clamp(part / all, 0, 1);

    void IPressed.Down(PointerEvent touch) => speed = Vector2.Zero;
    void IDragged.BeginDrag(PointerEvent touch) => (dragged, moved) = (true, Vector2.Zero);
    void IDragged.EndDrag(PointerEvent touch)
    {
        dragged = false;
        if (moved != Vector2.Zero) Pace();
    }
    protected override void OnDisabled() => dragged = false;

    // A frame may bring several moves of the pointer, or none when the hand rests before it lets go.
    void Pace() => (speed, moved) = (moved / Math.Max(0.001f, Clock.RealDelta), Vector2.Zero);

    void IDragged.Drag(PointerEvent touch)
    {
        // Canvas units become those of the content, which may be drawn smaller.
        var scale = Node.WorldMatrix.M11 * Drawing.UnitsPerWorld is > 0.01f and var drawn ? drawn : 1;
        var way = new Vector2(Horizontal ? -touch.Delta.X : 0, Vertical ? touch.Delta.Y : 0) / scale;
        var beyond = Beyond(Offset + way);
        if (!Elastic) way -= beyond; else if (beyond != Vector2.Zero) way *= 0.45f;
        Offset += way;
        moved += way;
    }

    void IWheeled.Wheel(PointerEvent touch, float notches)
    {
        var way = Vertical ? new Vector2(0, -notches * wheelStep) : new Vector2((touch.Delta.X - notches) * wheelStep, 0);
        Offset += way - Beyond(Offset + way);
        speed = Vector2.Zero;
    }

    /// <summary>How far an offset lies outside its range.</summary>
    Vector2 Beyond(Vector2 offset) => offset - Vector2.Clamp(offset, Vector2.Zero, Hidden);

    protected override void OnFrame()
    {
        if (dragged) Pace();
        if (dragged || Moved is null) return;
        var step = Clock.RealDelta;
        var beyond = Beyond(Offset) * new Vector2(Horizontal ? 1 : 0, Vertical ? 1 : 0);
        if (beyond != Vector2.Zero)
        {
            speed = Vector2.Zero;
            Offset -= beyond.Length() < 0.5f || !Elastic ? beyond : beyond * Math.Min(1, step * 12);
        }
        else if (speed.LengthSquared() > 25)
        {
            var way = speed * step;
            Offset += Elastic ? way : way - Beyond(Offset + way);
            speed *= MathF.Pow(0.135f, step * 2);
        }
    }

    protected override void OnLate()
    {
        if (Moved is null) return;
        ShowThumb();
        var now = Position;
        if (now == told) return;
        var first = told.X < 0;
        told = now;
        if (!first) Changed.Raise(now);
    }

    void ShowThumb()
    {
        Thumb ??= Node.Find("ScrollBar/Thumb");
        if (Thumb?.Parent?.Box is not { } track) return;
        var (hidden, size) = (Hidden, Node.NeedBox().Size);
        Thumb.Parent.Active = hidden.Y > 0.5f;
        var length = Math.Max(24, track.Height * size.Y / (size.Y + hidden.Y));
        Thumb.NeedBox().PlaceAt(0, (track.Height - length) * (1 - Position.Y), track.Width, length);
    }
}
