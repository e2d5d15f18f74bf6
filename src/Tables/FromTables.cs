namespace Velmora.Tables;

/// <summary>
/// A value worked out from the design tables when it is first asked for. It is kept only while all its tables are there
/// and none has been exchanged.
/// </summary>
public sealed class FromTables<T>(Func<DataTableMgr, T> make)
{
    // One object: fights are worked out side by side, and ARM processors would show another thread the parts in any order.
    sealed record Made(T Value, DataTableMgr? Tables, int Version);
    Made? made;

    public T Value
    {
        get
        {
            var now = DataTableMgr.Instance;
            if (made is { } known && known.Tables == now && known.Version == now.Version) return known.Value;
            var misses = now.Misses;
            var value = make(now);
            made = new(value, misses == now.Misses ? now : null, now.Version);
            return value;
        }
    }
}
