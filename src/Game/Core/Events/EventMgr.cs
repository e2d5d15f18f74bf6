namespace Velmora.Game;

/// <summary>A listener of the scripts: its table and the event.</summary>
public delegate void LuaCoreEventCallback(LuaTable? table, CoreEvent e);

/// <summary>
/// Carries events between the game's own code and the scripts. Code subscribes through <see cref="Listening.Listen"/>,
/// whose handlers never stop the others; here a failing listener ends the dispatch.
/// </summary>
[Scripted]
public sealed class EventMgr : IDisposable
{
    static EventMgr? instance;
    static int lastRef;

    readonly Dictionary<int, CoreEvent.EventCallback> listeners = [];
    // The numbers of an id ascend, so a walk goes on behind the last one called, whatever came or went meanwhile.
    readonly Dictionary<int, List<int>> scriptRefs = [];
    readonly Dictionary<int, (LuaTable? Table, LuaCoreEventCallback Call)> scripts = [];

    public static EventMgr Instance => instance ??= new();

    /// <summary>Raises an event.</summary>
    public static void Raise(int type, object? data = null) => Instance.DispatchEvent(new(type, data));

    public void AddEventListener(int type, CoreEvent.EventCallback listener) =>
        listeners[type] = listeners.TryGetValue(type, out var known) ? known + listener : listener;

    public void RemoveEventListener(int type, CoreEvent.EventCallback listener)
    {
        if (!listeners.TryGetValue(type, out var known)) return;
        if (known - listener is { } rest) listeners[type] = rest; else listeners.Remove(type);
    }

    /// <summary>Adds a listener of the scripts and gives the number by which it is removed.</summary>
    public int AddListener(int type, LuaTable? table, LuaCoreEventCallback listener)
    {
        if (!scriptRefs.TryGetValue(type, out var refs)) scriptRefs[type] = refs = [];
        refs.Add(++lastRef);
        scripts[lastRef] = (table, listener);
        return lastRef;
    }

    public void RemoveListener(int type, int listenerRef)
    {
        if (!scriptRefs.TryGetValue(type, out var refs)) return;
        refs.Remove(listenerRef);
        if (refs.Count == 0) scriptRefs.Remove(type);
        scripts.Remove(listenerRef);
    }

    /// <summary>Removes the scripts' listeners of an id; those of the game's own code stay.</summary>
    public void RemoveAllListenerByType(int type)
    {
        if (!scriptRefs.Remove(type, out var refs)) return;
        foreach (var number in refs) scripts.Remove(number);
    }

    public void DispatchEvent(CoreEvent e)
    {
        try
        {
            ArgumentNullException.ThrowIfNull(e);
            if (listeners.TryGetValue(e.EventType, out var own)) own(e);
            for (var number = 0; (number = Next(e.EventType, number)) > 0;)
            {
                // Removed under another id, it has left its number here.
                if (scripts.TryGetValue(number, out var script)) script.Call(script.Table, e);
                else RemoveListener(e.EventType, number);
            }
        }
        catch (Exception problem) { Log.SE($"A listener of event {e?.EventType} failed: {problem}"); }
    }

    int Next(int type, int after)
    {
        if (!scriptRefs.TryGetValue(type, out var refs)) return 0;
        var place = refs.BinarySearch(after + 1);
        if (place < 0) place = ~place;
        return place < refs.Count ? refs[place] : 0;
    }

    /// <summary>Empties the bus; the next use begins with a new one.</summary>
    public void Dispose()
    {
        listeners.Clear();
        scriptRefs.Clear();
        foreach (var (table, _) in scripts.Values) table?.Dispose();
        scripts.Clear();
        if (instance == this) instance = null;
    }
}
