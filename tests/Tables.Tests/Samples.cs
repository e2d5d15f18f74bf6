using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>Makes bundle values that fit a shape, with the extremes of every kind.</summary>
sealed class Samples(int first)
{
    int made;
    // Texts that are read further.
    static readonly Dictionary<string, JsonValue> special = new() { ["Params"] = """{"a":5,"b":"x","c":true}""" };

    /// <param name="first">Where maps begin that must have no gap.</param>
    public static JsonValue Row(Shape shape, int first = 1) => new Samples(first).Of(shape);

    JsonValue Of(Shape shape)
    {
        made++;
        return shape.Kind switch
        {
            ShapeKind.Int => made % 2 == 0 ? int.MinValue + made : int.MaxValue - made,
            ShapeKind.Float => made % 2 == 0 ? float.MinValue : 1.5,
            ShapeKind.Flag => 1,
            ShapeKind.Text => (made % 4) switch { 0 => null, 1 => "", 2 => new string('海', 70), _ => "a\0\"\\ 🏴" },
            ShapeKind.AnyText => made % 2 == 0 ? 5 : "five",
            ShapeKind.Vector => JsonValue.List(1.5, -2, 3),
            ShapeKind.List => JsonValue.List(Of(shape.Of!), Of(shape.Of!), Of(shape.Of!)),
            // Not in the order of the numbers: rows and entries keep the order of the bundle.
            ShapeKind.Map => new JsonValue { [$"{first + 1}"] = Of(shape.Of!), [$"{first}"] = Of(shape.Of!) },
            ShapeKind.Places => JsonValue.ListOf(shape.Columns.Select(column => Of(column.Shape))),
            ShapeKind.Record => Record(shape),
            _ => JsonValue.List(),
        };
    }

    JsonValue Record(Shape shape)
    {
        var record = JsonValue.Map();
        // A column that is only a number has to fit the row's id.
        foreach (var column in shape.Columns.Where(column => column.Key != "#"))
            record[column.Key.Replace('#', '0')] = special.GetValueOrDefault(column.Key)?.Copy() ?? Of(column.Shape);
        return record;
    }

    /// <summary>A value that no column of this kind takes.</summary>
    public static JsonValue? Wrong(Shape shape) => shape.Kind switch
    {
        ShapeKind.Int or ShapeKind.Flag => 1.5,
        ShapeKind.Text or ShapeKind.Float => 5,
        ShapeKind.AnyText => JsonValue.Null,
        ShapeKind.Any or ShapeKind.Vector => null,
        _ => "text",
    };

    /// <summary>
    /// Values of this shape with one thing missing or of a wrong kind, for every
    /// place that there is, and whether the row is kept and the log told.
    /// </summary>
    public static IEnumerable<(JsonValue Value, bool Kept, bool Told)> Damaged(Shape shape, int first = 1)
    {
        switch (shape.Kind)
        {
            case ShapeKind.Record or ShapeKind.Places:
                for (var i = 0; i < shape.Columns.Length; i++)
                {
                    var (column, key) = (shape.Columns[i], shape.Columns[i].Key.Replace('#', '0'));
                    JsonValue With(JsonValue? part)
                    {
                        var record = Row(shape, first);
                        if (shape.Kind == ShapeKind.Places)
                            return part is null ? JsonValue.ListOf(record.Take(i))
                                : JsonValue.ListOf(record.Select((value, place) => place == i ? part : value.Copy()));
                        if (part is null) record.Remove(key);
                        else record[key] = part;
                        return record;
                    }
                    yield return (With(null), column.Optional, !column.Optional);
                    if (Wrong(column.Shape) is { } wrong) yield return (With(wrong), column.Lenient, true);
                    if (column.Lenient) continue;
                    foreach (var (value, kept, told) in Damaged(column.Shape)) yield return (With(value), kept, told);
                }
                break;
            case ShapeKind.List or ShapeKind.Map:
                // Items only look at lists of three.
                JsonValue Several(JsonValue one) => shape.Kind == ShapeKind.Map ? new() { [$"{first}"] = one }
                    : shape.Of == Shape.Int ? JsonValue.List(one, one.Copy(), one.Copy()) : JsonValue.List(one);
                if (Wrong(shape.Of!) is { } other) yield return (Several(other), false, true);
                foreach (var (value, kept, told) in Damaged(shape.Of!)) yield return (Several(value), kept, told);
                break;
        }
    }
}
