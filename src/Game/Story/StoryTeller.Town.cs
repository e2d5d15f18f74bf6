using System.Collections;
using System.Numerics;

namespace Velmora.Game;

// What the town says: a hint about its next door to whoever comes home, and a word to whoever touches somebody.
partial class StoryTeller
{
    const string hint = "STORY_HINT", tap = "STORY_TAP";
    const float pointing = 12, edge = 180;

    static IEnumerable<StoryConfigTable> Asked(string question) =>
        DataTableMgr.Instance.Rows<StoryConfigTable>().Where(row => row.Param1 == question && Passed(row.Param5));

    /// <summary>
    /// The next thing that the town wants to point out, the newest of the story first; none when its widget can't be used yet.
    /// </summary>
    public (int Id, Node Widget)? NextHint(Node city)
    {
        foreach (var row in Untold().OrderByDescending(row => row.Param5).ThenBy(row => row.Param0))
            if (Usable(city, row.Param3) is { } widget) return (row.Param0, widget);
        return null;
    }

    IEnumerable<StoryConfigTable> Untold()
    {
        var hints = Asked(hint).Where(row => !IsNeedless(row.Param0)).ToArray();
        // Whoever has come so far needs no word about what was new before.
        var told = hints.Where(row => row.Param5 > 0 && said.Contains(row.Param0)).Select(row => row.Param0).DefaultIfEmpty().Max();
        return hints.Where(row => !said.Contains(row.Param0) && row.Param0 > told);
    }

    /// <summary>Whoever sails from fight to fight doesn't hear at home what makes his crew stronger.</summary>
    internal bool MissesLesson => !DialogManager.Silent && Untold().Any(row => row.Param0 is Tales or crew or clothes);

    // What is taught on pages that have many uses.
    internal const int Tales = 102;
    const int crew = 103, clothes = 104, chat = 118, wind = 120, gulls = 121, glints = 122, shortTale = 200, tallTale = 201;
    /// <summary>Below this level nobody is sent to buy. Whoever runs out is led there by what he wanted to pay for.</summary>
    const int spender = 8;
    /// <summary>Wind for one more fight.</summary>
    const int breath = 6;

    /// <summary>Nobody is taught what he does already, or doesn't need or may not do now.</summary>
    static bool IsNeedless(int lesson)
    {
        var player = GameMgr.Player;
        return lesson switch
        {
            Tales => player.Inventory.GetItemQuantity(shortTale) + player.Inventory.GetItemQuantity(tallTale) == 0,
            crew => player.TeamMembers.Length > 2,
            clothes => player.TeamMembers.Any(hero => hero.EquipmentNew?.CurEquipItem.Any(piece => piece is not null) == true),
            chat => !ChatDataMgr.Instance.CanChatInWorld,
            wind => player.CurrentStamina >= breath,
            gulls or glints => player.Level < spender,
            _ => false,
        };
    }

    static Node? Usable(Node city, string? path) =>
        city.Find(path ?? "") is { IsActive: true } widget && widget.Find("Lock") is not { Active: true } ? widget : null;

    /// <summary>Whoever has found a door by himself needs no word about it.</summary>
    public void Found(Node city, string path)
    {
        if (Usable(city, path) is null) return;
        // Nor does it need one later on; only what one can do with his crew is learnt step by step.
        var rows = path.StartsWith("Dock/") ? Asked(hint)
            : DataTableMgr.Instance.Rows<StoryConfigTable>().Where(row => row.Param1 == hint);
        foreach (var row in rows.Where(row => row.Param3 == path && !said.Contains(row.Param0)).ToArray()) Keep(row.Param0);
    }

    /// <summary>Somebody points out what is new. False when there is nothing, or when other things are said.</summary>
    public bool Hint(Node city)
    {
        if (DialogManager.Silent || UIManager.Instance.IsDoingDialog || UIDialogController.Instance is { IsDialogEnd: false }
            || NextHint(city) is not var (id, widget)) return false;
        UIManager.Instance.Run(Point(id, widget));
        return true;
    }

    static IEnumerator Point(int id, Node widget)
    {
        yield return Talk(id, begun: () => Instance.Keep(id));
        if (!widget.IsAlive() || !Instance.HasSaid(id)) yield break;
        Node? hand = null;
        Load.One("ui/dialog", "PointingHand", widget).For(widget, made =>
        {
            hand = made;
            // Near an edge it points from the other side.
            var (root, shown) = (UIManager.Instance.UIRoot, UIManager.Instance.UIRoot.NeedBox().Rect);
            var place = root.ToLocal(widget.Box?.Centre ?? widget.Position);
            made?.LocalScale = new(place.X > shown.Right - edge ? -1 : 1, place.Y < shown.Y + edge ? -1 : 1, 1);
        });
        var touched = false;
        Listen(widget, EID_UI_CLICKEVENT, _ => touched = true);
        yield return Wait.Until(() => touched || !widget.IsAlive(), pointing);
        hand.IfAlive()?.Destroy();
    }

    /// <summary>Plays a dialogue as talk of the scene, over its buttons.</summary>
    static IEnumerator Talk(int id, Action? begun = null)
    {
        if (UIDialogController.Instance is null)
        {
            Load.One("ui/dialog", "SceneTalk", UIManager.Instance.UIRoot).For(UIManager.Instance,
                made => made?.Need<UIDialogController>());
            yield return Wait.Until(() => UIDialogController.Instance is not null, 5);
        }
        // Whoever has gone on meanwhile hears it when he is back.
        if (!GameMgr.Instance.IsInMainCity || UIManager.Instance.ExistPage) yield break;
        if (UIDialogController.Instance is not { } talk || !talk.StartDialog(id)) yield break;
        begun?.Invoke();
        var hush = new Hush();
        hush.Begin();
        while (talk.IsAlive && !talk.IsDialogEnd)
        {
            yield return null;
            // Whoever touches a house before the talk is seen goes there.
            if (talk.IsAlive && UIManager.Instance.IsSceneHidden()) talk.Hide();
        }
        hush.End();
    }

    /// <summary>Any word that fits the story so far, the newest more often.</summary>
    public void Tap(int who)
    {
        if (DialogManager.Silent || UIManager.Instance.IsDoingDialog || UIDialogController.Instance is { IsDialogEnd: false }) return;
        var words = Words(who);
        if (words.Length == 0) return;
        UIManager.Instance.Run(Talk(RandUtils.Rand(0, 2) == 0 ? words[^1] : words[RandUtils.Rand(0, words.Length)]));
    }

    /// <summary>
    /// What somebody may say now. Once the Wick burns again nobody complains of the dark: such words name the stage that ends them.
    /// </summary>
    internal static int[] Words(int who) => [.. Asked(tap)
        .Where(row => row.Param4 == who && !(int.TryParse(row.Param3, out var end) && Passed(end))).Select(row => row.Param0)];

    /// <summary>Lets a captain touch somebody who stands in the scene.</summary>
    public void Introduce(Node person, int who, Node city)
    {
        person.Need<AutoRealTimeShadow>();
        var place = new Node($"Person{who}", city);
        place.MoveToFirst();
        place.Add(new Neighbour { Who = who, Person = person });
    }

    /// <summary>Lies over somebody in the scene and takes the touch for him.</summary>
    sealed class Neighbour : Component, IClicked
    {
        const float height = 1.9f, width = 0.45f;

        public required int Who { get; init; }
        public required Node Person { get; init; }

        protected override void OnCreated()
        {
            var box = Node.NeedBox();
            (box.AnchorMin, box.AnchorMax, box.Pivot) = (default, default, new(0.5f, 0));
            Node.Add(new Picture { Plain = true, Colour = default, Hit = true });
        }

        void IClicked.Click(PointerEvent touch) => Instance.Tap(Who);

        protected override void OnFrame()
        {
            if (!Person.IsAlive) { Node.Destroy(); return; }
            if (World.Scenes.FindActive("CameraContainer")?.Find<Camera>("Camera") is not { } eye) return;
            var (feet, head) = (eye.ToViewport(Person.Position), eye.ToViewport(Person.Position + new Vector3(0, height, 0)));
            var tall = (head.Y - feet.Y) * Drawing.Height;
            var box = Node.NeedBox();
            (box.Place, box.Size) = (new(feet.X * Drawing.Width, feet.Y * Drawing.Height), new(tall * width, tall));
        }
    }
}
