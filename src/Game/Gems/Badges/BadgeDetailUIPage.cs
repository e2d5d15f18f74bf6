namespace Velmora.Game;

/// <summary>One badge in the hoop: the others at the left, strengthening and enchanting at the right.</summary>
[Page(PAGE_ID_BADGE_DETAIL, "ui/badge:BadgeDetailUIPage", Enter.Fade, Leave.AtOnce, IsTop = true, IsShow3DBackground = false)]
public sealed partial class BadgeDetailUIPage : UIBasePage
{
    [Opened("item")] readonly BadgeItem? openedBadge;
    [Opened("tab")] readonly int openedTab;

    const string middle = "GrpMid/", right = "GrpRight/", glow = "EFX_fellowattrlaterload_glow_prefab";

    [Widget(middle + "GrpInfo/GrpName/ContainerName/LblName")] readonly Label lblName = null!;
    [Widget(middle + "GrpInfo/GrpStar")] readonly Node grpStar = null!;
    [Widget(middle + "GrpInfo/BtnRelife")] readonly Node btnReborn = null!;
    [Widget(middle + "GrpBadge/Badge")] readonly Picture picture = null!;
    [Widget(middle + "Text")] readonly Label lblUser = null!;
    [Widget(right + "TabAll/Tab{i}", Count = 2)] readonly Toggle[] tabs = [];
    [Widget(right + "ImgFrameRight/StrengthPart")] readonly Node strengthPart = null!;
    [Widget(right + "ImgFrameRight/LogoPart")] readonly Node logoPart = null!;

    static BadgeManager Badges => BadgeManager.Instance;
    Cells<BadgeItem> cells = null!;
    BadgeRebornPanel reborn = null!;

    public BadgeItem Badge { get; private set; } = null!;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if ((openedBadge ?? Badges.BadgeItems.FirstOrDefault()) is { } badge)
            Badge = badge;
        else Close();
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<BadgeItem>("ImgFrame/ScrollRectContent", badge => badge.InstanceId, (cell, badge) =>
        {
            BadgeCell.Fill(cell.Node, badge, () => Choose(badge));
            cell.Show("ImgLight", badge == Badge);
            // Those in the drawer ask for nothing.
            cell.Mark(ERD_TEAM_BADGE_LEVEL_UP, badge.FellowId > 0 ? badge.InstanceId : 0);
        });
        reborn = new(this);
        PrepareStrengthening();
        PrepareEnchanting();
        foreach (var (tab, toggle) in tabs.Index()) SetToggleEventListener(toggle, on => { if (on) Turn(tab); });
        Refills(FillAll, EID_BADGE_LIST, EID_UI_INVENTORY_REFRESH);
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillAll();
        Show();
        cells.ScrollTo(Badge.InstanceId);
        Turn(openedTab != 0 ? 1 : 0);
    }

    void Choose(BadgeItem badge)
    {
        if (badge == Badge || Presenting) return;
        (Badge, material, chosenEnchantment) = (badge, null, null);
        FillAll();
    }

    /// <summary>Only great badges can be enchanted.</summary>
    void Turn(int tab)
    {
        if (!Badge.CanEnchant) tab = 0;
        (strengthPart.Active, logoPart.Active) = (tab == 0, tab == 1);
        foreach (var (i, toggle) in tabs.Index()) toggle.IsOn = i == tab;
        FillPart();
    }

    void FillPart()
    {
        // The light that stays shines on.
        var borne = logoPart.Active && Badge.EnchantItem is { } own ? Colour(own) : null;
        foreach (var colour in colours) if (colour != borne) picture.Node.Find(Bears(colour))?.Active = false;
        if (logoPart.Active) FillEnchanting(); else FillStrengthening();
    }

    void FillAll()
    {
        // The one in the hoop may have been used up or sold meanwhile, or come with a new list.
        Badge = Badges.GetBadgeItemByInstanceID(Badge.InstanceId) ?? Badges.BadgeItems.FirstOrDefault() ?? Badge;
        cells.Show(Badges.BadgeItems);
        lblName.Text = BadgeCell.Name(Badge);
        Looks.Stars(grpStar, Badge.Star);
        BadgeCell.Big(picture, Badge);
        if (Badge.CanEnchant) ShowEffect(glow, picture.Node); else picture.Node.Find(glow)?.Active = false;
        lblUser.Text = BadgeCell.Wearer(Badge);
        btnReborn.Active = Badge.Level > 0;
        tabs[1].Node.Active = Badge.CanEnchant;
        if (logoPart.Active && !Badge.CanEnchant) Turn(0); else FillPart();
    }

    [Click(middle + "GrpInfo/BtnInfo")] void OnClickInfo() => UIMessage.Instance.ShowDetailInfo(Badge, null);
    [Click(middle + "GrpInfo/BtnRelife")] void OnClickReborn() { if (!Presenting) reborn.Show(PageBody!); }
}

/// <summary>A badge comes apart again into those of which it was sewn.</summary>
[Template("ui/badge:BadgeRelifeUIPage")]
sealed class BadgeRebornPanel(BadgeDetailUIPage page) : UIBasePanel(page)
{
    Cells<(int Place, BadgeItem Badge)> parts = null!;

    protected override void Initialize()
    {
        parts = Cells<(int Place, BadgeItem Badge)>("ImgFrame/GrpItem/Mask/GridContent", part => part.Place, (cell, part) =>
        {
            Looks.Icon(cell["ImgItem"]?.Get<Picture>(), part.Badge);
            Looks.Frame(cell["ImgFrame"]?.Get<Picture>(), part.Badge);
            Looks.Stars(cell["GrpStar"], part.Badge.Star);
            cell.Text("LblNumberLevel", "");
            cell.Text("Name", BadgeCell.Name(part.Badge));
        });
        Listen(this, EID_UI_REFRESH, _ => Refresh());
    }

    protected override void Fill()
    {
        var badge = page.Badge;
        var single = new BadgeItem(badge.ID, 0, 0);
        parts.Show(Enumerable.Range(0, badge.Level + 1).Select(place => (place, single)));
        var price = Body!.Find("ImgFrame/NoDamage");
        price?.Active = badge.RebornConsumeItem is [[_, _, _, ..], ..];
        if (badge.RebornConsumeItem is not [[var currency, _, var count, ..], ..]) return;
        UIUtility.FillSpesialIcon(currency, price?.Find<Picture>("Diamond"));
        Page.FillText(price, "Cost", Toned.Price(currency, (int)EItemType.BASE, count));
    }

    [Click("ImgFrame/BtnClose")] void OnClickClose() => Hide();
    [Click("ImgFrame/BtnOK")]
    void OnClickOk()
    {
        if (page.Badge.RebornConsumeItem is [[var currency, _, var count, ..], ..]
            && Costs.Missing([new(currency, (int)EItemType.BASE, count)]) is { } lack) { lack.Offer(); return; }
        Hide();
        page.Ask(() => BadgeManager.Instance.RequestBadgeReborn(page.Badge.InstanceId));
    }
}
