namespace Velmora.Game;

/// <summary>The player's portraits.</summary>
[Scripted]
public static partial class PortraitData
{
    const int portraits = 1;

    /// <summary>The portrait that an item unlocks; 0 for none.</summary>
    public static int GetPortraitIdByItemId(int itemId) =>
        (DataTableMgr.Instance.GetHeadProtraitOpenTable(portraits)?.Items ?? []).FirstOrDefault(portrait => portrait.Value.ItemId == itemId).Key;
}
