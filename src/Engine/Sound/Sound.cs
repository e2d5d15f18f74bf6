using System.Buffers.Binary;

namespace Velmora.Engine;

/// <summary>A piece of sound. Its samples are unpacked when it is first heard.</summary>
public sealed class Sound : Asset
{
    readonly byte[] file;

    /// <param name="file">A WAV file, plain or packed as IMA ADPCM.</param>
    public Sound(byte[] file)
    {
        this.file = file;
        if (file.Length < 12 || !file.AsSpan().StartsWith("RIFF"u8) || !file.AsSpan(8).StartsWith("WAVE"u8))
            throw new InvalidDataException("not a WAV file");
        var bytesPerSecond = 0u;
        for (var at = 12; at + 8 <= file.Length;)
        {
            var size = BinaryPrimitives.ReadUInt32LittleEndian(file.AsSpan(at + 4));
            var body = file.AsSpan(at + 8, (int)Math.Min(size, (uint)(file.Length - at - 8)));
            if (file.AsSpan(at).StartsWith("fmt "u8) && body.Length >= 12)
                bytesPerSecond = BinaryPrimitives.ReadUInt32LittleEndian(body[8..]);
            if (file.AsSpan(at).StartsWith("data"u8) && bytesPerSecond > 0) { Length = body.Length / (float)bytesPerSecond; return; }
            at += 8 + body.Length + (body.Length & 1);
        }
        throw new InvalidDataException("a WAV file without sound");
    }

    /// <summary>In seconds.</summary>
    public float Length { get; }
    internal byte[] File => file;
    internal object? Samples { get; set; }

    /// <summary>Lets the unpacked samples go; what plays goes on.</summary>
    public void Unload() => Samples = null;
    protected override void Release() => Unload();

    [AssetKind(typeof(Sound), ".wav")]
    internal static Asset Read(AssetSource source) => new Sound(source.Bytes);
}
