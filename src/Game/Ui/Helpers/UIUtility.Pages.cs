namespace Velmora.Game;

// What the scripts need to lead a player through pages that they did not write.
partial class UIUtility
{
    static UIManager Pages => UIManager.Instance;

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

    public static TutorialButton[]? GetAllTutorialBtnsOnCurrentPage(bool includeInactive) =>
        Pages.CurrentPage?.GetAllTutorialButtons(includeInactive);
    public static TutorialButton[]? GetAllTutorialBtnsOnCurrentScene(bool includeInactive) =>
        Pages.CurrentScreen?.GetAllTutorialButtons(includeInactive);
    /// <summary>Those of the page on top; only without a page those of the screen.</summary>
    public static TutorialButton[]? GetAllTutorials(bool includeInactive) =>
        GetAllTutorialBtnsOnCurrentPage(includeInactive) ?? GetAllTutorialBtnsOnCurrentScene(includeInactive);

    public static DungeonItem CreateDungeonItem(int sceneId, int dungeonId) => new(sceneId, dungeonId);
}
