namespace Velmora.Game;

// The hands that level scripts have on a fight. A fighter is named by his side (0 is the player's) and his number, or by his place among
// the living ones of a side. Outside a battle all of this does nothing.
partial class BattleShareData
{
    const int seaBattle = 14;

    static BattleSystemNew? Host => BattleSystemNew.Instance;
    static LogicBattle? Fight => Host?.Battle;
    static FighterManager? Fighters => Fight?.FighterMgr;

    // Course and picture
    public static void LockAutoMode(bool isAutoCast) => Fight?.LockAutoMode(isAutoCast);
    public static void UnlockAutoMode(bool isAutoCast) => Fight?.UnlockAutoMode(isAutoCast);
    public static void SetSkillPanelsEnable(bool isEnabled) => Host?.SetSkillPanelsEnable(isEnabled);
    public static void PreloadAnimation(string animName) => Host?.PreloadAnimation(animName);
    public static Node? DoAnimation(string name) => Host?.DoAnimation(name);
    /// <summary>Switched off, nobody acts by himself; what the player has told him still runs.</summary>
    public static void SetGlobalAiEnable(bool enabled)
    {
        FighterAi.global_ai_disable_by_external = !enabled;
        if (!enabled) Fight?.Recorder.IsMeddledWith = true;
    }
    public static void PerformDialog(int dialogId) => UIManager.Instance.PerformDialog(dialogId);
    public static void PerformDialog(int dialogId, LuaTable? self, Action<LuaTable?, int>? cb) =>
        UIManager.Instance.PerformLuaDialog(dialogId, self, cb);
    public static void PauseBattle(bool pause) => Host?.PauseByScript(pause);

    // One fighter
    static Fighter? Find(int team, int id) => Fighters?.AllFighters.Find(fighter => fighter.TeamSide == team && fighter.Actor.ID == id);
    static Fighter? Living(int team, int id) => Find(team, id) is { IsAlive: true } fighter ? fighter : null;
    static Fighter? At(int team, int idx) => (team == 0 ? Fighters?.LeftGroup : Fighters?.RightGroup)?.ElementAtOrDefault(idx);
    static Fighter? Changed(Fighter? fighter)
    {
        fighter?.Battle.Recorder.IsMeddledWith = true;
        return fighter;
    }

    public static void ForceFighterCastSkill(int team, int id, int skillType) => Changed(Living(team, id))?.ForceDoSkill(skillType);
    public static void SetFighterMana(int team, int id, int val) => Changed(Living(team, id))?.Mana = val;
    public static void SetFighterRage(int team, int id, int val) => Changed(Living(team, id))?.Rage = val;
    public static bool IsFighterDoingSkill(int team, int id, int skillType) => Find(team, id)?.CurrentSkill?.SkillTypeID == skillType;

    public static void SetFighterUndeadByIdx(int team, int idx, bool undead)
    {
        if (Changed(At(team, idx)) is { IsAlive: true } fighter) fighter.IsUndead = undead;
    }
    public static int GetFighterLifeByIdx(int team, int idx) => At(team, idx)?.Life ?? 0;
    public static void SetFighterLifeByIdx(int team, int idx, int val)
    {
        if (team is 0 or 1 && Changed(At(team, idx)) is { IsAlive: true } fighter) fighter.Life = val;
    }

    // What there is to know
    public static bool IsDoingDialog => UIManager.Instance.IsDoingDialog;
    public static bool IsFighting => Fight?.CurrentBattleField is { CurrentState: LogicBattleFieldStateType.Fighting };
    public static int FighterCount => Fighters?.Fighters.Count ?? 0;
    public static int RightFighterCount => Fighters?.RightGroup.Count ?? 0;
    public static bool DisableWaitFighterReadyOnWin
    {
        get => Fight?.CurrentBattleField?.DisableWaitFighterReadyOnWin ?? false;
        set => Fight?.CurrentBattleField?.DisableWaitFighterReadyOnWin = value;
    }
    public static int DungeonType => Fight?.DungeonType ?? (SeaBattleCtrl.Instance is null ? 0 : seaBattle);
    public static DungeonItem? BattleDungeon => Fight?.Dungeon as DungeonItem;

    // A replay may show the sides exchanged.
    static IEnumerable<Fighter> Side(int side) => Fighters?.AllFighters.Where(fighter => fighter.IsOwn == (side == 0)) ?? [];
    public static PlayerActor[] LeftActors => [.. Side(0).Select(fighter => fighter.Hero)];
    public static PlayerActor[] RightActors => [.. Side(1).Select(fighter => fighter.Hero)];
    /// <summary>Whoever leads a crew.</summary>
    public static PlayerActor? LeftCaptain => Leader(0);
    public static PlayerActor? RightCaptain => Leader(1);
    static PlayerActor? Leader(int side) =>
        Side(side).MaxBy(fighter => (fighter.IsCaptain, fighter.Hero.IsCaptain))?.Hero;

    static string NameOf(int side) =>
        (side == Fight?.OwnSide ? Fight.StartInfo.leftPlayerName : Fight?.StartInfo.rightPlayerName) is { Length: > 0 } name
            ? name : GameMgr.Player.NickName ?? "";
    public static string LeftPlayerName => NameOf(0);
    public static string RightPlayerName => NameOf(1);
}
