namespace Velmora.Game;

// What the scripts need to lead a player through pages that they did not write.
partial class UIUtility
{
    static UIManager Pages => UIManager.Instance;

    /// <summary>Gives a page that a script has built a surface of its own below the root of all pages.</summary>
    public static void InitPage(Node? page)
    {
        if (!page.IsAlive()) return;
        var around = new Node("UI" + page.Name, Pages.UIRoot) { Layer = Math.Max(0, Layers.Number("UI")) };
        around.NeedBox().Size = Pages.UIRoot.NeedBox().Size;
        around.Add<Surface>();
        around.Add<GraphicRaycaster>();
        around.Add<Group>();
        page.SetParent(around, keepWorld: false);
        page.LocalScale = System.Numerics.Vector3.One;
        if (page.NeedBox() is { AnchorMin: { X: 0, Y: 0 }, AnchorMax: { X: 1, Y: 1 } } box) box.Fill();
    }

    /// <summary>The id of a page that only the scripts know; 0 when they don't.</summary>
    public static int LuaPageId(string idName) => GameMgr.Instance.IfAlive()?.LuaMgr?.Get<LuaTable>("LuaPageIDs")?[idName] switch
    {
        long id => (int)id,
        double id => (int)id,
        _ => 0,
    };

    public static void OpenOverlapPage(int pageId, JsonValue? param)
    {
        param ??= new();
        param["overlap"] = true;
        Pages.OpenPage(pageId, param);
    }

    public static Button[]? GetAllButtonsOnCurrentPage(bool includeInactive) => Pages.CurrentPage?.GetAllButtons(includeInactive);
    public static Toggle[]? GetAllTogglesOnCurrentPage(bool includeInactive) => Pages.CurrentPage?.GetAllToggles(includeInactive);
    public static Button[]? GetAllButtonsOnCurrentScene(bool includeInactive) => Pages.CurrentScreen?.GetAllButtons(includeInactive);
    public static Toggle[]? GetAllTogglesOnCurrentScene(bool includeInactive) => Pages.CurrentScreen?.GetAllToggles(includeInactive);
    public static TutorialButton[]? GetAllTutorialBtnsOnCurrentPage(bool includeInactive) =>
        Pages.CurrentPage?.GetAllTutorialButtons(includeInactive);
    public static TutorialButton[]? GetAllTutorialBtnsOnCurrentScene(bool includeInactive) =>
        Pages.CurrentScreen?.GetAllTutorialButtons(includeInactive);
    /// <summary>Those of the page on top; only without a page those of the screen.</summary>
    public static TutorialButton[]? GetAllTutorials(bool includeInactive) =>
        GetAllTutorialBtnsOnCurrentPage(includeInactive) ?? GetAllTutorialBtnsOnCurrentScene(includeInactive);
    public static bool IsPageAnimationOnCurrentPage() => Pages.CurrentPage is { IsPageAnimation: true };
    public static void HideCurrentScreen() => Pages.CurrentScreen?.Hide();

    public static void LoginPlatform(int platform) => LoginParams.PLATFORM = (LOGIN_ENDPOINT_TYPE)platform;

    public static DungeonItem CreateDungeonItem(int sceneId, int dungeonId) => new(sceneId, dungeonId);

    /// <summary>
    /// The stages among the ways to an item, from a text such as "1:2:3,1:2:4": kind, scene and stage. Kinds above 99 are no stages.
    /// </summary>
    public static bool PathfindingParse(string? itemLocation, out DungeonItem[]? dungeonInfo)
    {
        dungeonInfo = string.IsNullOrEmpty(itemLocation) ? null
            : [.. itemLocation.Split(',').Select(way => Array.ConvertAll(way.Split(':'), int.Parse)).Where(way => way[0] <= 99)
                .Select(way => CreateDungeonItem(way[1], way[2]))];
        return dungeonInfo is not null;
    }

    public static void FillSceneTitle(int dungeonID, Picture? img) => Looks.Put(img, "res/atlas_arenaatlas", $"Chapter_{dungeonID % 100}");
}
