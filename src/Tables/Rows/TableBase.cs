using System.Collections;
using System.Reflection;
using System.Text;

namespace Velmora.Tables;

/// <summary>
/// A row of a design table. Rows that the scripts define are plain objects of this class with a table and functions of the scripts.
/// </summary>
[Scripted]
public partial class TableBase : TableRecord
{
    public delegate Keyed<TableBase> TableParser(TableReader stream);
    /// <summary>None for a table without a value.</summary>
    public delegate Keyed<TableBase>? TableConverter(JsonValue data);
    public delegate TableBase RecordConverter(JsonValue record);

    public int id;

    /// <summary>Tells a row of a grouped table where it stood in the bundle, before it is read.</summary>
    public virtual void InGroup(int group, int key) { }

    /// <summary>The rows in the bundle's value of this table. Overridden where an entry is not simply a row under its id.</summary>
    public virtual IEnumerable<(int Id, JsonValue Row)> RowsOf(JsonValue table) =>
        Bundle.Record(table).Pairs.Select(entry => (Bundle.Id(entry.Key), entry.Value));

    /// <summary>What the bundle's value of the whole table looks like.</summary>
    public virtual Shape TableShape => Shape.Map(Shape);

    /// <summary>The row's values in one line: own properties before inherited ones, then the fields.</summary>
    public override string ToString()
    {
        var text = new StringBuilder();
        Members(text, this);
        return text.ToString();
    }

    static void Members(StringBuilder text, object from)
    {
        const BindingFlags open = BindingFlags.Public | BindingFlags.Instance;
        foreach (var property in from.GetType().GetProperties(open))
            if (property.CanRead && property.GetIndexParameters().Length == 0 && property.PropertyType != typeof(Shape))
                Value(text, property.GetValue(from), false);
        foreach (var field in from.GetType().GetFields(open)) Value(text, field.GetValue(from), false);
    }

    static void Value(StringBuilder text, object? value, bool inside)
    {
        switch (value)
        {
            case null: break;
            case string or bool or int or long or float or double or Enum: text.Append(value).Append('\t'); break;
            case IDictionary map:
                text.Append('{');
                foreach (DictionaryEntry entry in map) { text.Append(entry.Key).Append('\t'); Value(text, entry.Value, true); }
                text.Append('}');
                break;
            case IList list:
                text.Append('[');
                foreach (var item in list) Value(text, item, true);
                text.Append(']');
                break;
            default: if (inside) Members(text, value); break;
        }
    }
}
