namespace Velmora.Game;

/// <summary>
/// The only writer of the game's speed. Whoever wants another one registers it under himself; the latest wish wins,
/// times the speed rate, and a pause beats all.
/// </summary>
public sealed class TimeScaleManager
{
    readonly List<(object Owner, float Scale)> wishes = [];
    float speedRate = 1;
    bool changed, paused;

    public static TimeScaleManager Instance { get; } = new();

    public float SpeedRate { get => speedRate; set { speedRate = value; changed = true; } }

    public void DoPause(bool pause) { paused = pause; changed = true; }

    public void StartTimeScale(object obj, float scale)
    {
        changed = true;
        wishes.RemoveAll(wish => ReferenceEquals(wish.Owner, obj));
        wishes.Add((obj, scale));
    }

    public void StopTimeScale(object obj)
    {
        // Ending one that is covered changes nothing, and must not call off a change that waits.
        var place = wishes.FindIndex(wish => ReferenceEquals(wish.Owner, obj));
        if (place < 0) return;
        changed |= place == wishes.Count - 1;
        wishes.RemoveAt(place);
    }

    public void Reset()
    {
        wishes.Clear();
        paused = false;
        speedRate = 1;
        World.Current.Clock.Scale = 1;
    }

    /// <summary>Once a frame, after everything has had its say.</summary>
    public void LateUpdate()
    {
        var clock = World.Current.Clock;
        if (paused) clock.Scale = 0;
        else if (changed) clock.Scale = speedRate * (wishes.Count > 0 ? wishes[^1].Scale : 1);
    }
}

/// <summary>Applies the speed in scenes without the game's root.</summary>
public sealed class TimeScaleProcessor : Component
{
    protected override void OnLate() => TimeScaleManager.Instance.LateUpdate();
}
