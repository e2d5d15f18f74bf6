namespace Velmora.Engine;

/// <summary>Something a routine can wait for: asked once a frame until it no longer holds the routine back.</summary>
public interface IWait
{
    bool KeepWaiting { get; }
}

/// <summary>
/// What a routine may yield. Nothing or a number means the next frame; a started <see cref="Routine"/>, an
/// <see cref="Operation"/> or any <see cref="IWait"/> holds it back until it has ended; an enumerator is run as an inner step.
/// </summary>
public static class Wait
{
    internal enum Moment { Frame, FixedStep, EndOfFrame }
    internal sealed record At(Moment Moment);
    sealed class Pause(Func<bool> waiting) : IWait { public bool KeepWaiting => waiting(); }

    public static readonly object FixedStep = new At(Moment.FixedStep);
    public static readonly object EndOfFrame = new At(Moment.EndOfFrame);

    /// <summary>Scaled time: a pause of the game stops it.</summary>
    public static IWait Seconds(float seconds)
    {
        var clock = World.Current.Clock;
        var end = clock.Now + seconds;
        return new Pause(() => clock.Now < end);
    }

    /// <summary>Real time: goes on in a pause of the game.</summary>
    public static IWait RealSeconds(double seconds)
    {
        var clock = World.Current.Clock;
        var end = clock.Real + seconds;
        return new Pause(() => clock.Real < end);
    }

    /// <summary>
    /// Until something holds, but never longer than the limit in real seconds. One frame that loads for long doesn't use it up.
    /// </summary>
    public static IWait Until(Func<bool> holds, double atMost)
    {
        var clock = World.Current.Clock;
        var end = clock.Seen + atMost;
        return new Pause(() => !holds() && clock.Seen < end);
    }
}

/// <summary>Work that ends later: loads, downloads, scene changes. It always ends, with no result on failure.</summary>
public class Operation : IWait
{
    static int atWork;
    int counted;

    /// <summary>Other threads are at work: what comes then takes real time, however fast the world's own time runs.</summary>
    public static bool AnyAtWork => Volatile.Read(ref atWork) > 0;

    /// <summary>From now until its end another thread is at work on it.</summary>
    internal void Begin()
    {
        if (Interlocked.Exchange(ref counted, 1) == 0) Interlocked.Increment(ref atWork);
    }

    volatile bool done;
    public bool Done => done;
    public bool KeepWaiting => !done;
    /// <summary>From 0 to 1.</summary>
    public virtual float Progress { get => done ? 1 : field; set; }
    /// <summary>What went wrong; empty when nothing did.</summary>
    public string Error { get; protected set; } = "";

    /// <summary>Ends the operation. Called once, from any thread.</summary>
    public void End(string error = "")
    {
        Error = error;
        done = true;
        if (Interlocked.Exchange(ref counted, 0) == 1) Interlocked.Decrement(ref atWork);
    }
}

/// <summary>An operation that gives something.</summary>
public sealed class Operation<T> : Operation where T : class
{
    public T? Result { get; private set; }
    public void End(T? result, string error = "") { Result = result; End(error); }

    /// <summary>Does the work on a worker thread. A failure ends it without a result and is logged.</summary>
    public static Operation<T> Run(Func<T?> work, string name)
    {
        var operation = new Operation<T>();
        operation.Begin();
        ThreadPool.QueueUserWorkItem(_ =>
        {
            try { operation.End(work()); }
            catch (Exception problem)
            {
                Journal.Exception(problem, name);
                operation.End(null, problem.Message);
            }
        });
        return operation;
    }
}
