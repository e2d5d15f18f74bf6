using System.Numerics;

namespace Velmora.Game;

/// <summary>Gives a widget a click sound of its own.</summary>
public sealed class ClickSoundHolder : Component
{
    public string SoundHolder { get; set; } = "";
    /// <summary>Off, the usual click is heard as well.</summary>
    public bool SoundReplace { get; set; } = true;
    /// <summary>It goes on when other sounds are ended.</summary>
    public bool NoClear { get; set; }
}

// Every click of a page passes here: no button acts twice within a moment, each one sounds, and the scripts hear its name.
partial class UIBasePage
{
    const float s_ClickBtnMinInternalTime = 0.1f;

    readonly Dictionary<Component, double> clicked = [];
    readonly HashSet<Component> listened = [];
    // They close the page until code gives them something else to do.
    readonly HashSet<Button> closers = [];

    /// <summary>Off while code sets toggles that should stay silent.</summary>
    public bool CanPlaySound { get; set; } = true;
    protected void Silently(Action set)
    {
        CanPlaySound = false;
        try { set(); }
        finally { CanPlaySound = true; }
    }

    bool ClickButton(Component button)
    {
        var now = Clock.Now;
        if (World.Interface.Pointer.TapsThrough && button.Node.Get<Takes>() is { Enabled: true }) return false;
        // In a pause no moment passes, and every click counts.
        if (IsDisposed || asking.Keeps || Clock.Scale > 0 && clicked.TryGetValue(button, out var last) && now - last < s_ClickBtnMinInternalTime)
            return false;
        clicked[button] = now;
        Clicked(button.Node, sound: true);
        return true;
    }

    void Clicked(Node widget, bool sound)
    {
        if (LuaPlayUISound is { } own) Call(table => own(table, widget.Name));
        else if (sound)
        {
            var holder = widget.Get<ClickSoundHolder>();
            var special = holder is { SoundHolder.Length: > 0 };
            if (special) PlayUISound(holder!.SoundHolder, holder.NoClear);
            if (!special || !holder!.SoundReplace) PlayUISound("click", noclear: true);
        }
        // Nobody follows the player into dialogs that lie above everything.
        if (OpenPara?.Has("MostTop") != true) EventMgr.Raise(EID_UI_CLICKEVENT, widget.Name);
    }

    static void PlayUISound(string name, bool noclear) => MusicMgr.Instance?.PlayUISound(name, noclear: noclear);

    /// <summary>Binds the methods that name the widget which calls them, of the page or of a part of it.</summary>
    internal void BindClicks(object owner, Node template)
    {
        foreach (var closer in template.Below<Closes>(inactive: true).Where(closer => closer.Enabled))
        {
            var button = closer.Node.Need<Button>();
            SetButtonEventListener(button, () => Close());
            closers.Add(button);
        }
        foreach (var (path, click) in Widgets.Clicks(owner))
            if ((path.Length == 0 ? template : template.Find(path)) is not { } node)
                Journal.Warn($"{owner} has nothing to click at {path}");
            else if (node.Get<Toggle>() is { } toggle) SetToggleEventListener(toggle, click);
            else if (node.Get<Button>() is { } button) SetButtonEventListener(button, () => click(true));
            else if (node.Get<Field>() is { } field) field.Entered.Add(_ => click(true));
            else SetButtonEventListener(node, () => click(true));
    }

    /// <summary>Adds a listener. Of several on one button only the first is called, so use the other form to refill a widget.</summary>
    internal void AddButtonEventListener(Button? btn, Action listener)
    {
        if (!btn.IsAlive()) return;
        if (closers.Remove(btn)) btn.Clicked.Clear();
        listened.Add(btn);
        btn.Clicked.Add(() => { if (ClickButton(btn)) asking.Press(btn.Node, listener); });
    }
    /// <summary>Replaces what the button did.</summary>
    internal void SetButtonEventListener(Button? btn, Action listener)
    {
        btn.IfAlive()?.Clicked.Clear();
        AddButtonEventListener(btn, listener);
    }

    /// <summary>Lets a node that is no button be clicked.</summary>
    internal void AddButtonEventListener(Node? grp, Action listener)
    {
        if (!grp.IsAlive()) return;
        (grp.Get<Graphic>() ?? grp.Add(new Picture())).Hit = true;
        grp.Need<PointerListener>().Clicked.Add(_ =>
        {
            if (IsDisposed || asking.Keeps || !Group.Allows(grp)) return;
            Clicked(grp, sound: true);
            listener();
        });
    }
    internal void SetButtonEventListener(Node? grp, Action listener)
    {
        grp.IfAlive()?.Get<PointerListener>()?.Clicked.Clear();
        AddButtonEventListener(grp, listener);
    }

    /// <summary>The listener hears both states; only switching on counts as a click.</summary>
    internal void AddToggleEventListener(Toggle? tog, Action<bool> listener) => Add(tog, listener, both: false);
    internal void SetToggleEventListener(Toggle? tog, Action<bool> listener)
    {
        tog.IfAlive()?.Changed.Clear();
        AddToggleEventListener(tog, listener);
    }

    void Add(Toggle? toggle, Action<bool> listener, bool both)
    {
        if (!toggle.IsAlive()) return;
        listened.Add(toggle);
        toggle.Changed.Add(on =>
        {
            if (IsDisposed) return;
            if (on || both) Clicked(toggle.Node, CanPlaySound && toggle.Pressed);
            var turned = on && toggle.Pressed;
            listener(on);
            // Another tab shall not come empty.
            if (turned) Complete();
        });
    }

    static readonly string[] waysBack = ["BtnCancel", "BtnNo", "BtnBack"];

    /// <summary>
    /// Presses the button by which a player would leave: that of a window inside the page before that of the
    /// page. Where any touch goes on, it is one, and so is a button without another beside it. A page without a
    /// way back waits for its answer.
    /// </summary>
    protected internal virtual void GoBack()
    {
        if (!IsShow || !IsEnabled || PageBody is not { } body) return;
        var all = body.Below<Button>().ToArray();
        var buttons = Array.FindAll(all, button => button.Enabled && button.Interactable);
        static bool Closes(Button button) => button.Node.Name == "BtnClose" || button.Node.Get<Closes>() is { Enabled: true };
        var way = buttons.LastOrDefault(button => Closes(button) && button != backBtn)
            ?? buttons.FirstOrDefault(button => button == backBtn);
        // Inside a page with a way back, other names may mean anything: in the bag, "BtnBack" sells.
        if (backBtn is null) way ??= buttons.LastOrDefault(button => waysBack.Contains(button.Node.Name));
        way ??= all.Length == 1 ? buttons.FirstOrDefault() : buttons.FirstOrDefault(IsWide);
        // Like a touch, it is kept while the page wakes.
        if (way is not null) Group.Pass(way.Node, way.Click);
    }

    /// <summary>Any touch on the page is one of it.</summary>
    internal static bool IsWide(Button button) =>
        button.Node.NeedBox() is { Width: >= UIManager.SCREEN_WIDTH, Height: >= UIManager.SCREEN_HEIGHT };

    // The same for scripts. A function gets the page's table first, and may leave out what it does not need.
    public void AddButtonEventListener(Button? btn, Action<LuaTable?, Button> listener) =>
        AddButtonEventListener(btn, () => listener(LuaPage, btn!));
    public void SetButtonEventListener(Button? btn, Action<LuaTable?, Button> listener) =>
        SetButtonEventListener(btn, () => listener(LuaPage, btn!));
    public void AddButtonEventListener(Button? btn, object? param, Action<LuaTable?, Button, object?> listener) =>
        AddButtonEventListener(btn, () => listener(LuaPage, btn!, param));
    public void AddButtonEventListener(Node? grp, Action<LuaTable?, Node> listener) =>
        AddButtonEventListener(grp, () => listener(LuaPage, grp!));
    public void AddToggleEventListener(Toggle? tog, Action<LuaTable?, bool> listener) => Add(tog, on => listener(LuaPage, on), both: true);
    public void SetToggleEventListener(Toggle? tog, Action<LuaTable?, bool> listener)
    {
        tog.IfAlive()?.Changed.Clear();
        AddToggleEventListener(tog, listener);
    }

    void Follow(Signal<PointerEvent>? signal, Action<LuaTable?, Vector2> listener) => signal?.Add(touch =>
    {
        if (!IsDisposed) listener(LuaPage, touch.Place);
    });

    // Widgets that outlive the page, such as the top menu, must not call it any more.
    void RemoveListeners()
    {
        foreach (var widget in listened)
            switch (widget)
            {
                case Button button: button.Clicked.Clear(); break;
                case Toggle toggle: toggle.Changed.Clear(); break;
                case Field field: field.Changed.Clear(); break;
            }
        listened.Clear();
        clicked.Clear();
    }
}
