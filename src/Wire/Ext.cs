namespace Velmora.Wire;

/// <summary>Raw bytes with a type number from 0 to 127, as MessagePack carries them. In a document it travels as a live object.</summary>
public sealed class Ext
{
    public Ext(int type, ReadOnlySpan<byte> data)
    {
        if (type is < 0 or > 127) throw new MessagePackException($"[ Ext ]Unknown type:{type}.");
        Type = type;
        Data = data.ToArray();
    }

    public int Type { get; }
    public byte[] Data { get; }

    public override string ToString() => $"Ext(Type:{Type},Data:{string.Join(' ', Data.Take(8))}{(Data.Length > 8 ? "..." : "")}";
}

/// <summary>A value that cannot be packed, or bytes that are no packed value.</summary>
public sealed class MessagePackException(string message) : Exception(message);
