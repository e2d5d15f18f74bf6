using System.Numerics;

namespace Velmora.Engine;

/// <summary>The keys that a text field or the game asks for.</summary>
public enum Key
{
    Other, Escape, Enter, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, PageUp, PageDown, Space, PadTimes, PadMinus, PadPlus,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
}

/// <summary>Something the player did. Places are canvas units from the lower left corner, whatever the size of the window.</summary>
public abstract record InputEvent
{
    /// <summary>The pointer went down, moved or came up. Finger 0 is the mouse's main button, 1 its second one.</summary>
    public sealed record Touch(TouchKind Kind, Vector2 Place, int Finger = 0) : InputEvent;
    /// <summary>The wheel was turned; up is positive. A trackpad also tells of a way aside; right is positive.</summary>
    public sealed record Wheel(Vector2 Place, float Notches, float Aside = 0) : InputEvent;
    /// <summary>A key went down (also when it repeats) or came up.</summary>
    public sealed record Press(Key Key, bool Down, bool Shift = false, bool Control = false) : InputEvent;
    /// <summary>Finished text, as the keyboard or an input method gives it.</summary>
    public sealed record Typed(string Text) : InputEvent;
}

public enum TouchKind { Down, Move, Up }

/// <summary>What the player did since the last frame. A window fills it; tests post into it.</summary>
public sealed class Input
{
    readonly List<InputEvent> waiting = [], present = [];

    /// <summary>The events of this frame, in their order.</summary>
    public IReadOnlyList<InputEvent> Events => present;
    /// <summary>Where the pointer was last seen.</summary>
    public Vector2 Pointer { get; private set; }
    /// <summary>What the player has pressed last, and when.</summary>
    public (Control? What, double When) Used { get; internal set; }

    /// <summary>Hands an event to the next frame.</summary>
    public void Post(InputEvent what) => waiting.Add(what);

    internal void Advance()
    {
        present.Clear();
        present.AddRange(waiting);
        waiting.Clear();
        foreach (var what in present) if (what is InputEvent.Touch touch) Pointer = touch.Place;
    }
}

/// <summary>What happens to the program as a whole.</summary>
public enum AppEvent { FocusGained, FocusLost, Paused, Resumed, Quitting }

partial class World
{
    public Input Input { get; } = new();

    /// <summary>
    /// Raised at the start of a frame. "Quitting" comes once, when the player closes the window or <see cref="Quit"/> is called.
    /// </summary>
    public event Action<AppEvent>? AppChanged;
    /// <summary>The program should end after this frame.</summary>
    public bool IsQuitting { get; private set; }

    public void Tell(AppEvent what)
    {
        if (what == AppEvent.Quitting && IsQuitting) return;
        IsQuitting |= what == AppEvent.Quitting;
        foreach (var listener in AppChanged?.GetInvocationList() ?? []) Guard(() => ((Action<AppEvent>)listener)(what), what.ToString());
    }

    public void Quit() => Tell(AppEvent.Quitting);
}
