namespace Velmora.Game;

// Rewards without a fight: the chests of a chapter, and stages that are won again without being fought.
partial class SceneData
{

    /// <summary>Opens the chest of the current chapter that asks for so many stars.</summary>
    /// <returns>0 when it was sent.</returns>
    public int RequestSceneReward(int starNum) =>
        CurSceneItem is not { } scene ? 2 : gate.Send<ProtoSimpleGetItem>("get_scene_reward", [scene.Id, starNum], reply =>
    {
        RewardProcess.ProcessReward(RewardFrom.SceneReward, reply.items);
        (scene.Type == SCENE_TYPE_COMMON ? scene.GetChestByStar(starNum) : scene.Chest.FirstOrDefault())?.State = BoxData.BoxOpening;
    }, done: EID_BOX_REWORD, ended: code =>
    {
        if (code == StageRules.TooFewStars) UIManager.Instance.MessagePopUp(KeywordsMgr.T("MSG_BOX_STAR_NOT_ENOUGH"));
    });

    /// <summary>How often the stamina allows the current stage.</summary>
    public int MaxSweepNum
    {
        get
        {
            if (CurSceneItem?.CurrentDungeon is { Stamina: > 0 and var needed })
                return Math.Min(GameMgr.Player.CurrentStamina / needed, StageRules.MostRuns);
            Log.E("Stamina must more than 0");
            return 0;
        }
    }

    /// <summary>Wins a stage several times without a fight; its gains are then with the stage.</summary>
    /// <returns>0 when it was sent.</returns>
    public int RequestSweep(int curSceneItemType, int curSceneItemID, int curDungeonID, int num)
    {
        if (DayFights.Of(curSceneItemType) is { } mode) return mode.RequestSweep();
        if (gate.Busy || CurSceneItem?.CurrentDungeon is not { } stage) return 1;
        if (GameMgr.Player.CurrentStamina < stage.Stamina)
        {
            UITipsMgr.Instance.OfferWind(stage.Stamina);
            return 2;
        }
        if (curSceneItemType == SCENE_TYPE_CHALLENGE)
            return gate.Send<ProtoSweepChallengeDungeon>("sweep_challenge_scene",
                [SCENE_TYPE_CHALLENGE, curSceneItemID, curDungeonID, num], reply =>
            {
                stage.ForgetSweep();
                // Both lists tell what they add to the totals of before.
                stage.mResultDropList.Add(Gains(reply.items));
                stage.mExDropList.AddRange(Gains(RewardProcess.MergeReward(reply.exp_items)));
                Keep(reply.items);
                Keep(reply.exp_items);
                Settle(reply.lv, reply.exp, reply.golds, reply.stamina, reply.stamina_time, reply.ship_coin);
                ChallengeMgr.RestChallengeTime = reply.cnt;
            }, done: EID_SWEEP_RESULT);
        return gate.Send<ProtoSweepDungeon>("sweep", [curSceneItemType, curSceneItemID, curDungeonID, Math.Min(num, MaxSweepNum)], reply =>
        {
            stage.ForgetSweep();
            foreach (var run in reply.items) Take(run, stage.mResultDropList.Add);
            foreach (var run in reply.gala_drop_items) Take(run, stage.mGalaDropList.Add);
            stage.mExDropList.AddRange(Gains(RewardProcess.MergeReward(reply.exp_items)));
            Keep(reply.exp_items);
            Settle(reply.lv, reply.exp, reply.golds, reply.stamina, reply.stamina_time, reply.ship_coin);
            stage.Rushed = stage.RushMax - reply.cnt;
        }, done: EID_SWEEP_RESULT);

        // Run by run, since each one counts from what the one before has left.
        static void Take(ProtoItemInfo[] records, Action<List<VirtualItem>> show)
        {
            show(Gains(records));
            Keep(records);
        }
        static List<VirtualItem> Gains(ProtoItemInfo[] records) =>
            [.. RewardProcess.GetDiffRewardsForShow(records, null, RewardFrom.Unknown, 0).Select(VirtualItem.Creator)];
        static void Keep(ProtoItemInfo[] records) => RewardProcess.ProcessReward(RewardFrom.SweepDungeon, records, autoShow: false);
        static void Settle(int level, int exp, int gold, int stamina, long staminaTime, int fame)
        {
            GameMgr.Player.TakeTotals(level, exp, gold, stamina, staminaTime);
            GameMgr.Player.ShipFame = fame;
        }
    }
}
