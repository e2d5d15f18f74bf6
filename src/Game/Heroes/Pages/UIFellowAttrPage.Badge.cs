namespace Velmora.Game;

// What scripts can do with the badge of the hero on show. Players touch the one on his sleeve.
partial class UIFellowAttrPage
{
    static BadgeManager Badges => BadgeManager.Instance;
    bool mEnchanting;

    /// <summary>The number of the badge that the next upgrade uses up; 0 for none.</summary>
    [Scripted] public int SelectedConsumeBadgeItem { get; set; }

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
}
