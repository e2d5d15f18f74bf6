using System.Numerics;

namespace Velmora.Game;

/// <summary>Lets a widget rise from its place each time it is shown, fade and be gone.</summary>
public sealed class AutoFlyUIElement : Component
{
    public float time { get; set; } = 1;
    /// <summary>The whole way, y up.</summary>
    public Vector3 offset { get; set; } = new(0, 30, 0);
    /// <summary>Over the last third.</summary>
    public bool fadeout { get; set; } = true;
    public bool autoDestroy { get; set; } = true;
    /// <summary>One that is not destroyed is hidden.</summary>
    public bool autoHide { get; set; } = true;

    Vector2? startPosition;
    float currentTime;

    protected override void OnEnabled()
    {
        currentTime = 0;
        startPosition ??= Node.NeedBox().Place;
        Put(0);
    }

    void Put(float share)
    {
        Node.NeedBox().Place = startPosition!.Value + new Vector2(offset.X, offset.Y) * share;
        Node.Need<Group>().Alpha = fadeout ? Math.Min(1, 3 - 3 * share) : 1;
    }

    protected override void OnFrame()
    {
        currentTime += Clock.Delta;
        Put(time <= 0 ? 1 : Math.Min(currentTime / time, 1));
        if (currentTime <= time) return;
        if (autoDestroy) Node.Destroy(); else if (autoHide) Node.Active = false;
    }
}
