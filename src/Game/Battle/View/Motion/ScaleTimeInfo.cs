namespace Velmora.Game;

/// <summary>
/// The slow motion of a battle: down to a speed, held there, and back. It counts real time, twice as fast in a battle at double speed.
/// </summary>
public sealed class ScaleTimeInfo
{
    public static ScaleTimeInfo Instance { get; } = new();

    float scale, fadeinTime, continueTime, fadeoutTime, currentTime;
    bool canInterrupt;
    double startTime;

    static TimeScaleManager Speeds => TimeScaleManager.Instance;
    public bool Enable { get; private set; }

    /// <param name="fadeinSpeed">Changes a second on the way down; 0 is at once.</param>
    /// <param name="canInterrupt">The next one may take its place before its end.</param>
    public void Start(float scale, float continueTime, float fadeinSpeed, float fadeoutSpeed, bool canInterrupt)
    {
        if (Enable && !this.canInterrupt) return;
        (this.scale, this.continueTime, this.canInterrupt) = (scale, continueTime, canInterrupt);
        (fadeinTime, fadeoutTime) = (Time(fadeinSpeed), Time(fadeoutSpeed));
        (currentTime, startTime, Enable) = (0, World.Current.Clock.Real, true);
        Speeds.StartTimeScale(this, CurrentScale);

        static float Time(float speed) => speed > 0.00001f ? 1 / speed : 0;
    }

    public void Stop()
    {
        Enable = false;
        Speeds.StopTimeScale(this);
    }

    /// <summary>Whoever shows a battle calls it in each frame.</summary>
    public void Update()
    {
        if (!Enable) return;
        currentTime = (float)(World.Current.Clock.Real - startTime) * Speeds.SpeedRate;
        if (currentTime < fadeinTime + continueTime + fadeoutTime) Speeds.StartTimeScale(this, CurrentScale); else Stop();
    }

    public float CurrentScale
    {
        get
        {
            if (!Enable) return 1;
            if (currentTime < fadeinTime) return 1 + currentTime * (scale - 1) / fadeinTime;
            var left = currentTime - fadeinTime - continueTime;
            return left <= 0 ? scale : left < fadeoutTime ? scale + left * (1 - scale) / fadeoutTime : 1;
        }
    }
}
