using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Velmora.Tables;

/// <summary>
/// Reads the file form of rows out of a part of an array. Numbers have their high byte first.
/// Nothing is read past the end, and no count claims more room than the rest of the bytes can fill.
/// </summary>
public sealed class TableReader(byte[] bytes, int start, int length)
{
    readonly int end = start >= 0 && length >= 0 && length <= bytes.Length - start ? start + length
        : throw new TableException("the table runs past the end of the file");
    int at = start;

    public TableReader(byte[] bytes) : this(bytes, 0, bytes.Length) { }

    public int Left => end - at;

    ReadOnlySpan<byte> Take(int count)
    {
        if (count > end - at) throw new TableException("the table ends too early");
        at += count;
        return new(bytes, at - count, count);
    }

    public int Int() => BinaryPrimitives.ReadInt32BigEndian(Take(4));
    public float Float() => BinaryPrimitives.ReadSingleBigEndian(Take(4));
    public Vector2 Vector2() => new(Float(), Float());
    public Vector3 Vector3() => new(Float(), Float(), Float());
    public byte Byte() => Take(1)[0];
    public bool Flag() => Byte() != 0;

    /// <summary>A number in groups of 7 bits, the low one first.</summary>
    public int Variant()
    {
        var value = 0;
        for (var shift = 0; shift < 35; shift += 7)
        {
            var next = Byte();
            value |= (next & 0x7F) << shift;
            if (next < 0x80) break;
        }
        return value;
    }

    /// <summary>A count of things of which each takes at least so many bytes.</summary>
    public int Count(int each = 1)
    {
        var count = Variant();
        return count >= 0 && (long)count * each <= Left ? count
            : throw new TableException($"a count of {count} is more than the rest of the table holds");
    }

    public string? Text()
    {
        var length = Variant() - 1;
        return length switch
        {
            -1 => null,
            0 => "",
            < 0 => throw new TableException("a text has a negative length"),
            _ => Encoding.UTF8.GetString(Take(length)),
        };
    }

    public int[] Ints()
    {
        var list = new int[Count(4)];
        BinaryPrimitives.ReverseEndianness(System.Runtime.InteropServices.MemoryMarshal.Cast<byte, int>(Take(list.Length * 4)), list);
        return list;
    }

    public T One<T>() where T : TableRecord, new()
    {
        var record = new T();
        record.Deserialize(this);
        return record;
    }

    public T[] List<T>() where T : TableRecord, new() => List(static from => from.One<T>());

    public T[] List<T>(Func<TableReader, T> one)
    {
        var list = new T[Count()];
        for (var i = 0; i < list.Length; i++) list[i] = one(this);
        return list;
    }

    public Keyed<T> Map<T>() where T : TableRecord, new() => Map(static from => from.One<T>());

    /// <param name="twice">Told of a key that stands there again; its entry is left out. Without it the table fails.</param>
    public Keyed<T> Map<T>(Func<TableReader, T> one, Action<int>? twice = null)
    {
        var count = Count(4);
        var map = new Keyed<T>(count);
        for (; count > 0; count--)
        {
            var key = Int();
            if (map.TryAdd(key, one(this))) continue;
            if (twice is null) throw new TableException($"{key} stands there twice");
            twice(key);
        }
        return map;
    }
}
