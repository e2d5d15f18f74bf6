namespace Velmora.Tables;

/// <summary>The last champion, and how the captain's guild stands this week.</summary>
public sealed partial class RegattaStanding
{
    [At(0)] public string Champion = "";
    [At(1)] public int Honour;
    [At(2)] public int Place;
}

/// <summary>A guild that sails, as the bracket tells it.</summary>
public sealed partial class RegattaGuild
{
    [At(0)] public long Guild;
    [At(1)] public string Name = "";
    [At(2)] public int Power;
    [At(3)] public int Supporters;
    [At(4)] public int Wins;
    /// <summary>The captain has bet on it.</summary>
    [At(5)] public bool IsBacked;
    [At(6)] public int? Emblem;
    [At(7)] public int? Colour;
    /// <summary>His boat is out with it.</summary>
    [At(8, Optional = true)] public bool HasBoat;
}

public sealed partial class RegattaSupport
{
    [At(0)] public long Guild;
    [At(1)] public int Supporters;
}

/// <summary>Two boats meet: both crews as fights read them, and the chance that decides.</summary>
public sealed partial class RegattaDuel
{
    [At(0)] public JsonValue Heroes = [];
    [At(1, 0, 0)] public JsonValue Ship = [];
    [At(2)] public int Captain;
    [At(3)] public JsonValue ShipInFight = [];
    [At(4)] public JsonValue Ours = [];
    [At(5)] public int Chance;
}

// Notices from the water. Lives are those of five heroes.

public sealed partial class BoatRecord
{
    [At(0)] public long Captain;
    [At(1)] public string Name = "";
    [At(2)] public int State;
    [At(3)] public int Sunk;
    [At(4, 0)] public int X;
    [At(4, 1)] public int Y;
    [At(5)] public int Honour;
    [At(6)] public int[] Lives = [];
    /// <summary>Older servers tell neither his ship nor his power.</summary>
    [At(7)] public int? Ship;
    [At(8)] public int? Power;
}

public sealed partial class BoatJoined
{
    [At(0)] public long Guild;
    [At(1)] public long Captain;
    [At(2)] public string Name = "";
    [At(3, 0)] public int X;
    [At(3, 1)] public int Y;
    [At(4)] public int Ship;
    [At(5)] public int? Power;
}

public sealed partial class BoatState
{
    [At(0)] public long Captain;
    [At(1)] public int State;
    /// <summary>When that is over by itself.</summary>
    [At(2, Optional = true)] public long Until;
}

public sealed partial class BoatMoved
{
    [At(0)] public long Captain;
    [At(1, 0)] public int X;
    [At(1, 1)] public int Y;
}

public sealed partial class BoatSunk
{
    [At(0)] public long Winner;
    [At(1)] public long Loser;
    /// <summary>Of the winner: all that he has sunk, what that has earned, and his lives.</summary>
    [At(2)] public int Sunk;
    [At(3)] public int Honour;
    [At(4)] public int[] Lives = [];
}

/// <summary>Somebody has come alongside, and both see the same fight.</summary>
public sealed partial class BoatAttacked
{
    [At(0)] public long Captain;
    [At(1, 0)] public int Chance;
    [At(1, 1)] public int[] Lives = [];
    [At(1, 2)] public int[] OwnLives = [];
    [At(1, 3, 0)] public JsonValue Heroes = [];
    [At(1, 3, 1)] public JsonValue Ship = [];
    [At(1, 4)] public int Leader;
    [At(1, 5)] public JsonValue ShipInFight = [];
    [At(1, 6)] public JsonValue Ours = [];
}
