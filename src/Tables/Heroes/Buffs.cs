namespace Velmora.Tables;

/// <summary>Whether a buff ends with its holder's death.</summary>
public enum Buff_Available_Period { Buff_Avilable_Alive, Buff_Avilable_Always }

/// <summary>Types of buffs that have a name: 1 to 100 are bad for the holder, 101 to 200 good.</summary>
public enum BattleBuffType { None, Burned, Poisoned, Stark, Vertigo, Silence = 11 }

public enum Position_Type { Position_None, Position_Front, Position_Middle, Position_Back }

/// <summary>When a buff works. Shares of life are in 1/10000.</summary>
public enum Buff_Limitation
{
    Buff_Limit_None, Buff_Limit_Attacher_SSkill, Buff_Limit_Eneymy_SSkill, Buff_Limit_Attacher_NoSSkill, Buff_Limit_Eneymy_NoSSkill,
    Buff_Limit_Attacher_Life_More_Than_Percent, Buff_Limit_Attacher_Life_Less_Than_Percent, Buff_Limit_AttackTarget_Life_More_Than_Percent,
    Buff_Limit_AttackTarget_Life_Less_Than_Percent, Buff_Limit_AttackTarget_Zhengyin, Buff_Limit_AttackTarget_BuffType,
    Buff_Limit_AttackTarget_Speical_NegativeBuff_1, Buff_Limit_AttackTarget_PositionType, Buff_Limit_MyTeam_OnlyOne_PositionRole,
}

/// <summary>What a buff changes.</summary>
public enum Buff_Function_Type
{
    Phyx_Damage_Change_Percent, Magic_Damage_Change_Percent, Comobo_Damage_Change_Percent, Be_Hurt_Phyx_Change_Percent,
    Be_Hurt_Magic_Change_Percent,
    Be_Hurt_Combo_Change_Percent, Power_Change_Percent, Magic_Change_Percent, Agility_Change_Percent, Phyx_Damage_Change_Value,
    Magic_Damage_Change_Value, Comobo_Damage_Change_Value, Be_Hurt_Phyx_Change_Value, Be_Hurt_Magic_Change_Value,
    Be_Hurt_Combo_Change_Value,
    Power_Change_Value, Magic_Change_Value, Agility_Change_Value, Hit_Fly_Ratio_Change, Break_Ratio_Change,
    Attack_CD_Change, Life_Change_Per_Sec,
    Mana_Change_Per_Sec, UnAction, SkillDisable, Force_Target_Random, Force_Target_Self_Team, Remove_Buff, Relive_After_Dead,
    Absort_Level_Change_Value, Dodge_Rate_Change_Value, CastBuff_After_Dead, Crit_Change_Value, Consume_Mana_Change, Get_Mana_Change,
    Explode_After_Dead, Rage_Change_Per_Sec, Shield_From_Attack, Shield_From_MagicAttack, Shield_From_MaxLife, Attack_Change_Value,
    Attack_Change_Percent, Magic_Attack_Change_Value, Magic_Attack_Change_Percent, Denfense_Change_Value, Denfense_Change_Percent,
    Magic_Denfense_Change_Value, Magic_Denfense_Change_Percent, Crit_Change_Percent, Crit_Resist_Change_Percent, Attack_Random_Trigger,
    Absort_Change_Value, Absort_Change_Percent, Bullet_BeHurt_Change_Value, Bullet_BeHurt_Change_Percent, ImmueBuff, Heal_Change_Percent,
    BeHit_Random_Trigger, Life_Change_Per_Sec_Cur_Life, Force_Target_Caster, Team_Shield_From_Attack, Team_Shield_From_MagicAttack,
    Team_Shield_From_MaxLife, Kill_Mana_Add, Kill_Rage_Add, Accurate_Add_Percent, Accurate_Add_Value, Crit_Resist_Change_Value,
    Be_Hurt_Change_Percent_Pirate, Be_Hurt_Change_Percent_Navy, Be_Hurt_Change_Percent_SeaMonster, Be_Hurt_Change_Percent_Other,
    Be_Hurt_Change_Value_Pirate, Be_Hurt_Change_Value_Navy, Be_Hurt_Change_Value_SeaMonster, Be_Hurt_Change_Value_Other,
    Damage_Change_Percent_Pirate,
    Damage_Change_Percent_Navy, Damage_Change_Percent_SeaMonster, Damage_Change_Percent_Other, Damage_Change_Value_Pirate,
    Damage_Change_Value_Navy,
    Damage_Change_Value_SeaMonster, Damage_Change_Value_Other, Life_Change_Per_Sec_Max_Life, Be_Hurt_Change_Percent_Captain,
    Be_Hurt_Change_Percent_NoneCaptain, Be_Hurt_Change_Percent_A, Be_Hurt_Change_Percent_S, Be_Hurt_Change_Percent_SPLUS,
    Be_Hurt_Change_Percent_SS,
    Be_Hurt_Change_Value_Captain, Be_Hurt_Change_Value_NoneCaptain, Be_Hurt_Change_Value_A, Be_Hurt_Change_Value_S,
    Be_Hurt_Change_Value_SPLUS,
    Be_Hurt_Change_Value_SS, Damage_Change_Percent_Captain, Damage_Change_Percent_NoneCaptain, Damage_Change_Percent_A,
    Damage_Change_Percent_S,
    Damage_Change_Percent_SPLUS, Damage_Change_Percent_SS, Damage_Change_Value_Captain, Damage_Change_Value_NoneCaptain,
    Damage_Change_Value_A,
    Damage_Change_Value_S, Damage_Change_Value_SPLUS, Damage_Change_Value_SS, Be_Hurt_Change_Percent_Male, Be_Hurt_Change_Percent_Female,
    Be_Hurt_Change_Value_Male, Be_Hurt_Change_Value_Female, Damage_Change_Percent_Male, Damage_Change_Percent_Female,
    Damage_Change_Value_Male,
    Damage_Change_Value_Female, Absorb_By_Attack, Shield_From_MaxLife_MultiBy_Enemy_SeaMonster_Cnt, Forbidden_Relive,
    Damage_On_Advance_Skill_Start,
}

/// <summary>What a buff is.</summary>
[Table("role_buff")]
public sealed partial class RoleBuffTable : TableBase
{
    /// <summary>A <see cref="Buff_Available_Period"/>.</summary>
    public int AvilablePeriod;
    /// <summary>A <see cref="Target_Team_Type"/>.</summary>
    public int BuffTarget;
    /// <summary>In milliseconds.</summary>
    public int BuffTime;
    public int BuffTimeDe;
    public string? Description;
    public int EffectID;
    /// <summary>The text of a JSON object: <see cref="Buff_Limitation"/> and value. All must hold.</summary>
    public string? Limitation;
    public string? Name;
    /// <summary>The chance to land in 1/10000; 0 is certain.</summary>
    [Column(Optional = true)] public int Rate;
    /// <summary>Lands only on the skill's target.</summary>
    [Column(Optional = true)] public bool FollowSkill;
    [Column(Optional = true, Lenient = true)] public int[] SelectTargetRule, FilterTargetRule;
    [Column("BuffFunctionType", Optional = true)] public int BuffType;
    /// <summary>Of the effects in one band of a thousand only the lowest is seen.</summary>
    [Column(Optional = true)] public int SortValue;
}

/// <summary>What a buff does.</summary>
[Table("role_buff_function", Lookup = "GetRoleBuffFunTable")]
public sealed partial class RoleBuffFunctionTable : TableBase
{
    [Column(Whole = true)] public stRBFunParam[] data;

    public sealed partial class stRBFunParam : TableRecord
    {
        /// <summary>A <see cref="Buff_Function_Type"/>.</summary>
        public int BuffFuctionType;
        public string? Description;
        public int Value;
        /// <summary>The share of growth by level that applies to the value, in 1/10000.</summary>
        [Column(Optional = true)] public int AddPercent;
    }
}

/// <summary>Further settings of a buff as the text of a JSON object.</summary>
[Table("role_buff_extra")]
public sealed partial class RoleBuffExtraTable : TableBase
{
    public string? Extra;
}

/// <summary>Heroes that fight as ghosts, with the buff that makes them so.</summary>
[Table("ghost_role", Lookup = "")]
public sealed partial class GhostRoleTable : TableBase
{
    [Column("ReliveBuff")] public int ReliveBuffId;
}

partial class DataTableMgr
{
    /// <summary>0 for heroes that are no ghosts.</summary>
    public int GetActorGhostReliveBuffId(int fellowId) => Row<GhostRoleTable>(TableName.ghost_role, fellowId)?.ReliveBuffId ?? 0;
}
