using System.Globalization;
using System.Numerics;

namespace Velmora.Engine;

/// <summary>Turns the texts of attributes into values.</summary>
static class Values
{
    public static float Number(string text) => float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);
    public static float[] Numbers(string text) => [.. text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).Select(Number)];

    /// <summary>"12", "30%", "2+5%", or "30% 14" where the share may give at most 14.</summary>
    public static Length Length(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var most = parts.Length > 1 ? Number(parts[1]) : float.MaxValue;
        if (!parts[0].EndsWith('%')) return new(Number(parts[0]), 0, most);
        var plus = parts[0].LastIndexOf('+');
        return new(plus > 0 ? Number(parts[0][..plus]) : 0, Number(parts[0][(plus + 1)..^1]) / 100, most);
    }

    public static Colour[] Colours(string text) => [.. text.Split(',').Select(Colour)];
    public static Colour Colour(string text) => Engine.Colour.TryParse(text, out var colour) ? colour
        : throw new FormatException($"\"{text.Trim()}\" is no colour");

    /// <summary>A value for a property of this type. Throws a <see cref="FormatException"/> that tells what is wrong.</summary>
    public static object? Read(Type type, string text)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string)) return text.Replace("\\n", "\n");
        if (type == typeof(Colour)) return Colour(text);
        if (type == typeof(Sprite)) return Sprites.Find(text)
            ?? (text.Contains(':') ? new PromisedSprite(text) : throw new FormatException($"there is no sprite \"{text}\""));
        if (type == typeof(List<Sprite>))
            return text.Split(',', StringSplitOptions.TrimEntries).Select(name => (Sprite)Read(typeof(Sprite), name)!).ToList();
        if (type == typeof(Controller))
            return Kit.Current.Controllers.GetValueOrDefault(text) ?? throw new FormatException($"the kit has no controller \"{text}\"");
        try
        {
            if (type == typeof(bool))
                return text switch { "true" or "yes" or "1" => true, "false" or "no" or "0" => false, _ => throw new FormatException() };
            if (type == typeof(float)) return Number(text);
            if (type == typeof(int)) return int.Parse(text, CultureInfo.InvariantCulture);
            if (type == typeof(double)) return (double)Number(text);
            if (type.IsEnum && Enum.TryParse(type, text, true, out var value)) return value;
            if (type == typeof(Vector2))
                return Numbers(text) is [var x, .. var rest] ? new Vector2(x, rest is [var y, ..] ? y : x) : default;
            if (type == typeof(Vector3) && Numbers(text) is [var a, var b, var c]) return new Vector3(a, b, c);
            if (type == typeof(Vector4) && Numbers(text) is [var d, var e, var f, var g]) return new Vector4(d, e, f, g);
            if (type == typeof(Sides)) return Sides.Read(text);
            if (type == typeof(string[])) return text.Split(',', StringSplitOptions.TrimEntries);
            // Types of the game read themselves.
            if (type.GetMethod("Parse", [typeof(string)]) is { IsStatic: true } parse)
                return parse.CreateDelegate<Func<string, object>>()(text);
        }
        catch (Exception problem) when (Element.IsSlip(problem)) { }
        var wanted = type.IsEnum ? string.Join(", ", Enum.GetNames(type)) : type == typeof(bool) ? "true or false" : type.Name;
        throw new FormatException($"\"{text}\" is no {wanted}");
    }
}

/// <summary>Widths at the four sides of a box.</summary>
public readonly record struct Sides(float Left, float Top, float Right, float Bottom)
{
    /// <summary>One number for all sides, two for the horizontal and vertical ones, or all four from the left one clockwise.</summary>
    public static Sides Read(string text) => Values.Numbers(text) switch
    {
        [var all] => new(all, all, all, all),
        [var x, var y] => new(x, y, x, y),
        [var left, var top, var right, var bottom] => new(left, top, right, bottom),
        _ => throw new FormatException($"\"{text}\" has neither one, two nor four numbers"),
    };
}
