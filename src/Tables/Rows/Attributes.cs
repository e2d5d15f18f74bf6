namespace Velmora.Tables;

/// <summary>
/// Binds a row class to its table. Every public field of the class is a column, in the order of the file.
/// Without a name the class is complete, but no table uses it.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class TableAttribute(string? name = null) : RegisterAttribute
{
    public string? Name => name;
    /// <summary>The lookup by row id, where it is not "Get" and the class name; an empty name makes none.</summary>
    public string? Lookup { get; init; }
    /// <summary>The bundle gives the rows as a list; a row's id is its place in it.</summary>
    public bool Listed { get; init; }
    /// <summary>
    /// The bundle has one more level: groups of rows, which are numbered as they
    /// come. <see cref="TableBase.InGroup"/> tells a row its keys.
    /// </summary>
    public bool Grouped { get; init; }
    /// <summary>The file has no ids: its rows are numbered as they come.</summary>
    public bool WithoutId { get; init; }
    /// <summary>A row's value of another kind costs only that row, not the table.</summary>
    public bool SoftRows { get; init; }
    /// <summary>What the log says of a bad row, where it has its own words: {0} is the row's id, {1} what is wrong.</summary>
    public string? Complaint { get; init; }
    /// <summary>What a bad row in the bundle costs.</summary>
    public BadRow BadRow { get; init; }
}

public enum BadRow
{
    LeftOut,
    /// <summary>The table keeps the rows it had.</summary>
    FailsTable,
    /// <summary>The rows before it are taken.</summary>
    EndsTable,
}

/// <summary>What is particular to a column. Plain columns need none of it.</summary>
/// <param name="key">The name in the bundle, where it is not the field's own.</param>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ColumnAttribute(string? key = null) : Attribute
{
    public string? Key => key;
    /// <summary>The bundle may leave it out: 0, an empty text or an empty list then.</summary>
    public bool Optional { get; init; }
    /// <summary>What a missing one gives instead.</summary>
    public object? Or { get; init; }
    /// <summary>The bundle has no such column.</summary>
    public bool FileOnly { get; init; }
    /// <summary>The file has no such column.</summary>
    public bool BundleOnly { get; init; }
    /// <summary>The column is the row's whole value in the bundle, which is then a list or a map of numbers.</summary>
    public bool Whole { get; init; }
    /// <summary>Null counts as 0, an empty text or an empty list.</summary>
    public bool NullIsEmpty { get; init; }
    /// <summary>The bundle has a map instead of the list; its keys do not matter.</summary>
    public bool Values { get; init; }
    /// <summary>Each entry is a record of which only this one column counts.</summary>
    public string? EachUnder { get; init; }
    /// <summary>The elements stand apart, under the name and a number that counts up from this one.</summary>
    public int NumberedFrom { get; init; }
    /// <summary>The last such number. Without it the first missing one ends the list.</summary>
    public int NumberedTo { get; init; }
    /// <summary>A number is taken as its text.</summary>
    public bool AnyText { get; init; }
    /// <summary>The one number that means true; without it every number but 0 does.</summary>
    public int True { get; init; }
    /// <summary>A list that cannot be read is empty and logged, instead of costing the row.</summary>
    public bool Lenient { get; init; }
    /// <summary>With <see cref="Lenient"/>: null costs the row all the same.</summary>
    public bool NotNull { get; init; }
    /// <summary>A static method of the class that makes the column out of the bundle's value, read as the kind of its parameter.</summary>
    public string? By { get; init; }
}

/// <summary>The bundle gives this row or record as a list: its columns go by place, and further elements are ignored.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ByPlaceAttribute : Attribute;
