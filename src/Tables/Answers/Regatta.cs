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
