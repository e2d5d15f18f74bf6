namespace Velmora.Tables;

/// <summary>What a VIP level allows, mostly how often something may be bought.</summary>
[Table("role_vip_level")]
public sealed partial class RoleVipLevelTable : TableBase
{
    public int AlmsCount;
    /// <summary>Not 0: heroes can be stimulated.</summary>
    public int AutoEnchant;
    public int BuyArenaCnt, BuyGoldCnt, GlobalResBuyTimes, BuySkillCnt, BuyStaminaCnt, BuyEnergyCnt;
    /// <summary>The level's gift pack: a box, and a row of "vip_charge".</summary>
    public int ChestID;
    /// <summary>What must have been paid to reach the level.</summary>
    public int Credits;
    public int RefreshArena, RefreshEliteCnt;
    /// <summary>The most skill points.</summary>
    public int SkillRecovery;
    [Column(Optional = true)] public int ExploreOpenBoxCnt;
    public int MaxEnterTimesExplore, MaxEnterTimesBadgeGame, MaxEnterTimesSeaBattle, TreasureShipGameBuyDiceMaxTimes;
    [Column(Optional = true)] public int TreasureShipGameCallCaptainMaxTimes;
    /// <summary>Refreshes of the shops.</summary>
    public int AdventureShopCnt, GobalArenaShopCnt, TreasureShopCnt, NormalShopCnt, HeroShopCnt, ArenaShopCnt, AllianceShopCnt;
    public int SeaBattleMaxQuicklyFightTimes;
    public string? EmphasiSprivilege, Description;
    public int AdventureSweepCreditsNum, AdventureSweepFreeNum, AdventureSweepFreeRewardNum, GlobalRankBuyTicketsTimes;
    [Column("yuanzhengResetNum", Optional = true)] public int YuanzhengResetNum;
    [Column("yuanzhengReviveNum", Optional = true)] public int YuanzhengReviveNum;
    [Column("yuanzhengBuyReviveNum", Optional = true)] public int YuanzhengBuyReviveNum;
    [Column(Optional = true)] public int GobalYuanzhengShopCnt;
    [Column("freightFightTimes", Optional = true)] public int FreightFightTimes;
    [Column("freightSpeedUpTimes", Optional = true)] public int FreightSpeedUpTimes;
    [Column("AlianceNormalSceneChallengeNum", Optional = true)] public int AllianceNormalSceneChallengeNum;
    [Column("AlianceNormalSceneChallengeBuyNum", Optional = true)] public int AllianceNormalSceneChallengeBuyNum;
    public int AllianceWarShopCnt;
}

/// <summary>Something that is paid for: credits, a month card, a gift pack.</summary>
[Table("vip_charge")]
public sealed partial class VipChargeTable : TableBase
{
    [Column(Optional = true)] public string? ProductId;
    public int BaseCredits, Cnt;
    /// <summary>A gift pack's share of its price in 1/10000.</summary>
    public int Discount;
    public int ExtraCredits;
    /// <summary>What is ordered instead once this one was bought.</summary>
    public int InsteadItem;
    /// <summary>One of <see cref="VipOffer"/>.</summary>
    public int IsMonth;
    public string? ItemDes, ItemName;
    public int MonthCredits, Price;
    /// <summary>1 Android, 2 iOS, -1 none; 2818 a channel of its own.</summary>
    [Column(Or = -1)] public int PlatformType;

    public int ReducedPrice => (int)((long)Price * Discount / 10_000);
}

/// <summary>What is sold for money. The first order of some offers brings twice as much.</summary>
public static class VipOffer
{
    public const int Glints = 0, Card = 1, Chest = 2, First = 3, Carrier = 5;
}

/// <summary>Prices that rise with each purchase: a row for each step.</summary>
[Table("consume_vip")]
public sealed partial class ConsumeVipTable : TableBase
{
    public int BuyArena, BuyEnergy, BuyGolds, BuyStamina, RefreshElite, Rematch;
    [Column(Optional = true)] public int ExploreOpenBox, ShipActivityReward;
    public int GlobalRankBuyTickets;
    [Column("GlobalResRefreshCost")] public int BuyMagicClashCost, BuyGoldClashCost;
    [Column("yuanzhengResetTimes", Optional = true)] public int YuanzhengResetTimes;
    [Column("yuanzhengReviveTimes", Optional = true)] public int YuanzhengReviveTimes;
    [Column("freightFightTimes", Optional = true)] public int FreightFightTimes;
    [Column("freightSpeedUpTimes", Optional = true)] public int FreightSpeedUpTimes;
    [Column("AlianceNormalSceneChallengeBuy", Optional = true)] public int AllianceNormalSceneChallengeBuy;
}

/// <summary>The diamond VIP; only the first row counts.</summary>
[Table("svip_config")]
public sealed partial class SVIPConfigTable : TableBase
{
    public string? text1, text2, text3;
    [Column("vip_level")] public int vipLevel;
    /// <summary>1 is on.</summary>
    public int enable;
    [Column("reward")] public ItemData[] Items;

    public ItemData? GetReward(int idx) => (uint)idx < (uint)Items.Length ? Items[idx] : null;
}

/// <summary>What a month card or carrier package gives; the id is that of its charge.</summary>
[Table("vip_xiaowo_reward")]
public sealed partial class VipXiaowoRewardTable : TableBase
{
    public int OpenLevel;
    public string? RewardName;
    public ItemData[] Reward;
}

[Table("buy_gold")]
public sealed partial class BuyGoldTable : TableBase
{
    [Column(Whole = true)] public int[] data;
}
