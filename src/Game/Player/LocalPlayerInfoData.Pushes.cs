namespace Velmora.Game;

// What the server sends unasked. Everything is read before anything changes: a push that lacks something changes nothing.
// The first handler of a name stays for the whole run, so each looks up the player when it is called.
partial class LocalPlayerInfoData
{
    static LocalPlayerInfoData Player => GameMgr.Player;
    List<int>? headList;

    public void RegisterRemoteMethods() => Client.Instance.AddRemoteMethods();

    [Push("sync_send_item_list")]
    internal static void SyncItemList(JsonValue list) => Player.Take(Lists.Items, Player.Inventory.SyncItemList, list);
    [Push("sync_send_equip_list")]
    internal static void SyncEquipList(JsonValue list) => Player.Take(Lists.Equipment, Player.Equip.SyncEquipItemList, list);
    [Push("sync_send_fellow_list")]
    internal static void SyncFellowList(JsonValue list) => Player.Take(Lists.Heroes, Player.FellowInventory.SyncFellowList, list);
    [Push("sync_send_treasure_list")]
    internal static void SyncTreasureList(JsonValue list) => Player.Take(Lists.Gems, Player.GemMgr.SyncGemInfo, list);
    [Push("sync_send_team_list")]
    internal static void SyncTeamList(JsonValue list) => Player.Take(Lists.Teams, Player.FightTeamData.SyncTeamInfo, list);
    [Push("sync_send_ship_list")]
    internal static void SyncShipList(JsonValue list) => Player.Ship.SyncShipList(list);
    [Push("sync_head_list")]
    internal static void SyncHeadList(JsonValue list) => Player.headList = [.. list.Select(head => head.Int())];

    /// <summary>[[_, stamina, _], gold, energy]: how often each has been bought today.</summary>
    [Push("sync_send_stamina_status")]
    internal static void SyncStaminaStatus(JsonValue data)
    {
        var bought = Reading.Record<PurchasesToday>(data);
        (Player.StaminaBuyCnt, Player.GoldBuyCnt, Player.EnergyBuyCnt, Player.IsStaminaStatusGot) =
            (bought.Wind, bought.Gulls, bought.Oil, true);
        // Prices fall back with them.
        EventMgr.Raise(EID_UI_REFRESH, 0);
    }

    [Push("sync_vip_level")]
    internal static void ExtraVipExpSync(JsonValue data) { if (data.Int(0) == 0) Player.VIPLv = (ushort)data[1].Long(0); }

    /// <summary>[code, [credits, VIP level, total recharge]]: a payment has arrived, or has failed.</summary>
    [Push("sync_credits_current")]
    internal static void SDKPayedSync(JsonValue data)
    {
        var code = data.Int(0);
        if (code != 0)
        {
            UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_VIP_RECHARGE_FAIL"));
            EventMgr.Raise(EID_BUY_VIP_RECHARGE, code);
            return;
        }
        var (credits, vipLevel, total) = (data[1].Int(0), (ushort)data[1].Long(1), data[1].Int(2));
        var player = Player;
        var gained = credits - player.Credit;
        player.Credit = credits;
        player.VIPLv = vipLevel;
        var sameDay = TimeSync.LocalDateTime.Day == player.rechargeDay;
        player.TodayRecharge = total - player.TotalRecharge + (sameDay ? player.TodayRecharge : 0);
        if (!sameDay) EventMgr.Raise(EID_RECHARGE_IN_ZERO, 0);
        player.TotalRecharge = total;
        if (player.FirstPayState == 0) player.FirstPayState = 1;
        if (gained > 0) UIMessage.Instance.MessagePopUp(KeywordsMgr.T("MSG_SHOP_BUY_SUCCESS"), VirtualItem.Creator(credit, 1, gained), 1);
        EventMgr.Raise(EID_BUY_VIP_RECHARGE, 0);
    }

    [Push("sync_send_month_card_info")]
    internal static void SyncMonthCardInfo(JsonValue cards) { Player.MonthCard.SetCardInfo(cards); EventMgr.Raise(EID_MONTH_CARD_GET, 0); }
    [Push("sync_send_month_card_info_xiaowo")]
    internal static void SyncXiaoWoInfo(JsonValue packages)
    {
        Player.LianTongPackage.SetPackageInfo(packages);
        EventMgr.Raise(EID_XIAO_WO_BUY, 0);
    }
    [Push("sync_send_user_info_list")]
    internal static void SyncSendUserInfoList(JsonValue data) => Player.GotVorn = data.Int(0) == 1;

    [Push("sync_broadcast")]
    internal static void BroadcastMsgSync(JsonValue notice) { if (notice.Count > 0) BroadMessageMgr.Instance.StartNotice(notice); }
    [Push("broadcast_GM_notice")]
    internal static void BroadcastGMMsgSync(JsonValue notices) { if (notices.Count > 0) BroadMessageMgr.Instance.StartGMNotice(notices); }

    /// <summary>Nothing follows from it; the server sends "sync_sysconfig" when its tables are to be fetched.</summary>
    [Push("version_changed")]
    internal static void NotifySysConfigChanged(JsonValue _) { }
    [Push("sync_sysconfig")]
    internal static void SyncSysConfig(JsonValue _) => ConfigData.Instance.UpdateServerCfgFromServer();

    /// <summary>[2, level, _]: the operators have banned the player from a battle or from the game.</summary>
    [Push("sync_gm_ban")]
    internal static void SyncGmBan(JsonValue data)
    {
        if (data.Count != 3 || data.Int(0) != 2) return;
        var ban = data.Int(1);
        if (ban >= 3) UIManager.Instance.MessageDialog(KeywordsMgr.T("ADVENTURE_SHOW_BAN_LEVEL_3"),
            KeywordsMgr.T("ADVENTURE_SHOW_EXIT_GAME"), OnClickExitGame, true);
        else if (ban > 0) UIManager.Instance.MessageDialog(KeywordsMgr.T("ADVENTURE_SHOW_BAN_LEVEL_1"), KeywordsMgr.T("BTN_OK"),
            OnClickReturnToMap, true);
    }
    static void OnClickExitGame(int btnCode) { if (btnCode == 0) EventMgr.Raise(EID_SDK_LOGINOUT, 0); }
    static void OnClickReturnToMap(int btnCode) { if (btnCode == 0) TranscriptTool.ReturnToMainCityOrWorldMap(0, null); }
}
