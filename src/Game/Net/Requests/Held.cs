using System.Collections;

namespace Velmora.Game;

/// <summary>
/// A list that the server sends. Before the first one it is empty, never missing. A new one is read whole before it takes the
/// place of the old, so an error while reading costs nothing.
/// </summary>
public sealed class Held<T> : IReadOnlyList<T> where T : class
{
    List<T> items = [];

    /// <summary>A list has arrived: questions can be answered from it.</summary>
    public bool Holds { get; private set; }
    /// <summary>The server has answered at least once, perhaps with a refusal: nobody needs to wait any longer.</summary>
    public bool Asked { get; set; }

    public int Count => items.Count;
    public T this[int index] => items[index];
    public T? Find(Predicate<T> which) => items.Find(which);

    /// <summary>Replaces everything.</summary>
    public void Take(IEnumerable<T> sent)
    {
        items = [.. sent];
        Holds = Asked = true;
    }

    /// <summary>
    /// Takes a new list over, but keeps the objects that are held already, since pages and heroes may point to them:
    /// they are brought up to date with what was sent under the same key.
    /// </summary>
    public void Merge<TKey>(IEnumerable<T> sent, Func<T, TKey> key, Action<T, T> into) where TKey : notnull
    {
        var fresh = sent.ToList();
        var known = new Dictionary<TKey, T>();
        foreach (var item in items) known.TryAdd(key(item), item);
        for (var i = 0; i < fresh.Count; i++)
        {
            if (!known.TryGetValue(key(fresh[i]), out var held)) continue;
            into(held, fresh[i]);
            fresh[i] = held;
        }
        Take(fresh);
    }

    public void Add(T item) => items.Add(item);
    public bool Remove(T item) => items.Remove(item);
    public int RemoveAll(Predicate<T> which) => items.RemoveAll(which);
    public void Sort(Comparison<T> order) => items = [.. items.Order(Comparer<T>.Create(order))];
    /// <summary>Empty again, as before the first list.</summary>
    public void Clear() => (items, Holds, Asked) = ([], false, false);

    public IEnumerator<T> GetEnumerator() => items.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
