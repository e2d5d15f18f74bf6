using static Velmora.Game.RelationAttributeItem;

namespace Velmora.Game;

/// <summary>The bonds of one hero: with other heroes, gems and ships.</summary>
[Scripted]
public sealed class RelationData : IDisposable
{
    readonly List<RelationItem> bonds = [];

    public RelationData(PlayerActor hero)
    {
        foreach (var partner in DataTableMgr.Instance.GetHeroRelationTable(hero.ID)?.data.Keys ?? (IEnumerable<int>)[])
            bonds.Add(new(hero, partner));
        SortCurRelationItems();
        foreach (var (count, extra) in DataTableMgr.Instance.GetHeroRelationExtraAttrTable(hero.ID)?.heroRelationExtraAttrData ?? [])
            if (extra.HeroRelationExtraAttrList is [[var attribute, var type, var value, ..], ..])
                ExtraRelationAttribute.Add(count, new(attribute, type, value, hero, 0, count, TYPE_ACTIVE_NUM));
    }

    public List<RelationItem> CurRelationItems => bonds;
    /// <summary>By the number of active bonds that each one takes.</summary>
    public Keyed<RelationAttributeItem> ExtraRelationAttribute { get; } = [];
    public RelationItem? this[int index]
    {
        get
        {
            if (index < bonds.Count) return bonds[index];
            Log.oe("超出引用羁绊下标！Index: " + index);
            return null;
        }
        set => bonds[index] = value!;
    }
    public RelationItem? GetRelationItemById(int relationItemId) => bonds.Find(bond => bond.RelationItemID == relationItemId);

    public void SortCurRelationItems() => Common.ExchangeSort(bonds, (one, other) => one.SortValue < other.SortValue);

    /// <summary>The partners whose bonds the server holds for active. Others stay as they are.</summary>
    public List<int> ActivedRelationItemIDs { get; set { field = value; SetActiveRelation(); } } = [];
    public void SetActiveRelation()
    {
        foreach (var bond in bonds)
            if (ActivedRelationItemIDs.Contains(bond.RelationItemID)) bond.IsActivated = true;
    }

    // Bonds with partners of this kind are to be looked at again.
    public bool IsChangeFellowRelation { set => Mark(EItemType.FELLOW, value); }
    public bool IsChangeGemRelation { set => Mark(EItemType.GEM, value); }
    public bool IsChangeShipRelation { set => Mark(EItemType.SHIP, value); }
    void Mark(EItemType kind, bool changed)
    {
        if (!changed) return;
        foreach (var bond in bonds)
            if (VirtualItem.GetItemType(bond.RelationItemID) == (int)kind) bond.IsChangeRelation = true;
    }

    /// <summary>What all active bonds add to an attribute.</summary>
    public float GetRelationAttributeValue(int attributeType) => Sum(attributeType, VALUE);
    /// <summary>The same as a share.</summary>
    public float GetRelationAttributeScale(int attributeType) => Sum(attributeType, SCALE);

    float Sum(int attribute, int type)
    {
        var (active, sum) = (0, 0f);
        foreach (var bond in bonds)
        {
            if (!bond.IsActivated) continue;
            active++;
            if (bond.CurrentRelationAttribute is { } step) sum += step.Bonus(attribute, type);
        }
        foreach (var (needed, extra) in ExtraRelationAttribute)
            if (needed <= active) sum += extra.Bonus(attribute, type);
        return sum;
    }

    public void Dispose()
    {
        bonds.Clear();
        ExtraRelationAttribute.Clear();
    }
}
