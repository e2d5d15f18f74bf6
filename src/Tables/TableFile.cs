using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

namespace Velmora.Tables;

/// <summary>
/// The file that holds tables: the digest of the rest in 32 characters, then records of a name and its content.
/// The server's bundle has the same records without the digest.
/// </summary>
public static class TableFile
{
    public const int md5Len = 32;

    public static byte[] Write(IEnumerable<(string Name, byte[] Content)> tables)
    {
        var records = Records(tables);
        return [.. Encoding.ASCII.GetBytes(Digest(records)), .. records];
    }

    public static byte[] Records(IEnumerable<(string Name, byte[] Content)> tables)
    {
        var to = new TableWriter();
        foreach (var (name, content) in tables)
        {
            var bytes = Encoding.UTF8.GetBytes(name);
            to.Int(bytes.Length);
            to.Bytes(bytes);
            to.Int(content.Length);
            to.Bytes(content);
        }
        return to.Written.ToArray();
    }

    public static string Digest(ReadOnlySpan<byte> bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));

    /// <summary>None when the file is whole, empty when it is too short, else the digest it claims and the one it has.</summary>
    public static string? Damage(ReadOnlySpan<byte> file)
    {
        if (file.Length < md5Len) return "";
        var (claimed, real) = (Encoding.UTF8.GetString(file[..md5Len]), Digest(file[md5Len..]));
        return claimed == real ? null : $"{claimed}/{real}";
    }

    /// <summary>The next record; false at the end. Fails when a length points outside of the bytes.</summary>
    public static bool Next(byte[] bytes, ref int at, out string name, out int start, out int length)
    {
        (name, start, length) = ("", 0, 0);
        if (at + 4 >= bytes.Length) return false;
        var nameLength = Length(bytes, ref at);
        name = Encoding.UTF8.GetString(bytes, at, nameLength);
        at += nameLength;
        length = Length(bytes, ref at);
        start = at;
        at += length;
        return true;
    }

    static int Length(byte[] bytes, ref int at)
    {
        if (bytes.Length - at < 4) throw new TableException("the file ends inside a record");
        var length = BinaryPrimitives.ReadInt32BigEndian(bytes.AsSpan(at));
        at += 4;
        return length >= 0 && length <= bytes.Length - at ? length
            : throw new TableException($"a record claims {length} bytes, {bytes.Length - at} are left");
    }
}
