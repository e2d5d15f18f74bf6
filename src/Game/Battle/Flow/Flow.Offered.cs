using System.Collections;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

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

    public void ClearAllEffects() => EffectManager.Instance.RemoveAllEffect();
    public static void HideUIDialog() => UIManager.Instance.CloseOpenPage(PAGE_ID_DIALOG_NEW);

    public void SpawnFighters(SpawnTeam team, int spawnId, int wave) =>
        CurrentBattle?.BattleScene.GetSpawnPoint(team, spawnId)?.AddWaveAndEnable(wave, enabled: true);

    /// <summary>The same, and waits until all of them have come.</summary>
    public IEnumerator SpawnFightersSync(SpawnTeam team, int spawnId, int wave)
    {
        var (battle, point) = (CurrentBattle, CurrentBattle?.BattleScene.GetSpawnPoint(team, spawnId));
        point?.AddWaveAndEnable(wave, enabled: true);
        while (point is { Enabled: true } && CurrentBattle == battle) yield return null;
    }

    public LogicSpawnPoint? GetSpawnPointByTeamId(SpawnTeam team, int spawnId) => CurrentBattle?.BattleScene.GetSpawnPoint(team, spawnId);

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
    public IEnumerator SyncSetLeftFightersRunToExit(int param, bool isWin) => RunToExit(param, isWin);

    IEnumerator RunToExit(int param, bool isWin)
    {
        yield return WaitAllFightersIdle(0);
        if (isWin && CurrentBattle?.BattleScene.MapData.script_win is { Length: > 0 } script && TryDoScript(script))
            while (BattleShareData.IsDoingScript) yield return null;
        QuitToMainScene(param);
    }

    public static void LoadAndStartDungeonItem(DungeonItem item) =>
        Begin(() => BattleShareData.LoadAndStart(GameMgr.Player.SceneMgr.CurSceneItem, item));

    public static void QuitToWorldMap(int delayOpenPageId, JsonValue? openParam) => Quit(Roads.Map, delayOpenPageId, openParam);
    public static void StopAndReleaseBattle() => Host?.ShutDownCurrentBattle();
    public void ShutdownCurrentBattle() => Host?.ShutDownCurrentBattle();
    public bool HasPassCurrentDungeon => !Fix_NotPass_All_Dungeon && CurrentBattle is { HasPassed: true };

    /// <summary>Every stage counts as not yet passed here.</summary>
    public static bool Fix_NotPass_All_Dungeon { get; set; }

    public GameMode CurrentGameMode => CurrentBattle?.GameMode ?? GameMode.GameMode_Normal;

    /// <summary>The seconds fought, in all waves.</summary>
    public float BattleTime => CurrentBattle?.BattleScene?.TotalBattleTime ?? 0;

    public float RemainTime => CurrentField is { } fight ? MathF.Max(0, fight.MaxFightingTime - fight.FightingTime) : 0;
    public bool IsBattleUIScreenShow => Host is { IsBattleUIShow: true };
    public void ShowBattleUIScreen() => Host?.ShowBattleUI();
    public void HideBattleUIScreen() => Host?.HideBattleUI();

    // The fighters
    public bool IsAllFightersIdle => FighterMgr?.Fighters.TrueForAll(fighter => fighter.IsIdle) ?? true;

    public void SetAllFightersIdle() { foreach (var fighter in FighterMgr?.LeftGroup.ToArray() ?? []) fighter.ForceIdle(); }
    public void KillFighter(Fighter? fighter) { if (fighter is { IsAlive: true }) fighter.Life = 0; }
    public void KillAllLeftFighters() { foreach (var fighter in FighterMgr?.LeftGroup.ToArray() ?? []) KillFighter(fighter); }
    public Fighter? GetLeftFighterByID(int id) => GetFighterByID(id, 0, 0);

    public bool TryDoScript(string luaName)
    {
        // Whoever fights here again has seen it.
        if (luaName.Length == 0 || HasPassCurrentDungeon || restarted || BattleTest.Instance is { doScript: false }) return false;
        Host?.DoScript(luaName);
        return true;
    }

    public void ArrangeDelayTriggerEvent(TriggerEvent ev) =>
        Host?.DelayDoSomething(_ => Host?.ProcessTriggerEvent(ev), ev.delayTime, null);

    /// <summary>Lets people talk for something in the scene, which stands still meanwhile.</summary>
    public void PerformDialgProxy(DialogProxy dialogProxy) => DialogProxy.ToDoDialogQueue.Enqueue(dialogProxy);

    /// <summary>Somebody has the stage for himself, as far as the rules of combat want it.</summary>
    public void OnEnterSoloMode(Fighter? exceptFighter) => Solo(HideBattleUIScreen, camera => camera.HideScene());

    public void OnLeaveSoloMode() => Solo(ShowBattleUIScreen, camera => camera.ShowScene());

    static void Solo(Action panels, Action<BattleCamera> scene)
    {
        var wanted = BattleConfig.Instance.castSkillOption;
        if (wanted.hideUIWhenSolo) panels();
        if ((wanted.hideSceneWhenSolo || wanted.disableSceneWhenSolo) && BattleCamera.Instance is { } camera) scene(camera);
    }
}
