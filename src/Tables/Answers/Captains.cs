namespace Velmora.Tables;

/// <summary>A hero in the line-up of another player.</summary>
public partial struct UserSummaryFellowInfo
{
    [At(0)] public int fellow_id;
    [At(1)] public int fellow_level;
    [At(2)] public int star;
    [At(3)] public int quality;
}

/// <summary>What is shown of another player, the answer to "get_digest_of_some_user".</summary>
public sealed partial class ProtoUserSummary : ProtoBase
{
    [At(0)] public int cid;
    [At(1)] public int head_id;
    [At(2)] public int head_icon_id;
    [At(3)] public string nick_name = "";
    [At(4)] public int might;
    [At(5)] public int rank_of_history_max_might;
    [At(6)] public int level;
    [At(7)] public int aid;
    [At(8)] public string alli_name = "";
    [At(9)] public UserSummaryFellowInfo[] team_fellow_info_li = [];
    [At(10)] public int chapter_index;
}

/// <summary>Whom one may meet on the quay.</summary>
public sealed partial class QuayCaptain
{
    [At(0)] public long Player;
    [At(1)] public string Name = "";
    [At(2)] public int Portrait;
}

/// <summary>What was shouted over a boss.</summary>
public sealed partial class ShoutPage
{
    /// <summary>Where the next page begins.</summary>
    [At(0)] public int Next;
    [At(1)] public Shout[] Shouts = [];
}

public sealed partial class Shout
{
    [At(0)] public int Portrait;
    [At(1)] public string Name = "";
    [At(2)] public int Patron;
    [At(3)] public string Text = "";
}
