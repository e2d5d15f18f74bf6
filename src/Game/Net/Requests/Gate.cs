using Velmora.Wire;

namespace Velmora.Game;

/// <summary>
/// Lets one request at a time through. Every request ends exactly once, whatever becomes of it; then the gate opens,
/// a success is applied, and the event with the code is raised.
/// <code>
/// readonly Gate level = new();
/// public int RequestShipLevelUp(ShipItem ship) => level.Send("ship_levelup", [ship.ShipID, ship.ShipLevel, ship.ShipLevel + 1],
///     reply => ship.ShipLevel = reply.Int(1), done: EID_SHIP_LEVEL_UP);
/// </code>
/// </summary>
/// <param name="opensOnLoss">A lost connection opens it (event 53), so that the player can try again.</param>
public sealed class Gate(bool opensOnLoss = false)
{
    /// <summary>Codes of requests that the server has not answered, or not in a readable form.</summary>
    public const int Unreadable = -1, Dropped = -2;

    static readonly object lossKeeper = new();
    static int losses, sent;

    // The number of the request that keeps it closed; 0 when open.
    int closedBy, lossesBefore;
    double sentAt = double.MinValue;
    Action? waiting;

    /// <summary>Real seconds that must lie between two requests.</summary>
    public float Pause { get; init; }

    /// <summary>A request is on its way. Pages and scripts may open the gate when they give up waiting.</summary>
    public bool Busy
    {
        get => closedBy != 0 && !(opensOnLoss && losses != lossesBefore);
        set { if (value) Close(); else Open(); }
    }

    /// <summary>
    /// Sends a call with a reply of the form [code, payload]; <paramref name="apply"/> gets the payload when the code is 0.
    /// </summary>
    /// <param name="done">The event that is raised with the code at the end; 0 for none.</param>
    /// <param name="refused">Another event, or none, when the code is not 0.</param>
    /// <param name="ended">Called with the code after everything else.</param>
    /// <returns>0 when it was sent, 1 when another request is on its way, 3 when it comes too soon.</returns>
    public int Send(string method, JsonValue? args, Action<JsonValue>? apply = null, int done = 0, int? refused = null,
        Action<int>? ended = null, BodyMode mode = BodyMode.Des) =>
        Send(method, args, reply =>
        {
            var code = reply.Int(0);
            return (code, code == 0 && apply is not null ? () => apply(reply[1]) : null);
        }, done, refused, ended, mode);

    /// <summary>The same with a typed reply: an answer that both sides describe alike, or one that only the client describes.</summary>
    public int Send<T>(string method, JsonValue? args, Action<T>? apply = null, int done = 0, int? refused = null,
        Action<int>? ended = null, BodyMode mode = BodyMode.Des) where T : class, IRecord, new() =>
        Send(method, args, reply =>
        {
            var (code, typed) = ProtocolProxy.Read<T>(method, args, reply);
            return (code, typed is not null && apply is not null ? () => apply(typed) : null);
        }, done, refused, ended, mode);

    int Send(string method, JsonValue? args, Func<JsonValue, (int Code, Action? Apply)> read, int done, int? refused,
        Action<int>? ended, BodyMode mode)
    {
        if (Busy) return RPCCallRecord.Busy;
        var now = World.Current.Clock.Real;
        if (now - sentAt < Pause) return RPCCallRecord.TooSoon;
        sentAt = now;
        var number = Close();
        var asking = Asking.Begin();

        void End(int code, Action? apply)
        {
            // Opened by a loss it may serve a newer request by now.
            if (closedBy == number) Open();
            if (apply is not null) code = Guard(apply, method) ? code : Unreadable;
            var type = code == 0 ? done : refused ?? done;
            Refused.Pass(code, () => asking.End(code, () =>
            {
                if (type != 0) EventMgr.Raise(type, code);
                ended?.Invoke(code);
            }));
            if (!Busy && waiting is { } next) { waiting = null; next(); }
        }

        Client.Instance.Send(new(method, mode, args)
        {
            Callback = reply =>
            {
                (int Code, Action? Apply) result = (Unreadable, null);
                Guard(() => result = read(reply), method);
                End(result.Code, result.Apply);
            },
            Dropped = () => End(Dropped, null),
        });
        return RPCCallRecord.Sent;
    }

    static bool Guard(Action step, string method)
    {
        try { step(); return true; }
        catch (Exception problem) { Journal.Exception(problem, $"The reply of \"{method}\""); return false; }
    }

    /// <summary>For a request that must not be lost: calls this when the gate is open, now or later. The latest wish counts.</summary>
    public void WhenOpen(Action send) { if (Busy) waiting = Asking.Kept(send); else send(); }

    /// <summary>For what is known already: raises the event inside the call.</summary>
    public static int Known(int done)
    {
        EventMgr.Raise(done, 0);
        return RPCCallRecord.Held;
    }

    int Close()
    {
        if (opensOnLoss) Listen(lossKeeper, EID_CONNECTION_EVENT, CountLoss);
        lossesBefore = losses;
        return closedBy = ++sent;
    }
    void Open() => closedBy = 0;
    static void CountLoss(CoreEvent _) => losses++;
}
