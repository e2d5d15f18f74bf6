namespace Velmora.Game;

// The orders in which pages show equipment.
partial class EquipDataNew
{
    public void SortAllEquipItem() => pieces = SortEquipItem(pieces);

    /// <summary>Worn pieces first, then the best.</summary>
    public List<EquipItemNew> SortEquipItem(List<EquipItemNew> allEquipItems) =>
        Sorted(allEquipItems, piece => (!piece.IsEquipped, -piece.EquipQuality, -piece.EquipFight, piece.EquipID));

    /// <summary>What may be melted, the least first.</summary>
    public List<EquipItemNew> SortEquipItemListToMelt(List<EquipItemNew> AllEquipItems) =>
        Sorted(AllEquipItems.Where(piece => piece is { LockState: false, IsEquipped: false }),
            piece => (piece.EquipQuality, piece.EquipLevel, piece.EquipFight, piece.ID));

    /// <summary>What nobody wears, as the bag shows it.</summary>
    public List<InventoryItem> SortEquipItemForInventory() =>
        Sorted(GetNoWearEquips(), piece => (piece.SortVal, -piece.Quality, piece.ID, -piece.EquipLevel))
        .ConvertAll(piece => new InventoryItem(piece.ID, piece.Type, piece.Count, piece.EquipID, 0, piece.IsNew));

    static List<EquipItemNew> Sorted<TKey>(IEnumerable<EquipItemNew> pieces, Func<EquipItemNew, TKey> key) => [.. pieces.OrderBy(key)];
}
