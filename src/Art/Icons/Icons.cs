using SkiaSharp;

namespace Velmora.Art;

/// <summary>What one icon shows.</summary>
public sealed record IconLook(string Symbol, SKColor Main, SKColor Trim, string? Mark);

/// <summary>Puts icons together from symbols and colours. The type and the id alone decide, so nobody draws them one by one.</summary>
public sealed class Icons
{
    readonly Dictionary<string, string[]> types;
    readonly Dictionary<string, (SKColor? Main, SKColor? Trim)> own;
    readonly (SKColor Main, SKColor Trim)[] pairs, bright;
    readonly string[] marks;

    public Icons(Symbols symbols, Recipe look)
    {
        Symbols = symbols;
        types = look.Each("type").ToDictionary(line => line.Word("type", ""), line => Names(line, "type", 1));
        marks = Names(look, "marks", 0);
        own = look.Each("own").ToDictionary(line => line.Word("own", ""), line => (Colour(line, "own", 1), Colour(line, "own", 2)));
        pairs = Pairs("pair");
        bright = Pairs("bright");

        (SKColor, SKColor)[] Pairs(string name) =>
            [.. look.Each(name).Select(line => (Colour(line, name, 0) ?? SKColors.White, Colour(line, name, 1) ?? SKColors.White))];
        string[] Names(Recipe line, string name, int from)
        {
            var names = line.Lines.Last(found => found.Name == name).Values[from..];
            for (var i = 0; i < names.Length; i++)
                if (!symbols.Names.Contains(names[i])) throw line.Wrong(name, i + from, "the name of a symbol");
            return names;
        }
    }

    public Symbols Symbols { get; }

    static SKColor? Colour(Recipe line, string name, int position)
    {
        if (line.Word(name, "", position).Length == 0) return null;
        var colour = line.Colour(name, 0, position).Colour * 255;
        return new((byte)(colour.X + .5f), (byte)(colour.Y + .5f), (byte)(colour.Z + .5f));
    }

    /// <summary>
    /// Counts through symbols, colours, marks and trims like the digits of a number. Two ids of one type never look
    /// alike until all combinations are used, and neighbours differ most.
    /// </summary>
    public IconLook For(string type, int id)
    {
        var symbols = types.TryGetValue(type, out var found) ? found : throw new KeyNotFoundException($"there is no icon type '{type}'");
        var pairs = type == "skill" ? bright : this.pairs;
        var rest = Math.Abs((long)id);
        int Digit(int size) { var digit = (int)(rest % size); rest /= size; return digit; }
        int symbol = Digit(symbols.Length), colour = Digit(pairs.Length), mark = Digit(marks.Length + 1), trim = Digit(pairs.Length);
        var pair = (colour * 5 + symbol * 3) % pairs.Length;
        SKColor main = pairs[pair].Main, second = pairs[(pair + trim) % pairs.Length].Trim;
        if (type != "skill" && own.TryGetValue(symbols[symbol], out var natural))
        {
            main = natural.Main?.Mix(main, .3f) ?? main;
            second = natural.Trim?.Mix(second, .25f) ?? second;
        }
        return new(symbols[symbol], main, second, mark == 0 ? null : marks[mark - 1]);
    }

    /// <summary>Fills the box with the symbol; its place in a cell is up to the pages.</summary>
    public void Draw(SKCanvas canvas, SKRect box, IconLook look)
    {
        Symbols.Draw(canvas, look.Symbol, box.MidX, box.MidY, box.Width * .92f, look.Main, look.Trim);
        if (look.Mark is { } mark)
            Symbols.Draw(canvas, mark, box.Left + box.Width * .2f, box.Top + box.Height * .2f, box.Width * .3f,
                Palette.Cream, Palette.Brass, 12);
    }

    /// <summary>The ground of an item cell: the quality's colour, light in the middle, with one of four quiet patterns.</summary>
    public static void Ground(SKCanvas canvas, SKRect box, float radius, int quality, int pattern)
    {
        var (light, plain, dark) = Palette.Quality(quality);
        using var clip = Brush.Round(box, radius);
        canvas.Within(clip, () =>
        {
            float size = box.Width;
            canvas.Fill(box, 0, Brush.Glow(box.MidX, box.Top + box.Height * .42f, size * .78f, plain.Lighter(.12f),
                plain.Darker(.2f), dark.Darker(.25f)));
            SKPaint Soft() => Brush.Flat(light.Clear(.17f));
            SKPaint Line() => Brush.Pen(light.Clear(.2f), size * .045f);
            switch (pattern)
            {
                case 0:
                    for (var i = 0; i < 10; i++) canvas.At(box.MidX, box.MidY, 1,
                        () => canvas.Fill($"M0 0 L{-size * .13f} {-size} L{size * .13f} {-size} Z", Soft()), i * 36);
                    break;
                case 1:
                    for (var i = 1; i < 4; i++) canvas.Dot(box.MidX, box.Bottom, size * .3f * i, Line());
                    break;
                case 2:
                    for (var i = -3; i < 5; i += 2)
                        canvas.Fill($"M{box.Left + i * size * .25f} {box.Bottom} l{size * .8f} {-box.Height} h{size * .2f} l{-size * .8f} {box.Height} Z", Soft());
                    break;
                default:
                    var wave = size / 4;
                    for (var i = 0; i < 3; i++)
                        canvas.Fill($"M{box.Left} {box.Top + box.Height * (.62f + i * .16f)} q{wave / 2} {-wave / 2} {wave} 0 t{wave} 0 t{wave} 0 t{wave} 0", Line());
                    break;
            }
        });
    }
}
