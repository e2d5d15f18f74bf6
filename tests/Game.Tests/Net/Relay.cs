using System.Net;
using System.Net.Sockets;
using System.Text;
using Velmora.Engine;

namespace Velmora.Tests;

/// <summary>Stands between client and server and can cut the line, with whatever is on its way.</summary>
sealed class Relay : IDisposable
{
    readonly Socket listener = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    readonly List<Socket> ends = [];
    readonly int target;

    public Relay(int target)
    {
        this.target = target;
        listener.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        listener.Listen();
        _ = Accept();
    }

    /// <summary>Before the platform service, which tells where the game server is, and before that.</summary>
    /// <param name="ports">Of the services.</param>
    public static (Relay Platform, Relay Game) Before(JsonValue ports)
    {
        var (platform, game) = (new Relay(ports.Int("platform")), new Relay(ports.Int("game")));
        platform.Answers =
            words => Encoding.Latin1.GetBytes(Encoding.Latin1.GetString(words).Replace($"\"{ports["game"]}\"", $"\"{game.Port}\""));
        return (platform, game);
    }

    /// <summary>What becomes of the server's words on their way.</summary>
    public Func<byte[], byte[]> Answers { get; set; } = words => words;
    /// <summary>What becomes of the client's.</summary>
    public Func<byte[], byte[]> Questions { get; set; } = words => words;

    public int Port => ((IPEndPoint)listener.LocalEndPoint!).Port;

    async Task Accept()
    {
        try
        {
            while (true)
            {
                var client = await listener.AcceptAsync();
                var server = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
                await server.ConnectAsync(IPAddress.Loopback, target);
                client.NoDelay = server.NoDelay = true;
                lock (ends) ends.AddRange([client, server]);
                (_, _) = (Pass(client, server, words => Questions(words)), Pass(server, client, words => Answers(words)));
            }
        }
        catch (Exception problem) when (problem is SocketException or ObjectDisposedException) { }
    }

    static async Task Pass(Socket from, Socket to, Func<byte[], byte[]> change)
    {
        var buffer = new byte[5000];
        try { while (await from.ReceiveAsync(buffer) is > 0 and var count) await to.SendAsync(change(buffer[..count])); }
        catch (Exception problem) when (problem is SocketException or ObjectDisposedException) { }
        to.Dispose();
    }

    public bool IsOpen { get { lock (ends) return ends.Count > 0; } }

    /// <summary>Tells whether there was a line.</summary>
    public bool Cut()
    {
        lock (ends)
        {
            var any = ends.Count > 0;
            foreach (var end in ends) end.Dispose();
            ends.Clear();
            return any;
        }
    }

    public void Dispose() { listener.Dispose(); Cut(); }
}
