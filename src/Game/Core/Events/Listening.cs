using System.Runtime.CompilerServices;

namespace Velmora.Game;

/// <summary>When a subscription hears events.</summary>
public enum When
{
    Always,
    /// <summary>Only while its owner is shown; the latest event of each kind is made up for at the next show.</summary>
    Shown,
    /// <summary>Only while its owner waits for an answer of its own.</summary>
    Waiting,
}

/// <summary>An owner that does not always want to hear, such as a page that may be covered.</summary>
public interface IListener
{
    bool Hears(When when);
}

/// <summary>
/// Subscriptions that belong to an owner and end with it. An owner is a component, an owned object of the session,
/// or anything that calls <see cref="StopListening"/> at its end.
/// </summary>
public static class Listening
{
    static readonly ConditionalWeakTable<object, List<Subscription>> all = [];
    static List<(object Owner, Action Fill)> refills = [];
    static World? refilling;

    /// <summary>Calls the handler at each event of that id. A second call with the same handler changes nothing.</summary>
    public static void Listen(object owner, int type, Action<CoreEvent> handler, When when = When.Always)
    {
        var list = all.GetOrCreateValue(owner);
        var bus = EventMgr.Instance;
        if (list.Any(known => known.Type == type && known.Handler == handler && known.Bus == bus)) return;
        var subscription = new Subscription(bus, owner, type, handler, when);
        list.Add(subscription);
        bus.AddEventListener(type, subscription.Hear);
    }

    /// <summary>Ends every subscription and pending refill of an owner.</summary>
    public static void StopListening(object owner)
    {
        refills.RemoveAll(refill => refill.Owner == owner);
        if (!all.TryGetValue(owner, out var list)) return;
        all.Remove(owner);
        foreach (var subscription in list) subscription.End();
    }

    /// <summary>Hands over what was missed while the owner was not shown. The owner calls it when it is shown again.</summary>
    public static void CatchUp(object owner)
    {
        if (all.TryGetValue(owner, out var list))
            foreach (var subscription in list.ToArray()) subscription.CatchUp();
    }

    /// <summary>
    /// Marks a section for one refill in this frame, however often it is marked. A covered owner is refilled when it is shown.
    /// </summary>
    public static void Refill(object owner, Action fill)
    {
        if (refilling != World.Current) (refilling = World.Current).On(Phase.Late, RefillMarked);
        if (!refills.Contains((owner, fill))) refills.Add((owner, fill));
    }

    static void RefillMarked()
    {
        if (refills.Count == 0) return;
        var due = refills;
        refills = [];
        foreach (var (owner, fill) in due)
        {
            if (owner is Component { IsAlive: false }) continue;
            if (owner is IListener listener && !listener.Hears(When.Shown)) { refills.Add((owner, fill)); continue; }
            try { fill(); }
            catch (Exception problem) { Journal.Exception(problem, $"{owner} could not be refilled"); }
        }
    }

    sealed class Subscription(EventMgr bus, object owner, int type, Action<CoreEvent> handler, When when)
    {
        CoreEvent? missed;
        bool ended;

        public EventMgr Bus => bus;
        public int Type => type;
        public Action<CoreEvent> Handler => handler;

        public void Hear(CoreEvent e)
        {
            // A dispatch that began earlier still calls it.
            if (ended) return;
            if (owner is Component { IsAlive: false }) { StopListening(owner); return; }
            if (when != When.Always && owner is IListener listener && !listener.Hears(when))
            {
                if (when == When.Shown) missed = e.Copy();
                return;
            }
            try { handler(e); }
            catch (Exception problem) { Journal.Exception(problem, $"{owner} failed at event {type}"); }
        }

        public void CatchUp()
        {
            if (missed is not { } e) return;
            missed = null;
            Hear(e);
        }

        public void End()
        {
            ended = true;
            bus.RemoveEventListener(type, Hear);
        }
    }
}
