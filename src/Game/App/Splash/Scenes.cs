namespace Velmora.Game;

/// <summary>The scenes of the start: a moment for the publisher, the splash with its search for updates, the game itself.</summary>
static class StartScenes
{
    [Scene("sdk")]
    internal static void Sdk(Scene scene) => new Node("RegisterSDK").Add<RegisterSDK>();

    [Scene("Splash")]
    internal static void Splash(Scene scene)
    {
        new Node("FetchZUVConfig").Add<FetchZUVConfig>();
        new Node("CheckDevice").Add<CheckDevice>();

        var pages = OpenPages();
        var update = new Node("VersionCheck");
        var check = new VersionCheck { mPageBody = Page(pages, "VersionCheck", update, order: 0) };
        update.Add(check);

        var view = Page(pages, "SplashView", null, order: 1);
        var splash = new Node("SplashScreen", view);
        splash.Add(new SplashScreen { FirstLogo = view.Find<Graphic>("LogoFirst"), SecondLogo = view.Find<Graphic>("LogoSecond") });
        pages?.Close(withObjects: false);
    }

    // The packages of the game are not open yet.
    static Package? OpenPages() => Package.Open("ui/splash", Path.Combine(Platform.BaseAssetBundleUrl, "ui/splash.bin"));

    static Node Page(Package? pages, string name, Node? under, int order)
    {
        var surface = under is null ? new Node(name) : new Node(name, under);
        surface.LocalScale = new(1 / Drawing.UnitsPerWorld);
        surface.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        surface.Add(new Surface { SortOrder = order });
        surface.Add<GraphicRaycaster>();
        return pages?.Load<Template>(name)?.Root.Copy(surface) ?? surface;
    }

    [Scene("init")]
    internal static void Init(Scene scene)
    {
        // The same picture stays until the login screen has a scene.
        var pages = OpenPages();
        VersionCheck.Silence(Page(pages, "VersionCheck", null, order: 0));
        pages?.Close(withObjects: false);

        var game = new Node("GameMgr");
        new Node("ResMgr", game).Add<ResMgr>();
        new Node("MusicMgr", game).Add<MusicMgr>();
        game.Add<GameMgr>();
    }
}
