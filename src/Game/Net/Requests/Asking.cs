namespace Velmora.Game;

/// <summary>
/// What a page waits for: each request that it really sends has a spinner, which ends with the answer or with the page,
/// and a refusal is shown once.
/// </summary>
public sealed class Asking : IDisposable
{
    static Asking? current;
    static bool aloud;
    /// <summary>
    /// Seconds: a quicker answer is seen to come of the press, one that has come so lately has not been read yet, and so long lasts a
    /// double click.
    /// </summary>
    const double atOnce = 0.2, unread = 0.4, doubleClick = 0.3;
    readonly List<Wait> waits = [];
    Node? pressed;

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
    public void Ask(Action request) => Ask(() => { request(); return true; });

    bool keeping;
    /// <summary>What the page is to show when it comes is still on its way.</summary>
    public bool Keeps => waits.Exists(wait => wait.Keeps);
    public T AskAndWait<T>(Func<T> request)
    {
        keeping = true;
        try { return Ask(request); }
        finally { keeping = false; }
    }

    /// <summary>
    /// Does what a button stands for. Whoever has paid and waited may press again just as the answer comes: that press was meant for
    /// what had been there, and doesn't pay a second time.
    /// </summary>
    public void Press(Node button, Action act)
    {
        // What can also be held down is wanted again and again.
        pressed = button.Get<UsePotionEvent>() is null ? button : null;
        try { act(); }
        finally { pressed = null; }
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
        return () => { if (page.closed == before) page.Ask(request); else request(); };
    }

    internal static Wait Begin()
    {
        var wait = new Wait(current, current is null && !aloud ? 0 : Client.Instance.View.PopupAnimLoading(), aloud);
        current?.waits.Add(wait);
        return wait;
    }

    internal sealed record Wait(Asking? Page, int Spinner, bool Aloud)
    {
        readonly Node? button = Page?.pressed;
        readonly (int Gulls, int Glints) had = Page?.pressed is null ? default : (GameMgr.Player.Gold, GameMgr.Player.Credit);
        readonly double began = World.Current.Clock.Real;
        public bool Keeps { get; } = Page?.keeping == true;

        // What is free the first time costs the second time.
        bool HasCost => GameMgr.Player.Gold < had.Gulls || GameMgr.Player.Credit < had.Glints || button!.Get<Takes>() is { Surely: true };

        /// <param name="tell">Lets everybody hear the code. The page may close at it, and its player is told all the same.</param>
        public void End(int code, Action? tell = null)
        {
            var awaited = Page?.waits.Contains(this) == true;
            tell?.Invoke();
            if (Page?.waits.Remove(this) == true || Aloud) Client.Instance.View.CleanAnimLoading(Spinner);
            // Whoever taps on through what his glints have brought doesn't spend more.
            if (button.IsAlive() && GameMgr.Player.Credit < had.Glints) button.Need<Takes>();
            var passed = World.Current.Clock.Real - began;
            if (button.IsAlive() && HasCost) button.Need<Group>().Rest(passed > atOnce ? unread : doubleClick - passed);
            if (code != 0 && (awaited || Aloud)) UIManager.Instance.DealServerErrorMessage(code);
        }
    }

    /// <summary>The page goes; what it has asked for is still applied, and what was asked aloud is still waited for.</summary>
    public void Dispose()
    {
        foreach (var wait in waits) if (!wait.Aloud) Client.Instance.View.CleanAnimLoading(wait.Spinner);
        waits.Clear();
        closed++;
    }
}
