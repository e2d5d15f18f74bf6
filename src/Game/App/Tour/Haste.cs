using System.Diagnostics;

namespace Velmora.Game;

/// <summary>
/// Plays on when nobody watches: the world's time runs faster than the real one, in frames that a player could have, however busy the
/// machine is. While the server, a file or another thread is waited for it runs no faster, or the game would give them up too soon.
/// </summary>
public sealed class Haste(World world)
{
    /// <summary>World seconds in a real one. Faster than this, fights are over sooner than the server believes.</summary>
    public const int Speed = 5;
    const double frame = 1 / 30d, longest = 0.1;

    readonly Stopwatch clock = Stopwatch.StartNew();
    double last;

    internal static bool Waits => Operation.AnyAtWork || ZUVDataMgr.Instance.IsWaiting || Client.Instance.IsWaiting;

    /// <summary>One frame, when it is due.</summary>
    public void Step()
    {
        double passed;
        do
        {
            Thread.Sleep(1);
            passed = (clock.Elapsed.TotalSeconds - last) * (Waits ? 1 : Speed);
        }
        while (passed < frame && !Waits);
        world.Step(Math.Min(passed, longest));
        last = clock.Elapsed.TotalSeconds;
    }
}
