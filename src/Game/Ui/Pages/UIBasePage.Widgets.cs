namespace Velmora.Game;

// What scripts do with the widgets of their page. Paths begin at the page, and what is missing is passed over.
partial class UIBasePage
{
    public Node? FindElementGo(string name) => FindElementGo(PageBody, name);
    public Node? FindElementGo(Node? go, string name) => go.IfAlive()?.Find(name);
    public Component? FindElement(string name, string type) => FindElementGo(name)?.Get(type);
    public Component? FindElement(Node? go, string name, string type) => FindElementGo(go, name)?.Get(type);
    protected T? FindElement<T>(string name) where T : class => FindElementGo(name)?.Get<T>();

    public void FillText(Label? lbl, object? str) { if (lbl.IsAlive() && str is not null) lbl.Text = Text(str); }
    public void FillText(string path, object? str) => FillText(FindElement<Label>(path), str);
    public void FillText(Node? go, string path, object? str) => FillText(go.IfAlive()?.Find<Label>(path), str);
    public void FillText(Node? go, string path, object? str, int limit) =>
        FillText(go, path, str is null ? null : ToChineseLimit(Text(str), limit));
    static string Text(object value) => Convert.ToString(value, System.Globalization.CultureInfo.InvariantCulture) ?? "";

    /// <summary>Cuts a text after so many Chinese characters; others don't count. A single last character stays.</summary>
    public string? ToChineseLimit(string? s, int limit)
    {
        var n = 0;
        for (var found = 0; n < s?.Length && found < limit; n++) if (IsChineseChar(s[n])) found++;
        return n + 1 < s?.Length ? s[..n] + "..." : s;
    }

    /// <summary>Only from packages that are open; otherwise the picture is empty.</summary>
    public void FillImage(Picture? img, string? packageName, string? assetName)
    {
        if (img.IsAlive() && packageName is not null && assetName is not null)
            img.Sprite = ResMgr.Instance?.LoadSprite(packageName, assetName);
    }

    /// <summary>The icon of an item by its id.</summary>
    public Sprite? LoadSprite(int id)
    {
        if (VirtualItem.CreateForRewardShow(id) is not { } item) return null;
        var package = id switch
        {
            >= 9001 and <= 9999 or >= 19001 and <= 19999 => "ui/comm/herolib",
            >= 7001 and <= 7999 or >= 17001 and <= 17999 => "ui/comm/equiplib",
            _ => item.Type switch
            {
                (int)EItemType.SHIP => "ui/icon/ship",
                (int)EItemType.GEM_FRAGMENT => "ui/icon/treasure",
                _ => "ui/comm/itemlib",
            },
        };
        return ResMgr.Instance?.LoadSprite(package, item.IconName);
    }

    public void FillSlider(Slider? slider, float value) => slider.IfAlive()?.Value = value;
    public string GetNumString(long num) => ShortNumber.Thousands(num);
    public string GetMoneyText(long num) => ShortNumber.Money(num);
    public string GetNumberText(long num) => ShortNumber.TenThousands(num);

    public bool IsChineseChar(int letter) => letter is >= '\u4e00' and <= '\u9fff';

    public void DisActiveGo(Node? go) => go.IfAlive()?.Active = false;
    public void HideChild(Node? parent) { foreach (var child in parent.IfAlive()?.Children.ToArray() ?? []) child.Active = false; }

    readonly Dictionary<Node, Routine> hiding = [];
    /// <summary>Shows something from its start, for some seconds.</summary>
    public void ReActiveGoForTime(Node? go, float time)
    {
        if (!go.IsAlive()) return;
        if (hiding.TryGetValue(go, out var before)) before.Stop();
        go.Active = false;
        go.Active = true;
        hiding[go] = Later(time, () => { hiding.Remove(go); DisActiveGo(go); });
    }

    /// <summary>Hides what is drawn below a node, while everything there goes on.</summary>
    public void VisibleGO(Node? go, bool visible) => go.IfAlive()?.SetDrawn(visible);

    public TutorialButton[]? GetAllTutorialButtons(bool includeInactive) => PageBody?.Below<TutorialButton>(includeInactive).ToArray();
}

static class Drawn
{
    /// <summary>Hidden in this way, nodes stay active but are neither seen nor touched.</summary>
    public static void SetDrawn(this Node node, bool drawn)
    {
        foreach (var graphic in node.Below<Graphic>(inactive: drawn)) graphic.Culled = !drawn;
    }
}
