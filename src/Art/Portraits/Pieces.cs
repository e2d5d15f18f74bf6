using System.Globalization;
using SkiaSharp;

namespace Velmora.Art;

/// <summary>The drawn pieces of portraits: hair, hats, beards, clothes, heads of sea people. Their file explains the format.</summary>
public sealed class Pieces
{
    enum How { Shape, Fill, Pen, Sheen, Puffs, Symbol }
    sealed record Layer(How How, float Width, bool Both, bool Inside, string Symbol, string Colour, SKPath? Path, float[] Numbers);

    readonly Dictionary<string, List<Layer>> all = [];
    readonly Symbols symbols;

    Pieces(Symbols symbols) => this.symbols = symbols;

    /// <param name="source">Names the file in messages.</param>
    public static Pieces Read(string text, Symbols symbols, string source = "pieces")
    {
        var pieces = new Pieces(symbols);
        var number = 0;
        foreach (var line in text.Split('\n', StringSplitOptions.TrimEntries))
        {
            number++;
            if (line.Length == 0 || line[0] == '#') continue;
            var parts = line.Split(' ', 4, StringSplitOptions.RemoveEmptyEntries);
            try
            {
                if (parts.Length < 4) throw new FormatException("a layer is a piece, how, a colour and a path");
                if (!pieces.all.TryGetValue(parts[0], out var layers)) pieces.all[parts[0]] = layers = [];
                layers.Add(pieces.Read(parts[1], parts[2], parts[3]));
            }
            catch (FormatException problem) { throw new FormatException($"{source}, line {number}: {problem.Message}"); }
        }
        return pieces;
    }

    Layer Read(string how, string colour, string path)
    {
        bool both = how.StartsWith("both-"), inside = how.StartsWith("in-");
        var word = how[(both ? 5 : inside ? 3 : 0)..];
        if (word[0] == '*')
        {
            if (!symbols.Names.Contains(word[1..])) throw new FormatException($"there is no symbol '{word[1..]}'");
            return new(How.Symbol, 0, both, inside, word[1..], colour, null, Numbers(path));
        }
        var name = word.TrimEnd("0123456789.".ToCharArray());
        if (!Enum.TryParse<How>(name, ignoreCase: true, out var kind)) throw new FormatException($"'{how}' is no way to draw");
        var width = name.Length < word.Length ? float.Parse(word[name.Length..], CultureInfo.InvariantCulture) : 3;
        return kind == How.Puffs ? new(kind, width, both, inside, "", colour, null, Numbers(path))
            : new(kind, width, both, inside, "", colour, path == "body" ? null : Brush.Path(path), []);
    }

    static float[] Numbers(string text) => [.. text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)
        .Select(number => float.Parse(number, CultureInfo.InvariantCulture))];

    /// <summary>Draws a piece, if there is one of this name.</summary>
    /// <param name="colours">The colour of a line of the recipe, by name and place.</param>
    public void Draw(SKCanvas canvas, string piece, Func<string, SKColor> colours, SKPath body)
    {
        if (!all.TryGetValue(piece, out var layers)) return;
        SKPath? last = null;
        foreach (var layer in layers)
        {
            var path = layer.Path ?? body;
            var colour = Colour(layer.Colour, colours);
            if (layer.Inside && last is not null) canvas.Within(last, () => Draw(canvas, layer, path, colour));
            else Draw(canvas, layer, path, colour);
            if (layer.Both) using (var mirrored = path.Mirror(100)) Draw(canvas, layer, mirrored, colour);
            if (layer.How is How.Shape or How.Sheen) last = path;
        }
    }

    void Draw(SKCanvas canvas, Layer layer, SKPath path, SKColor colour)
    {
        switch (layer.How)
        {
            case How.Shape: Shape(canvas, path, colour, layer.Width); break;
            case How.Fill: canvas.Fill(path, Brush.Flat(colour)); break;
            case How.Pen: canvas.Fill(path, Brush.Pen(colour, layer.Width)); break;
            case How.Sheen: Sheen(canvas, path, colour); break;
            case How.Puffs: Puffs(canvas, colour, layer.Numbers); break;
            case How.Symbol: symbols.Draw(canvas, layer.Symbol, layer.Numbers[0], layer.Numbers[1], layer.Numbers[2], colour,
                colour.Darker(.2f), 8); break;
        }
    }

    // "hat2-30/50": a colour of the recipe, then changes in per cent.
    static SKColor Colour(string text, Func<string, SKColor> colours)
    {
        var end = text.IndexOfAny(['+', '-', '~', '/']);
        var name = end < 0 ? text : text[..end];
        var colour = name.Length == 6 && uint.TryParse(name, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out _)
            ? SKColor.Parse(name) : colours(name);
        while (end >= 0)
        {
            var next = text.IndexOfAny(['+', '-', '~', '/'], end + 1);
            var amount = text[end] == '~' ? 0
                : float.Parse(text[(end + 1)..(next < 0 ? text.Length : next)], CultureInfo.InvariantCulture) / 100;
            colour = text[end] switch
            {
                '+' => colour.Lighter(amount),
                '-' => colour.Darker(amount),
                '~' => Line(colour),
                _ => colour.Clear(amount),
            };
            end = next;
        }
        return colour;
    }

    /// <summary>Lines are a dark tone of the colour they hold.</summary>
    public static SKColor Line(SKColor colour) => colour.Darker(.5f).Mix(new SKColor(34, 16, 38), .62f);

    /// <summary>A body of one colour: soft light from the upper left, a line around it.</summary>
    public static void Shape(SKCanvas canvas, SKPath path, SKColor colour, float line = 3)
    {
        var box = path.Bounds;
        canvas.Fill(path, new SKPaint
        {
            IsAntialias = true,
            Shader = SKShader.CreateLinearGradient(
                new(box.Left, box.Top), new(box.Right, box.Bottom), [colour.Lighter(.14f), colour, colour.Darker(.16f)], [0, .5f, 1],
                SKShaderTileMode.Clamp),
        });
        if (line > 0) canvas.Fill(path, Brush.Pen(Line(colour), line));
    }

    // Hair has a bright band of light and a few strands.
    static void Sheen(SKCanvas canvas, SKPath path, SKColor colour)
    {
        Shape(canvas, path, colour);
        canvas.Within(path, () =>
        {
            canvas.Fill("M44 78 C58 50 84 44 108 46 C130 48 146 58 154 76 C142 62 126 56 106 55 C84 54 62 62 44 78 Z",
                Brush.Flat(colour.Lighter(.45f).Clear(.6f)));
            canvas.Fill("M84 66 C92 74 106 80 126 82 M60 92 C62 84 70 78 74 74", Brush.Pen(colour.Darker(.35f).Clear(.5f), 2.2f));
        });
        canvas.Fill(path, Brush.Pen(Line(colour), 3));
    }

    static void Puffs(SKCanvas canvas, SKColor colour, float[] puffs)
    {
        for (var i = 0; i < puffs.Length; i += 3) canvas.Dot(puffs[i], puffs[i + 1], puffs[i + 2] + 2, Brush.Flat(Line(colour)));
        for (var i = 0; i < puffs.Length; i += 3) canvas.Dot(puffs[i], puffs[i + 1], puffs[i + 2], Brush.Flat(colour));
        for (var i = 0; i < puffs.Length; i += 3)
        {
            var (x, y, r) = (puffs[i], puffs[i + 1], puffs[i + 2]);
            canvas.Fill($"M{x - r * .5f} {y - r * .1f} A{r * .55f} {r * .55f} 0 0 1 {x + r * .1f} {y - r * .55f}",
                Brush.Pen(colour.Lighter(.35f).Clear(.8f), r * .16f));
        }
    }
}
