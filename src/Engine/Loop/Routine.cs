using System.Collections;

namespace Velmora.Engine;

/// <summary>
/// A sequence of steps that the world goes on with, frame by frame. Its first step runs inside the call that starts it.
/// However it ends (finished, failed, stopped, host gone), its <c>using</c> and <c>finally</c> blocks run.
/// </summary>
public sealed class Routine : IWait
{
    readonly Stack<IEnumerator> steps = new();
    readonly World world;
    internal readonly Component? Host;
    object? waiting;
    int steppedIn;
    bool stepping;

    internal Routine(World world, Component? host, IEnumerator steps) { this.world = world; Host = host; this.steps.Push(steps); }

    public bool Ended { get; private set; }
    public bool KeepWaiting => !Ended;

    /// <summary>Ends it for good. Stopping one that has ended does nothing.</summary>
    public void Stop()
    {
        if (Ended) return;
        Ended = true;
        if (!stepping) Release();
    }

    internal Wait.Moment Moment => (waiting as Wait.At)?.Moment ?? Wait.Moment.Frame;

    /// <summary>Goes on when what it waits for is over and a frame has passed.</summary>
    internal void Advance()
    {
        if (Ended || Moment == Wait.Moment.Frame && steppedIn == world.Clock.Frame) return;
        try { if (waiting is IWait { KeepWaiting: true }) return; }
        catch (Exception problem) { Fail(problem); return; }
        Step();
    }

    internal void Step()
    {
        if (stepping) return;
        stepping = true;
        steppedIn = world.Clock.Frame;
        try
        {
            while (!Ended)
            {
                if (!steps.Peek().MoveNext())
                {
                    Release(steps.Pop());
                    if (steps.Count > 0) continue;
                    Ended = true;
                }
                else if (steps.Peek().Current is IEnumerator inner) { steps.Push(inner); continue; }
                else waiting = steps.Peek().Current;
                break;
            }
        }
        catch (Exception problem) { Fail(problem); }
        finally
        {
            stepping = false;
            if (Ended) Release();
        }
    }

    void Fail(Exception problem)
    {
        Journal.Exception(problem, Host is null ? "A routine failed" : $"A routine of {Host} failed");
        Ended = true;
        if (!stepping) Release();
    }

    void Release() { while (steps.TryPop(out var step)) Release(step); }

    void Release(IEnumerator step)
    {
        try { (step as IDisposable)?.Dispose(); }
        catch (Exception problem) { Journal.Exception(problem, $"The end of a routine of {Host} failed"); }
    }
}
