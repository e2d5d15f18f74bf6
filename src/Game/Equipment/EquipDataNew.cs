namespace Velmora.Game;

/// <summary>The player's equipment.</summary>
[Awaits("the equipment")]
public partial class EquipDataNew
{
    static readonly FromTables<Keyed<int>> formula = new(tables => tables.GetFightPowerFormulaTable(1)?.data ?? []);

    /// <summary>What each attribute counts for the combat power, in 1/10000.</summary>
    public Keyed<int> FightFormula => formula.Value;
    public IReadOnlyCollection<int> FightFormulaKeys => formula.Value.Keys;

    public void SyncEquipItemList(JsonValue list) { }
    public EquipItemNew? GetEquipItemByEquipID(long id) => null;
    public List<InventoryItem> SortEquipItemForInventory() => [];
    public void AddEquipItem(long equipId, int itemId) { }
    public void RemoveEquipItem(long equipId) { }
}
