using System.Text.RegularExpressions;
using Velmora.Art;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed partial class PageTests : IDisposable
{
    public void Dispose() => Statics.PutBack();

    internal static readonly string content = Path.Combine(RealTables.Checkout(AppContext.BaseDirectory), "content");

    /// <summary>
    /// Opens every page file and looks for everything that the classes of the game bind in it. With GALLERY=FOLDER it also writes
    /// pictures there, with PAGE=NAME that of one page.
    /// </summary>
    [Fact]
    public void EveryPageIsSoundAndHasWhatItsClassWants()
    {
        using var world = new World();
        Sprites.Source = Symbol();
        Kit.Open(Path.Combine(content, "pages/kit"), Path.Combine(content, "fonts"));
        if (Environment.GetEnvironmentVariable("GALLERY") is { Length: > 0 } folder)
            Gallery.Write(folder, Path.Combine(content, "pages"),
                Environment.GetEnvironmentVariable("PAGE") is { Length: > 0 } page ? page : null);
        var wrong = Kit.Current.Problems.Select(problem => problem.ToString()).ToList();
        var pages = new Dictionary<string, (Node, string)>(StringComparer.OrdinalIgnoreCase);
        foreach (var file in PageReader.Files(Path.Combine(content, "pages")))
        {
            var (root, problems) = PageReader.Read(Path.GetRelativePath(content, file), File.ReadAllText(file));
            wrong.AddRange(problems.Select(problem => problem.ToString()));
            if (!pages.TryAdd(Path.GetFileNameWithoutExtension(file), (root, file)))
                wrong.Add($"{file}: there is a second page of that name");
        }
        // What authors copy from must work too.
        foreach (var (place, guide) in File.ReadAllText(Path.Combine(content, "pages/README.md")).Split("```").Index())
            if (place % 2 == 1)
                wrong.AddRange(PageReader.Read("README.md", guide["xml".Length..]).Problems.Select(problem => problem.ToString()));
        wrong.AddRange(Widgets.Check(typeof(GameMgr).Assembly,
            name => pages.TryGetValue(name[(name.IndexOf(':') + 1)..], out var found) ? found : null));
        foreach (var same in Registry.Of<PageAttribute>().GroupBy(page => ((PageAttribute)page.Attribute).Id)
            .Where(same => same.Count() > 1))
            wrong.Add($"{string.Join(" and ", same.Select(page => page.Type.Name))} have the same number, {same.Key}: only one would open");
        // Paths that code names without an attribute: some page has to have such a place.
        var places = pages.Values.SelectMany(page => page.Item1.Tree(inactive: true)).Select(node => node.Path).ToArray();
        foreach (var file in Directory.EnumerateFiles(Path.Combine(content, "../src/Game"), "*.cs", SearchOption.AllDirectories)
            .Select(file => file.Replace('\\', '/'))
            .Where(file => !file.Contains("/obj/") && !file.EndsWith("Stops.cs") && !file.Contains("/Stage/")))
            foreach (Match named in Named().Matches(File.ReadAllText(file)))
                if (!places.Any(place => place.EndsWith("/" + named.Groups["at"].Value, StringComparison.Ordinal)))
                    wrong.Add($"{Path.GetFileName(file)}: no page has {named.Groups["at"].Value}");
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }
    // A cell names its parts, everybody else at least two steps: a single word may be anything.
    [GeneratedRegex("""(?:\bcell\.(?:Text|Show|Tap)\("(?<at>[A-Za-z]\w*)|""" +
        """(?:Text|Show|Tap|Find(?:<\w+>)?)\((?:[^"()]+, )?"(?<at>[A-Za-z]\w*(?:/\w+)+))"[,)]""")]
    private static partial Regex Named();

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
            "portraits" => new Bitmap(Brush.Png(256, 256,
                canvas => portraits.Draw(canvas, Recipe.Load(Path.Combine(content, $"figures/{name}.txt")), 0, 16, 1.28f))),
            _ => null,
        };
        return (package, name) => made.TryGetValue($"{package}:{name}", out var known) ? known
            : made[$"{package}:{name}"] = Make(package, name);
    }
}
