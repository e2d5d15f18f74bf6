/*
 * The panel of the free camera: switches, frame rates and a browser that shows or hides nodes.
 * OpenPanel builds it, ShowPanel refreshes it each frame, and ClosePanel removes it and takes back
 * a pause or switched-off pages. The browser is not updated in place: Browse destroys it and
 * builds all rows again, on a timer and after each click. What must outlive a rebuild, such as the
 * scroll offset and the opened nodes, is therefore kept in fields.
 */
using System.Numerics;

namespace Velmora.Game;

// The panel is laid out for a screen that is 640 wide.
partial class FreeCameraController
{
    const float width = 640, often = 0.5f;
    static readonly Colour ink = new(0.1f, 1, 0.1f, 1);

    ToolPanel? panel;
    Label? rates;
    Button? ocean, pause;
    Node? browser;
    Vector2 scrollPosition;
    bool paused;
    /// <summary>
    /// The minimum starts high so that the first frame compared with it replaces it.
    /// </summary>
    int recentFrameCnt, avgFps, recentMinFps = 9999;
    float timeFromLastCnt, sinceShown;
    List<Node>? allTopObjs;
    readonly Dictionary<Node, bool> gameObjectShowChildMap = [];

    void OpenPanel()
    {
        panel = new("FreeCamera", Drawing.Width / width);
        panel.Back(0, 0, width, 25);
        panel.Toggle("Enable Object Show/Hide", 5, 5, 130, 16, enableObjectSwith, on => enableObjectSwith = on);
        panel.Toggle("Disable EventSystem", 140, 5, 110, 16, disableEventSystem, on => disableEventSystem = on);
        rates = panel.Line("", 255, 5, 170, 16, ink);
        ocean = panel.Button("Hide Ocean", 430, 3, 64, 20, () => { if (Ocean is { } sea) sea.Node.Active = !sea.Node.IsActive; });
        pause = panel.Button("Pause", 498, 3, 64, 20, () => TimeScaleManager.Instance.DoPause(paused = !paused));
        // Disabling the component leads through OnDisabled to ClosePanel, which destroys this
        // button's panel too.
        panel.Button("Back", 566, 3, 64, 20, () => Enabled = false);
    }

    void ClosePanel()
    {
        panel?.Destroy();
        (panel, browser, allTopObjs) = (null, null, null);
        // Only a pause that was begun here is ended.
        if (paused) TimeScaleManager.Instance.DoPause(paused = false);
        if (disableEventSystem) Pages(on: true);
    }

    /// <summary>
    /// Searches inactive nodes as well, or a hidden sea could not be found to show it again. Null
    /// when there is none.
    /// </summary>
    internal static Sea? Ocean => GetAllRootGo().SelectMany(root => root.Below<Sea>(inactive: true)).FirstOrDefault();
    static void Pages(bool on) { if (UIManager.IsValid) UIManager.Instance.UIRoot.Find("EventSystem")?.Active = on; }
    bool IsOnPanel(Vector2 place) => panel is not null && World.Interface.Pointer.At(place)?.IsWithin(panel.Node) == true;

    void ShowPanel()
    {
        if (panel is null) return;
        rates!.Text = Rates(Clock.RealDelta);
        var sea = Ocean;
        ocean!.Node.Active = sea is not null;
        Name(ocean, sea is { Node.IsActive: true } ? "Hide Ocean" : "Show Ocean");
        Name(pause!, paused ? "Resume" : "Pause");
        // Set each frame, so pages that something else switched on go off again while the switch
        // is set.
        Pages(!disableEventSystem);
        sinceShown += Clock.RealDelta;
        // While switched on, builds a missing browser or one older than half a second. Switched
        // off, it calls Browse once more to remove what is left.
        if (enableObjectSwith ? browser is null || sinceShown > often : browser is not null) Browse();

        // Relies on ToolPanel.Button putting the label in as the button's first child.
        static void Name(Button button, string text) => button.Node.Children[0].Get<Label>()!.Text = text;
    }

    /// <summary>Counts a frame that took so long.</summary>
    internal string Rates(float time)
    {
        if (time <= 0) return "";
        // Rounded up: a frame of 0.016 seconds is 62.5 a second and shows as 63.
        var instant = (int)MathF.Ceiling(1 / time);
        timeFromLastCnt += time;
        recentFrameCnt++;
        // The right side is worked out before the counters go back to 0. 45 frames in 1.125
        // seconds give 40; until the first such stretch ends the average reads 0.
        if (timeFromLastCnt > 1) (avgFps, timeFromLastCnt, recentFrameCnt) = ((int)MathF.Ceiling(recentFrameCnt / timeFromLastCnt), 0, 0);
        else recentMinFps = Math.Min(recentMinFps, instant);
        return $"cur_fps:{instant} avg_fps/s:{avgFps} min:{recentMinFps}";
    }

    // The browser of everything that stands in the scenes.
    void Browse()
    {
        sinceShown = 0;
        // The old scroll area is about to be destroyed, so its offset is taken over for the new
        // one.
        if (browser?.Get<ScrollArea>() is { } old) scrollPosition = old.Offset;
        browser?.Destroy();
        browser = null;
        if (!enableObjectSwith)
        {
            allTopObjs = null;
            return;
        }
        // The roots are listed once per showing. New roots appear after the browser was switched
        // off and on; children are read at each rebuild.
        if (allTopObjs is null)
        {
            allTopObjs = GetAllRootGo();
            gameObjectShowChildMap.Clear();
        }
        browser = panel!.Back(5, 27, 630, 325);
        browser.Add<Clip>();
        var rows = new Node("Rows", browser);
        var height = 4f;
        foreach (var root in allTopObjs) ShowObject("", root, rows, ref height);
        // At least as high as the window of 325. Twenty rows need 4 + 20 * 18 = 364.
        rows.NeedBox().PlaceAt(0, 0, 620, Math.Max(height, 325));
        var area = browser.Add(new ScrollArea { Content = rows });
        area.Offset = scrollPosition;
    }

    internal static List<Node> GetAllRootGo() => [.. World.Current.Scenes.Loaded.SelectMany(scene => scene.Roots)];

    /// <summary>
    /// Adds a row for the node and, where it is open, for its children, one "&gt;" deeper each
    /// time. The shared height is where the next row goes.
    /// </summary>
    void ShowObject(string prefix, Node go, Node rows, ref float height)
    {
        const float row = 18;
        // The kept list may hold roots that were destroyed since.
        if (!go.IsAlive) return;
        var (x, y) = (5f, height);
        height += row;
        if (prefix.Length > 0)
        {
            panel!.Line(" " + prefix, x, y, 10 * prefix.Length + 10, row, ink, rows);
            x += 10 * prefix.Length + 10;
        }
        panel!.Toggle(go.Name, x, y, 10 * go.Name.Length + 10, row, go.IsActive, Switch, rows);
        if (!go.IsActive || go.Children.Count == 0) return;
        var open = IsShowChild(go);
        panel.Button(open ? "-" : "+", x + 5 * go.Name.Length + 40, y + 1, 30, row - 2, Open, rows);
        if (open) foreach (var child in go.Children.ToArray()) ShowObject(prefix + ">", child, rows, ref height);

        void Switch(bool on)
        {
            // A refused switch changes nothing, and the rebuild sets the toggle back to the node's
            // real state.
            if (!IsPartOf(go)) go.Active = on;
            Browse();
        }
        void Open()
        {
            gameObjectShowChildMap[go] = !open;
            Browse();
        }
    }

    bool IsShowChild(Node go) => gameObjectShowChildMap.GetValueOrDefault(go);
    /// <summary>The camera itself, or something that holds it: hidden, nobody could show it again.</summary>
    bool IsPartOf(Node go) => Node == go || Node.IsWithin(go) || panel!.Node.IsWithin(go);
}
