namespace Velmora.Engine;

/// <summary>
/// What a widget tells. Listeners may be replaced, or the widget destroyed, from inside a call; the call under way still reaches
/// those who listened when it began.
/// </summary>
[Scripted]
public sealed class Signal
{
    readonly Signal<bool> inner = new();
    public void Add(Action listener) => inner.Add(listener, _ => listener());
    public void Remove(Action listener) => inner.Remove(listener);
    /// <summary>Replaces all listeners.</summary>
    public void Set(Action listener) { Clear(); Add(listener); }
    public void Clear() => inner.Clear();
    public int Count => inner.Count;
    public void Raise() => inner.Raise(true);
}

/// <summary>A <see cref="Signal"/> that carries a value.</summary>
[Scripted]
public sealed class Signal<T>
{
    (Delegate Key, Action<T> Call)[] listeners = [];

    public void Add(Action<T> listener) => Add(listener, listener);
    internal void Add(Delegate key, Action<T> call) => listeners = [.. listeners, (key, call)];
    public void Remove(Delegate listener) => listeners = [.. listeners.Where(entry => entry.Key != listener)];
    /// <summary>Replaces all listeners.</summary>
    public void Set(Action<T> listener) { Clear(); Add(listener); }
    public void Clear() => listeners = [];
    public int Count => listeners.Length;

    public void Raise(T value)
    {
        foreach (var (_, call) in listeners)
            try { call(value); }
            catch (Exception problem) { Journal.Exception(problem, "A listener of the interface failed"); }
    }
}
