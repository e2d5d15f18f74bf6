namespace Velmora.Game;

public delegate void DelayTriggeredCallback<T>(T value);

/// <summary>
/// Hands values to a callback after a delay, oldest first. A value has left the
/// queue when it is handed over, so the callback may do anything.
/// </summary>
public class TimeDelayManager<T>(DelayTriggeredCallback<T> callback)
{
    List<(T Value, float Time)> waiting = [];

    /// <summary>What has no delay is handed over at once.</summary>
    public void Add(T value, float delayTime)
    {
        if (delayTime <= 0) callback(value); else waiting.Add((value, delayTime));
    }

    public void Update(float deltaTime)
    {
        var list = waiting;
        // Whoever clears the queue meanwhile gives it another list; what is added meanwhile waits for the next step.
        for (int at = 0, rest = list.Count; rest > 0 && list == waiting; rest--)
        {
            var (value, time) = list[at];
            time -= deltaTime;
            if (time > 0) { list[at++] = (value, time); continue; }
            list.RemoveAt(at);
            callback(value);
        }
    }

    public void Clear() { if (waiting.Count > 0) waiting = []; }
}

/// <summary>The same, counted in steps.</summary>
public sealed class FrameDelayManager<T>(DelayTriggeredCallback<T> callback) : TimeDelayManager<T>(callback)
{
    public void Update() => Update(1);
}
