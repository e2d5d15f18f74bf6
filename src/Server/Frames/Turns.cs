using System.Diagnostics;

namespace Velmora.Server;

/// <summary>
/// One call at a time. Next is whoever has kept the server busy least of late, so nobody waits because another floods it.
/// </summary>
sealed class Turns
{
    readonly PriorityQueue<TaskCompletionSource, (double Lately, long Came)> waiting = new();
    long came;
    bool busy;

    /// <param name="work">What he has done until now; null for the server itself.</param>
    public Task Wait(Work? work = null)
    {
        lock (waiting)
        {
            if (!busy)
            {
                busy = true;
                return Task.CompletedTask;
            }
            var turn = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
            waiting.Enqueue(turn, (work?.Lately ?? 0, came++));
            return turn.Task;
        }
    }

    public void Pass()
    {
        lock (waiting)
            if (waiting.TryDequeue(out var next, out _)) next.SetResult(); else busy = false;
    }

    /// <summary>How long a line has kept the server busy. Half of it is forgotten in a second.</summary>
    public sealed class Work
    {
        double seconds;
        long last = Stopwatch.GetTimestamp();

        public double Lately => seconds * Math.Pow(0.5, Stopwatch.GetElapsedTime(last).TotalSeconds);
        public void Add(TimeSpan time) => (seconds, last) = (Lately + time.TotalSeconds, Stopwatch.GetTimestamp());
    }
}
