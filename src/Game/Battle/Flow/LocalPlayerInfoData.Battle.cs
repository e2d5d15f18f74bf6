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

    // Each account on this computer has its own choices. Those without a name are older: they belong to whoever had chosen last.
    const string lastUser = "LastUserName";
    static Preferences? Choices => World.Exists ? World.Current.Platform.Preferences : null;
    string Own(string what) => $"{what}_{Name}";

    bool IBattlePlayer.Chose(string what)
    {
        if (Choices is not { } kept) return false;
        var isOlderMine = !kept.Has(lastUser) || Name is { Length: > 0 } && Name == kept.Get(lastUser, "");
        return kept.Get(Own(what), isOlderMine ? kept.Get(what, 0) : 0) > 0;
    }

    void IBattlePlayer.Choose(string what, bool on) => Choices?.Set(Name is { Length: > 0 } ? Own(what) : what, on ? 1 : 0);
}
