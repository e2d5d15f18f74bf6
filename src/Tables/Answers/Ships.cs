namespace Velmora.Tables;

/// <summary>Ships have come home.</summary>
public sealed partial class ShipsLaunched
{
    [At(0)] public ShipRecord[] Ships = [];
    [At(1, Lenient = true)] public ProtoItemInfo[] Changes = [];
}

public sealed partial class ShipStar
{
    [At(0)] public int Ship;
    [At(1)] public int Stars;
    [At(2, Lenient = true)] public ProtoItemInfo[] Changes = [];
}

public sealed partial class ShipImproved
{
    [At(0)] public ShipPartNews[] Parts = [];
    [At(1, Lenient = true)] public ProtoItemInfo[] Changes = [];
}

public sealed partial class ShipPartNews
{
    [At(0)] public int Part;
    [At(1)] public int Level;
    [At(2)] public int Quality;
}

public sealed partial class ShipTrained
{
    [At(0)] public int Ship;
    [At(1)] public int Skill;
    [At(2)] public int Level;
    [At(3, Lenient = true)] public ProtoItemInfo[] Changes = [];
}
