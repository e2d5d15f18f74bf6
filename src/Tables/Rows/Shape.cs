namespace Velmora.Tables;

public enum ShapeKind { Any, Int, Float, Text, AnyText, Flag, Vector, List, Map, Record, Places }

/// <summary>What a value of the bundle must look like: known from the columns, used to write and to check content.</summary>
/// <param name="Of">The elements of a list, or the entries of a map of numbers.</param>
/// <param name="Columns">The parts of a record, by name or by place.</param>
public sealed record Shape(ShapeKind Kind, Shape? Of = null, params Part[] Columns)
{
    public static readonly Shape Any = new(ShapeKind.Any), Int = new(ShapeKind.Int), Float = new(ShapeKind.Float),
        Text = new(ShapeKind.Text), AnyText = new(ShapeKind.AnyText), Flag = new(ShapeKind.Flag), Vector = new(ShapeKind.Vector);

    public static Shape List(Shape of) => new(ShapeKind.List, of);
    public static Shape Map(Shape of) => new(ShapeKind.Map, of);
    public static Shape One<T>() where T : TableRecord, new() => new T().Shape;

    /// <summary>The kind of value that a row must have for its table to be readable at all; none when it may be any.</summary>
    public JsonKind? Container => Kind switch
    {
        ShapeKind.Record or ShapeKind.Map => JsonKind.Map,
        ShapeKind.List or ShapeKind.Places => JsonKind.List,
        _ => null,
    };
}

/// <summary>A column as the bundle has it.</summary>
/// <param name="Key">Its name; with "#" at the end it stands for the name and any number.</param>
/// <param name="Lenient">A value that does not fit gives an empty list and a line in the log.</param>
public sealed record Part(string Key, Shape Shape, bool Optional = false, bool Lenient = false)
{
    public bool Reads(string name) =>
        Key == name || Key[^1] == '#' && name.StartsWith(Key[..^1]) && name[(Key.Length - 1)..].All(char.IsAsciiDigit);
}
