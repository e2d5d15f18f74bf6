using System.Buffers.Binary;
using Velmora.Engine;

namespace Velmora.Wire;

/// <summary>One frame with its body undone.</summary>
/// <param name="Extended">An extension value is somewhere in the body.</param>
public readonly record struct Frame(int Sequence, bool IsReply, JsonValue Body, bool Extended);

/// <summary>
/// Cuts what arrives on a socket into frames: requests on the server's side, replies and pushes on the client's.
/// Whatever is wrong with the bytes ends in an exception, and then the connection has to go.
/// </summary>
public sealed class FrameReader(Ciphers ciphers, WireKeys keys, bool requests)
{
    readonly ByteBuffer waiting = new(1024);
    readonly int head = requests ? Frames.RequestHead : Frames.ReplyHead;
    int at;

    public void Add(ReadOnlySpan<byte> received)
    {
        if (at > 0) { waiting.Skip(at); at = 0; }
        waiting.Add(received);
    }

    /// <summary>False when the next frame isn't complete yet.</summary>
    public bool Next(out Frame frame)
    {
        frame = default;
        var bytes = waiting.Written[at..];
        if (bytes.Length < head) return false;
        var length = BinaryPrimitives.ReadInt32BigEndian(bytes[(head - 4)..]);
        if (length is < 0 or >= Frames.BodyLimit)
            throw new FrameException($"[ VelmoraRPC.receivedHeader ]huge message, body length:{length}.");
        var (sequence, swaps) = (BinaryPrimitives.ReadInt32BigEndian(bytes[1..]), bytes[7]);
        if (swaps > length) throw new FrameException($"{swaps} swaps in a body of {length} bytes");
        if (requests)
        {
            Span<byte> check = stackalloc byte[4];
            Frames.Check(keys, sequence, length, check);
            if (!bytes.Slice(8, 4).SequenceEqual(check)) throw new FrameException($"wrong check bytes in request {sequence}");
        }
        if (bytes.Length < head + length) return false;
        Frames.Swap(bytes.Slice(head, length), swaps);
        var plain = ciphers.Decode((BodyMode)bytes[6], waiting.Array, at + head, length);
        var body = MsgPack.Read(plain, PackStyle.Call, out var extended);
        if (body.Kind != JsonKind.List || body.Count < 2) throw new FrameException("the body is no pair");
        // Only some servers number their pushes; what others write there means nothing.
        if (!requests && bytes[5] is not (Frames.IsReply or Frames.IsNumbered)) sequence = 0;
        frame = new(sequence, bytes[5] == Frames.IsReply, body, extended);
        at += head + length;
        return true;
    }
}
