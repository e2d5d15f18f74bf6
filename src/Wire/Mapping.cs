using System.Globalization;
using System.IO.Hashing;
using System.Numerics;
using System.Text;
using Velmora.Engine;

namespace Velmora.Wire;

/// <summary>One asset package as the mapping lists it.</summary>
public sealed record BundleInfo(string Name)
{
    /// <summary>The CRC-32 of the package file; also part of its download address.</summary>
    public uint Crc { get; init; }
    /// <summary>The size of the package file in bytes.</summary>
    public long Size { get; init; }
    /// <summary>0 built in, 1 in the patch folder. The server's lines may leave it out.</summary>
    public uint? LocationFlag { get; init; }
    /// <summary>The packages to open before this one.</summary>
    public List<string> Dependency { get; init; } = [];
    /// <summary>Their names, each once.</summary>
    public HashSet<string> Assets { get; init; } = [];
}

/// <summary>
/// The list of all asset packages: a text of one item a line, with the version first. Builder, server and client share it.
/// </summary>
public sealed class Mapping
{
    public const string FileName = "assetsmapping.ab";
    /// <summary>The extension of every package file.</summary>
    public const string Suffix = ".bin";

    /// <summary>Four numbers: the first three are the client's, the last one grows with the content.</summary>
    public string Version { get; set; } = "0.0.0.0";
    /// <summary>By name, in the order of the file.</summary>
    public OrderedDictionary<string, BundleInfo> Packages { get; } = [];

    /// <summary>The copy of the design tables, which is no package but is listed and fetched like one.</summary>
    public const string Tables = "sysconfig/systable";

    /// <summary>The package with the list of servers. Whoever starts the program may put one of his own in its place.</summary>
    public const string Servers = "srvlist";

    /// <summary>The file of a package within its folder.</summary>
    public static string FileOf(string package) => package == Tables ? Tables : package + Suffix;

    /// <summary>The last number of the version; 1 when it has fewer than four.</summary>
    public int Patch => Version.Split('.') is { Length: >= 4 } parts ? Number<int>(parts[3]) : 1;

    /// <summary>The four numbers; what is missing or no number counts as 0.</summary>
    public int[] Numbers => [.. Version.Split('.').Select(Number<int>).Concat([0, 0, 0, 0]).Take(4)];

    public void Add(BundleInfo package) => Packages[package.Name] = package;

    /// <summary>
    /// Reads a mapping. A line that makes no sense costs only itself; of two packages with one name the last one counts.
    /// </summary>
    public static Mapping Read(string text)
    {
        var mapping = new Mapping();
        BundleInfo? package = null;
        ICollection<string>? list = null;
        foreach (var raw in text.TrimStart('\uFEFF').Split('\n'))
        {
            var line = raw.Trim('\r', ' ', '\t').ToLowerInvariant();
            if (line.Length == 0) continue;
            if (line.Contains("assetbundles#"))
            {
                if (line.Split(':')[0].Split('#') is [_, var version]) mapping.Version = version;
            }
            else if (line.IndexOf(':') <= 0)
            {
                if (list is HashSet<string> && list.Contains(line)) Journal.Warn($"[warning!!!] asset 重复: {line}");
                else list?.Add(line);
            }
            else if (line.StartsWith("asset:")) list = package?.Assets;
            // What follows the assets belongs to them until the next package.
            else if (line.StartsWith("dependency:")) list = list as HashSet<string> ?? (ICollection<string>?)package?.Dependency;
            else
            {
                (package, list) = (Header(line), null);
                if (IsName(package.Name)) mapping.Add(package);
                else Journal.Warn($"The mapping names a package \"{package.Name}\", which cannot be a file of ours; it is left out");
            }
        }
        return mapping;
    }

    static BundleInfo Header(string line)
    {
        var fields = line.Split(':');
        var head = fields[0].Split('#');
        return new(head[0])
        {
            Crc = head.Length > 1 ? Number<uint>(head[1]) : 0,
            Size = Number<long>(fields[1]),
            LocationFlag = fields.Length > 2 ? Number<uint>(fields[2]) : null,
        };
    }

    static T Number<T>(string text) where T : struct, INumber<T> =>
        T.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : default;

    /// <summary>Whether a name from outside can become a file below our own folders.</summary>
    public static bool IsName(string name) =>
        name.Length > 0 && name.IndexOfAny(['\\', ':', '\0']) < 0 && name.Split('/').All(part => part is not ("" or "." or ".."));

    public string Write()
    {
        var text = new StringBuilder($"assetbundles#{Version}:\n");
        foreach (var package in Packages.Values)
        {
            text.Append(CultureInfo.InvariantCulture, $"{package.Name}#{package.Crc}:{package.Size}");
            if (package.LocationFlag is { } location) text.Append(CultureInfo.InvariantCulture, $":{location}");
            text.Append("\ndependency:\n");
            foreach (var name in package.Dependency) text.Append(name).Append('\n');
            text.Append("asset:\n");
            foreach (var name in package.Assets) text.Append(name).Append('\n');
        }
        return text.ToString();
    }

    /// <summary>The checksum that the mapping keeps of a package file.</summary>
    public static uint Checksum(ReadOnlySpan<byte> file) => Crc32.HashToUInt32(file);

    /// <summary>Whether a file is exactly this package.</summary>
    public static bool Fits(string file, BundleInfo package)
    {
        if (new FileInfo(file) is not { Exists: true } info || info.Length != package.Size) return false;
        try
        {
            using var stream = Disk.Patiently(info.OpenRead);
            var sum = new Crc32();
            sum.Append(stream);
            return sum.GetCurrentHashAsUInt32() == package.Crc;
        }
        // A bad place on the disk.
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException) { return false; }
    }
}
