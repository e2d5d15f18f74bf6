namespace Velmora.Game;

partial class LocalPlayerInfoData : IBattlePlayer
{
    [Owned(50, Relogin.SameRole)] public partial BattleStartEndMgr BattleStartEndMgr { get; }
    [Owned(51, Relogin.SameRole)] public partial BattleResultData BattleResult { get; }

    // What battles ask.
    IBattleScene? IBattlePlayer.Scene => SceneMgr.CurSceneItem;

    List<LogicBattleFighterStartInfo> IBattlePlayer.Crew(int sceneType)
    {
        if (TeamMgr.Picked(sceneType) is { } picked) return LogicBattleFighterStartInfo.Team(picked.Heroes, picked.Captain);
        return [.. (FightTeamData.CurrentActiveTeamPrefab?.TeamActors ?? []).Where(member => member?.Actor is not null)
            .Select(member => new LogicBattleFighterStartInfo(member!.Actor!) { isCaptain = member.IsCaptain })];
    }

    /// <summary>It is known only of the stage at which he stands.</summary>
    bool IBattlePlayer.HasPassed(BattleStage stage) =>
        SceneMgr.CurSceneItem?.CurrentDungeon is { } current && (current.ScreenId, current.Id) == (stage.ScreenId, stage.Id)
            && SceneMgr.GetCurrentTurn(stage.Type) > current.Turn;

    bool IBattlePlayer.MaySpeedUp => VIPLv >= BattleConfig.Instance.battle_speedup_vip_level
        || SceneMgr.GetCurrentTurn(SceneData.SCENE_TYPE_COMMON) >= BattleConfig.Instance.battle_speedup_need_pass_turn;

    // The choice of another account doesn't count.
    const string lastUser = "LastUserName";
    static Preferences? Choices => World.Exists ? World.Current.Platform.Preferences : null;

    bool IBattlePlayer.Chose(string what) => Choices is { } kept && kept.Get(what, 0) > 0
        && (!kept.Has(lastUser) || Name is { Length: > 0 } && Name == kept.Get(lastUser, ""));

    void IBattlePlayer.Choose(string what, bool on)
    {
        if (Name is { Length: > 0 }) Choices?.Set(lastUser, Name);
        Choices?.Set(what, on ? 1 : 0);
    }
}
