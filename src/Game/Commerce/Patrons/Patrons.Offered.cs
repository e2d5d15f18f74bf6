/*
 * Adds read access to the price lists, counters and gift tables that the other halves of these
 * partial classes hold, along with a few questions answered from them. Nothing here asks the
 * server or changes state, apart from the two counters that can be set from outside.
 */
using System.Collections;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class VipChargeData
{
    public Dictionary<int, VipChargeTable> GiftTables => gifts.Value;
}

partial class VipData
{
    /// <summary>
    /// Starts at 0 and is weighed against BuyArenaCnt in isOutOfConsumeCnt, which is true only
    /// while it is the smaller.
    /// </summary>
    public int ArenaBuyCnt { get; set; }
    public int SignBuyCnt { get; set; }

    /// <summary>Whether more can be bought, whatever the name says.</summary>
    public bool isOutOfConsumeCnt(int type) => type switch
    {
        CONSUME_ID_STAMINA => StaminaBuyCnt < CurVipItem.BuyStaminaCnt,
        CONSUME_ID_ARENACNT => ArenaBuyCnt < CurVipItem.BuyArenaCnt,
        CONSUME_ID_GOLD => GoldBuyCnt < CurVipItem.BuyGoldCnt,
        CONSUME_ID_ELITEFRESH => EleteBuyCnt < CurVipItem.RefreshEliteCnt,
        CONSUME_ID_ENERGY => EnergyBuyCnt < CurVipItem.BuyEnergyCnt,
        _ => false,
    };

    /// <summary>
    /// An empty list gives 0, where Max alone would throw.
    /// </summary>
    public int NewNoSeeVipLevel => NoSeeVipList.DefaultIfEmpty().Max();
    /// <summary>
    /// A charge without a row in the table costs 0 here, so 0 can also mean an unknown id.
    /// </summary>
    public int GetRechargePrice(int buyRecharge) => DataTableMgr.Instance.GetVipChargeTable(buyRecharge)?.Price ?? 0;
    public List<int> StaminaCost => stamina.Value;
    public List<int> ArenaCntCost => arena.Value;
    public List<int> GoldCost => gold.Value;
    public List<int> FreshEliteCost => elite.Value;
    public List<int> EnergeCost() => energy.Value;
    public List<int> SignAgainCost() => signAgain;
    public List<int> LuckyRouletteRefreshCntCost => roulette;
    public int GetLuckyRouletteRefreshCntCost(int consumeCnt) => Rising(roulette, consumeCnt);
    public int GetAllianceNormalSceneChallegeBuy(int consumeCnt) => Rising(guildScenes.Value, consumeCnt);
    public int GetGlobalRankCntCost(int consumeCnt) => Rising(tickets.Value, consumeCnt);
    public int GetEnergeCost(int consumeCnt) => Listed(energy.Value, consumeCnt);
}

partial class VipItem
{
    public bool CanBuySkillPoint => BuySkillCnt > 0;
}
