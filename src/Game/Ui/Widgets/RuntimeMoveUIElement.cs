using System.Numerics;

namespace Velmora.Game;

/// <summary>Moves a widget from one place to another. However it ends, the widget is left at its end.</summary>
[Scripted]
public sealed class RuntimeMoveUIElement : Component
{
    public Vector3 start { get; set; }
    public Vector3 end { get; set; }
    /// <summary>At 0 it does nothing.</summary>
    public float time { get; set; }
    public float delayStartTime { get; set; }
    float curTime;

    public void Reset() { curTime = 0; Put(start); }
    public void Stop() { Put(end); Enabled = false; }

    void Put(Vector3 place) => Node.NeedBox().Place = new(place.X, place.Y);

    protected override void OnFrame()
    {
        if (time <= 0) return;
        curTime += Clock.Delta;
        if (curTime > delayStartTime) Put(Vector3.Lerp(start, end, Math.Clamp((curTime - delayStartTime) / time, 0, 1)));
        if (curTime >= time + delayStartTime) Enabled = false;
    }
    protected override void OnDisabled() => Put(end);
}
