namespace Velmora.Game;

/// <summary>The effects of a page, found by their alias and the node they belong to.</summary>
[Scripted]
public sealed partial class UIEffectCfg
{
    readonly UIEffect[] effects;
    readonly string[] assets;
    // Who is hidden before it has come shall not come to light.
    readonly HashSet<(Node, string)> coming = [];

    static CacheResPoolMgr Cache => CacheResPoolMgr.Instance;

    internal UIEffectCfg(Node body)
    {
        effects = [.. body.Below<UIEffect>(inactive: true)];
        assets = [.. effects.SelectMany(effect => effect.Assets).Distinct()];
        Fetch();
    }

    /// <summary>Asks for the templates that are not at hand.</summary>
    internal void Fetch() => Cache.PreloadUIEffect(assets);

    internal bool IsEmpty => assets.Length == 0;
    /// <summary>All templates are at hand.</summary>
    public bool Ready => Array.TrueForAll(assets, Cache.HasUIEffect);
    internal IEnumerable<string> Missing => assets.Where(name => !Cache.HasUIEffect(name));

    internal void Attach()
    {
        foreach (var effect in effects)
            if (effect.Attach)
                (effect.Shown ? ShowEffect(effect.Alias, effect.Node) : CreateEffect(effect.Alias, effect.Node, 0))?.MoveToLast();
    }

    UIEffect? Find(string name, Node parent) => Array.Find(effects, effect => effect.Alias == name && effect.Node == parent);

    /// <summary>A box that bears the effect's name and nothing else says where it shall be.</summary>
    static Node PlaceOf(string name, Node parent)
    {
        if (parent.Find(name) is not { Components.Count: 0 } place || place.Children.Any(child => child.Name != name)) return parent;
        place.Active = true;
        return place;
    }

    /// <summary>Shows an effect. It comes a little later, and null is given, when its template has to be loaded first.</summary>
    /// <param name="SortingOrder">It is drawn just above this order; at 0 it follows its surface.</param>
    public Node? ShowEffect(string name, Node? parent, int SortingOrder = 0) => ShowEffect(name, parent, SortingOrder, null);

    /// <param name="shown">Gets it as soon as it is seen.</param>
    internal Node? ShowEffect(string name, Node? parent, int order, Action<Node>? shown)
    {
        if (!parent.IsAlive()) return null;
        var entry = Find(name, parent);
        parent = PlaceOf(name, parent);
        if (parent.Find(name) is { } there) return Show(there, order, null, shown);
        if (Take(entry, name) is { } made) return Show(Place(made, name, parent, entry), order, entry, shown);
        coming.Add((parent, name));
        Cache.LoadUIEffectAsync(entry?.Asset ?? name, late =>
        {
            if (!coming.Remove((parent, name)) || !parent.IsAlive || parent.IsDoomed || parent.Find(name) is not null) late?.Destroy();
            else if (late is not null) Show(Place(late, name, parent, entry), order, entry, shown);
        });
        return null;
    }

    /// <summary>Makes an effect without showing it; null when its template is not at hand.</summary>
    public Node? CreateEffect(string name, Node? parent, int SortingOrder)
    {
        if (!parent.IsAlive()) return null;
        var entry = Find(name, parent);
        parent = PlaceOf(name, parent);
        coming.Remove((parent, name));
        if (parent.Find(name) is { } there) { Order(there, SortingOrder, entry); return there; }
        if (Take(entry, name) is not { } made) return null;
        Place(made, name, parent, entry).Active = false;
        Order(made, SortingOrder, entry);
        return made;
    }

    static Node? Take(UIEffect? entry, string name) => Cache.LoadUIEffect(entry?.Asset ?? name);

    static Node Place(Node effect, string name, Node parent, UIEffect? entry)
    {
        effect.Name = name;
        effect.SetParent(parent, keepWorld: false);
        effect.LocalPosition = entry?.Pos ?? default;
        effect.LocalScale = System.Numerics.Vector3.One;
        // No row makes room for it.
        effect.Need<LayoutItem>().Ignored = true;
        entry?.Instance = effect;
        Burst.Watch(effect);
        return effect;
    }

    static Node Show(Node effect, int order, UIEffect? entry, Action<Node>? shown)
    {
        Order(effect, order, entry);
        if (effect.Active) effect.Get<Burst>()?.Again();
        effect.Active = true;
        if (entry is { Sound.Length: > 0 }) MusicMgr.Instance?.PlayUISound(entry.Sound); else EffectUtility.Instance.Sound(effect);
        shown?.Invoke(effect);
        return effect;
    }

    static void Order(Node effect, int order, UIEffect? entry)
    {
        if (order > 0)
        {
            effect.Get<SyncRenderSortingOrderWithCanvas>()?.Destroy();
            EffectUtility.Instance.SetEffectSortingOrder(effect, order, 1);
        }
        else effect.Need<SyncRenderSortingOrderWithCanvas>().orderDiff = entry?.Above ?? 1;
    }

    public void DisactiveAll() { foreach (var effect in effects) effect.Instance.IfAlive()?.Active = false; }
}

partial class UIBasePage
{
    public UIEffectCfg? EffectCfg { get; private set; }

    /// <summary>Shows an effect at a node of the page: one that the template lists, or any other by its name.</summary>
    public Node? ShowEffect(string name, Node? parent) => EffectCfg?.ShowEffect(name, parent);
    /// <summary>Shows an effect anew, for some seconds.</summary>
    public void ShowEffect(string name, Node? parent, float seconds) =>
        EffectCfg?.ShowEffect(name, parent, 0, effect => ReActiveGoForTime(effect, seconds));
    public void DisableAllEffect() => EffectCfg?.DisactiveAll();
}
