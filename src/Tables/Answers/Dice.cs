namespace Velmora.Tables;

/// <summary>The Rolling Table as the captain finds it.</summary>
public sealed partial class DiceState
{
    [At(0)] public int Dice;
    [At(1)] public int Refreshed;
    /// <summary>Who sits there, from 1 on.</summary>
    [At(2)] public int Opponent;
    /// <summary>How full the consolation is, in per cent.</summary>
    [At(3)] public int Filled;
    [At(4)] public int Bought;
    /// <summary>When the last free dice were handed out.</summary>
    [At(5)] public long Free;
    [At(6)] public int Throws;
    /// <summary>How often the captain of the table was called today.</summary>
    [At(8)] public int Calls;
}

/// <summary>Throws, one after the other, or a consolation, of which only totals are told.</summary>
public sealed partial class DiceThrown
{
    [At(0)] public DiceState State = new();
    [At(1)] public ProtoItemInfo[] Totals = [];
    /// <summary>1 for each throw that was won.</summary>
    [At(2)] public int[]? Won;
    /// <summary>What each throw won, as amounts.</summary>
    [At(3)] public ProtoItemInfo[]? Gains;
    [At(4)] public int[]? Opponents;
    [At(5)] public int? Glints;
}

public sealed partial class DiceBought
{
    [At(0)] public int Glints;
    [At(1)] public DiceState State = new();
}
