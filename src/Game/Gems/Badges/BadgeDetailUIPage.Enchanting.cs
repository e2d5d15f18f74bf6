namespace Velmora.Game;

// The enchantment of a badge: none, one to try, or one that can give way to another.
partial class BadgeDetailUIPage
{
    static readonly string[] colours = ["blue", "purple", "yellow"];

    EnchantItem? chosenEnchantment;
    EnchantChangePanel change = null!;

    void PrepareEnchanting()
    {
        change = new(this);
        foreach (var path in (string[])["GrpUp/BtnAdd", "GrpDown/GrpChange/BtnChange"])
            SetButtonEventListener(logoPart.Find<Button>(path), OpenEnchantments);
        SetButtonEventListener(logoPart.Find<Button>("GrpDown/GrpOK/BtnGo"), () =>
        {
            if (chosenEnchantment is { } wanted) Enchant(wanted);
        });
        SetButtonEventListener(logoPart.Find<Button>("GrpDown/GrpOK/BtnCancel"), () => Try(null));
        Listen(this, EID_BADGE_ENCHANT_SELECTED, e => { if (e.Data is EnchantItem chosen) OnChosen(chosen); });
        Listen(this, EID_BADGE_ENCHANT, e => OnEnchanted(e.Data as BadgeItem));
    }

    static string Colour(EnchantItem enchantment) => colours[Math.Clamp(enchantment.Quality - 3, 0, colours.Length - 1)];
    /// <summary>The light round a badge that bears an enchantment of this colour.</summary>
    static string Bears(string colour) => $"EFX_badgedetail_diaowen_{colour}_prefab";

    void FillEnchanting()
    {
        var (own, shown) = (Badge.EnchantItem, Badge.EnchantItem ?? chosenEnchantment);
        logoPart.Find("GrpUp/BtnAdd")?.Active = shown is null;
        logoPart.Find("GrpNo")?.Active = shown is null;
        foreach (var path in (string[])["GrpUp/ImgIcon", "GrpUp/ImgFrame", "GrpDown"]) logoPart.Find(path)?.Active = shown is not null;
        if (shown is null) return;
        Looks.Icon(logoPart.Find<Picture>("GrpUp/ImgIcon"), shown);
        Looks.Frame(logoPart.Find<Picture>("GrpUp/ImgFrame"), shown);
        FillText(logoPart, "GrpDown/Tip", shown.Description);
        FillText(logoPart, "GrpDown/Title/Text", Quality.Coloured(shown));
        logoPart.Find("GrpDown/GrpOK")?.Active = own is null;
        logoPart.Find("GrpDown/GrpChange")?.Active = own is not null;
        if (own is not null) ShowEffect(Bears(Colour(own)), picture.Node);
    }

    void OpenEnchantments() { if (!Presenting) Pages.OpenOverlapPage(PAGE_ID_BADGE_ENCHANT, new() { ["badge"] = Badge.InstanceId }); }

    void Try(EnchantItem? enchantment)
    {
        chosenEnchantment = enchantment;
        FillPart();
    }

    void OnChosen(EnchantItem enchantment)
    {
        if (Badge.EnchantItem is { } own) change.Show(own, enchantment, PageBody!); else Try(enchantment);
    }

    internal void Enchant(EnchantItem enchantment) => AskAndWait(() => Badges.RequestBadgeAddEnchant(Badge.InstanceId, enchantment.ID));

    void OnEnchanted(BadgeItem? badge)
    {
        chosenEnchantment = null;
        FillAll();
        if (badge == Badge && badge.EnchantItem is { } fresh) ShowEffect($"EFX_badgedetail_light_{Colour(fresh)}_prefab", picture.Node, 2);
    }
}

/// <summary>One enchantment goes, the other comes.</summary>
[Template("ui/badge:ChangeLogoUIPage")]
sealed class EnchantChangePanel(BadgeDetailUIPage page) : UIBasePanel(page)
{
    EnchantItem own = null!, other = null!;

    public void Show(EnchantItem own, EnchantItem other, Node under)
    {
        (this.own, this.other) = (own, other);
        Show(under);
    }

    protected override void Fill()
    {
        FillSide("ImgFrame/GrpLeft", own);
        FillSide("ImgFrame/GrpRight", other);
    }

    void FillSide(string path, EnchantItem enchantment)
    {
        var side = Body!.Find(path);
        BadgeCell.Enchantment(side?.Find("GrpLogo"), enchantment);
        Page.FillText(side, "GrpLogo/Name", Quality.Coloured(enchantment));
        Page.FillText(side, "Tip", enchantment.Description);
    }

    [Click("ImgFrame/BtnCancel")] void OnClickCancel() => Hide();
    [Click("ImgFrame/BtnOK")]
    void OnClickOk()
    {
        Hide();
        page.Enchant(other);
    }
}
