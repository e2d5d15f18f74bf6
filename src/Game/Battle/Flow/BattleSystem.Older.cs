using System.Collections;

namespace Velmora.Game;

/// <summary>How far a battle is, in the older words.</summary>
public enum BattleState
{
    BattleState_None, BattleState_Begin, BattleState_Loading, BattleState_Start, BattleState_Win, BattleState_Fail, BattleState_End,
    BattleState_Pause, BattleState_Reset,
    BattleState_Interlude, BattleState_ReadyForStart,
}

// What pages and scripts of former times ask of a battle, said to those who do it now.
partial class BattleSystem
{
    /// <summary>A battle that a page shows.</summary>
    public static void StartBattleWithAutoInfo(int sceneid, int dungeonid, PlayerActor[] leftActors, PlayerActor[] rightActors,
        bool battleShowMode, Target? targetTexture, bool undead, bool unbeatable, bool isMidwayEnter, float remainTime) =>
        BattleShareData.ShowBattle(new(sceneid, dungeonid, leftActors, rightActors, 0, 0, offline: true, 0, 0),
            battleShowMode ? new()
            {
                mTargetTexture = targetTexture, mIsUndead = undead, mIsMidayEnter = isMidwayEnter, mShowRemainTime = remainTime,
            } : null);

    public BattleState CurrentBattleState => CurrentBattle?.CurrentState switch
    {
        null or LogicBattleStateType.None => BattleState.BattleState_None,
        LogicBattleStateType.Start => BattleState.BattleState_Begin,
        LogicBattleStateType.Preloading => BattleState.BattleState_Loading,
        LogicBattleStateType.Prepare => BattleState.BattleState_ReadyForStart,
        LogicBattleStateType.DungeonWin => BattleState.BattleState_Win,
        LogicBattleStateType.DungeonFailed => BattleState.BattleState_Fail,
        LogicBattleStateType.End => BattleState.BattleState_End,
        _ => IsDoingInterlude ? BattleState.BattleState_Interlude : BattleState.BattleState_Start,
    };
    public bool IsDoingInterlude => CurrentField is { CurrentState: < LogicBattleFieldStateType.StartingFight };
    public bool IsTowerMode => GameMgr.Player.TowerMgr.IsTowerMode;
    public bool DisableAbort => CurrentBattle is { CanAbort: false };
    public bool AutoMode => CurrentBattle is { IsAutoCastSkill: true };

    public void QuitToMainScene(int param) => BattleShareData.QuitBattle(param);
    /// <summary>With the battle goes all that it has brought.</summary>
    public void Dispose() => Host?.ShutDownCurrentBattle();
    public void ClearAllEffects() => EffectManager.Instance.RemoveAllEffect();
    public static void HideUIDialog() => UIManager.Instance.CloseOpenPage(PAGE_ID_DIALOG_NEW);
    public void ResetCameraFovToDefault() => BattleCamera.Instance?.ResetCameraFovToDefault();

    // Waves out of turn
    public void ResetTeamSpawnPoints(SpawnTeam team) => CurrentBattle?.BattleScene.ResetTeamSpawnPoints(team);
    public void SpawnFighters(SpawnTeam team, int spawnId, int wave) =>
        CurrentBattle?.BattleScene.GetSpawnPoint(team, spawnId)?.AddWaveAndEnable(wave, enabled: true);
    /// <summary>The same, and waits until all of them have come.</summary>
    public IEnumerator SpawnFightersSync(SpawnTeam team, int spawnId, int wave)
    {
        var (battle, point) = (CurrentBattle, CurrentBattle?.BattleScene.GetSpawnPoint(team, spawnId));
        point?.AddWaveAndEnable(wave, enabled: true);
        while (point is { Enabled: true } && CurrentBattle == battle) yield return null;
    }

    public MovePath? GetMovePath(int id) => CurrentBattle?.BattleScene.GetMovePath(id);

    // Animations of the map
    Node? interlude;
    public void LoadInterludeGameObject(string assetbundleName, string assetName)
    {
        if (GetInterludeGameObject(assetName) is null) Host?.PreloadAnimation(assetName);
    }
    public Node? GetInterludeGameObject(string name) => Host?.Scenery?.Animation(name);
    /// <summary>One that isn't there is loaded first.</summary>
    public void PlayInterludePrefab(string name, bool hideCurrentCamera, bool autoHide) => Host?.Run(Play(name));
    IEnumerator Play(string name)
    {
        const float patience = 3;
        LoadInterludeGameObject(name, name);
        for (var waited = 0f; GetInterludeGameObject(name) is null && waited < patience; waited += World.Current.Clock.Delta) yield return null;
        interlude = Host?.DoAnimation(name);
    }
    public bool IsPlayingInterludePrefab => BattleShareData.IsDoingAnimation(interlude);

    /// <summary>Waits until nobody does anything, but no longer than this; then the player's side stops.</summary>
    public IEnumerator WaitAllFightersIdle(float maxWaitTime)
    {
        for (var waited = 0f; !IsAllFightersIdle; waited += World.Current.Clock.Delta)
        {
            if (waited > maxWaitTime) { SetAllFightersIdle(); yield break; }
            yield return null;
        }
    }
    /// <summary>Everybody stops, the map's last script has its say, and the way out opens.</summary>
    public void SetLeftFightersRunToExit(int param, bool isWin) => Host?.Run(RunToExit(param, isWin));
    IEnumerator RunToExit(int param, bool isWin)
    {
        yield return WaitAllFightersIdle(0);
        if (isWin && CurrentBattle?.BattleScene.MapData.script_win is { Length: > 0 } script && TryDoScript(script))
            while (BattleShareData.IsDoingScript) yield return null;
        QuitToMainScene(param);
    }
}
