namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    // The gravest guild notice that came while the main screen was not shown and waits to be told.
    GuildNotice mGuildInfoIndex;

    static bool Shows(string page) => World.Current.Scenes.FindActive("GameUIRoot/" + page) is not null;
    static bool InMainScreen => Shows("UIMainScreen");
    static bool Away => !InMainScreen || Shows("UIShipTradePage") || Shows("UIShipTradeSeaPage");
    static void Toast(string key) => UIManager.Instance.MessagePopUp(KeywordsMgr.T(key));

    [Push("sync_multicast")]
    internal static void DispatchNotify(JsonValue data) => Player.Take((Notice)data.Int(0), data[1]);

    void Take(Notice kind, JsonValue data)
    {
        const int closing = 17;
        switch (kind)
        {
            case Notice.Elsewhere:
                var view = Client.Instance.View;
                view.Warn("MSG_DISPATCH_ANOTHER_LOGIN", "BTN_OK", null, CloseApplication);
                view.IsNetworkWarningPopup = true;
                break;
            case Notice.LevelUp: LevelUp(data); break;
            case Notice.Letter:
                if (InMainScreen) Toast("MSG_DISPATCH_NEW_MAIL"); else HasUnNoticedNewMail = true;
                Mail.HasNewMail = true;
                EventMgr.Raise(EID_NEW_MAIL_ARRIVE, 0);
                break;
            case Notice.Guild: Take((GuildNotice)data.Int()); break;
            case (Notice)4 or (Notice)5: break;
            case Notice.Quay:
                TempInventory.IsShowTempInventory = true;
                EventMgr.Raise(EID_UI_REFRESH, 0);
                if (data is not { IsNumber: true, Number: not 0 }) break;
                TempInventory.IsNews = true;
                Refill(this, TellQuay);
                break;
            case Notice.GuildHouses: GuildMgr.CurGuildItem?.BuildingData.HasGotBuildingInfo = false; break;
            case Notice.Wind: (CurrentStamina, Energy) = (data.Int(0), data.Int(1, Energy)); break;
            case Notice.BoatState or Notice.BoatMoved or Notice.BoatAttacked or Notice.BoatJoined or Notice.BoatSunk or Notice.BoatLeft
                or Notice.Boats or Notice.RaceOpen or Notice.RaceOver:
                GuildBattleData.DealServerMessage((int)kind, data);
                break;
            case Notice.Words: UIManager.Instance.MessagePopUp(data.Text()); break;
            case Notice.Weeks: LoginDays(data); break;
            case Notice.LoftRecord: EventMgr.Raise(EID_REFRESH_ARENA_NEW_RECORD, data.Int(0)); break;
            case Notice.GuildFightInvited: EventMgr.Raise(EID_GUILD_FIGHT_NOTIFY_APPLY_INVITE, 0); break;
            case Notice.GuildFightNews: EventMgr.Raise(EID_GUILD_FIGHT_NOTIFY, data); break;
            case Notice.GuildFightBegins: EventMgr.Raise(EID_GUILD_FIGHT_NOTIFY_BATTLE, data); break;
            case Notice.GuildFightEnds: EventMgr.Raise(EID_GUILD_FIGHT_NOTIFY_BATTLE_END, data); break;
            case Notice.FreightRobbed:
                if (CrossServiceResourceMgr.CurrentShip is not { } ship) break;
                (ship.BeRobbedSuccessNum, ship.BeRobbedNum) = (data.Int(0), data.Int(1, ship.BeRobbedNum));
                EventMgr.Raise(EID_CROSS_SERVICE_RESOURCE_GET_SHIP_INFO, 0);
                CrossServiceResourceMgr.TellVisits();
                break;
            default:
                if (data[0] is not { IsNumber: true, Number: closing }) break;
                GameMgr.Instance.ShutDownServer();
                Log.w("{0}", data[1]);
                break;
        }
    }

    /// <summary>Who gets nothing else would see his gift vanish; otherwise the page of the gains tells it.</summary>
    void TellQuay()
    {
        var pages = UIManager.Instance;
        int[] telling = [PAGE_ID_POPUPGET, PAGE_ID_QUICK_BATTLE_POPUPGET, PAGE_ID_SKIP_BATTLE_GET];
        if (!pages.HasNews && !telling.Any(pages.HasOpenPage)) TempInventory.Tell();
    }

    static void CloseApplication(int res)
    {
        Client.Instance.SetStateOffLine();
        GameMgr.Instance.ReLogin();
    }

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

    void Take(GuildNotice notice)
    {
        var fighting = BattleSystemNew.Instance?.Battle is not null;
        // What has been told outweighs nothing any more.
        if (HasUnNoticedGuildInfo == "") mGuildInfoIndex = default;
        switch (notice)
        {
            case GuildNotice.Asked:
                Toast("MSG_DISPATCH_ASK_JOIN_GUILD");
                if (GuildMgr.CurGuildItem is { } guild) guild.HasJoinRequest = true;
                EventMgr.Raise(EID_Guild_Join_Request, 0);
                break;
            case GuildNotice.Expelled:
                if (Away) mGuildInfoIndex = GuildNotice.Expelled;
                Tell("MSG_DISPATCH_KICK_GUILD", later: Away);
                GuildMgr.Clear();
                EventMgr.Raise(EID_CLOSE_GUILD, 0);
                break;
            case GuildNotice.Chair:
                var news = Away && mGuildInfoIndex != GuildNotice.Expelled;
                if (news) mGuildInfoIndex = GuildNotice.Chair;
                Tell("MSG_DISPATCH_CHANGE_POSITION_GUILD", later: news);
                GuildMgr.HasGotGuildInfo = false;
                if (!fighting || news) GuildMgr.RequestGuildInfo();
                break;
            case GuildNotice.LetIn:
                Tell("MSG_DISPATCH_ALLOW_JOIN_GUILD", later: Away && mGuildInfoIndex is not (GuildNotice.Expelled or GuildNotice.Chair));
                GuildMgr.HasGotGuildInfo = false;
                GuildMgr.RequestGuildInfo();
                EventMgr.Raise(EID_Guild_Created, 0);
                break;
            case GuildNotice.Joined or GuildNotice.Changed:
                GuildMgr.HasGotGuildInfo = false;
                if (notice == GuildNotice.Joined) Toast("MSG_GUILD_MEMBER_JOIN");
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
