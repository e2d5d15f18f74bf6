using System.Collections;
using Velmora.Wire;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class LoadTrackMgr
{
    public void RemoveAutoTrackTask(int taskId) => Current?.Remove(taskId);
}

partial class ResLoaderHelper
{
    /// <summary>Whether templates are also found by their asset name alone.</summary>
    public bool EnableShortName
    {
        get => mShortNameMap is not null;
        set
        {
            mShortNameMap = value ? [] : null;
            foreach (var full in mGameObjectRefCache.Keys.Concat(mOneInstanceOnlyGos.Keys)) AddShortName(full.Split(':')[1], full);
        }
    }

    public bool IsLoadingAsset(string packageName, string assetName) => mLoadingAssetsCbMap.ContainsKey(Full(packageName, assetName));

    /// <summary>Ends the single instance and forgets its template.</summary>
    public void DestoryOneInstanceGameObject(string packageName, string assetName)
    {
        var full = Full(packageName, assetName);
        if (!mOneInstanceOnlyGos.Remove(full, out var single)) return;
        single.IfAlive()?.Destroy();
        mGameObjectRefCache.Remove(full);
        mLoadingAssetsCbMap.Remove(full);
        if (mShortNameMap?.GetValueOrDefault(assetName) is { } names && names.Remove(full) && names.Count == 0)
            mShortNameMap.Remove(assetName);
    }

    public Node? InstantiateCachedGameObject(string packageName, string assetName) =>
        InstantiateFromGameObjectRef(GetCachedAsset(packageName, assetName));

    public Node? InstantiateCachedGameObject(string assetName) => InstantiateFromGameObjectRef(GetCachedAsset(assetName));
    public bool HasOneInstanceGo(string packageName, string assetName) => mOneInstanceOnlyGos.ContainsKey(Full(packageName, assetName));
}

partial class ResMgr
{
    public int LoadPriorGameObjectRefAsset(string packageName, string assetName, GameObjectLoaderCallback? cb) =>
        One(packageName, assetName, To(cb, AsIs), prior: true);

    public int LoadMultiGameObjectRefAsset(string packageName, string[]? assetNames, MultiGameObjectLoaderCallback? cb) =>
        Many(packageName, assetNames, To(cb, AsIs));

    public int LoadTextureAsset(string packageName, string assetName, TextureLoaderCallback? cb) =>
        One<Texture>(packageName, assetName, cb is null ? null : texture => cb(texture));

    /// <summary>A material of the caller's own.</summary>
    public int LoadMaterialAsset(string packageName, string assetName, MaterialLoaderCallback? cb) =>
        One<Material>(packageName, assetName, cb is null ? null : material => cb(material?.Copy()));

    public int LoadResourceGameObjectAsset(string assetName, GameObjectLoaderCallback? cb) => LoadGameObjectAsset("", assetName, cb);

    /// <summary>Opens the packages that the whole game uses, one after the other.</summary>
    public IEnumerator LoadAllCommonAsset(string[] packages)
    {
        mbLoading = true;
        try { foreach (var package in packages) yield return LoadCommonAsset(package); }
        finally { mbLoading = false; }
        EventMgr.Raise(EID_COMMONRES_LOADED, 0);
    }

    public void ForceReleasePackage(string pkg) => ReleasePackage(pkg, true);
    public void LoadEmptyLevel(string name) => LoadLevel(name);
    public void ReleaseCacheSprite(string packageName) => GetAssetBundle(packageName)?.Forget();
    public bool ExistAssetBuild(string assetName) => m_SavedAssetBundles.Values.Any(package => package.Contains(assetName));

    /// <summary>A template at once; its package is opened and kept if need be.</summary>
    public Node? LoadGoAssetSync(string package, string name)
    {
        if (!m_SavedAssetBundles.TryGetValue(package, out var open))
        {
            if (!m_TempAssetBundles.TryRemove(package, out open))
                open = PackageFile(package) is { } file ? Package.Open(package, file) : null;
            if (open is null) return null;
            m_SavedAssetBundles[package] = open;
        }
        return AsIs(open.Load<Template>(name));
    }

    public void ClearCache() { }

    public void DumpPackage(string packageName)
    {
        if (m_SavedAssetBundles.TryGetValue(packageName, out var package))
            Journal.Info($"Package [{packageName}] has: {string.Join(", ", package.Paths)}");
    }

    public void DumpPackages() { foreach (var package in m_SavedAssetBundles.Keys.Concat(m_TempAssetBundles.Keys)) Journal.Info(package); }

    /// <summary>Adds the packages of a mapping's text. False for an empty one.</summary>
    public bool parseAssetText(string? assetText)
    {
        if (string.IsNullOrEmpty(assetText)) return false;
        Take(Mapping.Read(assetText));
        return true;
    }

    /// <summary>The package of that name, else the first one whose name begins so and that holds the asset.</summary>
    public string GetValidPackageName(string packageName, string name)
    {
        (packageName, name) = (packageName.ToLowerInvariant(), name.ToLowerInvariant());
        return Mapping.Packages.ContainsKey(packageName) ? packageName
            : Mapping.Packages.Values.FirstOrDefault(
                info => info.Name.StartsWith(packageName, StringComparison.Ordinal) && info.Assets.Contains(name))?.Name ?? packageName;
    }

    /// <summary>A dotted version as one number, its last part in front.</summary>
    public static int ToVersionNumber(string version) =>
        version.Split('.').Reverse().Aggregate(0, (value, part) => value * 10 + int.Parse(part));

    /// <summary>Changes to an empty scene and lets go of everything that the old one used.</summary>
    public void LoadEmptyLevelAsync(string name, LuaTable? self, LuaLevelCallback? cb)
    {
        GameMgr.Instance?.DoSomethingBeforeChangeScene();
        Run(Change());

        IEnumerator Change()
        {
            yield return Wait.Seconds(0.1f);
            yield return World.Scenes.Load(name);
            Clean();
            yield return null;
            yield return Unload();
            MemoryUtil.CollectManagedMem();
            yield return Wait.Seconds(1);
            cb?.Invoke(self);
        }
    }
}

static partial class CustomMatMgr
{
    public static void AddReference(Material? mat)
    {
        if (mat is not null) mCustomMatReferenceDict[mat] = mCustomMatReferenceDict.GetValueOrDefault(mat) + 1;
    }

    public static void RemoveReference(Material? mat)
    {
        if (mat is not null && mCustomMatReferenceDict.ContainsKey(mat)) mCustomMatReferenceDict[mat]--;
    }

    /// <summary>What pages and panels ask for when they begin, and hand back at their end. None has materials of its own.</summary>
    public static Material[]? FetchCustomMat(Node parent) => null;

    public static void RemoveCustomMat(Material[]? customMatList) { }

    public static void CleanAllMats()
    {
        foreach (var (material, count) in mCustomMatReferenceDict.ToArray())
        {
            if (count > 0 || ResMgr.Instance?.ExistAssetBuild(material.Name) == true) continue;
            mCustomMatReferenceDict.Remove(material);
            var texture = material.Has("_SplitAlphaTex") ? "_SplitAlphaTex" : "_MainTex";
            if (material.Has(texture)) material.Set(texture, (Texture?)null);
        }
    }
}

static partial class MemoryUtil
{
    public static void CollectNativeMem() => CollectManagedAndNativeMem();
    public static void CollectManagedAndNativeMem() => ResMgr.Instance?.UnloadUnusedAssets();
    public static void CleanAtlasInBattle() { }
    public static void CleanBattleAtlas() { }
}
