using static Velmora.Tables.Buff_Function_Type;

namespace Velmora.Game;

// What a buff casts in its turn, who may receive one, and how it is seen.
partial class BattleBuff
{
    bool IsLucky() => Data.rate >= 1 || Data.rate >= battle.RandomValue(true);

    /// <summary>When the carrier strikes.</summary>
    public void RandomAttackTriggerBuffFollowSkill(BaseSkill? skill) => TriggerAttack(skill, followSkillBuffs);
    public void RandomAttackTriggerBuffNotFollowSkill(BaseSkill? skill)
    {
        if (!TriggerAttack(skill, otherBuffs)) return;
        PlayEffect();
        UpdateBuffLogic();
    }
    bool TriggerAttack(BaseSkill? skill, int[] buffs)
    {
        if (skill is null || buffs.Length == 0 || HasBeenStop || Caster is not { IsDisposed: false } || !CheckBuffLimitations()
            || !IsLucky()) return false;
        foreach (var buff in buffs) Caster.CastBuff(Skill, buff, BadgeItem, 0);
        return true;
    }

    /// <summary>When the carrier is struck.</summary>
    public void RandomBeHitTriggerBuff(BaseSkill? skill)
    {
        if (skill is null || !HaveBuffFunction(BeHit_Random_Trigger) || !IsLucky()) return;
        TriggerBuff(BeHit_Random_Trigger, autoStop: false);
        PlayEffect();
        UpdateBuffLogic();
    }

    internal void TriggerBuff(Buff_Function_Type function, bool autoStop)
    {
        if (!HaveBuffFunction(function)) return;
        var caster = Caster is { IsDisposed: false } ? Caster : AttachFighter;
        foreach (var entry in Data.buffFunctions) if (entry.functionType == function) caster.CastBuff(Skill, entry.value, BadgeItem, 0);
        if (autoStop) Stop();
    }

    internal void OnStartSkill(BaseSkill skill)
    {
        if (!skill.IsManualSkill || Caster is not { IsDisposed: false } || !HaveBuffFunction(Damage_On_Advance_Skill_Start)) return;
        var damage = ByAttack(GetBuffFunctionValue(Damage_On_Advance_Skill_Start));
        AttachFighter.ProcessBuffHurt(damage);
        Record(damage);
    }

    // Who may receive a buff
    public static bool PreCheckBuffTarget(Fighter selfFighter, BaseSkill? skill, BuffData buffData, Fighter targetFighter) =>
        skill is not null && buffData.followSkill ? targetFighter == selfFighter.CurrentSkillTarget : buffData.buffTarget switch
        {
            Target_Team_Type.Team_Type_Self => targetFighter == selfFighter,
            Target_Team_Type.Team_Type_Self_Team => targetFighter.TeamSide == selfFighter.TeamSide,
            Target_Team_Type.Team_Type_Enemy => targetFighter.TeamSide != selfFighter.TeamSide,
            _ => true,
        };
    public static bool CheckBuffTarget(Fighter selfFighter, BaseSkill? skill, BuffData buffData, Fighter targetFighter) =>
        targetFighter is { IsDisposed: false, IsSpawned: true } && PreCheckBuffTarget(selfFighter, skill, buffData, targetFighter)
            && SkillSelectHelper.CheckFighter(targetFighter, buffData.filterRules);

    public static Fighter? SelectBuffTarget(Fighter selfFighter, BaseSkill? skill, BuffData buffData, List<Fighter> fighters)
    {
        if (buffData.buffTarget == Target_Team_Type.Team_Type_Self) return selfFighter;
        if (buffData.followSkill)
            return (selfFighter.CurrentHitTarget ?? selfFighter.CurrentSkillTarget) is { } target
                && SkillSelectHelper.CheckFighter(target, buffData.filterRules) ? target : null;
        return SkillSelectHelper.SelectFighterByRules(selfFighter, fighters, buffData.filterRules, buffData.selectRules,
            target => PreCheckBuffTarget(selfFighter, skill, buffData, target), null);
    }

    public static bool PreCheckSceneBuffTargetRules(BuffData buffData, int buffTeam, Fighter targetFighter) => buffData.buffTarget switch
    {
        Target_Team_Type.Team_Type_Self_Team => targetFighter.TeamSide == buffTeam,
        Target_Team_Type.Team_Type_Enemy => targetFighter.TeamSide != buffTeam,
        _ => true,
    } && SkillSelectHelper.CheckFighter(targetFighter, buffData.filterRules);

    // How it is seen
    void PlayEffect()
    {
        IsHide = false;
        if (EffectId <= 0 || battle.Listener is not { } listener) return;
        if (effect > 0) listener.RemoveEffect(effect);
        effect = listener.PlayBuffEffect(this);
    }
    internal void HideEffect() => Show(false);
    public void UnhideEffect() => Show(true);
    void Show(bool visible)
    {
        if (IsHide != visible) return;
        IsHide = !visible;
        if (effect > 0) battle.Listener?.ShowEffect(effect, visible);
    }
}
