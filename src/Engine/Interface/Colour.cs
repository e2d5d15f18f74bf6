using System.Collections.Concurrent;
using System.Globalization;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>A colour by shares from 0 to 1; the last one is how much it covers.</summary>
[Scripted]
public readonly record struct Colour(float R, float G, float B, float A = 1)
{
    public static readonly Colour White = new(1, 1, 1), Black = new(0, 0, 0), Clear = new(0, 0, 0, 0);

    // Names that texts may use; the kit of pages adds its own.
    static readonly ConcurrentDictionary<string, Colour> names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = White, ["black"] = Black, ["clear"] = Clear, ["red"] = new(1, 0, 0), ["green"] = new(0, 0.5f, 0),
        ["lime"] = new(0, 1, 0),
        ["blue"] = new(0, 0, 1), ["yellow"] = new(1, 1, 0), ["orange"] = new(1, 0.65f, 0), ["purple"] = new(0.5f, 0, 0.5f),
        ["grey"] = new(0.5f, 0.5f, 0.5f),
        ["cyan"] = new(0, 1, 1), ["magenta"] = new(1, 0, 1), ["brown"] = new(0.65f, 0.16f, 0.16f),
    };

    /// <summary>Gives a colour a name that <see cref="TryParse"/> knows from then on.</summary>
    public static void Name(string name, Colour colour) => names[name] = colour;

    /// <summary>How bright it looks.</summary>
    public float Tone => R * 0.3f + G * 0.59f + B * 0.11f;
    public Colour Fade(float share) => this with { A = A * share };
    public Colour Mix(Colour other, float share) =>
        new(R + (other.R - R) * share, G + (other.G - G) * share, B + (other.B - B) * share, A + (other.A - A) * share);

    /// <summary>Reads "#rrggbb", "#rrggbbaa" or a name, each with an optional cover such as "Ink 50%".</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Colour colour)
    {
        text = text.Trim();
        var cover = 1f;
        if (text.EndsWith("%") && text.LastIndexOf(' ') is > 0 and var gap)
        {
            if (!float.TryParse(text[(gap + 1)..^1], CultureInfo.InvariantCulture, out cover)) { colour = White; return false; }
            cover /= 100;
            text = text[..gap].TrimEnd();
        }
        // A kit may also name a colour like the digits that tables write, and show a tone that suits its grounds.
        var known = names.TryGetValue(text.ToString(), out colour) || text.StartsWith("#") && TryHex(text[1..], out colour);
        colour = known ? colour.Fade(cover) : White;
        return known;
    }

    static bool TryHex(ReadOnlySpan<char> digits, out Colour colour)
    {
        colour = White;
        if (digits.Length is not (6 or 8)
            || !uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value)) return false;
        if (digits.Length == 6) value = value << 8 | 0xff;
        colour = new((value >> 24) / 255f, (value >> 16 & 0xff) / 255f, (value >> 8 & 0xff) / 255f, (value & 0xff) / 255f);
        return true;
    }

    public static implicit operator SKColor(Colour colour) => new(Part(colour.R), Part(colour.G), Part(colour.B), Part(colour.A));
    static byte Part(float share) => (byte)(Math.Clamp(share, 0, 1) * 255 + 0.5f);
    public override string ToString() => $"#{Part(R):x2}{Part(G):x2}{Part(B):x2}{Part(A):x2}";
}
