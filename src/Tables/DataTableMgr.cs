namespace Velmora.Tables;

/// <summary>
/// The store of all design tables. The plain lookups by row id are generated from the row classes;
/// the others stand with the tables they read.
/// </summary>
[Scripted]
public sealed partial class DataTableMgr
{
    static readonly Dictionary<string, TableBase.TableParser> parsers = [];
    static readonly Dictionary<string, TableBase.TableConverter> converters = [];
    static DataTableMgr? instance;

    readonly Dictionary<string, Keyed<TableBase>?> tables = [];
    readonly HashSet<string> common = [];
    readonly List<string> names = [];

    public static DataTableMgr Instance => instance ??= new();

    public DataTableMgr()
    {
        var classes = RowClass.All.Where(rows => rows.Name is not null).ToDictionary(rows => rows.Name!);
        foreach (var name in TableName.InOrder)
        {
            if (!classes.TryGetValue(name, out var rows)) continue;
            RegisterParser(name, rows.Parse);
            RegisterConverter(name, data => rows.Convert(data));
        }
    }

    /// <summary>The registered tables in the order in which files list them.</summary>
    public IReadOnlyList<string> TableNameList => names;
    public int TableCount => tables.Count;

    /// <summary>A second registration takes the place of the first and moves the name to the end.</summary>
    public void RegisterParser(string tableName, TableBase.TableParser parser)
    {
        if (parsers.ContainsKey(tableName)) names.Remove(tableName);
        parsers[tableName] = parser;
        names.Add(tableName);
    }
    public void RegisterConverter(string tableName, TableBase.TableConverter converter) => converters[tableName] = converter;

    /// <summary>
    /// Grows with every table that is taken in: what has been worked out from the rows holds as long as it stands still.
    /// </summary>
    public int Version { get; private set; }
    /// <summary>Grows whenever a table is asked for that is not there.</summary>
    public int Misses { get; private set; }

    /// <summary>The table belongs to the server: it did not come with the shipped file.</summary>
    public bool IsDynamicTable(string tableName) => !common.Contains(tableName);
    public bool TableExisted(string name) => tables.ContainsKey(name);
    public bool TableRegistered(string name) => parsers.ContainsKey(name);
    public Keyed<TableBase>? GetTableByName(string name)
    {
        if (tables.GetValueOrDefault(name) is { } rows) return rows;
        Misses++;
        return null;
    }

    /// <summary>Takes a table out of a file; one without a parser is stepped over. The former rows stay when it cannot be read.</summary>
    public bool ParseTable(string name, byte[] buff, int length, int offset, bool common) =>
        !parsers.TryGetValue(name, out var parser) || Take(name, common, () => parser(new TableReader(buff, offset, length)));

    /// <summary>
    /// Takes the tables that follow each other in a file from this place on, one with each step, until one cannot be read:
    /// the last answer is then false. They are read side by side beforehand, but for those that scripts read.
    /// </summary>
    public IEnumerable<bool> ParseTables(byte[] file, int at, bool common)
    {
        List<(string Name, Func<Keyed<TableBase>> Rows)> found = [];
        string? damage = null;
        try
        {
            while (TableFile.Next(file, ref at, out var name, out var start, out var length))
                if (parsers.TryGetValue(name, out var parser)) found.Add((name, Reading(parser, start, length)));
        }
        catch (TableException problem) { damage = problem.Message; }
        foreach (var (name, rows) in found)
        {
            var whole = Take(name, common, rows);
            yield return whole;
            if (!whole) yield break;
        }
        if (damage is null) yield break;
        Journal.Write(Severity.Error, damage);
        yield return false;

        Func<Keyed<TableBase>> Reading(TableBase.TableParser parser, int start, int length)
        {
            Keyed<TableBase> Read() => parser(new TableReader(file, start, length));
            return parser.Target is RowClass ? Task.Run(Read).GetAwaiter().GetResult : Read;
        }
    }

    bool Take(string name, bool common, Func<Keyed<TableBase>> rows)
    {
        if (common) this.common.Add(name);
        try
        {
            tables[name] = rows();
            Version++;
            return true;
        }
        catch (Exception problem)
        {
            Journal.Write(Severity.Error, $"Parse Table {name} Failed, Please Check it! error={problem.Message}");
            return false;
        }
    }

    /// <summary>Takes a table out of the server's bundle. False when the whole table was dropped and the former rows stay.</summary>
    public bool ConvertJsonData2Table(string name, JsonValue data)
    {
        if (!converters.TryGetValue(name, out var converter)) return true;
        try
        {
            var rows = converter(data);
            // A null clears the table; none made of anything else is a failure that has been logged.
            if (rows is null && !data.IsNone) return false;
            tables[name] = rows;
            Version++;
            return true;
        }
        catch (Exception problem)
        {
            Journal.Write(Severity.Error, $"table {name} converter error:{problem.Message}", problem.StackTrace ?? "");
            return false;
        }
    }

    public bool WriteTable(string name, TableWriter stream)
    {
        if (GetTableByName(name) is not { } rows) return false;
        stream.Variant(rows.Count);
        foreach (var row in rows.Values) row.Serialize(stream);
        return true;
    }

    public static void Dispose()
    {
        if (instance is null) return;
        foreach (var rows in instance.tables.Values)
        {
            if (rows is null) continue;
            foreach (var row in rows.Values) row.Dispose();
            rows.Clear();
        }
        instance.tables.Clear();
        instance = null;
    }

    public Keyed<TableBase> CreateDict() => [];
    /// <summary>The value itself when it is a map of the bundle.</summary>
    public JsonValue? Convert2Dict(JsonValue obj) => obj.Kind == JsonKind.Map ? obj : null;

    /// <summary>The rows of a table in their order; none while it is not loaded.</summary>
    public IEnumerable<T> Rows<T>() where T : TableBase =>
        RowClass.Of(typeof(T)).Name is { } name && GetTableByName(name) is { } rows ? rows.Values.OfType<T>() : [];

    T? Row<T>(string name, int id) where T : TableBase => GetTableByName(name)?[id] as T;
}
