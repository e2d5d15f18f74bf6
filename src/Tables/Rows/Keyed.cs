namespace Velmora.Tables;

/// <summary>Entries under a number, in the order in which they were added. Asking for a missing one gives none.</summary>
public sealed class Keyed<T> : OrderedDictionary<int, T>
{
    public Keyed() { }
    public Keyed(int room) : base(room) { }

    public new T? this[int key] { get => TryGetValue(key, out var found) ? found : default; set => base[key] = value!; }
}
