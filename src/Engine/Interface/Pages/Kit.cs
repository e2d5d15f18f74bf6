using SkiaSharp;

namespace Velmora.Engine;

/// <summary>
/// What all page files share: colours, letterings, drawn sprites, styles and pieces. It is read from the files of one folder,
/// so a change of look is a change there. Players have them as a package, so that an update of pages brings their kit, too.
/// </summary>
public sealed class Kit
{
    readonly Dictionary<string, Look> looks = [];
    internal Dictionary<string, Element> Pieces { get; } = [];
    internal Dictionary<string, Element> Styles { get; } = [];

    internal Dictionary<string, (string[] Sprites, string Beside)> Samples { get; } = [];
    /// <summary>Movements of pages: what the attribute "controller" names.</summary>
    public Dictionary<string, Controller> Controllers { get; } = [];

    /// <summary>The package in which players have it.</summary>
    public const string PackageName = "ui/kit";

    /// <summary>The kit that pages are made with.</summary>
    public static Kit Current { get; set; } = new();

    /// <summary>Which package it is from, by its checksum; null while nobody has compared.</summary>
    public uint? Crc { get; set; }

    readonly List<(string Package, string Name)> packaged = [];
    string fonts = "";

    public List<PageProblem> Problems { get; } = [];
    /// <summary>Looks that code asks a package for. The builder puts an empty file NAME.look there.</summary>
    public IReadOnlyList<(string Package, string Name)> Packaged => packaged;
    public IEnumerable<string> Looks => looks.Keys;
    public Look? Look(string name) => looks.GetValueOrDefault(name);

    /// <summary>Reads the files of a folder and makes them the current kit.</summary>
    /// <param name="fonts">Where the font files lie.</param>
    public static void Open(string folder, string fonts) => Use(Directory.EnumerateFiles(folder, "*.xml").Order(StringComparer.Ordinal)
        .Select(file => (Path.GetFileName(file), File.ReadAllText(file))), fonts);

    /// <summary>Makes the files of a package the current kit.</summary>
    /// <param name="fonts">Where the font files lie; null where they have been all the time.</param>
    public static void Open(Package package, string? fonts = null) => Use(package.Paths.Order(StringComparer.Ordinal)
        .Select(file => (file, package.Load<TextAsset>(file)?.Text ?? "")), fonts ?? Current.fonts);

    static void Use(IEnumerable<(string, string)> files, string fonts)
    {
        Current = Read(files, fonts);
        foreach (var problem in Current.Problems) Journal.Warn(problem.ToString());
    }

    public static Kit Read(IEnumerable<(string File, string Text)> files, string fonts = "")
    {
        var kit = new Kit { fonts = fonts };
        var roots = files.Select(file => Element.Read(file.File, file.Text, kit.Problems)).OfType<Element>()
            .SelectMany(root => root.Children).ToList();
        foreach (var colour in roots.Where(element => element.Kind == "colour"))
            if (Colour.TryParse(colour["value"], out var value))
                Colour.Name(colour["name"] ?? "", value);
            else kit.Problems.Add(colour.Problem($"has no colour in value=\"{colour["value"]}\""));
        foreach (var element in roots)
            try { kit.Add(element, roots, fonts); }
            catch (Exception problem) when (Element.IsSlip(problem)) { kit.Problems.Add(element.Problem(problem.Message)); }
        foreach (var (name, look) in kit.looks)
        {
            look.Pressed = kit.Look(name + "_pressed");
            look.Disabled = kit.Look(name + "_disabled");
        }
        return kit;
    }

    void Add(Element element, List<Element> roots, string fonts)
    {
        switch (element.Kind)
        {
            case "colour" or "set" or "layers": break;
            case "font": AddFont(element, fonts); break;
            case "style": Add(Styles, element); break;
            case "sample": Samples[element["name"] ?? ""] =
                ((element["sprites"] ?? "").Split(',', StringSplitOptions.TrimEntries), element["beside"] ?? "."); break;
            case "controller": Controllers[element["name"] ?? ""] = ControllerReader.Read(element, Problems); break;
            case "piece" when element.Children.Count == 1: Add(Pieces, element); break;
            case "piece": Problems.Add(element.Problem("needs exactly one element inside")); break;
            case "look": AddLooks(element, roots); break;
            default: Problems.Add(element.Problem("is not known in a kit")); break;
        }
    }

    void Add(Dictionary<string, Element> known, Element element)
    {
        if (element["name"] is not { Length: > 0 } name) Problems.Add(element.Problem("needs a name"));
        else if (!known.TryAdd(name, element))
            Problems.Add(element.Problem($"is defined a second time; the first one stands in {known[name].File}:{known[name].Line}"));
    }

    /// <summary>With each="quality" a look is made once for every member of that set, whose attributes it may use.</summary>
    void AddLooks(Element element, List<Element> roots)
    {
        var members = element["each"] is { } name
            ? roots.Find(set => set.Kind == "set" && set["name"] == name)?.Children.Select(member => member.Attributes) : [[]];
        if (members is null) { Problems.Add(element.Problem($"there is no set \"{element["each"]}\"")); return; }
        foreach (var member in members)
        {
            var look = new LookReader(this, roots).Read(element, member);
            if (!looks.TryAdd(look.Name, look)) Problems.Add(element.Problem($"is defined a second time as \"{look.Name}\""));
            if (element["package"] is { } package) packaged.Add((package, look.Name));
        }
    }

    static void AddFont(Element element, string folder)
    {
        float Share(string name, float usual) => element[name] is { } text ? Values.Number(text) : usual;
        SKTypeface Open(string name) => Fonts.Open(Directory.Exists(folder)
            ? Directory.EnumerateFiles(folder, name, SearchOption.AllDirectories).FirstOrDefault() ?? name : name);
        var main = Open(element["file"] ?? "?");
        Fonts.Add(element["name"] ?? "", new(main, element["spare"] is { } spare ? Open(spare) : main, Share("spare-size", 1),
            Share("blank", 0), Share("rise", 0.365f), element["others"] ?? ""));
    }
}
