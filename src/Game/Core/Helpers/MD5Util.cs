using System.Security.Cryptography;
using System.Text;

namespace Velmora.Game;

/// <summary>Digests as 32 lower-case hexadecimal digits. Servers check them, so every character that is not ASCII counts as "?".</summary>
public static class MD5Util
{
    public static string Encode(string text) => Encode(Encoding.ASCII.GetBytes(text));
    public static string Encode(byte[] bytes, int offset = 0) => Convert.ToHexStringLower(MD5.HashData(bytes.AsSpan(offset)));

    /// <summary>Signs a request: a piece of the digest over its fields and the key.</summary>
    public static string Sign(int from, int length, params ReadOnlySpan<object?> fields) =>
        Encode(string.Concat(fields!)).Substring(from, length);

    /// <summary>Such as A-FF-0: without leading zeros.</summary>
    public static string HEX(byte[] bytes, int count = int.MaxValue) =>
        string.Join('-', bytes.Take(count).Select(value => value.ToString("X")));
    public static string HEX(string text, Encoding encoding) => HEX(encoding.GetBytes(text));
    public static string Base64(string text) => Convert.ToBase64String(Encoding.UTF8.GetBytes(text));
    public static string FromBase64(string text) => Encoding.UTF8.GetString(Convert.FromBase64String(text));
}
