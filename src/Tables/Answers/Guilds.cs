namespace Velmora.Tables;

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

/// <summary>Somebody else stands in a ring of the training yard.</summary>
public sealed partial class PartnerChanged
{
    [At(0)] public ProtoItemInfo[] Changes = [];
    [At(1)] public int Partner;
}

public sealed partial class TrainingBegun
{
    [At(0)] public long Since;
    [At(1)] public long Time;
    [At(2)] public ProtoItemInfo[] Changes = [];
    /// <summary>What it will bring, [[type, id, count] …].</summary>
    [At(3)] public JsonValue Gains = [];
}
