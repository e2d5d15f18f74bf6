/*
 * Collects the registered row classes once and turns table data into rows keyed by id, out of the
 * file's bytes in Parse or the bundle's value in Convert. Both give a new row a provisional id,
 * let it fill itself and store it under the id it then has. For Convert, Entries flattens the
 * bundle's layouts into one sequence, and BadRow decides how much a failure costs.
 */
using System.Globalization;

namespace Velmora.Tables;

/// <summary>A class of rows with the roads on which its whole table comes in.</summary>
public sealed class RowClass
{
    static readonly Dictionary<Type, RowClass> all = Registry.Of<TableAttribute>().ToDictionary(entry => entry.Type,
        entry => new RowClass(entry));

    readonly TableAttribute table;
    readonly Func<object> create;

    RowClass(Registration entry)
    {
        table = (TableAttribute)entry.Attribute;
        // Runs while the static dictionary is built, so one class without such a constructor makes
        // every use of RowClass fail.
        create = entry.Create ?? throw new InvalidOperationException($"{entry.Type.Name} needs a constructor without arguments");
        Type = entry.Type;
    }

    public static IReadOnlyCollection<RowClass> All => all.Values;
    public static RowClass Of(Type type) => all[type];

    public Type Type { get; }
    public string? Name => table.Name;
    public string Complaint =>
        table.Complaint ?? (BadRow == BadRow.EndsTable ? $"{Type.Name} Converter Failed. {{1}}" : $"解析 {Type.Name} 表格失败：{{0}}, {{1}}");
    public bool WithoutId => table.WithoutId;
    public BadRow BadRow => table.BadRow;
    public TableBase New() => (TableBase)create();

    /// <summary>A table out of its file form.</summary>
    public Keyed<TableBase> Parse(TableReader stream)
    {
        var count = stream.Count();
        // The least row is an id of four bytes.
        var rows = new Keyed<TableBase>(Math.Min(count, stream.Left / 4));
        for (; count > 0; count--)
        {
            var row = New();
            // Where the file has ids, this one is replaced.
            row.id = rows.Count;
            row.Deserialize(stream);
            if (!rows.TryAdd(row.id, row)) throw new TableException($"row {row.id} stands there twice");
        }
        return rows;
    }

    /// <summary>A table out of its bundle form. Bad rows are left out and told to <paramref name="bad"/>, else to the log.</summary>
    public Keyed<TableBase>? Convert(JsonValue data, Action<int, string>? bad = null)
    {
        if (data.IsNone) return null;
        var blank = New();
        var container = blank.Shape.Container;
        var rows = new Keyed<TableBase>(Math.Max(0, data.Count));
        // A wrong outer container of a listed or grouped table throws here, before the try,
        // whatever BadRow says. Keys become ids only as the loop advances, outside the inner try,
        // so LeftOut does not cover a bad key.
        var entries = Entries(data, blank);
        var id = 0;
        try
        {
            foreach (var (group, key, value) in entries)
            {
                // A grouped row that is left out uses up no number: if the second of three is bad,
                // the third starts with 1, not 2.
                id = table.Grouped ? rows.Count : key;
                // Thrown outside the inner try, so even under LeftOut a value of the wrong kind
                // costs the table. A null goes on to Parse and is handled there as a single row.
                if (!table.SoftRows && container is { } kind && !value.IsNone && value.Kind != kind)
                    throw Bundle.Wrong(value, kind == JsonKind.Map ? "a map" : "a list");
                try
                {
                    var row = New();
                    row.id = id;
                    if (table.Grouped) row.InGroup(group, key);
                    // InGroup may have changed the id, and Complain has to name the new one.
                    id = row.id;
                    row.Parse(value);
                    if (!rows.TryAdd(row.id, row)) throw new TableException($"{row.id} stands there twice");
                }
                catch (Exception problem) when (table.BadRow == BadRow.LeftOut) { Complain(problem); }
            }
        }
        catch (Exception problem) when (table.BadRow == BadRow.EndsTable) { Complain(problem); }
        return rows;

        void Complain(Exception problem)
        {
            if (bad is not null) bad(id, problem.Message);
            else Journal.Write(Severity.Error, string.Format(CultureInfo.InvariantCulture, Complaint, id, problem.Message),
                problem.StackTrace ?? "");
        }
    }

    /// <summary>
    /// Group 3 with the keys 10 and 11 gives (3, 10) and (3, 11); the other layouts have group 0.
    /// Listed wins over Grouped where both are set.
    /// </summary>
    IEnumerable<(int Group, int Key, JsonValue Row)> Entries(JsonValue data, TableBase blank) =>
        table.Listed ? Bundle.Places(data).Select((row, place) => (0, place, row))
        : table.Grouped ? Bundle.Record(data).Pairs.SelectMany(
            group => Bundle.Record(group.Value).Pairs.Select(entry => (Bundle.Id(group.Key), Bundle.Id(entry.Key), entry.Value)))
        : blank.RowsOf(data).Select(entry => (0, entry.Id, entry.Row));
}
