namespace Velmora.Game;

/// <summary>The tavern: what was drawn there, when the next round is free, and the favour that has been earned.</summary>
public sealed partial class LotteryData
{
    public const int TypeGoldOne = 1, TypeGoldTen = 2, TypeDiamondOne = 3, TypeDiamondTen = 4;
    /// <summary>Free gold draws of a day.</summary>
    public const int LOTTERY_FREE_NUM = PurchaseRules.FreeAle;

    public struct LotteryBox : IRecord
    {
        public int TotalNum, FreeNum;
        /// <summary>Since when the next free draw ripens, in server seconds; 0 when nothing has to.</summary>
        public long LotteryUpdateTime;
        public int TotalFavourableExp;

        public void Read(JsonValue box) => (TotalNum, FreeNum, LotteryUpdateTime, TotalFavourableExp) =
            (box.Int(0), box.Int(1), box.Long(2), box.Int(5));

        internal readonly bool IsFree(int interval) => FreeNum > 0 && TimeSync.ServerTimeSeconds - LotteryUpdateTime >= interval;
        /// <summary>The server rounds its seconds down.</summary>
        internal readonly LotteryBox Later() => this with { LotteryUpdateTime = LotteryUpdateTime + 1 };
    }

    static LocalPlayerInfoData Player => GameMgr.Player;

    readonly Gate gate = new(opensOnLoss: true);
    LotteryBox gold, diamond, photo;
    bool known;

    public LotteryData() => Listen(this, EID_SERVER_TIME_NOTIFY, e =>
    {
        if (e.Code != TimeInfo.GAME_RESET_HOUR) return;
        known = false;
        RequestLotteryStatus();
    });

    public bool BRequesting { get => gate.Busy; set => gate.Busy = value; }
    public int FreeGoldCount => gold.FreeNum;
    public int TotalGoldCount => gold.TotalNum;
    public long FreeGoldLastTime => gold.LotteryUpdateTime;
    public int FreeDiamondCount => diamond.FreeNum;
    public int TotalDiamondCount => diamond.TotalNum;
    public long FreeDiamondLastTime => diamond.LotteryUpdateTime;
    public int DiamondFavourableExp => diamond.TotalFavourableExp;
    public int TotalFavourableExp { get; private set; }
    /// <summary>What was last chosen for favour, as amounts; it is the player's already.</summary>
    public ProtoItemInfo[] FavourableReward { get; private set; } = [];

    public bool IsGoldFree => gold.IsFree(TimeInfo.LOTTERY_GOLD);
    public bool IsDiamondFree => diamond.IsFree(TimeInfo.LOTTERY_DIAMOND);

    /// <summary>Event 307 tells when it is known: at once, or when the server has answered.</summary>
    public void RequestLotteryStatus() => gate.WhenOpen(() =>
    {
        if (known) Gate.Known(EID_LOTTERY_INFO); else gate.Send("get_lottery_status", null, Take, done: EID_LOTTERY_INFO);
    });

    void Take(JsonValue status)
    {
        var (boxes, favour) = (Enumerable.Range(0, 3).Select(place => Reading.Record<LotteryBox>(status[place]).Later())
            .ToArray(), status.Int(3));
        if (boxes[0].FreeNum == LOTTERY_FREE_NUM) boxes[0].LotteryUpdateTime = 0;
        if (boxes[1].FreeNum > 0) boxes[1].LotteryUpdateTime = 0;
        boxes[2].LotteryUpdateTime = 0;
        (gold, diamond, photo, TotalFavourableExp, known) = (boxes[0], boxes[1], boxes[2], favour, true);
        TellMarks();
    }

    static void TellMarks() { foreach (var mark in (int[])[EID_DRAWCARD_GOLD, EID_DRAWCARD_DIAMOND, ERD_MAIN_CITY_BUILDING_PUB,
        EID_MAINSCREEN_DRAWCARD]) RedPointMgr.Changed(mark); }

    /// <summary>Draws. Whatever becomes of it, event 10502 brings the reply; what it holds is the player's by then.</summary>
    /// <returns>0 when it was sent, 1 while another request is on its way.</returns>
    public int RequestLotterty(int lotteryType, int lotteryCnt)
    {
        ProtoGetLotteryInfo? drawn = null;
        return gate.Send<ProtoGetLotteryInfo>("get_lottery_info", [lotteryType, lotteryCnt], reply =>
        {
            reply.LotteryType = lotteryType;
            Take(reply);
            drawn = reply;
        }, ended: code => EventMgr.Raise(EID_LOTTERY_ITEM, drawn ?? new ProtoGetLotteryInfo { result = code, LotteryType = lotteryType }));
    }

    void Take(ProtoGetLotteryInfo reply)
    {
        if (reply.LotteryType is TypeGoldOne or TypeGoldTen) gold = reply.lotteryBox.Later(); else diamond = reply.lotteryBox.Later();
        TotalFavourableExp = reply.totalFavourableExps;
        Intake.Apply(reply.consumes);
        reply.Draws = Draw.Take(reply.items);
        Intake.Apply([reply.add]);
        TellMarks();
    }

    /// <summary>Takes what the player has chosen for his favour.</summary>
    /// <param name="fellowId">The hero, or his souls where the choice is between souls.</param>
    /// <param name="favourableValue">The threshold that it is for.</param>
    public int RequestLotteryFavourableReward(int fellowId, int favourableValue) =>
        gate.Send<FavourSpent>("lottery_favourable_reward", [TypeDiamondOne, fellowId, favourableValue], spent =>
    {
        TotalFavourableExp = spent.Favour;
        FavourableReward = Intake.Take(spent.Items, RewardFrom.Lottery).Items;
    }, done: EID_LOTTERY_FAVOURABLE_REWARD);
}
