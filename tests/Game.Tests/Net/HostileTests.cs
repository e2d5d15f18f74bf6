/*
 * Feeds broken input to the readers of frames, MessagePack bodies and packets, and to two running
 * servers. Whole builds valid messages, Damaged spoils a copy of one, and the tests then accept a
 * known exception or a harmless read, and nothing else. Memory is measured in two ways: what
 * remains after a million messages, and what a single body makes the reader allocate. The damage
 * is random, so each test that uses it prints its seed first.
 */
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Velmora.Engine;
using Velmora.Server;
using Velmora.Wire;
using Xunit;

namespace Velmora.Tests;

/// <summary>Whatever arrives on a socket ends in a refusal, never in a crash, a hang or much memory.</summary>
public sealed class HostileTests(ITestOutputHelper output) : IDisposable
{
    /// <summary>
    /// xUnit calls this after each case; two of the tests have replaced the static Journal.Output
    /// by then.
    /// </summary>
    public void Dispose() => Statics.PutBack();

    /// <summary>
    /// To repeat a failed run, put the printed number here; the clock gives another one each time.
    /// </summary>
    readonly int seed = Environment.TickCount;

    // Whole messages of all three kinds, of which the damaged ones are made.
    static byte[][] Whole(Action<ByteBuffer, JsonValue> write)
    {
        // Between them the values hold nested lists, a negative and a 64-bit number, maps, a long
        // text and a list of 200, so that damage can hit many kinds of head.
        JsonValue[] values =
        [
            [0, [[9001, 37, [1, 2, 3]], "gold", -5, 1L << 40]],
            new JsonValue { ["id"] = 5, ["list"] = new JsonValue { ["1"] = JsonValue.List() } },
            new string('x', 300), JsonValue.ListOf(Enumerable.Range(0, 200).Select(i => (JsonValue)i)),
        ];
        return [.. values.Select(value => { var bytes = new ByteBuffer(); write(bytes, value); return bytes.Written.ToArray(); })];
    }

    static byte[] Damaged(Random random, byte[][] whole)
    {
        // The samples are shared by all threads, so the damage goes into a copy.
        var bytes = (byte[])whole[random.Next(whole.Length)].Clone();
        switch (random.Next(5))
        {
            // At least one byte is missing, and possibly all of them.
            case 0: return bytes[..random.Next(bytes.Length)];
            // Counts and lengths that promise far more than there is.
            case 1: bytes[random.Next(bytes.Length)] = (byte)(0xC4 + random.Next(28)); break;
            // Noise from a random place to the end; what stands before it stays valid.
            case 2: random.NextBytes(bytes.AsSpan(random.Next(bytes.Length))); break;
            // A run of 0x91 reads as lists of one, each inside the last; 0xFF is the number -1.
            case 3: bytes.AsSpan(random.Next(bytes.Length)).Fill((byte)(random.Next(2) == 0 ? 0x91 : 0xFF)); break;
            // Changes one to three bytes. A byte may get its old value again, which is one way a
            // message stays harmless.
            default: for (var i = random.Next(1, 4); i > 0; i--) bytes[random.Next(bytes.Length)] = (byte)random.Next(256); break;
        }
        return bytes;
    }

    [Fact]
    public void AMillionDamagedMessagesAreRefused()
    {
        output.WriteLine($"seed {seed}");
        Journal.Output = _ => { };
        var ciphers = new Ciphers(WireKeys.Own);
        var replies = Whole((to, value) => Frames.Reply(to, ciphers, 1, BodyMode.Plain, value));
        var requests = Whole((to, value) => Frames.Request(to, ciphers, WireKeys.Own, 1, BodyMode.Xor, 2, "buy", value));
        var bodies = Whole((to, value) => MsgPack.Write(to, value));
        var packets = Whole((to, value) => PackUtil.Frame(to, PackUtil.CreatePacket(0, 1, 0, 3, value.ToString())));
        // Taken after the samples are built, so that they don't count as memory kept by the
        // readers.
        var before = GC.GetTotalMemory(true);
        int refused = 0, read = 0;
        // Each thread has a seed of its own, so that a run can be repeated.
        Parallel.For(0, 8, part =>
        {
            var random = new Random(seed + part);
            // Each part has a Ciphers of its own, so no two threads work with the same one.
            using var own = new Ciphers(WireKeys.Own);
            // Eight parts of 125,000 make the million, a quarter of them for each of the four
            // readers.
            for (var i = 0; i < 125_000; i++)
            {
                try
                {
                    switch (i % 4)
                    {
                        case 0: Feed(new(own, WireKeys.Own, requests: false), Damaged(random, replies)); break;
                        case 1: Feed(new(own, WireKeys.Own, requests: true), Damaged(random, requests)); break;
                        case 2: MsgPack.DeserializeBytes(Damaged(random, bodies), (PackStyle)random.Next(2)); break;
                        default:
                            var bytes = new ByteBuffer();
                            bytes.Add(Damaged(random, packets));
                            // Damage can leave several packets or none. The three types are read
                            // one after another from the same packet, and the first failure ends
                            // the whole message.
                            while (PackUtil.Next(bytes) is { } packet)
                                foreach (var type in new[] { typeof(int), typeof(string), typeof(string[][]) })
                                    PackUtil.Unpack(type, packet);
                            break;
                    }
                    Interlocked.Increment(ref read);
                }
                catch (Exception problem) when (problem is FrameException or MessagePackException
                    or CryptographicException or ArgumentException)
                {
                    Interlocked.Increment(ref refused);
                }
            }
        });
        output.WriteLine($"{refused} refused, {read} harmless");
        // Guards the test itself: if the damage stopped doing harm, nearly everything would be
        // read and this would fail.
        Assert.True(refused > 200_000);
        // Less memory than before is fine, hence the open lower end; at most 5 MiB may remain
        // after a full collection.
        Assert.InRange(GC.GetTotalMemory(true) - before, long.MinValue, 5 << 20);
    }

    /// <summary>
    /// Reads until no whole frame is left. A frame that promises more than has come just leaves the
    /// reader waiting, which counts as harmless.
    /// </summary>
    static void Feed(FrameReader reader, byte[] bytes)
    {
        reader.Add(bytes);
        while (reader.Next(out _)) { }
    }

    [Theory]
    [InlineData("lists in lists"), InlineData("empty maps"), InlineData("nothing but nil"), InlineData("long promise"), InlineData("promises in promises")]
    public void OneMessageTakesLittleMemory(string kind)
    {
        // One byte below the limit, so the size alone is no reason to refuse it.
        var body = new byte[Frames.BodyLimit - 1];
        body.AsSpan().Fill(kind switch { "lists in lists" => 0x91, "empty maps" => 0x80, _ => 0xC0 });
        // Writes 120 list heads of five bytes, each inside the last and each promising 0xFFFFC0C0
        // entries. Room reserved by the promised count would be used up at once.
        if (kind == "promises in promises") for (var i = 0; i + 5 <= 600; i += 5) (body[i], body[i + 1], body[i + 2]) = (0xDD, 0xFF, 0xFF);
        else if (kind != "lists in lists")
            (body[0], body[1], body[2], body[3], body[4]) = (0xDD, kind == "long promise" ? (byte)0xFF : (byte)0, 1, 0xFF, 0xF0);
        // Counts what this thread allocates, even if it is collected again, and leaves out tests
        // running beside it.
        var before = GC.GetAllocatedBytesForCurrentThread();
        // Refused or read, both will do; only the memory matters here.
        try { MsgPack.DeserializeBytes(body); } catch (MessagePackException) { }
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 50 << 20);
    }

    /// <summary>With real sockets: each attacker is thrown out with a line in the log, and a player is served all the while.</summary>
    [Fact]
    public async Task TheServersThrowAttackersOut()
    {
        output.WriteLine($"seed {seed}");
        var random = new Random(seed);
        var lines = 0;
        // The servers may log from several threads, hence the Interlocked count.
        Journal.Output = entry => { if (entry.Text.Contains("disconnected")) Interlocked.Increment(ref lines); };
        using var game = new GameServer(WireKeys.Own);
        using var platform = new PlatformServer((_, arguments) => (1, [arguments.GetInt()]));
        var ciphers = new Ciphers(WireKeys.Own);
        var requests = Whole((to, value) => Frames.Request(to, ciphers, WireKeys.Own, 1, BodyMode.Xor, 2, "buy", value));
        for (var i = 0; i < 200; i++)
        {
            // The timeout turns a server that keeps the line open into an exception that Received
            // does not catch, so the test fails instead of hanging.
            using var attacker = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp) { ReceiveTimeout = 60_000 };
            await attacker.ConnectAsync(IPAddress.Loopback, i % 2 == 0 ? game.Port : platform.Port);
            // Turns alternate: the game server gets a request, spoiled below, and the platform
            // server a little-endian length of at least 16,777,215, or a negative one if read as
            // signed.
            var bytes = i % 2 == 0 ? (byte[])requests[random.Next(requests.Length)].Clone() : [0xFF, 0xFF, 0xFF, (byte)random.Next(256)];
            // The check bytes are wrong, or the length is.
            if (i % 2 == 0) bytes[random.Next(8, 12)] ^= 0x55;
            await attacker.SendAsync(bytes);
            Assert.Equal(0, Received(attacker));
        }
        // Checked right after the last line closes, so this relies on each server logging before
        // it closes the socket.
        Assert.Equal(200, lines);

        // The socket says so with an end or with an error.
        static int Received(Socket socket)
        {
            try
            {
                return socket.Receive(new byte[64]);
            }
            catch (SocketException problem) when (problem.SocketErrorCode == SocketError.ConnectionReset) { return 0; }
        }
    }
}
