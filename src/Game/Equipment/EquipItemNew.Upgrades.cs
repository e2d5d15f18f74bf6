namespace Velmora.Game;

// How far a piece can be strengthened and refined, and what the next steps cost. The server decides; this is what pages offer.
partial class EquipItemNew
{
    const int firstRefinedQuality = 3;

    static DataTableMgr Tables => DataTableMgr.Instance;
    List<VirtualItem>? strengthMaterials, refineMaterials;

    Keyed<stEquipECParam>? Levels => Tables.GetEquipLevelupConsumptionTable(EquipQuality)?.data;
    Keyed<stEquipECParam>? Refines => Tables.GetEquipEnchantConsumptionTable(EquipQuality)?.data;
    internal Keyed<EquipBreakThrouhtTable.stEquipBreakThrouhtParam>? Breakthroughs => Tables.GetEquipBreakThrouhtTable(QualityForBreakthough)?.data;

    /// <summary>The highest level that a piece may have now, by the captain's own.</summary>
    internal static int LevelCap => GameMgr.Player.GetEquipLevelMax(GameMgr.Player.Level);

    // Limits go by the quality of its looks, prices by the other one.
    public int StrengthMax => Last(Tables.GetEquipLevelupConsumptionTable(Quality)?.data);
    public int IntensifyMax => Tables.Rows<EquipEnchantOpenTable>().MaxBy(row => row.id)?.EquipEnchantLevel ?? Last(Tables.GetEquipEnchantConsumptionTable(Quality)?.data);
    public int BreakthroughMax => Breakthroughs?.Count ?? 0;
    static int Last(Keyed<stEquipECParam>? steps) => steps?.Keys.DefaultIfEmpty().Max() ?? 0;

    /// <summary>The threshold of the strengthen levels that has been reached, from 0; -1 for none.</summary>
    public int IntensifyIndex => EquipDataNew.Refining.Levels.FindLastIndex(from => level >= from);
    /// <summary>How often it may be refined at its level.</summary>
    public int CanRefineCount => IntensifyIndex is >= 0 and var reached ? EquipDataNew.Refining.Counts[reached] : 0;

    /// <summary>The material of a step, then its money.</summary>
    internal static IEnumerable<ItemData> Price(stEquipECParam? step)
    {
        if (step?.MaterialCost is [var type, var id, var count, ..]) yield return new(id, type, count);
        if (step?.MoneyCost is [var purse, var money, var amount, ..]) yield return new(money, purse, amount);
    }
    internal IEnumerable<ItemData> StrengthenPrice(int toLevel) => Price(Levels?[toLevel]);
    internal IEnumerable<ItemData> RefinePrice(int toCount) => Price(Refines?[toCount]);

    /// <summary>The price of the next step.</summary>
    public List<VirtualItem> StrengthMaterials => strengthMaterials ??= [.. StrengthenPrice(level + 1).Select(Creator)];
    public List<VirtualItem> RefineMaterials => refineMaterials ??= [.. RefinePrice(refined + 1).Select(Creator)];

    /// <summary>0 when it can rise, 1 at the highest level, 2 without the material, 3 without the gold.</summary>
    public int CanEquipLevelUp() => level >= LevelCap ? 1 : Costs.Missing(StrengthenPrice(level + 1)) switch
    {
        null => 0,
        { ID: (int)EItemID.GOLD } => 3,
        _ => 2,
    };
    public bool CanStrength() => CanEquipLevelUp() == 0;

    /// <summary>The money is not looked at here.</summary>
    public bool CanRefine() => EquipQuality >= firstRefinedQuality && refined < CanRefineCount && Costs.Missing(RefinePrice(refined + 1).Take(1)) is null;

    /// <summary>The money for as many levels as the player can pay one after the other.</summary>
    public int GetStrengthAutoMoney()
    {
        var (left, total) = (new Dictionary<int, int>(), 0L);
        for (var step = level + 1; step <= LevelCap; step++)
        {
            var price = StrengthenPrice(step).ToArray();
            foreach (var need in price)
                if ((left[need.ID] = left.GetValueOrDefault(need.ID, Costs.Held(need.ID, need.Type)) - need.Count) < 0) return Sum(total);
            total += price.Skip(1).Sum(money => (long)money.Count);
        }
        return Sum(total);
    }
    /// <summary>The money for the next five times, as far as they are allowed.</summary>
    public int GetRefineFiveMoney() => Sum(Steps(refined + 1, Math.Min(refined + 5, CanRefineCount)).SelectMany(step => RefinePrice(step).Skip(1)).Sum(money => (long)money.Count));

    static IEnumerable<int> Steps(int from, int to) => Enumerable.Range(from, Math.Max(to - from + 1, 0));
    static int Sum(long total) => (int)Math.Min(total, int.MaxValue);

    /// <summary>All that has been spent on it so far.</summary>
    internal IEnumerable<ItemData> Spent() => Steps(2, level).SelectMany(StrengthenPrice).Concat(Steps(1, refined).SelectMany(RefinePrice))
        .Concat(Steps(1, breakthrough).SelectMany(step => Breakthroughs?[step]?.ConsumeItems ?? []));
    /// <summary>How many pieces of its kind have gone into it.</summary>
    internal int Swallowed => Steps(1, breakthrough).Sum(step => Breakthroughs?[step]?.EquipItemNum ?? 0);
}
