using System.Runtime.CompilerServices;

namespace Velmora.Game;

/// <summary>
/// Something wanted from a package, for an owner or a place. It always ends: with nothing where it cannot be had, and unheard where
/// its owner has gone. What is in memory already arrives inside the call.
/// <c>Load.One("ui/fellow", "SkillPart", under: panel).For(this, part => ...);</c>
/// </summary>
public abstract class Load : IWait
{
    private protected static readonly ConditionalWeakTable<object, Load> places = [];
    private protected object? owner;
    internal int Id;

    public bool Done { get; private protected set; }
    public bool KeepWaiting => !Done;

    /// <summary>A new instance of a template. A name such as "ui/fellow:SkillPart" brings its own package.</summary>
    public static Load<Node> One(string package, string name, Node? under = null) =>
        new($"new {package}:{name}", manager => [Part<Template>(manager, package, name)], parts => New(parts[0], under));

    /// <summary>An instance of each template, in the order of the names; none where one is missing.</summary>
    public static Load<Node?[]> Many(string package, IEnumerable<string> names, Node? under = null) =>
        new($"new {package}:{string.Join(',', names)}", manager => [.. names.Select(name => Part<Template>(manager, package, name))],
            parts => Array.ConvertAll(parts, part => New(part, under)));

    /// <summary>A new instance of a model. Its template stays at hand for the next one.</summary>
    public static Load<Node> Model(string package, string name, Node? under = null) =>
        new($"model {package}:{name}", manager => [new ResidentTask(manager, package, name)], parts =>
        {
            if (((ResidentTask)parts[0]).Template.IfAlive()?.Copy(under) is not { } model) return null;
            model.Name = name;
            return model;
        });

    public static Load<Sprite> Picture(string package, string name) => Asset<Sprite>(package, name);

    /// <summary>The asset itself: a picture, a clip, a text, a template to copy from.</summary>
    public static Load<T> Asset<T>(string package, string name) where T : Asset =>
        new($"{package}:{name}", manager => [Part<T>(manager, package, name)], parts => (T?)parts[0].Asset.IfAlive());

    /// <summary>A scene from a package, or one of the program's own without any. It replaces the others or comes beside them.</summary>
    public static Load<Scene> Scene(string package, string name, bool beside = true) =>
        new($"scene {package}:{name}", manager => [new LoadLevelAssetTask(manager, package.ToLowerInvariant(), name, beside)],
            parts => ((LoadLevelAssetTask)parts[0]).Scene);

    internal static LoadAssetTask Part<T>(ResMgr manager, string package, string name) where T : Asset
    {
        if (name.Split(':') is [var own, var asset]) (package, name) = (own, asset);
        return new(manager, ResMgr.NameOf(package), name, typeof(T));
    }

    static Node? New(LoadAssetTask part, Node? under) => (part.Asset as Template).IfAlive()?.Root.Copy(under);

    /// <summary>Something was wanted for that place before.</summary>
    public static bool Knows(object place) => places.TryGetValue(place, out _);

    /// <summary>Nobody wants it any more.</summary>
    public abstract void Drop();

    /// <summary>Drops everything that an owner waits for. Components need no such call.</summary>
    public static void DropAll(object owner) => ResMgr.Instance?.Drop(owner);

    internal abstract void Step();
    internal abstract bool Uses(string package);
    internal bool IsFor(object other) => owner == other;
    /// <summary>It is missed on this page until it comes. Nobody waits for a model, which takes longer.</summary>
    internal bool IsMissedOn(Node page) => !Done && !IsModel
        && owner switch { Node node => node, Component component => component.Node, _ => null } is { } place && place.IsWithin(page);
    private protected abstract bool IsModel { get; }
    private protected bool OwnerHasGone => owner switch
    {
        Node node => !node.IsAlive || node.IsDoomed,
        Component component => !component.IsAlive || component.Node.IsDoomed,
        IMortal mortal => !mortal.IsAlive,
        _ => false,
    };
}

public sealed class Load<T> : Load where T : class
{
    readonly string wish;
    readonly Func<ResMgr, LoadAssetTask[]> begin;
    readonly Func<LoadAssetTask[], T?> take;
    LoadAssetTask[] parts = [];
    Action<T?>? then;
    // What the place showed before.
    Node?[] former = [];

    internal Load(string wish, Func<ResMgr, LoadAssetTask[]> begin, Func<LoadAssetTask[], T?> take) =>
        (this.wish, this.begin, this.take) = (wish, begin, take);

    /// <summary>What has arrived; null before that, and when there is none.</summary>
    public T? Result { get; private set; }

    /// <summary>Begins. The owner is told once, unless it has gone by then.</summary>
    public Load<T> For(object? owner, Action<T?>? then = null)
    {
        (this.owner, this.then) = (owner, then);
        if (ResMgr.Instance is { } manager)
        {
            parts = begin(manager);
            manager.Add(this);
        }
        Step();
        return this;
    }

    /// <summary>
    /// Begins for a place that shows one thing at a time: of several wishes the latest counts, and an instance replaces the former one.
    /// </summary>
    public Load<T> Into(object place, Action<T?> put)
    {
        if (places.TryGetValue(place, out var last))
        {
            if (last is Load<T> { Done: false } same && same.wish == wish)
            {
                same.then = put;
                return same;
            }
            if (last is Load<T> before) former = before.Result switch { Node node => [node], Node?[] nodes => nodes, _ => before.former };
            last.Drop();
        }
        places.AddOrUpdate(place, this);
        return For(place, put);
    }

    public override void Drop()
    {
        if (Done) return;
        Done = true;
        foreach (var part in parts) part.Dispose();
    }

    internal override void Step()
    {
        if (Done) return;
        if (OwnerHasGone) { Drop(); return; }
        var possible = ResMgr.Instance is { IsWithoutMapping: false };
        if (possible)
        {
            var ready = true;
            foreach (var part in parts)
            {
                part.Update();
                ready &= part.IsDone;
            }
            if (!ready || Done) return;
        }
        Done = true;
        try
        {
            if (possible) Result = take(parts);
            foreach (var node in former) node.IfAlive()?.Destroy();
            then?.Invoke(Result);
        }
        catch (Exception problem) { Journal.Exception(problem, $"{wish} for {owner}"); }
    }

    private protected override bool IsModel => Array.Exists(parts, part => part is ResidentTask);
    internal override bool Uses(string package) => parts.Any(part => part.Package == package);
}

public static class LoadInto
{
    /// <summary>Shows a picture when it is there; the latest one counts.</summary>
    public static Load<Sprite> Into(this Load<Sprite> load, Picture place) => load.Into(place, sprite => place.Sprite = sprite);
}
