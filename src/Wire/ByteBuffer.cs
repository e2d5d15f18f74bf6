namespace Velmora.Wire;

/// <summary>Bytes that grow at their end and keep their room for the next use.</summary>
public sealed class ByteBuffer(int room = 256)
{
    byte[] bytes = new byte[room];

    public int Length { get; private set; }
    /// <summary>The store behind it. Growing replaces it.</summary>
    public byte[] Array => bytes;
    public Span<byte> Written => bytes.AsSpan(0, Length);

    /// <summary>The next bytes, to be filled by the caller.</summary>
    public Span<byte> Take(int count)
    {
        if (bytes.Length - Length < count) System.Array.Resize(ref bytes, Math.Max(bytes.Length * 2, Length + count));
        Length += count;
        return bytes.AsSpan(Length - count, count);
    }
    public void Add(byte value)
    {
        if (Length == bytes.Length) Take(1)[0] = value; else bytes[Length++] = value;
    }
    public void Add(ReadOnlySpan<byte> values) => values.CopyTo(Take(values.Length));

    /// <summary>Drops everything behind this length.</summary>
    public void Cut(int length) => Length = Math.Min(length, Length);

    /// <summary>Drops bytes from the front.</summary>
    public void Skip(int count)
    {
        bytes.AsSpan(count, Length - count).CopyTo(bytes);
        Length -= count;
    }
}
