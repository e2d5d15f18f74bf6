namespace Velmora.Tables;

/// <summary>
/// How far a piece of equipment has come. Prices and refunds follow from that, for the player who asks and for the server that decides.
/// </summary>
public readonly record struct EquipProgress(DataTableMgr Tables, EquipTable? Piece, int Level = 1, int Refined = 0, int Breakthrough = 0)
{
    int Quality => Piece?.Quality ?? 0;

    /// <summary>
    /// What reaching a strengthen level, or a refine count, costs: the material, then the money. A step without a row is free.
    /// </summary>
    public IEnumerable<ItemData> LevelPrice(int level) => Price(Tables.GetEquipLevelupConsumptionTable(Quality)?.data[level]);
    public IEnumerable<ItemData> RefinePrice(int count) => Price(Tables.GetEquipEnchantConsumptionTable(Quality)?.data[count]);
    static IEnumerable<ItemData> Price(stEquipECParam? step)
    {
        if (step?.MaterialCost is [var type, var id, var count, ..]) yield return new(id, type, count);
        if (step?.MoneyCost is [var purse, var money, var amount, ..]) yield return new(money, purse, amount);
    }

    public Keyed<EquipBreakThrouhtTable.stEquipBreakThrouhtParam>? Breakthroughs =>
        Tables.GetEquipBreakThrouhtTable(Piece?.CampQuality ?? 0)?.data;
    IEnumerable<EquipBreakThrouhtTable.stEquipBreakThrouhtParam> Broken
    {
        get
        {
            var (steps, reached) = (Breakthroughs, Breakthrough);
            return steps is null ? []
                : Steps(1, reached).Select(step => steps[step]).OfType<EquipBreakThrouhtTable.stEquipBreakThrouhtParam>();
        }
    }
    /// <summary>How many others of its kind have gone into it.</summary>
    public int Copies => Broken.Sum(step => step.EquipItemNum);

    /// <summary>All materials and money so far, each once.</summary>
    public List<ItemData> Spent => Sum([.. Steps(2, Level).SelectMany(LevelPrice), .. Steps(1, Refined).SelectMany(RefinePrice),
        .. Broken.SelectMany(step => step.ConsumeItems)]);

    /// <summary>What the furnace gives: a share of all that was spent, and something for each piece.</summary>
    public List<ItemData> Melted(int pieces)
    {
        if (Tables.GetEquipMeltingTable(Quality) is not { } row) return [];
        // Both sides reckon in single precision, so that the preview holds.
        var share = row.MeltingCE / 10000f;
        return Sum([.. Spent.Select(cost => new ItemData(cost.ID, cost.Type, (int)(cost.Count * share))),
            .. row.MeltingGetItem.Select(item => new ItemData(item.ID, item.Type, item.Count * pieces))]);
    }

    /// <summary>One entry for each item, in the order in which they are met.</summary>
    public static List<ItemData> Sum(IEnumerable<ItemData> items) =>
        [.. items.GroupBy(item => item.ID)
            .Select(same => new ItemData(same.Key, same.First().Type, (int)Math.Min(same.Sum(item => (long)item.Count), int.MaxValue)))];

    static IEnumerable<int> Steps(int from, int to) => Enumerable.Range(from, Math.Max(to - from + 1, 0));
}
