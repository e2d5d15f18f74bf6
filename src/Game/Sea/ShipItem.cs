namespace Velmora.Game;

/// <summary>A ship.</summary>
[Scripted]
[Awaits("the ships")]
public partial class ShipItem : VirtualItem
{
    public ShipItem(int id, int shipID, int level) : base(id) => (ShipID, ShipLevel) = (shipID, level);

    public int ShipID { get; }
    public int ShipLevel { get; set; }
    /// <summary>It is the one that the player sails.</summary>
    public bool IsAction { get; set; }
    public List<ShipPartItem> ShipParts { get; } = [];

    /// <summary>Takes [[part, level] …]; a part that is there already is replaced.</summary>
    public void InitShipPart(JsonValue parts)
    {
        foreach (var entry in parts)
        {
            var part = new ShipPartItem(entry.Int(0), entry.Int(1));
            var place = ShipParts.FindIndex(known => known.ID == part.ID);
            if (place < 0) ShipParts.Add(part); else ShipParts[place] = part;
        }
    }
}

[Scripted]
[Awaits("the ships")]
public partial class ShipPartItem : VirtualItem
{
    public ShipPartItem(int id, int level) : base(id) => (ID, ShipPartLevel) = (id, level);

    public int ShipPartLevel { get; set; }
}

/// <summary>What ships add to a hero.</summary>
[Scripted]
[Awaits("the ships' bonuses")]
public partial class ShipForFellow(PlayerActor fellow) : IDisposable
{
    public PlayerActor Fellow => fellow;
    /// <summary>Null before the first ships are known.</summary>
    public List<ShipItem>? UnlockShips { get; private set; }

    public void SetAtt(List<ShipItem> ships)
    {
        UnlockShips = ships;
        LocalPlayerInfoData.PowerChanged();
    }
    /// <summary>One ship alone, or all that the player owns.</summary>
    public void SetAtt(ShipItem? currentShip) { if (currentShip is not null) SetAtt([currentShip]); }
    public float GetAttValue(int attr) => 0;
    public float GetAttScale(int attr) => 0;

    public void Dispose() => UnlockShips = null;
}
