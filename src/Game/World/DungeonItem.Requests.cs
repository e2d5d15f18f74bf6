namespace Velmora.Game;

partial class DungeonItem
{
    /// <summary>The connection must be renewed before anything else.</summary>
    const int lost = 9999;

    readonly Gate gate = new(opensOnLoss: true);
    public bool IsRequesting { get => gate.Busy; set => gate.Busy = value; }

    static LocalPlayerInfoData Player => GameMgr.Player;

    /// <summary>Asks the server to begin; event 111 tells the answer.</summary>
    public void RequestStartDungeon()
    {
        var scenes = Player.SceneMgr;
        if (gate.Busy || scenes.StartedBattle || Player.FightTeamData.CurrentActiveTeamPrefab is null) return;
        var active = SceneData.IsActive(Type);
        JsonValue args = [Type, ScreenId, Id];
        if (!active) args.Add(Stamina);
        args.Add(Crews.For(Type));
        if (!active && Type != SceneData.SCENE_TYPE_CHALLENGE) BattleShareData.LastVerifyServerTeamData = null;
        gate.Send<StageBegun>(active ? "start_active_scene" : Type == SceneData.SCENE_TYPE_CHALLENGE ? "start_challenge_scene"
            : "start_scene", args, begun =>
        {
            Token = begun.Token;
            if (begun.Crew is { Count: > 0 } team) BattleShareData.LastVerifyServerTeamData = team;
            scenes.StartedBattle = true;
        }, done: EID_BATTLE_START_DUNGEON);
    }

    // The server compares the line-up with that of the start.
    JsonValue EndArgs(int stars, int won) => [Type, ScreenId, Id, stars, won];
    static JsonValue EndTeam(SceneItem? scene) => Crews.Ids(Player.TeamMgr.GetTeamByType(scene?.Type ?? 0));

    /// <summary>Tells how the battle went; event 112 tells the answer.</summary>
    /// <param name="won">1 for a victory.</param>
    public void RequestEndDungeon(int starAcquired, int won)
    {
        if (gate.Busy) return;
        var (scenes, scene) = (Player.SceneMgr, Player.SceneMgr.CurSceneItem);
        var args = EndArgs(starAcquired, won);
        args.Add(Token);
        args.Add(EndTeam(scene));
        var floor = Type == SceneData.SCENE_TYPE_CHALLENGE;
        if (!floor)
            args.Add(won >= 1 && CheckLevel >= 2 && LogicBattleRecorder.LastBattleVerifyParam is { } proof ? proof : JsonValue.Null);
        scenes.StartedBattle = false;
        gate.Send<ProtoEndDungeon>(floor ? "end_challenge_scene" : "balance_scene", args, reply =>
        {
            // The gains are what the totals add to those of now.
            Player.BattleResult.UpdateResult(this, starAcquired, reply.lv, reply.exp, reply.golds, reply.items, reply.fellows,
                reply.ship_coin, null, reply.gala_drop_items);
            Player.TakeTotals(reply.lv, reply.exp, reply.golds, reply.stamina, reply.stamina_time);
            Player.ShipFame = reply.ship_coin;
            RewardProcess.ProcessReward(RewardFrom.EndDungeon, reply.items, autoShow: false);
            RewardProcess.ProcessReward(RewardFrom.EndDungeon, reply.gala_drop_items, autoShow: false);
            RewardProcess.ProcessFellows(reply.fellows);
            if (won == 1) Won(scenes, scene, starAcquired, reply.cnt);
        }, done: EID_BATTLE_END_DUNGEON);
    }

    void Won(SceneData scenes, SceneItem? scene, int stars, int left)
    {
        var first = HasPassed <= 0;
        WasFirstWin = first;
        if (first) CountMilestone();
        HasPassed = 1;
        if (Type == SceneData.SCENE_TYPE_ELITE || SceneData.IsActive(Type)) Rushed = RushMax - left;
        if (Type == SceneData.SCENE_TYPE_CHALLENGE)
        {
            var doors = scenes.ChallengeMgr;
            (doors.RestChallengeTime, doors.IsEndBattle, doors.IsFirstWon, doors.IsSceneWon) =
                (left, true, first, first && scene is { HasPassed: true });
        }
        if (stars > Star)
        {
            scene?.Star += stars - Star;
            Star = stars;
        }
        if (first && scene is { HasPassed: true }) scenes.OpenNext(scene);
        scenes.Advance(this);
    }

    /// <summary>How far new players come.</summary>
    void CountMilestone()
    {
        var milestone = Id switch { 1000207 => 2, 95035 => 3, 95062 => 4, 95074 => 6, 95105 => 8, 95128 => 9, _ => 0 };
        if (milestone > 0) GameMgr.Instance.updateAdData("TDcustevent", $"{milestone}");
    }

    /// <summary>The same for a scene that is open for a time.</summary>
    /// <param name="scale">How well it went, for those that count it.</param>
    public void RequestEndResourceDungeon(int starAcquired, int won, int scale)
    {
        if (gate.Busy) return;
        var scene = Player.SceneMgr.CurSceneItem;
        var args = EndArgs(starAcquired, won);
        args.Add(scale);
        args.Add(Token);
        args.Add(EndTeam(scene));
        Player.SceneMgr.StartedBattle = false;
        gate.Send<ProtoBalanceActiveScene>("balance_active_scene", args, reply =>
        {
            Player.BattleResult.UpdateResult(this, starAcquired, reply.lv, reply.exp, reply.golds, reply.items,
                reply.fellows, 0, null, null);
            Player.TakeTotals(reply.lv, reply.exp, reply.golds, reply.stamina, reply.stamina_time);
            RewardProcess.ProcessReward(RewardFrom.BalanceActiveScene, reply.items, autoShow: false);
            RewardProcess.ProcessFellows(reply.fellows);
            if (won == 1) scene?.HaveEnterTimes += 1;
        }, refused: 0, ended: code =>
        {
            if (Lost(code)) return;
            if (code != 0) OfferWayOut(code);
            EventMgr.Raise(EID_BATTLE_END_DUNGEON, code);
        });
    }

    static bool Lost(int code)
    {
        if (code != lost) return false;
        Client.Instance.CallReconnect = true;
        Client.Instance.MessageDisConnect();
        return true;
    }

    static void OfferWayOut(int code) => UIManager.Instance.Confirm(KeywordsMgr.T("MSG_DUNGEON_END").Fill(code),
        () => GameMgr.Instance.LuaMgr?.Run("StoryPara.storyMode = false BattleStartEndMgr:QuitToMainScene()"), "BTN_YES", "BTN_NO");

    /// <summary>All rewards of the day without a fight, for credits.</summary>
    [Scripted]
    public void RequestSuperResourceDungeon(int count)
    {
        var scene = Player.SceneMgr.CurSceneItem;
        gate.Send<ProtoActiveSuperChallenge>("active_super_challenge", [Type, ScreenId, Id, count], reply =>
        {
            scene?.HaveEnterTimes = scene.AttackTimes;
            RewardProcess.ProcessReward(RewardFrom.ActiveSuperChallenge, reply.items, sortCb: BestFirst);
            Player.TakeTotals(reply.lv, reply.exp, reply.golds, reply.stamina, reply.stamina_time);
            Player.Credit = reply.credits;
        }, refused: 0, ended: code => { if (!Lost(code)) EventMgr.Raise(EID_BATTLE_END_DUNGEON, code); });
    }

    static void BestFirst(ProtoItemInfo[] items)
    {
        static int Quality(ProtoItemInfo item) => DataTableMgr.Instance.GetItemTable(item.item_id)?.Quality ?? 0;
        for (var i = 0; i < items.Length; i++)
            for (var j = i + 1; j < items.Length; j++)
                if (Quality(items[j]) > Quality(items[i])) (items[i], items[j]) = (items[j], items[i]);
    }
}
