using Velmora.Art;
using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class GalleryTests
{
    static readonly string content = Path.Combine(Checkout(AppContext.BaseDirectory), "content");
    static string Checkout(string folder) => File.Exists(Path.Combine(folder, "Velmora.slnx")) ? folder : Checkout(Path.GetDirectoryName(folder)!);

    /// <summary>Every file is read. With GALLERY=FOLDER pictures are written there, with PAGE=NAME that of one page.</summary>
    [Fact]
    public void KitAndPagesAreSound()
    {
        using var world = new World();
        Sprites.Source = Symbol();
        Kit.Open(Path.Combine(content, "pages/kit"), Path.Combine(content, "fonts"));
        var problems = new List<PageProblem>(Kit.Current.Problems);
        if (Environment.GetEnvironmentVariable("GALLERY") is { Length: > 0 } folder)
            problems = [.. Gallery.Write(folder, Path.Combine(content, "pages"), Environment.GetEnvironmentVariable("PAGE"))];
        else
            foreach (var file in Directory.EnumerateFiles(Path.Combine(content, "pages"), "*.xml", SearchOption.AllDirectories).Where(file => !file.Contains("/kit/")))
                problems.AddRange(PageReader.Read(Path.GetRelativePath(content, file), File.ReadAllText(file)).Problems);
        Assert.Empty(problems);
    }

    /// <summary>Symbols and portraits as the packages will have them.</summary>
    static Func<string, string, Sprite?> Symbol()
    {
        var symbols = Symbols.Read(File.ReadAllText(Path.Combine(content, "symbols/symbols.txt")));
        var signs = new Signs(symbols, Recipe.Load(Path.Combine(content, "symbols/signs.txt")));
        var portraits = new Portraits(Pieces.Read(File.ReadAllText(Directory.GetFiles(Path.Combine(content, "portraits"))[0]), symbols));
        var made = new Dictionary<string, Sprite?>();
        Sprite? Make(string package, string name) => package switch
        {
            "symbols" when signs.Names.Contains(name) => new Bitmap(signs.Png(name, 128)),
            "portraits" => new Bitmap(Brush.Png(256, 256, canvas => portraits.Draw(canvas, Recipe.Load(Path.Combine(content, $"figures/{name}.txt")), 0, 16, 1.28f))),
            _ => null,
        };
        return (package, name) => made.TryGetValue($"{package}:{name}", out var known) ? known : made[$"{package}:{name}"] = Make(package, name);
    }
}
