using System.Buffers.Binary;
using System.Globalization;
using System.Text;
using Velmora.Engine;

namespace Velmora.Wire;

/// <summary>MessagePack to document and back.</summary>
public static partial class MsgPack
{
    /// <summary>In a bundle, keys that are numbers are written as numbers: they are the ids of rows.</summary>
    public static byte[] SerializeBytes(JsonValue? value, PackStyle style = PackStyle.Call)
    {
        var bytes = new ByteBuffer();
        Write(bytes, value, ids: style == PackStyle.Bundle);
        return bytes.Written.ToArray();
    }

    /// <summary>The same as text, with a character for each byte.</summary>
    public static string Serialize(JsonValue? value) => Encoding.Latin1.GetString(SerializeBytes(value));
    public static JsonValue Deserialize(string text) => DeserializeBytes(Encoding.Latin1.GetBytes(text));

    /// <summary>
    /// Appends one value. A number with a fraction is sent as its whole part, because the game server wants integers;
    /// with <paramref name="fractions"/> it becomes a 32-bit float, the one form of fraction that the client keeps.
    /// </summary>
    public static void Write(ByteBuffer to, JsonValue? value, bool fractions = false, bool ids = false)
    {
        switch (value?.Kind ?? JsonKind.None)
        {
            case JsonKind.None or JsonKind.Null: to.Add(0xC0); break;
            case JsonKind.Bool: to.Add(value!.Bool() ? (byte)0xC3 : (byte)0xC2); break;
            case JsonKind.Int: Write(to, value!.Long()); break;
            case JsonKind.Real when fractions && value!.Real() % 1 != 0: Write(to, value!.Float()); break;
            case JsonKind.Real: Write(to, (long)value!.Real()); break;
            case JsonKind.Text: Write(to, value!.Text()); break;
            case JsonKind.List:
                ListHead(to, value!.Count);
                for (var i = 0; i < value.Count; i++) Write(to, value[i], fractions, ids);
                break;
            case JsonKind.Map:
                Head(to, value!.Count, 0x80, 15, 0, 0xDE);
                for (var i = 0; i < value.Count; i++)
                {
                    var (key, item) = value.Pair(i);
                    if (ids && int.TryParse(key, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var id))
                        Write(to, (long)id);
                    else Write(to, key);
                    Write(to, item, fractions, ids);
                }
                break;
            default: WriteLive(to, value!.Live<object>()); break;
        }
    }

    public static void Write(ByteBuffer to, long value)
    {
        switch (value)
        {
            case >= -32 and <= 127: to.Add((byte)value); break;
            case > uint.MaxValue: Field(to, 0xCF, 8, value); break;
            case > ushort.MaxValue: Field(to, 0xCE, 4, value); break;
            case > byte.MaxValue: Field(to, 0xCD, 2, value); break;
            case > 0: Field(to, 0xCC, 1, value); break;
            case >= sbyte.MinValue: Field(to, 0xD0, 1, value); break;
            case >= short.MinValue: Field(to, 0xD1, 2, value); break;
            case >= int.MinValue: Field(to, 0xD2, 4, value); break;
            default: Field(to, 0xD3, 8, value); break;
        }
    }

    public static void Write(ByteBuffer to, string text)
    {
        var length = Encoding.UTF8.GetByteCount(text);
        Head(to, length, 0xA0, 31, 0xD9, 0xDA);
        Encoding.UTF8.GetBytes(text, to.Take(length));
    }

    /// <summary>Starts a list; its elements are to follow.</summary>
    public static void ListHead(ByteBuffer to, int count) => Head(to, count, 0x90, 15, 0, 0xDC);

    static void Write(ByteBuffer to, float value)
    {
        var place = to.Take(5);
        place[0] = 0xCA;
        BinaryPrimitives.WriteSingleBigEndian(place[1..], value);
    }

    static void WriteLive(ByteBuffer to, object? value)
    {
        switch (value)
        {
            case float number: Write(to, number); break;
            case Ext { Data.Length: var length } ext:
                // The bounds lie one below those of texts; peers know them so.
                if (length is 1 or 2 or 4 or 8 or 16) to.Add((byte)(0xD4 + int.Log2(length)));
                else Field(to, length < 0xFF ? 0xC7 : length < 0xFFFF ? 0xC8 : 0xC9, length < 0xFF ? 1 : length < 0xFFFF ? 2 : 4, length);
                to.Add((byte)ext.Type);
                to.Add(ext.Data);
                break;
            default: throw new MessagePackException($"[ _packb ]unsupported type:{value?.GetType().Name}.");
        }
    }

    // A small count stands in the type byte; a larger one follows in 1 (texts only), 2 or 4 bytes.
    static void Head(ByteBuffer to, int count, int small, int most, int one, int two)
    {
        if (count <= most) to.Add((byte)(small + count));
        else if (one != 0 && count <= 0xFF) Field(to, one, 1, count);
        else if (count <= 0xFFFF) Field(to, two, 2, count);
        else Field(to, two + 1, 4, count);
    }

    static void Field(ByteBuffer to, int code, int size, long value)
    {
        var place = to.Take(1 + size);
        place[0] = (byte)code;
        for (var i = size; i > 0; i--, value >>= 8) place[i] = (byte)value;
    }
}
