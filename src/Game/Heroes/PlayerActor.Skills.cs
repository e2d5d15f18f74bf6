namespace Velmora.Game;

// Six skill slots. Four of them grow with the hero; pages and tables count these in a sequence of their own.
partial class PlayerActor
{
    static readonly int[] startLevels = [1, 1, 0, 0, 1, 1], slotInSeq = [4, 2, 3, 5];

    BaseSkill?[]? skills, skillInSeq;

    /// <summary>By slot; empty where the role has no such skill.</summary>
    public BaseSkill?[]? Skills { get { InitializeSkill(); return skills; } }
    public BaseSkill? AutoSkill01 => Skills?[0];
    public BaseSkill? AutoSkill02 => Skills?[1];
    public BaseSkill? AutoSkill03 => Skills?[2];
    public BaseSkill? AutoSkill04 => Skills?[3];
    public BaseSkill? AdvanceSkill => Skills?[4];
    public BaseSkill? UltraSkill => Skills?[5];
    public BaseSkill?[] SkillInSeq => skillInSeq ??= [.. slotInSeq.Select(slot => Skills?[slot])];
    public BaseSkill? GetSkill(int seq) => SkillInSeq[seq];
    bool IsMagician => AdvanceSkill is { SkillAttributeData.damageType: Damage_Type.Attack_Type_Magic };
    /// <summary>Everybody strikes in one way only. The other attack counts in his power, but does nothing.</summary>
    public bool Uses(int attribute) => attribute switch { Attr_Attack => !IsMagician, Attr_MagicAttack => IsMagician, _ => true };

    public void InitializeSkill()
    {
        if (role is null || skills is not null) return;
        int[] ids = [role.autoSkill01, role.autoSkill02, role.autoSkill03, role.autoSkill04, role.skillID, role.ultraSkillID];
        skills = new BaseSkill?[ids.Length];
        for (var slot = 0; slot < ids.Length; slot++)
        {
            if (ids[slot] <= 0 || new BaseSkill(ids[slot], slot) is not { IsValid: true } skill) continue;
            skill.Level = startLevels[slot];
            skills[slot] = skill;
        }
    }

    public bool IsSkillUnLocked(int seq) => seq switch
    {
        1 => Quality is >= 4 and <= 24,
        2 => Quality is >= 7 and <= 24,
        _ => seq < AUTO_SKILL_COUNT,
    };
    public bool IsNeedResetSkill() => Skills?.Any(skill => skill?.Level > 1) ?? false;
    public void SetSkillLevel(int skillSeq, int addLevel) { if (SkillInSeq[skillSeq] is { } skill) skill.Level += addLevel; }

    Keyed<SkillUpTable.stSkillUpTableItem>? Steps(int seq) => DataTableMgr.Instance.GetSkillUpTable(RoleMark)?.data[seq];

    /// <summary>The highest level that the skill can have at the hero's level.</summary>
    public int GetMaxSkillLevel(int seq) =>
        Steps(seq)?.Where(step => step.Value.FellowLevel <= Level).Select(step => step.Key).DefaultIfEmpty().Max() ?? 0;
    /// <summary>At the highest level that there is. A slot without a skill counts as full.</summary>
    public bool IsMaxSkillLevel(int seq) =>
        SkillInSeq[seq] is not { } skill || skill.Level >= (Steps(seq)?.Keys.DefaultIfEmpty().Max() ?? 0);
    /// <summary>The skill cannot rise now.</summary>
    public bool IsSkillLevelCurMax(int seq) =>
        seq >= AUTO_SKILL_COUNT || SkillInSeq[seq] is not { } skill || Steps(seq)?[skill.Level + 1] is not { } next
            || Level < next.FellowLevel;

    public string CanNotSkillUpDes { get; private set; } = "";
    /// <summary>Says why not in <see cref="CanNotSkillUpDes"/>.</summary>
    public bool CanSkillUp(int seq, bool showTips)
    {
        if (IsSkillLevelCurMax(seq)) CanNotSkillUpDes = KeywordsMgr.T("MSG_FELLOWINFO_MAX_SKILL");
        else if (SkillInfo.Instance.IsMaterialEnoughForSkillUp(RoleMark, SkillInSeq[seq]!.Level, seq, showTips)) return true;
        else CanNotSkillUpDes = SkillInfo.Instance.MeterialNotEnoughDes;
        return false;
    }
}
