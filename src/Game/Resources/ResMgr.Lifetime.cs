using System.Collections;

namespace Velmora.Game;

partial class ResMgr
{
    public bool IsUnloadingUnused { get; private set; }

    /// <summary>Opens a package for the whole game, without the packages it needs.</summary>
    public IEnumerator LoadCommonAsset(string packageName)
    {
        if (!mIsLoadedResMapping) yield return LoadResMapping();
        if (GetAssetBundle(packageName) is not null) yield break;
        if (mInLoadingPackage.ContainsKey(packageName))
        {
            while (mInLoadingPackage.ContainsKey(packageName)) yield return null;
            yield break;
        }
        var ended = false;
        var task = new LoadAssetbundleTask(packageName, []) { Common = true };
        task.Waiting.Add(_ => ended = true);
        mInLoadingPackage[packageName] = task;
        mAssetbundleLoadTasks.Add(task);
        while (!ended) yield return null;
        if (GetAssetBundle(packageName) is null) Fail($"[{TAG}]:LoadCommonAsset {packageName} failed.");
    }

    public IEnumerator LoadConfig() => LoadCommonAsset("config");

    /// <summary>Closes a package, whoever else still uses it. Its loaded objects stay usable or end with it.</summary>
    public void ReleasePackage(string pkg, bool releaseAsset = false)
    {
        if (m_TempAssetBundles.TryRemove(pkg, out var package) || m_SavedAssetBundles.TryRemove(pkg, out package))
            package.Close(releaseAsset);
    }

    public IEnumerator DelayReleasePackage(string packageName, bool unloadLoadedObjects, float time)
    {
        yield return Wait.Seconds(time);
        ReleasePackage(packageName, unloadLoadedObjects);
    }

    void ReleaseDestroyed()
    {
        if (ReleasePackageOnDestroy.ToReleasePackages.Count == 0) return;
        foreach (var package in ReleasePackageOnDestroy.ToReleasePackages) Run(DelayReleasePackage(package, false, 0.2f));
        ReleasePackageOnDestroy.ToReleasePackages.Clear();
    }

    /// <summary>Closes the temporary packages that nothing under way needs.</summary>
    public void Clean()
    {
        var used = new HashSet<string>();
        foreach (var package in m_TempAssetBundles.Keys.Concat(mInLoadingPackage.Keys))
            if (mInLoadingPackage.ContainsKey(package) || HasInLoaderTask(package)
                || wishes.Any(wish => wish.Uses(package))) Spare(package);
        foreach (var package in m_TempAssetBundles.Keys.ToArray()) if (!used.Contains(package)) ReleasePackage(package);

        void Spare(string package) { if (used.Add(package)) Needs(package).ForEach(Spare); }
    }

    /// <summary>Lets go of everything that nobody uses any more. No request is taken up meanwhile.</summary>
    public void UnloadUnusedAssets() => Run(InternalUnloadUnusedAssets());

    public IEnumerator InternalUnloadUnusedAssets()
    {
        if (IsUnloadingUnused) yield break;
        IsUnloadingUnused = true;
        try
        {
            yield return Unload();
            // Whoever looks at a loading screen misses no frame.
            if (UIManager.Instance is { IsOnTheWay: true }) MemoryUtil.Compact(); else MemoryUtil.CollectManagedMem();
        }
        finally { IsUnloadingUnused = false; }
    }

    IEnumerator Unload()
    {
        foreach (var package in m_SavedAssetBundles.Values.Concat(m_TempAssetBundles.Values)) package.Forget();
        Look.Tidy();
        UIGameObjectPool.Tidy();
        // It holds the pictures and meshes that it has drawn.
        World.Drawing.Painter.Forget(programs: false);
        yield return null;
    }

    /// <summary>Loads a scene at once in place of the others.</summary>
    public void LoadLevel(string name) => World.Scenes.Load(name);

    // These see kept packages only, and open none.
    Package? Kept(string package, string asset) => asset.Length > 0 ? m_SavedAssetBundles.GetValueOrDefault(package) : null;
    public Node? LoadGameObject(string packageName, string assetName) => AsIs(Kept(packageName, assetName)?.Load<Template>(assetName));
    public TextAsset? LoadTextAsset(string packName, string assetName) => Kept(packName, assetName)?.Load<TextAsset>(assetName);
    public Sprite? LoadSprite(string packageName, string assetName) => Kept(packageName, assetName)?.Load<Sprite>(assetName);
    public bool HasSpritePackage(string packageName) => m_SavedAssetBundles.ContainsKey(packageName);
}

/// <summary>Names packages that are closed a moment after its object has been destroyed.</summary>
public sealed class ReleasePackageOnDestroy : Component
{
    internal static List<string> ToReleasePackages { get; } = [];
    public string[] releasePackages { get; set; } = [];

    protected override void OnDestroyed() => ToReleasePackages.AddRange(releasePackages.Except(ToReleasePackages));
}
