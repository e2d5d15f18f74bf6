/*
 * Holds the player's badges and keeps them in step with the heroes who wear them and with the
 * answers to requests. RequestBadgeList fills BadgeItems anew; the other requests change it in
 * their reply callbacks and raise events for the pages. The link is stored on both sides: setting
 * a badge's FellowId calls OnBadgeFellowChanged, which updates the heroes. That works only while
 * the badge is in BadgeItems, so a badge is added before it gets a wearer and loses him before it
 * is removed.
 */
namespace Velmora.Game;

/// <summary>The player's badges, and who wears them.</summary>
[Scripted]
public sealed partial class BadgeManager
{
    [Owned(38)] public static partial BadgeManager Instance { get; }

    readonly Gate gate = new(opensOnLoss: true);

    static LocalPlayerInfoData Player => GameMgr.Player;
    static PlayerActor? Hero(int id) => id == 0 ? null : Player.FellowInventory.GetFellow(id);

    /// <summary>The list has arrived.</summary>
    public bool hasGetItemInfo { get; set; }
    public List<BadgeItem> BadgeItems { get; } = [];

    public BadgeItem? GetBadgeItemByInstanceID(int instanceId) => BadgeItems.Find(badge => badge.InstanceId == instanceId);
    /// <summary>
    /// Needs a real hero's id: 0 would match the first badge that nobody wears.
    /// </summary>
    public BadgeItem? GetEquipBadgeItemByFellowID(int heroId) => BadgeItems.Find(badge => badge.FellowId == heroId);
    public bool HaveNotEquipBadge() => BadgeItems.Exists(badge => badge.FellowId == 0);
    /// <summary>There is another one of its kind.</summary>
    public bool CanUpgrade(BadgeItem item) => GetUpdradeItemCount(item) > 0;
    /// <summary>
    /// The kind is the ID alone, so level and wearer don't matter. With three badges of one ID, the
    /// answer for one of them is 2.
    /// </summary>
    public int GetUpdradeItemCount(BadgeItem item) =>
        BadgeItems.Count(other => other.ID == item.ID && other.InstanceId != item.InstanceId);

    /// <summary>What nobody wears, as the bag shows it.</summary>
    public List<BadgeItem> SortAllBadgeItemsForInventory() =>
        [.. BadgeItems.Where(badge => badge.FellowId == 0).OrderBy(badge => badge.SortVal).ThenByDescending(badge => badge.Star)
            .ThenBy(badge => badge.ID).ThenByDescending(badge => badge.Level)];

    /// <summary>A badge that is new, or has changed.</summary>
    public void ProcessItemInfo(ProtoItemInfo record)
    {
        if (record.item_type != (int)EItemType.BADGE_ITEM || record.UID < 1) return;
        // A new badge is added without a wearer, and Update names him afterwards. In the other
        // order OnBadgeFellowChanged would not find the badge in the list, and the hero would
        // never get it.
        if (GetBadgeItemByInstanceID(record.UID) is not { } badge)
            BadgeItems.Add(badge = new(record.item_id, record.UID, record.BadgeLevel));
        badge.Update(record.BadgeLevel, record.BadgeFellowId, record.BadgeEnchant);
    }
    public void UpdateBadge(ProtoItemInfo record) =>
        GetBadgeItemByInstanceID(record.UID)?.Update(record.BadgeLevel, record.BadgeFellowId, record.BadgeEnchant);

    public void RemoveBadgeByInstanceId(int instanceId)
    {
        if (GetBadgeItemByInstanceID(instanceId) is not { } badge) return;
        // Must come before Remove: once the badge has left the list, OnBadgeFellowChanged ignores
        // it and the hero would keep wearing it.
        badge.FellowId = 0;
        BadgeItems.Remove(badge);
    }

    /// <summary>Keeps the heroes in step. Copies of a badge, such as those on show, belong to nobody.</summary>
    public void OnBadgeFellowChanged(BadgeItem item, int oldFellow, int newFellow)
    {
        // Compares references, so a copy that shares the InstanceId of a held badge stops here
        // too.
        if (GetBadgeItemByInstanceID(item.InstanceId) != item) return;
        if (Hero(oldFellow) is { } before) (before.BadgeItem, before.DataDirty) = (null, true);
        if (newFellow != 0) SetMyFellowBadge(item);
    }

    public void RequestBadgeList(bool force)
    {
        if (hasGetItemInfo && !force) return;
        gate.Send<ProtoSimpleGetItem>("badge_list", JsonValue.List(), reply =>
        {
            // The heroes are released while the old badges are still listed; after Clear their
            // BadgeItem would go on pointing at badges that are gone.
            ClearMyFellowBadge();
            BadgeItems.Clear();
            foreach (var record in reply.items) ProcessItemInfo(record);
            hasGetItemInfo = true;
            foreach (var hero in Player.FellowInventory.GetAllFellow()) hero.DataDirty = true;
            Player.FightPowerDirty = true;
        }, done: EID_BADGE_LIST);
    }

    /// <summary>Nobody can say which badges are left after an answer that can't be read.</summary>
    void Doubt(int code) { if (code == Gate.Unreadable) RequestBadgeList(true); }

    /// <summary>Four of one star become one of the next.</summary>
    public int RequestBadgeMergeStar(int[] consumeBadges)
    {
        // Filled by the reply callback and read when the request has ended, so that
        // EID_BADGE_COMBINE can carry the new badge.
        var made = default(ProtoItemInfo);
        return gate.Send<ProtoBadgeChange>("badge_merge_star", JsonValue.ListOf(consumeBadges.Select(id => (JsonValue)id)), reply =>
        {
            foreach (var id in consumeBadges) RemoveBadgeByInstanceId(id);
            Intake.Apply([made = reply.target_badge, .. reply.modify_items]);
        }, ended: code =>
        {
            // Raised after a failure too, with null, so that listeners learn of the end. The list
            // event follows on success; otherwise Doubt fetches the list again, but only if the
            // answer was unreadable.
            EventMgr.Raise(EID_BADGE_COMBINE, code == 0 ? made : null);
            if (code == 0) EventMgr.Raise(EID_BADGE_LIST, 0); else Doubt(code);
        });
    }

    public int RequestBadgeLevelUp(int toLevelUp, int toConsume) =>
        gate.Send<ProtoBadgeChange>("badge_level_up", [toLevelUp, toConsume], reply =>
    {
        // Changed updates the target, so the badge that was used up has to be removed here, before
        // the event lets pages count again.
        RemoveBadgeByInstanceId(toConsume);
        Changed(reply);
        EventMgr.Raise(EID_BADGE_UPGRADE, GetBadgeItemByInstanceID(toLevelUp));
    }, ended: Doubt);

    public int RequestBadgeAddEnchant(int toEnchant, int enchantId) =>
        gate.Send<ProtoBadgeChange>("badge_add_enchants", [toEnchant, enchantId], reply =>
    {
        Changed(reply);
        EventMgr.Raise(EID_BADGE_ENCHANT, GetBadgeItemByInstanceID(toEnchant));
    }, ended: Doubt);

    void Changed(ProtoBadgeChange reply)
    {
        Intake.Apply(reply.modify_items);
        UpdateBadge(reply.target_badge);
        // A new level or enchantment leaves FellowId as it was, and its setter then reports
        // nothing. The wearer therefore has to be marked here.
        if (Hero(reply.target_badge.BadgeFellowId) is { } wearer) wearer.DataDirty = true;
        Player.FightPowerDirty = true;
    }

    public int RequestBadgeReborn(int badge_instance_id) => gate.Send<ProtoBadgeReborn>("badge_reborn", [badge_instance_id], reply =>
    {
        // Read before the items are taken in, so that the hero is still known if that changes or
        // removes the badge.
        var wearer = GetBadgeItemByInstanceID(badge_instance_id)?.FellowId ?? 0;
        Intake.Take(reply.items).Show();
        Intake.Apply(reply.consume_items);
        if (Hero(wearer) is { } hero) hero.DataDirty = true;
        Player.FightPowerDirty = true;
        EventMgr.Raise(EID_BADGE_RESET, 0);
    }, done: EID_BADGE_LIST, ended: Doubt);

    public int RequestEquipFellowBadge(int fellowid, int badge_instance_id) =>
        RequestChangeFellowBadge(fellowid, GetEquipBadgeItemByFellowID(fellowid)?.InstanceId ?? 0, badge_instance_id);

    /// <param name="new_badge_instance">0 takes the old one off.</param>
    public int RequestChangeFellowBadge(int fellowid, int old_badge_instance, int new_badge_instance) =>
        gate.Send("fellow_badge_change", [fellowid, old_badge_instance, new_badge_instance], _ =>
    {
        // The old badge comes off first, because clearing its FellowId sets the hero's BadgeItem
        // to null. If hero 7 changes badge 12 for 15, the other order would link 15 and then wipe
        // it out. A badge taken from another hero also leaves him, through the same setter.
        if (GetBadgeItemByInstanceID(old_badge_instance) is { } old) old.FellowId = 0;
        var worn = GetBadgeItemByInstanceID(new_badge_instance);
        worn?.FellowId = fellowid;
        Player.FightPowerDirty = true;
        EventMgr.Raise(EID_BADGE_EQUIP, worn);
        EventMgr.Raise(EID_UI_INVENTORY_REFRESH, 0);
    });
}
