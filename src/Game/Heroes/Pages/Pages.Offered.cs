namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class UIFellowAttrPage
{
    int upgradeItemCount => Hero.BadgeItem is { } worn ? Badges.GetUpdradeItemCount(worn) : 0;
    /// <summary>Sells all keepsakes of the hero.</summary>
    [Scripted]
    public void OnClickSellSoulStone()
    {
        if (Hero.Soul < 1) Pages.MessagePopUp(KeywordsMgr.T("MSG_FELLOWINFO_HAVE_NO_SOUL"));
        else Ask(() => Player.Inventory.RequestSellItem([new(Hero.ID + PlayerActorUtil.SoulOffset, (int)EItemType.SOUL, Hero.Soul)]));
    }

    [Scripted] public void OnClickBadgeAdd() => WornBadge.PutOn(Hero);
    [Scripted] public void OnClickBadgeChange() => Pages.OpenPage(PAGE_ID_BADGE_LIST, new() { ["current_fellow"] = Hero.ID });
    [Scripted] public void OnClickBadgeCombine() => Pages.OpenPage(PAGE_ID_BADGE_COMBINE);

    [Scripted]
    public void OnClickBadgeUpgrade() =>
        Pages.OpenPage(PAGE_ID_BADGE_LIST, new() { ["current_fellow"] = Hero.ID, ["upgrade_badge"] = Hero.BadgeItem?.InstanceId ?? 0 });

    [Scripted]
    public void OnClickBadgeEnchant()
    {
        mEnchanting = true;
        Pages.OpenPage(PAGE_ID_BADGE_ENCHANT, new() { ["badge_item"] = Hero.ID });
    }

    [Scripted]
    public void OnClickBadgeUpgradeGo()
    {
        var worn = Hero.BadgeItem;
        if (worn is not null && upgradeItemCount == 0) UITipsMgr.Instance.ShowFindPathDlg(worn.ID, worn.Count, true);
        else if (SelectedConsumeBadgeItem == 0) Pages.MessagePopUp(KeywordsMgr.T("MSG_NOT_SELECTED_BADGE_ITEM"));
        else if (worn is not null
            && Ask(() => Badges.RequestBadgeLevelUp(worn.InstanceId, SelectedConsumeBadgeItem)) == RPCCallRecord.Sent)
            SelectedConsumeBadgeItem = 0;
    }
}
