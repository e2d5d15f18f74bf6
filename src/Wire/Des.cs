using System.Security.Cryptography;

namespace Velmora.Wire;

/// <summary>One direction of DES with one key. It transforms in place and may be used again and again, by one thread at a time.</summary>
public sealed class Des : IDisposable
{
    const int block = 8;
    readonly ICryptoTransform transform;
    readonly bool encrypts;
    // The transform goes on from the last block that it has met, though each text begins with the vector. Starting it over would need
    // a new array each time, so the difference of the two is worked into the first block.
    readonly ulong vector;
    ulong last;

    Des(byte[] key, byte[] vector, bool encrypts)
    {
        this.encrypts = encrypts;
        last = this.vector = BitConverter.ToUInt64(vector);
        // Padding is done here: the transform would need a new array for it at every call.
        using var des = DES.Create();
        (des.Mode, des.Padding) = (CipherMode.CBC, PaddingMode.None);
        transform = encrypts ? des.CreateEncryptor(Fit(key), vector) : des.CreateDecryptor(Fit(key), vector);
    }
    public static Des Encryptor(byte[] key, byte[] vector) => new(key, vector, true);
    public static Des Decryptor(byte[] key, byte[] vector) => new(key, vector, false);

    // A key text has eight bytes by agreement; only the first eight ever count.
    static byte[] Fit(byte[] key) => key.Length == block ? key : key.Length > block ? key[..block]
        : throw new CryptographicException($"A DES key of {key.Length} bytes");

    /// <summary>Encrypts everything from <paramref name="start"/> on; it grows by one to eight bytes.</summary>
    public void Encrypt(ByteBuffer buffer, int start)
    {
        var padding = block - (buffer.Length - start) % block;
        buffer.Take(padding).Fill((byte)padding);
        Run(buffer.Array, start, buffer.Length - start);
    }

    /// <summary>Decrypts in place and returns the length of the plain bytes.</summary>
    public int Decrypt(byte[] bytes, int start, int length)
    {
        if (length == 0 || length % block != 0) throw new CryptographicException($"{length} bytes are no DES text");
        Run(bytes, start, length);
        var padding = bytes[start + length - 1];
        if (padding is 0 or > block || bytes.AsSpan(start + length - padding, padding).ContainsAnyExcept(padding))
            throw new CryptographicException("Wrong DES key or damaged text");
        return length - padding;
    }

    void Run(byte[] bytes, int start, int length)
    {
        var end = BitConverter.ToUInt64(bytes, start + length - block);
        if (encrypts) Mix(bytes, start);
        transform.TransformBlock(bytes, start, length, bytes, start);
        if (!encrypts) Mix(bytes, start);
        last = encrypts ? BitConverter.ToUInt64(bytes, start + length - block) : end;
    }
    void Mix(byte[] bytes, int start) =>
        BitConverter.TryWriteBytes(bytes.AsSpan(start), BitConverter.ToUInt64(bytes, start) ^ vector ^ last);

    public void Dispose() => transform.Dispose();
}
