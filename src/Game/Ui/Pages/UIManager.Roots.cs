namespace Velmora.Game;

// The fixed places of the interface. Orders: screens 1, pages 7, 14 and so on, toasts 90, what blocks every touch 99, notices 100.
partial class UIManager
{
    public const int SCREEN_WIDTH = Drawing.Width, SCREEN_HEIGHT = Drawing.Height;
    const int popupOrder = 90;

    Scenery scenery = null!;
    Surface? popups, block;

    /// <summary>Everything of the interface hangs here. 1280 by 720 units are always seen.</summary>
    public Node UIRoot => Node;
    /// <summary>Where unused parts of pages wait.</summary>
    public Node RecycleRoot { get; private set; } = null!;
    public float width => SCREEN_WIDTH;
    public float height => SCREEN_HEIGHT;

    void BuildRoot()
    {
        scenery = new(this);
        notices = new(this);
        MakeSpinner();
        AddEventListener(EID_GM_BROADMSG, _ => notices.Arrived());
        Node.LocalScale = new(1 / Drawing.UnitsPerWorld);
        Node.NeedBox().Size = new(SCREEN_WIDTH, SCREEN_HEIGHT);
        Node.Add<Surface>();
        Node.Add<GraphicRaycaster>();
        Place("UIMainScreen", active: false);
        Place("UIMainFunctionUIButton", active: false);
        RecycleRoot = Place("RecycleRoot");
        Place("TopMenuRoot", active: false);
        Place("EventSystem").Add<EventSystem>();
    }

    Node Place(string name, bool active = true)
    {
        var place = new Node(name, Node, active);
        place.NeedBox().Fill();
        return place;
    }

    /// <summary>Over all pages; toasts appear here.</summary>
    public Node PopupCanvas => (popups ??= Layer("PopupCanvas", popupOrder)).Node;

    /// <summary>
    /// Pages outgrow the popups' usual order: over a question, or at the end of a long way. Their windows and lights lie a little higher.
    /// </summary>
    internal void LiftPopups() => popups?.SortOrder = Math.Max(popupOrder, PageOrderingSort + 5);

    internal Surface Layer(string name, int order) => Place(name).Add(new Surface { Override = true, SortOrder = order });

    /// <summary>From now on no touch reaches the pages.</summary>
    public void EnableBlockAll()
    {
        if (block is null)
        {
            block = Layer("BlockAll", 99);
            block.Node.Add<GraphicRaycaster>();
            block.Node.Add(new Picture { Plain = true, Colour = default, Hit = true });
        }
        block.Enabled = true;
    }
    public void DisableBlockAll() => block?.Enabled = false;

    internal Hold HideScene(UIBasePage page) => scenery.Hide(page);
    Camera? greyEye;
}
