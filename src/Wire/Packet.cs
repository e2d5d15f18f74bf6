using System.Buffers.Binary;
using System.Text;

namespace Velmora.Wire;

/// <summary>
/// One message of the platform service: bytes with a place at which the next value is written or read.
/// Numbers are little-endian, a text has its length before it, and nothing says what kind a value is.
/// </summary>
public sealed class Packet
{
    public const int PACKET_DEFAULT_LEN = 256, PACKET_MAX_LEN = 1048576;

    public Packet(int length = PACKET_DEFAULT_LEN) => Buffer = new byte[length <= PACKET_MAX_LEN ? length
        : throw TooLong("init len is larger than max length: ")];

    /// <summary>Reads from this array, which is not copied.</summary>
    public Packet(byte[] bytes) =>
        (Buffer, Size) = (bytes, bytes.Length <= PACKET_MAX_LEN ? bytes.Length : throw TooLong("byte array is larger than max length:"));

    /// <param name="end">Where the content ends, not how long it is.</param>
    public Packet(byte[] bytes, int index, int end)
    {
        if (end > PACKET_MAX_LEN) throw TooLong("init len is larger than max length: ");
        if (index < 0 || index >= end || end > bytes.Length) throw new ArgumentException($"invalid index of bytes, index: {index}");
        (Buffer, Position, Size) = (bytes, index, end);
    }

    public byte[] Buffer { get; private set; }
    public int Position { get; set; }
    /// <summary>Where the content ends.</summary>
    public int Size { get; private set; }
    public int Capability => Buffer.Length;
    public int Remaining => Size - Position;
    public bool End => Position == Size;

    /// <summary>Turns a written packet into one to read.</summary>
    public void Flip() => (Size, Position) = (Position, 0);
    public void Rewind() => Position = 0;
    public void Clear() => Position = Size = 0;
    public byte[] GetData() => Buffer[..Size];

    Span<byte> Put(int count)
    {
        if (Position + count > PACKET_MAX_LEN) throw TooLong("required buffer is too long to pck max length: ");
        if (Buffer.Length - Position < count)
        {
            var grown = new byte[Math.Max(Buffer.Length * 2, Position + count)];
            Buffer.AsSpan(0, Size).CopyTo(grown);
            Buffer = grown;
        }
        Position += count;
        Size = Math.Max(Size, Position);
        return Buffer.AsSpan(Position - count, count);
    }

    ReadOnlySpan<byte> Get(int count)
    {
        if (count < 0 || count > Buffer.Length - Position)
            throw new ArgumentException($"{count} bytes wanted, {Buffer.Length - Position} are left");
        Position += count;
        return Buffer.AsSpan(Position - count, count);
    }

    public void PutBytes(ReadOnlySpan<byte> bytes) => bytes.CopyTo(Put(bytes.Length));
    public void PutBool(bool value) => Put(1)[0] = value ? (byte)1 : (byte)0;
    public void PutShort(short value) => BinaryPrimitives.WriteInt16LittleEndian(Put(2), value);
    public void PutInt(int value) => BinaryPrimitives.WriteInt32LittleEndian(Put(4), value);
    public void PutLong(long value) => BinaryPrimitives.WriteInt64LittleEndian(Put(8), value);
    public void PutFloat(float value) => BinaryPrimitives.WriteSingleLittleEndian(Put(4), value);
    public void PutDouble(double value) => BinaryPrimitives.WriteDoubleLittleEndian(Put(8), value);
    public void PutString(string? value)
    {
        var length = Encoding.UTF8.GetByteCount(value ?? "");
        if (length > short.MaxValue) throw new ArgumentException($"A text of {length} bytes does not fit a packet");
        PutShort((short)length);
        Encoding.UTF8.GetBytes(value ?? "", Put(length));
    }

    public void GetBytes(Span<byte> dest) => Get(dest.Length).CopyTo(dest);
    public bool GetBool() => Get(1)[0] != 0;
    public short GetShort() => BinaryPrimitives.ReadInt16LittleEndian(Get(2));
    public int GetInt() => BinaryPrimitives.ReadInt32LittleEndian(Get(4));
    public long GetLong() => BinaryPrimitives.ReadInt64LittleEndian(Get(8));
    public float GetFloat() => BinaryPrimitives.ReadSingleLittleEndian(Get(4));
    public double GetDouble() => BinaryPrimitives.ReadDoubleLittleEndian(Get(8));
    public string GetString() => Encoding.UTF8.GetString(Get(GetShort()));

    static ArgumentException TooLong(string what) => new($"{what}{PACKET_MAX_LEN}");
}

/// <summary>An argument that writes and reads itself.</summary>
public interface IWrapper
{
    void Encode(Packet pck);
    void Decode(Packet pck);
}
