namespace Velmora.Tables;

// Places on the lists of fame, from 1 on. Scripts know them, too.

/// <summary>A captain among those with most power.</summary>
[Scripted]
public sealed partial class FightRankItem
{
    [At(0)] public int rankValue;
    [At(1)] public long characterid;
    [At(2)] public string name = "";
    [At(3)] public int vipLevel;
    [At(4)] public int level;
    [At(5)] public int fightingValue;
    [At(6)] public int iconId;
}

/// <summary>A hero among the strongest, and whose he is.</summary>
[Scripted]
public sealed partial class FellowRankItem
{
    [At(0)] public int rankValue;
    [At(1)] public long characterid;
    [At(2)] public string charactername = "";
    [At(3)] public int iconId;
    [At(4)] public int fellowId;
    [At(5)] public int fightingValue;
    [At(6)] public int level;
    [At(7)] public int star;
    [At(8)] public int quality;
}

/// <summary>A guild among those whose captains ever had most power together.</summary>
[Scripted]
public sealed partial class GuildRankItem
{
    [At(0)] public int rankValue;
    [At(1)] public int guildId;
    [At(2)] public string name = "";
    [At(3)] public int peopleCount;
    [At(4)] public int maxPeopleCount;
    [At(5)] public int fightingValue;
    [At(6)] public int activeValue;
    [At(7)] public int guildIconId;
    [At(8)] public int guildColorId;
    [At(9)] public int guildAchievementLevel;
}

/// <summary>A part of a list of fame.</summary>
public sealed partial class FamePage
{
    /// <summary>Each as one of the items above.</summary>
    [At(0)] public JsonValue Places = [];
    /// <summary>The captain's own place comes first, his power last.</summary>
    [At(1)] public int[] Own = [];
}
