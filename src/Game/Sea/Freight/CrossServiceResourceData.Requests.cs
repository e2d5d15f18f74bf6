namespace Velmora.Game;

// What is asked of the server. A fight waits for its turn; everything else is asked one after the other.
partial class CrossServiceResourceData
{
    readonly Gate gate = new(opensOnLoss: true), fight = new(opensOnLoss: true);
    string token = "";

    /// <summary>For what a page must know: asks as soon as nothing else is on its way.</summary>
    internal void WhenFree(Action ask) => gate.WhenOpen(ask);

    public int RequestGetMyFreightInfo() => gate.Send("freight_getCommonInfo", [], info =>
    {
        (HighestScore, CurrentScore) = (info.Int(0), info.Int(6));
        (RestRobNumber, BuyRobNumber, AccelerateNumber) = (info.Int(1), info.Int(5), info.Int(2));
        UseShipIDs = [.. info[3].Select(ship => ship.Int())];
        TakeVoyage(info[4]);
        foreach (var port in info[7]) if (port.Count > 1) GetPortItem(port.Int(0))?.SailingNum = port.Int(1);
        IsDoubleDay = info.Int(8, 0) != 0;
        toldToday.Value = true;
    }, done: EID_CROSS_SERVICE_RESOURCE_GET_INFO);

    /// <summary>[port, crate, ship, end], or nothing. A ship that is home waits to be unloaded.</summary>
    void TakeVoyage(JsonValue voyage)
    {
        IsSailing = false;
        if (voyage.Count < 4 || voyage.Int(2) < 1) return;
        CurrentShip = GetResourceShip(voyage.Int(2));
        var crates = GetPortItem(voyage.Int(0))?.DifficultList;
        CurrentDifficulty = crates?.Find(crate => crate.DifficultyID == voyage.Int(1)) ?? CurrentDifficulty;
        if (CurrentShip is not { } ship) return;
        (ship.PortID, ship.DiffID, ship.EndSailingTime) = (voyage.Int(0), voyage.Int(1), voyage.Long(3));
        IsSailing = ship.RestSeconds > 0;
    }

    public int RequestGetSeaInfo() => gate.Send("freight_sea_info", [], TakeSea, done: EID_CROSS_SERVICE_RESOURCE_GET_SEA_INFO);

    void TakeSea(JsonValue sea)
    {
        var best = sea.Long(5);
        if (CurrentShip is { } own)
            (own.BeRobbedSuccessNum, own.BeRobbedNum, own.IsHighestScoreShip) = (sea.Int(2), sea.Int(3), best == Player.Cid);
        EnemyShipList.Clear();
        EnemyShipList.AddRange(sea[4].Select(entry => new ResourceShipItem(entry.Int(3))
        {
            EnemyInfo = new() { ServerID = entry.Int(0), Cid = entry.Long(1), Name = entry.Text(2) },
            EndSailingTime = entry.Long(5), PortID = entry.Int(6), DiffID = entry.Int(7),
            IsHighestScoreShip = entry.Long(1) == best,
        }));
    }

    /// <summary>She leaves; then the sea is asked for.</summary>
    public int RequestGoSailing()
    {
        if (CurrentDifficulty is not { } crate || CurrentShip is not { } ship) return RPCCallRecord.Held;
        return gate.Send("freight_sailing", [crate.PortID, crate.DifficultyID, ship.ID], reply =>
        {
            UseShipIDs.Add(ship.ID);
            (ship.PortID, ship.DiffID, ship.EndSailingTime) = (crate.PortID, crate.DifficultyID, reply.Long(1));
            ship.BeRobbedNum = ship.BeRobbedSuccessNum = 0;
            (IsSailing, Player.CurrentStamina) = (true, reply.Int(0));
        }, refused: EID_CROSS_SERVICE_RESOURCE_GET_SEA_INFO, ended: code => { if (code == 0) gate.WhenOpen(() => RequestGetSeaInfo()); });
    }

    public int RequestGetShipInfo(bool isMe)
    {
        if ((isMe ? CurrentShip : EnemyShip) is not { } ship) return RPCCallRecord.Held;
        JsonValue whose = isMe ? [Player.Harbour, Player.Cid, ship.ID] : [ship.EnemyInfo.ServerID, ship.EnemyInfo.Cid, ship.ID];
        if (!gate.Busy) IsSeeMe = isMe;
        return gate.Send("freight_get_target_ship_details", whose, told =>
        {
            if (told.Count == 0) return;
            var owner = ship.EnemyInfo;
            (ship.Star, ship.EndSailingTime) = (told.Int(0), told.Long(2));
            (ship.BeRobbedNum, ship.BeRobbedSuccessNum) = (told.Int(3), told.Int(4));
            (ship.PortID, ship.DiffID) = (told.Int(10), told.Int(11));
            (owner.Name, owner.HeadID, owner.GuildName, owner.Level) = (told.Text(1), told.Int(7), told.Text(8), told.Int(9));
            // The server knows the own power only as it was told it last.
            owner.Combat = isMe ? Player.FightPower : told.Int(5);
            ship.Board(told[6]);
        }, done: EID_CROSS_SERVICE_RESOURCE_GET_SHIP_INFO);
    }

    public int RequestSpeedUp()
    {
        if (CurrentShip is not { } ship) return RPCCallRecord.Held;
        return gate.Send("freight_speedUp", [], reply =>
        {
            (ship.EndSailingTime, AccelerateNumber) = (reply.Long(0), reply.Int(1));
            Intake.Apply(ProtoItemInfo.ParseArray(reply[2]));
            IsSailing = ship.RestSeconds > 0;
        }, done: EID_CROSS_SERVICE_RESOURCE_GET_SEA_INFO);
    }

    public int RequestGetReportInfo() => gate.Send("freight_fight_reports", [], reports =>
    {
        ReportList.Clear();
        ReportList.AddRange(reports.Select(entry =>
        {
            var report = new ResourceBattlefieldReportItem
            {
                IsWon = entry.Int(1) == 0, Time = entry.Long(2), BeRobbedShipItemID = entry.Int(3),
            };
            report.ShipInfo.EnemyInfo = new()
            {
                ServerID = entry.Int(4), Cid = entry.Long(5), Name = entry.Text(6), Combat = entry.Int(8), Level = entry.Int(9),
                HeadID = entry.Int(10),
            };
            report.ShipInfo.Board(entry[7]);
            return report;
        }));
    }, done: EID_CROSS_SERVICE_RESOURCE_GET_REPORT_LIST);

    /// <summary>The ship is home. The score is raised after the gains are worked out, for they hold its new total.</summary>
    public int RequestGetReward()
    {
        var (port, crate, ship) = (CurrentPort, CurrentDifficulty, CurrentShip);
        return gate.Send<ProtoGetFreightReward>("freight_get_last_rewards", [], reply =>
        {
            var home = KeywordsMgr.T("MSG_CROSS_SERVICE_RESOURCE_GET_REWARD");
            FreightGetRewardStr = port is null ? "" : home.Fill(port.PortName, crate!.Name);
            IsDouble = reply.isDouble;
            port?.SailingNum += 1;
            // At rest she must not look like one that waits to be unloaded.
            ship?.EndSailingTime = 0;
            // Another one may have been chosen meanwhile.
            if (CurrentShip == ship) CurrentShip = null;
            RewardProcess.ProcessReward(RewardFrom.Unknown, reply.items);
            TakeScore(reply.score);
        }, done: EID_CROSS_SERVICE_RESOURCE_GET_REWARD);
    }
    /// <summary>The same as soon as nothing else is on its way, if she isn't empty by then.</summary>
    internal void Unload() => gate.WhenOpen(() => { if (IsOut) RequestGetReward(); });
    /// <summary>A ship has left, and nobody has unloaded her yet.</summary>
    internal bool IsOut => CurrentShip is { EndSailingTime: > 0 };
    void TakeScore(int score) => (CurrentScore, HighestScore) = (score, Math.Max(HighestScore, score));

    /// <param name="isClear">The list begins anew.</param>
    public int RequestGetSailingRankList(int startIndex, int getCount, bool isClear) =>
        gate.Send("freight_get_rank_list", [startIndex, getCount], reply =>
    {
        if (isClear) RankInfoList.Clear();
        CurrentSelfRank = reply.Int(1);
        RankInfoList.AddRange(reply[0].Select(row => new ResourceEnemyItem(row)));
    }, done: EID_CROSS_SERVICE_RESOURCE_GET_RANK_LIST);
    public int RequestGetTopScoreRankInfo() => gate.Send("freight_history_max_score_info", [], row =>
    {
        if (row.Count > 0) SailingTopRankInfo = new(row);
    }, done: EID_CROSS_SERVICE_RESOURCE_GET_TOP_SCORE_RANK);

    public int RequestBuyRobNum(int buyNum) => gate.Send("freight_buy_speedUp_times", [buyNum], reply =>
    {
        (RestRobNumber, BuyRobNumber) = (reply.Int(0), BuyRobNumber + buyNum);
        Intake.Apply(ProtoItemInfo.ParseArray(reply[1]));
    }, done: EID_CROSS_SERVICE_RESOURCE_ROB_NUM_REFRESH);

    /// <summary>Alongside: <see cref="EnemyShip"/> is robbed, or what her captain has taken is fetched back.</summary>
    internal void StartBattle(ResourceShipItem ship, bool revenge)
    {
        if (!Crews.Muster()) return;
        (EnemyShip, IsRevenge) = (ship, revenge);
        Player.SceneMgr.CurSceneItem = new(Scene, SceneData.SCENE_TYPE_FREIGHT) { CurrentDungeon = new(Scene, Stage) };
        Player.BattleStartEndMgr.StartBattle();
    }

    public void RequestEnterBattle() => fight.WhenOpen(() =>
    {
        if (EnemyShip is not { } ship || !Crews.IsReady) return;
        var (owner, type) = (ship.EnemyInfo, SceneData.SCENE_TYPE_FREIGHT);
        fight.Send("freight_start_fight", [type, Scene, Stage, Crews.Own, owner.ServerID, owner.Cid, ship.ID, IsRevenge ? 1 : 0],
            reply => (token, RestRobNumber) = (reply.Text(0), reply.Int(1)), done: EID_BATTLE_START_DUNGEON);
    });

    /// <summary>The fight is decided at once; whoever wants to can watch how.</summary>
    /// <returns>Whether it is shown.</returns>
    public bool EnterFight()
    {
        if (EnemyShip is not { Defenders: { Length: > 0 } foes } ship) return false;
        if (Player.FightTeamData.CurrentActiveTeamPrefab is not { } own) return false;
        if (!IsSkipBattle)
        {
            BattleShareData.PlayBattle(Scene, Stage, foes, ship.TeamCaptain, null, forceAutoBattle: true, isOffline: false);
            return true;
        }
        var record = BattleShareData.SimulateBattle(
            Scene, Stage, own.Actors, foes, own.CaptainID, ship.TeamCaptain, Player.FightPower, ship.EnemyInfo.Combat);
        RequestEndBattle(BattleShareData.IsBattleRecordWin(record) ? 1 : 0, record);
        return false;
    }

    /// <param name="recordJson">Of a battle that nobody has watched.</param>
    public void RequestEndBattle(int won, JsonValue? recordJson) => fight.WhenOpen(() =>
    {
        var check = DataTableMgr.Instance.GetSceneTable(Scene)?.Items[Stage]?.CheckLevel ?? 0;
        var proof = check >= 2 && LogicBattleRecorder.LastBattleVerifyParam is { } param ? param : JsonValue.Null;
        fight.Send<ProtoRobEndDungeon>("freight_end_fight", [SceneData.SCENE_TYPE_FREIGHT, Scene, Stage, won, token, proof], reply =>
        {
            IsDouble = reply.isDouble;
            if (Player.SceneMgr.CurSceneItem?.CurrentDungeon is { } stage)
                Player.BattleResult.UpdateResult(stage, 3, Player.Level, Player.CurrentExp, Player.Gold, reply.items, [], 0, null, null);
            if (recordJson is not null) RewardProcess.ProcessQuickBattleReward(RewardFrom.EndDungeon, reply.items, won > 0, recordJson);
            else RewardProcess.ProcessReward(RewardFrom.EndDungeon, reply.items, autoShow: false);
            TakeScore(reply.score);
        }, done: EID_BATTLE_END_DUNGEON);
    });
}
