using System.Security.Cryptography;
using System.Text;

namespace Velmora.Game;

/// <summary>Seals secrets with a key that is made for each installation and that only its owner can read.</summary>
static class Vault
{
    const int nonceSize = 12, tagSize = 16;

    static string KeyFile => Path.Combine(World.Current.Platform.Folders.Saved, "key");

    public static string Close(string secret)
    {
        if (secret.Length == 0) return "";
        var plain = Encoding.UTF8.GetBytes(secret);
        var box = new byte[nonceSize + tagSize + plain.Length];
        RandomNumberGenerator.Fill(box.AsSpan(0, nonceSize));
        using var cipher = new AesGcm(Key(), tagSize);
        cipher.Encrypt(box.AsSpan(0, nonceSize), plain, box.AsSpan(nonceSize + tagSize), box.AsSpan(nonceSize, tagSize));
        return Convert.ToBase64String(box);
    }

    /// <summary>The secret, or null when it cannot be read: an old form, another installation, a damaged file.</summary>
    public static string? Open(string closed)
    {
        try
        {
            var box = Convert.FromBase64String(closed);
            if (box.Length < nonceSize + tagSize || !File.Exists(KeyFile)) return null;
            var plain = new byte[box.Length - nonceSize - tagSize];
            using var cipher = new AesGcm(Disk.Read(KeyFile), tagSize);
            cipher.Decrypt(box.AsSpan(0, nonceSize), box.AsSpan(nonceSize + tagSize), box.AsSpan(nonceSize, tagSize), plain);
            return Encoding.UTF8.GetString(plain);
        }
        catch (Exception problem) when (problem is FormatException or CryptographicException or IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    static byte[] Key()
    {
        if (File.Exists(KeyFile) && Disk.Read(KeyFile) is { Length: 32 } known) return known;
        var key = RandomNumberGenerator.GetBytes(32);
        Directory.CreateDirectory(Path.GetDirectoryName(KeyFile)!);
        Disk.Delete(KeyFile);
        // Nobody else may read it, not even for a moment.
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var file = new FileStream(KeyFile, options);
        file.Write(key);
        return key;
    }
}
