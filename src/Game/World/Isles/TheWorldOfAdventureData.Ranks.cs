namespace Velmora.Game;

/// <summary>Somebody on the list of the islands or on that of the expedition.</summary>
public sealed class AdventurePlayerRankInfo
{
    public int UserId, HeadIcon, SceneId, DungeonId, Turn, UpdateTime, VipLevel, Level, Score, AllianceId, ServerId;
    public string NickName = "", AllianceName = "";
    public string SceneName => DataTableMgr.Instance.GetSceneSettingTable(SceneId)?.Name ?? "";
    public string DungeonName => DataTableMgr.Instance.GetSceneTable(SceneId)?.Items[DungeonId]?.Name ?? "";

    /// <summary>[captain, island, stage, turn, when, name, portrait]</summary>
    internal static AdventurePlayerRankInfo OfIslands(JsonValue sent) => new()
    {
        UserId = sent.Int(0), SceneId = sent.Int(1), DungeonId = sent.Int(2), Turn = sent.Int(3), UpdateTime = sent.Int(4),
        NickName = sent.Text(5), HeadIcon = sent.Int(6),
    };
    /// <summary>[captain, score, harbour, name, level, patron level, guild, its name, portrait]</summary>
    internal static AdventurePlayerRankInfo OfExpedition(JsonValue sent) => new()
    {
        UserId = sent.Int(0), Score = sent.Int(1), ServerId = sent.Int(2), NickName = sent.Text(3), Level = sent.Int(4),
        VipLevel = sent.Int(5), AllianceId = sent.Int(6), AllianceName = sent.Text(7), HeadIcon = sent.Int(8),
    };
}

/// <summary>Who was quickest against each boss.</summary>
public sealed partial class ProtoGetAdventureRankNumOne : ProtoBase
{
    public ProtoGetAdventureRankNumOne_champion_list[] champion_list = [];
    public override void Read(JsonValue json) =>
        champion_list = json.Kind == JsonKind.List ? Reading.Array(json, Reading.Record<ProtoGetAdventureRankNumOne_champion_list>) : [];
}
// Lists of the islands and of the expedition. They share one place: whichever came last is there.
partial class TheWorldOfAdventureData
{
    public List<AdventurePlayerRankInfo> AdventureRankInfoList { get; } = [];
    /// <summary>The player's place on it; below 1 he has none.</summary>
    public int CurrentSelfRank { get; private set; } = -1;
    public int CurrentScore { get; private set; }
    /// <summary>The best score that anybody ever had on the expedition.</summary>
    public AdventurePlayerRankInfo? SailingTopRankInfo { get; private set; }

    void TakeRanks(JsonValue reply, Func<JsonValue, AdventurePlayerRankInfo> read)
    {
        var entries = reply[0].Select(read).ToArray();
        CurrentSelfRank = reply.Int(1);
        AdventureRankInfoList.Clear();
        AdventureRankInfoList.AddRange(entries);
    }

    /// <summary>A list is asked for as soon as nothing else is.</summary>
    public void WhenFree(Action ask) => gate.WhenOpen(ask);

    public int RequestGetAdventureRankList(int startIndex, int getCount) =>
        gate.Send("get_adventure_rank_list", [startIndex, getCount], reply => TakeRanks(reply, AdventurePlayerRankInfo.OfIslands),
            done: EID_THE_WORLD_OF_ADVENTURE_GET_ADVENTURE_RANK_LIST);

    public int RequestGetSailingRankList(int startIndex, int getCount) =>
        gate.Send("get_yuanzheng_rank_list", [startIndex, getCount], reply =>
    {
        TakeRanks(reply, AdventurePlayerRankInfo.OfExpedition);
        CurrentScore = reply.Int(2);
    }, done: EID_EXPEDITION_RANK_LIST);

    public int RequestGetTopScoreRankInfo() =>
        gate.Send("get_yuanzheng_his_user_rank", [0],
            reply => SailingTopRankInfo = reply.Count > 7 ? AdventurePlayerRankInfo.OfExpedition(reply) : new(),
            done: EID_EXPEDITION_TOP_SCORE_RANK);
}
