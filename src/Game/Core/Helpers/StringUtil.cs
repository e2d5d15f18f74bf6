using System.Globalization;
using System.Numerics;

namespace Velmora.Game;

/// <summary>Numbers and vectors in the texts of tables. What cannot be read is 0.</summary>
public static partial class StringUtil
{
    public static string[]? split(string? text, char separator) => string.IsNullOrEmpty(text) ? null : text.Split(separator);
    public static int[]? split2Int(string? text, char separator) =>
        split(text, separator) is { } parts ? Array.ConvertAll(parts, Int) : null;
    public static float[]? split2Float(string? text, char separator) =>
        split(text, separator) is { } parts ? Array.ConvertAll(parts, Float) : null;

    public static Vector3 convertVector3(string? text) => split2Float(text, ',') is [var x, var y, var z] ? new(x, y, z) : default;

    /// <summary>Four numbers with dots between them, as opposed to a host's name.</summary>
    public static bool isIpString(string? text) =>
        text?.Split('.') is { Length: 4 } parts && parts.All(part => int.TryParse(part, CultureInfo.InvariantCulture, out _));

    static int Int(string part) => int.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;
    static float Float(string part) => float.TryParse(part, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0;
    static float Float(JsonValue value) => value.IsNumber ? value.Float() : value.Kind == JsonKind.Text ? Float(value.Text()) : 0;
}
