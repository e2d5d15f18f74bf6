namespace Velmora.Tables;

/// <summary>The captain's own side of the Great Freight.</summary>
public sealed partial class FreightInfo
{
    [At(0)] public int BestScore;
    [At(1)] public int RobberiesLeft;
    [At(2)] public int SpeedUps;
    /// <summary>The ships that have sailed today.</summary>
    [At(3)] public int[] Used = [];
    [At(4)] public FreightVoyage? Voyage;
    [At(5)] public int RobberiesBought;
    [At(6)] public int Score;
    [At(7)] public FreightPort[] Ports = [];
    [At(8, Optional = true, AsNumber = true)] public bool IsDoubleDay;
}

/// <summary>A ship that is out, or home and not unloaded.</summary>
public sealed partial class FreightVoyage
{
    [At(0)] public int Port;
    [At(1)] public int Crate;
    [At(2)] public int Ship;
    [At(3)] public long End;
}

public sealed partial class FreightPort
{
    [At(0)] public int Port;
    [At(1)] public int Voyages;
}

public sealed partial class FreightSailed
{
    [At(0)] public int Wind;
    [At(1)] public long End;
}

public sealed partial class FreightHurried
{
    [At(0)] public long End;
    [At(1)] public int SpeedUps;
    [At(2)] public JsonValue Changes = [];
}

public sealed partial class FreightRobberies
{
    [At(0)] public int Left;
    [At(1)] public JsonValue Changes = [];
}

/// <summary>The ship is home.</summary>
public sealed partial class FreightUnloaded
{
    [At(2)] public JsonValue Gains = [];
    [At(3)] public bool IsDouble;
    [At(4)] public int Score;
}

/// <summary>The sea that all captains share.</summary>
public sealed partial class FreightSeaInfo
{
    /// <summary>Of the own ship.</summary>
    [At(2)] public int Robbed;
    [At(3)] public int Tries;
    [At(4)] public FreightShip[] Ships = [];
    /// <summary>The captain with the best score of all.</summary>
    [At(5)] public long Best;
}

/// <summary>Somebody else's ship.</summary>
public sealed partial class FreightShip
{
    [At(0)] public int Harbour;
    [At(1)] public long Captain;
    [At(2)] public string Name = "";
    [At(3)] public int Ship;
    [At(5)] public long End;
    [At(6)] public int Port;
    [At(7)] public int Crate;
}

public sealed partial class FreightShipDetails
{
    [At(0)] public int Stars;
    [At(1)] public string Name = "";
    [At(2)] public long End;
    [At(3)] public int Tries;
    [At(4)] public int Robbed;
    [At(5)] public int Power;
    /// <summary>[heroes, ship, captain, power], as fights read it.</summary>
    [At(6)] public JsonValue Crew = [];
    [At(7)] public int Portrait;
    [At(8)] public string Guild = "";
    [At(9)] public int Level;
    [At(10)] public int Port;
    [At(11)] public int Crate;
}

/// <summary>Somebody came for the captain's cargo.</summary>
public sealed partial class FreightReport
{
    [At(1, AsNumber = true)] public bool Robbed;
    [At(2)] public long When;
    [At(3)] public int Ship;
    [At(4)] public int Harbour;
    [At(5)] public long Captain;
    [At(6)] public string Name = "";
    /// <summary>As in <see cref="FreightShipDetails"/>.</summary>
    [At(7)] public JsonValue Crew = [];
    [At(8)] public int Power;
    [At(9)] public int Level;
    [At(10)] public int Portrait;
}

/// <summary>What has happened since the captain last heard of his ship, or on all of her voyage as long as she isn't unloaded.</summary>
public sealed partial class FreightNews
{
    [At(0, AsNumber = true)] public bool IsHome;
    [At(1)] public int Port;
    [At(2)] public int Crate;
    [At(3)] public int Ship;
    [At(4)] public long End;
    [At(5)] public int Robbed;
    [At(6)] public FreightVisit[] Visits = [];
    /// <summary>The cargo counts twice.</summary>
    [At(7, AsNumber = true, Optional = true)] public bool IsDouble;
}

public sealed partial class FreightVisit
{
    [At(0, AsNumber = true)] public bool Robbed;
    [At(1)] public long When;
    [At(2)] public string Name = "";
    [At(3)] public int Taken;
}

public sealed partial class FreightFight
{
    [At(0)] public string Token = "";
    [At(1)] public int RobberiesLeft;
}

public sealed partial class FreightFought
{
    [At(0)] public JsonValue Gains = [];
    [At(1)] public bool IsDouble;
    /// <summary>As it was when it isn't told.</summary>
    [At(2)] public int? Score;
    /// <summary>One more for whoever has found her unloaded.</summary>
    [At(3)] public int? RobberiesLeft;
}

public sealed partial class FreightRanks
{
    [At(0)] public FreightRank[] Rows = [];
    /// <summary>The captain's own place; 0 for none.</summary>
    [At(1)] public int Own;
}

public sealed partial class FreightRank
{
    [At(0)] public long Captain;
    [At(1)] public int Harbour;
    [At(2)] public string Name = "";
    [At(3)] public int Portrait;
    [At(4)] public int Level;
    [At(5)] public int PatronLevel;
    [At(6)] public int Score;
}
