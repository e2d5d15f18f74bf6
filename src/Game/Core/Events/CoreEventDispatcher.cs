namespace Velmora.Game;

/// <summary>
/// Events within one owner, such as the page manager. Each listener is heard once, and an event that was delivered is emptied.
/// </summary>
public sealed class CoreEventDispatcher : IDisposable
{
    readonly Dictionary<int, CoreEvent.EventCallback> listeners = [];

    public void AddEventListener(int eventId, CoreEvent.EventCallback listener)
    {
        if (!listeners.TryGetValue(eventId, out var known)) listeners[eventId] = listener;
        else if (known.GetInvocationList().Contains(listener)) Log.w("already has listener {0}/{1}", eventId, listener);
        else listeners[eventId] = known + listener;
    }

    public void RemoveEventListener(int eventId, CoreEvent.EventCallback listener)
    {
        if (!listeners.TryGetValue(eventId, out var known)) return;
        if (known - listener is { } rest) listeners[eventId] = rest; else listeners.Remove(eventId);
    }

    /// <summary>A failure of a listener reaches the caller.</summary>
    public void DispatchCoreEvent(CoreEvent evt)
    {
        if (!listeners.TryGetValue(evt.EventType, out var known)) return;
        known(evt);
        evt.Dispose();
    }

    public void Dispose() => listeners.Clear();
}
