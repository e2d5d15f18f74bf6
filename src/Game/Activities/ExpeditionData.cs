namespace Velmora.Game;

/// <summary>The expedition.</summary>
public partial class ExpeditionData
{
    [Awaits("the expedition")] public ExpeditionShipItem? CurrentShip => null;
}

[Awaits("the expedition")]
public partial class ExpeditionShipItem(int id)
{
    public int ID => id;
}
