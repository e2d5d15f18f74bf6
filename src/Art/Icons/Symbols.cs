using SkiaSharp;

namespace Velmora.Art;

/// <summary>
/// Vector symbols in layers on a grid of 64; two colours turn one into a picture. Their file has a line for each layer: symbol, role,
/// path. Roles: a main colour, b trim, w light, k dark, s shade and h light over the layers below, n thin dark line.
/// </summary>
public sealed class Symbols
{
    sealed record Layer(char Role, SKPath Path);
    readonly Dictionary<string, List<Layer>> all = [];

    public IEnumerable<string> Names => all.Keys;

    /// <param name="source">Names the file in messages.</param>
    public static Symbols Read(string text, string source = "symbols")
    {
        var symbols = new Symbols();
        var number = 0;
        foreach (var line in text.Split('\n', StringSplitOptions.TrimEntries))
        {
            number++;
            if (line.Length == 0 || line[0] == '#') continue;
            var parts = line.Split(' ', 3, StringSplitOptions.RemoveEmptyEntries);
            if (parts.Length < 3 || parts[1].Length != 1 || !"abwkshn".Contains(parts[1][0]))
                throw new FormatException($"{source}, line {number}: a layer is a symbol, a role (one of a b w k s h n) and a path");
            if (SKPath.ParseSvgPathData(parts[2]) is not { } path)
                throw new FormatException($"{source}, line {number}: the path of {parts[0]} cannot be read");
            // Found out now: otherwise whoever draws it first decides how its edges look everywhere.
            _ = path.IsConvex;
            if (!symbols.all.TryGetValue(parts[0], out var layers)) symbols.all[parts[0]] = layers = [];
            layers.Add(new(parts[1][0], path));
        }
        return symbols;
    }

    List<Layer> Find(string name) =>
        all.TryGetValue(name, out var layers) ? layers : throw new KeyNotFoundException($"there is no symbol '{name}'");

    /// <summary>Draws a symbol around (x, y): a dark rim around the whole, shaded fills, soft light and shade.</summary>
    public void Draw(SKCanvas canvas, string name, float x, float y, float size, SKColor main, SKColor trim, float rim = 5.5f) =>
        canvas.At(x - size / 2, y - size / 2, size / 64, () =>
    {
        var layers = Find(name);
        var box = Brush.Box(0, 0, 64, 64);
        if (rim > 0)
            foreach (var layer in layers.Where(layer => "abwkn".Contains(layer.Role)))
                canvas.Fill(layer.Path, Brush.Pen(Palette.Ink, layer.Role == 'n' ? rim + 5 : rim));
        foreach (var layer in layers)
        {
            canvas.Fill(layer.Path, layer.Role switch
            {
                'a' => Brush.Down(box, main.Lighter(.28f), main, main.Darker(.22f)),
                'b' => Brush.Down(box, trim.Lighter(.22f), trim, trim.Darker(.25f)),
                'w' => Brush.Down(box, new(255, 255, 250), new(222, 232, 232)),
                'k' => Brush.Flat(Palette.Ink.Mix(trim, .12f)),
                's' => Brush.Flat(new SKColor(20, 16, 60, 62)),
                'h' => Brush.Flat(new SKColor(255, 255, 255, 88)),
                // The shackle of a lock is a line, but as thick as a thing.
                _ when name == "lock" => Brush.Pen(main.Darker(.3f), 7),
                _ => Brush.Pen(Palette.Ink.Mix(trim, .25f), 4),
            });
            if ("abw".Contains(layer.Role)) canvas.Fill(layer.Path, Brush.Pen(Palette.Ink.Clear(.55f), 1.4f));
        }
    });

    /// <summary>One flat colour, for marks and signs on buttons.</summary>
    public void Flat(SKCanvas canvas, string name, float x, float y, float size, SKColor colour) =>
        canvas.At(x - size / 2, y - size / 2, size / 64, () =>
    {
        foreach (var layer in Find(name).Where(layer => "ab".Contains(layer.Role))) canvas.Fill(layer.Path, Brush.Flat(colour));
    });
}
