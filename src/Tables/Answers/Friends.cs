namespace Velmora.Tables;

/// <summary>All lists of captains who have to do with each other, after each change.</summary>
public partial class FriendLists
{
    [At(0)] public FriendRecord[] Friends = [];
    /// <summary>Those who ask to become one, and those who could be asked.</summary>
    [At(1)] public FriendRecord[] Waving = [];
    [At(2)] public FriendRecord[] Strangers = [];
    /// <summary>Those whom the captain doesn't want to hear.</summary>
    [At(3)] public FriendRecord[] Shunned = [];
    [At(4)] public FriendSummary Summary = new();
    /// <summary>What collected favours have changed.</summary>
    [At(5)] public JsonValue Changes = [];
}

/// <summary>What a client knows without the lists.</summary>
public sealed partial class FriendSummary
{
    [At(0)] public long[] Friends = [];
    [At(1)] public long[] Asked = [];
    [At(2)] public long[] Shunned = [];
    [At(3)] public int Waving;
    /// <summary>Favours that wait.</summary>
    [At(4)] public int Favours;
}

/// <summary>Something has happened between two captains.</summary>
public sealed partial class FriendNews
{
    [At(0)] public FriendSummary Summary = new();
    /// <summary>As <see cref="FriendRules"/> numbers it.</summary>
    [At(1)] public int What;
    [At(2)] public string Name = "";
}

public sealed partial class FriendRecord
{
    [At(0)] public long Player;
    [At(1)] public string Name = "";
    [At(2)] public int Level;
    [At(3)] public int Portrait;
    [At(4)] public int Frame;
    [At(7, Optional = true)] public long Seen;
    [At(8, Optional = true)] public int Power;
    /// <summary>Today's favours: he has had one, he has sent one, and that is collected.</summary>
    [At(9, Optional = true, AsNumber = true)] public bool HasHad;
    [At(10, Optional = true, AsNumber = true)] public bool HasSent;
    [At(11, Optional = true, AsNumber = true)] public bool IsCollected;
    [At(12, Optional = true, AsNumber = true)] public bool IsAsked;
    [At(13, Optional = true, AsNumber = true)] public bool IsHere;
}
