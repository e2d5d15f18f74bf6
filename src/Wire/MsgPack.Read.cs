using System.Buffers.Binary;
using System.Text;
using Velmora.Engine;

namespace Velmora.Wire;

/// <summary>What differs between the two speakers of MessagePack: calls and replies, and the table bundle.</summary>
public enum PackStyle
{
    /// <summary>A 64-bit float is cut to a 32-bit integer.</summary>
    Call,
    /// <summary>
    /// A 64-bit float is narrowed, a 32-bit count above the signed range reads negative, and lists may end with the bytes.
    /// 64-bit integers are live objects: no column of a table takes them.
    /// </summary>
    Bundle,
}

static partial class MsgPack
{
    const int deepest = 128;

    /// <summary>Reads the first value. Extension values come as live <see cref="Ext"/> objects.</summary>
    public static JsonValue DeserializeBytes(ReadOnlySpan<byte> bytes, PackStyle style = PackStyle.Call) => Read(bytes, style, out _);

    /// <summary>The same, and tells whether an extension value was among it.</summary>
    public static JsonValue Read(ReadOnlySpan<byte> bytes, PackStyle style, out bool extended)
    {
        var parser = new Parser(bytes, style);
        var value = parser.Value(0);
        extended = parser.Extended;
        return value;
    }

    ref struct Parser(ReadOnlySpan<byte> bytes, PackStyle style)
    {
        readonly ReadOnlySpan<byte> bytes = bytes;
        int at;
        // A false count must not claim memory, nor may many of them inside each other: every element takes at least a byte.
        uint room = (uint)bytes.Length;
        public bool Extended;

        public JsonValue Value(int depth)
        {
            if (at >= bytes.Length) throw Short();
            var code = bytes[at++];
            // Ordered by how often they come; what remains is a dense table.
            if (code <= 0x7F) return (long)code;
            if (code >= 0xE0) return (long)(sbyte)code;
            if (code < 0xC0)
                return code >= 0xA0 ? Text(code & 31u) : code >= 0x90 ? List(code & 15u, depth) : Map(code, code & 15u, depth);
            switch (code)
            {
                case 0xC0: return JsonValue.Null;
                case 0xC2: return false;
                case 0xC3: return true;
                case 0xC4: case 0xD9: return Text(Length(1));
                case 0xC5: case 0xDA: return Text(Length(2));
                case 0xC6: case 0xDB: return Text(Length(4));
                case 0xC7: return Extension(Length(1));
                case 0xC8: return Extension(Length(2));
                case 0xC9: return Extension(Length(4));
                case 0xCA: return (double)BinaryPrimitives.ReadSingleBigEndian(Take(4));
                case 0xCB:
                    var real = BinaryPrimitives.ReadDoubleBigEndian(Take(8));
                    return style == PackStyle.Call ? (JsonValue)(int)real : (double)(float)real;
                case 0xCC: return (long)Take(1)[0];
                case 0xCD: return (long)BinaryPrimitives.ReadUInt16BigEndian(Take(2));
                case 0xCE:
                    var whole = BinaryPrimitives.ReadUInt32BigEndian(Take(4));
                    return style == PackStyle.Call ? (long)whole : (int)whole;
                case 0xCF: case 0xD3:
                    var wide = BinaryPrimitives.ReadInt64BigEndian(Take(8));
                    return style == PackStyle.Call ? wide : JsonValue.Live(wide);
                case 0xD0: return (long)(sbyte)Take(1)[0];
                case 0xD1: return (long)BinaryPrimitives.ReadInt16BigEndian(Take(2));
                case 0xD2: return (long)BinaryPrimitives.ReadInt32BigEndian(Take(4));
                case 0xD4: case 0xD5: case 0xD6: case 0xD7: case 0xD8: return Extension(1u << code - 0xD4);
                case 0xDC: return List(Length(2), depth);
                case 0xDD: return List(Length(4), depth);
                case 0xDE: return Map(code, Length(2), depth);
                case 0xDF: return Map(code, Length(4), depth);
                default: throw new MessagePackException($"[ _unpack_reserved ]logic or reserved error. code:{code}, offset:{at}.");
            }
        }

        JsonValue List(uint count, int depth)
        {
            Deeper(ref depth);
            var list = JsonValue.ListWithRoom(Room(count));
            for (; count > 0 && !Over; count--)
                // Most of what is sent are small numbers.
                list.Add(at < bytes.Length && bytes[at] <= 0x7F ? (long)bytes[at++] : Value(depth));
            return list;
        }

        JsonValue Map(byte code, uint count, int depth)
        {
            Deeper(ref depth);
            var map = JsonValue.Map(Room(count));
            for (; count > 0 && !Over; count--)
            {
                var key = Key(depth);
                var place = at;
                if (key is null || !map.TryAdd(key, Value(depth)))
                    throw new MessagePackException($"[ _unpack_map ]logic error, unknown key:{key}. code:{code}, offset:{place}.");
            }
            return map;
        }

        int Room(uint count)
        {
            var given = Math.Min(count, room);
            room -= given;
            return (int)given;
        }

        string? Key(int depth)
        {
            var key = Value(depth);
            return key.Kind switch
            {
                JsonKind.Null => null,
                JsonKind.Text => key.Text(),
                JsonKind.Bool => key.Bool() ? "True" : "False",
                JsonKind.Live => key.Live<object>() is long wide ? $"{wide}L" : key.Live<Ext>()!.ToString(),
                _ => key.ToString(),
            };
        }

        readonly bool Over => style == PackStyle.Bundle && at == bytes.Length;

        static void Deeper(ref int depth)
        {
            if (++depth > deepest) throw new MessagePackException($"[ _unpackb ]more than {deepest} lists inside each other");
        }

        JsonValue Text(uint length) => length == 0 ? "" : Encoding.UTF8.GetString(Take(length));

        JsonValue Extension(uint length)
        {
            Extended = true;
            var type = Take(1)[0];
            return JsonValue.Live(new Ext(type, Take(length)));
        }

        uint Length(int size) => size switch
        {
            1 => Take(1)[0],
            2 => BinaryPrimitives.ReadUInt16BigEndian(Take(2)),
            _ => BinaryPrimitives.ReadUInt32BigEndian(Take(4)),
        };

        ReadOnlySpan<byte> Take(uint count)
        {
            if (count > (uint)(bytes.Length - at)) throw Short();
            at += (int)count;
            return bytes.Slice(at - (int)count, (int)count);
        }

        static MessagePackException Short() => new("[ readValue ]Insufficien Data");
    }
}
