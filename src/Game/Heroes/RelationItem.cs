using static Velmora.Game.RelationAttributeItem;

namespace Velmora.Game;

/// <summary>A hero's bond with one partner. It grows in steps; the highest one reached counts.</summary>
[Scripted]
public sealed class RelationItem
{
    public const int CLASS_A = 1, CLASS_S = 2;

    readonly Gate activation = new(opensOnLoss: true);
    readonly PlayerActor hero;
    bool met, activated;
    RelationAttributeItem? current, next;

    public RelationItem(PlayerActor hero, int id)
    {
        (this.hero, RelationItemID) = (hero, id);
        if (DataTableMgr.Instance.GetHeroRelationTable(hero.ID)?.data[id] is not { } row) return;
        (Name, SortValue, Class, UnlockDes) = (row.RelationName ?? "", row.Priority, row.RelativeAsss, row.UnlockDescription ?? "");
        for (var star = 1; star <= row.Attribute.Length; star++)
            if (row.Attribute[star - 1] is [var attribute, var type, var value, ..])
                AllRelationAttribute.Add(new(attribute, type, value, hero, id, star, TYPE_FELLOW_STAR));
        CheckActive();
    }

    /// <summary>The partner's item id.</summary>
    public int RelationItemID { get; }
    public PlayerActor Fellow => hero;
    public int FellowID => hero.ID;
    public int SortValue { get; }
    public int Class { get; }
    public string Name { get; } = "";
    public string UnlockDes { get; } = "";
    public bool IsNew { get; set; }
    public List<RelationAttributeItem> AllRelationAttribute { get; set; } = [];

    /// <summary>The step that counts; it never goes back.</summary>
    public int Index { get; private set; }
    public RelationAttributeItem? CurrentRelationAttribute { get { GetCurrentRelationAttribute(); return current; } }
    /// <summary>The first step that is not reached yet.</summary>
    public RelationAttributeItem? NextRelationAttribute { get { GetCurrentRelationAttribute(); return next; } }

    public void GetCurrentRelationAttribute()
    {
        if (AllRelationAttribute.Count == 0) return;
        (current, next) = (AllRelationAttribute[Index], null);
        for (var step = Index; step < AllRelationAttribute.Count; step++)
        {
            if (!AllRelationAttribute[step].CheckCondition()) { next = AllRelationAttribute[step]; return; }
            current = AllRelationAttribute[step];
            if (!IsTrial) Index = step;
        }
    }

    /// <summary>Something has happened that may fulfil the bond, or end it.</summary>
    public bool IsChangeRelation { get; set; } = true;

    /// <summary>
    /// Somebody only tries something on. What that would tie counts meanwhile, nothing of it stays, and the server hears nothing.
    /// </summary>
    internal static bool IsTrial { get; set; }
    bool Alone => VirtualItem.GetItemType(RelationItemID) is not (0 or (int)EItemType.FELLOW);

    /// <summary>The partner is there. Bonds with gems and ships become active by themselves; the server is told.</summary>
    public bool IsCanActivated
    {
        get
        {
            if (!IsChangeRelation) return met;
            // Before anything else: the request below marks the hero as changed, and whoever hears of it may ask again.
            IsChangeRelation = IsTrial;
            var alone = Alone;
            if (alone) met = false;
            if (met || AllRelationAttribute.Count == 0 || !(current = AllRelationAttribute[Index]).CheckCondition()) return met;
            met = true;
            if (!alone || activated || IsTrial) return true;
            activated = true;
            if (hero.IsLocalPlayerFellow) RequestActiveRelation();
            return true;
        }
        set => met = value;
    }

    /// <summary>The bond counts.</summary>
    public bool IsActivated
    {
        get => IsCanActivated && (activated || IsTrial && Alone);
        set
        {
            activated = value;
            LocalPlayerInfoData.PowerChanged();
        }
    }

    public void CheckActive() => met = CurrentRelationAttribute?.CheckCondition() ?? met;

    /// <summary>0 sent, 1 when a request is on its way.</summary>
    public int RequestActiveRelation() => activation.Send("set_fellow_hero_relation", [hero.ID, RelationItemID], _ =>
    {
        activated = hero.DataDirty = true;
        LocalPlayerInfoData.PowerChanged();
    }, done: EID_FELLOW_RELATION_ACTIVE_SUCCESS);
}

/// <summary>One step of a bond, or what a number of active bonds gives: a bonus and its condition.</summary>
[Scripted]
public sealed class RelationAttributeItem(int aID, int aType, int aValue, PlayerActor fellow, int itemID, int cValue, int cType)
{
    public const int TYPE_FELLOW_STAR = 0, TYPE_ACTIVE_NUM = 1;
    /// <summary>Kinds of a bonus: a value, or a share in 1/10000.</summary>
    internal const int VALUE = 0, SCALE = 1;

    public int ConditionType => cType;
    /// <summary>The partner.</summary>
    public int ConditionItemId => itemID;
    /// <summary>The partner's star, or the number of bonds.</summary>
    public int ConditionValue => cValue;
    public int Star => cType == TYPE_FELLOW_STAR && VirtualItem.GetItemType(itemID) == (int)EItemType.FELLOW ? cValue : 0;

    public bool CheckCondition() => fellow.CheckRelationCondition(cType, itemID, cValue);

    public float GetAttribute(int attrID, int attrType) =>
        attrID != aID || attrType != aType ? 0 : aType == VALUE ? aValue : aValue / 10000f;
    /// <summary>The same as a part of the hero's attribute.</summary>
    internal float Bonus(int attribute, int type) =>
        type == VALUE && EquipAttributeDate.IsPercent(attribute) ? GetAttribute(attribute, type) / 800f : GetAttribute(attribute, type);

    public string GetConditionDes() => cType == TYPE_FELLOW_STAR ? KeywordsMgr.T("MSG_RELATION_BY_FELLOW_STAR").Fill(cValue)
        : KeywordsMgr.T("MSG_RELATION_ACTIVE_NUM");
    public string GetAttributeTypeDes() => EquipAttributeDate.GetAttrName(aID);
    public string GetAttributeAddDes() =>
        aType == SCALE ? $"+{aValue / 100}%" : EquipAttributeDate.IsPercent(aID) ? $"+{aValue * 0.125f:G7}%" : $"+{aValue}";
}
