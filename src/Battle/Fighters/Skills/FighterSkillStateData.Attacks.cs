using static Velmora.Tables.SkillActionFrameEventType;

namespace Velmora.Game;

// What the events of a timeline do: whom the skill strikes, and how.
partial class FighterSkillStateData
{
    const int fullRage = 3000;

    readonly List<Fighter> single = [];
    /// <summary>Once known, every direct attack of the skill strikes exactly these.</summary>
    List<Fighter>? predicted;

    void ProcessEvent(int place)
    {
        var what = timeline[place];
        switch (what.eventType)
        {
            case FE_Attack:
                var attack = AttackAt(place);
                attack.hasCombo = false;
                for (var i = 0; i < Math.Max(attack.repeatCount, 1); i++) delayedAttacks.Add(attack, i * attack.repeatIntervalFrame);
                break;
            case FE_Buff: foreach (var buff in what.paramerters) fighter.CastBuff(Skill, (int)buff.nValue, null, 0); break;
            case FE_Move: movement.Start(what.CreateMoveInfo(), TargetFighter); break;
            case FE_Unbeatable: fighter.StartUnbeatable(what.GetN(0) * 0.001f); break;
            case FE_HideFighters: HideFighters((int)what.GetN(0)); break;
            case FE_ShowFighters: ShowFighters(); break;
            case FE_LookAtTarget when TargetFighter is { } target:
                if (what.GetN("inverse") == 1) fighter.LookForward(BattleMath.Normalised(fighter.Position - target.Position), default);
                else fighter.LookAt(target.Position, default);
                break;
            case FE_Skill_End: IsNormalEnd = true; break;
            case FE_Predict_Targets: PredictTargets(); break;
            case FE_Fix_HurtWordPosition: fixHurtWord = what; break;
            case FE_Unfix_HurtWordPosition: fixHurtWord = null; break;
            default: battle.Listener?.OnSkillEvent(fighter, what, TargetFighter); break;
        }
    }

    /// <summary>Each fighter has attacks of his own: bullets of the same skill may still fly in another battle.</summary>
    SkillActionAttackInfo AttackAt(int place)
    {
        ref var own = ref attacks[Skill!.SkillTypeID];
        if (own is null || own.Length != timeline.Length) own = new SkillActionAttackInfo?[timeline.Length];
        return own[place] ??= timeline[place].CreateAttackInfo(Skill);
    }

    public SkillActionFrameEvent? GetNextAttackEvent() => NextAttack(_ => true) is >= 0 and var place ? timeline[place] : null;
    int NextAttack(Predicate<int> accept)
    {
        for (var place = next; place < timeline.Length; place++) if (timeline[place].eventType == FE_Attack && accept(place)) return place;
        return -1;
    }

    internal void PerformAttackInfo(SkillActionAttackInfo attackInfo)
    {
        if (Skill is null) return;
        if (attackInfo.reselectTarget) ReSelectTarget();
        if (attackInfo.bulletID >= 1) BulletMgr.Add(fighter, attackInfo);
        else
        {
            var targets = GetBeHitFightersByAttackInfo(attackInfo);
            // The list belongs to the range, and a hit may use it again.
            if (targets != predicted) targets = [.. targets];
            for (var i = 0; i < targets.Count; i++)
                delayedHits.Add(new(fighter, targets[i], attackInfo, null), i * attackInfo.targetInterval);
        }
        if (IsDisposed) return;
        if (!hasAttacked) fighter.BuffMgr.TriggerAttackBuffNotFollowSkill();
        hasAttacked = true;

        var numbers = attackInfo.skill.SkillAttributeData;
        fighter.Mana += (int)MathF.Floor(
            numbers.manaGain * attackInfo.damagePercent * (1 + fighter.GetBuffPercentValue(Buff_Function_Type.Get_Mana_Change)));
        if (fighter.MyCaptainMana >= fullRage) return;
        var rage = (int)MathF.Floor(numbers.rageGain * attackInfo.damagePercent);
        rageGained += rage;
        fighter.AddRage(rage);
    }

    public List<Fighter> GetBeHitFightersByAttackInfo(SkillActionAttackInfo attackInfo)
    {
        if (predicted is not null) return predicted;
        if (Skill!.SkillDataInfo is { maxTargetNumber: 1, selectTargetType: Skill_Select_Type.Skill_Select_Fighter })
        {
            single.Clear();
            if (TargetFighter is { IsTargetable: true } target) single.Add(target);
            return single;
        }
        HitRange.Set(fighter, TargetFighter, attackInfo, null);
        return HitRange.GetSkillHitFighters(fighter, Skill, fighter.FighterMgr.AllFighters, isBulletHit: false, null);
    }

    /// <summary>Settles whom the next direct attack would strike.</summary>
    public void PredictTargets()
    {
        predicted = null;
        if (NextAttack(place => AttackAt(place).bulletID < 1) is >= 0 and var direct)
            predicted = [.. GetBeHitFightersByAttackInfo(AttackAt(direct))];
    }

    public void ReSelectTarget() => TargetFighter = TrySelect();

    public Fighter? TrySelect()
    {
        if (Skill?.SkillDataInfo is not { selectTargetType: not Skill_Select_Type.Skill_Select_Position } info) return null;
        if (info.targetTeamType == Target_Team_Type.Team_Type_Self) return fighter;
        var all = fighter.FighterMgr.Fighters;
        if (fighter.HaveBuffFunction(Buff_Function_Type.Force_Target_Random)) return Anybody(CheckTargetSelectable);
        if (fighter.HaveBuffFunction(Buff_Function_Type.Force_Target_Self_Team))
            return Anybody(target => target.TeamSide == fighter.TeamSide && CheckTargetSelectable(target));
        if (fighter.HaveBuffFunction(Buff_Function_Type.Force_Target_Caster)
            && fighter.BuffMgr.GetForceTarget() is { } taunter) return taunter;
        return SkillSelectHelper.SelectFighterByRules(fighter, all, info.filterRules, info.selectRules,
            target => SkillSelectHelper.CheckTargetSelectable(Skill, fighter, target),
            (a, b) => SkillSelectHelper.CompareFighterByRule(fighter, a, b, 0));

        Fighter? Anybody(Func<Fighter, bool> accept) =>
            BattleOrder.MiddleSearch(all, battle.RandomValue(0, all.Count), accept) is >= 0 and var place ? all[place] : null;
    }

    /// <summary>Without regard to sides.</summary>
    public bool CheckTargetSelectable(Fighter target) => target is { IsSpawned: true, IsDisposed: false, IsAlive: true }
        && (Skill is { IsPassiveSkill: true } || target.IsFighting)
        && (target != fighter || Skill is not null && SkillSelectHelper.IsSkillCanTargetSelf(Skill));

    /// <summary>Also for bullets, long after the skill that has fired them.</summary>
    internal void ProcessHitFighter(SkillHitFighterInfo hit)
    {
        if (IsDisposed || hit.Target.IsDisposed) return;
        CurrentHitFighter = hit.Target;
        hit.CalculateDamage();
        hit.FixHurtWordEvent = fixHurtWord;
        hit.Target.ProcessBeHit(hit);
        if (!hasAttacked && hit is { IsImmunity: false, IsDodge: false }) fighter.BuffMgr.TriggerAttackBuffFollowSkill();
        CurrentHitFighter = null;
        Statistics?.StatHitInfo(hit);
    }

    /// <param name="hideOption">0 hides everybody else, 1 the own side, 2 the enemies, 3 whoever is not struck.</param>
    internal void HideFighters(int hideOption)
    {
        if (battle.IsLogicOnly) return;
        // Whoever is told of it may end the fight.
        foreach (var other in fighter.FighterMgr.AllFighters.ToArray())
            if (other == fighter) other.IsVisible = true;
            // It is his moment, and whoever has just fallen would lie before him.
            else if (other is not { IsSpawned: true, IsAlive: true }) other.IsVisible = false;
            else if (hideOption is >= 0 and <= 2)
                other.IsVisible = hideOption != 0 && other.TeamSide != fighter.TeamSide == (hideOption == 1);
            else if (hideOption == 3 && predicted is not null) other.IsVisible = predicted.Contains(other);
    }
    internal void ShowFighters()
    {
        if (battle.IsLogicOnly) return;
        foreach (var other in fighter.FighterMgr.AllFighters.ToArray()) if (other.IsSpawned) other.IsVisible = true;
    }
}
