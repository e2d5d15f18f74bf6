namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    [Flags] enum Lists { None, Items = 1, Equipment = 2, Heroes = 4, Gems = 8, Teams = 16, All = 31 }

    Lists received;
    bool mGetGameServerLogin;

    /// <summary>Items, equipment, heroes, gems and line-ups have all arrived.</summary>
    public bool DataReady => received == Lists.All;

    /// <summary>Takes over the answer to a login. A record that lacks something fails there, and the message names the key.</summary>
    public void OnGameServerLogin(JsonValue response)
    {
        if (response.Count <= 0) return;
        var payload = response[1];
        Apply(payload[0]);
        TimeSync.SetServerTime(payload.Long(1));
        TimeSync.SetHarbourZone(payload[6] is { IsNumber: true } offset ? offset.Long() : null);
        TeamMgr.Load();
        if (payload[4][0] is { Count: > 1 } mail) Mail.HasNewMail = mail[1] is { IsNumber: true, Number: 1 };
        RegisterRemoteMethods();
        // On the login screen functions may have been opened by the level of another role.
        ownedFunctionOpen.Drop();
        // Last: until now a VIP level is no news to the player.
        mGetGameServerLogin = true;
    }

    void Apply(JsonValue record)
    {
        Token = "";
        if (ID != 0 && record["id"] is { IsNumber: true } id && id.Long() != ID) ForgetRole();

        if (record.Has("cid"))
        {
            Cid = Number("cid");
            KeepTutorialChoice();
        }
        if (record.Has("sid")) CurServerId = record.Long("sid").ToString();
        TotalVipExp = Optional("extra_vip_exp", TotalVipExp);
        FirstPayState = Number("firstpay");
        ID = record.Long("id");
        Name = record.Text("account");
        if (record.Has("session"))
        {
            SdkSession = record["session"].ToString();
            GameMgr.Instance?.submitRoleLoginData(SdkSession);
        }
        nickName = record.Text("nick_name");
        level = (ushort)record.Long("level");
        CurrentExp = Number("exp");
        money[gold] = Number("golds");
        SetShowGoldText();
        money[credit] = Number("credits");
        SetShowCreditText();
        Energy = Number("energy");
        CurrentStamina = Number("stamina");
        money[wakeDust] = Number("treasure_coin");
        Might = Number("might");
        PortraitIconID = Number("head_id");
        friendPoint = Optional("friend_point", friendPoint);
        PortraitFrameIconID = Number("head_icon_id");
        VIPLv = (ushort)record.Long("vip_level");
        money[arenaCoin] = Number("rank_coin");
        money[guildCoin] = Number("alli_coin");
        money[lowScore] = Optional("treasure_split_score1", money[lowScore]);
        money[highScore] = Optional("treasure_split_score2", money[highScore]);
        ChangeNameNum = Optional("change_nickname_times", ChangeNameNum);
        money[shipFame] = Optional("ship_coin", money[shipFame]);
        money[treasureCoin] = 0;
        ExpeditonCoin = Number("coin");
        totalRecharge = Number("total_pay");
        PackageList = [.. record["package_list"].Select(package => package.Int())];
        VIPPayList = [.. record["extra_charge"].Select(offer => offer.Int())];
        if (record["alliance"] is { Count: > 0 } guild)
        {
            GuildID = guild.Long(0);
            GuildName = guild.Text(1);
            GuildLeaveTime = guild.Long(3, GuildLeaveTime);
        }
        Token = record.Text("token", "");
        if (record.Has("register_time")) Log.w("##### 获取角色创建时间{0}", PlayerRegisterTime = record.Long("register_time"));

        // As the server's own numbers: what is too large for a field is cut.
        int Number(string key) => (int)record.Long(key);
        int Optional(string key, int or) => record[key].IsNone ? or : Number(key);
    }

    /// <summary>Another role has logged in on this run: it must not inherit what its record leaves out.</summary>
    void ForgetRole()
    {
        Game.Session.End(Ending.OtherRole);
        Array.Clear(money);
        money[stamina] = -1;
        friendPoint = blackMarketCoin = ChangeNameNum = TodayRecharge = rechargeDay = MaxExp = mFightPower = 0;
        mGuildInfoIndex = default;
        (GuildID, GuildName, GuildLeaveTime, PlayerRegisterTime) = (0, "", 0, 0);
        (SdkSession, ShowEnergy, headList, lastCheckTime) = ("", "", null, 0);
        GotVorn = fightPowerDirty = false;
        TaskMgr.Instance.DailyTaskTipsList.Clear();
        ForgetState();
    }

    /// <summary>A player without a server.</summary>
    public void InitForOffline()
    {
        (Cid, ID, NickName) = (101, 10000001, RandNameData.GetRandName());
        var settings = World.Current.Platform.Settings;
        (Name, Password) = (settings.Text("offlineName", ""), settings.Text("offlinePassword", ""));
        level = 1;
        CurrentExp = 0;
        foreach (var id in new[] { gold, credit, energy, arenaCoin, guildCoin, wakeDust }) money[id] = 0;
        ExpeditonCoin = 0;
        VIPLv = 1;
        PortraitIconID = PortraitFrameIconID = 1;
        CurrentStamina = 60;
        SetShowCreditText();
        SetShowGoldText();
        ShowEnergy = "0";
        SyncShowStamina();
        TimeSync.SetServerTime(TimeSync.DeviceSeconds);
        RegisterRemoteMethods();
    }

    // A list counts as received before it is read: one that cannot be read must not keep the player waiting for good.
    void Take(Lists list, Action<JsonValue> sync, JsonValue data)
    {
        received |= list;
        sync(data);
        CheckSyncDataReady();
    }

    /// <summary>Runs at each of the five lists once all are there, also when one is sent again.</summary>
    void CheckSyncDataReady()
    {
        if (!DataReady) return;
        EventMgr.Raise(EID_SYNC_SERVER_DATA_READY, 0);
        BadgeManager.Instance.RequestBadgeList(false);
        TaskMgr.Instance.RequestTaskList();
        GuildMgr.Greet();
        if (CheckPartyDayActivated) PartyDayActivityData.Instance.RequestQuestStatus();
        if (CheckSignActivated) SignIn.RequestSignInInfo();
        if (CheckThirdWeekActivated) ThirdWeekActivityData.RequestQuestStatus();
        if (CheckFourthWeekActivated) FourthWeekActivityData.RequestQuestStatus();
    }

    public bool CheckThirdWeekActivated => Within(ThirdWeekActivityData.CalculationStartTime, ThirdWeekActivityData.CalculationEndTime);
    public bool CheckFourthWeekActivated => Within(FourthWeekActivityData.CalculationStartTime, FourthWeekActivityData.CalculationEndTime);
    static bool Within(DateTime start, DateTime end) => TimeSync.LocalDateTime is var now && start < now && now < end;

    /// <summary>Asks for everything that the server pushes after a login.</summary>
    // Only what waits for an answer is sent again when a dead line has swallowed it.
    public void RequestSyncServerData() => Client.Instance.XorCall("request_sync_data", null, _ => { });
}
