using System.Net;
using System.Net.Sockets;
using Velmora.Engine;
using Velmora.Wire;

namespace Velmora.Server;

/// <summary>Answers one question of the platform protocol: opcode and arguments. Null when there is nothing to say.</summary>
public delegate (short Opcode, object?[] Arguments)? PlatformHandler(short opcode, Packet arguments);

/// <summary>The platform service's side of its protocol, on loopback.</summary>
public sealed class PlatformServer : IDisposable
{
    readonly Socket listener = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    readonly PlatformHandler answer;
    readonly Visitors clients = new();

    /// <param name="port">0 takes any free one.</param>
    public PlatformServer(PlatformHandler answer, int port = 0)
    {
        this.answer = answer;
        listener.Bind(new IPEndPoint(IPAddress.Loopback, port));
        listener.Listen();
        _ = Accept();
    }

    public int Port => ((IPEndPoint)listener.LocalEndPoint!).Port;

    async Task Accept()
    {
        while (await listener.Next() is { } client) _ = Serve(client);
    }

    async Task Serve(Socket client)
    {
        clients.Come(client);
        var (received, outgoing, buffer) = (new ByteBuffer(), new ByteBuffer(), new byte[8192]);
        try
        {
            while (await client.ReceiveAsync(buffer) is > 0 and var count)
            {
                received.Add(buffer.AsSpan(0, count));
                while (PackUtil.Next(received) is { } question)
                {
                    var (id, opcode) = (question.GetShort(), question.GetShort());
                    (short Opcode, object?[] Arguments)? reply;
                    lock (listener) reply = answer(opcode, question);
                    if (reply is not { } say) continue;
                    outgoing.Cut(0);
                    PackUtil.Frame(outgoing, PackUtil.CreatePacket(id, say.Opcode, say.Arguments));
                    await client.SendAsync(outgoing.Array.AsMemory(0, outgoing.Length));
                }
            }
        }
        catch (Exception problem) when (problem is SocketException or ObjectDisposedException) { }
        catch (Exception problem) { Journal.Warn($"A client of the platform service is disconnected: {problem.Message}"); }
        finally
        {
            clients.Leave(client);
            client.Dispose();
        }
    }

    public void Dispose()
    {
        listener.Dispose();
        clients.Dispose();
    }
}
