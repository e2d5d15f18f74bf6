namespace Velmora.Tables;

/// <summary>A fight of the expedition is over.</summary>
public sealed partial class ProtoExpeditionEndDungeon : ProtoBase
{
    /// <summary>Points, and those of them that ships afloat have brought.</summary>
    [At(0)] public int score;
    [At(1)] public int shipScore;
    [At(2)] public ProtoItemInfo[] items = [];
    [At(3)] public ProtoItemInfo[] boxItems = [];
    /// <summary>Its number and what is left of its hull.</summary>
    [At(4)] public int[] ship = [];
    /// <summary>The sea as it is now.</summary>
    [At(5)] public JsonValue nextDungeonInfo = JsonValue.Null;
    public int shipID => ship.ElementAtOrDefault(0);
    public int endurance => ship.ElementAtOrDefault(1);
}

/// <summary>A fight of a sea.</summary>
public sealed partial class ExpeditionFight
{
    [At(0)] public int State;
    [At(1, AsNumber = true)] public bool IsUnderWay;
    /// <summary>New starts of this sea today.</summary>
    [At(2)] public int Starts;
    [At(3)] public ExpeditionFoe? Foe;
    /// <summary>This voyage is of an earlier day: a new start is that of today, and costs nothing.</summary>
    [At(4, AsNumber = true, Optional = true)] public bool IsNextFree;
}

/// <summary>Who waits there.</summary>
public sealed partial class ExpeditionFoe
{
    /// <summary>[heroes, _, who leads, power], as fights read it.</summary>
    [At(0)] public JsonValue Crew = [];
    /// <summary>What each has left, in millionths.</summary>
    [At(1)] public int[] Lives = [];
    [At(2)] public ExpeditionCaptain Captain = new();
}

public sealed partial class ExpeditionCaptain
{
    [At(0)] public int Harbour;
    [At(1)] public long Player;
    [At(2)] public string Name = "";
    [At(4)] public string Guild = "";
    [At(5)] public int Level;
    [At(6)] public int Patron;
    [At(7)] public int Portrait;
}

public sealed partial class ExpeditionFleet
{
    [At(0)] public int Mended;
    [At(2)] public int RepairsBought;
    /// <summary>An <see cref="ExpeditionShip"/> under the number of each ship.</summary>
    [At(4)] public JsonValue Ships = [];
}

public sealed partial class ExpeditionShip
{
    [At(0, AsNumber = true)] public bool Sails;
    [At(1)] public int Life;
    /// <summary>{ hero: life } of those who have been hurt.</summary>
    [At(2)] public JsonValue Heroes = [];
}

public sealed partial class ExpeditionRepairsBought
{
    [At(0)] public ExpeditionFleet Fleet = new();
    [At(1)] public ProtoItemInfo[] Changes = [];
}

public sealed partial class ExpeditionRestarted
{
    /// <summary>An <see cref="ExpeditionFight"/> for each fight of each sea.</summary>
    [At(0)] public JsonValue Seas = [];
    [At(1)] public ProtoItemInfo[] Changes = [];
}

public sealed partial class ExpeditionBegun
{
    [At(0)] public string Token = "";
    /// <summary>With how much life each hero begins, in millionths, and their captain's rage.</summary>
    [At(1)] public int[] Lives = [];
    [At(2, Optional = true)] public int Rage;
}

/// <summary>Who has come farthest today.</summary>
public sealed partial class ExpeditionRanks
{
    [At(0)] public ExpeditionRank[] Captains = [];
    /// <summary>The captain's own place and points.</summary>
    [At(1)] public int Place;
    [At(2)] public int Points;
}

public sealed partial class ExpeditionRank
{
    [At(0)] public int Player;
    [At(1)] public int Points;
    [At(2)] public int Harbour;
    [At(3)] public string Name = "";
    [At(4)] public int Level;
    [At(5)] public int Patron;
    [At(6)] public int Guild;
    [At(7)] public string GuildName = "";
    [At(8)] public int Portrait;
}
