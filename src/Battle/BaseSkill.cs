namespace Velmora.Game;

/// <summary>One skill of a fighter, in its slot. A skill whose rows are missing is not valid.</summary>
[Scripted]
public partial class BaseSkill : IDisposable
{
    int level = 1;

    public BaseSkill(int id, int skillTypeId)
    {
        SkillTypeID = skillTypeId;
        SkillDataInfo = new(id);
        SkillAttributeData = new(id);
    }

    public int Id => SkillDataInfo.skillId;
    public string SkillName => SkillDataInfo.skillName;
    /// <summary>The slot, from 0 to 5.</summary>
    public int SkillTypeID { get; }
    public int Level
    {
        get => level;
        set
        {
            level = Math.Max(value, 0);
            IBattleGame.Instance.SkillChanged();
        }
    }
    public SkillData SkillDataInfo { get; }
    public SkillAttributeData SkillAttributeData { get; }
    public bool IsValid => SkillDataInfo.valid && SkillAttributeData.valid;
    public bool IsEnabled => IsValid && Level > 0;

    public void LvUp(int level) => this.level += level;
    public void Dispose() { }
}

/// <summary>What a skill is, from the table "role_skill".</summary>
[Scripted]
public partial class SkillData
{
    public readonly int skillId, roleActionId, maxTargetNumber, startBuffID;
    public readonly string skillName = "", skillDesc = "", skillSpeDes = "", skillIcon = "", destinationDesc = "";
    /// <summary>In metres.</summary>
    public readonly float skillDistance;
    public readonly Skill_Select_Type selectTargetType;
    public readonly Target_Team_Type targetTeamType;
    public readonly Skill_Target_Floor_Type targetFloorType;
    public readonly SkillFunctionType functionType;
    public readonly int[] selectRules = [], filterRules = [];
    public readonly bool valid;

    public SkillData(int id)
    {
        if (DataTableMgr.Instance.GetRoleSkillTable(id) is not { } row) return;
        (skillId, roleActionId, maxTargetNumber, startBuffID) = (id, row.RoleActionID, row.TargetNum, row.StartBuff);
        (skillName, skillDesc, skillSpeDes) = (row.SkillName ?? "", row.SkillDesc ?? "", row.SkillCharacteristcDesc ?? "");
        (skillIcon, destinationDesc) = (row.SkillIcon ?? "", row.DestinationDesc ?? "");
        skillDistance = row.SkillDistance * 0.01f;
        (selectTargetType, targetTeamType) = ((Skill_Select_Type)row.SelectTargetType, (Target_Team_Type)row.TargetTeamType);
        (targetFloorType, functionType) = ((Skill_Target_Floor_Type)row.TargetFloorType, (SkillFunctionType)row.FunctionType);
        (selectRules, filterRules) = (row.SelectTargetRule, row.FilterTargetRule);
        valid = true;
    }
}

/// <summary>The numbers of a skill, from the table "skill_base". What grows does so with every level above 1.</summary>
[Scripted]
public partial class SkillAttributeData
{
    public readonly int skillID;
    public readonly Damage_Type damageType;
    public readonly float targetNumPercent, targetNumPercentGrow, attackPercent, additionDamageGrow, comboDamagePercent,
        comboDamagePercentGrow;
    public readonly float buffTimeGrow, buffValueGrow, buffRateGrow;
    /// <summary>In seconds.</summary>
    public readonly float cd, globalCd, initCd;
    public readonly int additionDamage, manaCost, rageCost, manaGain, rageGain;
    /// <summary>The locks as JSON text.</summary>
    public readonly string skillLock = "";
    public readonly bool valid;

    public SkillAttributeData(int skillID)
    {
        if (DataTableMgr.Instance.GetSkillBaseTable(skillID) is not { Items: [var row, ..] }) return;
        this.skillID = skillID;
        damageType = (Damage_Type)row.AttackType;
        (targetNumPercent, targetNumPercentGrow) = (row.Ranges / 10000f, row.RangesAdd / 10000f);
        (attackPercent, additionDamage, additionDamageGrow) = (row.Hurt / 10000f, row.HurtExtra, row.HurtExtraAdd / 10000f);
        (comboDamagePercent, comboDamagePercentGrow) = (row.ComboEffect / 10000f, row.ComboEffectAdd / 10000f);
        (buffTimeGrow, buffValueGrow, buffRateGrow) = (row.BuffTime / 10000f, row.BuffEffect / 10000f, row.BuffRateAdd / 10000f);
        (cd, globalCd, initCd) = (row.CD, row.GlobalCD, row.InitCD);
        (manaCost, rageCost, manaGain, rageGain) = (row.CostMP, row.CostMP2, row.GainMP, row.GainMP2);
        skillLock = row.MutexLock ?? "";
        valid = true;
    }
}
