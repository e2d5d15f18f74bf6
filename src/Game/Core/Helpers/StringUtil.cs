using System.Globalization;
using System.Numerics;

namespace Velmora.Game;

/// <summary>Numbers and vectors in the texts of tables. What cannot be read is 0.</summary>
public static class StringUtil
{
    public static string[]? split(string? text, char separator) => string.IsNullOrEmpty(text) ? null : text.Split(separator);
    public static int[]? split2Int(string? text, char separator) =>
        split(text, separator) is { } parts ? Array.ConvertAll(parts, Int) : null;
    public static float[]? split2Float(string? text, char separator) =>
        split(text, separator) is { } parts ? Array.ConvertAll(parts, Float) : null;
    public static List<int>? convert2IntList(string? text, char separator) =>
        split2Int(text, separator) is { } numbers ? [.. numbers] : null;

    public static Vector3 convertVector3(string? text) => split2Float(text, ',') is [var x, var y, var z] ? new(x, y, z) : default;
    public static Vector2 convertVector2(string? text) => split2Float(text, ',') is [var x, var y] ? new(x, y) : default;
    public static Vector3 GetVector3Field(JsonValue map, string key) =>
        map[key] is { Count: >= 3, Kind: JsonKind.List } list ? new(Float(list[0]), Float(list[1]), Float(list[2])) : default;
    public static Vector2 GetVector2Field(JsonValue map, string key) =>
        map[key] is { Count: >= 2, Kind: JsonKind.List } list ? new(Float(list[0]), Float(list[1])) : default;

    /// <summary>Four numbers with dots between them, as opposed to a host's name.</summary>
    public static bool isIpString(string? text) =>
        text?.Split('.') is { Length: 4 } parts && parts.All(part => int.TryParse(part, CultureInfo.InvariantCulture, out _));

    static int Int(string part) => int.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;
    static float Float(string part) => float.TryParse(part, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0;
    static float Float(JsonValue value) => value.IsNumber ? value.Float() : value.Kind == JsonKind.Text ? Float(value.Text()) : 0;
}
