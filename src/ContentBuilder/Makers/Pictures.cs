using System.Text.RegularExpressions;

namespace Velmora.ContentBuilder;

/// <summary>
/// Sprite packages. pictures/res/atlas_common.txt lists what that package holds; the drawings of the kit and the icons that tables
/// name are added. The packages "symbols" and "portraits" hold everything that pages may show by its own name.
/// </summary>
static partial class Pictures
{
    static readonly string[] art = ["symbols/symbols.txt", "symbols/icons.txt", "symbols/signs.txt", "portraits/pieces.txt"];

    [Maker(typeof(Pictures), typeof(Painter), typeof(Figures), typeof(Shots))]
    public static IEnumerable<Job> Make(Content content)
    {
        if (!art.All(content.Has)) yield break;
        var painter = new Painter(content);
        yield return Symbols(painter);
        yield return Portraits(content, painter);
        yield return LargePieces(content, painter);

        var kit = Kit.Read(content.Files("pages/kit", "*.xml").Select(file => (file, content.Text(file))),
            Path.Combine(content.Root, "fonts"));
        if (kit.Problems.Count > 0) throw new FormatException(string.Join('\n', kit.Problems));
        var drawn = kit.Packaged.ToLookup(look => look.Package, look => look.Name);
        var named = Icons(content).ToLookup(icon => icon.Package);
        var listed = content.Files("pictures", "*.txt").ToDictionary(file => file["pictures/".Length..^".txt".Length]);
        var packages = drawn.Select(looks => looks.Key).Union(listed.Keys).Union(named.Select(icons => icons.Key));
        foreach (var package in packages)
            yield return Package(content, painter, package, listed.GetValueOrDefault(package), [.. drawn[package]], named[package]);
    }

    static Job Symbols(Painter painter) => Job.Pack("symbols", art,
        painter.Signs.Names.Select(name => new Entry(name + ".png", () => painter.Signs.Png(name, 128))));

    static Job Portraits(Content content, Painter painter)
    {
        var figures = content.Files("figures", "*.txt");
        return Job.Pack("portraits", [.. figures, .. art], figures.Select(file =>
        {
            var name = Content.Name(file);
            return new Entry(name + ".png", () => painter.Person(name, 256)) { Inputs = [file, .. art] };
        }));
    }

    /// <summary>Equipment fills half a page where it is improved.</summary>
    static Job LargePieces(Content content, Painter painter)
    {
        const int equipment = 7, size = 384;
        var pieces = TableSource.Rows(content, "equip").Select(row => (row.Id, Name: row.Row.Text("BigImage"))).ToArray();
        var entries = pieces.Select(
            piece => new Entry(piece.Name + ".png", () => painter.Icon(ItemLook(equipment, piece.Id), piece.Id, size)));
        return Job.Pack("res/bigequips", art, entries) with { Also = string.Join(' ', pieces) };
    }

    /// <param name="file">What pictures/ lists for the package, if it does.</param>
    /// <param name="drawn">Names of looks that the kit draws by itself.</param>
    /// <param name="named">Icons that tables name.</param>
    static Job Package(Content content, Painter painter, string package, string? file, string[] drawn,
        IEnumerable<Named> named)
    {
        var all = file is null ? [] : Lines(content, file);
        // "*-heal" draws every icon that ends so.
        var (endings, lines) = (all.FindAll(line => line.Name[0] == '*'), all.FindAll(line => line.Name[0] != '*'));
        var known = lines.Select(line => line.Name).ToHashSet();
        var icons = named.Where(icon => !known.Contains(icon.Name) && !drawn.Contains(icon.Name)).DistinctBy(icon => icon.Name).ToList();
        var subjects = lines.ToDictionary(line => line, line => Subject(content, line));

        Entry OfLine(Line line)
        {
            var ending = line.Kind is "speaker" or "shot" ? ".webp" : ".png";
            string[]? inputs = subjects[line] is not { } subject ? null : line.Kind == "person" ? [subject, .. art] : [subject];
            return new(line.Name + ending, () => painter.Draw(line.Recipe, line.Value)) { Inputs = inputs, Also = line.Told };
        }
        Entry OfIcon(Named icon)
        {
            var fitting = endings.Find(line => icon.Name.EndsWith(line.Name[1..]));
            if (fitting is null && icon.Type == "skill" && file is not null)
                throw new FormatException($"{file} has no line for {icon.Name}, such as \"{icon.Name} = thing, star, F5B335, 8A5A3C\"");
            return new(icon.Name + ".png", () => fitting is null ? painter.Icon(icon.Type, icon.Id) : painter.Draw(fitting.Recipe, ""));
        }

        var files = subjects.Values.OfType<string>().Distinct().Concat(art);
        var looks = drawn.Where(name => !known.Contains(name)).Select(name => new Entry(name + ".look", () => []));
        var drawnFrom = icons.Select(icon => $"{icon.Name}:{icon.Type}{icon.Id}");
        var font = lines.Any(line => line.Kind == "text") ? painter.Font : "";
        return Job.Pack(package, file is null ? [.. files] : [file, .. files], [.. lines.Select(OfLine), .. icons.Select(OfIcon), .. looks])
            with { Also = string.Join(' ', [.. drawn, .. drawnFrom, font]) };
    }

    /// <param name="Value">What {} stands for.</param>
    sealed record Line(string Name, Recipe Recipe, string Value)
    {
        public string Kind => Recipe.Lines.First().Values[0];
        /// <summary>What its picture depends on beside the subject.</summary>
        public string Told => Kind is "shot" or "face" ? string.Join(' ', Recipe.Lines.First().Values) : Kind;
    }

    static List<Line> Lines(Content content, string file)
    {
        var recipe = content.Recipe(file);
        return [.. recipe.Lines.Select(line => line.Name).Distinct().SelectMany(
            name => Each(content, name).Select(value => new Line(Braces().Replace(name, value), recipe.Each(name).Last(), value)))];
    }

    static IEnumerable<string> Each(Content content, string name) => Braces().Match(name) switch
    {
        { Success: false } => [""],
        { Groups: [_, _, { Value: { Length: > 0 } from }, { Value: var to }] } =>
            Enumerable.Range(int.Parse(from), int.Parse(to) - int.Parse(from) + 1).Select(number => $"{number}"),
        { Groups: [_, { Value: "speakers" }, ..] } => Shots.Speakers(content),
        var match => content.Files(match.Groups[1].Value, "*.txt").Select(Content.Name),
    };

    [GeneratedRegex(@"\{([a-z]+|(\d+)-(\d+))\}")]
    private static partial Regex Braces();

    /// <summary>The recipe of whom or what a line shows.</summary>
    static string? Subject(Content content, Line line)
    {
        var (name, values) = line.Recipe.Lines.First();
        var folder = line.Kind switch
        {
            "person" or "painting" or "speaker" or "face" or "shot" => "figures",
            "ship" => "ships",
            _ => null,
        };
        if (folder is null || values.Length < 2) return null;
        var file = $"{folder}/{values[1].Replace("{}", line.Value)}.txt";
        return content.Has(file) ? file : throw line.Recipe.Wrong(name, $"there is no {file}");
    }

    sealed record Named(string Package, string Name, string Type, int Id);

    /// <summary>The icons that tables name. The type and the id of an item say what it looks like.</summary>
    static IEnumerable<Named> Icons(Content content)
    {
        foreach (var (id, row) in TableSource.Rows(content, "item"))
        {
            var type = row.Int("ItemType", 0);
            if (row.Text("Icon", "") is { Length: > 0 } name) yield return new(Package(id, type), name, ItemLook(type, id), id);
        }
        foreach (var (id, row) in TableSource.Rows(content, "role_skill"))
            if (row.Text("SkillIcon", "") is { Length: > 0 } name) yield return new("ui/comm/skilllib", name, "skill", id);
    }

    static string Package(int id, int type) => type switch
    {
        5 => "ui/comm/herolib",
        _ when id is > 19000 and < 20000 => "ui/comm/herolib",
        7 or 15 => "ui/comm/equiplib",
        17 => "ui/icon/treasure",
        20 or 21 => "ui/icon/ship",
        22 => "ui/comm/playerlib",
        _ => "ui/comm/itemlib",
    };

    static string ItemLook(int type, int id) => type switch
    {
        3 or 17 or 33 => "gem",
        4 or 15 => "scroll",
        5 or 6 or 22 => "soul",
        7 => new[] { "weapon", "hat", "coat", "boots", "ring", "necklace", "belt", "gloves" }[id % 8],
        8 or 13 or 16 or 29 => "material",
        9 or 30 or 31 or 36 => "chest",
        10 or 11 => "food",
        14 or 1 => "token",
        18 => "scroll",
        19 or 20 or 21 => "ship",
        28 => "token",
        _ => "tool",
    };
}
