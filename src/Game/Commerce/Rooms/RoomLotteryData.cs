namespace Velmora.Game;

/// <summary>
/// A room in which something is drawn for a few days: whether it is open, what was drawn there, the favour it has earned, and the player's
/// place among all who draw.
/// Both rooms are asked by the same calls, which name the room.
/// </summary>
[Scripted]
public abstract partial class RoomLotteryData
{
    readonly Gate gate = new(opensOnLoss: true), ranks = new(opensOnLoss: true);
    LotteryData.LotteryBox box;
    int told;

    protected static LocalPlayerInfoData Player => GameMgr.Player;
    protected static DataTableMgr Tables => DataTableMgr.Instance;
    /// <summary>The months of this room.</summary>
    protected abstract IEnumerable<LotteryRound> Rounds { get; }
    protected abstract int Mark { get; }

    private protected RoomLotteryData() =>
        Listen(this, EID_SERVER_TIME_NOTIFY, e => { if (e.Code == TimeInfo.GAME_RESET_HOUR) RequestLotteryStatus(); });

    public void Dispose() => StopListening(this);

    // Dates and pools are looked up whenever they are needed: months follow each other while the player is in the game.
    static bool IsShown(LotteryRound round) => round.IsShown(TimeSync.LocalDateTime);
    LotteryRound? Round => Rounds.FirstOrDefault(round => round.id == told && IsShown(round)) ?? Rounds.FirstOrDefault(IsShown);

    /// <summary>The month that is on; 0 while there is none.</summary>
    public int ActivityGroupID => Round?.id ?? 0;
    /// <summary>What the tables say of it.</summary>
    public LotteryRoom? Room => Round is { } round ? Tables.GetLotteryRoom(round.id) : null;
    public DateTime EndTime => Round?.Window(TimeSync.LocalDateTime).End ?? default;
    /// <summary>It is open, or has closed only just.</summary>
    public bool CanShow() => Round is not null;
    public bool CanStart() => Round is not null && TimeSync.LocalDateTime < EndTime;

    public bool BRequesting { get => gate.Busy; set => gate.Busy = value; }
    public int FreeDiamondCount { get => box.FreeNum; set => box.FreeNum = value; }
    public int TotalDiamondCount { get => box.TotalNum; set => box.TotalNum = value; }
    public long FreeDiamondLastTime { get => box.LotteryUpdateTime; set => box.LotteryUpdateTime = value; }
    public int DiamondFavourableExp { get => box.TotalFavourableExp; set => box.TotalFavourableExp = value; }
    public int TotalFavourableExp { get; set; }
    public int TotalScore { get; set; }
    /// <summary>0 without a place, and less before anybody knows.</summary>
    public int CurrentSelfRank { get; set; } = -1;
    /// <summary>As far as it has been asked for.</summary>
    public List<LotteryRankItem> RankInfoList { get; } = [];
    /// <summary>What was last chosen for favour, as amounts; it is the player's already.</summary>
    public List<VirtualItem> FavourableReward =>
        [.. Chosen.Select(item => VirtualItem.Creator(item.item_id, item.item_type, item.item_num))];
    internal ProtoItemInfo[] Chosen { get; private set; } = [];

    public int RequestLotteryStatus() => gate.Send("get_activity_lottery_info", null, all =>
    {
        // The answer speaks of all rooms.
        foreach (var (key, state) in all.Pairs)
        {
            if (!int.TryParse(key, out var id) || !Rounds.Any(round => round.id == id)) continue;
            Take(Reading.Record<RoomState>(state));
            if (box.FreeNum > 0) box.LotteryUpdateTime = 0;
            told = id;
            break;
        }
        RedPointMgr.Changed(Mark);
    }, done: EID_LOTTERY_INFO);

    void Take(RoomState state) => (box, TotalScore, TotalFavourableExp) = (new(state), state.Points, state.Favour);

    /// <param name="isClear">Begins the list anew.</param>
    public int RequestLotteryRank(int startIndex, int getCount, bool isClear) =>
        ranks.Send<RoomRanks>("get_activity_lottery_rank_list", [ActivityGroupID, startIndex, getCount], list =>
    {
        foreach (var (place, captain) in list.Captains.Index()) captain.Rank = startIndex + place + 1;
        if (isClear) RankInfoList.Clear();
        RankInfoList.AddRange(list.Captains);
        (CurrentSelfRank, TotalScore) = (list.Place, list.Points);
    }, done: EID_ACTIVITY_LOTTERY_GET_RANK_LIST);

    /// <summary>Draws. Whatever becomes of it, event 10502 brings the reply; what it holds is the player's by then.</summary>
    /// <param name="itemID">The way of paying: 1 or 2, and 2 for the free one.</param>
    public int RequestLotterty(int itemID, int lotteryCnt)
    {
        ProtoActivityGetLotteryInfo? drawn = null;
        return gate.Send<RoomDrawn>("activity_lottery", [ActivityGroupID, lotteryCnt, itemID], round =>
        {
            Take(round.Room);
            var reply = new ProtoActivityGetLotteryInfo();
            reply.Take(round);
            RedPointMgr.Changed(Mark);
            drawn = reply;
        }, done: EID_LOTTERY, ended: code =>
        {
            if (code == 0) RequestLotteryRank(0, 1, true);
            EventMgr.Raise(EID_LOTTERY_ITEM, drawn ?? new ProtoActivityGetLotteryInfo { Result = code });
        });
    }

    /// <summary>Takes what the player has chosen for his favour.</summary>
    public int RequestLotteryFavourableReward(int id, int favourableValue) =>
        gate.Send<RoomFavourSpent>("activity_lottery_favourable_reward", [ActivityGroupID, id, favourableValue], spent =>
    {
        TotalFavourableExp = spent.Favour;
        Chosen = Intake.Take(spent.Items, RewardFrom.Lottery).Items;
    }, done: EID_LOTTERY_FAVOURABLE_REWARD);

    public int GetCurrentFavourableMaxValue(int currentFavourable) => Room?.Threshold(currentFavourable) ?? 0;
    private protected ItemData[] Choices(int favour) => Room?.Choices[GetCurrentFavourableMaxValue(favour)]?.RewardItemList ?? [];

    /// <summary>Everything that can be drawn, each once.</summary>
    public List<VirtualItem> GetAllItemsByType() =>
        [.. (Room?.Things ?? []).DistinctBy(thing => thing.ID).Select(thing => VirtualItem.Creator(thing.ID, thing.Type, 1))];
    /// <summary>Those of one type, by their quality.</summary>
    public Dictionary<int, List<VirtualItem>> GetItemsByType(int itemType) =>
        GetAllItemsByType().Where(item => item.Type == itemType).GroupBy(item => item.Quality)
            .ToDictionary(quality => quality.Key, quality => quality.ToList());
}

/// <summary>A round in such a room.</summary>
public sealed class ProtoActivityGetLotteryInfo : DrawReply;
