using System.Net.Sockets;

namespace Velmora.Game;

public enum ESocketState { Connecting, Reconnecting, Connected, Disconnecting, Disconnected }

/// <summary>
/// A connection that is looked after once a frame and has no thread. What happens to it is told at the next update.
/// </summary>
public sealed class SocketConn(Action connected, Action reconnected, Action disconnected)
{
    string lastHost = "";
    int lastPort;
    double began, timeLimit = 5;
    Task? connecting;
    // At most one change is waiting to be told.
    Action? news;

    public ESocketState State { get; private set; } = ESocketState.Disconnected;
    public Socket? Sock { get; private set; }
    static double Now => World.Current.Clock.Real;

    public void Connect(string host, int port, float timeout)
    {
        timeLimit = timeout;
        Begin(host, port, ESocketState.Connecting);
    }

    public void Reconnect()
    {
        if (lastHost.Length == 0) throw new InvalidOperationException("cannot reconnect, last EndPoint is null");
        Begin(lastHost, lastPort, ESocketState.Reconnecting);
    }

    void Begin(string host, int port, ESocketState state)
    {
        if (State != ESocketState.Disconnected) Disconnect(false);
        Journal.Warn($"Begin connect to {host}:{port}");
        (State, began) = (state, Now);
        Sock = new(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        connecting = Sock.ConnectAsync(host, port);
        if (state == ESocketState.Connecting) (lastHost, lastPort) = (host, port);
    }

    /// <param name="ignoreEvent">Tells nobody, not even of an earlier loss.</param>
    public void Disconnect(bool ignoreEvent)
    {
        // An attempt that is given up may still fail later; nobody is interested then.
        connecting?.ContinueWith(static task => _ = task.Exception, TaskContinuationOptions.OnlyOnFaulted);
        connecting = null;
        Sock?.Dispose();
        Sock = null;
        State = ESocketState.Disconnected;
        news = ignoreEvent ? null : disconnected;
    }

    /// <summary>Tells what has happened, and finishes or gives up a connect.</summary>
    public void Update()
    {
        Tell();
        if (connecting is { IsCompletedSuccessfully: true })
        {
            news = State == ESocketState.Reconnecting ? reconnected : connected;
            (State, connecting) = (ESocketState.Connected, null);
        }
        else if (connecting is { IsCompleted: true })
        {
            Journal.Warn($"No connection to {lastHost}:{lastPort}: {connecting.Exception?.InnerException?.Message}");
            Disconnect(false);
        }
        else if (connecting is not null && Now - began > timeLimit) Disconnect(false);
        Tell();
    }

    void Tell()
    {
        var told = news;
        news = null;
        told?.Invoke();
    }
}
