using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// The base of every page. A class states its template with <see cref="PageAttribute"/> and its widgets with
/// <see cref="WidgetAttribute"/>, listens in <see cref="InitializePage"/>, and shows its data in <see cref="FillContent"/>,
/// which ends in <see cref="Show"/>. A page of the scripts is an object of this class with functions in its hooks.
/// </summary>
[Scripted]
public partial class UIBasePage : Component, IDisposable, IListener
{
    public const int ANIM_NO = 0, ANIM_FADEIN = 1, ANIM_FADEOUT = 2, ANIM_TOPIN = 4, ANIM_LEFTIN = 8,
        ANIM_SCALEIN = 16, ANIM_RIGHTOUT = 32;

    public delegate UIBasePage UIPageCreator();

    static int s_sequence;

    public UIBasePage()
    {
        PageUniqueID = ++s_sequence;
        // Its frames begin when its widgets are there.
        Enabled = false;
    }

    public int PageID { get; set; }
    public int PageUniqueID { get; }
    /// <summary>0 for a page, 1 for a screen.</summary>
    public virtual int PageType => 0;

    // How it behaves; set before it is opened.
    /// <summary>Templates as "package:name".</summary>
    public string[] StrAssetBundle { get; set; } = [];
    public int PageAnimInType { get; set; }
    public int PageAnimOutType { get; set; }
    public bool IsTop { get; set; }
    public bool IsAutoDispose { get; set; } = true;
    public bool IsShow3DBackground { get; set; } = true;
    public bool Ignore3DBackground { get; set; }
    public bool IsNotify { get; set; }
    /// <summary>It shows one moment, such as a gain: nothing is filled again when it is seen again.</summary>
    public bool FillsOnce { get; set; }
    internal bool TellsOnce { get; set; }

    /// <summary>Survives every clean-up of the pages. The scripts say which ones do.</summary>
    public bool IsResidentPage => CacheResPoolMgr.Instance.IsResidentPage(PageID);
    public bool IsTopPage => Pages.CurrentPage is { } current ? current == this : PageType == 1;

    /// <summary>What it was last opened with.</summary>
    public JsonValue? OpenPara { get; private set; }
    /// <summary>Between the first show and the close, also while another page covers it.</summary>
    public bool IsOpened { get; protected set; }
    public bool IsShow { get; protected set; }
    public bool IsDisposed { get; private set; }

    protected static UIManager Pages => UIManager.Instance;
    protected static LocalPlayerInfoData Player => GameMgr.Player;

    /// <summary>Everything it shows. Null before the first opening.</summary>
    public Node? PageBody { get; private set; }
    /// <summary>Its template, the first one if there are several.</summary>
    protected Node Template => templates[0];
    Node[] templates = [];
    public Surface? canvas { get; private set; }
    Group? group;

    public int SortingOrder { get => canvas?.SortOrder ?? 0; set => canvas?.SortOrder = value; }
    /// <summary>Above all that is there, unless whoever opens the page says where.</summary>
    int WantedOrder => OpenPara?.Int("sortingOrder", 0) is > 0 and var order ? order : Pages.GetNextPageOrderingSort(this) + 2;
    public bool CanvasEnabled { get => canvas is { Enabled: true }; set => canvas?.Enabled = value; }

    /// <summary>Set while it is being opened.</summary>
    internal Opening? Opening { get; set; }
    /// <summary>Pages that were hidden for this one and come back when it closes.</summary>
    internal List<UIBasePage> Covered { get; } = [];

    Vector2? offset;
    /// <summary>An inset that the scripts may set for each page.</summary>
    public Vector2 BodyOffset
    {
        get
        {
            if (!asked && GameMgr.Instance?.LuaMgr is { IsAlive: true } lua && lua.Get<LuaFunction>("GetUIPageBodyOffset") is { } ask)
            {
                asked = true;
                if (ask.Call(PageID) is [Vector2 found, ..]) offset = found;
            }
            return offset ?? default;
        }
        set => offset = value;
    }
    bool asked;

    bool IListener.Hears(When when) => when switch { When.Shown => IsShow, When.Waiting => asking.Waiting, _ => true };

    // What the page has asked the server for.
    readonly Asking asking = new();
    /// <summary>
    /// Asks the server, with a spinner until the answer; a refusal is shown: <c>Ask(() => Player.Mail.RequestMailList())</c>.
    /// </summary>
    protected internal T Ask<T>(Func<T> request) => asking.Ask(request);
    /// <summary>It is still busy with the last press, and passes over others.</summary>
    internal virtual bool IsServing => asking.Waiting;
    public void Ask(Action request) => asking.Ask(request);
    /// <summary>
    /// The same for what this page itself will show the player, such as a gain. Until it comes its buttons do nothing: whoever left now
    /// would never see it.
    /// </summary>
    protected internal T AskAndWait<T>(Func<T> request) => asking.AskAndWait(request);

    // Hooks of pages that are written as scripts; each gets the page's table.
    public LuaTable? LuaPage { get; set; }
    public Action<LuaTable?>? LuaInitParam { get; set; }
    public Action<LuaTable?>? LuaInitPage { get; set; }
    public Action<LuaTable?>? LuaFillContent { get; set; }
    public Action<LuaTable?>? LuaOnShow { get; set; }
    public Action<LuaTable?>? LuaOnHide { get; set; }
    public Action<LuaTable?>? LuaDispose { get; set; }
    /// <summary>Plays the sound of a click instead of the page; gets the name of the widget too.</summary>
    public Action<LuaTable?, string>? LuaPlayUISound { get; set; }

    public override string ToString() => $"{GetType().Name} {PageID}";
}
