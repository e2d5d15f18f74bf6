namespace Velmora.Game;

/// <summary>Where a reward comes from; it decides how it is shown.</summary>
[Scripted]
public enum RewardFrom
{
    Unknown, SevenDays, ShippingTrade, GuildTraining, VipGift, FundGift, TreasureLottery, Lottery, Buy, BalanceActiveScene,
    EndChallengeDungeon, EndDungeon,
    SweepChallengeDungeon, SweepDungeon, ActiveSuperChallenge, Task, TaskAll, SevenDaysBuy, SceneReward, LevelBox, TreasureShipGame,
    TheWorldOfAdventure, TreasureMelt,
    BadgeCombine, CrystalCombine,
}

/// <summary>
/// The reward intake under the names that features and scripts know: applies what the server gives and shows what it has brought.
/// </summary>
[Scripted]
public static partial class RewardProcess
{
    public delegate void ShowRewardCallback(ProtoItemInfo[] rewards, int[]? extraInfo);
    public delegate void SortItemInfoCallback(ProtoItemInfo[] items);

    /// <summary>Features that know an older request too ask for rewards through the one that ends here.</summary>
    public static bool ENABLE_REWARD_PROCESSOR = true;

    public static void ProcessReward(RewardFrom from, ProtoItemInfo[] rewards, bool autoShow = true, ShowRewardCallback? showCb = null,
        int[]? extraInfo = null,
        SortItemInfoCallback? sortCb = null, bool autoMerge = false, int totalExp = 0)
    {
        var gains = Intake.Take(rewards, from, autoMerge, sortCb is null ? null : items => sortCb(items), totalExp);
        if (!autoShow) return;
        if (showCb is not null) showCb(gains.Items, extraInfo); else gains.Show();
    }

    public static void ProcessItemInfo(ProtoItemInfo record) => Intake.Apply([record]);

    /// <summary>Whether records of an item state totals that replace each other.</summary>
    internal static bool CanMerge(int itemid)
    {
        if (DataTableMgr.Instance.GetItemTable(itemid) is { } row) return row.MaxCount != 1;
        Log.e("ItemID:{0} Can not null", itemid);
        return true;
    }
    internal static bool CanShowReward(int itemId) => itemId != 50;
    public static ProtoItemInfo[] MergeReward(ProtoItemInfo[] rewards) => Intake.Merge(rewards);

    /// <summary>The amounts that the records would bring, without applying them.</summary>
    public static ProtoItemInfo[] GetDiffRewardsForShow(ProtoItemInfo[] rewards, SortItemInfoCallback? sortCb, RewardFrom from,
        int beforeTotalExp) =>
        Intake.Gained(rewards, from, sortCb is null ? null : items => sortCb(items), beforeTotalExp);

    static int OpenType(RewardFrom from) => from switch
    {
        RewardFrom.Task or RewardFrom.TaskAll => 1,
        RewardFrom.BadgeCombine => 2,
        RewardFrom.CrystalCombine => 3,
        _ => 0,
    };

    public static void ShowReward(RewardFrom from, ProtoItemInfo[]? rewards)
    {
        if (rewards is not { Length: > 0 }) return;
        if (from == RewardFrom.ShippingTrade)
            ShowShippingReward(rewards);
        else UIManager.Instance.MessagePopupItemInfos(rewards, OpenType(from));
    }
    public static void ShowShippingReward(ProtoItemInfo[] rewards) =>
        UIManager.Instance.OpenPage(PID_SHIP_TRADE_REWARD,
            new() { ["proto_items"] = ProtoItemInfo.SummaryArrayToJson(rewards), ["overlap"] = true });

    /// <summary>The same for a skipped battle, whose popup also gets the record.</summary>
    public static void ProcessQuickBattleReward(RewardFrom from, ProtoItemInfo[] rewards, bool isWon, JsonValue recordJson) =>
        ShowQuickBattleReward(from, Intake.Take(rewards, from).Items, recordJson, isWon);
    public static void ShowQuickBattleReward(RewardFrom from, ProtoItemInfo[]? rewards, JsonValue recordJson, bool isWon)
    {
        if (rewards is not null) UIManager.Instance.MessageQuickBattlePopupItemInfos(rewards, OpenType(from), recordJson, isWon);
    }

    /// <summary>New levels and experience of heroes after a battle.</summary>
    public static void ProcessFellows(ProtoFellowInfo[] fellows)
    {
        var heroes = GameMgr.Player.FellowInventory;
        foreach (var news in fellows) heroes.SetGrowth(heroes.GetFellow(news.fellow_id), news.lv, news.exp);
    }

    public static ProtoItemInfo[]? TransformVirtualItemListToProtoItemInfoArray(List<VirtualItem>? list) =>
        list?.Select(item => new ProtoItemInfo(item.ID, item.Type, item.Count)).ToArray();
    public static List<VirtualItem> TransformProtoItemInfoArrayToVirtualItemList(ProtoItemInfo[]? records) =>
        [.. (records ?? []).Select(record => VirtualItem.Creator(record.item_id, record.item_type, record.item_num))];

    /// <summary>Applies the records and gives the gains as items.</summary>
    public static List<VirtualItem> AddRewardVirtualItemListReturnDifferent(ProtoItemInfo[] items, bool isShow)
    {
        var gains = Intake.Take(items, RewardFrom.TheWorldOfAdventure, merge: true);
        if (isShow) gains.Show();
        return TransformProtoItemInfoArrayToVirtualItemList(gains.Items);
    }
}
