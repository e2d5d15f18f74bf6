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
    public bool IsDoingInterlude => IsInAutoInterlude || CurrentField is { CurrentState: < LogicBattleFieldStateType.StartingFight };
    public bool IsTowerMode => GameMgr.Player.TowerMgr.IsTowerMode;
    public bool DisableAbort => CurrentBattle is { CanAbort: false };
    public bool AutoMode => CurrentBattle is { IsAutoCastSkill: true };

    public void QuitToMainScene(int param) => BattleShareData.QuitBattle(param);
    /// <summary>With the battle goes all that it has brought.</summary>
    public void Dispose() => Host?.ShutDownCurrentBattle();
    public void ResetCameraFovToDefault() => BattleCamera.Instance?.ResetCameraFovToDefault();

    // Waves out of turn
    public void ResetTeamSpawnPoints(SpawnTeam team) => CurrentBattle?.BattleScene.ResetTeamSpawnPoints(team);

    public MovePath? GetMovePath(int id) => CurrentBattle?.BattleScene.GetMovePath(id);

    // Animations of the map
    public void LoadInterludeGameObject(string assetbundleName, string assetName)
    {
        if (GetInterludeGameObject(assetName) is null) Host?.PreloadAnimation(assetName);
    }
    public Node? GetInterludeGameObject(string name) => Host?.Scenery?.Animation(name);
}
