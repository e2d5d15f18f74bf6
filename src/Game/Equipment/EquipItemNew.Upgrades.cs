namespace Velmora.Game;

// How far a piece can be strengthened and refined, and what the next steps cost. The server decides; this is what pages offer.
partial class EquipItemNew
{
    internal const int FirstRefinedQuality = 3;

    static DataTableMgr Tables => DataTableMgr.Instance;
    EquipTable? row;
    List<VirtualItem>? strengthMaterials, refineMaterials;

    internal EquipProgress Progress => new(Tables, row, level, refined, breakthrough);

    /// <summary>The highest level that a piece may have now, by the captain's own.</summary>
    internal static int LevelCap => GameMgr.Player.GetEquipLevelMax(GameMgr.Player.Level);

    // Limits go by the quality of its looks, prices by the other one.
    public int StrengthMax => Last(Tables.GetEquipLevelupConsumptionTable(Quality)?.data);
    public int IntensifyMax => Tables.Rows<EquipEnchantOpenTable>().MaxBy(row => row.id)?.EquipEnchantLevel
        ?? Last(Tables.GetEquipEnchantConsumptionTable(Quality)?.data);
    public int BreakthroughMax => Progress.Breakthroughs?.Count ?? 0;
    static int Last(Keyed<stEquipECParam>? steps) => steps?.Keys.DefaultIfEmpty().Max() ?? 0;

    /// <summary>The threshold of the strengthen levels that has been reached, from 0; -1 for none.</summary>
    public int IntensifyIndex => EquipDataNew.Refining.Levels.FindLastIndex(from => level >= from);
    /// <summary>How often it may be refined at its level.</summary>
    public int CanRefineCount => IntensifyIndex is >= 0 and var reached ? EquipDataNew.Refining.Counts[reached] : 0;

    /// <summary>The price of the next step.</summary>
    public List<VirtualItem> StrengthMaterials => strengthMaterials ??= [.. Progress.LevelPrice(level + 1).Select(Creator)];
    public List<VirtualItem> RefineMaterials => refineMaterials ??= [.. Progress.RefinePrice(refined + 1).Select(Creator)];

    /// <summary>0 when it can rise, 1 at the highest level, 2 without the material, 3 without the gold.</summary>
    public int CanEquipLevelUp() => level >= LevelCap ? 1 : Costs.Missing(Progress.LevelPrice(level + 1)) switch
    {
        null => 0,
        { ID: (int)EItemID.GOLD } => 3,
        _ => 2,
    };
    public bool CanStrength() => CanEquipLevelUp() == 0;

    /// <summary>The money is not looked at here.</summary>
    public bool CanRefine() => EquipQuality >= FirstRefinedQuality && refined < CanRefineCount
        && Costs.Missing(Progress.RefinePrice(refined + 1).Take(1)) is null;

    /// <summary>The money for as many levels as the player can pay one after the other.</summary>
    public int GetStrengthAutoMoney() => MoneyForAll([this]);

    /// <summary>The same for several pieces. The weakest always comes first, as the server has it.</summary>
    internal static int MoneyForAll(IEnumerable<EquipItemNew> pieces)
    {
        var levels = pieces.ToDictionary(piece => piece, piece => piece.level);
        var (left, total) = (new Dictionary<int, long>(), 0L);
        while (levels.OrderBy(one => one.Value).Any(one => Rises(one.Key))) { }
        return (int)Math.Min(total, int.MaxValue);

        bool Rises(EquipItemNew piece)
        {
            if (levels[piece] >= LevelCap) return false;
            var price = piece.Progress.LevelPrice(levels[piece] + 1).ToArray();
            foreach (var need in price) left.TryAdd(need.ID, Costs.Held(need.ID, need.Type));
            if (price.Any(need => left[need.ID] < need.Count)) return false;
            foreach (var need in price) left[need.ID] -= need.Count;
            total += price.Skip(1).Sum(money => (long)money.Count);
            levels[piece]++;
            return true;
        }
    }
}
