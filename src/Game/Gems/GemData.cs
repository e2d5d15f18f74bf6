namespace Velmora.Game;

/// <summary>Gems and badges.</summary>
[Awaits("the gems")]
public partial class GemData
{
    /// <summary>One entry for each gem.</summary>
    public IReadOnlyList<VirtualItem> AllGems => [];
    public GemItem? GetGem(long gemId) => null;
    public List<GemItem> GetAllGemsNotWear() => [];
    public void ResetGemItemsSort() { }
    public void SyncGemInfo(JsonValue list) { }
    public void AddGem(GemItem gem, bool isNew) { }
    public void RemoveGem(long gemId) { }
    public List<InventoryItem> SortGemItemForInventory() => [];
    public int GetFragmentCount(int id) => 0;
    public void SetFragment(int id, int count) { }
}
