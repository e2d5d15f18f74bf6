using SkiaSharp;

namespace Velmora.Art;

/// <summary>The symbols as pages show them, each in its own two colours.</summary>
public sealed class Signs(Symbols symbols, Recipe colours)
{
    readonly Dictionary<string, (SKColor Main, SKColor Trim)> own = colours.Each("sign")
        .ToDictionary(line => line.Word("sign", ""),
            line => (SKColor.Parse(line.Word("sign", "", 1)), SKColor.Parse(line.Word("sign", "", 2))));

    public IEnumerable<string> Names => symbols.Names;

    /// <summary>A finished picture, ready for a package.</summary>
    public byte[] Png(string name, int size)
    {
        var (main, trim) = own.GetValueOrDefault(name, (Palette.Brass, Palette.Coral));
        return Brush.Png(size, size, canvas => symbols.Draw(canvas, name, size / 2f, size / 2f, size * .94f, main, trim));
    }
}
