using System.Buffers.Binary;

namespace Velmora.Wire;

/// <summary>Packs the arguments of a call by their type, and cuts a stream into packets.</summary>
public static class PackUtil
{
    public static void Pack(Packet pack, object? val)
    {
        switch (val)
        {
            case int number: pack.PutInt(number); break;
            case long number: pack.PutLong(number); break;
            case short number: pack.PutShort(number); break;
            case bool flag: pack.PutBool(flag); break;
            case float number: pack.PutFloat(number); break;
            case double number: pack.PutDouble(number); break;
            // Left out, it would shift all that follows.
            case null or string: pack.PutString((string?)val); break;
            case IWrapper wrapper: wrapper.Encode(pack); break;
            case Array list:
                pack.PutShort(checked((short)list.Length));
                foreach (var item in list) Pack(pack, item);
                break;
            default: throw new ArgumentException($"invalid packet argument type:{val.GetType().FullName}");
        }
    }

    public static object Unpack(Type type, Packet pack)
    {
        if (type == typeof(int)) return pack.GetInt();
        if (type == typeof(long)) return pack.GetLong();
        if (type == typeof(short)) return pack.GetShort();
        if (type == typeof(bool)) return pack.GetBool();
        if (type == typeof(float)) return pack.GetFloat();
        if (type == typeof(double)) return pack.GetDouble();
        if (type == typeof(string)) return pack.GetString();
        if (type.IsAssignableTo(typeof(IWrapper)))
        {
            var wrapper = (IWrapper)Activator.CreateInstance(type)!;
            wrapper.Decode(pack);
            return wrapper;
        }
        if (!type.IsArray) throw new ArgumentException($"invalid packet argument type: {type.FullName}");
        var count = pack.GetShort();
        if (count < 0) throw new ArgumentException($"a list of {count} elements");
        var items = Array.CreateInstance(type.GetElementType()!, count);
        for (var i = 0; i < count; i++) items.SetValue(Unpack(type.GetElementType()!, pack), i);
        return items;
    }

    /// <summary>A packet ready to be sent: sequence id, opcode, arguments.</summary>
    public static Packet CreatePacket(short seqID, short opcode, params object?[]? args)
    {
        var pack = new Packet();
        pack.PutShort(seqID);
        pack.PutShort(opcode);
        foreach (var arg in args ?? []) Pack(pack, arg);
        pack.Rewind();
        return pack;
    }

    /// <summary>Appends a packet with its length before it; with a key its whole store is encrypted.</summary>
    public static void Frame(ByteBuffer to, Packet pack, byte[]? key = null)
    {
        var body = key is null ? pack.Buffer.AsSpan(0, pack.Size) : EncryptHelper.EncryptDES(pack.Buffer, key);
        BinaryPrimitives.WriteInt32LittleEndian(to.Take(4), body.Length);
        to.Add(body);
    }

    /// <summary>Takes the next packet from the front; null when it isn't complete. What can never be one fails.</summary>
    public static Packet? Next(ByteBuffer from, byte[]? key = null)
    {
        if (from.Length < 4) return null;
        var length = BinaryPrimitives.ReadInt32LittleEndian(from.Written);
        if ((uint)length > Packet.PACKET_MAX_LEN) throw new FrameException($"too huge package on receive, len={length}");
        if (from.Length < 4 + length) return null;
        var body = from.Written.Slice(4, length).ToArray();
        from.Skip(4 + length);
        return new(key is null ? body
            : EncryptHelper.DecryptDES(body, key) ?? throw new FrameException("a package that cannot be decrypted"));
    }
}
