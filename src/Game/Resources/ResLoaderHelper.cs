/*
 * Answers a request from what is at hand before it loads anything: a single instance if a shared
 * one is wanted, then a held template, a load already on its way, and the resident pool. Only when
 * all of these miss does Load start a load and enter it in mLoadingAssetsCbMap, where later
 * callers for the same key join it until Arrive answers them together. A hit calls back before the
 * request method returns and a miss may do so later, so callers must cope with both. Hold and
 * Single fill the caches and the short-name index behind the lookups by asset name alone.
 */
namespace Velmora.Game;

/// <summary>
/// The loads of one user: holds templates and single instances by "package:asset", lets several callers wait for one load
/// and forgets everything at once. The copies it hands out are inactive.
/// </summary>
public sealed partial class ResLoaderHelper(bool enableShortName)
{
    /// <summary>A load on its way: who waits, and whether they share one instance.</summary>
    sealed record Pending(bool Shared, bool Hold) { public List<ResMgr.GameObjectLoaderCallback> Callers { get; } = []; }

    readonly OrderedDictionary<string, Pending> mLoadingAssetsCbMap = [];
    // A held null remembers that there is no such template.
    readonly OrderedDictionary<string, Node?> mGameObjectRefCache = [], mOneInstanceOnlyGos = [];
    Dictionary<string, List<string>>? mShortNameMap = enableShortName ? [] : null;

    /// <summary>
    /// Names are joined as they come, so spellings that differ only in case make separate entries.
    /// </summary>
    static string Full(string package, string asset) => $"{package}:{asset}";

    /// <summary>
    /// Turns false before the callers of the last load are answered, because Arrive takes the entry
    /// out first.
    /// </summary>
    public bool IsLoading => mLoadingAssetsCbMap.Count > 0;

    /// <summary>Gives a copy of a template of its own to each caller.</summary>
    public void LoadGameObject(string packageName, string assetName, ResMgr.GameObjectLoaderCallback? callback, bool autoCacheRef) =>
        Load(packageName, assetName, callback, autoCacheRef, shared: false);

    /// <summary>Gives the same instance to all callers.</summary>
    public void LoadOneInstanceGameObject(string packageName, string assetName,
        ResMgr.GameObjectLoaderCallback? callback, bool autoCacheRef) =>
        Load(packageName, assetName, callback, autoCacheRef, shared: true);

    public void CacheAsset(string packageName, string assetName) => LoadGameObject(packageName, assetName, null, true);

    void Load(string package, string asset, ResMgr.GameObjectLoaderCallback? callback, bool hold, bool shared)
    {
        var full = Full(package, asset);
        // TryGetValue succeeds for a stored null too, so an asset known to be missing is answered
        // with null at once and not loaded again.
        if (shared && mOneInstanceOnlyGos.TryGetValue(full, out var single)) callback?.Invoke(single);
        else if (mGameObjectRefCache.TryGetValue(full, out var held)) Answer(held);
        else if (mLoadingAssetsCbMap.TryGetValue(full, out var pending)) { if (callback is not null) pending.Callers.Add(callback); }
        else if (CacheResPoolMgr.Instance.GetCachePrefab(package, asset) is { } resident)
        {
            if (hold) Hold(full, asset, resident);
            Answer(resident);
        }
        else
        {
            // Entered before the load starts, so that Arrive finds the entry however soon the
            // answer comes.
            pending = mLoadingAssetsCbMap[full] = new(shared, hold);
            if (callback is not null) pending.Callers.Add(callback);
            Game.Load.Asset<Template>(package, asset).For(null, template => Arrive(full, asset, pending, template?.Root));
        }

        void Answer(Node? template)
        {
            // With no callback the argument is not evaluated either, so a request that only wants
            // the template held makes no copy.
            if (shared) callback?.Invoke(Single(full, asset, template));
            else callback?.Invoke(InstantiateFromGameObjectRef(template));
        }
    }

    void Arrive(string full, string asset, Pending pending, Node? template)
    {
        // Drops the answer of a load that Clear has forgotten, even if the same key has been
        // requested again since. Records compare by value, but each Pending has its own Callers
        // list, which compares by reference, so two loads never pass for one another.
        if (mLoadingAssetsCbMap.GetValueOrDefault(full) != pending) return;
        // Out of the map before anyone is called: a caller that asks for the same key again would
        // otherwise add to the list while the loop below runs through it.
        mLoadingAssetsCbMap.Remove(full);
        if (pending.Hold) Hold(full, asset, template);
        // Made once before the loop, so that all callers get the same object; unshared callers get
        // a copy each inside it.
        var single = pending.Shared ? Single(full, asset, template) : null;
        foreach (var caller in pending.Callers)
            try { caller(pending.Shared ? single : InstantiateFromGameObjectRef(template)); }
            catch (Exception problem) { Journal.Exception(problem, full); }
    }

    void Hold(string full, string asset, Node? template)
    {
        mGameObjectRefCache[full] = template;
        AddShortName(asset, full);
    }

    Node? Single(string full, string asset, Node? template)
    {
        // Needed besides the call in Hold, because a single instance can exist without a held
        // template.
        AddShortName(asset, full);
        return mOneInstanceOnlyGos[full] = InstantiateFromGameObjectRef(template);
    }

    /// <summary>Gives a copy of each template, in the order of the names, when the last one is there.</summary>
    public void LoadMultiGameObjects(string packageName, string[]? assetNames,
        ResMgr.MultiGameObjectLoaderCallback? callback, bool autoCacheRef)
    {
        if (assetNames is null) return;
        var (all, left) = (new Node?[assetNames.Length], assetNames.Length);
        for (var i = 0; i < all.Length; i++)
        {
            // The loop has one i for all its rounds, so a callback that comes later would see its
            // final value; place keeps the index of this round.
            var place = i;
            LoadGameObject(packageName, assetNames[i], go =>
            {
                all[place] = go;
                // Answers may come in any order, even inside the loop. Since left starts at the
                // full length, three names count 3, 2, 1, 0 and only the last answer calls back.
                if (--left == 0) callback?.Invoke(all);
            }, autoCacheRef);
        }
    }

    public Node? GetCachedAsset(string packageName, string assetName) =>
        mGameObjectRefCache.GetValueOrDefault(Full(packageName, assetName)).IfAlive();
    public Node? GetCachedAsset(string assetName) =>
        FullOf(assetName) is { } full ? mGameObjectRefCache.GetValueOrDefault(full).IfAlive() : null;
    /// <summary>
    /// True also for a held null, where GetCachedAsset gives null: this tells "known to be missing"
    /// from "never held".
    /// </summary>
    public bool HasCachedAsset(string packageName, string assetName) => mGameObjectRefCache.ContainsKey(Full(packageName, assetName));
    public bool HasCachedAsset(string assetName) => FullOf(assetName) is { } full && mGameObjectRefCache.ContainsKey(full);
    public Node? GetOneInstanceGo(string packageName, string assetName) =>
        mOneInstanceOnlyGos.GetValueOrDefault(Full(packageName, assetName)).IfAlive();
    public Node? GetOneInstanceGo(string assetName) =>
        FullOf(assetName) is { } full ? mOneInstanceOnlyGos.GetValueOrDefault(full).IfAlive() : null;

    /// <summary>An inactive copy with the name of its template.</summary>
    public static Node? InstantiateFromGameObjectRef(Node? goRef) => goRef.IfAlive()?.Copy(active: false);

    public void AddShortName(string assetName, string fullName)
    {
        if (mShortNameMap is null) return;
        if (!mShortNameMap.TryGetValue(assetName, out var names)) mShortNameMap[assetName] = names = [];
        // A load that is both held and shared comes here twice with the same full name; a second
        // entry would make FullOf warn of an ambiguity that is none.
        if (!names.Contains(fullName)) names.Add(fullName);
    }

    string? FullOf(string assetName)
    {
        if (mShortNameMap?.GetValueOrDefault(assetName) is not { } names) return null;
        if (names.Count > 1) Journal.Warn($"asset short name {assetName}, more than one asset");
        // The list is never empty, as AddShortName fills it as soon as it makes it. Among several,
        // the one registered first wins.
        return names[0];
    }

    /// <summary>Forgets everything; what is on its way reaches nobody.</summary>
    public void Clear()
    {
        mLoadingAssetsCbMap.Clear();
        mGameObjectRefCache.Clear();
        // Single instances are destroyed with the helper's caches; templates and the copies given
        // to single callers are only let go.
        foreach (var single in mOneInstanceOnlyGos.Values) single.IfAlive()?.Destroy();
        mOneInstanceOnlyGos.Clear();
        mShortNameMap?.Clear();
    }
}
