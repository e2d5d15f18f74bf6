namespace Velmora.Tables;

/// <summary>New totals after a fight on an island.</summary>
public sealed partial class PlayerEndBattleInfo
{
    [At(0)] public int Level;
    [At(1)] public int Exp;
    [At(2)] public int Golds;
    [At(3)] public int Ship_coin;
    [At(4)] public int Stamina;
    /// <summary>Since when more wind grows.</summary>
    [At(5)] public long StaminaTime;
}

/// <summary>The answer to "balance_scene" for an island.</summary>
public sealed partial class ProtoAdventureEndBattle : ProtoBase
{
    [At(0)] public PlayerEndBattleInfo playerInfo = new();
    [At(1)] public ProtoItemInfo[] dungeonDrops = [];
    [At(2)] public ProtoItemInfo[] randomBoxs = [];
}

/// <summary>The quickest against a boss, the first one first.</summary>
public sealed partial class ProtoGetAdventureRankList : ProtoBase
{
    [At(0)] public AdventureRankItem[] rankItems = [];
    /// <summary>The player's prize: above 0 it waits, below 0 it was taken.</summary>
    [At(1)] public int status;
}

public sealed partial class AdventureRankItem
{
    [At(0)] public string nickname = "";
    /// <summary>In milliseconds.</summary>
    [At(1)] public int time;
}

/// <summary>Who was quickest against a boss.</summary>
public sealed partial class ProtoGetAdventureRankNumOne_champion_list
{
    [At(0)] public int dungeon_id;
    [At(1)] public string nickname = "";
    [At(2)] public int head_id;
    [At(3)] public int cid;
}

/// <summary>How far a stage of an island is.</summary>
public sealed partial class IslandStage
{
    [At(0)] public int State;
    [At(1)] public int Entered;
    [At(2)] public int Swept;
    [At(3)] public int LastEntry;
}

/// <summary>Chests of islands, { island: { chest: [state] } }, and of their stages, { island: { stage: { chest: [state] } } }.</summary>
public sealed partial class IslandChests
{
    [At(0)] public JsonValue Islands = [];
    [At(1)] public JsonValue Stages = [];
}

/// <summary>Who has come farthest, and the captain's own place; -1 without one.</summary>
public sealed partial class IslandRanks
{
    [At(0)] public IslandRank[] Captains = [];
    [At(1)] public int Place;
}

public sealed partial class IslandRank
{
    [At(0)] public int Player;
    [At(1)] public int Island;
    [At(2)] public int Stage;
    [At(3)] public int Turn;
    [At(4)] public int When;
    [At(5)] public string Name = "";
    [At(6)] public int Portrait;
}

/// <summary>An island of a sweep.</summary>
public sealed partial class IslandSwept
{
    [At(0)] public long Since;
    [At(1)] public int State;
    /// <summary>Sweeps of today.</summary>
    [At(2, 0)] public int Free;
    [At(2, 1)] public int Paid;
    [At(3, AsNumber = true)] public bool IsFinished;
    /// <summary>How often that was free today.</summary>
    [At(4)] public int FreeFinishes;
    /// <summary>What each brings, { stage: [item …] }.</summary>
    [At(5)] public JsonValue Stages = [];
}

/// <summary>A sweep was finished at once.</summary>
public sealed partial class SweepFinished
{
    /// <summary>An <see cref="IslandSwept"/> for each island.</summary>
    [At(0)] public JsonValue Islands = [];
    [At(1)] public ProtoItemInfo[] Changes = [];
}

/// <summary>Everything is brought home: for each island a list of <see cref="StageSwept"/>.</summary>
public sealed partial class SweepCollected
{
    [At(0)] public PlayerEndBattleInfo Totals = new();
    [At(1)] public JsonValue Islands = [];
}

public sealed partial class StageSwept
{
    [At(0)] public int Stage;
    [At(1, 0)] public ProtoItemInfo[] Changes = [];
}

/// <summary>Luggage that has washed up, island by island and stage by stage.</summary>
public sealed partial class LuggageIsland
{
    [At(0)] public int Island;
    [At(1)] public LuggageStage[] Stages = [];
}

public sealed partial class LuggageStage
{
    [At(0)] public int Stage;
    [At(1)] public Luggage[] Pieces = [];
}

public sealed partial class Luggage
{
    [At(0)] public int Turn;
    [At(1)] public int State;
    /// <summary>In per cent, that something is still inside.</summary>
    [At(2)] public int Chance;
    [At(3)] public int Shovels;
    [At(4)] public long Since;
    [At(5)] public ProtoItemInfo[] Inside = [];
}

public sealed partial class LuggageDug
{
    [At(0)] public int Shovels;
    /// <summary>What is left of the money.</summary>
    [At(1)] public ProtoItemInfo Left;
}
