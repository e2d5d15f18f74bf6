namespace Velmora.Game;

partial class SceneData
{
    public GoldClashSceneData GoldClashScene => field ??= new();
    public MagicClashSceneData MagicClashScene => field ??= new();
}

/// <summary>Somebody on the list of a clash, with the five who did it.</summary>
[Scripted]
public sealed class ClashRank
{
    const int mostHeroes = 5;

    public int serverId, iconId, head_icon_id, fight, level, chapter_id, FellowLength;
    public long characterId;
    /// <summary>In milliseconds; the second one is for scripts.</summary>
    public int costTime, bestTime;
    public string name = "", alliance_name = "";
    public int[] fellow_id = new int[mostHeroes], fellow_lv = new int[mostHeroes], fellow_star = new int[mostHeroes],
        fellow_quality = new int[mostHeroes];

    internal IEnumerable<UserSummaryFellowInfo> Heroes => fellow_id.Take(FellowLength).Select((hero, place) => new UserSummaryFellowInfo
    {
        fellow_id = hero, fellow_level = fellow_lv[place], star = fellow_star[place], quality = fellow_quality[place],
    });

    internal static ClashRank Of(ClashCaptain captain)
    {
        var rank = new ClashRank
        {
            serverId = captain.Harbour, characterId = captain.Player, iconId = captain.Icon, name = captain.Name, costTime = captain.Time,
            head_icon_id = captain.Portrait, fight = captain.Power, level = captain.Level,
            alliance_name = captain.Guild, chapter_id = captain.Captain, FellowLength = Math.Min(captain.Heroes.Length, mostHeroes),
        };
        foreach (var (place, hero) in captain.Heroes.Take(mostHeroes).Index())
            (rank.fellow_id[place], rank.fellow_lv[place], rank.fellow_star[place], rank.fellow_quality[place]) =
                (hero.fellow_id, hero.fellow_level, hero.star, hero.quality);
        return rank;
    }
}

/// <summary>What a limit of time is to the player.</summary>
[Scripted]
public sealed class ClashReward
{
    public const int NotEarned = 0, Ready = 1, Taken = 2;
    public int rewardCheck;
}

/// <summary>A fight against the clock, in which captains of all harbours compare their times.</summary>
[Scripted]
public abstract class ClashFights : DayFights
{
    public const int LongestTime = StageRules.LongestClash;

    readonly (int Bought, int Ranked, int Rewarded) news;
    readonly Gate buying = new(opensOnLoss: true), reading = new(opensOnLoss: true), claiming = new(opensOnLoss: true);
    OfToday<int> bought;

    protected ClashFights(Ways ways, (int, int, int) news, params int[] ids) : base(ways, ids) => this.news = news;

    /// <summary>Tries bought today.</summary>
    public int HaveBuyCount { get => bought.Value ?? 0; set => bought.Value = value; }
    /// <summary>The time of the fight in milliseconds.</summary>
    public int TimeCost { get => Math.Min(field, LongestTime); set => field = Math.Min(value, LongestTime); }

    // Of the stage that was last asked for.
    public int SelfBestTime { get; set; }
    public int rank_num;
    public List<ClashRank> Rankitems = [];
    /// <summary>By the place of each reward.</summary>
    public List<ClashReward> RewardList = [];
    /// <summary>For scripts that keep lists of their own.</summary>
    public List<ClashRank> items = [], RankList = [], RankDetail = [];

    // What was bought is taken off the tries used already.
    protected override void TakeCount(TriesUsed tries) => (HavePlayCount, HaveBuyCount) = (tries.Used, tries.Bought ?? 0);
    protected override JsonValue EndArgs(ResourceSceneItem stage)
    {
        var args = base.EndArgs(stage);
        args.Add(TimeCost);
        return args;
    }

    /// <returns>0 when it was sent.</returns>
    public int RequestBuy(int count) => buying.Send<ClashTriesBought>(Call("buy_times"), [count], reply =>
    {
        Counted(new() { Used = reply.Used, Bought = reply.Bought });
        RewardProcess.ProcessReward(RewardFrom.Unknown, reply.Changes, autoShow: false);
    }, done: news.Bought);

    internal bool IsReading => reading.Busy;
    public int RequestRank(int stage) => reading.Send<ClashRanks>(Call("get_rank_data"), [stage], ranks =>
    {
        (Rankitems, rank_num, SelfBestTime) = ([.. ranks.Captains.Select(ClashRank.Of)], ranks.Place, ranks.Best);
        RewardList = States(ranks.Prizes);
    }, done: news.Ranked);

    static List<ClashReward> States(int[] prizes) => [.. prizes.Select(state => new ClashReward { rewardCheck = state })];

    /// <param name="place">Of the reward, from 0 on.</param>
    public int RequestReward(int stage, int place) =>
        claiming.Send<ClashPrizeTaken>(Call("receive_achivement_reward"), [stage, place], reply =>
    {
        RewardProcess.ProcessReward(RewardFrom.Unknown, reply.Changes);
        RewardList = States(reply.Prizes);
    }, done: news.Rewarded);

    public abstract ClashRewards? Rewards(int stage);

    /// <summary>Seconds and their thousandths.</summary>
    public static string Clock(int milliseconds) => FormattableString.Invariant($"{milliseconds / 1000}.{milliseconds % 1000:D3}");
}

/// <summary>Bell Clash.</summary>
[Scripted]
public sealed partial class GoldClashSceneData() : ClashFights(new(SceneData.SCENE_TYPE_GOLDCLASH, 30004, 8, "global_gold_scene_",
    EID_GOLDCLASH_GET_FINISH_COUNT, EID_GOLDCLASH_GET_INFO, Gold: true),
    (EID_GOLDCLASH_BUYCOUNT, EID_GOLDCLASH_RANK, EID_GOLDCLASH_REWARD), 9, 10, 11, 12, 13, 14, 15, 16)
{
    public override ClashRewards? Rewards(int stage) => DataTableMgr.Instance.GetGoldClashRewardsTable(stage);
}

/// <summary>Spark Clash, which brings something else each day.</summary>
[Scripted]
public sealed partial class MagicClashSceneData() : ClashFights(new(SceneData.SCENE_TYPE_MAGICCLASH, 30003, 10, "global_res_scene_",
    EID_MAGICCLASH_GET_FINISH_COUNT, EID_MAGICCLASH_GET_INFO, Gold: false),
    (EID_MAGICCLASH_BUYCOUNT, EID_MAGICCLASH_RANK, EID_MAGICCLASH_REWARD), 1, 2, 3, 4, 5, 6, 7, 8)
{
    /// <summary>1 for each stage that needs no further fight today.</summary>
    public int[] sweepDetail = new int[8];

    protected override DateTime Today => TimeInfo.GameDay;
    protected override ResourceSceneItem Stage(int id) => new(10, id, Today.DayOfWeek is var day and not DayOfWeek.Sunday ? (int)day : 7);

    protected override void TakeInfo(JsonValue reply)
    {
        var stages = Reading.Record<SparkStages>(reply);
        TakeWon(stages.Won);
        foreach (var (place, flag) in stages.Spared.Take(sweepDetail.Length).Index()) sweepDetail[place] = flag == 1 ? 1 : 0;
    }

    public override ClashRewards? Rewards(int stage) => DataTableMgr.Instance.GetMagicClashRewardsTable(stage);
}
