namespace Velmora.Tables;

/// <summary>A guild as its own captains read it.</summary>
public sealed partial class GuildRecord
{
    [At(0)] public long Guild;
    [At(1)] public long Leader;
    [At(2)] public string Name = "";
    [At(3)] public int Emblem;
    [At(4)] public int Colour;
    [At(5)] public int Door;
    /// <summary>What stands on the board.</summary>
    [At(6)] public string Board = "";
    /// <summary>From which level on captains may join.</summary>
    [At(7)] public int From;
    [At(8)] public int Level;
    [At(9)] public int Fame;
}

/// <summary>The guild and everybody at its table.</summary>
public sealed partial class GuildState
{
    [At(0)] public GuildRecord Guild = new();
    [At(1)] public GuildBuilding[] Buildings = [];
    /// <summary>So many wait at the door.</summary>
    [At(2)] public int Asking;
    [At(3)] public GuildMember[] Members = [];
}

public sealed partial class GuildBuilding
{
    [At(0)] public int Building;
    [At(1)] public int Built;
}

/// <summary>A captain at the table. His record may end early.</summary>
public sealed partial class GuildMember
{
    [At(0)] public long Player;
    [At(1, Optional = true)] public string Name = "";
    [At(2, Optional = true)] public int Level;
    [At(3, Optional = true)] public int Patron;
    [At(4, Optional = true)] public int Portrait;
    [At(5, Optional = true)] public int Frame;
    [At(6, Optional = true)] public int Harbour;
    [At(7, Optional = true)] public int Power;
    [At(8, Optional = true)] public int Chair;
    [At(9, Optional = true)] public int Honour;
    [At(10, Optional = true)] public int Given;
    [At(11, Optional = true, AsNumber = true)] public bool IsHere;
    [At(12, Optional = true)] public long Seen;
    [At(13, Optional = true)] public int Heroes;
    /// <summary>His line-up, and who leads it.</summary>
    [At(14, 0, Optional = true)] public int Captain;
    [At(14, 1, Optional = true)] public UserSummaryFellowInfo[] Crew = [];
}

/// <summary>Somebody waits at the door. His record may end early.</summary>
public sealed partial class GuildAsker
{
    [At(0)] public long Player;
    [At(1, Optional = true)] public string Name = "";
    [At(2, Optional = true)] public int Level;
    [At(3, Optional = true)] public int Portrait;
    [At(4, Optional = true)] public int Frame;
    [At(5, Optional = true)] public int Harbour;
    [At(6, Optional = true)] public int Power;
}

public sealed partial class GuildFounded
{
    [At(0, 1)] public int Gulls;
    [At(0, 2)] public int Glints;
    [At(1)] public GuildRecord Guild = new();
}

/// <summary>A page of the list of all guilds.</summary>
public sealed partial class GuildPage
{
    [At(0)] public GuildLine[] Guilds = [];
    [At(1)] public int Pages;
}

public sealed partial class GuildLine
{
    [At(0)] public long Guild;
    [At(1)] public int Level;
    [At(2)] public string Name = "";
    [At(3)] public int Emblem;
    [At(4)] public int Colour;
    [At(5)] public int From;
    [At(6)] public int Door;
    [At(7)] public int Fame;
    [At(8)] public int Members;
    /// <summary>The captain waits at this door.</summary>
    [At(9, AsNumber = true)] public bool IsAsked;
}

/// <summary>A guild that somebody sails with or against.</summary>
public sealed partial class GuildOutside
{
    [At(0)] public long Guild;
    [At(1)] public long Leader;
    [At(2)] public string Name = "";
    [At(3)] public int Emblem;
    [At(4)] public int Frame;
    [At(5)] public int Type;
    [At(6)] public string Board = "";
    [At(7)] public int From;
    [At(8)] public int Level;
    [At(9)] public int Stores;
    [At(10)] public int GivenToday;
    [At(11)] public int Members;
}

/// <summary>What others may know of a guild.</summary>
public sealed partial class ProtoGuildSummary : ProtoBase
{
    [At(0)] public int aid;
    [At(1)] public string alli_name = "";
    [At(2)] public int icon_id;
    [At(3)] public int color_id;
    [At(4)] public int achievement_level;
    [At(5)] public int frame_id;
    [At(6)] public int level;
    [At(7)] public int len_member;
    [At(8)] public int max_len;
    [At(9)] public int min_level;
    [At(10)] public int total_history_might;
    [At(11)] public int contribution;
    [At(12)] public string anno = "";
    [At(13)] public int? requestingFlag;
}

public sealed partial class ProtoHonorDailyTaskRewardItem : ProtoBase
{
    [At(0)] public ProtoItemInfo[] items = [];
    [At(1)] public int honor;
}

/// <summary>What the captain has given today, and how far all buildings are.</summary>
public sealed partial class GuildGifts
{
    [At(0)] public int Gifts;
    [At(1)] public GuildBuilding[] Buildings = [];
}

/// <summary>Something was given to a building of the guild.</summary>
public sealed partial class GuildGift
{
    /// <summary>Gifts of today.</summary>
    [At(0)] public int Gifts;
    [At(1)] public int Glints;
    [At(2)] public int Gulls;
    [At(3)] public int Knots;
    [At(4)] public int Honour;
    [At(5)] public int Given;
    /// <summary>How far the building is.</summary>
    [At(6)] public int Built;
}
