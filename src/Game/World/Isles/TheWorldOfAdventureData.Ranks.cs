namespace Velmora.Game;

/// <summary>Somebody on the list of the islands or on that of the expedition.</summary>
public sealed class AdventurePlayerRankInfo
{
    public int UserId, HeadIcon, SceneId, DungeonId, Turn, UpdateTime, VipLevel, Level, Score, AllianceId, ServerId;
    public string NickName = "", AllianceName = "";
    public string SceneName => DataTableMgr.Instance.GetSceneSettingTable(SceneId)?.Name ?? "";
    public string DungeonName => DataTableMgr.Instance.GetSceneTable(SceneId)?.Items[DungeonId]?.Name ?? "";

    internal static AdventurePlayerRankInfo Of(IslandRank captain) => new()
    {
        UserId = captain.Player, SceneId = captain.Island, DungeonId = captain.Stage, Turn = captain.Turn, UpdateTime = captain.When,
        NickName = captain.Name, HeadIcon = captain.Portrait,
    };
    internal static AdventurePlayerRankInfo Of(ExpeditionRank captain) => new()
    {
        UserId = captain.Player, Score = captain.Points, ServerId = captain.Harbour, NickName = captain.Name, Level = captain.Level,
        VipLevel = captain.Patron, AllianceId = captain.Guild, AllianceName = captain.GuildName, HeadIcon = captain.Portrait,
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

    void TakeRanks(IEnumerable<AdventurePlayerRankInfo> captains, int own)
    {
        CurrentSelfRank = own;
        AdventureRankInfoList.Clear();
        AdventureRankInfoList.AddRange(captains);
    }

    /// <summary>A list is asked for as soon as nothing else is.</summary>
    public void WhenFree(Action ask) => gate.WhenOpen(ask);

    public int RequestGetAdventureRankList(int startIndex, int getCount) =>
        gate.Send<IslandRanks>("get_adventure_rank_list", [startIndex, getCount],
            told => TakeRanks(told.Captains.Select(AdventurePlayerRankInfo.Of), told.Place),
            done: EID_THE_WORLD_OF_ADVENTURE_GET_ADVENTURE_RANK_LIST);

    public int RequestGetSailingRankList(int startIndex, int getCount) =>
        gate.Send<ExpeditionRanks>("get_yuanzheng_rank_list", [startIndex, getCount], told =>
    {
        TakeRanks(told.Captains.Select(AdventurePlayerRankInfo.Of), told.Place);
        CurrentScore = told.Points;
    }, done: EID_EXPEDITION_RANK_LIST);

    public int RequestGetTopScoreRankInfo() =>
        gate.Send("get_yuanzheng_his_user_rank", [0],
            reply => SailingTopRankInfo = reply.Count > 0 ? AdventurePlayerRankInfo.Of(Reading.Record<ExpeditionRank>(reply)) : new(),
            done: EID_EXPEDITION_TOP_SCORE_RANK);
}
