namespace Velmora.Game;

/// <summary>The player's equipment.</summary>
[Awaits("the equipment")]
public partial class EquipDataNew
{
    public void SyncEquipItemList(JsonValue list) { }
}
