using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class ResidentTests : ResourceTest
{
    const string box = "<page><box name='Body'/></page>";
    void Hear(Node? go) => heard.Add(go?.Name ?? "none");
    void Wait(float seconds) { for (var end = World.Clock.Now + seconds; World.Clock.Now < end; ) World.Step(0.1); }

    [Fact]
    public void ModelsStayAtHandWhileTheirPackagesClose()
    {
        packages.Add("monster/crab", $"Crab.xml={box}", $"Gull.xml={box}");
        Begin();
        var cache = CacheResPoolMgr.Instance;
        cache.LoadModel("Monster/Crab", "Crab", Hear);
        cache.LoadModel("monster/crab", "Crab", Hear);
        cache.LoadModel("monster/crab", "Whale", _ => heard.Add("called for nothing"));
        var whale = Load.Model("monster/crab", "Whale").For(null, Hear);
        Until(() => heard.Count == 3 && whale.Done);
        Assert.Equal(["Crab", "Crab", "none"], heard.Order(StringComparer.Ordinal));
        cache.LoadModel("monster/crab", "Crab", Hear);
        Assert.Equal((4, 0), (heard.Count, manager.LoadMonsterAsset("Crab", null) == 0 ? 1 : 0));
        Wait(1.2f);
        Assert.Null(manager.GetAssetBundle("monster/crab"));
        Assert.True(cache.GetCachePrefab("monster/crab", "Crab").IsAlive());
        Assert.Null(cache.GetCachePrefab("Monster/Crab", "Crab"));
        // An idle one goes after two minutes, but not one that has been used since.
        cache.LoadModel("monster/crab", "Gull", Hear);
        Until(() => heard.Count == 5);
        Wait(100);
        _ = cache.GetCachePrefab("monster/crab", "Crab");
        Wait(30);
        Assert.Equal((true, false),
            (cache.GetCachePrefab("monster/crab", "Crab") is not null, cache.GetCachePrefab("monster/crab", "Gull") is not null));
    }

    [Fact]
    public void EffectsAboveTheLimitGoLongestUnusedFirst()
    {
        var most = DeviceInfo.m_DeviceState == DeviceInfo.eDeviceState.BAD_DEVICE ? 10 : 15;
        var names = Enumerable.Range(0, most + 2).Select(i => $"Glow{i}").ToArray();
        packages.Add("effect-ui", [.. names.Select(name => $"{name}.xml={box}")]);
        Begin();
        var cache = CacheResPoolMgr.Instance;
        // So many may stay, whenever they are counted.
        var first = names[..most];
        cache.PreloadUIEffect(first);
        Until(() => first.All(cache.HasUIEffect));
        Wait(0.2f);
        foreach (var name in first.Where(name => name is not ("Glow3" or "Glow9"))) cache.LoadUIEffect(name);
        cache.PreloadUIEffect(names[most..]);
        Until(() => names[most..].All(cache.HasUIEffect));
        Wait(5);
        Assert.Equal(most, names.Count(cache.HasUIEffect));
        Assert.False(cache.HasUIEffect("Glow3") || cache.HasUIEffect("Glow9"));
    }

    [Fact]
    public void OneLoaderServesManyCallers()
    {
        packages.Add("ui/battle", $"Blade.xml={box}", $"Smoke.xml={box}").Add("ui/other", $"Blade.xml={box}", $"Late.xml={box}");
        Begin();
        var loader = new ResLoaderHelper(enableShortName: true);
        Node? own = null, other = null;
        loader.LoadGameObject("ui/battle", "Blade", go => own = go, autoCacheRef: true);
        loader.LoadGameObject("ui/battle", "Blade", go => other = go, autoCacheRef: false);
        var singles = new List<Node?>();
        for (var i = 0; i < 3; i++) loader.LoadOneInstanceGameObject("ui/battle", "Smoke", singles.Add, autoCacheRef: false);
        Until(() => !loader.IsLoading);
        Assert.Equal(("Blade", false, false), (own!.Name, own.IsActive, own == other));
        Assert.True(singles.Count == 3 && singles[0] is not null && singles.All(go => go == singles[0]));
        Assert.True(loader.HasCachedAsset("Blade"));

        loader.LoadMultiGameObjects("ui/battle", ["Smoke", "Missing", "Blade"],
            all => heard.AddRange(all.Select(go => go?.Name ?? "none")), autoCacheRef: true);
        loader.CacheAsset("ui/other", "Blade");
        Until(() => !loader.IsLoading);
        Assert.Equal(["Smoke", "none", "Blade"], heard);

        loader.LoadGameObject("ui/other", "Late", Hear, autoCacheRef: true);
        loader.Clear();
        Frames(20);
        Assert.Equal((3, false, null), (heard.Count, loader.HasCachedAsset("Blade"), loader.GetOneInstanceGo("Smoke")));
    }

    [Fact]
    public void TrackedLoadsCanBeWaitedFor()
    {
        packages.Add("ui/battle", $"Blade.xml={box}");
        Begin();
        LoadTrackMgr.Instance.EnableAutoTrack("battle");
        manager.LoadGameObjectAsset("ui/battle", "Blade", Hear);
        Load.One("ui/battle", "Blade").For(null, Hear);
        LoadTrackMgr.Instance.DisableAutoTrack("battle");
        Assert.True(LoadTrackMgr.Instance.IsLoading("battle"));
        Until(() => !LoadTrackMgr.Instance.IsLoading("battle"));
        Assert.Equal(2, heard.Count);
        LoadTrackMgr.Instance.ClearTrack("battle");
    }

    [Fact]
    public void TheSettingsComeFromTheScripts()
    {
        const string settings = """
            UICacheEffects = { "Glow" }; UIResidentIDs = { "7", "12" }; UICachePackages = { uieffectAB = "effects" }; UIPreload = { "TopMenu" }
            CacheTreshold = { Good_MaxModelNum = "3", Good_MaxUIEffectNum = "4", Normal_MaxModelNum = "3", Normal_MaxUIEffectNum = "4" }
            """;
        GameMgr.Instance.LuaMgr = new(path => path.StartsWith("common/CacheResource") ? settings : null);
        packages.Add("effects", $"Glow.xml={box}").Add("ui/commprefab", $"TopMenu.xml={box}");
        Begin();
        var cache = CacheResPoolMgr.Instance;
        cache.InitCfg();
        cache.Preload();
        cache.PreloadUIEffect("Glow");
        Until(() => cache.HasUIEffect("Glow") && cache.CreateTopMenu() is not null);
        cache.UnloadUIEffect("Glow");
        Assert.Equal((true, true, false), (cache.HasUIEffect("Glow"), cache.IsResidentPage(12), cache.IsResidentPage(3)));
        _ = new Node("TopMenuRoot", new Node("GameUIRoot"));
        var menu = cache.CreateTopMenu();
        cache.GarbageTopMenu(menu);
        Assert.Same(menu, cache.CreateTopMenu());
    }

    [Fact]
    public void ScriptsLoadWithTheirTable()
    {
        packages.Add("ui/battle", $"Blade.xml={box}")
            .Add("map/beach", "scenes/Beach.xml=<page><MountModel/><box name='CameraContainer'><box name='Camera'/></box></page>",
                $"List.xml=<page><box name='Effect'><EffectPreload preload-effects='Spark, ui/battle:Blade'/></box></page>")
            .Add("fight-effect", $"Spark.xml={box}");
        Begin();
        using var lua = new Lua();
        lua.Run("""
            page = { seen = {} }
            local function see(self, what) table.insert(self.seen, what) end
            local loader = ResMgr.Instance
            loader:LoadGameObjectAsset("ui/battle", "Blade", page, function(self, go) see(self, go and "one") end)
            loader:LoadMultiGameObjectAsset("ui/battle", { "Blade", "Missing" }, page, function(self, all) see(self, (all[1] and "two") .. tostring(all[2])) end)
            loader:LoadPreLoadAssets("map/beach", "List", page, function(self) see(self, "preloaded") end)
            loader:LoadLevelAdditiveAsync("map/beach", "Beach", page, function(self) see(self, "beach") end)
            loader:LoadLevelAdditiveAsync("map/beach", "Nowhere", page, function(self) see(self, "nowhere") end)
            """);
        Until(() => lua.Get<LuaTable>("page.seen")!.Count == 5);
        Assert.Equal(["beach", "nowhere", "one", "preloaded", "twonil"], lua.Get<string[]>("page.seen")!.Order(StringComparer.Ordinal));
        Assert.NotNull(World.Scenes.Find("Beach"));
        Assert.True(World.Scenes.FindActive("CameraContainer/Camera") is not null && World.Scenes.Any<MountModel>() is not null);
        Frames(2);
        Assert.Null(World.Scenes.FindActive("PreLoad"));
        Assert.Null(manager.GetAssetBundle("map/beach"));
    }
}
