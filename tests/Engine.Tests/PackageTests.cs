using System.IO.Compression;
using System.Text;
using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class PackageTests : IDisposable
{
    readonly string file = Path.GetTempFileName();
    readonly List<string> said = [];
    public PackageTests() => Journal.Output = entry => said.Add(entry.Text);
    public void Dispose() => File.Delete(file);

    static byte[] Archive()
    {
        var bytes = new MemoryStream();
        using (var archive = new ZipArchive(bytes, ZipArchiveMode.Create, leaveOpen: true))
            foreach (var (path, text) in new[] { ("texts/Greeting.bytes", "ahoy, ahoy, ahoy"), ("plain.txt", "the second one") })
                using (var to = archive.CreateEntry(path, text.StartsWith("the") ? CompressionLevel.NoCompression
                    : CompressionLevel.Optimal).Open()) to.Write(Encoding.UTF8.GetBytes(text));
        return bytes.ToArray();
    }

    [Fact]
    public void AnAssetIsFoundByNameOrPath()
    {
        File.WriteAllBytes(file, Archive());
        var package = Package.Open("notes", file)!;
        foreach (var name in (string[])["greeting", "Greeting.bytes", "TEXTS/greeting.bytes"])
            Assert.Equal("ahoy, ahoy, ahoy", package.Load<TextAsset>(name)?.Text);
        Assert.Null(package.Load<TextAsset>("nothing"));
        var kept = package.Load<TextAsset>("plain")!;
        package.Close(withObjects: false);
        Assert.True(kept.IsAlive);
        Assert.Null(package.Load<TextAsset>("plain"));
    }

    /// <summary>Templates are read beside the game, which may leave a scene meanwhile, with the pictures that they name.</summary>
    [Fact]
    public void APackageMayCloseWhileOthersRead()
    {
        File.WriteAllBytes(file, Archive());
        for (var i = 0; i < 500; i++)
        {
            var package = Package.Open("notes", file)!;
            Parallel.Invoke(() => package.Load<TextAsset>("greeting"), () => package.Load<TextAsset>("plain"),
                () => package.Close(withObjects: false));
        }
    }

    // Whichever byte is wrong: no failure gets out, nothing wrong is given, and what was lost is told with its place.
    [Fact]
    public void DamageIsToldAndTheRestGoesOn()
    {
        var whole = Archive();
        for (var place = 0; place < whole.Length; place++)
        {
            byte[] damaged = [.. whole];
            damaged[place] ^= 0x55;
            File.WriteAllBytes(file, place % 7 == 0 ? whole[..place] : damaged);
            said.Clear();
            var package = Package.Open("notes", file);
            var (first, second) = (package?.Load<TextAsset>("greeting")?.Text, package?.Load<TextAsset>("plain")?.Text);
            package?.Close(withObjects: true);
            Assert.True(first is null or "ahoy, ahoy, ahoy" && second is null or "the second one", $"byte {place}: {first}, {second}");
            if (package is null) Assert.Contains(said, text => text.Contains(file));
        }
    }
}
