/*
 * Each call encrypts or decrypts one whole text with a Des of its own, so no chaining state passes
 * from one call to the next.
 */
using System.Security.Cryptography;
using Velmora.Engine;

namespace Velmora.Wire;

/// <summary>DES for the platform service. What fails is logged and gives null.</summary>
public static class EncryptHelper
{
    public static byte[]? EncryptDES(ReadOnlySpan<byte> encryptBuffer, byte[] rgbKey)
    {
        try
        {
            using var des = Des.Encryptor(Eight(rgbKey), WireKeys.Own.Vector);
            // Padding adds one to eight bytes, so this room suffices without growing: 16 bytes
            // become 24.
            var buffer = new ByteBuffer(encryptBuffer.Length + 8);
            buffer.Add(encryptBuffer);
            des.Encrypt(buffer, 0);
            return buffer.Written.ToArray();
        }
        catch (CryptographicException problem) { return Failed(problem); }
    }

    public static byte[]? DecryptDES(ReadOnlySpan<byte> decryptBuffer, byte[] rgbKey)
    {
        try
        {
            using var des = Des.Decryptor(Eight(rgbKey), WireKeys.Own.Vector);
            // Des.Decrypt overwrites its input, so it works on a copy; the slice then drops the
            // padding.
            var plain = decryptBuffer.ToArray();
            return plain[..des.Decrypt(plain, 0, plain.Length)];
        }
        catch (CryptographicException problem) { return Failed(problem); }
    }

    /// <summary>
    /// Stricter than Des, which cuts longer keys to eight bytes; called inside the try blocks, so a
    /// nine-byte key ends in null.
    /// </summary>
    static byte[] Eight(byte[] key) => key.Length == 8 ? key : throw new CryptographicException($"a DES key of {key.Length} bytes");
    static byte[]? Failed(Exception problem) { Journal.Error($"EncryptHelper: {problem.Message}"); return null; }
}
