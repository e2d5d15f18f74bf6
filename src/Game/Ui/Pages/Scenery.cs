using System.Collections;

namespace Velmora.Game;

/// <summary>What lies behind the pages: the scene, and the main screen with its buttons.</summary>
sealed class Scenery
{
    readonly UIManager pages;
    readonly Shared hidden;
    readonly List<Camera> resting = [];

    public Scenery(UIManager pages)
    {
        this.pages = pages;
        hidden = new("the scene behind pages", on =>
        {
            UIUtility.SetOceanEnabled(on ? 0 : 1);
            if (!on) Wake();
        });
    }

    static Scenes Scenes => World.Current.Scenes;
    static Camera? Eye(string place, string name) => Scenes.FindActive(place)?.Find<Camera>(name);
    static bool Sees(string world) => Eye(world, "WorldCamera") is { Enabled: true };
    static bool HasCity => GameMgr.Instance?.LuaMgr is { IsAlive: true } lua && lua.Get<object>("MainCity.Instance") is not null;
    static bool SceneIsSeen => GameMgr.Instance.IsInMainCity ? Eye("CameraContainer", "Camera") is { Enabled: true }
        : Sees("World") || Sees("ExpWorld") || Sees("AllianceWorld");

    Node? MainScreen => pages.UIRoot.Find("UIMainScreen");
    public void ShowMainScreen(bool on) => MainScreen?.Active = on;
    /// <summary>
    /// Where pages have their way back the harbour has the captain: the second of two quick presses was not meant for him. All others
    /// serve at once.
    /// </summary>
    public void MainScreenIsBack() => MainScreen?.Find("MainCityUIScreen/GrpPlayer")?.Need<Group>().Rest(0.5);

    /// <summary>Lets the cameras of the scene rest as long as the page holds on to it.</summary>
    public Hold Hide(UIBasePage page)
    {
        var hold = hidden.Hold(page);
        foreach (var camera in (Scenes.FindActive("CameraContainer")?.Below<Camera>() ?? []).Append(Eye("World", "WorldCamera"))
            .OfType<Camera>().ToArray())
            if (camera.Enabled)
            {
                camera.Enabled = false;
                resting.Add(camera);
            }
        return hold;
    }

    void Wake()
    {
        foreach (var camera in resting) if (camera.IsAlive) camera.Enabled = true;
        resting.Clear();
    }

    /// <summary>The first page that hides the scene hides the main screen as well.</summary>
    public void PageOpened(UIBasePage page)
    {
        if (!page.IsShow3DBackground && !pages.IsSceneHidden(apartFrom: page) && HasCity && SceneIsSeen) pages.Run(HideMainScreen(page));
    }

    IEnumerator HideMainScreen(UIBasePage page)
    {
        EventMgr.Raise(EID_OPEN_PAGE, 0);
        // The signs of the city would hang before a stage that lies behind the page.
        yield return Wait.Until(() => page.IsShow && page.Node.Get<IStage>() is not null, 0.5f);
        if (pages.IsSceneHidden()) ShowMainScreen(false);
    }

    /// <summary>Called before the page leaves the stack.</summary>
    /// <param name="top">The uppermost page.</param>
    public void PageClosed(UIBasePage? top)
    {
        if (top is null || MainScreen is not { } screen || !HasCity) return;
        if (top.PageID != PAGE_ID_THE_WORLD_OF_ADVENTURE && (screen.Active || pages.IsSceneHidden(apartFrom: top) || !SceneIsSeen)) return;
        EventMgr.Raise(EID_CLOSE_PAGE, 0);
        if (!top.Ignore3DBackground) screen.Active = true;
    }
}
