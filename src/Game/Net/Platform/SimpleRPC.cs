using System.Net.Sockets;
using Velmora.Wire;

namespace Velmora.Game;

/// <summary>A packet of the platform service, ready for its arguments to be read.</summary>
public sealed record Command(short SeqID, short Opcode, Packet Pack);

/// <summary>Gets every packet of the platform service.</summary>
public interface IInvoker
{
    void Invoke(Command cmd);
}

/// <summary>The client of the platform service, which knows versions, servers and notices before a game server is chosen.</summary>
public sealed partial class SimpleRPC
{
    public static SimpleRPC Instance { get; } = new();

    const float connectLimit = 15;

    readonly SocketConn conn;
    readonly ByteBuffer sending = new(4096), receiving = new(4096);
    readonly Queue<Packet> waiting = [];
    IInvoker? invoker;
    byte[]? encryptKey;
    // The one call that is sent again after a reconnect.
    Packet? lastRequest;
    short lastRequestID, seqID;

    public SimpleRPC() => conn = new(Connected, Reconnected, () => OnDisconnectEvent?.Invoke());

    public Action? OnConnectEvent { get; set; }
    public Action? OnReconnectEvent { get; set; }
    public Action? OnDisconnectEvent { get; set; }
    public bool Inited { get; private set; }
    public ESocketState State => conn.State;
    public bool IsConnected => State == ESocketState.Connected;
    public bool IsConnecting => State is ESocketState.Connecting or ESocketState.Reconnecting;

    /// <param name="encryptKey">A DES key for all packets; none for plain ones.</param>
    public void Init(IInvoker invoker, byte[]? encryptKey)
    {
        Disconnect(true);
        (this.invoker, this.encryptKey, lastRequest, seqID, Inited) = (invoker, encryptKey, null, 0, true);
    }
    public void Reset() => Inited = false;

    public void Connect(string ip, int port)
    {
        lastRequest = null;
        conn.Connect(ip, port, connectLimit);
    }

    public void TryConnectCall(string ip, int port, Action? onConnect, Action? onDisconnect)
    {
        Disconnect(true);
        OnConnectEvent = onConnect ?? OnConnectEvent;
        OnDisconnectEvent = onDisconnect ?? OnDisconnectEvent;
        Connect(ip, port);
    }

    /// <param name="lastReqRecall">Sends the call that is unanswered once more.</param>
    public void Reconnect(bool lastReqRecall)
    {
        if (!lastReqRecall) lastRequest = null;
        // The new stream must not begin in the middle of a packet.
        sending.Cut(0);
        receiving.Cut(0);
        conn.Reconnect();
    }

    public void Disconnect(bool ignoreEvent)
    {
        conn.Disconnect(ignoreEvent);
        waiting.Clear();
        sending.Cut(0);
        receiving.Cut(0);
        HeartBeatReset();
    }

    /// <summary>Sends a packet; null when there is no connection, which counts as a loss.</summary>
    public Packet? Send(short opcode, params object?[]? args)
    {
        if (!IsConnected) { Disconnect(false); return null; }
        var pack = PackUtil.CreatePacket(0, opcode, args);
        SendPacket(pack);
        return pack;
    }

    /// <summary>Sends a call that is remembered until its answer has come. There is one at a time.</summary>
    public bool Call(short opcode, params object?[]? args)
    {
        if (!IsConnected) { Disconnect(false); return false; }
        if (lastRequest is not null) { Journal.Error($"last request is waiting for callback, opcode={opcode}"); return false; }
        lastRequest = PackUtil.CreatePacket(lastRequestID = IncreaseSeqID(), opcode, args);
        SendPacket(lastRequest);
        return true;
    }

    public void SendPacket(Packet pack) => waiting.Enqueue(pack);

    public short IncreaseSeqID() => seqID = seqID == short.MaxValue ? (short)1 : (short)(seqID + 1);

    void Connected()
    {
        lastRequest = null;
        OnConnectEvent?.Invoke();
    }

    void Reconnected()
    {
        if (lastRequest is not null)
        {
            // Before everything that was queued meanwhile.
            var others = waiting.Where(pack => pack != lastRequest).ToArray();
            waiting.Clear();
            foreach (var pack in others.Prepend(lastRequest)) waiting.Enqueue(pack);
        }
        OnReconnectEvent?.Invoke();
    }

    /// <summary>Once a frame: sends, receives, and hands out what has come.</summary>
    public void Update()
    {
        conn.Update();
        if (!IsConnected) return;
        try
        {
            Write(conn.Sock!);
            if (!Read(conn.Sock!)) Disconnect(false);
        }
        catch (Exception problem) when (problem is SocketException or FrameException)
        {
            Journal.Warn($"The platform service is lost: {problem.Message}");
            Disconnect(false);
        }
    }

    void Write(Socket socket)
    {
        while (waiting.TryDequeue(out var pack)) PackUtil.Frame(sending, pack, encryptKey);
        if (sending.Length > 0 && socket.Poll(0, SelectMode.SelectWrite))
            sending.Skip(socket.Send(sending.Array, 0, Math.Min(sending.Length, 1 << 16), SocketFlags.None));
    }

    // False when the server has closed the connection.
    bool Read(Socket socket)
    {
        var open = true;
        while (open && socket.Poll(0, SelectMode.SelectRead))
        {
            var start = receiving.Length;
            var count = socket.Receive(receiving.Take(1 << 14));
            receiving.Cut(start + count);
            open = count > 0;
            while (PackUtil.Next(receiving, encryptKey) is { } pack)
            {
                Deliver(pack);
                // Whoever was called may have closed or replaced the connection.
                if (conn.Sock != socket) return true;
            }
        }
        return open;
    }

    void Deliver(Packet pack)
    {
        try
        {
            var (id, opcode) = (pack.GetShort(), pack.GetShort());
            if (id >= 1 && id == lastRequestID) lastRequest = null;
            invoker?.Invoke(new(id, opcode, pack));
        }
        catch (Exception problem) { Journal.Exception(problem, "A packet of the platform service"); }
    }
}
