namespace Velmora.Game;

// Which skills he may start, and the buffs that he casts.
partial class Fighter
{
    const int none = -1;

    /// <summary>The skill that the player has asked for; -1 for none.</summary>
    public int ArrangedSkillType { get; private set; } = none;

    public void ArrangeManualSkill(int skillType) { if (!Battle.IsPlayRecord) ArrangedSkillType = skillType; }
    internal void ResetArrangedSkill() => ArrangedSkillType = none;
    /// <summary>He goes on trying until it works.</summary>
    internal bool ProcessArrangedSkill()
    {
        if (ArrangedSkillType < 0 || !DoSkill(ArrangedSkillType)) return false;
        ResetArrangedSkill();
        return true;
    }

    public bool PreCheckCanDoSkill(BaseSkill? skill) =>
        skill is { IsEnabled: true } && Actor.IsSkillUnLocked(skill.SkillSeq) && IsFighting && IsAlive && FighterMgr.SoloFighter is null;

    public bool CanDoSkill(int skillType)
    {
        // Everybody asks in every step, so what refuses most comes first.
        if (skillType < 0 || skillType >= Skills.Length
            || Skills[skillType] is not { SkillAttributeData: var numbers } skill) return false;
        if (Mana < numbers.manaCost || Rage < numbers.rageCost || StateData.SkillStateData.GetCd(skillType) > 0) return false;
        if (!CanDoTriggerAction(FighterStateTriggerType.Attack, skillType + 1) || Actor.IsDisposed
            || !PreCheckCanDoSkill(skill)) return false;
        if (skillType == (int)SkillType.Auto2 && IsGhost && StateData.ReliveCount == 0) return false;
        if (StateData.IsVertigo || StateData.IsStark) return false;
        if (skillType > (int)SkillType.Attack2 && (StateData.IsSilence || StateData.IsConfused || StateData.IsCharmed)) return false;
        if (Battle.SkillLockMgr.IsLocked(TeamSide, skillType)) return false;
        return skill.IsPassiveSkill || FighterMgr.Group(1 - TeamSide).Count > 0;
    }

    internal bool DoSkill(int skillType) => CanDoSkill(skillType) && StartSkill(skillType);
    bool StartSkill(int skillType) => StateData.ProcessTrigger(FighterStateTriggerType.Attack, skillType + 1, skillType + 1);

    /// <summary>Whatever stands in his way is removed first. For scripts.</summary>
    public bool ForceDoSkill(int skillType)
    {
        if (Skills.ElementAtOrDefault(skillType) is not { } skill || !PreCheckCanDoSkill(skill)) return false;
        BuffMgr.RemoveNegativeBuff();
        Battle.SkillLockMgr.ForceUnlock(TeamSide, skillType);
        StateData.SkillStateData.ClearCd(skillType);
        Mana = Math.Max(Mana, skill.SkillAttributeData.manaCost);
        Rage = Math.Max(Rage, skill.SkillAttributeData.rageCost);
        ForceGround();
        ForceIdle();
        return StartSkill(skillType);
    }

    internal void CastBuff(BaseSkill? skill, int buffID, IBattleBadge? badgeItem, int equipBuffLevel)
    {
        if (BuffData.Of(buffID) is not { } buff) return;
        var candidates = buff.Has(Buff_Function_Type.Forbidden_Relive) ? FighterMgr.RealAliveFighters : FighterMgr.Fighters;
        if (buff.selectRules.Length > 0 || buff.followSkill)
            BattleBuff.SelectBuffTarget(this, skill, buff, candidates)?.BuffMgr.AddBuff(this, skill, buffID, badgeItem, equipBuffLevel);
        // Buffs may fell or raise somebody, which changes the list.
        else for (var i = 0; i < candidates.Count; i++)
            if (candidates[i] is var fighter && BattleBuff.CheckBuffTarget(this, skill, buff, fighter))
                fighter.BuffMgr.AddBuff(this, skill, buffID, badgeItem, equipBuffLevel);
        Listener?.OnCastBuff(this, skill, buff, badgeItem);
    }
}
