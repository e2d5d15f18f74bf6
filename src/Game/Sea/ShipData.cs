namespace Velmora.Game;

/// <summary>The player's ships.</summary>
[Awaits("the ships")]
public partial class ShipData
{
    public ShipItem? ActiveShip => null;
    public ShipTradeData ShipTrade { get; } = new();
    public void SyncShipList(JsonValue data) { }
}
