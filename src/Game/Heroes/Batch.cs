using System.Collections;

namespace Velmora.Game;

/// <summary>
/// Growth that shows at once and is sent together: after a quiet time, at a limit, or when the page turns away. It waits with its
/// subject, is kept until it has been sent, and what the server refuses is taken back.
/// <code>
/// readonly Batch&lt;HeroPlayerActor&gt; skills =
///     new(4, (hero, counts) => hero.RequestSkillUp(counts), EID_UI_SKILLUP_REFRESH, TakeBack) { Quiet = 1.5f, Most = 10 };
/// skills.Add(hero, slot);        // after the change on the screen
/// skills.Flush();                // before another hero, a hidden page or a closed one
/// </code>
/// </summary>
/// <param name="slots">What is counted apart.</param>
/// <param name="send">Gives 0 when it was sent, 1 or 3 when it has to wait, anything else when it is refused here.</param>
/// <param name="answer">The event that brings the server's code.</param>
/// <param name="undo">Takes the changes on the screen back.</param>
public sealed class Batch<T>(int slots, Func<T, int[], int> send, int answer, Action<T, int[]> undo) where T : class
{
    sealed class Uses(T subject, int slots)
    {
        public readonly T Subject = subject;
        public readonly int[] Counts = new int[slots];
        public double Due;
    }

    // The last one still grows; those before it only wait until they can go.
    readonly List<Uses> waiting = [];
    Uses? sent;
    Routine? watch;

    /// <summary>Seconds without a use until they are sent.</summary>
    public float Quiet { get; init; } = 1.5f;
    /// <summary>The first use after a quiet time goes at once, and those that follow when this time has passed again.</summary>
    public bool Prompt { get; init; }
    double last = double.NegativeInfinity;
    /// <summary>So many uses are sent at once.</summary>
    public int Most { get; init; } = int.MaxValue;
    /// <summary>Gets the counts that the server has confirmed.</summary>
    public Action<int[]>? Confirmed { get; init; }
    /// <summary>The uses that the server hasn't been told yet.</summary>
    public int Waiting(int slot) => waiting.Sum(uses => uses.Counts[slot]);
    /// <summary>The server has been told and has not answered yet.</summary>
    public bool Sending => sent is not null;
    /// <summary>Something has not been confirmed yet.</summary>
    public bool Busy => sent is not null || waiting.Count > 0;

    static double Now => World.Current.Clock.Real;

    public void Add(T subject, int slot = 0, int count = 1)
    {
        if (waiting.Count == 0 || waiting[^1].Subject != subject)
        {
            Flush();
            waiting.Add(new(subject, slots));
        }
        var uses = waiting[^1];
        uses.Counts[slot] += count;
        uses.Due = uses.Counts.Sum() >= Most ? Now : Prompt ? Math.Max(Now, last + Quiet) : Now + Quiet;
        if (watch is not { Ended: false }) watch = World.Current.Run(Watch());
    }

    /// <summary>Nothing waits for more. What cannot go now goes as soon as it can.</summary>
    /// <returns>Something was waiting.</returns>
    public bool Flush()
    {
        var any = waiting.Count > 0;
        foreach (var uses in waiting) uses.Due = Now;
        Try();
        return any;
    }

    IEnumerator Watch()
    {
        while (waiting.Count > 0)
        {
            Try();
            yield return null;
        }
    }

    void Try()
    {
        while (sent is null && waiting is [var first, ..] && first.Due <= Now)
        {
            waiting.RemoveAt(0);
            sent = first;
            Listen(this, answer, Answered);
            var result = send(first.Subject, first.Counts);
            if (result == RPCCallRecord.Sent) { last = Now; return; }
            StopListening(this);
            sent = null;
            if (result is RPCCallRecord.Busy or RPCCallRecord.TooSoon)
            {
                waiting.Insert(0, first);
                return;
            }
            undo(first.Subject, first.Counts);
        }
    }

    void Answered(CoreEvent e)
    {
        if (sent is not { } uses) return;
        sent = null;
        StopListening(this);
        if (e.Code != 0) undo(uses.Subject, uses.Counts);
        else Confirmed?.Invoke(uses.Counts);
        Try();
    }
}
