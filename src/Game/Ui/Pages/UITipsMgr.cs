namespace Velmora.Game;

/// <summary>What there is too little of.</summary>
[Scripted]
public enum NotEnoughType
{
    HONOUR_NOT_ENOUGH, CONTRIBUTION_NOT_ENOUGH, PRESTIGE_NOT_ENOUGH, WAKE_DUST_NOT_ENOUGH, CHALLENGE_COUNT_NOT_ENOUGH,
    HERO_LEVEL_NOT_ENOUGH, TEAM_LEVEL_NOT_ENOUGH,
    REFINE_COUNT_NOT_ENOUGH, ENTER_COUNT_NOT_ENOUGH, DRAW_CARD_NOT_ENOUGH, DIAMOND_NOT_ENOUGH, GOLD_NOT_ENOUGH,
    TIME_STONE_NOT_ENOUGH, TREASURE_NOT_ENOUGH,
    MATERIAL_NOT_ENOUGH, ADVENTURE_MAP_NOT_ENOUGH, ENERGY_NOT_ENOUGH, HERO_COIN_NOT_ENOUGH,
}

/// <summary>Where a cost cannot be paid: the page that helps, or a toast.</summary>
[Scripted]
public partial class UITipsMgr
{
    public static UITipsMgr Instance { get; } = new();

    static UIManager Pages => UIManager.Instance;

    public void ShowBuyGoldDlg(bool overlap) => Pages.OpenPage(PAGE_ID_BUY_GOLD, overlap ? new() { ["overlap"] = true } : null);

    public void ShowBuyStaminaDlg(bool overlap) => Pages.OpenPage(PAGE_ID_BUY_STAMINA, overlap ? new() { ["overlap"] = true } : null);
    public void ShowBuyEnergyDlg(bool overlap) => Pages.OpenPage(PAGE_ID_BUY_ENERGY, overlap ? new() { ["overlap"] = true } : null);

    /// <summary>Only who has the highest VIP level is told here that no more can be bought today; others may still rise.</summary>
    public void ShowBuyDiceDlg(bool overlap)
    {
        if (GameMgr.Player.VIPLv == highestVip && DataTableMgr.Instance.GetRoleVipLevelTable(highestVip) is { } row
            && DiceBought >= row.TreasureShipGameBuyDiceMaxTimes)
            Pages.MessagePopUp(KeywordsMgr.T("TREASURE_SHIP_GAME_DICE_BUY_TIMES_NOT_ENOUTH"));
        else Pages.OpenPage(PAGE_ID_BUY_DICE, overlap ? new() { ["overlap"] = true } : null);
    }
    const int highestVip = 15;
    static int DiceBought => TreasureShipGameData.Instance.gameInfo.buyDiceTimes;

    /// <summary>Where to get an item.</summary>
    public void ShowFindPathDlg(int itemId, bool overlap) =>
        Pages.OpenPage(PID_METERIAL_PATH_FIND, new() { ["ID"] = itemId, ["overlap"] = overlap });
    public void ShowFindPathDlg(int itemId, int needCount, bool overlap) =>
        Pages.OpenPage(PID_METERIAL_PATH_FIND, new() { ["ID"] = itemId, ["needCount"] = needCount, ["overlap"] = overlap });
    /// <summary>Most pieces are made from patterns, and it is those that are found.</summary>
    internal void ShowWayTo(EquipItemNew piece)
    {
        var scroll = piece.Pattern;
        if (DataTableMgr.Instance.GetEquipCombineNewTable(scroll) is { } pattern) ShowFindPathDlg(scroll, pattern.Cnt, true);
        else ShowFindPathDlg(piece.ID, true);
    }

    /// <summary>
    /// Too few glints: says so, and shows where more are to be had. From there the way back leads to what they were wanted for.
    /// </summary>
    public void OfferGlints()
    {
        ShowNotEnoughTip(NotEnoughType.DIAMOND_NOT_ENOUGH);
        if (!Pages.FindPage(PAGE_ID_VIP_RECHARGE)) ShowPayDlg(1, -1, 1);
    }

    /// <summary>Too few gulls: sells some, and tells how many it takes.</summary>
    public void OfferGulls(long needed) =>
        Pages.OpenOverlapPage(PAGE_ID_BUY_GOLD, new() { ["needed"] = Math.Min(needed, int.MaxValue) });

    /// <summary>Too little wind: sells some, while there is any for today.</summary>
    /// <param name="needed">What it is wanted for takes so much.</param>
    public void OfferWind(long needed)
    {
        var player = GameMgr.Player;
        if (player.StaminaBuyCnt < player.VIP.CurVipItem.BuyStaminaCnt)
            Pages.OpenOverlapPage(PAGE_ID_BUY_STAMINA, new() { ["needed"] = needed });
        else Pages.MessagePopUp(KeywordsMgr.T("MSG_STAMINA_NOT_ENOUGH"));
    }

    /// <summary>The same for lamp oil.</summary>
    public void OfferOil(long needed)
    {
        var player = GameMgr.Player;
        if (player.EnergyBuyCnt < player.VIP.CurVipItem.BuyEnergyCnt)
            Pages.OpenOverlapPage(PAGE_ID_BUY_ENERGY, new() { ["needed"] = needed });
        else ShowNotEnoughTip(NotEnoughType.ENERGY_NOT_ENOUGH);
    }

    /// <summary>Sells one thing by itself, as many as are wanted.</summary>
    public void ShowBuyItemDlg(int itemId) => Pages.OpenOverlapPage(PAGE_ID_BUY_ITEM, new() { ["id"] = itemId });

    /// <summary>VIP and recharge. It cannot lie over itself.</summary>
    public void ShowPayDlg(int flag, int level, int page)
    {
        if (Pages.FindPage(PAGE_ID_VIP_RECHARGE))
        {
            ShowNotEnoughTip(NotEnoughType.DIAMOND_NOT_ENOUGH);
            return;
        }
        var param = new JsonValue { ["overlap"] = true, ["VIPPart"] = flag, ["RechargePage"] = page };
        if (level >= 0) param["showLevel"] = level;
        Pages.OpenPage(PAGE_ID_VIP_RECHARGE, param);
    }

    public void ShowNotEnoughTip(NotEnoughType type, object? data = null) => Pages.MessagePopUp(GetTipByType(type, data));

    public static string GetTipByType(NotEnoughType type, object? data) => type switch
    {
        NotEnoughType.HONOUR_NOT_ENOUGH => KeywordsMgr.T("CURRENCY_MEDAL_OF_HONOUR_NOT_ENOUGH"),
        NotEnoughType.CONTRIBUTION_NOT_ENOUGH => KeywordsMgr.T("MSG_GUILD_CONTRIBUTION_NOT_ENOUGH"),
        NotEnoughType.HERO_LEVEL_NOT_ENOUGH => KeywordsMgr.T("MSG_HERO_LEVEL_NOT_ENOUGH").Fill(GameMgr.Player.Level),
        NotEnoughType.TEAM_LEVEL_NOT_ENOUGH => KeywordsMgr.T("MSG_TEAM_LEVEL_NOT_ENOUGH").Fill(GameMgr.Player.Level + 1),
        NotEnoughType.REFINE_COUNT_NOT_ENOUGH => KeywordsMgr.T("MSG_REFINE_COUNT_NOT_ENOUGH").Fill(data),
        NotEnoughType.WAKE_DUST_NOT_ENOUGH or NotEnoughType.CHALLENGE_COUNT_NOT_ENOUGH => KeywordsMgr.T("MSG_" + type),
        NotEnoughType.ENTER_COUNT_NOT_ENOUGH => KeywordsMgr.T("MSG_ENTER_CNT_NOT_ENOUGH"),
        NotEnoughType.DIAMOND_NOT_ENOUGH => KeywordsMgr.T("CURRENCY_CREDIT_NOT_ENOUGH"),
        NotEnoughType.MATERIAL_NOT_ENOUGH => KeywordsMgr.T("MATERIAL_NOT_ENOUGH"),
        > NotEnoughType.HERO_COIN_NOT_ENOUGH or < 0 => "Unknown Type",
        _ => KeywordsMgr.T("CURRENCY_" + type),
    };
}
