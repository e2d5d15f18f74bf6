namespace Velmora.Game;

/// <summary>The Rolling Table: the last word of the server on dice, opponent and consolation, and what may be asked of it.</summary>
public sealed partial class TreasureShipGameData
{
    public const int Captain = 4;
    const int dice = (int)EItemID.Dice;

    [Owned(63)] public static partial TreasureShipGameData Instance { get; }

    /// <summary>The last word of the server, and what the last throws have brought.</summary>
    public sealed class ProtoGameInfo
    {
        public int currentDiceCount, lastRefreshTimestamp, currentOppoIndex, minimumPercent, buyDiceTimes, totalDiceTimes,
            todayCallCaptainTimes;
        /// <summary>In seconds, by the server.</summary>
        public long freeDiceTimeStamp;
        /// <summary>One for each throw.</summary>
        public bool[] winResult = [];
        public int[] oppoEveryTime = [];
        /// <summary>What each throw won, as amounts.</summary>
        public ProtoItemInfo[] itemEveryTime = [];
        /// <summary>The new totals.</summary>
        public ProtoItemInfo[] items = [];
        /// <summary>The player's glints after it; -1 when nothing is said of them.</summary>
        internal int Credits = -1;

        public ProtoGameInfo() { }

        internal ProtoGameInfo(DiceState state)
        {
            (currentDiceCount, lastRefreshTimestamp, currentOppoIndex) = (state.Dice, state.Refreshed, state.Opponent);
            (minimumPercent, buyDiceTimes, freeDiceTimeStamp) = (state.Filled, state.Bought, state.Free);
            (totalDiceTimes, todayCallCaptainTimes) = (state.Throws, state.Calls);
        }

        internal ProtoGameInfo(DiceThrown thrown) : this(thrown.State)
        {
            (items, itemEveryTime) = (thrown.Totals, thrown.Gains ?? []);
            (winResult, oppoEveryTime) = ([.. (thrown.Won ?? []).Select(won => won == 1)], thrown.Opponents ?? []);
            Credits = thrown.Glints ?? Credits;
        }
    }

    static LocalPlayerInfoData Player => GameMgr.Player;
    static TreasureShipGameCommonInfoTable? Rules => DataTableMgr.Instance.GetTreasureShipGameCommonInfoTable();

    readonly Gate gate = new(opensOnLoss: true);

    /// <summary>Dice that are bought become cheap again, and the captain comes when she is called.</summary>
    public TreasureShipGameData() => Listen(this, EID_SERVER_TIME_NOTIFY, _ =>
    {
        if (gameInfo.currentOppoIndex > 0) gate.WhenOpen(() => RequestTreasureShipGameInfo());
    });

    public ProtoGameInfo gameInfo { get; private set; } = new();
    /// <summary>Dice that the last answer brought; fewer than none after throws.</summary>
    public int GetDiceNumber { get; private set; }
    public bool IsRequesting => gate.Busy;

    public int RequestTreasureShipGameInfo() => Ask("gs_get_dice_game_info", EID_TREASURE_SHIP_GAME_SWITCH_OPPONENT, 0);
    public int RequestTreasureShipGameGetDailyDice() => Ask("gs_get_daily_dice_num", EID_TREASURE_SHIP_GAME_GET_DAILY_DICE_SUCCESS, 0);
    public int RequestTreasureShipGameCallCaptain() => Ask("gs_dice_call_captain", EID_TREASURE_SHIP_GAME_SWITCH_OPPONENT, 1);
    /// <summary>Begins anew; for the makers of the game.</summary>
    public int RequestReset() => gate.Send("gs_reset_dice_game", []);

    /// <param name="news">The event that follows the common one, with what it says.</param>
    int Ask(string method, int news, int why) => gate.Send<DiceState>(method, null, Take, ended: code =>
    {
        if (code != 0) return;
        EventMgr.Raise(EID_TREASURE_SHIP_GAME_INFO_CHANGED, 0);
        EventMgr.Raise(news, why);
    });

    public int RequestTreasureShipGameBuyDice() => gate.Send<DiceBought>("gs_buy_dice_num", null, bought =>
    {
        Player.Credit = bought.Glints;
        Take(bought.State);
    }, done: EID_BUY_DICE_SUCCESS, ended: code => { if (code == 0) EventMgr.Raise(EID_TREASURE_SHIP_GAME_INFO_CHANGED, 0); });

    public int RequestTreasureShipGameDoDice(int times) => Throw("gs_dice", times);
    public int RequestTreasureShipGameDoDiceWithBoss(int times) => Throw("gs_dice_with_boss", times);

    int Throw(string method, int times) => gate.Send<DiceThrown>(method, [times], thrown =>
    {
        Intake.Take(thrown.Totals, RewardFrom.TreasureShipGame);
        Take(new ProtoGameInfo(thrown));
    }, ended: code =>
    {
        if (code == 0) EventMgr.Raise(EID_TREASURE_SHIP_GAME_INFO_CHANGED, 0);
        EventMgr.Raise(EID_TREASURE_SHIP_GAME_DICE_OVER, code);
    });

    /// <summary>The consolation for so many throws.</summary>
    public int RequestTreasureShipGameGetMinimumRewards() => gate.Send<DiceThrown>("gs_get_dice_minimum_rewards", [], reply =>
    {
        Intake.Take(reply.Totals, RewardFrom.TreasureShipGame).Show();
        Take(new ProtoGameInfo(reply));
    }, ended: code => { if (code == 0) EventMgr.Raise(EID_TREASURE_SHIP_GAME_INFO_CHANGED, 0); });

    void Take(DiceState state) => Take(new ProtoGameInfo(state));

    void Take(ProtoGameInfo next)
    {
        GetDiceNumber = next.currentDiceCount - Player.GetItemCount(dice, (int)EItemType.CONSUMABLE);
        Intake.Apply([new(dice, (int)EItemType.CONSUMABLE, next.currentDiceCount)]);
        if (next.Credits >= 0) Player.Credit = next.Credits;
        gameInfo = next;
    }
}
