/*
 * Keeps the battle's auto mode and speed choice in step with what the player chose earlier.
 * InitAutoMode either forces and locks the auto mode or loads the stored choice, and
 * SwitchAutoMode changes and stores it while it is not locked. The listener hears of changes and
 * holds the speed itself.
 */
namespace Velmora.Game;

// What the player may choose: whether his heroes cast their skills by themselves, and how fast it all goes.
partial class LogicBattle
{
    const int explore = SceneTypes.SCENE_TYPE_WORLD_EXPLORE, guild = SceneTypes.SCENE_TYPE_GUILD, arena = SceneTypes.SCENE_TYPE_ARENA,
        seaCrew = SceneTypes.SCENE_TYPE_SEA_BATTLE_COMBAT, guildCommon = SceneTypes.SCENE_TYPE_ALLIANCE_COMMON,
        guildHonour = SceneTypes.SCENE_TYPE_ALLIANCE_HONOR, expedition = SceneTypes.SCENE_TYPE_YUANZHENG,
        freight = SceneTypes.SCENE_TYPE_FREIGHT;
    /// <summary>
    /// Keys under which the choices are both read and stored.
    /// </summary>
    const string autoMode = "AutoMode", speedUp = "SpeedUp";

    public bool IsAutoCastSkill { get; private set; }
    /// <summary>The player may not change it.</summary>
    public bool IsLockAutoMode { get; private set; }
    public bool IsForceAutoModeDungeon => DungeonType is arena or explore or seaCrew or guild or freight || IsShowToRenderTexture;

    /// <summary>
    /// May be null where battles are only decided; then nothing is stored and the auto mode loads
    /// as off.
    /// </summary>
    static IBattlePlayer? Player => IBattleGame.Instance.Player;

    public void SwitchAutoMode()
    {
        if (IsLockAutoMode) return;
        IsAutoCastSkill = !IsAutoCastSkill;
        SaveAutoMode();
        Listener?.OnAutoModeChange();
    }
    public void LockAutoMode(bool isAutoCastSkill) => SetAutoMode(isAutoCastSkill, locked: true);
    public void UnlockAutoMode(bool isAutoCastSkill) => SetAutoMode(isAutoCastSkill, locked: false);
    /// <summary>
    /// Does not store the mode, so one set by locking or unlocking leaves the player's own choice
    /// as it was.
    /// </summary>
    void SetAutoMode(bool on, bool locked)
    {
        if ((IsAutoCastSkill, IsLockAutoMode) == (on, locked)) return;
        (IsAutoCastSkill, IsLockAutoMode) = (on, locked);
        Listener?.OnAutoModeChange();
    }

    internal void InitAutoMode()
    {
        // A replay is locked too, as the player must not steer it.
        IsLockAutoMode = IsForceAutoModeDungeon || IsPlayRecord;
        if (IsLockAutoMode) IsAutoCastSkill = true; else LoadAutoMode();
        Listener?.OnAutoModeChange();
    }
    public void LoadAutoMode() => IsAutoCastSkill = Player?.Chose(autoMode) ?? false;
    public void SaveAutoMode() => Player?.Choose(autoMode, IsAutoCastSkill);
    /// <summary>
    /// Without a listener this stores false.
    /// </summary>
    public void SaveSpeedUp() => Player?.Choose(speedUp, Listener?.IsSpeedUp ?? false);

    /// <summary>
    /// The expedition needs nothing more, as &amp;&amp; binds before ||. Elsewhere the mode must be
    /// listed, and only a player who may not speed up rules it out; having no player does not.
    /// </summary>
    public bool IsAllowSpeedUp => DungeonType == expedition
        || BattleConfig.Instance.battle_speed_up_modes.Contains(DungeonType) && Player is not { MaySpeedUp: false };
    internal void InitSpeedUp() { if (Player is { } player && IsAllowSpeedUp) Listener?.SetSpeedUp(player.Chose(speedUp)); }

    /// <summary>Whether the pause page offers to quit.</summary>
    public bool CanAbort => DungeonType is not (guildCommon or guildHonour)
        && (StartInfo.isPlayingAutoBattle || DungeonType != arena && (HasPassed || BattleScene is not { DisableAbort: true }));
}
