using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Velmora.Wire;

namespace Velmora.Game;

/// <summary>
/// One attempt at a connection, with a socket and a thread of its own. Given up, it changes nothing any more.
/// </summary>
sealed class Link : IDisposable
{
    readonly IPEndPoint place;
    readonly Socket socket;
    readonly FrameReader reader;
    readonly ConcurrentQueue<Frame> received = new();
    volatile bool open, ended, given;

    public Link(IPEndPoint place, Ciphers ciphers, WireKeys keys)
    {
        this.place = place;
        Ciphers = ciphers;
        reader = new(ciphers, keys, requests: false);
        socket = new(place.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true, SendTimeout = 3000 };
        new Thread(Listen) { IsBackground = true, Name = "game server" }.Start();
    }

    public Ciphers Ciphers { get; }
    public bool IsLocal => IPAddress.IsLoopback(place.Address);
    public bool IsOpen => open && !ended;
    /// <summary>The connection failed or was lost. What had arrived before can still be taken.</summary>
    public bool HasEnded => ended;

    public bool Take(out Frame frame) => received.TryDequeue(out frame);

    /// <summary>False when the connection has gone.</summary>
    public bool Send(ReadOnlySpan<byte> frame)
    {
        try
        {
            while (frame.Length > 0) frame = frame[socket.Send(frame)..];
            return true;
        }
        catch (Exception problem) when (problem is SocketException or ObjectDisposedException)
        {
            Journal.Warn($"[ VelmoraRPC.Send ] {problem.Message}");
            return false;
        }
    }

    void Listen()
    {
        try
        {
            Journal.Warn($"[ VelmoraRPC.Connect ] connect to {place}");
            socket.Connect(place);
            open = true;
            var buffer = new byte[16 * 1024];
            while (socket.Receive(buffer) is > 0 and var count)
            {
                reader.Add(buffer.AsSpan(0, count));
                while (!given && reader.Next(out var frame)) received.Enqueue(frame);
            }
            if (!given) Journal.Warn("[ VelmoraRPC ] the server has closed the connection");
        }
        catch (Exception) when (given) { }
        // Nothing that a server sends may end the program.
        catch (Exception problem)
        {
            Journal.Warn($"[ VelmoraRPC ] connection to {place} lost: {problem.Message}");
        }
        finally
        {
            ended = true;
            socket.Dispose();
        }
    }

    public void Dispose()
    {
        given = true;
        socket.Dispose();
    }
}
