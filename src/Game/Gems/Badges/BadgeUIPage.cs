/*
 * Lists the player's badges in one of three modes, set by the opening parameters: browsing,
 * choosing one for a hero, or choosing one to use up on another badge. FillList selects and sorts
 * the badges for the mode and is run again on EID_BADGE_LIST and when the star filter changes.
 * Choose then opens the details, has the hero wear the badge, or hands it on through
 * EID_BADGE_UPGRADE_SELECTED. If both a badge to upgrade and a hero are given, the upgrade takes
 * precedence there.
 */
namespace Velmora.Game;

/// <summary>All badges, laid out on the jacket; also to choose one for a hero, or one that is used up.</summary>
[Page(PAGE_ID_BADGE_LIST, "ui/badge:BadgeUIPage", Enter.Fade, Leave.AtOnce, IsTop = true, IsShow3DBackground = false)]
public sealed class BadgeUIPage : UIBasePage
{
    [Opened("filter_star")] readonly int filterStar;
    [Opened("upgrade_badge")] readonly int mToUpgradeBadge;
    [Opened("current_fellow")] readonly int mToEquipFellowId;

    const string bar = "ImgFrame/GrpDown/";

    [Widget("ImgFrame/GrpNo")] readonly Node grpNo = null!;
    [Widget("ImgFrame/GrpDown")] readonly Node grpDown = null!;
    [Widget(bar + "GrpBtn/Btn{i}", Count = 7)] readonly Toggle[] stars = [];

    static BadgeManager Badges => BadgeManager.Instance;
    Cells<BadgeItem> cells = null!;
    int mFilterStar;
    BadgeItem? worn;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        // Copied because the filter changes while the page is open, and the opened value is
        // readonly.
        mFilterStar = filterStar;
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<BadgeItem>("ImgFrame/ScrollRectContent", badge => badge.InstanceId, (cell, badge) =>
        {
            BadgeCell.Fill(cell["GrpBadge/GrpBadge"], badge, () => Choose(badge));
            cell.Text("GrpBadge/Detail", badge.DetailString);
            // Its level stands in the picture.
            cell.Text("GrpBadge/ImgBG/LblName", BadgeCell.Name(badge, level: 0));
            cell.Text("GrpBadge/ImgBG/LblUser", BadgeCell.Wearer(badge));
            cell.Show("GrpBadge/ImgBG/LblUser", badge.FellowId > 0);
            // Compares with what the hero wears now, so FillList has to set worn before it shows
            // the cells. The text stays blank when no hero is being fitted out or the power would
            // be the same.
            var gain = PlayerActor.PowerOf(badge) - PlayerActor.PowerOf(worn);
            cell.Text("GrpBadge/Change", mToEquipFellowId == 0 || gain == 0 ? "" : Toned.Change(gain));
            cell.Tap("GrpBadge", () => Choose(badge));
        });
        // The buttons' indices are stars, with 0 for no filter. A star that no row of the table
        // starts with loses its button.
        var known = DataTableMgr.Instance.Rows<BadgeTable>().Select(row => row.Items.FirstOrDefault()?.Star).ToHashSet();
        foreach (var (star, toggle) in stars.Index())
        {
            toggle.Node.Active = star == 0 || known.Contains(star);
            // FillList sets IsOn itself. Should that call this listener, the comparison with
            // mFilterStar keeps it from filtering and filling again in a circle.
            SetToggleEventListener(toggle, on => { if (on && star != mFilterStar) Filter(star); });
        }
        // Registered before the request, so that the answer finds the listener in place. The
        // request does nothing if the list has already arrived.
        Refills(FillList, EID_BADGE_LIST);
        Badges.RequestBadgeList(false);
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillList();
        Show();
        EventMgr.Raise(EID_PAGE_FILLCONTENT, 0);
    }

    void Filter(int star)
    {
        mFilterStar = star;
        FillList();
        if (cells.Items is [var first, ..]) cells.ScrollTo(first.InstanceId);
    }

    void FillList()
    {
        var all = Badges.BadgeItems;
        // Goes by all badges, not by those shown: a filter that matches nothing leaves an empty
        // list without this hint.
        grpNo.Active = all.Count == 0;
        grpDown.Active = all.Count > 0 && mToUpgradeBadge == 0;
        foreach (var name in (string[])["BtnCombine", "BtnLogo"]) Template.Find(bar + name)?.Active = mToEquipFellowId == 0;
        foreach (var (star, toggle) in stars.Index()) toggle.IsOn = star == mFilterStar;
        worn = mToEquipFellowId == 0 ? null : Badges.GetEquipBadgeItemByFellowID(mToEquipFellowId);
        var target = Badges.GetBadgeItemByInstanceID(mToUpgradeBadge);
        // As material only other badges of the target's ID will do; the star filter plays no part,
        // and worn ones stay in because AsMaterial asks about them. If the target isn't found, its
        // ID is null, which matches nothing, and the list is empty.
        var shown = mToUpgradeBadge != 0 ? all.FindAll(badge => badge.ID == target?.ID && badge != target)
            : all.FindAll(badge => badge != worn && (mFilterStar == 0 || badge.Star == mFilterStar));
        // Puts unworn badges of low star first, which suits choosing material. In the other modes
        // the order is turned round: worn ones lead, then a star 5 comes before a star 2.
        shown.Sort(BadgeItem.CompareBadgeItem);
        if (mToUpgradeBadge == 0) shown.Reverse();
        cells.Show(shown);
    }

    void Choose(BadgeItem badge)
    {
        if (mToUpgradeBadge != 0) AsMaterial(badge);
        else if (mToEquipFellowId == 0) Pages.OpenPage(PAGE_ID_BADGE_DETAIL, new() { ["item"] = badge.InstanceId });
        else if (badge.FellowId == 0) Wear(badge);
        else Sure(KeywordsMgr.T("MSG_BADGE_EQUIP_CHANGE_ASK").Fill(PlayerActorUtil.GetRoleName(badge.FellowId)), () => Wear(badge));
    }

    // Refused or not, the player sees it before the page goes.
    void Wear(BadgeItem badge)
    {
        // If the request wasn't sent, the page stays open for another choice.
        if (Ask(() => Badges.RequestEquipFellowBadge(mToEquipFellowId, badge.InstanceId)) == RPCCallRecord.Sent) Close();
    }

    void AsMaterial(BadgeItem badge)
    {
        // A worn badge has to come off before it can be used up. It is handed on only if that
        // request was sent; otherwise nothing is selected and the page stays.
        if (badge.FellowId == 0) Selected();
        else Sure(KeywordsMgr.T("MSG_BADGE_IS_WEAR_NEED_TAKE_OFF"), () =>
        {
            if (Ask(() => Badges.RequestChangeFellowBadge(badge.FellowId, badge.InstanceId, 0)) == RPCCallRecord.Sent) Selected();
        });

        void Selected()
        {
            Close();
            EventMgr.Raise(EID_BADGE_UPGRADE_SELECTED, badge);
        }
    }

    static void Sure(string question, Action act) =>
        Pages.Confirm(question, act, "BTN_YES", "BTN_NO");

    [Click(bar + "BtnCombine")] void OnClickCombine() => Pages.OpenOverlapPage(PAGE_ID_BADGE_COMBINE);
    [Click(bar + "BtnLogo")] void OnClickPatterns() => Pages.OpenOverlapPage(PAGE_ID_BADGE_PIC);
    [Click("ImgFrame/GrpNo")] void OnClickNo() => WhereToFind();

    /// <summary>Goes to where they are won, or tells what opens it.</summary>
    internal static void WhereToFind(int function = FunctionID.TreasureShipGame, int page = PAGE_ID_TREASURE_SHIP_GAME)
    {
        // The function decides whether the page may open, so a caller that passes its own, as
        // BadgeLogoUIPage does, must give a pair that belongs together.
        var functions = Player.FunctionOpen;
        if (functions.CheckFunction(function)) Pages.OpenPage(page);
        else Pages.MessagePopUp(functions.FunctionSpecUnLockDes(function));
    }
}
