namespace Velmora.Tables;

// Answers about the short fights of the day, the clashes among them, and the doors on the stairs.

public sealed partial class TriesUsed
{
    /// <summary>Of a clash without those that were bought.</summary>
    [At(0)] public int Used;
    /// <summary>Only told of clashes.</summary>
    [At(1)] public int? Bought;
}

public sealed partial class ClashTriesBought
{
    [At(0)] public int Used;
    [At(1)] public int Bought;
    [At(2)] public ProtoItemInfo[] Changes = [];
}

/// <summary>What a fight or a sweep has brought: where there are gulls, their new total comes first and everything else after it.</summary>
public sealed partial class DayFightGains
{
    [At(0)] public ProtoItemInfo[] First = [];
    [At(1)] public ProtoItemInfo[] Second = [];
}

/// <summary>Stages of Spark Clash that have been won, and for each of all stages 1 when it needs no further fight today.</summary>
public sealed partial class SparkStages
{
    [At(0)] public int[] Won = [];
    [At(1)] public int[] Spared = [];
}

/// <summary>The quickest at a stage of a clash.</summary>
public sealed partial class ClashRanks
{
    [At(0)] public ClashCaptain[] Captains = [];
    /// <summary>The captain's own place.</summary>
    [At(1)] public int Place;
    /// <summary>For each limit of time 0, 1 when its prize waits, 2 when it has been taken.</summary>
    [At(2)] public int[] Prizes = [];
    /// <summary>His own time, in milliseconds; 0 without one.</summary>
    [At(3)] public int Best;
}

public sealed partial class ClashCaptain
{
    [At(0)] public int Harbour;
    [At(1)] public long Player;
    [At(2)] public int Icon;
    [At(3)] public string Name = "";
    [At(4)] public int Time;
    [At(5, 0)] public int Portrait;
    [At(5, 1)] public int Power;
    [At(5, 2)] public int Level;
    [At(5, 3)] public string Guild = "";
    [At(5, 4)] public UserSummaryFellowInfo[] Heroes = [];
    /// <summary>The hero who leads.</summary>
    [At(5, 5)] public int Captain;
}

public sealed partial class ClashPrizeTaken
{
    [At(0)] public int[] Prizes = [];
    [At(1)] public ProtoItemInfo[] Changes = [];
}

/// <summary>The same fights as scenes with stages, for scripts.</summary>
public sealed partial class DayScene
{
    [At(0)] public int Scene;
    [At(1)] public long LastEntry;
    [At(2)] public DayStage[] Stages = [];
}

public sealed partial class DayStage
{
    [At(0)] public int Stage;
    [At(1)] public int Used;
    [At(2)] public int Stars;
}

/// <summary>All doors that are open. They share the tries of a day.</summary>
public sealed partial class DoorList
{
    /// <summary>The number of each door, then a <see cref="StageState"/> for each of its rooms that has been won.</summary>
    [At(0)] public JsonValue[] Doors = [];
    [At(1, Optional = true)] public int Used;
    [At(2, Optional = true)] public int Most;
}

/// <summary>Somebody who has a part of a gem.</summary>
public sealed partial class SnatchRival
{
    [At(0)] public string Player = "";
    [At(1)] public int Level;
    [At(2)] public int Power;
    [At(3)] public string Name = "";
    [At(4)] public int Portrait;
    [At(5)] public int Frame;
    /// <summary>Each as heroes read themselves, and who leads.</summary>
    [At(6)] public JsonValue Heroes = [];
    [At(7, AsNumber = true)] public bool IsCareless;
    [At(8)] public int Captain;
}
