using System.Security.Cryptography;
using System.Text;
using Velmora.Engine;
using Velmora.Tables;
using Velmora.Wire;

namespace Velmora.Server;

/// <summary>
/// A player who has logged in. It survives a lost connection: what was sent lately is kept and sent again after a reconnect.
/// Features add their share of it in their own folders.
/// </summary>
public sealed partial class Session
{
    // More than any socket holds back when it is cut.
    const int most = 1 << 20;

    readonly GameServer server;
    readonly Queue<byte[]> sent = [];
    int sentBytes, missedBytes, pushes;
    bool resumed;

    internal Session(GameServer server, Connection connection) => (this.server, Connection) = (server, connection);

    internal Connection Connection { get; private set; }
    /// <summary>The last call that has been carried out.</summary>
    internal int Handled { get; private set; }
    /// <summary>When that was.</summary>
    internal long Heard { get; private set; }

    public long Player { get; private set; }
    /// <summary>He has logged in, and nobody has done so in his place.</summary>
    internal bool IsKnown { get; set; }
    /// <summary>The key with which the client comes back; it belongs into the login record as "token".</summary>
    public string Token { get; private set; } = "";
    /// <summary>The new DES key; it belongs into the sixth element of the login payload.</summary>
    public string? BodyKey { get; private set; }
    /// <summary>How replies and pushes are veiled.</summary>
    public BodyMode Mode { get; set; }

    /// <summary>For the handlers of "login" and "register": the player is accepted, with a new token and key.</summary>
    public void Enter(long player)
    {
        Player = player;
        Token = RandomNumberGenerator.GetHexString(32, lowercase: true);
        BodyKey = RandomNumberGenerator.GetString("abcdefghijkmnpqrstuvwxyz23456789", 8);
        sent.Clear();
        sentBytes = pushes = 0;
        // Whoever plays on another device goes on there if this login can't be saved.
        server.Say(() => server.Enter(this));
    }

    /// <summary>Cuts the line. The client may come back.</summary>
    public void Disconnect() => Connection.Close();

    /// <summary>Sends something the client did not ask for.</summary>
    public void Push(string method, JsonValue? data)
    {
        lock (server.Gate)
        {
            // As it is now, whatever else the call changes.
            var parts = Frames.Parts(data?.Copy()).ToArray();
            server.Say(() =>
            {
                foreach (var part in parts[..^1]) PushOne(Frames.Beginning, part);
                PushOne(method, parts[^1]);
            });
        }
    }

    public void Push(Notice kind, JsonValue data) => Push("sync_multicast", [(int)kind, data]);

    void PushOne(string method, JsonValue? data)
    {
        var frame = new ByteBuffer();
        // The number lets the client pass over what it has already heard before a reconnect.
        Frames.Push(frame, Connection.Ciphers, ++pushes, Mode, method, data);
        Send(frame);
    }

    internal void Reply(int sequence, JsonValue result)
    {
        var frame = new ByteBuffer();
        Frames.Reply(frame, Connection.Ciphers, sequence, Mode, result);
        (Handled, Heard) = (sequence, ServerTime.Now);
        Whispers.Clear();
        Send(frame);
    }

    /// <summary>Answers "login", "register" or "reconnect"; after the last it sends again what may have been missed.</summary>
    internal void Greet(int sequence, JsonValue result)
    {
        var frame = new ByteBuffer();
        Frames.Reply(frame, Connection.Ciphers, sequence, BodyMode.Plain, result);
        Connection.Send(frame.Written.ToArray());
        if (resumed) foreach (var missed in sent) Connection.Send(missed);
        resumed = false;
        // The client takes the key over when it has read the reply, and sends nothing with it before.
        if (BodyKey is not null) Connection.Ciphers.SetBodyKey(Encoding.UTF8.GetBytes(BodyKey));
    }

    void Send(ByteBuffer frame)
    {
        var bytes = frame.Written.ToArray();
        missedBytes = Connection.IsClosed ? missedBytes + bytes.Length : 0;
        sent.Enqueue(bytes);
        for (sentBytes += bytes.Length; sentBytes > most; ) sentBytes -= sent.Dequeue().Length;
        Connection.Send(bytes);
    }

    /// <summary>Not all of it is there any more. He has to log in anew.</summary>
    internal bool HasMissedTooMuch => missedBytes > most / 2;

    internal void Resume(Connection connection)
    {
        Connection.Close();
        Connection = connection;
        connection.Session = this;
        resumed = true;
    }
}
