using System.Reflection;

namespace Velmora.Game;

/// <summary>
/// A part of a page that is brought when it is first wanted, such as the content of a tab. It names its template with
/// <see cref="TemplateAttribute"/> and has widgets and clicks like a page; it ends with the page.
/// </summary>
public abstract class UIBasePanel(UIBasePage page) : IListener
{
    Load<Node>? loading;

    protected UIBasePage Page => page;
    protected static LocalPlayerInfoData Player => GameMgr.Player;
    public Node? Body { get; private set; }
    public bool IsShown => Body is { IsAlive: true, Active: true };
    bool IListener.Hears(When when) => when != When.Shown || IsShown && page.IsShow;

    /// <summary>Once, when the widgets are there.</summary>
    protected virtual void Initialize() { }
    /// <summary>Each time it is shown.</summary>
    protected virtual void Fill() { }

    /// <summary>Shows it under a node of the page. The latest wish counts, and hiding takes it back.</summary>
    /// <param name="failed">Called when there is no such template.</param>
    /// <param name="shown">Called when it is there, before it is filled.</param>
    public void Show(Node under, Action? failed = null, Action? shown = null)
    {
        if (Body.IsAlive()) { shown?.Invoke(); Body.Active = true; Appear(); return; }
        loading = Load.One("", GetType().GetCustomAttribute<TemplateAttribute>()!.Template, under).Into(this, made =>
        {
            if (page.IsDisposed || made is null) { made?.Destroy(); if (!page.IsDisposed) failed?.Invoke(); return; }
            shown?.Invoke();
            Body = made;
            Widgets.Bind(this, made);
            page.BindClicks(this, made);
            page.Ended += End;
            Initialize();
            Appear();
            page.Complete();
        });
    }

    void Appear()
    {
        Fill();
        // Whoever leads the player's finger waits for it.
        EventMgr.Raise(EID_PAGE_FILLCONTENT, 0);
    }

    public virtual void Hide()
    {
        loading?.Drop();
        Body.IfAlive()?.Active = false;
    }

    /// <summary>A list at a path of its template.</summary>
    protected Cells<T> Cells<T>(string path, Func<T, object> key, Action<Cell, T> fill) =>
        new(page, Body!.Find(path) ?? throw new InvalidOperationException($"{GetType().Name} has no list at \"{path}\""), key, fill, null);

    /// <summary>Fills it again if it is shown.</summary>
    public void Refresh() { if (IsShown) Fill(); }

    /// <summary>The page has ended.</summary>
    protected virtual void End() => StopListening(this);
}

/// <summary>
/// Toggles of a page and the panels that belong to them. Exactly one is open; one that cannot be had gives way to the one before.
/// </summary>
public sealed class Tabs
{
    readonly (Toggle Toggle, UIBasePanel Panel)[] all;
    readonly Node under;
    bool setting;

    /// <param name="under">Where the panels appear.</param>
    public Tabs(UIBasePage page, Node under, params (Toggle Toggle, UIBasePanel Panel)[] all)
    {
        (this.all, this.under) = (all, under);
        for (var i = 0; i < all.Length; i++)
        {
            var tab = i;
            page.SetToggleEventListener(all[i].Toggle, on => { if (on && !setting) Open(tab); });
        }
    }

    public int Current { get; private set; } = -1;
    public UIBasePanel? Panel => Current < 0 ? null : all[Current].Panel;
    /// <summary>Says no, and why, to a tab that is not to be had now. The open one stays, or else the first one comes.</summary>
    public Predicate<int> Allows { get; init; } = _ => true;

    public void Open(int tab)
    {
        var before = Current;
        if (!Allows(tab)) tab = Math.Max(before, 0);
        Current = tab;
        // Code sets the toggle without telling anybody.
        setting = true;
        try { foreach (var (toggle, _) in all) toggle.IsOn = toggle == all[tab].Toggle; }
        finally { setting = false; }
        // The one that is seen stays until the next has come: there would be nothing meanwhile.
        foreach (var (i, entry) in all.Index()) if (i != tab && !entry.Panel.IsShown) entry.Panel.Hide();
        all[tab].Panel.Show(under, () => { if (Current == tab && before >= 0 && before != tab) Open(before); },
            () => { foreach (var (i, entry) in all.Index()) if (i != tab) entry.Panel.Hide(); });
    }
}
