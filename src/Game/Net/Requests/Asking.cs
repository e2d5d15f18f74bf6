namespace Velmora.Game;

/// <summary>
/// What a page waits for: each request that it really sends has a spinner, which ends with the answer or with the page,
/// and a refusal is shown once.
/// </summary>
public sealed class Asking : IDisposable
{
    static Asking? current;
    static bool aloud;
    readonly List<Wait> waits = [];

    /// <summary>An answer is still to come.</summary>
    public bool Waiting => waits.Count > 0;

    /// <summary>Does what the player wants, with a spinner for every request that is sent on the way.</summary>
    public T Ask<T>(Func<T> request)
    {
        var before = current;
        current = this;
        try { return request(); }
        finally { current = before; }
    }

    /// <summary>For what no page asks, or what outlives it: the wait and a refusal are shown in any case.</summary>
    public static int Aloud(Func<int> request)
    {
        var before = aloud;
        aloud = true;
        try { return request(); }
        finally { aloud = before; }
    }

    int closed;
    /// <summary>What is done later, for whoever asks now, unless he has gone by then.</summary>
    internal static Action Kept(Action request)
    {
        if (current is not { } page) return request;
        var before = page.closed;
        return () => { if (page.closed == before) page.Ask(() => { request(); return true; }); else request(); };
    }

    internal static Wait Begin()
    {
        var wait = new Wait(current, current is null && !aloud ? 0 : Client.Instance.View.PopupAnimLoading(), aloud);
        current?.waits.Add(wait);
        return wait;
    }

    internal sealed record Wait(Asking? Page, int Spinner, bool Aloud)
    {
        /// <param name="tell">Lets everybody hear the code. The page may close at it, and its player is told all the same.</param>
        public void End(int code, Action? tell = null)
        {
            var awaited = Page?.waits.Contains(this) == true;
            tell?.Invoke();
            if (Page?.waits.Remove(this) ?? Aloud) Client.Instance.View.CleanAnimLoading(Spinner);
            if (code != 0 && (awaited || Aloud)) UIManager.Instance.DealServerErrorMessage(code);
        }
    }

    /// <summary>The page goes; what it has asked for is still applied.</summary>
    public void Dispose()
    {
        foreach (var wait in waits) Client.Instance.View.CleanAnimLoading(wait.Spinner);
        waits.Clear();
        closed++;
    }
}
