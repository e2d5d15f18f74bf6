/*
 * Runs SimpleRPC against a PlatformServer on a local port, with this class as the IInvoker that
 * receives the answers. Whatever happens is added to told in order, and Told drives World and rpc
 * until enough has come, then returns it as one text and clears it. So each expected string also
 * proves the order of events. The remaining tests compare packet bytes and let SNTPTimeClient talk
 * to a plain UDP socket.
 */
using System.Net;
using System.Net.Sockets;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Wire;
using Xunit;
using static Velmora.Game.GameEventIDs;
using static Velmora.Wire.ClientCmdsCodes;

namespace Velmora.Tests;

public sealed class PlatformTests : TestGame, IInvoker
{
    readonly List<string> told = [];
    readonly SimpleRPC rpc = new();
    /// <summary>
    /// While set, Answer returns null and the server leaves requests unanswered.
    /// </summary>
    bool silent;

    public PlatformTests() => Journal.Output = _ => { };

    (short, object?[])? Answer(short opcode, Packet arguments) => silent ? null : opcode switch
    {
        CLIENT_CHECK_AUTH => (SERVER_CHECK_RESULT, [0, $"key of {arguments.GetString()} {arguments.GetString()}"]),
        CLIENT_OSS_QUERY => (SERVER_OSS_RESULT, [0, arguments.GetInt(), arguments.GetString()]),
        CLIENT_HEART_BEAT => (SERVER_HEART_BEAT, []),
        _ => throw new InvalidOperationException("unknown opcode"),
    };

    void IInvoker.Invoke(Command cmd)
    {
        // A heartbeat has no code or text in its packet, so it must leave before the reads below.
        if (cmd.Opcode == SERVER_HEART_BEAT) { rpc.HeartBeatCallBack(); told.Add("beat"); return; }
        var code = cmd.Pack.GetInt();
        // The reads follow the order in the packet: code, then a number for SERVER_OSS_RESULT
        // only, then the text.
        told.Add(
            $"{cmd.SeqID}:{cmd.Opcode} {code} {(cmd.Opcode == SERVER_OSS_RESULT ? cmd.Pack.GetInt() + " " : "")}{cmd.Pack.GetString()}");
    }

    /// <summary>
    /// Each turn moves game time by only a millisecond by default, so the client's own time limits
    /// stay far off. After 60 real seconds it returns what there is, and the comparison in the test
    /// fails.
    /// </summary>
    string Told(int count, double frame = 0.001)
    {
        for (var end = DateTime.UtcNow.AddSeconds(60); told.Count < count && DateTime.UtcNow < end; Thread.Sleep(1))
        {
            World.Step(frame);
            rpc.Update();
        }
        var text = string.Join(", ", told);
        told.Clear();
        return text;
    }

    /// <summary>
    /// Waits until the line is up, so a test starts connected and with told empty. The caller
    /// disposes the server.
    /// </summary>
    PlatformServer Connect(PlatformServer? server = null)
    {
        server ??= new(Answer);
        rpc.Init(this, null);
        rpc.TryConnectCall("127.0.0.1", server.Port, () => told.Add("connected"), () => told.Add("lost"));
        Assert.Equal("connected", Told(1));
        return server;
    }

    [Fact]
    public void LoginAndQueriesAreAnswered()
    {
        using var server = Connect();
        rpc.Send(CLIENT_CHECK_AUTH, "1790000000", null, "token");
        rpc.Send(CLIENT_OSS_QUERY, REQUEST_SERVER_LIST, "game_api/服");
        // Send uses number 0, and the null argument arrives as an empty text, which leaves the
        // space before the comma.
        Assert.Equal("0:2 0 key of 1790000000 , 0:1 0 3 game_api/服", Told(2));
        Assert.True(rpc.Call(CLIENT_OSS_QUERY, 1, "one"));
        // Refused while the first call is unanswered; it uses up no number, since "three" gets 2.
        Assert.False(rpc.Call(CLIENT_OSS_QUERY, 1, "two"));
        Assert.Equal("1:1 0 1 one", Told(1));
        rpc.Call(CLIENT_OSS_QUERY, 1, "three");
        Assert.Equal("2:1 0 1 three", Told(1));
        server.Dispose();
        Assert.Equal("lost", Told(1));
        // Without a connection Send returns null and reports the loss once more.
        Assert.Null(rpc.Send(CLIENT_HEART_BEAT));
        Assert.Equal("lost", Told(1));
    }

    [Fact]
    public void AnUnansweredCallIsSentAgainAfterAReconnect()
    {
        using var server = Connect();
        silent = true;
        rpc.Call(CLIENT_OSS_QUERY, 1, "kept");
        // Gives the call time to reach the server while it is still silent.
        for (var i = 0; i < 50; i++, Thread.Sleep(1)) rpc.Update();
        silent = false;
        rpc.Reconnect(true);
        rpc.SendPacket(PackUtil.CreatePacket(0, CLIENT_OSS_QUERY, 2, "later"));
        // The kept call goes out again under its old number 1, ahead of the packet sent later.
        Assert.Equal("lost, 1:1 0 1 kept, 0:1 0 2 later", Told(3));
    }

    [Fact]
    public void HeartbeatsKeepTheConnectionOrEndIt()
    {
        using var server = Connect();
        World.Step(10);
        rpc.CheckHeartBeat();
        Assert.Equal("beat", Told(1));
        Assert.InRange(rpc.DelayTime, 0, 5);
        silent = true;
        World.Step(11);
        rpc.CheckHeartBeat();
        // A second check at the same moment must not take the open heartbeat for a lost one.
        rpc.CheckHeartBeat();
        Assert.True(rpc.IsConnected);
        World.Step(16);
        rpc.CheckHeartBeat();
        // The tuple is evaluated from left to right, so the line is down before Told runs an
        // update.
        Assert.Equal((false, "lost"), (rpc.IsConnected, Told(1)));
    }

    [Fact]
    public void AServerThatNeverAnswersIsGivenUp()
    {
        rpc.Init(this, null);
        rpc.TryConnectCall("127.0.0.1", 1, () => told.Add("connected"), () => told.Add("lost"));
        Assert.Equal("lost", Told(1));
        // No callbacks are given here, yet "lost" is told: those of the first attempt still hold.
        rpc.TryConnectCall("192.0.2.1", 9, null, null);
        rpc.Update();
        // Some networks refuse at once; otherwise 16 seconds of game time must end the attempt.
        if (rpc.IsConnecting) World.Step(16);
        Assert.Equal("lost", Told(1));
        rpc.Disconnect(false);
        rpc.Disconnect(true);
        rpc.Update();
        Assert.Empty(told);
    }

    [Fact]
    public void ThePacketIsAsTheServiceWantsIt()
    {
        var bytes = new ByteBuffer();
        PackUtil.Frame(bytes, PackUtil.CreatePacket(0, 10002, 5, "abc"));
        // Little-endian throughout: 0D is 13, the bytes after the length itself; 1227 is 10002;
        // 05000000 is the number 5; 0300 counts the letters of abc.
        Assert.Equal("0D0000000000122705000000" + "0300616263", Convert.ToHexString(bytes.Written));
        bytes.Cut(0);
        var key = "k3yk3yk3"u8.ToArray();
        PackUtil.Frame(bytes, PackUtil.CreatePacket(0, 0), key);
        // With a key even a packet without arguments is filled up, and reads back with a size of
        // 256.
        Assert.Equal(268, bytes.Length);
        Assert.Equal(256, PackUtil.Next(bytes, key)!.Size);
        Assert.Null(EncryptHelper.EncryptDES([1], key[..7]));
        Assert.Equal(8, EncryptHelper.EncryptDES([], key)!.Length);

        object[] values = [7, 8L, (short)9, true, 1.5f, 2.5, "é", new[] { "a", "" }, Array.Empty<int>()];
        var pack = new Packet();
        foreach (var value in values) PackUtil.Pack(pack, value);
        // Turns the packet from writing to reading; the values must then be read in the order they
        // were written.
        pack.Flip();
        foreach (var value in values) Assert.Equal(value, PackUtil.Unpack(value.GetType(), pack));
        Assert.True(pack.End);
        Assert.ThrowsAny<ArgumentException>(() => PackUtil.Pack(pack, (byte)1));
        // One more than a signed 16-bit length can hold.
        Assert.ThrowsAny<ArgumentException>(() => pack.PutString(new string('x', 32768)));
        Assert.Throws<ArgumentException>(() => new Packet(Packet.PACKET_MAX_LEN).PutBytes(new byte[Packet.PACKET_MAX_LEN + 1]));
    }

    /// <summary>
    /// The first byte holds version and mode: 24 and 1C are server answers of versions 4 and 3,
    /// while 23 is a client's question and is refused. SNTP counts from 1900, and 2208988800
    /// seconds lie between that and 1970, so 3600 more gives 3600 and a time of 5 is refused. The
    /// empty case sends 47 bytes, one too few.
    /// </summary>
    [Theory]
    [InlineData("24", 2208988800 + 3600, 0, 3600), InlineData("1C", 2208988800, 0, 0), InlineData("23", 2208988800, 1, 0), InlineData("24",
        5, 1, 0), InlineData("", 0, 1, 0)]
    public async Task TheTimeComesFromTheServer(string first, long seconds, int result, int since1970)
    {
        using var server = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var events = new List<int>();
        Listening.Listen(this, EID_NTP_CONNECT, e => events.Add(e.Code));
        var client = new SNTPTimeClient("127.0.0.1", $"{((IPEndPoint)server.Client.LocalEndPoint!).Port}", domain: false);
        client.Connect();
        var question = await server.ReceiveAsync();
        Assert.Equal((48, 0x23), (question.Buffer.Length, question.Buffer[0]));
        var answer = new byte[first.Length > 0 ? 48 : 47];
        if (first.Length > 0) answer[0] = Convert.FromHexString(first)[0];
        // The receive timestamp starts at byte 32, seconds first.
        System.Buffers.Binary.BinaryPrimitives.WriteUInt32BigEndian(answer.AsSpan(32), (uint)seconds);
        await server.SendAsync(answer, question.RemoteEndPoint);
        for (var end = DateTime.UtcNow.AddSeconds(60); events.Count == 0 && DateTime.UtcNow < end; Thread.Sleep(1)) World.Step(0.001);
        Assert.Equal([result], events);
        if (result == 0) Assert.Equal((ulong)since1970, client.OffReceiveTimestamp);
    }

    [Fact]
    public void AnAttemptThatWasGivenUpSaysNothing()
    {
        var events = new List<int>();
        Listening.Listen(this, EID_NTP_CONNECT, e => events.Add(e.Code));
        var given = new SNTPTimeClient("127.0.0.1", "1", domain: false);
        given.Connect();
        given.DisConnect();
        new SNTPTimeClient("no address", "123", domain: false).Connect();
        for (var end = DateTime.UtcNow.AddSeconds(60); events.Count == 0 && DateTime.UtcNow < end; Thread.Sleep(1)) World.Step(0.001);
        // Gives a late event from the abandoned client time to show up.
        for (var i = 0; i < 20; i++) { World.Step(0.001); Thread.Sleep(1); }
        Assert.Equal([2], events);
    }
}
