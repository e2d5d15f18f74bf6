using static Velmora.Tables.Buff_Function_Type;

namespace Velmora.Game;

/// <summary>
/// One buff on one fighter. Once stopped it has no effect whatsoever, though its manager drops it only in the next step.
/// </summary>
public sealed partial class BattleBuff
{
    const float relivesAfter = 3;

    readonly LogicBattle battle;
    readonly int equipBuffLevel;
    readonly int[] followSkillBuffs = [], otherBuffs = [];
    float continueTime;
    int ticks, shield, teamShield, effect;
    readonly bool isShield, isTeamShield;

    /// <param name="caster">None for buffs of the scene.</param>
    public BattleBuff(BuffData buffData, Fighter attachFighter, Fighter? caster, BaseSkill? skill,
        IBattleBadge? badgeItem, int equipBuffLevel)
    {
        (Data, AttachFighter, Caster, Skill, BadgeItem, this.equipBuffLevel, battle) =
            (buffData, attachFighter, caster, skill, badgeItem, equipBuffLevel, attachFighter.Battle);
        MaxTime = CalculateMaxTime();
        if (Data.Has(Attack_Random_Trigger))
        {
            var triggered = Data.buffFunctions.Where(entry => entry.functionType == Attack_Random_Trigger)
                .Select(entry => BuffData.Of(entry.value)).OfType<BuffData>()
                .ToLookup(buff => buff.followSkill, buff => buff.buffID);
            (followSkillBuffs, otherBuffs) = ([.. triggered[true]], [.. triggered[false]]);
        }
        if (Data.buffFunctions.Length == 0) { HasBeenStop = true; return; }
        // Buffs that wait for a blow are seen when it comes.
        if (!IsTrigger) PlayEffect();
        shield = Shield(Shield_From_Attack, Shield_From_MagicAttack, Shield_From_MaxLife) + SeaMonsterShield();
        isShield = shield > 0;
        teamShield = Shield(Team_Shield_From_Attack, Team_Shield_From_MagicAttack, Team_Shield_From_MaxLife);
        isTeamShield = teamShield > 0;
        if (isTeamShield) attachFighter.FighterMgr.CountTeamShield(attachFighter.TeamSide, 1);
    }

    public BuffData Data { get; }
    public Fighter AttachFighter { get; }
    public Fighter? Caster { get; }
    public BaseSkill? Skill { get; }
    public IBattleBadge? BadgeItem { get; }
    public int BuffId => Data.buffID;
    public int EffectId => Data.effectID;
    public int BuffType => Data.buffType;
    public int SortValue => Data.sortValue;
    public Buff_Available_Period AvailablePeriod => Data.availablePeriod;
    public Target_Team_Type BuffTargetType => Data.buffTarget;

    // In seconds
    public float MaxTime { get; }
    public float LeftTime => HasBeenStop ? 0 : MaxTime - continueTime;
    public bool Expired => MaxTime < continueTime;
    public bool HasBeenStop { get; private set; }
    public bool IsHide { get; private set; }

    bool IsTrigger => HaveBuffFunction(Attack_Random_Trigger) || HaveBuffFunction(BeHit_Random_Trigger);

    float CalculateMaxTime()
    {
        float time = Data.maxContinueTime;
        if (Skill is not null)
            return Skill.Level > 0 ? time * ((Skill.Level - 1) * Skill.SkillAttributeData.buffTimeGrow + 1) / 1000 : time / 1000;
        return BadgeItem is not null ? (Data.maxContinueTime + BadgeItem.TimeAdd) * 0.001f : time / 1000;
    }

    int Shield(Buff_Function_Type byAttack, Buff_Function_Type byMagicAttack, Buff_Function_Type byLife) => Caster is null ? 0
        : Part(byAttack, Caster.Attack) + Part(byMagicAttack, Caster.MagicAttack) + Part(byLife, Caster.MaxLife);
    int Part(Buff_Function_Type function, float of) =>
        HaveBuffFunction(function) ? LogicBattle.SafeToInt(GetBuffFunctionValue(function) * 0.0001f * of, 0.1f) : 0;
    int SeaMonsterShield() => Caster is null || !HaveBuffFunction(Shield_From_MaxLife_MultiBy_Enemy_SeaMonster_Cnt) ? 0
        : Part(Shield_From_MaxLife_MultiBy_Enemy_SeaMonster_Cnt, Caster.MaxLife)
            * AttachFighter.FighterMgr.AllFighters.Count(other => other is { IsSpawned: true, IsDisposed: false, IsAlive: true,
                IsSeaMonster: true } && other.TeamSide != AttachFighter.TeamSide);

    // What it does
    public bool HaveBuffFunction(Buff_Function_Type function) => !HasBeenStop && Data.Has(function) && CheckBuffLimitations();

    /// <summary>Only the first function of a kind counts. It grows with what has cast the buff.</summary>
    public float GetBuffFunctionValue(Buff_Function_Type type)
    {
        if (HasBeenStop) return 0;
        foreach (var function in Data.buffFunctions)
            if (function.functionType == type) return CheckBuffLimitations() ? Grown(function) : 0;
        return 0;
    }
    float Grown(BuffFunction function)
    {
        float value = function.value;
        if (Skill is not null) return Skill.Level > 0
            ? value * (Skill.SkillAttributeData.buffValueGrow * function.addPercent * (Skill.Level - 1) + 1) : value;
        if (BadgeItem is { IsDisposed: false } badge)
        {
            value *= badge.ValueAdd * 0.0001f * function.addPercent + 1;
            return Caster is { IsDisposed: false, Actor.IsDisposed: false } ? value * badge.EffectRate : value;
        }
        return equipBuffLevel > 0 ? value * equipBuffLevel : value;
    }

    public bool CheckBuffLimitations()
    {
        foreach (var limit in Data.limitations) if (!CheckLimitation(limit)) return false;
        return true;
    }

    public bool CheckLimitation(BuffLimitation limit)
    {
        var target = AttachFighter.CurrentHitTarget ?? AttachFighter.CurrentSkillTarget;
        var solo = AttachFighter.FighterMgr.SoloFighter;
        return limit.limitType switch
        {
            Buff_Limitation.Buff_Limit_Attacher_SSkill => solo == AttachFighter,
            Buff_Limitation.Buff_Limit_Eneymy_SSkill => solo is not null && solo.TeamSide != AttachFighter.TeamSide,
            Buff_Limitation.Buff_Limit_Attacher_NoSSkill => solo != AttachFighter,
            Buff_Limitation.Buff_Limit_Eneymy_NoSSkill => solo is null || solo.TeamSide == AttachFighter.TeamSide,
            Buff_Limitation.Buff_Limit_Attacher_Life_More_Than_Percent => AttachFighter.Life >= Threshold(AttachFighter),
            Buff_Limitation.Buff_Limit_Attacher_Life_Less_Than_Percent => AttachFighter.Life <= Threshold(AttachFighter),
            Buff_Limitation.Buff_Limit_AttackTarget_Life_More_Than_Percent => target is not null && target.Life >= Threshold(target),
            Buff_Limitation.Buff_Limit_AttackTarget_Life_Less_Than_Percent => target is not null && target.Life <= Threshold(target),
            Buff_Limitation.Buff_Limit_AttackTarget_Zhengyin => target is not null && target.Actor.FellowCampID == limit.value,
            Buff_Limitation.Buff_Limit_AttackTarget_BuffType => target is not null && target.HaveBuffType(limit.value),
            Buff_Limitation.Buff_Limit_AttackTarget_Speical_NegativeBuff_1 => target is not null
                && (target.HaveBuffType(1) || target.HaveBuffType(2) || target.HaveBuffType(3) || target.HaveBuffType(4)),
            Buff_Limitation.Buff_Limit_AttackTarget_PositionType => target is not null && (int)target.PositionType == limit.value,
            Buff_Limitation.Buff_Limit_MyTeam_OnlyOne_PositionRole => StandsAlone(limit.value),
            _ => true,
        };

        int Threshold(Fighter of) => (int)Math.Round((long)of.MaxLife * limit.value / 10000.0, MidpointRounding.ToEven);
    }

    /// <summary>Whether the fighter with that id is the only one of his row on this side.</summary>
    bool StandsAlone(int id)
    {
        var side = AttachFighter.FighterMgr.Group(AttachFighter.TeamSide);
        return side.FindLast(fighter => fighter.Id == id) is { PositionType: not Position_Type.Position_None } named
            && side.Count(fighter => fighter.PositionType == named.PositionType) == 1;
    }

    internal void FixedUpdate(float deltaTime)
    {
        if (HasBeenStop) return;
        continueTime += deltaTime;
        if (continueTime > ticks)
        {
            ticks++;
            if (!IsTrigger) UpdateBuffLogic();
        }
        if (!AttachFighter.IsAlive && AttachFighter.DyingTime > relivesAfter && HaveBuffFunction(Relive_After_Dead))
            AttachFighter.Relive(AttachFighter.GetBuffPercentValue(Relive_After_Dead), force: false);
        if (MaxTime <= continueTime) Stop();
    }

    /// <summary>What it does with every second.</summary>
    internal void UpdateBuffLogic()
    {
        var carrier = AttachFighter;
        if (Whole(Life_Change_Per_Sec, out var value) && Caster is not null)
        {
            var damage = ByAttack(value);
            carrier.ProcessBuffHurt(damage);
            Record(damage);
        }
        if (Whole(Mana_Change_Per_Sec, out value)) carrier.Mana += (int)value;
        if (Whole(Rage_Change_Per_Sec, out value)) carrier.Rage += (int)value;
        if (Whole(Life_Change_Per_Sec_Cur_Life, out value)) ChangeLife(value * carrier.Life);
        if (Whole(Life_Change_Per_Sec_Max_Life, out value)) ChangeLife(value * carrier.MaxLife);
        if (Whole(Absorb_By_Attack, out value) && Caster is not null)
        {
            var damage = ByAttack(value) * (carrier.IsSeaMonster ? 2 : 1);
            carrier.ProcessBuffHurt(damage);
            Record(damage);
            Caster.ProcessBuffHurt(-LogicBattle.AbsCeilToInt(damage * Data.absorbMulti));
        }

        bool Whole(Buff_Function_Type function, out float value) => (int)(value = GetBuffFunctionValue(function)) != 0;

        // It never kills.
        void ChangeLife(float amount)
        {
            var damage = Math.Min(-LogicBattle.AbsCeilToInt(amount * 0.0001f), carrier.Life - 1);
            carrier.ProcessBuffHurt(damage);
            Record(damage);
        }
    }

    int ByAttack(float value) => LogicBattle.AbsCeilToInt(
        value * (Skill?.SkillAttributeData.damageType == Damage_Type.Attack_Type_Physic ? Caster!.Attack : Caster!.MagicAttack) / 10000);
    void Record(int damage) { if (Caster is not null) Caster.Statistics?.StatBuffDamage(Caster, damage); }

    internal void Stop()
    {
        if (HasBeenStop) return;
        if (effect > 0) battle.Listener?.RemoveEffect(effect);
        effect = 0;
        HasBeenStop = true;
        AttachFighter.StateData.SyncBuffTime();
        // A battle that is cleared away starts nothing new.
        if (!AttachFighter.FighterMgr.IsDisposed) CastStopBuffs();
        if (isTeamShield) AttachFighter.FighterMgr.CountTeamShield(AttachFighter.TeamSide, -1);
    }

    void CastStopBuffs()
    {
        foreach (var buff in Data.stopTriggerBuffs) Cast(buff);
        if (Data.stopTriggerRandomBuffs.Length == 0) return;
        float chance = battle.RandomValue(), sum = 0;
        foreach (var (buff, rate) in Data.stopTriggerRandomBuffs)
        {
            sum += rate * 0.0001f;
            if (sum < chance) continue;
            Cast(buff);
            return;
        }

        void Cast(int buff)
        {
            var caster = Caster ?? AttachFighter;
            if (Data.disableTriggerBuffAdd)
                caster.CastBuff(null, buff, null, 0);
            else caster.CastBuff(Skill, buff, BadgeItem, equipBuffLevel);
        }
    }

    // Shields
    /// <returns>What goes through.</returns>
    internal int DamageOnShield(int damage) => isShield ? Absorb(damage, ref shield) : damage;
    internal int DamageOnTeamShield(int damage) => isTeamShield ? Absorb(damage, ref teamShield) : damage;
    int Absorb(int damage, ref int shield)
    {
        if (damage < 1 || HasBeenStop) return damage;
        var absorbed = Math.Min(damage, shield);
        shield -= absorbed;
        if (shield < 1) Stop();
        return damage - absorbed;
    }
}
