namespace Velmora.Game;

// What is asked of the server. A fight waits for its turn; everything else is asked one after the other.
partial class CrossServiceResourceData
{
    readonly Gate gate = new(opensOnLoss: true), fight = new(opensOnLoss: true);
    string token = "";
    /// <summary>When that was taken which is fetched back.</summary>
    long robbed;

    /// <summary>For what a page must know: asks as soon as nothing else is on its way.</summary>
    internal void WhenFree(Action ask) => gate.WhenOpen(ask);

    public int RequestGetMyFreightInfo() => gate.Send<FreightInfo>("freight_getCommonInfo", [], info =>
    {
        (HighestScore, CurrentScore) = (info.BestScore, info.Score);
        (RestRobNumber, BuyRobNumber, AccelerateNumber) = (info.RobberiesLeft, info.RobberiesBought, info.SpeedUps);
        UseShipIDs = [.. info.Used];
        TakeVoyage(info.Voyage);
        foreach (var port in info.Ports) GetPortItem(port.Port)?.SailingNum = port.Voyages;
        IsDoubleDay = info.IsDoubleDay;
        known = ArePortsKnown = true;
    }, done: EID_CROSS_SERVICE_RESOURCE_GET_INFO);

    /// <summary>A ship that is home waits to be unloaded.</summary>
    void TakeVoyage(FreightVoyage? voyage)
    {
        IsSailing = false;
        if (voyage is null) return;
        CurrentShip = GetResourceShip(voyage.Ship);
        var crates = GetPortItem(voyage.Port)?.DifficultList;
        CurrentDifficulty = crates?.Find(crate => crate.DifficultyID == voyage.Crate) ?? CurrentDifficulty;
        if (CurrentShip is not { } ship) return;
        (ship.PortID, ship.DiffID, ship.EndSailingTime) = (voyage.Port, voyage.Crate, voyage.End);
        IsSailing = ship.RestSeconds > 0;
    }

    public int RequestGetSeaInfo() => gate.Send<FreightSeaInfo>("freight_sea_info", [], TakeSea, done: EID_CROSS_SERVICE_RESOURCE_GET_SEA_INFO);

    void TakeSea(FreightSeaInfo sea)
    {
        if (CurrentShip is { } own)
            (own.BeRobbedSuccessNum, own.BeRobbedNum, own.IsHighestScoreShip) = (sea.Robbed, sea.Tries, sea.Best == Player.Cid);
        var ships = sea.Ships.Select(other => new ResourceShipItem(other.Ship)
        {
            EnemyInfo = new() { ServerID = other.Harbour, Cid = other.Captain, Name = other.Name },
            EndSailingTime = other.End, PortID = other.Port, DiffID = other.Crate,
            IsHighestScoreShip = other.Captain == sea.Best,
        }).ToList();
        // Whoever was there keeps her lane; others come in place of those that have arrived.
        ResourceShipItem?[] stay = [.. EnemyShipList.Select(before => ships.Find(ship => ship.EnemyInfo.Cid == before.EnemyInfo.Cid))];
        var others = new Queue<ResourceShipItem>(ships.Except(stay.OfType<ResourceShipItem>()));
        EnemyShipList.Clear();
        EnemyShipList.AddRange(stay.Select(ship => ship ?? (others.TryDequeue(out var next) ? next : null)).OfType<ResourceShipItem>());
        EnemyShipList.AddRange(others);
    }

    /// <summary>She leaves; then the sea is asked for.</summary>
    public int RequestGoSailing()
    {
        if (CurrentDifficulty is not { } crate || CurrentShip is not { } ship) return RPCCallRecord.Held;
        return gate.Send<FreightSailed>("freight_sailing", [crate.PortID, crate.DifficultyID, ship.ID], reply =>
        {
            UseShipIDs.Add(ship.ID);
            (ship.PortID, ship.DiffID, ship.EndSailingTime) = (crate.PortID, crate.DifficultyID, reply.End);
            ship.BeRobbedNum = ship.BeRobbedSuccessNum = 0;
            (IsSailing, Player.CurrentStamina) = (true, reply.Wind);
        }, refused: EID_CROSS_SERVICE_RESOURCE_GET_SEA_INFO, ended: code => { if (code == 0) gate.WhenOpen(() => RequestGetSeaInfo()); });
    }

    public int RequestGetShipInfo(bool isMe)
    {
        if ((isMe ? CurrentShip : EnemyShip) is not { } ship) return RPCCallRecord.Held;
        JsonValue whose = isMe ? [Player.Harbour, Player.Cid, ship.ID] : [ship.EnemyInfo.ServerID, ship.EnemyInfo.Cid, ship.ID];
        if (!gate.Busy) IsSeeMe = isMe;
        return gate.Send<FreightShipDetails>("freight_get_target_ship_details", whose, told =>
        {
            var owner = ship.EnemyInfo;
            (ship.Star, ship.EndSailingTime) = (told.Stars, told.End);
            (ship.BeRobbedNum, ship.BeRobbedSuccessNum) = (told.Tries, told.Robbed);
            (ship.PortID, ship.DiffID) = (told.Port, told.Crate);
            (owner.Name, owner.HeadID, owner.GuildName, owner.Level) = (told.Name, told.Portrait, told.Guild, told.Level);
            // The server knows the own power only as it was told it last.
            owner.Combat = isMe ? Player.FightPower : told.Power;
            ship.Board(told.Crew);
        }, done: EID_CROSS_SERVICE_RESOURCE_GET_SHIP_INFO);
    }

    public int RequestSpeedUp()
    {
        if (CurrentShip is not { } ship) return RPCCallRecord.Held;
        return gate.Send<FreightHurried>("freight_speedUp", [], reply =>
        {
            (ship.EndSailingTime, AccelerateNumber) = (reply.End, reply.SpeedUps);
            Intake.Apply(ProtoItemInfo.ParseArray(reply.Changes));
            IsSailing = ship.RestSeconds > 0;
        }, done: EID_CROSS_SERVICE_RESOURCE_GET_SEA_INFO);
    }

    public int RequestGetReportInfo() => gate.Send("freight_fight_reports", [], reports =>
    {
        ReportList.Clear();
        ReportList.AddRange(Reading.Records<FreightReport>(reports).Select(entry =>
        {
            var report = new ResourceBattlefieldReportItem
            {
                IsWon = !entry.Robbed, Time = entry.When, BeRobbedShipItemID = entry.Ship,
            };
            report.ShipInfo.EnemyInfo = new()
            {
                ServerID = entry.Harbour, Cid = entry.Captain, Name = entry.Name, Combat = entry.Power, Level = entry.Level,
                HeadID = entry.Portrait,
            };
            report.ShipInfo.Board(entry.Crew);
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
            // Under way she has shown the stars with which she left.
            if (Player.Ship.GetShipItemByItemID(ship?.ID ?? 0) is { } raised) AddResourceShip(raised);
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
        gate.Send<FreightRanks>("freight_get_rank_list", [startIndex, getCount], reply =>
    {
        if (isClear) RankInfoList.Clear();
        CurrentSelfRank = reply.Own;
        RankInfoList.AddRange(reply.Rows.Select(row => new ResourceEnemyItem(row)));
    }, done: EID_CROSS_SERVICE_RESOURCE_GET_RANK_LIST);
    public int RequestGetTopScoreRankInfo() => gate.Send<FreightRank>("freight_history_max_score_info", [],
        row => SailingTopRankInfo = new(row), done: EID_CROSS_SERVICE_RESOURCE_GET_TOP_SCORE_RANK);

    public int RequestBuyRobNum(int buyNum) => gate.Send<FreightRobberies>("freight_buy_speedUp_times", [buyNum], reply =>
    {
        (RestRobNumber, BuyRobNumber) = (reply.Left, BuyRobNumber + buyNum);
        Intake.Apply(ProtoItemInfo.ParseArray(reply.Changes));
    }, done: EID_CROSS_SERVICE_RESOURCE_ROB_NUM_REFRESH);

    /// <summary>Alongside: <see cref="EnemyShip"/> is robbed, or what her captain has taken is fetched back.</summary>
    internal void StartBattle(ResourceShipItem ship, ResourceBattlefieldReportItem? robbery = null)
    {
        if (!Crews.Muster()) return;
        Player.BattleStartEndMgr.StartBattle(() =>
        {
            (EnemyShip, IsRevenge, robbed) = (ship, robbery is not null, robbery?.Time ?? 0);
            Player.SceneMgr.CurSceneItem = new(Scene, SceneData.SCENE_TYPE_FREIGHT) { CurrentDungeon = new(Scene, Stage) };
        });
    }

    public void RequestEnterBattle() => fight.WhenOpen(() =>
    {
        if (EnemyShip is not { } ship || !Crews.IsReady) return;
        var (owner, type) = (ship.EnemyInfo, SceneData.SCENE_TYPE_FREIGHT);
        fight.Send<FreightFight>("freight_start_fight",
            [type, Scene, Stage, Crews.Own, owner.ServerID, owner.Cid, ship.ID, IsRevenge ? 1 : 0, robbed],
            reply => (token, RestRobNumber) = (reply.Token, reply.RobberiesLeft), done: EID_BATTLE_START_DUNGEON);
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
        Player.BattleStartEndMgr.EndAtOnce(() => RequestEndBattle(BattleShareData.IsBattleRecordWin(record) ? 1 : 0, record));
        return false;
    }

    /// <param name="recordJson">Of a battle that nobody has watched.</param>
    public void RequestEndBattle(int won, JsonValue? recordJson) => fight.WhenOpen(() =>
    {
        var check = DataTableMgr.Instance.GetSceneTable(Scene)?.Items[Stage]?.CheckLevel ?? 0;
        var proof = check >= 2 && LogicBattleRecorder.LastBattleVerifyParam is { } param ? param : JsonValue.Null;
        fight.Send<ProtoRobEndDungeon>("freight_end_fight", [SceneData.SCENE_TYPE_FREIGHT, Scene, Stage, won, token, proof], reply =>
        {
            (IsDouble, RestRobNumber) = (reply.isDouble, reply.robberiesLeft ?? RestRobNumber);
            if (Player.SceneMgr.CurSceneItem?.CurrentDungeon is { } stage)
                Player.BattleResult.UpdateResult(stage, 3, Player.Level, Player.CurrentExp, Player.Gold, reply.items, [], 0, null, null);
            if (recordJson is not null) RewardProcess.ProcessQuickBattleReward(RewardFrom.EndDungeon, reply.items, won > 0, recordJson);
            // Whoever sails back before the end comes to no page that shows his loot.
            else if (BattleSystemNew.Instance is not { IsLeaving: false, Battle: not null })
                Intake.Take(reply.items, RewardFrom.EndDungeon).Toast();
            else RewardProcess.ProcessReward(RewardFrom.EndDungeon, reply.items, autoShow: false);
            TakeScore(reply.score);
            // She was unloaded during the fight.
            if (won > 0 && !IsRevenge && reply.items.Length == 0) UIManager.Instance.DealServerErrorMessage(FreightRules.Arrived);
        }, done: EID_BATTLE_END_DUNGEON);
    });
}
