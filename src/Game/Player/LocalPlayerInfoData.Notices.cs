namespace Velmora.Game;

// Small notices that share one push: [kind, data].
partial class LocalPlayerInfoData
{
    const int expelled = 2, newPosition = 3, closing = 17;

    // The gravest guild notice so far that came while the main screen was not shown.
    int mGuildInfoIndex;

    static bool Shows(string page) => World.Current.Scenes.FindActive("GameUIRoot/" + page) is not null;
    static bool InMainScreen => Shows("UIMainScreen");
    static bool Away => !InMainScreen || Shows("UIShipTradePage") || Shows("UIShipTradeSeaPage");
    static void Toast(string key) => UIManager.Instance.MessagePopUp(KeywordsMgr.T(key));

    [Push("sync_multicast")]
    internal static void DispatchNotify(JsonValue data) => Player.Notice(data.Int(0), data[1]);

    void Notice(int kind, JsonValue data)
    {
        switch (kind)
        {
            case 0:
                UIManager.Instance.MessageMostTopDialog(KeywordsMgr.T("MSG_DISPATCH_ANOTHER_LOGIN"), KeywordsMgr.T("BTN_OK"),
                    CloseApplication, false);
                UIManager.Instance.IsNetworkWarningPopup = true;
                break;
            case 1: LevelUp(data); break;
            case 2:
                if (InMainScreen) Toast("MSG_DISPATCH_NEW_MAIL"); else HasUnNoticedNewMail = true;
                Mail.HasNewMail = true;
                EventMgr.Raise(EID_NEW_MAIL_ARRIVE, 0);
                break;
            case 3: GuildNotice(data.Int()); break;
            case 4 or 5: break;
            case 6:
                TempInventory.IsShowTempInventory = true;
                EventMgr.Raise(EID_UI_REFRESH, 0);
                break;
            case 7: if (GuildMgr.CurGuildItem is { } guild) guild.BuildingData.HasGotBuildingInfo = false; break;
            case 8: CurrentStamina = data.Int(0); break;
            case 10 or 11 or 12 or 15 or 16 or 18 or 19 or 20 or 22: GuildBattleData.DealServerMessage(kind, data); break;
            case 17: UIManager.Instance.MessagePopUp(data.Text()); break;
            case 21: LoginDays(data); break;
            case 23: EventMgr.Raise(EID_REFRESH_ARENA_NEW_RECORD, data.Int(0)); break;
            case 24: EventMgr.Raise(EID_GUILD_FIGHT_NOTIFY_APPLY_INVITE, 0); break;
            case 25: EventMgr.Raise(EID_GUILD_FIGHT_NOTIFY, data); break;
            case 26: EventMgr.Raise(EID_GUILD_FIGHT_NOTIFY_BATTLE, data); break;
            case 27: EventMgr.Raise(EID_GUILD_FIGHT_NOTIFY_BATTLE_END, data); break;
            case 28:
                if (CrossServiceResourceMgr.CurrentShip is not { } ship) break;
                ship.BeRobbedSuccessNum = data.Int(0);
                EventMgr.Raise(EID_CROSS_SERVICE_RESOURCE_GET_SHIP_INFO, 0);
                break;
            default:
                if (data[0] is not { IsNumber: true, Number: closing }) break;
                GameMgr.Instance.ShutDownServer();
                Log.w("{0}", data[1]);
                break;
        }
    }

    static void CloseApplication(int res)
    {
        Client.Instance.SetStateOffLine();
        GameMgr.Instance.ReLogin();
    }

    /// <summary>[old level, new level, old stamina, new stamina, [[type, id, gain] …]]</summary>
    void LevelUp(JsonValue data)
    {
        var page = new JsonValue
        {
            ["oldlevel"] = data.Int(0), ["newlevel"] = data.Int(1), ["oldstamina"] = data.Int(2), ["newstamina"] = data.Int(3),
        };
        (Level, CurrentStamina) = (data.Int(1), data.Int(3));
        var gains = data.Elements(4).Select(item => (Type: item.Int(0), ID: item.Int(1), Count: item.Int(2))).ToArray();
        foreach (var (type, id, gain) in gains) Intake.Apply([new(id, type, gain + GetItemCount(id, type))]);
        page["items"] = data[4].Copy();
        page["overlap"] = true;
        // The sweep page shows it when it is done.
        if (UIManager.Instance.CurrentPage is { PageID: PAGE_ID_DUNGEON_SWEEP }) EventMgr.Raise(EID_LEVEL_UP_POP, page);
        else if (BattleShareData.IsInBattle)
        {
            if (risen is { } earlier) (page["oldlevel"], page["oldstamina"]) = (earlier["oldlevel"], earlier["oldstamina"]);
            risen = page;
        }
        else UIManager.Instance.OpenWhenIdle(PAGE_ID_PLAYER_LEVEL_UP, page);
    }

    // The end of a fight would cover it, and leaving closes all pages.
    JsonValue? risen;

    /// <summary>The player is home again and hears of the level that a fight has brought.</summary>
    public void TellLevelUp()
    {
        if (risen is { } page) UIManager.Instance.OpenWhenIdle(PAGE_ID_PLAYER_LEVEL_UP, page);
        risen = null;
    }

    void GuildNotice(int notice)
    {
        var fighting = BattleSystemNew.Instance?.Battle is not null;
        switch (notice)
        {
            case 1:
                Toast("MSG_DISPATCH_ASK_JOIN_GUILD");
                if (GuildMgr.CurGuildItem is { } guild) guild.HasJoinRequest = true;
                EventMgr.Raise(EID_Guild_Join_Request, 0);
                break;
            case expelled:
                if (Away) mGuildInfoIndex = expelled;
                Tell("MSG_DISPATCH_KICK_GUILD", later: Away);
                EventMgr.Raise(EID_CLOSE_GUILD, 0);
                GuildMgr.Clear();
                break;
            case newPosition:
                var news = Away && mGuildInfoIndex != expelled;
                if (news) mGuildInfoIndex = newPosition;
                Tell("MSG_DISPATCH_CHANGE_POSITION_GUILD", later: news);
                GuildMgr.HasGotGuildInfo = false;
                if (!fighting || news) GuildMgr.RequestGuildInfo();
                break;
            case 4:
                Tell("MSG_DISPATCH_ALLOW_JOIN_GUILD", later: Away && mGuildInfoIndex is not (expelled or newPosition));
                GuildMgr.HasGotGuildInfo = false;
                GuildMgr.RequestGuildInfo();
                EventMgr.Raise(EID_Guild_Created, 0);
                break;
            case 5 or 6:
                GuildMgr.HasGotGuildInfo = false;
                if (notice == 5) Toast("MSG_GUILD_MEMBER_JOIN");
                GuildMgr.RequestGuildInfo();
                break;
        }

        // In a battle nothing is shown; the main screen may do it later.
        void Tell(string key, bool later)
        {
            if (!fighting) Toast(key);
            else if (later) HasUnNoticedGuildInfo = KeywordsMgr.T(key);
        }
    }

    /// <summary>
    /// [start, welfare taken, [half-price goods bought, one number a day]]: bits count from day 1 and from the first item.
    /// </summary>
    void LoginDays(JsonValue data)
    {
        var (start, gifts, bought) = (data.Long(0), data.Int(1), data.Elements(2).Select(day => day.Int()).ToArray());
        SevenDaysData.StartTime = ThirdWeekActivityData.StartTime = FourthWeekActivityData.StartTime = start;
        PartyDayActivityData.Instance.Initialize(start);
        SevenDaysData.TakeState(gifts, bought);
        EventMgr.Raise(EID_REFRESH_SEVERDAY, 0);
        EventMgr.Raise(EID_SYNC_REFRESH_MAINTITLE_REDPOINT, 0);
    }
}
