using System.Reflection;

namespace Velmora.Game;

/// <summary>
/// The notification marks on buttons and tabs. Nothing is remembered: a mark is
/// looked at when somebody asks, and asks those below it in turn.
/// </summary>
[Scripted]
public sealed partial class RedPointMgr
{
    public static RedPointMgr Instance { get; } = new();

    static readonly Dictionary<int, Func<long, int, int>> marks = [];
    // Of marks that others count, such as unread letters of a friend.
    readonly Dictionary<(int Id, long Host), int> counts = [];

    static RedPointMgr()
    {
        var hosts = Registry.Of<ByIdAttribute>().ToDictionary(entry => entry.Method!.Method.ReturnType, entry => entry.Method!);
        foreach (var entry in Registry.Of<MarkAttribute>()) marks.Add(((MarkAttribute)entry.Attribute).Id, Read(entry.Method!, hosts));
    }

    static Func<long, int, int> Read(Delegate mark, Dictionary<Type, Delegate> hosts) => mark switch
    {
        Func<bool> ask => (_, _) => ask() ? 1 : 0,
        Func<int> count => (_, _) => count(),
        Func<int, bool> ask => (host, _) => ask((int)host) ? 1 : 0,
        Func<int, int> count => (host, _) => count((int)host),
        Func<long, bool> ask => (host, _) => ask(host) ? 1 : 0,
        Func<int, int, bool> ask => (host, second) => ask((int)host, second) ? 1 : 0,
        _ => (Func<long, int, int>)typeof(RedPointMgr).GetMethod(nameof(Of), BindingFlags.Static | BindingFlags.NonPublic)!
            .MakeGenericMethod(mark.Method.GetParameters()[0].ParameterType).Invoke(null,
                [mark, hosts[mark.Method.GetParameters()[0].ParameterType]])!,
    };

    static Func<long, int, int> Of<T>(Delegate mark, Delegate host) where T : class
    {
        Func<long, T?> find = host is Func<int, T?> small ? id => small((int)id) : (Func<long, T?>)host;
        return mark switch
        {
            Func<T, bool> ask => (id, _) => find(id) is { } found && ask(found) ? 1 : 0,
            Func<T, int, bool> ask => (id, second) => find(id) is { } found && ask(found, second) ? 1 : 0,
            var count => (id, _) => find(id) is { } found ? ((Func<T, int>)count)(found) : 0,
        };
    }

    /// <summary>Whether a mark is lit.</summary>
    /// <param name="host">What it is about: the id of a hero, a piece, a day.</param>
    public static bool Lit(int id, long host = 0, int second = 0) => Reasons(id, host, second) > 0;

    static int Reasons(int id, long host = 0, int second = 0)
    {
        if (!marks.TryGetValue(id, out var ask)) return Instance.counts.GetValueOrDefault((id, host));
        try { return ask(host, second); }
        catch (Exception problem) { Journal.WarnOnce($"Mark {id} for {host} cannot tell: {problem}"); return 0; }
    }

    public bool CheckRedPointStatus(int id) => Lit(id);
    public bool CheckRedPointStatus(int id, long hostId) => Lit(id, hostId);
    public bool CheckRedPointStatus(int id, int hostId, int hostID2) => Lit(id, hostId, hostID2);

    /// <summary>Sets the number of reasons for a mark that does not count by itself.</summary>
    public void SetResStateRef(int id, int hostId, int stateRef)
    {
        counts[(id, hostId)] = stateRef;
        Changed(id);
    }

    /// <summary>Forgets everything about the player who leaves.</summary>
    public void CleanData()
    {
        counts.Clear();
        dots.Clear();
        if (GameMgr.Instance?.LuaMgr is not { IsAlive: true } lua) return;
        using var city = lua.Get<LuaTable>("MainCity.Instance");
        if (city is not null) city["bGetRedPointState"] = false;
    }
}
