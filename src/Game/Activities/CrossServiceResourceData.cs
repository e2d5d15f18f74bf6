namespace Velmora.Game;

/// <summary>The freight between servers.</summary>
[Awaits("the freight between servers")]
public partial class CrossServiceResourceData
{
    /// <summary>The player's ship under way, if there is one.</summary>
    public ResourceShipItem? CurrentShip => null;
    public int CurrentScore => 0;
}

public partial class ResourceShipItem
{
    public int BeRobbedSuccessNum { get; set; }
}
