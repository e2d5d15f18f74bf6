/*
 * Holds the limits of one VIP level as plain fields, copied from the row of that level. The
 * constructor tries to fill them at once; while the table has no such row, IsGetInfo stays false
 * and VipData.GetVipItem tries again on its next call.
 */
namespace Velmora.Game;

/// <summary>What a VIP level allows. Scripts may change any of it.</summary>
[Scripted]
public sealed partial class VipItem
{
    /// <summary>The table knows the level.</summary>
    public bool IsGetInfo;
    public int VipLevel;
    public int AlliSceneGold, AutoEnchant, BuyArenaCnt, BuyBigGoldCnt, BuyEnergyCnt, BuyGoldCnt, BuySkillCnt, BuyStaminaCnt, Credits,
        CreditsSweep, ExpeditionCnt, ExpeditionReward, FreeSweepCnt,
        RefreshArena, RefreshEliteCnt, SkillPointMax, SoldierCnt, SignAgainCnt, GlobalRankBuyTicketsTimes, ExpeditionResetTimes,
        ExpeditionFreeShipRepairTimes, ExpeditionBuyShipRepairTimes,
        CrossServiceResourceAccelerateTimes, CrossServiceResourceBuyRobTimes, MagicClashBuyTimes, GoldClashBuyTimes, BuyDiceCnt;

    public VipItem(int id)
    {
        VipLevel = id;
        SetInfo();
    }

    /// <summary>
    /// Fields that aren't assigned here keep their value, 0 in a new item. Calling it again
    /// overwrites what scripts have set in the others.
    /// </summary>
    public void SetInfo()
    {
        if (DataTableMgr.Instance.GetRoleVipLevelTable(VipLevel) is not { } row) return;
        // Set only once a row was found, since it stops GetVipItem from filling the item again.
        IsGetInfo = true;
        (AutoEnchant, BuyArenaCnt, BuyEnergyCnt, BuyGoldCnt, BuySkillCnt, BuyStaminaCnt, Credits) =
            (row.AutoEnchant, row.BuyArenaCnt, row.BuyEnergyCnt, row.BuyGoldCnt, row.BuySkillCnt, row.BuyStaminaCnt, row.Credits);
        (RefreshArena, RefreshEliteCnt, SkillPointMax, GlobalRankBuyTicketsTimes) =
            (row.RefreshArena, row.RefreshEliteCnt, row.SkillRecovery, row.GlobalRankBuyTicketsTimes);
        (ExpeditionResetTimes, ExpeditionFreeShipRepairTimes, ExpeditionBuyShipRepairTimes) =
            (row.YuanzhengResetNum, row.YuanzhengReviveNum, row.YuanzhengBuyReviveNum);
        (CrossServiceResourceAccelerateTimes, CrossServiceResourceBuyRobTimes) = (row.FreightSpeedUpTimes, row.FreightFightTimes);
        // Both clashes share one column of the table.
        MagicClashBuyTimes = GoldClashBuyTimes = row.GlobalResBuyTimes;
        BuyDiceCnt = row.TreasureShipGameBuyDiceMaxTimes;
    }
}
