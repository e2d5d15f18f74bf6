namespace Velmora.Game;

/// <summary>One asset on its way from its package. It always ends, without an asset when there is none.</summary>
class LoadAssetTask(ResMgr manager, string package, string name, Type kind)
{
    Operation<Asset>? request;
    bool asked;

    protected ResMgr Manager => manager;
    public string Package => package;
    protected string Name => name;
    public bool IsDone { get; protected set; }
    public Asset? Asset { get; private set; }

    /// <summary>Begins, as soon as the mapping is there, and notices the end.</summary>
    public virtual void Update()
    {
        if (IsDone) return;
        if (!asked)
        {
            if (manager.Mapping.Packages.Count == 0) return;
            asked = true;
            manager.Open(package, Opened);
        }
        if (request is { Done: true }) End(request.Result);
    }

    protected virtual void Opened(Package? open)
    {
        if (IsDone) return;
        if (open?.Held(kind, name) is { } held) End(held);
        else if (open is null) End(StandIns.For(kind, package, name));
        else request = open.LoadLater(kind, name);
    }

    void End(Asset? asset) => (Asset, IsDone) = (asset, true);

    /// <summary>Nobody waits for it any more.</summary>
    public virtual void Dispose() => IsDone = true;
}

/// <summary>A scene on its way. It ends also when there is no such scene.</summary>
sealed class LoadLevelAssetTask(ResMgr manager, string package, string name, bool beside) : LoadAssetTask(manager, package,
    name, typeof(Template))
{
    Operation<Scene>? change;

    public Scene? Scene => change?.Result;

    public override void Update()
    {
        if (Package.Length > 0) base.Update(); else change ??= Begin();
        if (change is { Done: true }) IsDone = true;
    }

    protected override void Opened(Package? open)
    {
        if (open is null) IsDone = true;
        else if (!IsDone) change = Begin();
    }

    Operation<Scene> Begin() => World.Current.Scenes.Load(Name, beside);
}

/// <summary>A model on its way through the cache of those that are shown again and again.</summary>
sealed class ResidentTask(ResMgr manager, string package, string name) : LoadAssetTask(manager, package, name, typeof(Template))
{
    bool asked;
    public Node? Template { get; private set; }

    public override void Update()
    {
        if (asked) return;
        asked = true;
        CacheResPoolMgr.Instance.Fetch(Package, Name, template => (Template, IsDone) = (template, true));
    }
}
