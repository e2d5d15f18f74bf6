using System.Numerics;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>One touch of the pointer, as its handlers see it. Places and ways are canvas units, y up.</summary>
[Scripted]
public sealed class PointerEvent
{
    public int Finger { get; init; }
    public Vector2 Place { get; internal set; }
    /// <summary>The way since the event before.</summary>
    public Vector2 Delta { get; internal set; }
    /// <summary>Where it went down.</summary>
    public Vector2 Start { get; internal set; }
    /// <summary>What it went down on.</summary>
    public Node? Pressed { get; internal set; }
    public bool Dragging { get; internal set; }
}

/// <summary>Gets the touches of everything below it that has no handler of its own.</summary>
public interface IPressed
{
    void Down(PointerEvent touch) { }
    /// <summary>Also after a drag, and where the pointer has left it.</summary>
    void Up(PointerEvent touch) { }
}
/// <summary>Gets clicks: down and up on the same thing, without a drag in between.</summary>
public interface IClicked { void Click(PointerEvent touch); }
/// <summary>Gets drags that begin on it or on something below it that takes none.</summary>
public interface IDragged
{
    /// <summary>A press that may become one.</summary>
    void MayDrag(PointerEvent touch) { }
    void BeginDrag(PointerEvent touch) { }
    void Drag(PointerEvent touch);
    void EndDrag(PointerEvent touch) { }
}
/// <summary>Gets what is dragged from elsewhere and let go over it.</summary>
public interface IDropped { void Drop(PointerEvent touch); }
/// <summary>Gets the wheel; up is positive. What two fingers on a trackpad do is in the event's way, with right as positive.</summary>
public interface IWheeled { void Wheel(PointerEvent touch, float notches); }
/// <summary>Gets keys and text while it has the focus.</summary>
public interface IFocused
{
    void Focus(bool has);
    void Type(string text);
    void Press(InputEvent.Press key);
}

/// <summary>
/// Finds what lies under the pointer and tells it. In this order: down, then either a click or begin of drag, drags, up, drop, end of drag.
/// </summary>
public sealed class Pointer
{
    /// <summary>Closer than this to its start, a moved pointer still clicks.</summary>
    const float slack = 10;
    /// <summary>A button is at least this wide and high for the pointer.</summary>
    const float smallest = 40;
    /// <summary>Seconds after which a press is no longer one of several; the longer one for the first on what has come there.</summary>
    const double pause = 0.5, longPause = 1;

    readonly Interface pages;
    readonly Dictionary<int, (PointerEvent Event, Node? Clicks, Node? Drags)> fingers = [];

    internal Pointer(Interface pages) => this.pages = pages;

    /// <summary>The last event that was told. Drag handlers read the movement here.</summary>
    public PointerEvent Last { get; private set; } = new();
    /// <summary>The touches that are down now.</summary>
    public IEnumerable<PointerEvent> Fingers => fingers.Values.Select(finger => finger.Event);
    /// <summary>Raised for every touch that goes down, with what it hit.</summary>
    public Signal<Node?> Touched { get; } = new();

    /// <summary>Only surfaces of this order and above get touches; the scenes get none either, unless it is the lowest there is.</summary>
    public int Lowest { get; set; } = int.MinValue;

    /// <summary>The keys of this frame were for what had the focus. Its Escape only takes that away.</summary>
    public bool HadFocus { get; private set; }

    IFocused? focus;
    /// <summary>What gets keys and text.</summary>
    public IFocused? Focus
    {
        get => focus is Component { Running: false } ? null : focus;
        set
        {
            if (focus == value) return;
            var old = focus;
            focus = value;
            old?.Focus(false);
            value?.Focus(true);
        }
    }

    /// <summary>
    /// The uppermost thing at a place that catches the pointer: of the interface, else of the scenes.
    /// Small buttons are caught a little beside themselves too.
    /// </summary>
    public Node? At(Vector2 place)
    {
        var (x, y) = (place.X, Drawing.Height - place.Y);
        Node? near = null;
        for (var layer = pages.Layers.Count - 1; layer >= 0; layer--)
        {
            if (!pages.Layers[layer].Running || pages.Layers[layer].Order < Lowest) continue;
            var items = pages.Layers[layer].Items;
            for (var i = items.Count - 1; i >= 0; i--)
            {
                var item = items[i];
                if (!item.Hit || !item.Graphic.Running || item.Clip is { } clip && !clip.Bounds.Contains(x, y)) continue;
                var inside = item.Matrix.Invert().MapPoint(x, y);
                if (Within(inside, item.Size, 0))
                    return near is null || Handler<IClicked>(item.Graphic.Node) is not null ? item.Graphic.Node : near;
                if (near is null && Within(inside, item.Size, smallest) && item.Graphic.Node.Get<Button>() is not null)
                    near = item.Graphic.Node;
            }
        }
        if (near is not null || Lowest > int.MinValue) return near;
        var world = World.Current;
        return world.Colliders.Under(place, world.Drawing.Cameras)?.Collider.Node;
    }

    static bool Within(SKPoint point, SKSize size, float least)
    {
        var (beside, above) = (Math.Max(0, least - size.Width) / 2, Math.Max(0, least - size.Height) / 2);
        return point.X >= -beside && point.Y >= -above && point.X < size.Width + beside && point.Y < size.Height + above;
    }

    internal void Take(IReadOnlyList<InputEvent> events)
    {
        HadFocus = Focus is not null;
        foreach (var what in events)
            switch (what)
            {
                case InputEvent.Touch { Kind: TouchKind.Down } touch: Down(touch); break;
                case InputEvent.Touch { Kind: TouchKind.Move } touch: Move(touch); break;
                case InputEvent.Touch touch: Up(touch); break;
                case InputEvent.Wheel wheel:
                    if (Handler<IWheeled>(At(wheel.Place)) is { } turned)
                        Tell<IWheeled>(turned, new() { Place = wheel.Place, Start = wheel.Place, Delta = new(wheel.Aside, wheel.Notches) },
                            (handler, told) => handler.Wheel(told, wheel.Notches));
                    break;
                case InputEvent.Press key: if (Focus is { } pressed) World.Guard(() => pressed.Press(key), "A key"); break;
                case InputEvent.Typed typed: if (Focus is { } field) World.Guard(() => field.Type(typed.Text), "Typing"); break;
            }
    }

    (Node? What, Vector2 Place, double When) tapped = (null, default, double.NegativeInfinity);
    bool through;
    /// <summary>The last press was only just, and may be one of several.</summary>
    public bool TapsOn => World.Current.Clock.Real - tapped.When < pause;
    /// <summary>
    /// The click that is just told may have been meant for what lay there before: something else has come under the finger within a
    /// second. Whoever presses it again after half a second means it.
    /// </summary>
    public bool TapsThrough { get; private set; }

    void Count(Node? clicks, Vector2 place)
    {
        var now = World.Current.Clock.Real;
        var rest = (place - tapped.Place).Length() < smallest ? now - tapped.When : longPause;
        var other = clicks is not null && clicks != tapped.What;
        through = rest < (other ? longPause : pause) && (through || other);
        tapped = (clicks ?? tapped.What, place, now);
    }

    void Down(InputEvent.Touch touch)
    {
        // A second press of one finger without a release between them: the release got lost.
        if (fingers.ContainsKey(touch.Finger)) Up(touch with { Kind = TouchKind.Up });
        var hit = At(touch.Place);
        Count(Handler<IClicked>(hit), touch.Place);
        var told = new PointerEvent { Finger = touch.Finger, Place = touch.Place, Start = touch.Place, Pressed = hit };
        var drags = Handler<IDragged>(hit);
        fingers[touch.Finger] = (told, Handler<IClicked>(hit), drags);
        if (Handler<IFocused>(hit) is null) Focus = null;
        Touched.Raise(hit);
        Tell<IPressed>(Handler<IPressed>(hit), told, (handler, touch) => handler.Down(touch));
        Tell<IDragged>(drags, told, (handler, touch) => handler.MayDrag(touch));
    }

    void Move(InputEvent.Touch touch)
    {
        if (!fingers.TryGetValue(touch.Finger, out var finger)) return;
        var told = finger.Event;
        if (finger.Drags is null) { Step(told, touch.Place); return; }
        if (!told.Dragging)
        {
            if ((touch.Place - told.Start).Length() < slack) return;
            told.Dragging = true;
            Step(told, touch.Place);
            Tell<IDragged>(finger.Drags, told, (handler, touch) => handler.BeginDrag(touch));
        }
        else Step(told, touch.Place);
        Tell<IDragged>(finger.Drags, told, (handler, touch) => handler.Drag(touch));
    }

    static void Step(PointerEvent told, Vector2 place) => (told.Delta, told.Place) = (place - told.Place, place);

    void Up(InputEvent.Touch touch)
    {
        if (!fingers.Remove(touch.Finger, out var finger)) return;
        var told = finger.Event;
        Step(told, touch.Place);
        Tell<IPressed>(Handler<IPressed>(told.Pressed), told, (handler, touch) => handler.Up(touch));
        if (told.Dragging)
        {
            Tell<IDropped>(Handler<IDropped>(At(touch.Place)), told, (handler, touch) => handler.Drop(touch));
            Tell<IDragged>(finger.Drags, told, (handler, touch) => handler.EndDrag(touch));
        }
        else if (finger.Clicks is { } clicked && Handler<IClicked>(At(touch.Place)) == clicked)
        {
            // Also when it is kept, and passed on long after it.
            var taps = through;
            Group.Pass(clicked, () =>
            {
                TapsThrough = taps;
                Tell<IClicked>(clicked, told, (handler, touch) => handler.Click(touch));
                TapsThrough = false;
            });
        }
    }

    /// <summary>The nearest node upwards that handles a kind of event.</summary>
    static Node? Handler<T>(Node? node) where T : class
    {
        for (; node is not null; node = node.Parent)
            foreach (var component in node.Components) if (component is T && component.Running) return node;
        return null;
    }

    void Tell<T>(Node? node, PointerEvent told, Action<T, PointerEvent> call) where T : class
    {
        // What was destroyed by an earlier event of this frame hears nothing more.
        for (var above = node; above is not null; above = above.Parent) if (above.IsDoomed) return;
        if (!node.IsAlive()) return;
        Last = told;
        foreach (var component in node.Components.ToArray())
            if (component is T handler && component.Running) World.Guard(() => call(handler, told), $"The pointer on {node}");
    }
}

/// <summary>Makes any node tell of the pointer. Added by code where a page needs it.</summary>
[Scripted]
public sealed class PointerListener : Component, IPressed, IClicked
{
    public Signal<PointerEvent> Pressed { get; } = new();
    public Signal<PointerEvent> Released { get; } = new();
    public Signal<PointerEvent> Clicked { get; } = new();
    void IPressed.Down(PointerEvent touch) => Pressed.Raise(touch);
    void IPressed.Up(PointerEvent touch) => Released.Raise(touch);
    void IClicked.Click(PointerEvent touch) => Clicked.Raise(touch);
}

/// <summary>
/// Makes any node tell of drags. Apart from <see cref="PointerListener"/>, since whoever takes drags keeps them from a scroll area above.
/// </summary>
[Scripted]
public sealed class DragListener : Component, IDragged
{
    public Signal<PointerEvent> Began { get; } = new();
    public Signal<PointerEvent> Dragged { get; } = new();
    public Signal<PointerEvent> Ended { get; } = new();
    void IDragged.BeginDrag(PointerEvent touch) => Began.Raise(touch);
    void IDragged.Drag(PointerEvent touch) => Dragged.Raise(touch);
    void IDragged.EndDrag(PointerEvent touch) => Ended.Raise(touch);
}
