namespace Velmora.Tables;

/// <summary>The calendar of the month.</summary>
public sealed partial class SignInState
{
    [At(0)] public int[] Signed = [];
    /// <summary>Days that a patron has claimed again.</summary>
    [At(1)] public int[] Again = [];
    /// <summary>When the last visit was.</summary>
    [At(2)] public long Last;
    [At(3)] public int[] Chests = [];
    [At(4)] public int AgainCount;
}

public sealed partial class SignedIn
{
    [At(0)] public ProtoItemInfo[] Changes = [];
    [At(1)] public int Glints;
    [At(2)] public SignInState State = new();
}

/// <summary>Who has found three at the Sorting Table, and how long the quickest of them took.</summary>
[Scripted]
public sealed partial class ProtoUrsinaCardRankItem
{
    [At(0)] public int cost_time;
    [At(1)] public int server_id;
    [At(2)] public long cid;
    [At(3)] public int head_icon_id;
    [At(4)] public string? nick_name;
}

/// <summary>Three papers belonged together. Times are in milliseconds.</summary>
public sealed partial class PapersFound
{
    [At(0, 0)] public int Quickest;
    [At(0, 1)] public int Time;
    [At(0, 2)] public int Best;
    [At(0, 3)] public int Place;
    /// <summary>Quicker than so many in a hundred.</summary>
    [At(0, 4)] public int Beaten;
    [At(0, 5)] public int Rounds;
    /// <summary>What was won, and what the captain owns now.</summary>
    [At(1)] public ProtoItemInfo[] Won = [];
    [At(2)] public ProtoItemInfo[] Changes = [];
}
