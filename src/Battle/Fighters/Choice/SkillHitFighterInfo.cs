/*
 * Works out the result of one hit, which Fighter.ProcessBeHit later applies. The constructor only
 * records who hits whom and whether the hit hurts; CalculateDamage must run before the results
 * mean anything. It goes through immunity, dodge, the chances to lift and push, raw strength,
 * defence, crit, combo and buffs, each step changing the shared Damage, so their order is part of
 * the result. Last come the split into blows, the life gained and the push. An early return leaves
 * the later results at their defaults.
 */
using System.Numerics;

namespace Velmora.Game;

/// <summary>
/// One hit of one attack on one target: what it does is worked out here, once. Which numbers are drawn, and in which order, is a rule.
/// </summary>
public sealed class SkillHitFighterInfo
{
    /// <summary>
    /// However far dodge exceeds the hit rate, this chance to hit remains.
    /// </summary>
    const float leastChance = 0.05f;
    const int arena = SceneTypes.SCENE_TYPE_ARENA;

    /// <summary>Attack, defence and penetration of the kind of damage.</summary>
    readonly record struct Forces(float Attack, float Defence, float Penetration);

    public SkillHitFighterInfo(Fighter caster, Fighter target, SkillActionAttackInfo attackInfo, Bullet? bullet)
    {
        (Caster, Target, AttackInfo, HitBullet) = (caster, target, attackInfo, bullet);
        // A product of 0 or less counts as healing: it skips the dodge, the defence and the
        // minimum damage. Attribute is reached through AttackInfo, which therefore has to be set
        // first.
        IsDamage = Attribute.attackPercent * attackInfo.damagePercent > 0;
    }

    public Fighter Caster { get; }
    public Fighter Target { get; }
    public SkillActionAttackInfo AttackInfo { get; }
    /// <summary>None for a direct hit.</summary>
    public Bullet? HitBullet { get; }
    public BaseSkill Skill => AttackInfo.skill;
    public SkillAttributeData Attribute => Skill.SkillAttributeData;
    public LogicBattle Battle => Caster.Battle;
    public bool IsUltra => Skill.SkillTypeID == (int)SkillType.Ultra;
    /// <summary>It is meant to hurt, not to heal.</summary>
    public bool IsDamage { get; }

    /// <summary>Below 0 it heals.</summary>
    public float Damage { get; private set; }
    /// <summary>The life that the caster gains.</summary>
    public float Absorb { get; private set; }
    public bool IsCrit { get; private set; }
    public bool IsDodge { get; private set; }
    /// <summary>The hit has no effect at all.</summary>
    public bool IsImmunity { get; private set; }
    /// <summary>It may lift the target.</summary>
    public bool HitflyCheckFlag { get; private set; } = true;
    /// <summary>It may push the target.</summary>
    public bool HitBreakCheckFlag { get; private set; } = true;
    /// <summary>What the combo has added.</summary>
    public float ComboDamge { get; private set; }
    public bool IsCombo { get; private set; }
    public bool IsKillEnemyHit { get; private set; }
    public Vector3 HitStrength { get; private set; }
    /// <summary>Pins the number that is shown.</summary>
    public SkillActionFrameEvent? FixHurtWordEvent { get; internal set; }

    /// <summary>
    /// The draws come as dodge, lift, push, crit. Some hits skip one: an ultimate skill draws
    /// neither for dodge nor for push. A draw added, dropped or moved shifts the numbers of all
    /// that follow.
    /// </summary>
    float Draw() => Battle.RandomValue(true);
    bool IsMagic => Attribute.damageType == Damage_Type.Attack_Type_Magic;
    Forces Measure() => IsMagic ? new(Caster.MagicAttack, Target.MagicDefense, Caster.MagicPenetration)
        : new(Caster.Attack, Target.Defense, Caster.IgnoreDefense);

    internal void CalculateDamage()
    {
        if (Target.IsUnbeatable || Target.IsImmunity(Attribute.damageType)) { IsImmunity = true; return; }
        RandomDodge();
        if (IsDodge) return;
        // With a rate of 0.3 a draw of 0.7 or more passes.
        HitflyCheckFlag = Draw() >= 1 - Target.BeHitFlyRate;
        HitBreakCheckFlag = IsUltra || Draw() >= 1 - Target.BeHitBreakRate;

        var forces = Measure();
        // Healing takes the plain attack. For damage, penetration can cancel defence entirely
        // here: attack 100 against defence 30 with penetration 50 stays 100. Defence then counts a
        // second time, as a share, in DefenceDecreaseDamage.
        var strength = IsDamage ? MathF.Max(0, forces.Attack - MathF.Max(0, forces.Defence - forces.Penetration)) : forces.Attack;
        // With strength 70, percent 1.5, addition 20, growth 0.1 and level 3 this is 105 + 20 *
        // 1.2 = 129, and half of it if damagePercent is 0.5.
        Damage = (strength * Attribute.attackPercent + Attribute.additionDamage * (Attribute.additionDamageGrow * (Skill.Level - 1) + 1))
            * AttackInfo.damagePercent;
        if (IsDamage)
        {
            if (IsUltra) Damage *= Caster.FighterMgr.AssistValue * 0.05f + 1;
            DefenceDecreaseDamage(forces);
        }
        IsCrit = Draw() < Caster.Crit - Target.CritResistance;
        if (IsCrit) Damage *= 1.5f;
        ComboDamage();
        BuffDamage();
        // DefenceDecreaseDamage left at least 1, so whoever gets here lost it to the combo or buff
        // steps. The hit then counts as immune and gives neither push nor life.
        if (IsDamage && Damage <= 0.00001f)
        {
            (IsImmunity, IsCrit) = (true, false);
            return;
        }

        var blows = AttackInfo.multiHitCount;
        // From here on Damage is that of a single blow, and Absorb is worked out from it too.
        if (blows > 1) Damage /= blows;
        if (Caster.CurrentBattleField is { IsBloodMode: true }) Damage *= BattleConfig.Instance.blood_mode_damage_rate;
        Damage = LogicBattle.SafeAbsCeil(Damage);
        // All blows are judged together against the life of this moment: 3 blows of 30 kill a
        // target with 90 life.
        IsKillEnemyHit = !Target.IsUndead && (blows > 1 ? Target.Life <= Damage * blows : Damage >= Target.Life);
        CalculateAbsorb();
        HitStrength = GetHitStrength();
    }

    // Nobody evades an ultimate skill, or in the air.
    void RandomDodge()
    {
        if (IsUltra || !IsDamage || !Target.IsGround) return;
        // An attack with a hit rate of its own overrides that of the caster; about 0 means it has
        // none.
        var hit = BattleMath.FEqual(AttackInfo.hitrate, 0, 0.00001f) ? Caster.HitRate : AttackInfo.hitrate;
        var dodge = Target.DodgeRate;
        // A hit rate of 0.9 against dodge 0.2 leaves 0.7, so a draw of 0.75 is a dodge.
        IsDodge = Draw() > (hit < dodge + leastChance ? leastChance : hit - dodge);
    }

    void DefenceDecreaseDamage(Forces forces)
    {
        var config = BattleConfig.Instance;
        var (factor, constant) = IsMagic ? (config.magicDefenseFactor, config.magicDefenseConstant)
            : (config.defenseFactor, config.defenseConstant);
        // Penetration leaves a tenth.
        var defence = MathF.Max(forces.Defence * 0.1f, forces.Defence - forces.Penetration);
        var (ahead, steady) = Reach(factor, constant, Caster.FightLevel, Target.FightLevel);
        // Defence keeps off its share of this. An attacker who is ahead in levels makes that share smaller.
        var whole = defence + ahead + steady;
        // Defence 300 with 700 for the other two keeps off 30 percent. If those two sum to 0 or
        // less, the share reaches 1 or the next branch applies; either way Damage falls to 0 and
        // ends as the minimum of 1.
        if (whole > 0.001f) Damage *= 1 - BattleMath.Clamp01(defence / whole);
        else if (defence >= whole) Damage = 0;
        if (Battle.DungeonType == arena) StrongerSideHitsHarder();
        Damage = MathF.Max(1, Damage);
    }

    static (float Ahead, float Steady) Reach(float factor, float constant, int attacker, int target)
    {
        // Both counts go up in steps. For a target of level 55 they are 3 and 6, so an attacker of
        // level 53 with factor 10 and constant 100 gets -60 and 600.
        var twenties = MathF.Max(MathF.Floor((target + 10) * 0.05f), 1);
        var tens = MathF.Floor((target + 10) * 0.1f);
        return (factor * (attacker - target) * twenties, constant * tens);
    }

    /// <summary>So many levels behind, no blow does more than scratch, however strong it is.</summary>
    public static bool OnlyScratches(int attacker, int target)
    {
        var (ahead, steady) = Reach(BattleConfig.Instance.defenseFactor, BattleConfig.Instance.defenseConstant, attacker, target);
        return ahead + steady <= 0;
    }

    void StrongerSideHitsHarder()
    {
        // Also keeps the division by the other side's force away from zero. The weaker side, or
        // either of two equal ones, gets no change.
        if (Battle is not { LeftForce: >= 1, RightForce: >= 1 }) return;
        var config = BattleConfig.Instance;
        var (own, other) = Caster.TeamSide == 0 ? (Battle.LeftForce, Battle.RightForce) : (Battle.RightForce, Battle.LeftForce);
        if (own > other) Damage *= MathF.Max(own * config.fight_power_damage_add_factor / other, config.max_fight_power_damage_add);
    }

    void ComboDamage()
    {
        if (Damage <= 0 || !Target.WillBeComboByHit(AttackInfo.HitLevel)) return;
        IsCombo = true;
        var combos = Battle.ComboMgr;
        // One attack is one link, however many it hits.
        if (!AttackInfo.hasCombo || combos.CountOf(Caster) == 0)
        {
            AttackInfo.hasCombo = true;
            combos.Continue(Caster);
        }
        var raised = combos.GetComboDamage(Damage, Caster, Target);
        ComboDamge = raised - Damage;
        Damage = raised;
    }

    void BuffDamage()
    {
        if (Damage > 0)
        {
            Damage = Caster.BuffAttackDamage(Damage, Attribute.damageType, Target);
            Damage = Target.BuffHurtDamage(Damage, Attribute.damageType, Caster);
            if (HitBullet is not null) Damage = Target.BuffBulletHurt(Damage);
        }
        else if (Damage < 0) Damage = Target.BuffHealDamage(Damage);
    }

    void CalculateAbsorb()
    {
        var level = Caster.AbsorbLevel;
        // Damage 100 at level 50, with a divisor of 500, gives 10. The percentage buff scales
        // that; the flat buff is added afterwards, unscaled.
        if (Damage <= 0 || level < 1) return;
        var config = BattleConfig.Instance;
        Absorb = Damage * level / (config.absorbFactor * Caster.FightLevel + config.absorbConstant)
            * (1 + Caster.GetBuffPercentValue(Buff_Function_Type.Absort_Change_Percent))
            + Caster.GetBuffFunctionValue(Buff_Function_Type.Absort_Change_Value);
    }

    Vector3 GetHitStrength()
    {
        if (!HitBreakCheckFlag) return Vector3.Zero;
        // The push leads away from the bullet, or from the caster if the hit is direct.
        var from = HitBullet?.Position ?? Caster.Position;
        return BattleMath.Up * AttackInfo.targetMoveUp
            + BattleMath.Normalised(BattleMath.Flat(Target.Position - from)) * AttackInfo.targetMoveBack;
    }
}
