namespace Velmora.Game;

/// <summary>A badge as scripts and game masters hand it over.</summary>
[Scripted]
public sealed partial class ProtoBadge
{
    [At(0)] public int instanceid;
    [At(1)] public int type;
    [At(2)] public int id;
    [At(3)] public int fellowid;
    /// <summary>Not looked at: it follows from kind and level.</summary>
    [At(4)] public int star;
    [At(5)] public int level;
    [At(6)] public int enchant_id;
}

partial class BadgeItem
{
    public BadgeItem(ProtoBadge badge) : this(badge.id, badge.instanceid, 0) => Update(badge);
    public void Update(ProtoBadge badge) { if (badge.instanceid == InstanceId) Update(badge.level, badge.fellowid, badge.enchant_id); }
}

partial class BadgeManager
{
    public void AddBadgeItem(ProtoBadge record)
    {
        if (record.instanceid < 1) return;
        if (GetBadgeItemByInstanceID(record.instanceid) is { } held) { held.Update(record); return; }
        var badge = new BadgeItem(record);
        BadgeItems.Add(badge);
        SetMyFellowBadge(badge);
    }

    /// <summary>[0, [badge …]] in place of all that were there. A refusal changes nothing.</summary>
    public void UpdateBadgeItems(JsonValue reply)
    {
        if (reply.Int(0) != 0 || reply[1] is not { Kind: JsonKind.List } list) return;
        var badges = Reading.Array(list, Reading.Record<ProtoBadge>);
        ClearMyFellowBadge();
        BadgeItems.Clear();
        foreach (var badge in badges) AddBadgeItem(badge);
        EventMgr.Raise(EID_BADGE_LIST, 0);
    }

    /// <summary>His hero wears it from now on.</summary>
    public void SetMyFellowBadge(BadgeItem item) { if (Hero(item.FellowId) is { } hero) (hero.BadgeItem, hero.DataDirty) = (item, true); }
    public void ClearMyFellowBadge() { foreach (var badge in BadgeItems) badge.FellowId = 0; }
}
