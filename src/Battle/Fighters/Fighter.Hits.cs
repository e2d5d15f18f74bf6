/*
 * Applies finished hits and buff damage to this fighter, and pays out the mana and rage that come
 * of it. ProcessBeHit takes the first blow of a hit and queues the others in delayedHits, which
 * ProcessDelayBeHit handles with the same numbers. Both, like ProcessBuffHurt, go through
 * ProcessDamage, where shields, life and the gain for being hurt are settled. Its result tells the
 * callers whether the fighter died, and on that the hit paths reward the killer through
 * OnKillEnemy. Rage for hurts and kills goes through AddRage to the captain of the side.
 */
using System.Numerics;

namespace Velmora.Game;

// What hits and buffs do to him, and what he gains by it.
partial class Fighter
{
    internal void ProcessBeHit(SkillHitFighterInfo hit)
    {
        if (hit.Target != this) return;
        var attack = hit.AttackInfo;
        if (hit.HitBreakCheckFlag)
        {
            // Without leave to lift, only the level part of the push remains.
            var strength = hit.HitflyCheckFlag ? hit.HitStrength : BattleMath.Flat(hit.HitStrength);
            // A dodged or immune hit keeps HitBreakCheckFlag but has neither damage nor strength,
            // so this test is what spares the target a reaction.
            if (hit.Damage > 0 || !BattleMath.FEqual(strength, Vector3.Zero, 0.00001f))
                DoBeHit(attack.HitLevel, strength, attack.stiffTime, attack.hoverTime);
            // Asked after DoBeHit, because the state it looks at may have been entered just there.
            if (strength.Y > 0 && IsGround && CurrentStateId == FighterStateType.BeHit)
                Listener?.Raise(EID_BATTLE_NEW_HIT_FLY, new[] { hit.Caster, this });
        }
        if (hit is { IsCombo: true, Damage: > 0 }) Battle.ComboMgr.AddDamage(hit.Caster, hit.Damage);
        Listener?.OnBeHit(hit);
        // False for somebody already dead, so one death is not rewarded twice.
        if (ProcessDamage(BattleMath.Round(hit.Damage), isBuffDamage: false) && hit.Caster is { IsDisposed: false, IsAlive: true })
            hit.Caster.OnKillEnemy(this);
        // The dead drink no more, though their bullets still fly.
        if (hit.Absorb > 0 && hit.Caster is { IsDisposed: false, IsAlive: true }) hit.Caster.Life += (int)LogicBattle.SafeCeil(hit.Absorb);
        if (attack.buffID > 0 && BuffData.Of(attack.buffID) is { } buff && BattleBuff.CheckBuffTarget(hit.Caster, hit.Skill, buff, this))
            BuffMgr.AddBuff(hit.Caster, hit.Skill, attack.buffID, null, 0);
        if (hit.Damage > 0 && IsAlive) BuffMgr.TriggerBeHitBuff();
        Statistics?.StateBeHitInfo(hit);
        // The first blow has just landed, so counting starts at 1: 3 blows at an interval of 0.2
        // leave two, due at 0.2 and 0.4. A count of 0 or 1 queues nothing.
        for (var i = 1; i < attack.multiHitCount; i++) delayedHits.Add(hit, i * attack.multiHitIntervalTime);
    }

    /// <summary>What he has fired is gone without a hit, and so are the blows that he would still feel.</summary>
    internal void DropBlows()
    {
        StateData.SkillStateData.BulletMgr.Clear();
        delayedHits.Clear();
    }

    /// <summary>A further blow of the same attack.</summary>
    void ProcessDelayBeHit(SkillHitFighterInfo hit)
    {
        // Later blows stun again but do not push. They also give no life to the caster, add no
        // buff and leave the combo's damage total alone.
        if (hit.HitBreakCheckFlag) DoBeHit(hit.AttackInfo.HitLevel, Vector3.Zero, hit.AttackInfo.stiffTime, hit.AttackInfo.hoverTime);
        Listener?.OnBeHit(hit);
        if (ProcessDamage(BattleMath.Round(hit.Damage), isBuffDamage: false) && hit.Caster is { IsDisposed: false })
            hit.Caster.OnKillEnemy(this);
        Statistics?.StateBeHitInfo(hit);
    }

    internal bool DoBeHit(int hitLevel, Vector3 hitStrength, float stiffTime, float hoverTime) =>
        StateData.ProcessTrigger(FighterStateTriggerType.BeHit,
        new FighterStateBeHitParam(hitLevel, hitStrength, MathF.Max(stiffTime, FighterStateBeHitParam.min_stiff_time),
            hoverTime), hitLevel);

    /// <param name="damage">Below 0 it heals.</param>
    /// <returns>Whether it has killed him.</returns>
    internal bool ProcessDamage(int damage, bool isBuffDamage)
    {
        if (!IsAlive || CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting }) return false;
        var config = BattleConfig.Instance;
        var before = Life;
        // Zero and healing skip shields and gains; -30 adds 30 life.
        if (damage < 1) Life = before - damage;
        else
        {
            // The team's shield comes first, and the fighter's own shields get only what it lets
            // through. Damage over time goes past both unless the config says otherwise.
            if (!isBuffDamage || config.enable_shield_dot)
                damage = BuffMgr.DamageOnShield(FighterMgr.DamageOnTeamShield(damage, TeamSide));
            Life = before - damage;
            // Life is already lowered here, so the old value is handed over. Whoever dies of the
            // blow gains nothing.
            if ((!isBuffDamage || config.enable_dot_recovery_mana_rage) && damage > 0 && IsAlive) GainByHurt(damage, before);
        }
        return !IsAlive;
    }

    void GainByHurt(int damage, int before)
    {
        var config = BattleConfig.Instance;
        var (mana, rage, most) = PositionType switch
        {
            Position_Type.Position_Front => (config.frontHurtManaRecovery, config.frontHurtRageRecovery, 999999),
            Position_Type.Position_Middle => (config.middleHurtManaRecovery, config.middleHurtRageRecovery, before),
            Position_Type.Position_Back => (config.backHurtManaRecovery, config.backHurtRageRecovery, before),
            _ => default,
        };
        // The default case leaves most at 0, so other positions gain nothing. The test of MaxLife
        // guards the divisions below.
        if (most == 0 || MaxLife < 1) return;
        // Damage 150 at a recovery of 200 and 1000 MaxLife gives 30. The product is taken as long,
        // since it could overflow an int.
        Mana += (int)((long)Math.Min(damage, before) * mana / MaxLife);
        var gain = (int)((long)Math.Min(damage, most) * rage / MaxLife);
        Listener?.OnAddRage(this, gain, AddRageType.Hurt);
        AddRage(gain);
    }

    /// <param name="damage">Below 0 it heals.</param>
    internal void ProcessBuffHurt(int damage)
    {
        // Being unbeatable stops healing by buffs here too, not only damage.
        if (!IsAlive || IsUnbeatable) return;
        if (damage < 0) damage = BattleMath.Round(damage * (1 + P(Buff_Function_Type.Heal_Change_Percent)));
        ProcessDamage(damage, isBuffDamage: true);
        Listener?.OnBuffHurt(this, damage);
    }

    internal void OnKillEnemy(Fighter? victim)
    {
        if (victim is null || victim.TeamSide == TeamSide) return;
        var gain = BattleConfig.Instance.killRageAward + BattleMath.Round(P(Buff_Function_Type.Kill_Rage_Add));
        Listener?.OnKillEnemy(this);
        Listener?.OnAddRage(this, gain, AddRageType.Kill_Award);
        AddRage(gain);
        Mana += BattleMath.Round(P(Buff_Function_Type.Kill_Mana_Add));
    }

    /// <summary>The captain keeps the rage of his side. Without one it is lost.</summary>
    internal void AddRage(int val)
    {
        // A captain keeps his own gain without being checked; for anybody else the captain must be
        // spawned and alive.
        var keeper = IsCaptain ? this
            : FighterMgr.Captain(TeamSide) is { IsSpawned: true, IsDisposed: false, IsAlive: true } captain ? captain : null;
        if (keeper is not null) keeper.Rage += val;
    }
    internal void InheritRage(Fighter? from)
    {
        if (from is not { IsSpawned: true, IsAlive: true } || from.TeamSide != TeamSide) return;
        Rage += from.Rage;
        // Emptied after the transfer, so the same rage does not exist twice.
        from.Rage = 0;
    }

    internal void OnDie()
    {
        Listener?.OnDie(this);
        CurrentBattleField?.OnFighterDie(this);
        FighterMgr.OnFighterDie(this);
    }
    public void ProcessSelfKill()
    {
        ClearBuffs();
        // Taken off before Life is set, so that at 0 life he no longer counts as undead.
        IsUndead = false;
        Life = 0;
    }
    internal void ClearBuffs() => BuffMgr.Clear();

    /// <param name="force">Also while somebody performs his ultimate skill.</param>
    public void Relive(float lifePercent, bool force)
    {
        if (FighterMgr.SoloFighter is not null && !force) return;
        // Rounded up, so a small share of the life still gives at least 1: half of 1001 is 501.
        StateData.Relive((int)MathF.Ceiling(MaxLife * lifePercent));
        Listener?.OnRelive(this);
        CurrentBattleField?.OnFighterRelive(this);
        FighterMgr.OnFighterRelive(this);
    }

    internal void StartUnbeatable(float time) => StateData.StartUnbeatable(time);
    /// <summary>
    /// The assignment runs from the right, so MaxLife already has the new value when Life is set.
    /// </summary>
    public void BreakThrouthLife(int val) => Life = MaxLife = val;
}
