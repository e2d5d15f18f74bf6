/*
 * Shows the enchantments from the bag that suit one badge and hands the tapped one on as an event,
 * sending no request itself. InitOpenParam settles the badge, then FillContent builds the list and
 * shows it in the cells that InitializePage has set up. Choose closes the page and raises
 * EID_BADGE_ENCHANT_SELECTED with the item.
 */
namespace Velmora.Game;

/// <summary>Which enchantment a badge is to bear: those in the bag that its stars allow, and not the one that it bears.</summary>
[Page(PAGE_ID_BADGE_ENCHANT, "ui/badge:LogoUIPage", Enter.Fade, Leave.AtOnce, IsTop = true)]
public sealed class BadgeLogoUIPage : UIBasePage
{
    [Opened("badge")] readonly BadgeItem? openedBadge;
    // Others name the hero who wears it.
    [Opened("badge_item", "current_fellow")] readonly int hero;

    [Widget("ImgFrame/GrpNo")] readonly Node grpNo = null!;

    Cells<EnchantItem> cells = null!;
    BadgeItem? mBadgeToEnchant;

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        // A badge handed over directly wins over the one looked up by hero. With neither it stays
        // null, and FillContent then filters by item type alone.
        mBadgeToEnchant = openedBadge ?? (hero > 0 ? BadgeManager.Instance.GetEquipBadgeItemByFellowID(hero) : null);
    }

    protected override void InitializePage()
    {
        base.InitializePage();
        cells = Cells<EnchantItem>("ImgFrame/ScrollRectContent", item => item.ID, (cell, item) =>
        {
            var row = cell["GrpLogo"];
            BadgeCell.Enchantment(row?.Find("Logo"), item);
            FillText(row, "Logo/Amount", item.Count == 1 ? "" : $"{item.Count}");
            FillText(row, "Detail", item.Description);
            FillText(row, "ImgBG/LblName", Quality.Coloured(item));
            cell.Tap("GrpLogo", () => Choose(item));
        });
    }

    protected override void FillContent()
    {
        base.FillContent();
        // Each bag item is rebuilt as an EnchantItem to reach NeedBadgeStar; its constructor sets
        // Count to 1, so the real count is copied over. For a badge of star 4, an enchantment that
        // needs 4 passes, while one that needs 5 is left out.
        EnchantItem[] fitting = [.. Player.Inventory.GetItemsByInventoryType((int)EInventoryType.CONSUMABLE)
            .Where(item => item.Type == (int)EItemType.BADGE_ENCHANT_ITEM)
            .Select(item => new EnchantItem(item.ID) { Count = item.Count })
            .Where(item => mBadgeToEnchant is not { } badge || item.NeedBadgeStar <= badge.Star && item.ID != badge.EnchantId)
            .OrderBy(item => item.Quality)];
        cells.Show(fitting);
        grpNo.Active = fitting.Length == 0;
        Show();
    }

    void Choose(EnchantItem item)
    {
        Close();
        EventMgr.Raise(EID_BADGE_ENCHANT_SELECTED, item);
    }

    [Click("ImgFrame/GrpNo")] void OnClickNo() => BadgeUIPage.WhereToFind(FunctionID.TreasurePlay, PAGE_ID_TREASURE_PLAY_CHOOSE_ISLAND);
}
