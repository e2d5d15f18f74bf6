namespace Velmora.Game;

/// <summary>What stars cost and give. The step to a star stands in its own row, the bonus of the star too.</summary>
[Scripted]
public sealed class SoulInfo
{
    public static SoulInfo Instance { get; } = new();

    public RoleStarUpAttrTable? GetRoleStarUpAttrTbl(int id) => DataTableMgr.Instance.GetRoleStarUpAttrTable(id);

    /// <summary>What a star adds to a main attribute beside the growth.</summary>
    public float GetExtraAttr(int id, int star, int type) => GetRoleStarUpAttrTbl(id)?.data[star] is not { } row ? 0 : type switch
    {
        PlayerActor.Attr_Power => row.PowerExtra,
        PlayerActor.Attr_Agility => row.AgilityExtra,
        PlayerActor.Attr_Intelligence => row.MagicExtra,
        PlayerActor.Attr_Physique => row.PhysiqueExtra,
        PlayerActor.Attr_Perception => row.PerceptionExtra,
        _ => 0,
    };

    /// <summary>The souls that lead from this star to the next.</summary>
    public int GetSoul(int fellowID, int star) => Cost(fellowID, star, soul: true);
    public int GetStarUpGold(int fellowID, int star) => Cost(fellowID, star, soul: false);

    int Cost(int hero, int star, bool soul) =>
        Array.Find(GetRoleStarUpAttrTbl(hero)?.data[star + 1]?.ConsumeList ?? [], item => item.Type == (int)EItemType.SOUL == soul)?.Count
            ?? 0;
}

/// <summary>What a quality gives, and what the next one takes.</summary>
[Scripted]
public sealed class RoleQualityUpData
{
    public RoleQualityUpData(int mark, int charactertype, int quality)
    {
        if (DataTableMgr.Instance.GetFellowQualityLevelTable(mark)?.data[charactertype] is not { } steps) return;
        if (steps[quality + 1] is { } next)
        {
            MoneyCost = next.MoneyCost;
            foreach (var cost in next.MaterialCost)
            {
                if (cost.Length == 0) continue;
                if (cost.Length < 2 || VirtualItem.Creator(cost[0]) is not { } material)
                {
                    Log.SE("RoleQualityUpData({0} {1}{2}) error: material {3} is left out", mark, charactertype, quality,
                        string.Join(',', cost));
                    continue;
                }
                material.Count = cost[1];
                Materials.Add(material);
            }
        }
        if (steps[quality] is not { } now) return;
        (Power, Agility, Magic, Physique, Perception, LevelLimit) =
            (now.Power, now.Agility, now.Magic, now.Physique, now.Perception, now.NeedLevel);
        LocalPlayerInfoData.PowerChanged();
    }

    /// <summary>With the counts that the next quality takes.</summary>
    public List<VirtualItem> Materials { get; } = [];
    /// <summary>Null at the highest quality.</summary>
    public ItemData? MoneyCost { get; }
    /// <summary>The hero's level that the next quality takes.</summary>
    public int LevelLimit { get; }
    public int Power { get; }
    public int Agility { get; }
    public int Magic { get; }
    public int Physique { get; }
    public int Perception { get; }
}
