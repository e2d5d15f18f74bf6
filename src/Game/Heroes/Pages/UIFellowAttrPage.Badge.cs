namespace Velmora.Game;

// What scripts can do with the badge of the hero on show. Players touch the one on his sleeve.
partial class UIFellowAttrPage
{
    static BadgeManager Badges => BadgeManager.Instance;
    bool mEnchanting;

    /// <summary>The number of the badge that the next upgrade uses up; 0 for none.</summary>
    [Scripted] public int SelectedConsumeBadgeItem { get; set; }
    int upgradeItemCount => Hero.BadgeItem is { } worn ? Badges.GetUpdradeItemCount(worn) : 0;

    void ListenForBadges()
    {
        Listen(this, EID_BADGE_UPGRADE_SELECTED, e =>
        {
            if (e.Data is BadgeItem chosen) SelectedConsumeBadgeItem = chosen.ID == Hero.BadgeItem?.ID ? chosen.InstanceId : 0;
        });
        Listen(this, EID_BADGE_ENCHANT_SELECTED, e =>
        {
            // Badges have a page of their own, where the same is chosen.
            if (mEnchanting && e.Data is EnchantItem chosen && Hero.BadgeItem is { } worn)
                Ask(() => Badges.RequestBadgeAddEnchant(worn.InstanceId, chosen.ID));
            mEnchanting = false;
        });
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
