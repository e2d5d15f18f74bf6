using System.Buffers.Binary;
using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;
using Velmora.Engine;

namespace Velmora.Wire;

/// <summary>Writes the frames of the game-server protocol. Numbers are big-endian.</summary>
public static class Frames
{
    /// <summary>Request: 0, sequence (4), 0, body mode, swaps, check bytes (4), body length (4).</summary>
    public const int RequestHead = 16;
    /// <summary>Reply and push: 0, sequence (4), type, body mode, swaps, body length (4).</summary>
    public const int ReplyHead = 12;
    /// <summary>A body must be shorter than this.</summary>
    public const int BodyLimit = 0x20000;
    /// <summary>Types of frames to the client. Any type but a reply is a push; this one has a number that grows.</summary>
    internal const byte IsReply = 1, IsNumbered = 2;
    /// <summary>The push that brings the beginning of a list too long for one frame. The next push goes on with it.</summary>
    public const string Beginning = "list_begins";
    const int shortest = 12;

    /// <summary>Appends a call: [method, arguments].</summary>
    public static void Request(ByteBuffer to, Ciphers ciphers, WireKeys keys, int sequence, BodyMode mode, int swaps,
        string method, JsonValue? args)
    {
        var start = to.Length;
        to.Take(RequestHead);
        MsgPack.ListHead(to, 2);
        MsgPack.Write(to, method);
        MsgPack.Write(to, args);
        ciphers.Encode(mode, to, start + RequestHead);
        var body = to.Written[(start + RequestHead)..];
        var head = to.Written[start..];
        if (body.Length <= shortest) swaps = 0;
        Swap(body, swaps);
        (head[0], head[5], head[6], head[7]) = (0, 0, (byte)mode, (byte)swaps);
        BinaryPrimitives.WriteInt32BigEndian(head[1..], sequence);
        Check(keys, sequence, body.Length, head[8..12]);
        BinaryPrimitives.WriteInt32BigEndian(head[12..], body.Length);
    }

    /// <summary>A reply with this result, or a call with these arguments, can be sent.</summary>
    public static bool Fits(JsonValue? content)
    {
        const int around = 64;
        var body = new ByteBuffer();
        MsgPack.Write(body, content, fractions: true);
        return body.Length + around < BodyLimit;
    }

    /// <summary>A list in as many parts as it takes to send it.</summary>
    public static IEnumerable<JsonValue?> Parts(JsonValue? list)
    {
        if (list is not { Kind: JsonKind.List, Count: > 1 } || Fits(list)) return [list];
        var half = list.Count / 2;
        return Parts(JsonValue.ListOf(list.Take(half))).Concat(Parts(JsonValue.ListOf(list.Skip(half))));
    }

    /// <summary>Appends a reply: [[0], result].</summary>
    public static void Reply(ByteBuffer to, Ciphers ciphers, int sequence, BodyMode mode, JsonValue? result) =>
        Answer(to, ciphers, sequence, IsReply, mode, static body => { MsgPack.ListHead(body, 1); MsgPack.Write(body, 0); }, result);

    /// <summary>
    /// Appends a push: [method, data]. Without a number it is heard whenever it comes; one that was heard before is passed over.
    /// </summary>
    public static void Push(ByteBuffer to, Ciphers ciphers, int sequence, BodyMode mode, string method, JsonValue? data) =>
        Answer(to, ciphers, sequence, sequence == 0 ? (byte)0 : IsNumbered, mode, body => MsgPack.Write(body, method), data);

    static void Answer(ByteBuffer to, Ciphers ciphers, int sequence, byte type, BodyMode mode, Action<ByteBuffer> first, JsonValue? second)
    {
        var start = to.Length;
        to.Take(ReplyHead);
        MsgPack.ListHead(to, 2);
        first(to);
        MsgPack.Write(to, second, fractions: true);
        ciphers.Encode(mode, to, start + ReplyHead);
        var head = to.Written[start..];
        var length = head.Length - ReplyHead;
        if (length >= BodyLimit) { to.Cut(start); throw new FrameException($"a body of {length} bytes is too long to be sent"); }
        (head[0], head[5], head[6], head[7]) = (0, type, (byte)mode, 0);
        BinaryPrimitives.WriteInt32BigEndian(head[1..], sequence);
        BinaryPrimitives.WriteInt32BigEndian(head[8..], length);
    }

    /// <summary>Exchanges the first bytes with the last ones. Doing it again restores them.</summary>
    internal static void Swap(Span<byte> body, int swaps)
    {
        for (var i = 0; i < swaps; i++) (body[i], body[^(i + 1)]) = (body[^(i + 1)], body[i]);
    }

    /// <summary>Four digits out of the digest of the agreed text, the sequence number and the body length.</summary>
    internal static void Check(WireKeys keys, int sequence, int length, Span<byte> digits)
    {
        Span<byte> text = stackalloc byte[keys.CheckText.Length * 3 + 22], digest = stackalloc byte[16], all = stackalloc byte[32];
        var end = Encoding.UTF8.GetBytes(keys.CheckText, text);
        Utf8Formatter.TryFormat(sequence, text[end..], out var written);
        Utf8Formatter.TryFormat(length, text[(end += written)..], out written);
        MD5.HashData(text[..(end + written)], digest);
        Convert.TryToHexStringLower(digest, all, out _);
        all.Slice(keys.CheckIndex, 4).CopyTo(digits);
    }
}

/// <summary>Bytes that are no frame. The connection ends.</summary>
public sealed class FrameException(string message) : Exception(message);
