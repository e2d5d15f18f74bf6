using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;

namespace Velmora.Game;

public enum _LeapIndicator { NoWarning, LastMinute61, LastMinute59, Alarm }
public enum _Mode { SymmetricActive, SymmetricPassive, Client, Server, Broadcast, Unknown }
public enum _Stratum { Unspecified, PrimaryReference, SecondaryReference, Reserved }

/// <summary>
/// Asks one time server once. The result comes on the main thread as event 12008: 0 with a valid answer, 1 with one that
/// tells no time, 2 without any. A client that was given up says nothing.
/// </summary>
public sealed partial class SNTPTimeClient
{
    const int length = 48;
    static readonly DateTime epoch = new(1900, 1, 1);
    const long secondsTo1970 = 2208988800;

    readonly string host;
    readonly int port;
    byte[] NTPData = new byte[length];
    Socket? socket;
    bool given;

    /// <param name="domain">The host is a name; it is looked up at once, and an unknown one fails.</param>
    public SNTPTimeClient(string host, string port, bool domain)
    {
        this.host = !domain ? host : Hosts.Find(host)?.ToString() ?? throw new ArgumentException("SNTPTimeClient getHostByName failed.");
        this.port = int.TryParse(port, out var number) ? number : -1;
    }

    /// <summary>In milliseconds.</summary>
    public int Patience { get; init; } = 3000;
    /// <summary>The device's time when the answer came.</summary>
    public DateTime ReceptionTimestamp { get; private set; }
    /// <summary>The server's time in seconds since 1970.</summary>
    public ulong OffReceiveTimestamp => (ulong)(Seconds(32) - secondsTo1970);
    public bool IsResponseValid() => NTPData.Length >= length && Mode == _Mode.Server && Seconds(32) >= secondsTo1970;

    /// <summary>Sends the question and returns; the event follows within three seconds.</summary>
    public void Connect()
    {
        var world = World.Current;
        Initialize();
        _ = Task.Run(async () =>
        {
            byte[]? answer = null;
            try { answer = await Exchange(NTPData); }
            catch (Exception problem) when (problem is SocketException or OperationCanceledException
                or ObjectDisposedException or ArgumentException)
            {
                Journal.Info($"No time from {host}: {problem.Message}");
            }
            world.Post(() => End(answer));
        });
    }

    async Task<byte[]> Exchange(byte[] question)
    {
        if (!IPAddress.TryParse(host, out var address) || port is < 0 or > 65535) throw new ArgumentException("no such address");
        using var limit = new CancellationTokenSource(Patience);
        using (socket = new(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp))
        {
            await socket.ConnectAsync(address, port, limit.Token);
            await socket.SendAsync(question, limit.Token);
            var answer = new byte[512];
            return answer[..await socket.ReceiveAsync(answer, limit.Token)];
        }
    }

    void End(byte[]? answer)
    {
        if (given) return;
        if (answer is not null)
        {
            NTPData = answer;
            if (IsResponseValid()) ReceptionTimestamp = TimeSync.DeviceDateTime;
        }
        EventMgr.Raise(EID_NTP_CONNECT, answer is null ? 2 : IsResponseValid() ? 0 : 1);
    }

    /// <summary>Gives the attempt up.</summary>
    public void DisConnect()
    {
        given = true;
        socket?.Dispose();
    }

    /// <summary>Fills in the question: version 4, from a client, with the device's local time.</summary>
    public void Initialize()
    {
        NTPData = new byte[length];
        NTPData[0] = 0x23;
        TransmitTimestamp = TimeSync.DeviceDateTime;
    }

    long Seconds(int offset) => BinaryPrimitives.ReadUInt32BigEndian(NTPData.AsSpan(offset));
}
