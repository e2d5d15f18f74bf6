/*
 * Decides for which pieces a mark is lit, by comparing their progress with the limits, prices and
 * stock at hand. Top counts the pieces whose Any is lit, and Any asks for the four separate marks;
 * both go through RedPointMgr instead of calling the rules directly. The rules only read.
 */
namespace Velmora.Game;

/// <summary>Where something can be done with equipment.</summary>
static class EquipMarks
{
    const int firstBrokenQuality = 4, camps = 4;

    static LocalPlayerInfoData Player => GameMgr.Player;

    [ById] internal static EquipItemNew? Piece(long id) => Player.Equip.GetEquipItemByEquipID(id);

    [Mark(ERD_EQUIP_TOP)]
    internal static int Top() => Player.Equip.AllEquipItem.Count(piece => RedPointMgr.Lit(ERD_EQUIP_ITEM_LIST, piece.EquipID));
    [Mark(ERD_EQUIP_ITEM_LIST)]
    internal static bool Any(EquipItemNew piece) => new[] { ERD_EQUIP_STRENGTH, ERD_EQUIP_REFINE, ERD_EQUIP_BREAKTHROUGH,
        ERD_EQUIP_ENCHANT }.Any(mark => RedPointMgr.Lit(mark, piece.EquipID));

    [Mark(ERD_EQUIP_STRENGTH)]
    internal static bool Strengthen(EquipItemNew piece) => Player.FunctionOpen.CheckFunction(FunctionID.EquipUp)
        && HeroMarks.Behind(piece.EquipLevel, EquipItemNew.LevelCap)
        && Costs.Missing(piece.Progress.LevelPrice(piece.EquipLevel + 1)) is null;

    /// <summary>
    /// The whole price counts here, money included, while CanRefine looks at its first entry alone:
    /// a piece that lacks only the money passes there but gets no mark.
    /// </summary>
    [Mark(ERD_EQUIP_REFINE)]
    internal static bool Refine(EquipItemNew piece) => piece.EquipQuality >= EquipItemNew.FirstRefinedQuality
        && piece.EquipRefineCount < piece.CanRefineCount
        && Player.FunctionOpen.CheckFunction(FunctionID.EquipRefine)
        && Costs.Missing(piece.Progress.RefinePrice(piece.EquipRefineCount + 1)) is null;

    /// <summary>Only the first breakthrough looks at the refine count.</summary>
    [Mark(ERD_EQUIP_BREAKTHROUGH)]
    internal static bool BreakThrough(EquipItemNew piece)
    {
        if (piece.QualityForBreakthough < firstBrokenQuality || piece.BreakthroughLevel >= piece.BreakthroughMax) return false;
        var steps = piece.Progress.Breakthroughs;
        // The threshold is read from step 1 whatever level has been reached, so a piece that falls
        // below it gets no mark.
        if (steps?[1] is { } first && piece.EquipRefineCount < first.EquipEnchantLevel) return false;
        return steps?[piece.BreakthroughLevel + 1] is not { } next
            || Player.Equip.GetCanUseEquipCount(piece.EquipID, piece.ID) >= next.EquipItemNum && Costs.Missing(next.ConsumeItems) is null;
    }

    [Mark(ERD_EQUIP_ENCHANT)]
    internal static bool Enchant(EquipItemNew piece)
    {
        var crystals = piece.EnchantData;
        if (piece.QualityForBreakthough < firstBrokenQuality || crystals.CurrentCanEnchantCount < 1
            || crystals.RestEnchantCount < 1) return false;
        // Past the end of the table the last price goes on: with 5 entries and 7 crystals imbued,
        // entry 5 is used. Only the first item of a price is checked, and without a table nothing
        // is.
        if (DataTableMgr.Instance.GetImbueSrystalTable(piece.QualityForBreakthough)?.data is { } prices
            && prices[Math.Min(crystals.EnchantCount + 1, prices.Count)]?.ConsumeVIList is [var price, ..]
            && Player.GetItemCount(price.ID) < price.Count) return false;
        return Enumerable.Range(1, camps).Any(camp => Player.Inventory.GetCrystalItemListByCamp(piece.AttackType, camp).Count > 0);
    }
}
