using Velmora.Tables;

namespace Velmora.ContentBuilder;

/// <summary>
/// Marks a static method that works tables out: <c>static IEnumerable&lt;(string Table, JsonValue Rows)&gt; Name(Content content)</c>.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class TableMakerAttribute : RegisterAttribute;

/// <summary>
/// The shipped design tables as the content gives them. A table may be spread over several files, item.json and item.gems.json,
/// and may be worked out in part by the builder. A row "*" in a file says what the others there do not.
/// </summary>
public static class TableSource
{
    public static IReadOnlyList<string> Files(Content content) => content.Files("tables", "*.json", deep: false);
    /// <summary>Everything that the tables depend on.</summary>
    public static IReadOnlyList<string> Inputs(Content content) =>
        [.. content.Files("tables"), .. content.Files("charts"), .. content.Files("figures")];

    public static IReadOnlyDictionary<string, JsonValue> All(Content content) => content.Once("tables", () =>
    {
        var tables = new Dictionary<string, JsonValue>();
        foreach (var file in Files(content))
            Add(Content.Name(file).Split('.')[0], Written(content.Json(file)), file);
        foreach (var maker in Registry.Of<TableMakerAttribute>())
            foreach (var (table, rows) in ((Func<Content, IEnumerable<(string, JsonValue)>>)maker.Method!)(content))
                Add(table, rows, maker.Type.Name);
        if (tables.TryGetValue("item", out var items)) Chapters.Lead(content, items);
        if (items is not null && tables.TryGetValue("shop_item", out var goods)) Ways.Lead(content, items, goods);
        ToldNumbers.Fill(content, tables);
        return tables;

        void Add(string table, JsonValue rows, string from)
        {
            if (!tables.TryGetValue(table, out var known)) { tables[table] = rows; return; }
            foreach (var (id, row) in rows.Pairs)
                if (!known.TryAdd(id, row)) throw new FormatException($"{from}: {table} has a row {id} already");
        }
    });

    /// <summary>The shipped file.</summary>
    public static byte[] File(Content content) => TableContent.File(All(content).Select(table => (table.Key, table.Value)));

    /// <summary>The rows of one table; none when there is no such table.</summary>
    public static IEnumerable<(int Id, JsonValue Row)> Rows(Content content, string table) => All(content).TryGetValue(table, out var rows)
        ? rows.Pairs.Where(row => row.Value.Kind == JsonKind.Map && int.TryParse(row.Key, out _))
            .Select(row => (int.Parse(row.Key), row.Value)) : [];

    static JsonValue Written(JsonValue rows)
    {
        if (!rows.Has("*")) return rows;
        var usual = rows["*"];
        rows.Remove("*");
        foreach (var (_, row) in rows.Pairs)
            foreach (var (column, value) in usual.Pairs) row.TryAdd(column, value.Copy());
        return rows;
    }
}
