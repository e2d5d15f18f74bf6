namespace Velmora.Game;

// What the player may choose: whether his heroes cast their skills by themselves, and how fast it all goes.
partial class LogicBattle
{
    const int explore = SceneTypes.SCENE_TYPE_WORLD_EXPLORE, guild = SceneTypes.SCENE_TYPE_GUILD, arena = SceneTypes.SCENE_TYPE_ARENA,
        seaCrew = SceneTypes.SCENE_TYPE_SEA_BATTLE_COMBAT, guildCommon = SceneTypes.SCENE_TYPE_ALLIANCE_COMMON,
        guildHonour = SceneTypes.SCENE_TYPE_ALLIANCE_HONOR, expedition = SceneTypes.SCENE_TYPE_YUANZHENG,
        freight = SceneTypes.SCENE_TYPE_FREIGHT;
    const string lastUser = "LastUserName", autoMode = "AutoMode", speedUp = "SpeedUp";

    public bool IsAutoCastSkill { get; private set; }
    /// <summary>The player may not change it.</summary>
    public bool IsLockAutoMode { get; private set; }
    public bool IsForceAutoModeDungeon => DungeonType is arena or explore or seaCrew or guild or freight || IsShowToRenderTexture;

    static LocalPlayerInfoData? Player => GameMgr.Instance?.LocalPlayerInfo;
    static string Account => Player?.Name ?? "";
    static Preferences? Preferences => World.Exists ? World.Current.Platform.Preferences : null;
    static bool Stored(string key) => Preferences?.Get(key, 0) > 0;

    public void SwitchAutoMode()
    {
        if (IsLockAutoMode) return;
        IsAutoCastSkill = !IsAutoCastSkill;
        SaveAutoMode();
        Listener?.OnAutoModeChange();
    }
    public void LockAutoMode(bool isAutoCastSkill) => SetAutoMode(isAutoCastSkill, locked: true);
    public void UnlockAutoMode(bool isAutoCastSkill) => SetAutoMode(isAutoCastSkill, locked: false);
    void SetAutoMode(bool on, bool locked)
    {
        if ((IsAutoCastSkill, IsLockAutoMode) == (on, locked)) return;
        (IsAutoCastSkill, IsLockAutoMode) = (on, locked);
        Listener?.OnAutoModeChange();
    }

    internal void InitAutoMode()
    {
        IsLockAutoMode = IsForceAutoModeDungeon || IsPlayRecord;
        if (IsLockAutoMode) IsAutoCastSkill = true; else LoadAutoMode();
        Listener?.OnAutoModeChange();
    }
    /// <summary>The choice of another account doesn't count.</summary>
    public void LoadAutoMode() =>
        IsAutoCastSkill = !(Preferences?.Has(lastUser) == true && (Account.Length == 0 || Account != Preferences.Get(lastUser, "")))
            && Stored(autoMode);
    public void SaveAutoMode() => Save(autoMode, IsAutoCastSkill);
    public void SaveSpeedUp() => Save(speedUp, Listener?.IsSpeedUp ?? false);

    static void Save(string key, bool on)
    {
        if (Account.Length > 0) Preferences?.Set(lastUser, Account);
        Preferences?.Set(key, on ? 1 : 0);
    }

    public bool IsAllowSpeedUp
    {
        get
        {
            var config = BattleConfig.Instance;
            return DungeonType == expedition || config.battle_speed_up_modes.Contains(DungeonType)
                && (Player is not { } player || player.VIPLv >= config.battle_speedup_vip_level
                    || player.SceneMgr.GetCurrentTurn(1) >= config.battle_speedup_need_pass_turn);
        }
    }
    internal void InitSpeedUp()
    {
        if (Listener is not null && Account.Length > 0 && Preferences?.Get(lastUser, "") == Account && IsAllowSpeedUp)
            Listener.SetSpeedUp(Stored(speedUp));
    }

    /// <summary>Whether the pause page offers to quit.</summary>
    public bool CanAbort => DungeonType is not (guildCommon or guildHonour)
        && (StartInfo.isPlayingAutoBattle || DungeonType != arena && (HasPassed || BattleScene is not { DisableAbort: true }));
}
