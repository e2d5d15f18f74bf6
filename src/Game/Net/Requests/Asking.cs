namespace Velmora.Game;

/// <summary>
/// What a page waits for: each request that it really sends has a spinner, which ends with the answer or with the page,
/// and a refusal is shown once.
/// </summary>
public sealed class Asking : IDisposable
{
    static Asking? current;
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

    internal static Wait? Begin()
    {
        if (current is not { } page) return null;
        var wait = new Wait(page, Client.Instance.View.PopupAnimLoading());
        page.waits.Add(wait);
        return wait;
    }

    internal sealed record Wait(Asking Page, int Spinner)
    {
        public void End(int code)
        {
            // Not there any more when the page has gone meanwhile.
            if (!Page.waits.Remove(this)) return;
            Client.Instance.View.CleanAnimLoading(Spinner);
            if (code != 0) UIManager.Instance.DealServerErrorMessage(code);
        }
    }

    /// <summary>The page goes; what it has asked for is still applied.</summary>
    public void Dispose()
    {
        foreach (var wait in waits) Client.Instance.View.CleanAnimLoading(wait.Spinner);
        waits.Clear();
    }
}
