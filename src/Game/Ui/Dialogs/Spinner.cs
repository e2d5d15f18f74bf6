namespace Velmora.Game;

/// <summary>
/// The sign that the player has to wait. Short waits never show it, once seen it stays for a moment, and a wait that lasts too long
/// counts as a lost connection.
/// </summary>
sealed class Spinner(Func<Node?> sign, Action lost)
{
    const float delay = 1, least = 0.5f;

    readonly List<(int Id, float Left)> waits = [];
    int last;
    float seen, linger;
    bool forced;

    /// <summary>Seconds after which a visible spinner means a lost connection.</summary>
    public int Limit { get; set; } = 15;
    public bool Shown { get; private set; }
    public bool Waiting => waits.Count > 0;
    public bool Busy => Waiting || Shown;

    /// <summary>On as long as the connection is being made, whoever waits.</summary>
    public bool Forced
    {
        get => forced;
        set { if (forced != value) Show(forced = value); }
    }

    public int Begin(bool atOnce)
    {
        waits.Add((++last, atOnce ? 0 : delay));
        return last;
    }

    public void End(int id)
    {
        if (waits.RemoveAll(wait => wait.Id == id) > 0 && !Waiting) EndWaits();
    }

    /// <summary>Nobody waits any more. The sign stays for its moment.</summary>
    public void EndWaits()
    {
        waits.Clear();
        if (!Shown) return;
        if (seen > least) Show(false); else linger = least - seen;
    }

    public void EndAll()
    {
        waits.Clear();
        forced = false;
        Show(false);
    }

    void Show(bool on)
    {
        Shown = on;
        linger = 0;
        if (on) seen = 0;
        if (sign() is { } node) node.Active = on;
    }

    public void Step(float seconds)
    {
        if (!Waiting)
        {
            if (linger > 0 && (linger -= seconds) <= 0) Show(false);
            return;
        }
        if (Shown)
        {
            linger = 0;
            if ((int)(seen += seconds) <= Limit) return;
            EndAll();
            lost();
            return;
        }
        for (var i = 0; i < waits.Count; i++) waits[i] = waits[i] with { Left = waits[i].Left - seconds };
        if (waits.Exists(wait => wait.Left < 0)) Show(true);
    }
}

partial class UIManager
{
    Spinner spinner = null!;

    void MakeSpinner()
    {
        Node? sign = null;
        spinner = new(() =>
        {
            // It may be needed before there are any packages.
            if (!sign.IsAlive()) Load.One("ui/commprefab", "AnimeLoading", Node).Into(spinner, made =>
            {
                sign = made;
                made?.Active = spinner.Shown;
            });
            return sign.IfAlive();
        }, LoseConnection);
    }

    static void LoseConnection()
    {
        if (GameMgr.Instance is not { } game) return;
        if (game.rpc is { isConnected: true } client) client.Timeout(); else game.ConnectionLost(new(SocketEventType.CONNECTFAILED));
    }

    /// <summary>Begins to wait, and gives the number by which the wait ends.</summary>
    public int PopupAnimLoading() => spinner.Begin(atOnce: false);
    public int PopupAnimLoadingImmediate() => spinner.Begin(atOnce: true);
    /// <summary>For waits that may last longer than others.</summary>
    public int PopupAnimLoading(int limitTime)
    {
        spinner.Limit = Math.Max(spinner.Limit, limitTime);
        return PopupAnimLoading();
    }
    public void CleanAnimLoading(int id) => spinner.End(id);
    public void CleanAllAnimLoading() => spinner.EndAll();
    /// <summary>Somebody waits. Scripts set it to false to end all waits.</summary>
    public bool ShowAnimLoading { get => spinner.Waiting; set { if (!value) spinner.EndWaits(); } }
    public bool NetConnectAnim { get => spinner.Forced; set => spinner.Forced = value; }
}
