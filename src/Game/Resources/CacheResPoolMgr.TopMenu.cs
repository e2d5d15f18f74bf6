namespace Velmora.Game;

partial class CacheResPoolMgr
{
    readonly Dictionary<string, Node> mPreloadPrefabDict = [];
    readonly List<string> mPreloadResList = [];
    readonly List<int> mUIResidentIDList = [];
    readonly Stack<Node> mTopMenuStack = [];
    bool bInitCfg, bPreload;

    /// <summary>Reads the settings that come with the scripts. What is missing there stays as it is.</summary>
    public void InitCfg()
    {
        if (bInitCfg || GameMgr.Instance?.LuaMgr is not { IsAlive: true } lua) return;
        lua.RunFile("common/CacheResource");
        Take(mNeedCacheUIEffectSet, "UICacheEffects", name => name);
        Take(mUIResidentIDList, "UIResidentIDs", int.Parse);
        mUIEffectPackageName = lua.Get<string>("UICachePackages.uieffectAB") ?? mUIEffectPackageName;
        var tier = DeviceInfo.m_DeviceState == DeviceInfo.eDeviceState.GOOD_DEVICE ? "Good" : "Normal";
        if (lua.Get<string>($"CacheTreshold.{tier}_MaxModelNum") is { } model) models.Most = int.Parse(model);
        if (lua.Get<string>($"CacheTreshold.{tier}_MaxUIEffectNum") is { } effect) effects.Most = int.Parse(effect);
        Take(mPreloadResList, "UIPreload", name => name);
        bInitCfg = true;

        void Take<T>(List<T> list, string table, Converter<string, T> read)
        {
            if (lua.Get<string[]>(table) is not { } found) return;
            list.Clear();
            list.AddRange(Array.ConvertAll(found, read));
        }
    }

    /// <summary>Loads the templates that every page shares. The first call that has something to load counts.</summary>
    public void Preload()
    {
        if (bPreload || mPreloadResList.Count == 0) return;
        bPreload = true;
        ResMgr.Instance?.LoadMultiGameObjectAssetRef("ui/commprefab", [.. mPreloadResList], templates =>
        {
            foreach (var template in templates) if (template is not null) mPreloadPrefabDict.TryAdd(template.Name, template);
        });
    }

    public Node? FindPreloadPrefab(string name) => mPreloadPrefabDict.GetValueOrDefault(name);

    /// <summary>Whether a page survives the clean-ups of the page manager.</summary>
    public bool IsResidentPage(int pageId) => mUIResidentIDList.Contains(pageId);

    /// <summary>Hides the menus that wait for their next page.</summary>
    public Node? TopMenuRoot
    {
        get
        {
            if (field.IfAlive() is not null) return field;
            field = World.Current.Scenes.FindActive("GameUIRoot")?.Find("TopMenuRoot");
            field?.Active = false;
            return field;
        }
    }

    /// <summary>A used menu, or a new one; none while the template is on its way.</summary>
    public Node? CreateTopMenu()
    {
        if (FindPreloadPrefab("TopMenu") is not { } template) return null;
        while (mTopMenuStack.TryPop(out var used)) if (used.IsAlive) return used;
        return template.Copy();
    }

    public void GarbageTopMenu(Node? menu)
    {
        if (!menu.IsAlive()) return;
        if (TopMenuRoot is not { } root) { menu.Destroy(); return; }
        menu.SetParent(root, keepWorld: false);
        mTopMenuStack.Push(menu);
    }

    public void CleanTopMenu() { while (mTopMenuStack.TryPop(out var menu)) menu.Destroy(); }
}
