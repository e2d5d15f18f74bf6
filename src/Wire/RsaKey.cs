using System.Numerics;
using System.Security.Cryptography;

namespace Velmora.Wire;

/// <summary>
/// RSA in as many blocks as the bytes need. The client has the public half, the server the whole key;
/// each reads what the other has written.
/// </summary>
public sealed class RsaKey : IDisposable
{
    // What the private half writes, everybody with the public half can read, so it is padded like a signature.
    const int signaturePadding = 11, secretPadding = 66;
    readonly RSA rsa;
    readonly bool whole;

    RsaKey(RSA rsa, bool whole) => (this.rsa, this.whole) = (rsa, whole);

    public static RsaKey Make(int bits = 2048) => new(RSA.Create(bits), whole: true);
    /// <summary>From the bytes of <see cref="Public"/> or <see cref="Private"/>.</summary>
    public static RsaKey Read(ReadOnlySpan<byte> key, bool whole = false)
    {
        var rsa = RSA.Create();
        if (whole) rsa.ImportPkcs8PrivateKey(key, out _); else rsa.ImportSubjectPublicKeyInfo(key, out _);
        return new(rsa, whole);
    }
    /// <summary>What goes to the clients, as the key asset.</summary>
    public byte[] Public => rsa.ExportSubjectPublicKeyInfo();
    /// <summary>What stays with the server.</summary>
    public byte[] Private => rsa.ExportPkcs8PrivateKey();

    int Block => rsa.KeySize / 8;

    public byte[] Encrypt(ReadOnlySpan<byte> plain) =>
        InBlocks(plain, Block - (whole ? signaturePadding : secretPadding),
            whole ? Sign : part => rsa.Encrypt(part, RSAEncryptionPadding.OaepSHA256));

    public byte[] Decrypt(ReadOnlySpan<byte> sealedBytes)
    {
        if (sealedBytes.Length == 0 || sealedBytes.Length % Block != 0)
            throw new CryptographicException($"{sealedBytes.Length} bytes are no RSA text");
        return InBlocks(sealedBytes, Block, whole ? part => rsa.Decrypt(part, RSAEncryptionPadding.OaepSHA256) : Unsign);
    }

    static byte[] InBlocks(ReadOnlySpan<byte> bytes, int size, Func<byte[], byte[]> each)
    {
        var result = new ByteBuffer(bytes.Length + 512);
        for (var at = 0; at < bytes.Length || at == 0; at += size)
            result.Add(each(bytes.Slice(at, Math.Min(size, bytes.Length - at)).ToArray()));
        return result.Written.ToArray();
    }

    byte[] Sign(byte[] part)
    {
        var padded = new byte[Block];
        padded.AsSpan(2, Block - part.Length - 3).Fill(0xFF);
        padded[1] = 1;
        part.CopyTo(padded, Block - part.Length);
        var key = rsa.ExportParameters(true);
        return Power(padded, key.D!, key.Modulus!);
    }

    byte[] Unsign(byte[] part)
    {
        var key = rsa.ExportParameters(false);
        var padded = Power(part, key.Exponent!, key.Modulus!);
        var end = padded.AsSpan(2).IndexOfAnyExcept((byte)0xFF) + 2;
        return padded[0] == 0 && padded[1] == 1 && end >= 10 && padded[end] == 0 ? padded[(end + 1)..]
            : throw new CryptographicException("Wrong RSA key or damaged text");
    }

    byte[] Power(byte[] value, byte[] exponent, byte[] modulus)
    {
        static BigInteger Number(byte[] bytes) => new(bytes, isUnsigned: true, isBigEndian: true);
        var power = BigInteger.ModPow(Number(value), Number(exponent), Number(modulus)).ToByteArray(isUnsigned: true, isBigEndian: true);
        var result = new byte[Block];
        power.CopyTo(result, Block - power.Length);
        return result;
    }

    public void Dispose() => rsa.Dispose();
}
