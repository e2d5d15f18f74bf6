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
    [At(5)] public int StaminaTime;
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
