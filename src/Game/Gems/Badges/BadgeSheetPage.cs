/*
 * Fills a sheet with one badge: its effect now, its effect at the highest level, and its
 * enchantment if it has one. The base page does the filling, and its subclasses choose the badge
 * by setting mBadgeItem in InitOpenParam, which has to happen before FillContent. Without a badge
 * the page closes instead of showing. BadgeInfoUIPage extends FillBadge with buttons that lead to
 * other badge pages or take the badge off.
 */
namespace Velmora.Game;

/// <summary>What a badge does now and at its best, and its enchantment.</summary>
public abstract class BadgeSheetPage : UIBasePage
{
    const string detail = "ImgFrame/ImgDetailBG/";

    [Widget("ImgFrame/GrpBadge")] readonly Node grpBadge = null!;
    [Widget(detail + "Badge")] readonly Node does = null!;
    [Widget(detail + "Logo")] readonly Node logo = null!;

    private protected BadgeItem? mBadgeItem { get; set; }

    protected override void FillContent()
    {
        base.FillContent();
        if (mBadgeItem is not { } badge) { Close(); return; }
        FillBadge(badge);
        Show();
    }

    private protected virtual void FillBadge(BadgeItem badge)
    {
        FillText(grpBadge, "Name", BadgeCell.Name(badge));
        Looks.Stars(grpBadge.Find("GrpStar"), badge.Star);
        BadgeCell.Big(grpBadge.Find<Picture>("ImgBadge"), badge);
        // Level 0 gets no suffix; at level 3 the text ends in "+3".
        FillText(does, "GrpUp/Level", KeywordsMgr.T("MSG_NOW") + (badge.Level > 0 ? $"+{badge.Level}" : ""));
        FillText(does, "GrpUp/Text", badge.DetailString);
        FillText(does, "GrpDown/Text", badge.MaxDetailString);

        var enchantment = badge.EnchantItem;
        // GrpHave and GrpNo exclude each other. The tip inside GrpNo appears below
        // BadgeItem.EnchantStar: a bare badge of star 3 shows it, one of star 4 doesn't.
        logo.Find("GrpHave")?.Active = enchantment is not null;
        logo.Find("GrpNo")?.Active = enchantment is null;
        logo.Find("GrpNo/Tip")?.Active = !badge.CanEnchant;
        if (enchantment is null) return;
        BadgeCell.Enchantment(logo.Find("GrpHave/GrpLogo"), enchantment);
        FillText(logo, "GrpHave/Name", Quality.Coloured(enchantment));
        FillText(logo, "GrpHave/Tip", enchantment.Description);
    }
}

/// <summary>What a badge does, wherever it is shown.</summary>
[Page(PAGE_ID_PUBLIC_BADGE_INFO, "ui/commprefab:PublicBadgeInfoUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UITipsPublicBadgeInfoPage : BadgeSheetPage
{
    [Opened("itemID")] readonly int id;
    [Opened("item")] readonly BadgeItem? badge;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        // An item id wins over a badge handed over, and yields a sample of level 0 that no hero
        // wears and the manager doesn't hold.
        mBadgeItem = id != 0 ? new(id, 0, 0) : badge;
    }

    public override int Close(JsonValue? parameter = null)
    {
        // Reset in Close itself, so that it doesn't depend on which button or call closes the
        // page.
        UIMessage.Instance.BShowing = false;
        return base.Close(parameter);
    }
}

/// <summary>The badge that somebody of a line-up wears, and what can be done with it.</summary>
[Page(PAGE_ID_BADGE_INFO, "ui/badge:TeamBadgeUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class BadgeInfoUIPage : BadgeSheetPage
{
    [Opened("item")] readonly BadgeItem? item;
    [Opened("isOtherPlayer")] readonly bool mIsOtherPlayer;

    const string buttons = "ImgFrame/GrpButton0";

    [Widget(buttons)] readonly Node grpButton0 = null!;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        mBadgeItem = item;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        // BadgeManager raises this event both when another badge is put on and, with null, when
        // one is taken off. Either way the sheet would show an outdated wearer.
        Listen(this, EID_BADGE_EQUIP, _ => Close());
    }

    private protected override void FillBadge(BadgeItem badge)
    {
        base.FillBadge(badge);
        // Another player's badge can be looked at but not changed, so the buttons are hidden and
        // no red point is put on them.
        grpButton0.Active = !mIsOtherPlayer;
        if (!mIsOtherPlayer)
            RedPointMgr.Put(grpButton0.Find("BtnIntensify"), ERD_TEAM_BADGE_LEVEL_UP, badge.InstanceId, place: ERD_TEAM_BADGE);
    }

    /// <summary>
    /// The wearer's id makes the list page choose a badge for him instead of opening details.
    /// mBadgeItem is set by now, since FillContent closes the page without one.
    /// </summary>
    [Click(buttons + "/BtnChange")]
    void OnClickChange() => Pages.OpenPage(PAGE_ID_BADGE_LIST, new() { ["current_fellow"] = mBadgeItem!.FellowId });
    [Click(buttons + "/BtnIntensify")]
    void OnClickStrengthen() => Pages.OpenPage(PAGE_ID_BADGE_DETAIL, new() { ["item"] = mBadgeItem!.InstanceId });
    [Click(buttons + "/BtnUnload")]
    void OnClickUnload() => Ask(() => BadgeManager.Instance.RequestChangeFellowBadge(mBadgeItem!.FellowId, mBadgeItem.InstanceId, 0));
}
