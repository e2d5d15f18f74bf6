namespace Velmora.Game;

/// <summary>Where the captain steers, with the arrow keys. The ship follows slowly.</summary>
public sealed class Helm : Component
{
    const float weight = 2.5f;
    readonly HashSet<Key> held = [];

    /// <summary>From -1 to port to 1 to starboard.</summary>
    public float Turn { get; private set; }
    /// <summary>1 with all sails, -1 with hardly any.</summary>
    public float Speed { get; private set; }

    protected override void OnFrame()
    {
        foreach (var press in World.Input.Events.OfType<InputEvent.Press>())
            if (press.Down) held.Add(press.Key); else held.Remove(press.Key);
        var follows = MathF.Min(weight * Clock.Delta, 1);
        Turn += (Way(Key.Right, Key.Left) - Turn) * follows;
        Speed += (Way(Key.Up, Key.Down) - Speed) * follows;
    }

    float Way(Key on, Key back) => (held.Contains(on) ? 1 : 0) - (held.Contains(back) ? 1 : 0);
}
