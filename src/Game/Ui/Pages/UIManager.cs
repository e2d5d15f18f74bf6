namespace Velmora.Game;

/// <summary>
/// Opens and closes pages by their id. Open pages lie on a stack whose top is the current page; below them lies one screen.
/// </summary>
[Scripted]
public sealed partial class UIManager : Component, IDisposable
{
    const string TAG = "UIMgr";
    const int MAX_PAGES = 12;

    static UIManager? instance;
    /// <summary>It is made when it is first needed in a world.</summary>
    public static UIManager Instance => instance is { IsAlive: true } known && known.home == World.Current ? known : Make();
    public static bool IsValid => instance.IsAlive();

    readonly World home = World.Current;
    readonly Dictionary<int, UIBasePage.UIPageCreator> creators = [];
    readonly Dictionary<int, UIBasePage> pool = [];
    readonly List<UIBasePage> stack = [];
    // The page or screen on its way; until it is seen or given up no other opens.
    UIBasePage? opening;
    // It has left the stack, and those that it covered are just being shown again.
    UIBasePage? closing;

    static UIManager Make()
    {
        var root = new Node("GameUIRoot");
        World.Current.Scenes.Keep(root);
        return root.Add(instance = new());
    }

    protected override void OnCreated()
    {
        BuildRoot();
        foreach (var entry in Registry.Of<PageAttribute>())
        {
            var page = (PageAttribute)entry.Attribute;
            if (page.InWorkshop && !Workshop.IsOpen) continue;
            RegisterPage(page.Id, () =>
            {
                var made = (UIBasePage)entry.Create!();
                page.Configure(made);
                return made;
            });
        }
    }

    /// <summary>The first creator of an id stays.</summary>
    public void RegisterPage(int pageId, UIBasePage.UIPageCreator creator) => creators.TryAdd(pageId, creator);
    public void UnregisterPage(int pageId) => creators.Remove(pageId);
    /// <summary>There is such a page.</summary>
    public bool IsRegistered(int pageId) => creators.ContainsKey(pageId);

    public UIBasePage? CurrentPage => stack.LastOrDefault();
    public int CurrentOpenPageId => CurrentPage?.PageID ?? 0;
    public int PageDepth => stack.Count;
    public bool ExistPage => stack.Count > 0;
    /// <summary>The page that comes back when this one goes has a title bar, too.</summary>
    internal bool HasBarBelow(UIBasePage page) => stack.FindLast(below => below != page) is { TopMenu: not null };
    /// <summary>A page with a ground of its own lies there; windows have none.</summary>
    internal bool IsSceneHidden(UIBasePage? apartFrom = null) =>
        stack.Exists(page => page != apartFrom && page is { IsShow3DBackground: false, IsWindow: false });
    /// <summary>
    /// A page is open or on its way: scenes ignore taps and drags. It stays set for half a second after the last page has closed.
    /// </summary>
    public bool OpeningPage { get; private set; }
    /// <summary>The number of open pages that popups of gained items wait for.</summary>
    public int showNotifyFlag { get; set; }

    /// <summary>The player is being told about the connection: no page but that dialog opens.</summary>
    public bool IsNetworkWarningPopup
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            // Pages that became ready meanwhile come on screen now.
            if (!value) foreach (var page in stack.Append(OpeningScreen).OfType<UIBasePage>().Where(page => page.IsHeldBack)
                .ToArray()) page.Try(page.Show);
        }
    }

    /// <summary>Until the page on its way has come, no other opens.</summary>
    internal bool IsOpening => opening is not null;
    public bool FindPage(int pageID) => stack.Exists(page => page.PageID == pageID);
    public bool HasOpenPage(int pageId) => FindPage(pageId);
    /// <summary>Pages that others cover until those close.</summary>
    public IEnumerable<UIBasePage> HidePages =>
        (closing is null ? stack : stack.Append(closing)).SelectMany(page => page.Covered).Distinct();

    public UIDialogPage? GetMostTopDlg() =>
        stack.FindLast(page => page.PageID is PAGE_ID_DIALOG_OK or PAGE_ID_DIALOG_OKCANCEL) as UIDialogPage is { MostTop: true } dialog
            ? dialog : null;

    public int PageOrderingSort => stack.Select(page => page.SortingOrder).Append(1).Max();
    /// <summary>An order above all other pages. Dialogs that lie above everything stay there.</summary>
    public int GetNextPageOrderingSort(UIBasePage curPage)
    {
        var place = stack.LastIndexOf(curPage);
        return 5 + stack.Where((page, i) => page != curPage && !(i > place && place >= 0 && page is UIDialogPage { MostTop: true }))
            .Select(page => page.SortingOrder).Append(0).Max();
    }

    public Controller? GetAnimatorController(int animType) => animType switch
    {
        UIBasePage.ANIM_FADEIN => Movement("page_fade_in"),
        UIBasePage.ANIM_FADEOUT => Movement("page_fade_out"),
        UIBasePage.ANIM_TOPIN => Movement("page_from_top"),
        UIBasePage.ANIM_LEFTIN => Movement("page_from_left"),
        UIBasePage.ANIM_SCALEIN => Movement("page_grow"),
        UIBasePage.ANIM_RIGHTOUT => Movement("page_to_right"),
        _ => null,
    };
    static Controller? Movement(string name) => Kit.Current.Controllers.GetValueOrDefault(name);

    /// <summary>Whether the player has reached a function of the game.</summary>
    public bool CheckFunction(int id) => GameMgr.Player.FunctionOpen.CheckFunction(id);
    /// <summary>The same for somebody who wants to go there now: what is closed says when it opens.</summary>
    public bool MayEnter(int id)
    {
        if (CheckFunction(id)) return true;
        MessagePopUp(GameMgr.Player.FunctionOpen.FunctionSpecUnLockDes(id));
        return false;
    }

    protected override void OnFrame()
    {
        notices.Step(Clock.Delta);
        spinner.Step(Clock.RealDelta);
        ServeScenes();
        // Whoever is there, or gone, keeps nobody else from opening.
        if (opening is { Opening: null } over)
        {
            Log.w("{0} was still taken for a page on its way", over);
            Idle(over);
        }
        if (opening is { Opening: { } due } late && !IsNetworkWarningPopup && (due.Waited += Clock.RealDelta) > Opening.Patience)
        {
            Log.w("{0} was not ready in time", late);
            late.GiveUp();
        }
    }

    /// <summary>Ends all pages before the game ends or starts over.</summary>
    public void Dispose()
    {
        if (!IsAlive || Node.IsDoomed) return;
        opening = null;
        foreach (var page in stack.Concat(pool.Values).Append(CurrentScreen).Append(OpeningScreen).Append(previous).OfType<UIBasePage>()
            .Distinct().ToArray()) page.Dispose();
        stack.Clear();
        pool.Clear();
        creators.Clear();
        dispatcher.Dispose();
        if (instance == this) instance = null;
        Node.Destroy();
    }
}
