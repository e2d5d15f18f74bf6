/*
 * Holds the answers about guild races as plain objects: an IRecord is one row, and the ProtoBase
 * classes are whole answers, several of which carry such rows in arrays. The number in At ties a
 * field to its position in the answer, so a field may be renamed or moved in the source but must
 * keep its number; the count starts at 0 in each class. Arrays start empty and texts start as "",
 * so an answer can be looped over before it is filled. GuildRankReward stands apart as a reward
 * item that sorts by its key.
 */
namespace Velmora.Game;

/// <summary>What a place of the Regatta brings.</summary>
[Scripted]
public sealed class GuildRankReward(int key, int id) : VirtualItem(id), IComparable<GuildRankReward>
{
    public int Key => key;
    /// <summary>
    /// Lower keys come first, and the item id plays no part, so two rewards with one key tie. A
    /// null counts as key 0: key 3 sorts after it, key 0 ties with it.
    /// </summary>
    public int CompareTo(GuildRankReward? other) => key.CompareTo(other?.Key ?? 0);
}

// Answers about a regatta that guilds have to apply for. Scripts may ask for one.

public sealed partial class AlliApplyingInfo : IRecord
{
    [At(0)] public string alli_name = "";
    [At(1)] public int alli_num;
    [At(2)] public int alli_max_num;
}
public sealed partial class AlliApplyingKnockoutInfo : IRecord
{
    /// <summary>
    /// The first three positions repeat AlliApplyingInfo without a common base, so a change to them
    /// has to be made in both rows.
    /// </summary>
    [At(0)] public string alli_name = "";
    [At(1)] public int alli_num;
    [At(2)] public int alli_max_num;
    [At(3)] public int alli_flag;
    [At(4)] public int alli_might;
    [At(5)] public int alli_id;
}
public sealed partial class MyAlliMemberInfo : IRecord { [At(0)] public string member_name = ""; [At(1)] public int member_might; }
public sealed partial class KillerInfo : IRecord { [At(0)] public string killer_name = ""; [At(1)] public int kill_num; }
public sealed partial class AlliKillInfo : IRecord { [At(0)] public string alli_name = ""; [At(1)] public int kill_num; }
public sealed partial class WinnerMemberInfo : IRecord
{
    [At(0)] public string member_name = "";
    [At(1)] public int kill_num;
    [At(2)] public int member_icon;
}

public sealed partial class ProtoAllianceWarApplyingeInfo : ProtoBase
{
    [At(0)] public int my_alli_might;
    [At(1)] public AlliApplyingInfo[] apply_infos = [];
    [At(2)] public MyAlliMemberInfo[] my_alli_members = [];
}
public sealed partial class ProtoAllianceWarFightInfo : ProtoBase
{
    [At(0)] public int my_alli_might;
    [At(1)] public AlliApplyingInfo[] apply_infos = [];
    [At(2)] public MyAlliMemberInfo[] my_alli_members = [];
}
public sealed partial class ProtoAllianceWarApplyingeKnockoutInfo : ProtoBase
{
    [At(0)] public int my_alli_might;
    [At(1)] public AlliApplyingKnockoutInfo[] apply_infos = [];
    [At(2)] public MyAlliMemberInfo[] my_alli_members = [];
    /// <summary>
    /// The inner arrays can differ in length, so check each one before indexing into it.
    /// </summary>
    [At(3)] public int[][] nextTurnSides = [];
}
public sealed partial class ProtoAllianceWarFinalInfo : ProtoBase
{
    [At(0)] public int my_alli_total_kill_num;
    [At(1)] public int my_alli_rank;
    [At(2)] public KillerInfo[] topTen = [];
    [At(3)] public string winner_alli_name = "";
    [At(4)] public int winner_alli_flag;
    [At(5)] public WinnerMemberInfo[] winerMemberInfos = [];
}
public sealed partial class ProtoAllianceWarFinishInfo : ProtoBase
{
    [At(0)] public int my_alli_total_kill_num;
    [At(1)] public string my_alli_top_killer_name = "";
    [At(2)] public int my_alli_top_kill_num;
    [At(3)] public int my_kill_num;
    [At(4)] public KillerInfo[] topTen = [];
    [At(5)] public AlliKillInfo[] winerAlliKillInfos = [];
}
public sealed partial class ProtoAllianceWarLastWinnerInfo : ProtoBase
{
    /// <summary>Not told by the server.</summary>
    public int my_alli_rank;
    /// <summary>
    /// Numbering starts here because my_alli_rank bears no At; that field stays 0 until other code
    /// sets it.
    /// </summary>
    [At(0)] public string winner_alli_name = "";
    [At(1)] public int winner_alli_flag;
    [At(2)] public int winner_alli_might;
    [At(3)] public WinnerMemberInfo[] winerMemberInfos = [];
}
public sealed partial class ProtoAllianceWarPrepareInfo : ProtoBase
{
    [At(0)] public string alli_name = "";
    [At(1)] public int alli_flag;
    [At(2)] public int my_alli_rank;
    [At(3)] public int my_alli_might;
}
/// <summary>
/// The empty Read takes nothing out of the JSON, as this answer has no fields of its own to fill.
/// </summary>
public sealed class ProtoAllianceWarConvene : ProtoBase { public override void Read(JsonValue json) { } }
public sealed class ProtoApplyAllianceWar : ProtoBase { public override void Read(JsonValue json) { } }

/// <summary>[result, money], whatever the result.</summary>
public sealed class ProtoGuessAllianceWar : ProtoBase
{
    public int money;
    /// <summary>
    /// Stays empty because ParseFromJSON takes both values by itself.
    /// </summary>
    public override void Read(JsonValue json) { }
    public override bool ParseFromJSON(JsonValue json)
    {
        // Checked before anything is assigned: [0] fails and leaves both fields as they were,
        // while [0, 500] gives result 0 and money 500.
        if (json.Count < 2) return false;
        (result, money) = (json.Int(0), json.Int(1));
        return true;
    }
}
