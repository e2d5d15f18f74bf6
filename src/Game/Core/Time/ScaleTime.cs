namespace Velmora.Game;

/// <summary>Changes the game's speed once, a while after it appears. It counts in real time.</summary>
public sealed class ScaleTime : Component
{
    public float startTime, scale = 1, continueTime = 1;
    float time;
    bool hasSetScale, hasDone;

    protected override void OnEnabled() => (time, hasSetScale, hasDone) = (0, false, false);
    protected override void OnDisabled() => TimeScaleManager.Instance.StopTimeScale(this);

    protected override void OnFrame()
    {
        if (hasDone) return;
        time += Clock.RealDelta;
        if (!hasSetScale && time > startTime)
        {
            time = 0;
            hasSetScale = true;
            TimeScaleManager.Instance.StartTimeScale(this, scale);
        }
        else if (hasSetScale && time > continueTime)
        {
            hasDone = true;
            TimeScaleManager.Instance.StopTimeScale(this);
        }
    }
}

/// <summary>One change of speed, in fixed steps. A class, because it owns its wish.</summary>
public sealed class ScaleFrameTimeInfo
{
    public int frame, frameCount;
    public float scale;
}

/// <summary>
/// Changes the game's speed at certain fixed steps. A scale of 0 would end only with this component, for steps stand still then.
/// </summary>
public sealed class ScaleFrameTime : Component
{
    public ScaleFrameTimeInfo[] frameTimeScale = [];
    int currentFrame;
    bool paused;

    protected override void OnEnabled() => currentFrame = 0;
    protected override void OnDisabled() => StopAllScale();

    protected override void OnFixedStep()
    {
        if (paused) return;
        foreach (var info in frameTimeScale)
            if (currentFrame == info.frame) TimeScaleManager.Instance.StartTimeScale(info, info.scale);
            else if (currentFrame == info.frame + info.frameCount) TimeScaleManager.Instance.StopTimeScale(info);
        currentFrame++;
    }

    public void Pause()
    {
        paused = true;
        StopAllScale();
        Clock.Scale = 1;
    }
    public void Resume() => paused = false;
    public void StopAllScale() { foreach (var info in frameTimeScale) TimeScaleManager.Instance.StopTimeScale(info); }
}

/// <summary>Keeps the game at a speed that may change, as long as it is there.</summary>
public sealed class AutoTimeScale : Component
{
    public float scale = 1;
    float lastSetScale;

    protected override void OnEnabled() => Set();
    protected override void OnDisabled() => TimeScaleManager.Instance.StopTimeScale(this);
    protected override void OnFrame() { if (Math.Abs(lastSetScale - scale) > 0.0001f) Set(); }
    void Set() => TimeScaleManager.Instance.StartTimeScale(this, lastSetScale = scale);
}
