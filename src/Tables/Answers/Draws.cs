namespace Velmora.Tables;

/// <summary>What a round has brought, wherever it was drawn.</summary>
public abstract partial class RoundDrawn
{
    [At(0)] public ProtoItemInfo[] Items = [];
    /// <summary>Comes with each draw.</summary>
    [At(1)] public ProtoItemInfo More;
    /// <summary>What is left of what it has cost.</summary>
    [At(2)] public ProtoItemInfo[] Paid = [];
    /// <summary>For each draw.</summary>
    [At(3)] public int[] Favour = [];
}

/// <summary>A round in the tavern.</summary>
public sealed partial class TavernDrawn : RoundDrawn
{
    /// <summary>All that he has now.</summary>
    [At(4)] public int TotalFavour;
    [At(5)] public TavernBox Box = new();
}

/// <summary>A round in a room behind it.</summary>
public sealed partial class RoomDrawn : RoundDrawn
{
    [At(4)] public RoomState Room = new();
}

/// <summary>Mugs, bottles or pictures.</summary>
public sealed partial class TavernBox
{
    [At(0)] public int Made;
    [At(1)] public int Free;
    /// <summary>Since when the next free one ripens.</summary>
    [At(2)] public long Since;
    [At(5)] public int Favour;
}

public sealed partial class TavernState
{
    [At(0)] public TavernBox Mugs = new();
    [At(1)] public TavernBox Bottles = new();
    [At(2)] public TavernBox Pictures = new();
    [At(3)] public int Favour;
}

public sealed partial class RoomState
{
    [At(0)] public int Made;
    [At(1)] public int Free;
    /// <summary>When the last free one was drawn.</summary>
    [At(2)] public long Freed;
    [At(5, 0)] public int Points;
    [At(6, 0)] public int Favour;
}

/// <summary>Some of those who draw most in a room.</summary>
public sealed partial class RoomRanks
{
    [At(0)] public LotteryRankItem[] Captains = [];
    /// <summary>The player's own place; 0 without one.</summary>
    [At(1)] public int Place;
    [At(2)] public int Points;
}

[Scripted]
public sealed partial class LotteryRankItem
{
    /// <summary>From 1 on; the client counts.</summary>
    public int Rank { get; set; }
    [At(0)] public long Cid { get; set; }
    [At(1)] public int Score { get; set; }
    [At(2)] public int ServerID { get; set; }
    [At(3)] public string Name { get; set; } = "";
    [At(4)] public int Level { get; set; }
    [At(5)] public int VipLevel { get; set; }
    [At(6)] public int HeadID { get; set; }
}
