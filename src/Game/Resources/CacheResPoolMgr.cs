namespace Velmora.Game;

/// <summary>
/// Keeps the templates of models and interface effects that are shown again and again. It hands out copies;
/// what nobody has used for a while is forgotten.
/// </summary>
public sealed partial class CacheResPoolMgr
{
    static CacheResPoolMgr? s_Instance;
    public static CacheResPoolMgr Instance => s_Instance ??= new();

    readonly TemplateShelf models = new(), effects = new();
    // Model packages that are closed half a second after their last load.
    readonly OrderedDictionary<string, double> mLoadedPkgList = [];
    double mLastCheckTime, mCheckLoadedPkgTime;
    const float mInternalCheckTime = 4;

    static double Now => World.Current.Clock.Now;

    CacheResPoolMgr()
    {
        models.Most = effects.Most = DeviceInfo.m_DeviceState == DeviceInfo.eDeviceState.BAD_DEVICE ? 10 : 15;
        Listen(this, EID_FTEAM_FELLOWSWITCH, OnFellowSwitch);
    }

    /// <summary>
    /// Gives a new instance of a model; inside the call if its template is held. Where there is no such model, nobody is called.
    /// </summary>
    public void LoadModel(string packageName, string assetName, ResMgr.GameObjectLoaderCallback? callBack)
    {
        if (callBack is not null) Fetch(packageName, assetName, template =>
        {
            if (template is not null) callBack(New(template, assetName));
        });
    }

    /// <summary>Gives the template of a model, or none. Everyone who asks is answered.</summary>
    internal void Fetch(string packageName, string assetName, Action<Node?> then)
    {
        packageName = packageName.ToLowerInvariant();
        var key = $"{packageName}/{assetName}";
        if (models.Find(key) is { } held) { then(held); return; }
        models.Wait(key, then);
        Load.Asset<Template>(packageName, assetName).For(this, template =>
        {
            if (this == s_Instance) mLoadedPkgList[packageName] = Now;
            models.Answer(key, template?.Root);
        });
    }

    /// <summary>The held template itself, by the names exactly as they were loaded.</summary>
    public Node? GetCachePrefab(string packageName, string assetName) => models.Find($"{packageName}/{assetName}");
    public void UnloadModel(string packageName, string assetName) => models.Remove($"{packageName}/{assetName}");

    static Node New(Node template, string name)
    {
        var copy = template.Copy();
        copy.Name = name;
        return copy;
    }

    /// <summary>Called at every fixed step.</summary>
    internal static void Step() => s_Instance?.Update();
    void Update()
    {
        if (Now - mLastCheckTime >= mInternalCheckTime)
        {
            models.Sweep();
            effects.Sweep();
            mLastCheckTime = Now;
        }
        if (mLoadedPkgList.Count == 0 || Now - mCheckLoadedPkgTime <= 0.5f) return;
        foreach (var (package, loaded) in mLoadedPkgList.ToArray())
            if (Now - loaded > 0.5f)
            {
                ResMgr.Instance?.ReleasePackage(package);
                mLoadedPkgList.Remove(package);
            }
        mCheckLoadedPkgTime = Now;
    }

    // Whoever leaves the line-up is hardly looked at again.
    void OnFellowSwitch(CoreEvent e)
    {
        if (GameMgr.Instance?.LocalPlayerInfo is not { } player || e.Text.Split('|') is not ["0", var gone, ..]
            || !int.TryParse(gone, out var hero) || hero == 0) return;
        var model = player.GetFellowMemberPrefabName(hero);
        UnloadModel("monster/" + model, model);
        UnloadModel("monster/" + model, model.Replace("Skin", "heroshow").Replace("skin", "heroshow"));
    }

    /// <summary>Forgets all templates before the scene changes.</summary>
    public void Clean()
    {
        models.Clear();
        effects.Clear();
        CleanTopMenu();
    }

    /// <summary>Ends the cache; the next use begins with a new one.</summary>
    public static void Dispose()
    {
        if (s_Instance is not { } old) return;
        s_Instance = null;
        old.Clean();
        old.models.Close();
        old.effects.Close();
        Load.DropAll(old);
        StopListening(old);
    }
}
