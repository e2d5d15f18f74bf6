using System.Diagnostics;
using System.Net.Sockets;
using Velmora.Engine;
using Velmora.Wire;

namespace Velmora.Server;

/// <summary>One socket of a client. A session outlives it.</summary>
sealed class Connection
{
    // Whoever leaves so much unread has to read first, and is cut off when the news for him piles up.
    const int patient = 1 << 18, most = 1 << 23;

    readonly GameServer server;
    readonly Socket socket;
    readonly FrameReader reader;
    // Pushes made while a call is handled go out behind its reply.
    readonly List<byte[]> held = [];
    readonly Queue<byte[]> outgoing = [];
    readonly Turns.Work done = new();
    int unread;
    long heard = Stopwatch.GetTimestamp();
    bool answering, writing;
    volatile bool closed;

    public Connection(GameServer server, Socket socket)
    {
        (this.server, this.socket) = (server, socket);
        socket.NoDelay = true;
        Ciphers = new(server.Keys, server.Rsa);
        reader = new(Ciphers, server.Keys, requests: true);
        Session = new(server, this);
    }

    public Ciphers Ciphers { get; }
    public Session Session { get; set; }
    public bool IsClosed => closed;
    /// <summary>A machine that is switched off or asleep cuts no line. Games say something every half minute.</summary>
    public bool IsSilent => Stopwatch.GetElapsedTime(heard) > server.Patience;
    public Socket Socket => socket;

    public async Task Run()
    {
        var received = new byte[8192];
        try
        {
            while (await socket.ReceiveAsync(received) is > 0 and var count)
            {
                heard = Stopwatch.GetTimestamp();
                reader.Add(received.AsSpan(0, count));
                while (await server.Turn(done, AnswerNext))
                    while (Volatile.Read(ref unread) > patient && !closed) await Task.Delay(10);
                if (closed) return;
            }
        }
        catch (Exception problem) when (problem is SocketException or ObjectDisposedException) { }
        catch (Exception problem)
        {
            Journal.Warn($"A client is disconnected: {problem.Message}");
        }
        finally { Close(); }
    }

    /// <summary>One call, then it is somebody else's turn.</summary>
    bool AnswerNext()
    {
        if (closed || !reader.Next(out var frame)) return false;
        var method = frame.Body.Text(0);
        answering = true;
        var result = server.Answer(Session, method, frame.Body[1]);
        answering = false;
        if (result.Kind == JsonKind.Int) result = [result];
        if (method is "login" or "register" or "reconnect") Session.Greet(frame.Sequence, result);
        else Session.Reply(frame.Sequence, result);
        foreach (var push in held) Send(push);
        held.Clear();
        return true;
    }

    /// <summary>Never waits for the client.</summary>
    public void Send(byte[] frame)
    {
        if (answering) { held.Add(frame); return; }
        if (closed) return;
        lock (outgoing)
        {
            outgoing.Enqueue(frame);
            if (Interlocked.Add(ref unread, frame.Length) > most) Close();
            if (writing) return;
            writing = true;
        }
        _ = Write();
    }

    async Task Write()
    {
        try
        {
            while (Next() is { } frame)
            {
                await socket.SendAsync(frame);
                Interlocked.Add(ref unread, -frame.Length);
            }
        }
        catch (Exception problem) when (problem is SocketException or ObjectDisposedException) { Close(); }
    }

    byte[]? Next()
    {
        lock (outgoing)
        {
            writing = outgoing.TryDequeue(out var frame);
            return frame;
        }
    }

    public void Close()
    {
        closed = true;
        socket.Dispose();
    }
}
