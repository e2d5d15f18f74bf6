using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// The constants of combat. Those of the table "battle_config" are taken over once, when it is there; scripts may change any of them.
/// </summary>
[Scripted]
public sealed partial class BattleConfig
{
    static BattleConfig? instance;

    DataTableMgr? tables;
    int triedVersion = -1;

    public static BattleConfig Instance
    {
        get
        {
            // Other tables altogether, after a forced update, bring other constants.
            var config = instance is { } known && known.tables == DataTableMgr.Instance ? known
                : instance = new() { tables = DataTableMgr.Instance };
            if (!config.loaded && config.triedVersion != config.tables!.Version) config.LoadConfig();
            return config;
        }
    }

    public bool loaded;

    // Damage and defence
    public float defenseFactor = 85, defenseConstant = 400, defensePunishLevelThreshold = 60, defenseLevelPunishFactor = 4.5f;
    public float magicDefenseFactor = 85, magicDefenseConstant = 400, magicDefensePunishLevelThreshold = 60,
        magicDefenseLevelPunishFactor = 3.8f;
    public float absorbFactor = 3.7f, absorbConstant = 235;
    /// <summary>Types of stages whose fights get bloodier towards their end.</summary>
    public List<int> battle_blood_modes = [];
    // The stronger side of an arena hits at least max_fight_power_damage_add times as hard.
    public float blood_mode_damage_rate = 2, max_fight_power_damage_add = 1.5f, fight_power_damage_add_factor = 1;
    public bool enable_shield_dot = true, enable_dot_recovery_mana_rage = true;
    /// <summary>In seconds.</summary>
    public float reliveUnbeatableTime = 3.5f;

    // Combos
    public float comboBaseParam = 1, comboModifyParam = 5, comboModifyFactor = 0.75f, comboEncourageParam = 20,
        comboEncourageFactor = 2.9f;
    /// <summary>A combo ends after this many seconds without a hit.</summary>
    public float comboCD = 2;
    public float comboAdjust1 = 0.4f, comboAdjust2 = 0.8f, comboAdjust3 = 0.9f, comboAdjust4 = 1, comboAdjust5 = 1.2f;
    public bool enable_multi_combo_adjust, enable_skill_auto_delay;

    // Mana and rage
    public int killRageAward = 350, teamMaxRage = 3000, startManaPercent = 2000, startRagePercent = 2000;
    public int frontHurtManaRecovery = 61, middleHurtManaRecovery = 85, backHurtManaRecovery = 121;
    public int frontHurtRageRecovery = 151, middleHurtRageRecovery = 151, backHurtRageRecovery = 151;
    public float ultraSkillDamageManaGainRate = 1.5f, ultraSkillHealManaGainRate = 1;

    // Movement
    public float jumpWarningDistance = 0.5f, JumpSpeed = 12, runSpeed = 8, walkSpeed = 3, gravityAcceleration = 9.81f;
    public float frontAttackDistance = 3.5f, middleAttackDistance = 6.5f, backAttackDistance = 9.5f;
    public float speedResistanceRate = 0.05f, groundResist = 20, dropReboundRate = 0.3f, dropReboundMinThreshold = 5,
        dropReboundMaxThreshold = 30;
    public float minBattleFieldHeight = 10, maxHitFlyHeight = 3, maxHitFlyHeightDecreaseRate = 0.6f, maxHitFlyHeightRecoverSpeed = 1,
        defaultHoverTime = 0.3f;
    public bool ultraSkillIgnoreDodge = true, noDodgeOnSky = true, useFighterPhyxSimulate;
    public float dodgeCountervail = 0.2f;
    public int waveMode = 1, defaultInterludeEffect;
    public float deadImplusePower = 30, deadImpluseRot = 30, weaponRotateSpeedRate = 10, weaponRotateBackTime = 0.1f,
        attackShakeScale = 0.25f;

    // Speed-up
    public int seabattle_speedup_level = 40, battle_speedup_vip_level = 5, battle_speedup_level = 30, battle_speedup_need_pass_turn = 29;
    public List<int> battle_speed_up_modes = [];

    // What the picture shows and plays
    public string[] preloadSound = [];
    public string startBattleSound = "Audio_FightBegin", common_knife_hit_sound = "Audio_Common_KnifeHit",
        common_bullet_hit_sound = "Audio_Common_GunHit";
    public float behitMeterialTime = 0.2f, behitShakeValue = 0.5f, shakeCycleTime = 0.15f;
    public Colour behitColor = new(1, 0, 0), onSkyColor = new(0.5f, 0, 0, 0.5f);
    public Vector3 followCameraOffset = new(15, 5, -5);
    public float followCameraFov = 35;
    public int hitFlyEffect = 2189, hitFlyImpulseEffect = 2189;

    public DropDownConfig dropDownConfig = new();
    public CastSkillOption castSkillOption = new();
    public BattlePositionConfig battlePosition = new();
    public ResourceBattlePositionConfig resourceBattlePosition = new();

    /// <summary>Takes over the table's constants, unless that has been done.</summary>
    public void LoadConfig()
    {
        if (loaded) return;
        triedVersion = DataTableMgr.Instance.Version;
        if (DataTableMgr.Instance.GetBattleConfigTable() is not { } row) return;

        (defenseFactor, defenseConstant) = (row.DefenseFactor / 10000f, row.DefenseConstant / 10000f);
        (defensePunishLevelThreshold, defenseLevelPunishFactor) = (row.DefensePunishLevelThreshold, row.DefenseLevelPunishFactor / 10000f);
        (magicDefenseFactor, magicDefenseConstant) = (row.MagicDefenseFactor / 10000f, row.MagicDefenseConstant / 10000f);
        (magicDefensePunishLevelThreshold, magicDefenseLevelPunishFactor) =
            (row.MagicDefensePunishLevelThreshold, row.MagicDefenseLevelPunishFactor / 10000f);
        (comboBaseParam, comboModifyParam, comboModifyFactor) =
            (row.ComboBaseParam / 10000f, row.ComboModifyParam / 10000f, row.ComboModifyFactor / 10000f);
        (comboEncourageParam, comboEncourageFactor) = (row.ComboEncourageParam / 10000f, row.ComboEncourageFactor / 10000f);
        (absorbFactor, absorbConstant) = (row.AbsorbFactor / 10000f, row.AbsorbConstant / 10000f);
        (jumpWarningDistance, JumpSpeed, runSpeed, walkSpeed) =
            (row.JumpWarningDistance / 100f, row.JumpSpeed / 100f, row.RunSpeed / 100f, row.WalkSpeed / 100f);
        (killRageAward, teamMaxRage, startManaPercent, startRagePercent) =
            (row.KillRageAward, row.TeamMaxRage, row.StartManaPercent, row.StartRagePercent);
        (frontHurtManaRecovery, middleHurtManaRecovery, backHurtManaRecovery) =
            (row.FrontHurtManaRecovery, row.MiddleHurtManaRecovery, row.BackHurtManaRecovery);
        (frontHurtRageRecovery, middleHurtRageRecovery, backHurtRageRecovery) =
            (row.FrontHurtRageRecovery, row.MiddleHurtRageRecovery, row.BackHurtRageRecovery);
        (ultraSkillIgnoreDodge, noDodgeOnSky, dodgeCountervail) =
            (row.UltraSkillIgnoreDodge, row.NoDodgeOnSky, row.DodgeCountervail / 10000f);
        reliveUnbeatableTime = row.ReliveUnbeatableTime / 1000f;
        (seabattle_speedup_level, battle_speedup_vip_level, battle_speedup_level) =
            (row.SeaBattleSpeedUpLevel, row.BattleSpeedUpVipLevel, row.BattleSpeedUpLevel);
        (battle_speedup_need_pass_turn, battle_speed_up_modes) = (row.BattleSpeedUpNeedPassTurn, [.. row.BattleSpeedUpGameModeList]);
        for (var modes = row.BattleBloodModes; modes > 0; modes /= 256) battle_blood_modes.Add(modes % 256);
        // Products, not quotients: they round differently, and peers multiply.
        blood_mode_damage_rate = row.BloodModeDamageRate * 0.0001f;
        max_fight_power_damage_add = row.MaxFightPowerDamageAdd * 0.0001f;
        fight_power_damage_add_factor = row.FightPowerDamageAddFactor * 0.0001f;
        (enable_shield_dot, enable_dot_recovery_mana_rage) = (row.EnableShieldDot == 1, row.EnableDotRecoveryManaRage == 1);
        loaded = true;
    }

    // Reactions to hits, by fighter and kind of hit. The first entry of a pair holds; fighter 0 stands for all others.
    public List<FighterBeHitConfig> fighterBehitConfig = [];

    public FighterBeHitConfig? GetBeHitConfig(int fighterid, int hittype) =>
        fighterBehitConfig.Find(entry => entry.id == fighterid && entry.behitTypeId == hittype)
            ?? (fighterid == 0 ? null : GetBeHitConfig(0, hittype));

    public string[] GetBehitSounds(int fighterid) =>
        [.. fighterBehitConfig.Where(entry => entry.id == fighterid).DistinctBy(entry => entry.behitTypeId)
            .Select(entry => entry.voiceName).Where(voice => voice.Length > 0)];
}

/// <summary>How a fighter takes one kind of hit.</summary>
[Scripted]
public sealed partial class FighterBeHitConfig
{
    public int id, behitTypeId, effectId;
    public string voiceName = "", animStateName = "";
}

/// <summary>How a knock-down looks and sounds.</summary>
[Scripted]
public sealed partial class DropDownConfig
{
    public float downEffectSpeedThreshold = 20, downFloorEffectSpeedThreshold = 20, shakeSpeedThreshold = 20, shakeRate = 0.015f,
        shakeTime = 0.5f, shakeCycle = 0.2f, autoStartDownSpeed = 15;
    public int downEffect = 2040, downFloorEffect = 2038;
    public string downSound = "", downFloorSound = "Audio_Ragati_Hit", beHurtDownFloorSound = "";
}

public enum CastSkillMode { CastMode_A, CastMode_B, CastMode_C, CastMode_D, CastMode_NONE = 9999 }

/// <summary>How manual skills are staged, and for how long they lock others.</summary>
[Scripted]
public sealed partial class CastSkillOption
{
    public float manualSkillFighterScale, manualSkillFighterScaleTime, manualSkillFighterScaleFadeinTime,
        manualSkillFighterScaleFadeoutTime;
    public float ultraSkillFighterScale, ultraSkillFighterScaleTime, ultraSkillFighterScaleFadeinTime, ultraSkillFighterScaleFadeoutTime;
    public int manualSkillStartEffect, ultraSkillStartEffect;
    public float attackSpeedRate = 2;
    public bool hideSceneWhenSolo = true, disableSceneWhenSolo, hideFightersWhenSolo, disableFightersWhenSolo, hideUIWhenSolo;
    /// <summary>In seconds, for skills of the slots below 2, 2 and 3, 4, and 5.</summary>
    public float defaultSkillTypeLevelLockTime0 = 0.2f, defaultSkillTypeLevelLockTime1 = 0.3f, defaultSkillTypeLevelLockTime2 = 0.5f,
        defaultSkillTypeLevelLockTime3 = 0.5f;
    public bool mutexTeamManualSkill = true;
    public CastSkillMode castSkillMode = CastSkillMode.CastMode_NONE;
}

/// <summary>Places within a block of the formation.</summary>
[Scripted]
public sealed partial class BattlePositionConfig
{
    public Vector2[] positionInBlock = [new(0, -2.5f), new(0.375f, 0), new(0.75f, 2.5f), new(1.125f, -1.25f), new(1.5f, 1.25f)];
    public float attackDistanceFront = 3.5f, attackDistanceMiddle = 6.5f, attackDistanceBack = 9.5f;
    public bool keepCenter = true;
}

/// <summary>
/// The places in stages for resources, where everybody stands around one enemy, and which are taken by so many fighters of a block.
/// </summary>
[Scripted]
public sealed partial class ResourceBattlePositionConfig
{
    public Vector2[] front = Row(-1.25f), middle = Row(-3.5f), back = Row(-5.75f), enemy = Row(1.25f);

    /// <summary>Forward of the middle of the field and to the right; the outer places lie a little behind.</summary>
    static Vector2[] Row(float ahead)
    {
        var behind = ahead + 0.25f * MathF.Sign(ahead);
        return [new(ahead, 0), new(ahead, -1.25f), new(ahead, 1.25f), new(behind, -2.5f), new(behind, 2.5f)];
    }
    public int[] slotSelect1 = [0], slotSelect2 = [1, 2], slotSelect3 = [0, 3, 4], slotSelect4 = [0, 2, 3, 4],
        slotSelect5 = [0, 1, 2, 3, 4];
}
