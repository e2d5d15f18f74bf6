/*
 * Lays rows out as bytes in one growing buffer, front to back, with nothing written earlier ever
 * changed. Records write themselves through Serialize, which calls back into this writer, so the
 * order of calls is the format and a reader must take the values in the same order. Whole numbers
 * and floats take four big-endian bytes; counts and text lengths go through Variant.
 */
using System.Buffers;
using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Velmora.Tables;

/// <summary>Writes the file form of rows: the counterpart of <see cref="TableReader"/>.</summary>
public sealed class TableWriter
{
    readonly ArrayBufferWriter<byte> bytes = new(1024);

    /// <summary>
    /// A view of the buffer, not a copy: take it after the last write, since growth moves the bytes
    /// to another array.
    /// </summary>
    public ReadOnlySpan<byte> Written => bytes.WrittenSpan;

    Span<byte> Room(int count)
    {
        // GetSpan may give more than was asked for, so the span is cut to the count that Advance
        // claims.
        var room = bytes.GetSpan(count)[..count];
        bytes.Advance(count);
        return room;
    }

    public void Int(int value) => BinaryPrimitives.WriteInt32BigEndian(Room(4), value);
    public void Float(float value) => BinaryPrimitives.WriteSingleBigEndian(Room(4), value);
    public void Vector2(Vector2 value) { Float(value.X); Float(value.Y); }
    public void Vector3(Vector3 value) { Vector2(new(value.X, value.Y)); Float(value.Z); }
    public void Byte(byte value) => Room(1)[0] = value;
    public void Flag(bool value) => Byte(value ? (byte)1 : (byte)0);
    public void Bytes(ReadOnlySpan<byte> values) => bytes.Write(values);

    public void Variant(int value)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(value);
        // Seven bits a byte, lowest first; the high bit says that more follow. 300 becomes AC 02.
        for (; value > 0x7F; value >>= 7) Byte((byte)(value | 0x80));
        Byte((byte)value);
    }

    /// <summary>The length + 1 stands first, so that 0 is left for no text.</summary>
    public void Text(string? value)
    {
        if (value is null) { Byte(0); return; }
        var length = Encoding.UTF8.GetByteCount(value);
        // Empty text thus writes 1, and "abc" writes 4 and three bytes.
        Variant(length + 1);
        Encoding.UTF8.GetBytes(value, Room(length));
    }

    public void Ints(int[]? list)
    {
        // Null and empty both write 0, so unlike in Text the difference is lost.
        Variant(list?.Length ?? 0);
        foreach (var value in list ?? []) Int(value);
    }

    public void List(TableRecord[]? list)
    {
        Variant(list?.Length ?? 0);
        foreach (var record in list ?? []) record.Serialize(this);
    }

    public void List<T>(T[]? list, Action<TableWriter, T> one)
    {
        Variant(list?.Length ?? 0);
        foreach (var value in list ?? []) one(this, value);
    }

    public void Map<T>(Keyed<T>? map) where T : TableRecord => Map(map, static (to, record) => record.Serialize(to));

    public void Map<T>(Keyed<T>? map, Action<TableWriter, T> one)
    {
        Variant(map?.Count ?? 0);
        if (map is null) return;
        foreach (var (key, value) in map)
        {
            Int(key);
            one(this, value);
        }
    }
}
