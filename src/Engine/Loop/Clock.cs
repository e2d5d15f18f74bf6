namespace Velmora.Engine;

/// <summary>The clocks of the world. They stand still within a phase.</summary>
public sealed class Clock
{
    /// <summary>Length of a fixed step in scaled seconds.</summary>
    public const double FixedStep = 1 / 30d;
    /// <summary>A longer frame counts as this long, so that a load is not followed by a burst of fixed steps.</summary>
    public const double LongestFrame = 0.25;

    double frameTime, stepTime;
    bool fixedStep;

    /// <summary>Scaled seconds since start; stands still while the scale is 0. Inside a fixed step it is that step's own time.</summary>
    public double Now => fixedStep ? stepTime : frameTime;
    /// <summary>
    /// The same for sines and shaders, which take no large numbers. It begins anew every ten minutes, as do all sines whose pace has at
    /// most two decimals.
    /// </summary>
    public float Swing => (float)(Now % (200 * Math.PI));
    /// <summary>The scaled length of the last frame; inside a fixed step the length of the step.</summary>
    public float Delta => (float)(fixedStep ? FixedStep : frameTime - frameTimeBefore);
    double frameTimeBefore;
    /// <summary>The real length of the last frame, capped like the scaled one.</summary>
    public float RealDelta { get; private set; }
    /// <summary>Real seconds since start, also while the game is paused.</summary>
    public double Real { get; private set; }
    /// <summary>Real seconds that were seen as pictures: a long frame counts as little here as it does for what moves.</summary>
    public double Seen { get; private set; }
    /// <summary>How fast scaled time runs. A new value counts from the next frame on.</summary>
    public float Scale { get; set => field = float.IsFinite(value) && value > 0 ? value : 0; } = 1;
    /// <summary>The number of frames so far.</summary>
    public int Frame { get; private set; }
    /// <summary>The time of day. Handed in, so that tests can choose the date.</summary>
    public Func<DateTime> Utc { get; set; } = () => DateTime.UtcNow;
    /// <summary>The player's time zone.</summary>
    public TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Local;

    internal void Advance(double seconds)
    {
        Frame++;
        Real += seconds;
        RealDelta = (float)Math.Min(seconds, LongestFrame);
        Seen += RealDelta;
        frameTimeBefore = frameTime;
        frameTime += Math.Min(seconds, LongestFrame) * Scale;
    }

    // Steps are due on scaled time: twice as many a real second at double speed, none in a pause.
    internal bool NextFixedStep()
    {
        fixedStep = stepTime + FixedStep <= frameTime + 1e-9;
        if (fixedStep) stepTime += FixedStep;
        return fixedStep;
    }
}
