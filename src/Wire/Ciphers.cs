using System.Security.Cryptography;

namespace Velmora.Wire;

/// <summary>How the body of a frame is veiled.</summary>
public enum BodyMode : byte { Plain, Rsa, Des, Xor }

/// <summary>
/// The body modes of one connection. One thread may encode while another decodes.
/// </summary>
public sealed class Ciphers : IDisposable
{
    readonly byte[] vector, mask;
    Des encryptor, decryptor;

    public Ciphers(WireKeys keys, RsaKey? rsa = null)
    {
        (vector, mask, Rsa) = (keys.Vector, keys.Mask, rsa);
        (encryptor, decryptor) = (Des.Encryptor(keys.BodyKey, vector), Des.Decryptor(keys.BodyKey, vector));
    }

    public RsaKey? Rsa { get; set; }

    /// <summary>Takes a new DES key for both directions.</summary>
    public void SetBodyKey(byte[] key) =>
        // The old ones may be in use by the other thread; they are left to the collector.
        (encryptor, decryptor) = (Des.Encryptor(key, vector), Des.Decryptor(key, vector));

    /// <summary>Veils everything from <paramref name="start"/> on.</summary>
    public void Encode(BodyMode mode, ByteBuffer buffer, int start)
    {
        switch (mode)
        {
            case BodyMode.Rsa:
                var veiled = (Rsa ?? throw NoKey()).Encrypt(buffer.Written[start..]);
                buffer.Cut(start);
                buffer.Add(veiled);
                break;
            case BodyMode.Des: encryptor.Encrypt(buffer, start); break;
            case BodyMode.Xor: Veil(buffer.Written[start..]); break;
        }
    }

    /// <summary>Undoes <see cref="Encode"/>, mostly in place. An unknown mode is plain.</summary>
    public ReadOnlySpan<byte> Decode(BodyMode mode, byte[] bytes, int start, int length)
    {
        switch (mode)
        {
            case BodyMode.Rsa: return (Rsa ?? throw NoKey()).Decrypt(bytes.AsSpan(start, length));
            case BodyMode.Des: length = decryptor.Decrypt(bytes, start, length); break;
            case BodyMode.Xor: Veil(bytes.AsSpan(start, length)); break;
        }
        return bytes.AsSpan(start, length);
    }

    void Veil(Span<byte> body)
    {
        for (var i = 0; i < body.Length; i++) body[i] ^= mask[i & 7];
    }

    static CryptographicException NoKey() => new("The RSA key has not been loaded");

    public void Dispose()
    {
        encryptor.Dispose();
        decryptor.Dispose();
    }
}
