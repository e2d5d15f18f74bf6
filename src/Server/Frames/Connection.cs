using System.Net.Sockets;
using Velmora.Engine;
using Velmora.Wire;

namespace Velmora.Server;

/// <summary>One socket of a client. A session outlives it.</summary>
sealed class Connection
{
    readonly GameServer server;
    readonly Socket socket;
    readonly FrameReader reader;
    // Pushes made while a call is handled go out behind its reply.
    readonly List<byte[]> held = [];
    bool answering, closed;

    public Connection(GameServer server, Socket socket)
    {
        (this.server, this.socket) = (server, socket);
        (socket.NoDelay, socket.SendTimeout) = (true, 3000);
        Ciphers = new(server.Keys, server.Rsa);
        reader = new(Ciphers, server.Keys, requests: true);
        Session = new(server, this);
    }

    public Ciphers Ciphers { get; }
    public Session Session { get; set; }
    public bool IsClosed => closed;

    public async Task Run()
    {
        var received = new byte[8192];
        try
        {
            while (await socket.ReceiveAsync(received) is > 0 and var count)
                lock (server.Gate)
                {
                    reader.Add(received.AsSpan(0, count));
                    while (!closed && reader.Next(out var frame)) Answer(frame);
                    if (closed) return;
                }
        }
        catch (Exception problem) when (problem is SocketException or ObjectDisposedException) { }
        catch (Exception problem)
        {
            Journal.Warn($"A client is disconnected: {problem.Message}");
        }
        finally { lock (server.Gate) Close(); }
    }

    void Answer(Frame frame)
    {
        var method = frame.Body.Text(0);
        answering = true;
        var result = server.Answer(Session, method, frame.Body[1]);
        answering = false;
        if (result.Kind == JsonKind.Int) result = [result];
        if (method is "login" or "register" or "reconnect") Session.Greet(frame.Sequence, result);
        else Session.Reply(frame.Sequence, result);
        foreach (var push in held) Send(push);
        held.Clear();
    }

    public void Send(byte[] frame)
    {
        if (answering) { held.Add(frame); return; }
        if (closed) return;
        try { socket.Send(frame); }
        catch (SocketException) { Close(); }
    }

    public void Close()
    {
        closed = true;
        socket.Dispose();
    }
}
