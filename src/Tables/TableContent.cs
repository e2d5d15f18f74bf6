namespace Velmora.Tables;

/// <summary>
/// Makes the shipped file and the server's bundle out of written content: for each table the map of row id, field and value
/// that the bundle has. Whatever a row class would not take fails, with every bad place named.
/// </summary>
public static class TableContent
{
    /// <summary>The shipped file.</summary>
    public static byte[] File(IEnumerable<(string Name, JsonValue Rows)> tables) =>
        TableFile.Write(Checked(tables).Select(table => (table.Name, Rows(table.Rows))));

    /// <summary>The server's bundle before it is compressed. <paramref name="pack"/> turns one table into MessagePack.</summary>
    public static byte[] Bundle(IEnumerable<(string Name, JsonValue Rows)> tables, Func<JsonValue, byte[]> pack) =>
        TableFile.Records(Checked(tables).Select(table => (table.Name, pack(table.Value))));

    static byte[] Rows(Keyed<TableBase> rows)
    {
        var to = new TableWriter();
        to.Variant(rows.Count);
        foreach (var row in rows.Values) row.Serialize(to);
        return to.Written.ToArray();
    }

    static List<(string Name, JsonValue Value, Keyed<TableBase> Rows)> Checked(IEnumerable<(string Name, JsonValue Rows)> tables)
    {
        var classes = RowClass.All.Where(rows => rows.Name is not null).ToDictionary(rows => rows.Name!);
        List<string> wrong = [];
        List<(string, JsonValue, Keyed<TableBase>)> done = [];
        foreach (var (name, written) in tables)
        {
            if (!classes.TryGetValue(name, out var rows)) { wrong.Add($"{name}: there is no such table"); continue; }
            try
            {
                // The row may have been written in another file of the same table.
                var file = written.Path.TrimStart('.');
                var value = Typed(written, rows.New().TableShape, problem => wrong.Add($"{name}: {problem[file.Length..].TrimStart('.')}"));
                if (rows.Convert(value, (id, problem) => wrong.Add($"{name}: row {id}: {problem}")) is { } made)
                    done.Add((name, value, made));
            }
            catch (Exception problem) when (problem is TableException or JsonException) { wrong.Add($"{name}: {problem.Message}"); }
        }
        return wrong.Count == 0 ? done : throw new TableException(string.Join('\n', wrong));
    }

    /// <summary>
    /// Written numbers know no kinds: those in columns of floats become floats, and true and false become 1 and 0.
    /// A field that no column reads is told: it is a slip of the pen.
    /// </summary>
    public static JsonValue Typed(JsonValue value, Shape shape, Action<string>? slip = null)
    {
        switch (shape.Kind)
        {
            case ShapeKind.Float when value.IsNumber: return JsonValue.Live(value.Float());
            case ShapeKind.Flag when value.Kind == JsonKind.Bool: return value.Bool() ? 1 : 0;
            case ShapeKind.List when value.Kind == JsonKind.List:
                return JsonValue.ListOf(value.Select(item => Typed(item, shape.Of!, slip)));
            case ShapeKind.Places when value.Kind == JsonKind.List:
                return JsonValue.ListOf(value.Select(
                    (item, place) => place < shape.Columns.Length ? Typed(item, shape.Columns[place].Shape, slip) : item.Copy()));
            case ShapeKind.Map or ShapeKind.Record when value.Kind == JsonKind.Map:
                var map = JsonValue.Map();
                foreach (var (key, item) in value.Pairs)
                {
                    var of = shape.Kind == ShapeKind.Map ? shape.Of : shape.Columns.FirstOrDefault(column => column.Reads(key))?.Shape;
                    if (of is null) slip?.Invoke($"{item.Path.TrimStart('.')} is no column");
                    map[key] = Typed(item, of ?? Shape.Any, slip);
                }
                return map;
            default: return value.Copy();
        }
    }
}
