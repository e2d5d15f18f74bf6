namespace Velmora.Tables;

/// <summary>How a fighter starts and moves.</summary>
[Table("role_battle_attribute", Lookup = "GetRoleBattleAttTable")]
public sealed partial class RoleBattleAttributeTable : TableBase
{
    public int AnimationID, AttackCD, BallID, CD, CurrentLife, CurrentMana, CurrentRage, DownSpeed, Far, JumpDistance, JumpSpeed, JumpTime,
        MoveDistance, MoveTime,
        RecoveryMana, RecoveryRage, WarningDistance;
}

/// <summary>
/// Weights of the combat power, in 1/10000: row 1 by attribute, row 2 by 101 + skill position, row 3 by camp of an enchantment.
/// </summary>
[Table("fight_power_formula")]
public sealed partial class FightPowerFormulaTable : TableBase
{
    [Column(Whole = true, EachUnder = "Coefficient")] public Keyed<int> data;
}

/// <summary>The constants of the battle: one row, which the bundle gives without an id. Shares are in 1/10000.</summary>
[Table("battle_config", Lookup = "")]
public sealed partial class BattleConfigTable : TableBase
{
    public int AbsorbConstant, AbsorbFactor, Agility2Defence, BackHurtManaRecovery, BackHurtRageRecovery, ComboBaseParam,
        ComboCD, ComboEncourageFactor,
        ComboEncourageParam, ComboModifyFactor, ComboModifyParam, DefenseConstant, DefenseFactor, DefenseLevelPunishFactor,
        DefensePunishLevelThreshold,
        ExAgility2Attack, FrontHurtManaRecovery, FrontHurtRageRecovery, GravityAcceleration, Intelligence2MagicAttack,
        Intelligence2MagicDefence, JumpSpeed,
        JumpWarningDistance, KillRageAward, MagicDefenseConstant, MagicDefenseFactor, MagicDefenseLevelPunishFactor,
        MagicDefensePunishLevelThreshold,
        MainAttr2PhysicAttack, MiddleHurtManaRecovery, MiddleHurtRageRecovery, Power2Defence, Power2Life, RunSpeed,
        StartManaPercent, StartRagePercent,
        TeamMaxRage, WalkSpeed;
    [Column(Optional = true)] public int DodgeCountervail;
    [Column(Optional = true)] public bool UltraSkillIgnoreDodge, NoDodgeOnSky;
    public int Agility2PhysicAttack, Physique2PhysicDefence, Perception2MagicDefence;
    /// <summary>In 1/1000 s.</summary>
    [Column(Or = 3500)] public int ReliveUnbeatableTime;
    [Column(Or = 40)] public int SeaBattleSpeedUpLevel;
    [Column(Or = 5)] public int BattleSpeedUpVipLevel;
    [Column(Or = 30)] public int BattleSpeedUpLevel;
    [Column(Or = 66066)] public int BattleSpeedUpGameModes;
    /// <summary>Up to four scene types, one in each byte.</summary>
    [Column(Optional = true)] public int BattleBloodModes;
    [Column(Or = 20000)] public int BloodModeDamageRate;
    [Column("BattleSpeedUpNeedPassDungeon", Or = 29)] public int BattleSpeedUpNeedPassTurn;
    [Column(Or = 15000)] public int MaxFightPowerDamageAdd;
    [Column(Or = 10000)] public int FightPowerDamageAddFactor;
    [Column("BattleSpeedUpGameMode", NumberedFrom = 0)] public int[] BattleSpeedUpGameModeList;
    /// <summary>1 is on.</summary>
    [Column(Or = 1)] public int EnableShieldDot, EnableDotRecoveryManaRage;

    public override IEnumerable<(int Id, JsonValue Row)> RowsOf(JsonValue table) => [(1, Bundle.Record(table))];
    public override Shape TableShape => Shape;
}

partial class DataTableMgr
{
    public BattleConfigTable? GetBattleConfigTable() => Row<BattleConfigTable>(TableName.battle_config, 1);
}
