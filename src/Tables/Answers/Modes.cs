namespace Velmora.Tables;

// Answers of the fights and games beside the chapters.

/// <summary>A fight on a stage has begun. Its end names the token.</summary>
public sealed partial class StageBegun
{
    [At(0, 0)] public string Token = "";
    /// <summary>The captain's own crew as the server will fight with it, where it does.</summary>
    [At(1)] public JsonValue? Crew;
}

public sealed partial class StepsBegun
{
    [At(0)] public string Token = "";
    [At(1)] public int Wind;
}

/// <summary>A landing of the Thousand Steps was fought for; a lost fight tells of no next one.</summary>
public sealed partial class StepsFought
{
    [At(0)] public ProtoItemInfo[] Gains = [];
    /// <summary>Since when the next landing is broken, and its number.</summary>
    [At(1)] public long? Broken;
    [At(2)] public int? Next;
}

/// <summary>The captain's own place in a loft.</summary>
public sealed partial class LoftState
{
    [At(0)] public int Place;
    [At(1)] public int Best;
    [At(2)] public int TriesLeft;
    [At(3)] public int TriesBought;
    [At(4)] public int Fights;
    /// <summary>Chests of today and gifts for places that he has had.</summary>
    [At(5)] public int[] Chests = [];
    /// <summary>Whom he may challenge.</summary>
    [At(6)] public LoftRung[] Shown = [];
    [At(7)] public int[] Claimed = [];
    /// <summary>Who came while he was away, and 1 when boxes wait. As it was when it isn't told.</summary>
    [At(8)] public int? Visits;
    [At(9)] public int? Boxes;
}

/// <summary>A captain on the ladder of a loft.</summary>
public sealed partial class LoftRung
{
    [At(0)] public int Place;
    [At(1)] public long Player;
    [At(2)] public int Harbour;
    [At(3)] public string Name = "";
    [At(4)] public int Level;
    [At(5)] public int Power;
    [At(6)] public int Portrait;
}

public sealed partial class LoftGift
{
    [At(0)] public LoftState State = new();
    [At(1)] public ProtoItemInfo[] Changes = [];
}

public sealed partial class LoftTriesBought
{
    [At(0)] public LoftState State = new();
    [At(1)] public int Glints;
}

public sealed partial class LoftBegun
{
    [At(0)] public string Token = "";
    [At(1)] public JsonValue Heroes = [];
    [At(2)] public int Captain;
    [At(3)] public LoftRung Rival = new();
    [At(4, Optional = true)] public JsonValue Ships = [];
}

public sealed partial class LoftFought
{
    [At(0)] public int Place;
    [At(1)] public ProtoItemInfo[] Gains = [];
}

public sealed partial class CrossServerArenaOpenBox : ProtoBase
{
    /// <summary>What the box held, and what is left of the money that it took.</summary>
    [At(0)] public ProtoItemInfo[] items = [];
    [At(1)] public ProtoItemInfo[] moneyItems = [];
}

/// <summary>How far the captain is on one of the Dark Isles.</summary>
public sealed partial class IsleState
{
    [At(0)] public int Isle;
    /// <summary>The odd door that stands open, and since when; 0 for none.</summary>
    [At(2)] public int Door;
    [At(3)] public long Since;
    /// <summary>The cave that was won last.</summary>
    [At(4)] public int Last;
    [At(5, AsNumber = true)] public bool IsPassed;
}

/// <summary>What caves of the Dark Isles take.</summary>
public sealed partial class CaveEntered
{
    [At(0)] public int Glints;
    [At(1)] public int Oil;
}

public sealed partial class CaveWon
{
    [At(0)] public ProtoItemInfo[] Gains = [];
    /// <summary>The states of the isles that have changed.</summary>
    [At(1)] public IsleState[] Isles = [];
}

public sealed partial class CavesSwept
{
    [At(0)] public int Glints;
    [At(1)] public int Oil;
    [At(2)] public ProtoItemInfo[] Gains = [];
    [At(3)] public IsleState[] Isles = [];
}

/// <summary>The cards of the Blank Chart.</summary>
public sealed partial class CardBoard
{
    [At(0)] public int At;
    [At(1)] public int Hull;
    [At(2)] public int RepairsLeft;
    /// <summary>Of the next repair.</summary>
    [At(3)] public int Price;
    [At(4, AsNumber = true)] public bool IsWon;
    [At(5)] public int[] Passed = [];
    /// <summary>What is on each card, as far as it is known.</summary>
    [At(6)] public int[] Cards = [];
}

public sealed partial class CardTurned
{
    [At(0)] public int Card;
    [At(1)] public ProtoItemInfo[] Gains = [];
    [At(2)] public CardBoard Board = new();
}

/// <summary>A fight has ended, or the hull was mended.</summary>
public sealed partial class CardBoardChanged
{
    [At(0)] public ProtoItemInfo[] Changes = [];
    [At(1)] public CardBoard Board = new();
}

public sealed partial class CardFight
{
    [At(0)] public string Token = "";
    [At(1)] public JsonValue Foe = [];
}

/// <summary>Somebody has looked or fought for a part of a gem.</summary>
public sealed partial class SnatchGains
{
    [At(0)] public ProtoItemInfo[] Changes = [];
    [At(1)] public int Oil;
    [At(2)] public int Star;
    /// <summary>Tries that it took; only told of a search.</summary>
    [At(3)] public int? Tries;
}

public sealed partial class SnatchBegun
{
    [At(0)] public string Token = "";
    [At(1)] public long Now;
}

/// <summary>What happened on the ladder of a loft: a climb of the captain's, or a visit while he was away.</summary>
public sealed partial class LoftNews
{
    [At(0)] public long When;
    [At(1, AsNumber = true)] public bool Won;
    [At(2, AsNumber = true)] public bool Visit;
    [At(3)] public int From;
    [At(4)] public int To;
    [At(5)] public string Name = "";
    [At(6)] public int Portrait;
    /// <summary>Under this number it can be seen again; 0 when nobody has kept it.</summary>
    [At(7)] public int Fight;
    /// <summary>The captain, as long as one can get even with him.</summary>
    [At(8)] public long Rival;
}

/// <summary>A landing of the Thousand Steps that has been reached.</summary>
public sealed partial class StepsLanding
{
    [At(0)] public int Number;
    [At(1)] public int Flags;
    /// <summary>When the way up to it broke; 0 when it is whole.</summary>
    [At(2)] public long Broken;
}
