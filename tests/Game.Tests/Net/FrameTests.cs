/*
 * Writes requests, replies and pushes with Frames into a ByteBuffer and reads them back through a
 * FrameReader that holds the Ciphers of the other side. The client and server fields play both
 * ends, so no socket is needed. xUnit builds a new instance for each case, so a body key set in
 * one test does not reach the next; the RSA key alone is shared. Further tests spoil single bytes
 * of a head, or compare Des with the platform's own DES.
 */
using System.Security.Cryptography;
using Velmora.Wire;
using Xunit;

namespace Velmora.Tests;

public sealed class FrameTests
{
    // Making a key takes long; one serves all.
    internal static readonly RsaKey ServerKey = RsaKey.Make(1024);
    readonly Ciphers client = new(WireKeys.Own, RsaKey.Read(ServerKey.Public)),
        server = new(WireKeys.Own, RsaKey.Read(ServerKey.Private, whole: true));

    /// <summary>
    /// Pairs each mode with four texts; under Rsa the longest is cut from 100,000 characters to
    /// 2000.
    /// </summary>
    public static TheoryData<BodyMode, string> Bodies => new(
        from mode in Enum.GetValues<BodyMode>()
        from text in new[] { "", "gold", new string('x', 500), new string('y', 100_000)[..(mode == BodyMode.Rsa ? 2000 : 100_000)] }
        select (mode, text));

    [Theory, MemberData(nameof(Bodies))]
    public void EachSideReadsWhatTheOtherWrites(BodyMode mode, string text)
    {
        var bytes = new ByteBuffer();
        // Six requests lie end to end in one buffer, numbered 7 to 12, so the reader must also
        // find where each one stops.
        for (var swaps = 0; swaps <= 5; swaps++) Frames.Request(bytes, client, WireKeys.Own, 7 + swaps, mode, swaps, "buy", [text, swaps]);
        var requests = new FrameReader(server, WireKeys.Own, requests: true);
        // In three parts, of which the first ends inside a head.
        foreach (var part in new[] { 0..5, 5..(bytes.Length / 2), (bytes.Length / 2)..bytes.Length }) requests.Add(bytes.Written[part]);
        for (var swaps = 0; swaps <= 5; swaps++)
        {
            Assert.True(requests.Next(out var request));
            Assert.Equal((7 + swaps, $"[\"buy\",[\"{text}\",{swaps}]]"), (request.Sequence, request.Body.ToString()));
        }
        Assert.False(requests.Next(out _));

        // Empties the buffer, or the client's reader would meet the old requests first.
        bytes.Cut(0);
        Frames.Reply(bytes, server, 9, mode, [0, text]);
        Frames.Push(bytes, server, 1, mode, "news", 2.5);
        var replies = new FrameReader(client, WireKeys.Own, requests: false);
        replies.Add(bytes.Written);
        // A single & runs both reads whatever the first returns, so push is assigned as well.
        Assert.True(replies.Next(out var reply) & replies.Next(out var push));
        Assert.Equal((9, true, $"[[0],[0,\"{text}\"]]"), (reply.Sequence, reply.IsReply, reply.Body.ToString()));
        Assert.Equal((false, """["news",2.5]"""), (push.IsReply, push.Body.ToString()));
    }

    /// <summary>
    /// The push is written with number 7, but the reader reports it for type 2 alone; types 0 and 9
    /// give 0.
    /// </summary>
    [Theory, InlineData(0, 0), InlineData(2, 7), InlineData(9, 0)]
    public void APushHasANumberOnlyWhereItsTypeSaysSo(byte type, int number)
    {
        var bytes = new ByteBuffer();
        Frames.Push(bytes, server, 7, BodyMode.Plain, "news", 1);
        bytes.Written[5] = type;
        var pushes = new FrameReader(client, WireKeys.Own, requests: false);
        pushes.Add(bytes.Written);
        Assert.True(pushes.Next(out var push));
        Assert.Equal((number, false), (push.Sequence, push.IsReply));
    }

    /// <summary>
    /// The key must change on both sides: the server fails on the request until it has the client's
    /// new key.
    /// </summary>
    [Fact]
    public void ANewBodyKeyHoldsFromThenOn()
    {
        var bytes = new ByteBuffer();
        client.SetBodyKey("k3yk3yk3"u8.ToArray());
        Frames.Request(bytes, client, WireKeys.Own, 1, BodyMode.Des, 0, "buy", null);
        // Reads the same bytes with a fresh reader, so nothing left from the failed attempt can
        // affect the second.
        void Read() { var reader = new FrameReader(server, WireKeys.Own, requests: true); reader.Add(bytes.Written); reader.Next(out _); }
        Assert.ThrowsAny<Exception>(Read);
        server.SetBodyKey("k3yk3yk3"u8.ToArray());
        Read();
    }

    [Fact]
    public void LoginExampleToTheByte()
    {
        var bytes = new ByteBuffer();
        Frames.Reply(bytes, server, 1, BodyMode.Plain, [2]);
        // The head is 12 bytes, whose last four count the 5 bytes of the body: 92 is a list of
        // two, 9100 is [0] and 9102 is [2].
        Assert.Equal("00000000010100000000000592" + "9100" + "9102", Convert.ToHexString(bytes.Written));
    }

    /// <summary>
    /// The last four bytes are the length: 00020000 is 131,072 and refused, while bodies of a
    /// little over 100,000 pass above. In the third head the byte before the length is 6, one more
    /// than the highest swaps written above.
    /// </summary>
    public static TheoryData<string, string> Damaged => new()
    {
        { "000000000101000000020000", "huge message" }, { "0000000001010000FFFFFFFF", "huge message" },
        { "000000000101000600000005", "swaps" },
    };
    [Theory, MemberData(nameof(Damaged))]
    public void ADamagedHeadEndsTheConnection(string head, string message)
    {
        var reader = new FrameReader(client, WireKeys.Own, requests: false);
        reader.Add(Convert.FromHexString(head));
        Assert.Contains(message, Assert.Throws<FrameException>(() => reader.Next(out _)).Message);
    }

    [Fact]
    public void TheServerAsksForTheCheckBytes()
    {
        var bytes = new ByteBuffer();
        Frames.Request(bytes, client, WireKeys.Own, 1, BodyMode.Xor, 0, "buy", null);
        bytes.Written[9] ^= 1;
        var reader = new FrameReader(server, WireKeys.Own, requests: true);
        reader.Add(bytes.Written);
        Assert.Throws<FrameException>(() => reader.Next(out _));
    }

    /// <summary>
    /// CBC chains each block to the one before. A reused encryptor must therefore return to its
    /// vector after each text, or the second result would differ from a fresh EncryptCbc.
    /// </summary>
    [Fact]
    public void EveryTextIsEncryptedAsIfItWereTheFirst()
    {
        var (key, vector) = ("sea-fog!"u8.ToArray(), "lanterns"u8.ToArray());
        using var known = DES.Create();
        known.Key = key;
        using var there = Des.Encryptor(key, vector);
        using var back = Des.Decryptor(key, vector);
        // The lengths cover a part block, a whole one and none at all; padding always adds
        // something, so 8 bytes become 16 and 0 become 8.
        foreach (var length in new[] { 5, 8, 0, 100, 7 })
        {
            var plain = Enumerable.Range(0, length).Select(i => (byte)(i * 7 + length)).ToArray();
            var buffer = new ByteBuffer();
            plain.CopyTo(buffer.Take(length));
            there.Encrypt(buffer, 0);
            Assert.Equal(known.EncryptCbc(plain, vector), buffer.Array[..buffer.Length]);
            Assert.Equal(length, back.Decrypt(buffer.Array, 0, buffer.Length));
            Assert.Equal(plain, buffer.Array[..length]);
        }
    }
}
