using System.Numerics;
using static Velmora.Game.LogicBattleField;

namespace Velmora.Game;

/// <summary>The fight itself, until a side is down or the time is over.</summary>
sealed class LogicBattleFieldStateFighting(LogicBattleField field) : LogicBattleFieldState(field, LogicBattleFieldStateType.Fighting)
{
    const int resourceGold = SceneTypes.SCENE_TYPE_RESOURCE_GOLD, guild = SceneTypes.SCENE_TYPE_GUILD,
        resourceExp = SceneTypes.SCENE_TYPE_RESOURCE_EXP;

    public override void OnEnter()
    {
        Listener?.ShowBattleUI();
        Battle.SkillLockMgr.Reset();
        if (Battle.IsPlayRecord) Battle.Recorder.ProcessFrameRecord(LogicBattleRecorder.RecordType.FighterStartFighting, null);
        else for (var i = 0; i < Field.Fighters.Count; i++) Field.Fighters[i].OnFightingStart();
        Listener?.OnFightingStart();
        Fighters.CastSceneBuffs();
    }

    public override void Update(float deltaTime)
    {
        // A field from which all were taken waits for others.
        if (Fighters.IsDisposed) return;
        Battle.SkillLockMgr.Update(deltaTime);
        Fighters.FixedUpdate(deltaTime);
        if (IsOver) return;
        if (Field.Result == FightingResult.None)
        {
            Scene.UpdateSpawnPoints(deltaTime);
            CheckTime();
        }
        // The time comes before the survivors, and the left side before the right.
        if (Field.Result == FightingResult.None) Field.CheckFightingResultByUndeadCount();
        if (Field.Result != FightingResult.None)
            ChangeState(Field.Result == FightingResult.Win || Field.Result == FightingResult.Timeout && CheckIsWinOnTimeout()
                ? LogicBattleFieldStateType.Win : LogicBattleFieldStateType.Failed);
    }

    void CheckTime()
    {
        if (!Field.UnlimitFightingTime && Field.FightingTime > Field.MaxFightingTime) { Field.OnTimeout(); return; }
        if (Listener?.PageOption is not { } page || Field.FightingTime <= page.mShowRemainTime) return;
        for (var i = 0; i < Field.Fighters.Count; i++)
            if (Field.Fighters[i] is { TeamSide: 1, IsAlive: true } fighter) fighter.ProcessSelfKill();
    }

    /// <summary>Only how the wave goes out; who has won is the battle's to say.</summary>
    bool CheckIsWinOnTimeout()
    {
        if (Battle.DungeonType != guild) return Battle.DungeonType is resourceGold or resourceExp;
        float leftLife = 0, leftMax = 0, rightLife = 0, rightMax = 0;
        foreach (var fighter in Fighters.AllFighters)
            if (fighter.TeamSide == 0) (leftLife, leftMax) = (leftLife + fighter.Life, leftMax + fighter.MaxLife);
            else (rightLife, rightMax) = (rightLife + fighter.Life, rightMax + fighter.MaxLife);
        return leftLife / leftMax > rightLife / rightMax;
    }

    public override void OnLeave()
    {
        var all = Fighters.AllFighters;
        for (var i = 0; i < all.Count; i++)
            if (all[i] is { IsSpawned: true, IsDisposed: false }) all[i].OnFightingEnd();
        if (Battle.IsPlayRecord) Battle.Recorder.CheckStateRecords();
    }
}

/// <summary>After a fight everybody goes back to his place, one after the other.</summary>
abstract class SettlingState(LogicBattleField field, LogicBattleFieldStateType type) : LogicBattleFieldState(field, type)
{
    protected static readonly Vector3 near = new(0.01f);

    public override void Update(float deltaTime)
    {
        Fighters.FixedUpdate(deltaTime);
        if (!IsOver && Field.Fighters.TrueForAll(IsReady)) Leave();
    }
    /// <summary>The first one who isn't ready ends the check, so those after him wait.</summary>
    protected virtual bool IsReady(Fighter fighter) => !fighter.IsAlive || fighter.IsIdle && !fighter.AutoRunToFieldFightPosition(near);
    protected abstract void Leave();
}

sealed class LogicBattleFieldStateWin(LogicBattleField field) : SettlingState(field, LogicBattleFieldStateType.Win)
{
    const float dyingTakes = 2;

    protected override bool IsReady(Fighter fighter)
    {
        if (fighter.IsDisposed) return true;
        if (!fighter.IsAlive) return fighter.IsDieFly || fighter.DyingTime >= dyingTakes;
        if (!Field.DisableWaitFighterReadyOnWin) return base.IsReady(fighter);
        if (!fighter.IsIdle) fighter.ForceIdle();
        fighter.SetPosition(Field.GetFighterPreferPosition(fighter));
        return true;
    }
    protected override void Leave() => GoOn(ScriptedMoment.PostFighting);
}

sealed class LogicBattleFieldStateFailed(LogicBattleField field) : SettlingState(field, LogicBattleFieldStateType.Failed)
{
    protected override void Leave() => ChangeState(LogicBattleFieldStateType.End);
}

/// <summary>The survivors leave the field and the dead are taken off it.</summary>
sealed class LogicBattleFieldStateEnd(LogicBattleField field) : LogicBattleFieldState(field, LogicBattleFieldStateType.End)
{
    float waitTime;

    public override void OnEnter()
    {
        if (Field.Result != FightingResult.Win || Scene.NextInterlude is not { type: AutoInterludeType.AutoInterlude_SetToNextField })
            return;
        foreach (var fighter in Field.Fighters)
        {
            if (fighter.IsDisposed || !fighter.IsAlive) continue;
            fighter.SetForwardToFieldForward();
            fighter.RunForward();
        }
        Listener?.TransitionOutCamera();
        Listener?.HideBattleUI();
        waitTime = 1.5f;
    }

    public override void Update(float deltaTime)
    {
        Fighters.FixedUpdate(deltaTime);
        waitTime -= deltaTime;
        if (waitTime <= 0 && !IsOver) ChangeState(LogicBattleFieldStateType.None);
    }

    public override void OnLeave()
    {
        var all = Fighters.AllFighters;
        for (var i = 0; i < all.Count; i++)
        {
            if (all[i].IsDisposed) Listener?.RemoveModel(all[i]);
            else if (all[i] is { IsSpawned: true, IsAlive: false }) all[i].Dispose(true);
        }
        Field.ClearFighter();
    }
}
