using SkiaSharp;

namespace Velmora.Engine;

/// <summary>Makes drawn sprites from the looks of the kit.</summary>
sealed class LookReader(Kit kit, List<Element> roots)
{
    public Look Read(Element element, IReadOnlyDictionary<string, string> member)
    {
        var given = new Dictionary<string, string>(member);
        foreach (var (name, value) in element.Attributes) given[name] = Fill(value, member);
        var layers = new List<Layer>();
        Add(element, given, given.GetValueOrDefault("radius", "0"), layers);
        Colour? Optional(string name) => given.TryGetValue(name, out var text) && Colour.TryParse(text, out var colour) ? colour : null;
        var size = element["size"] is { } own ? Values.Numbers(own) : [48, 48];
        return new()
        {
            Name = given.GetValueOrDefault("name", ""), Layers = layers, Ink = Optional("ink"), Rim = Optional("rim"),
            Sink = element["sink"] is { } sink ? Values.Number(sink) : 0, Usual = new(size[0], size[^1]),
        };
    }

    void Add(Element group, Dictionary<string, string> given, string radius, List<Layer> layers)
    {
        // "layers" are groups of shapes that several looks share; they may name what each look gives.
        if (group["layers"] is { } shared)
            foreach (var name in Fill(shared, given).Split(' '))
                if (roots.Find(element => element.Kind == "layers" && element["name"] == name) is { } found)
                    Add(found, given, found["radius"] ?? radius, layers);
                else kit.Problems.Add(group.Problem($"there are no layers \"{name}\""));
        foreach (var shape in group.Children)
            try { layers.Add(Layer(shape, name => shape[name] is { } text ? Fill(text, given) : null, radius)); }
            catch (Exception problem) when (Element.IsSlip(problem)) { kit.Problems.Add(shape.Problem(problem.Message)); }
    }

    internal static string Fill(string text, IReadOnlyDictionary<string, string> given)
    {
        if (!text.Contains('{')) return text;
        foreach (var (name, value) in given) text = text.Replace("{" + name + "}", value);
        return text;
    }

    static Layer Layer(Element shape, Func<string, string?> get, string radius)
    {
        if (shape.Kind is not ("fill" or "edge" or "shadow" or "path"))
            throw new FormatException("is no shape; there are fill, edge, shadow and path");
        var inset = get("inset") is { } text ? Split(text) : [default, default, default, default];
        // A line or box inside another one keeps the corners parallel.
        var outer = Values.Length(get("radius") ?? radius);
        var own = get("radius") is null ? outer with { Units = outer.Units - inset.Min(side => side.Units) } : outer;
        var down = get("down") is { } depth ? Values.Number(depth) : 0;
        var size = get("for") is { } area ? Values.Numbers(area) : [0, 0];
        var at = get("at") is { } point ? Values.Numbers(point) : [0, 0];
        var centre = get("centre") is { } middle ? Values.Numbers(middle) : [0.5f, 0.5f];
        var path = shape.Kind == "path"
            ? SKPath.ParseSvgPathData(Repeat(get("d") ?? "")) ?? throw new FormatException("has no readable path in d") : null;
        if (path is not null && get("grid") is { } grid)
        {
            // Drawn on a grid of its own, as symbols are: its middle is the point from which the path is drawn.
            var centred = SKMatrix.CreateTranslation(-Values.Number(grid) / 2, -Values.Number(grid) / 2);
            path.Transform(in centred);
            (at, size) = ([0.5f, 0.5f], [Values.Number(grid), Values.Number(grid)]);
        }
        return new()
        {
            Inset = inset,
            Radius = own,
            Colours = Values.Colours(get("colour") ?? "white"),
            Way = Enum.Parse<Way>(get("way") ?? "Down", true),
            Centre = new(centre[0], centre[^1]),
            Far = get("far") is { } far ? Values.Number(far) : 0.5f,
            Line = get("width") is { } width ? Values.Length(width) : shape.Kind == "edge" ? new Length(1) : null,
            Blur = get("blur") is { } blur ? Values.Number(blur) : 0,
            Shift = new(0, down),
            Path = path,
            At = new(at[0], at[^1]),
            For = new(size[0], size[^1]),
            Stretch = get("stretch") == "true",
            Inside = get("inside") == "true",
            Oval = get("oval") == "true",
        };
    }

    static Length[] Split(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Values.Length).ToArray();
        return parts.Length switch
        {
            1 => [parts[0], parts[0], parts[0], parts[0]],
            2 => [parts[0], parts[1], parts[0], parts[1]],
            4 => parts,
            _ => throw new FormatException("inset takes one, two or four measures"),
        };
    }

    /// <summary>"M0 0 33*(q4 9 20 8) Z": what stands in brackets is repeated.</summary>
    static string Repeat(string path) => System.Text.RegularExpressions.Regex.Replace(path, @"(\d+)\*\(([^)]*)\)",
        found => string.Concat(Enumerable.Repeat(found.Groups[2].Value + " ", int.Parse(found.Groups[1].ValueSpan))));
}
