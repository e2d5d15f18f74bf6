namespace Velmora.Tables;

/// <summary>
/// A value worked out from the design tables when it is first asked for. It is kept only while all its tables are there
/// and none has been exchanged.
/// </summary>
public sealed class FromTables<T>(Func<DataTableMgr, T> make)
{
    DataTableMgr? tables;
    int version;
    T value = default!;

    public T Value
    {
        get
        {
            var now = DataTableMgr.Instance;
            if (tables == now && version == now.Version) return value;
            var misses = now.Misses;
            value = make(now);
            (tables, version) = (misses == now.Misses ? now : null, now.Version);
            return value;
        }
    }
}
