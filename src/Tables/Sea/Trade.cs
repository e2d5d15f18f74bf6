namespace Velmora.Tables;

/// <summary>A good that ships trade.</summary>
[Table("shipping_trade_items")]
public sealed partial class ShippingTradeItemsTable : TableBase
{
    public int ItemType, PriceIncreRateDropID, Quality, SellPriceIncreRateDropID, SilverCoinPrice, TradeNumDropID, Weight;
}

[Table("shipping_trade_islands")]
public sealed partial class ShippingTradeIslandsTable : TableBase
{
    public int FirstFreshUnlockDropID, FirstOrEnd;
    public string? IslandDesc, IslandName;
    public int LadyluckDropID, NPCDropID, NPCNum, NoFistFreshGotHigherRate;
    /// <summary>The goods on sale.</summary>
    public int[] ItemsOn;
}

/// <summary>What new goods cost, by how often they were asked for: row 0 the ordinary way, row 1 the best at once.</summary>
[Table("shipping_trade_fresh_cost")]
public sealed partial class ShippingTradeFreshCostTable : TableBase
{
    [Column(Whole = true)] public Keyed<stShippingTradeFreshCostParam> data;

    public sealed partial class stShippingTradeFreshCostParam : TableRecord
    {
        public ItemData[] Cost;
    }
}

/// <summary>A lucky event; its first item is what it gives.</summary>
[Table("shipping_trade_ladyluck")]
public sealed partial class ShippingTradeLadyluckTable : TableBase
{
    public string? LadyluckDesc, LadyluckName;
    public ItemData[] LadyluckGot;
}

/// <summary>Freight between servers; only row 1 is read.</summary>
[Table("freight_common_info")]
public sealed partial class FreightCommonInfoTable : TableBase
{
    [Column("freeFightTimes")] public int FreeFightTimes;
    /// <summary>What one speed-up takes off.</summary>
    [Column("minutes")] public int Minutes;
}

/// <summary>A port of the freight by difficulty.</summary>
[Table("freightPortInfo")]
public sealed partial class FreightPortInfoTable : TableBase
{
    [Column(Whole = true)] public Keyed<stFreightPortInfoParam> data;

    public sealed partial class stFreightPortInfoParam : TableRecord
    {
        [Column("baseScores")] public int BaseScores;
        [Column("unlock_score")] public int UnlockScore;
        [Column("difficulty_name")] public string? DifficultyName;
        [Column("portName")] public string? PortName;
        [Column("portIcon")] public string? PortIcon;
        [Column("quest_quality")] public string? QuestQuality;
        [Column("sailing_times")] public int SailingTimes;
        [Column("rewards")] public ItemData[] Rewards;
    }
}

/// <summary>The days on which a port is open: 1 Monday to 7 Sunday, each from 05:00 on.</summary>
[Table("freightCalendarInfo")]
public sealed partial class FreightCalendarInfoTable : TableBase
{
    [Column("day_list")] public int[] DayList;
}

/// <summary>A freight ship by star.</summary>
[Table("freightShipInfo")]
public sealed partial class FreightShipInfoTable : TableBase
{
    [Column(Whole = true)] public Keyed<stFreightShipInfoParam> data;

    public sealed partial class stFreightShipInfoParam : TableRecord
    {
        [Column("consumes")] public int Consumes;
        [Column("lastMinutes")] public int LastMinutes;
        /// <summary>In 1/10000.</summary>
        [Column("reward_rate")] public int RewardRrate;
        [Column("score_rate")] public int ScoreRate;
        /// <summary>The second number of the first list is the item that gains.</summary>
        [Column("reward_range")] public int[][] RewardRange;
    }
}

/// <summary>Rewards by rank; only row 1 is read.</summary>
[Table("freightRankInfo")]
public sealed partial class FreightRankInfoTable : TableBase
{
    [Column(Whole = true, Values = true)] public stFreightRankInfoParam[] data;

    public sealed partial class stFreightRankInfoParam : TableRecord
    {
        /// <summary>One rank, or the first and the last.</summary>
        [Column("rank_range")] public int[] RankRange;
        [Column("rank_rewards")] public ItemData[] RankRewards;
    }
}
