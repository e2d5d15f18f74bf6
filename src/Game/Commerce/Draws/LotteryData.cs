namespace Velmora.Game;

/// <summary>The tavern: what was drawn there, when the next round is free, and the favour that has been earned.</summary>
public sealed partial class LotteryData
{
    public const int TypeGoldOne = 1, TypeGoldTen = 2, TypeDiamondOne = 3, TypeDiamondTen = 4;
    /// <summary>Free gold draws of a day.</summary>
    public const int LOTTERY_FREE_NUM = PurchaseRules.FreeAle;

    public struct LotteryBox
    {
        public int TotalNum, FreeNum;
        /// <summary>Since when the next free draw ripens, in server seconds; 0 when nothing has to.</summary>
        public long LotteryUpdateTime;
        public int TotalFavourableExp;

        // The server rounds its seconds down.
        internal LotteryBox(TavernBox box) =>
            (TotalNum, FreeNum, LotteryUpdateTime, TotalFavourableExp) = (box.Made, box.Free, box.Since + 1, box.Favour);
        internal LotteryBox(RoomState room) => (TotalNum, FreeNum, LotteryUpdateTime) = (room.Made, room.Free, room.Freed + 1);

        internal readonly bool IsFree(int interval) => FreeNum > 0 && TimeSync.ServerTimeSeconds - LotteryUpdateTime >= interval;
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
    /// <summary>When the next free bottle comes: with the day after the one of which the server has told.</summary>
    internal DateTime NextFreeDiamond { get; private set; }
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
        if (known) Gate.Known(EID_LOTTERY_INFO); else gate.Send<TavernState>("get_lottery_status", null, Take, done: EID_LOTTERY_INFO);
    });

    void Take(TavernState state)
    {
        (gold, diamond, photo) = (new(state.Mugs), new(state.Bottles), new(state.Pictures));
        if (gold.FreeNum == LOTTERY_FREE_NUM) gold.LotteryUpdateTime = 0;
        if (diamond.FreeNum > 0) diamond.LotteryUpdateTime = 0;
        photo.LotteryUpdateTime = 0;
        (TotalFavourableExp, known) = (state.Favour, true);
        NextFreeDiamond = TimeInfo.GameDay.AddDays(1).AddHours(TimeInfo.GAME_RESET_HOUR);
        TellMarks();
    }

    static void TellMarks() { foreach (var mark in (int[])[EID_DRAWCARD_GOLD, EID_DRAWCARD_DIAMOND, ERD_MAIN_CITY_BUILDING_PUB,
        EID_MAINSCREEN_DRAWCARD]) RedPointMgr.Changed(mark); }

    /// <summary>Draws. Whatever becomes of it, event 10502 brings the reply; what it holds is the player's by then.</summary>
    /// <returns>0 when it was sent, 1 while another request is on its way.</returns>
    public int RequestLotterty(int lotteryType, int lotteryCnt)
    {
        ProtoGetLotteryInfo? drawn = null;
        return gate.Send<TavernDrawn>("get_lottery_info", [lotteryType, lotteryCnt], round =>
        {
            var box = new LotteryBox(round.Box);
            if (lotteryType is TypeGoldOne or TypeGoldTen) gold = box; else diamond = box;
            TotalFavourableExp = round.TotalFavour;
            var reply = new ProtoGetLotteryInfo { LotteryType = lotteryType };
            reply.Take(round);
            TellMarks();
            drawn = reply;
        }, ended: code => EventMgr.Raise(EID_LOTTERY_ITEM, drawn ?? new ProtoGetLotteryInfo { Result = code, LotteryType = lotteryType }));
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
