using static Velmora.Tables.Goods;

namespace Velmora.Tables;

/// <summary>
/// How far a gem has come. Prices and refunds follow from that, for the player who asks and for the server that decides.
/// </summary>
public readonly record struct GemProgress(DataTableMgr Tables, int Id, int Level = 0, int Blessings = 0)
{
    const int firstBlessing = 1, certain = 10000;
    public const int NoLoss = 1, Loss = 2;

    Keyed<RoleTreasureTable.stRoleTreasureParam>? Levels => Tables.GetRoleTreasureTable(Id)?.data;
    public int Quality => Levels?[Level]?.Quality ?? 0;
    /// <summary>What the next level costs; null when there is none.</summary>
    public ItemData[]? NextPrice => Levels?[Level + 1]?.ReqData;
    public ItemData[] BlessingPrice => Tables.GetTreasureBelessingTable(Level)?.ReqData ?? [];

    /// <summary>The gem itself, and all that has gone into it, other gems of its kind included.</summary>
    public List<ItemData> Spent
    {
        get
        {
            var (levels, times) = (Levels, Blessings);
            var blessings = (Tables.GetTreasureBelessingTable(firstBlessing)?.ReqData ?? [])
                .Select(cost => new ItemData(cost.ID, cost.Type, cost.Count * times)).Where(cost => cost.Count > 0);
            return EquipProgress.Sum([new(Id, gem, 1), .. blessings,
                .. Enumerable.Range(1, Math.Max(Level, 0)).SelectMany(level => levels?[level]?.ReqData ?? [])]);
        }
    }

    /// <summary>How many others of its kind have gone into it.</summary>
    public int Copies
    {
        get
        {
            var own = Id;
            return Spent.First(cost => cost.ID == own).Count - 1;
        }
    }

    /// <summary>What a reset brings back. With a loss it is cheaper: gems return whole, of the rest a share, and no gulls.</summary>
    public List<ItemData> Returned(int kind)
    {
        if (kind != Loss) return Spent;
        var (own, share) = (Id, Reset(Loss)?.ReturnPercent ?? 0);
        return [.. Spent.Select(cost => cost.ID == own ? cost : new(cost.ID, cost.Type, (int)((long)cost.Count * share / certain)))
            .Where(cost => cost.Count != 0 && cost.ID != gulls)];
    }
    public TreasureRebornConsumeTable.stTreasureRebornConsumeParam? Reset(int kind) =>
        Tables.GetTreasureRebornConsumeTable(Level)?.data[kind];

    /// <summary>What the furnace gives for the gem alone.</summary>
    public ItemData[] Scrap => Tables.GetTreasureSplitTable(Quality)?.ReqData ?? [];
    /// <summary>All that it gives; other gems that went into this one are lost.</summary>
    public List<ItemData> Melted
    {
        get
        {
            var own = Id;
            return EquipProgress.Sum([.. Spent.Where(cost => cost.ID != own), .. Scrap]);
        }
    }

    /// <summary>How far blessings can raise an attribute at a player's level; 0 when they can't.</summary>
    public int BlessingLimit(int attribute, int playerLevel) =>
        Tables.GetTreasureAttrLimitTable(Id)?.data is { Count: > 0 } steps && steps[Math.Min(steps.Keys.Max(),
            playerLevel / 10 * 10)]?.Attr.FirstOrDefault(pair => pair is [var type, _, ..] && type == attribute) is { } limit ? limit[1]
            : 0;

    /// <summary>The attributes of this level: 1 the main one, 2 that for fights.</summary>
    public int Attribute(int kind) =>
        Tables.GetTreasureAttrFellowTable(Id)?.data[Level]?.LastOrDefault(entry => entry.AttrType == kind)?.Attribute.ElementAtOrDefault(1)
            ?? 0;
}
