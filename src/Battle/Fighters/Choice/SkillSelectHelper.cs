/*
 * Answers two questions about fighters: may this one be reached, and which of two is preferred.
 * CheckTargetSelectable settles the first for a skill from its team, floor and function types. The
 * rule numbers serve both purposes: CheckFighter reads one as a filter, CompareFighterByRule as a
 * ranking, and rules without a ranking of their own rank those who pass the filter above those who
 * don't. SelectFighterByRules joins the two in one pass over a list. Nothing is stored between
 * calls.
 */
using static Velmora.Tables.Target_Select_Rule;

namespace Velmora.Game;

/// <summary>Whom skills and buffs may reach, and whom they prefer. A rule says both: it lets some pass, and it puts them first.</summary>
public static class SkillSelectHelper
{
    /// <summary>Above it a rule is the id of a fighter.</summary>
    const int lastRule = 9000;
    /// <summary>Squared distances that differ by less count as the same.</summary>
    const float near = 0.2f;

    public delegate bool CheckFighterCallback(Fighter fighter);
    public delegate int CompareFighterCallback(Fighter fighter1, Fighter fighter2);

    /// <summary>
    /// The pattern comes first, so a missing target fails before anything else reads it. Only
    /// passive skills reach somebody who is not fighting. The caster needs a function type that
    /// allows himself as well as a fitting team type, so even Team_Type_All does not let an attack
    /// choose him.
    /// </summary>
    public static bool CheckTargetSelectable(BaseSkill skill, Fighter caster, Fighter target) =>
        target is { IsSpawned: true, IsDisposed: false, IsAlive: true } && (skill.IsPassiveSkill || target.IsFighting)
        && (target != caster || IsSkillCanTargetSelf(skill)) && CheckTargetTeam(skill, caster, target) && CheckTargetGround(skill, target);

    public static bool CheckTargetTeam(BaseSkill skill, Fighter caster, Fighter target) => skill.SkillDataInfo.targetTeamType switch
    {
        Target_Team_Type.Team_Type_All => true,
        Target_Team_Type.Team_Type_Self => target == caster,
        Target_Team_Type.Team_Type_Self_Team => target.TeamSide == caster.TeamSide,
        Target_Team_Type.Team_Type_Enemy => target.TeamSide != caster.TeamSide,
        _ => false,
    };
    public static bool CheckTargetGround(BaseSkill skill, Fighter target) => skill.SkillDataInfo.targetFloorType switch
    {
        Skill_Target_Floor_Type.Skill_Target_Floor_Sky => true,
        Skill_Target_Floor_Type.Skill_Target_Floor => target.IsGround,
        Skill_Target_Floor_Type.Skill_Target_Sky => !target.IsGround,
        _ => false,
    };
    public static bool IsSkillCanTargetSelf(BaseSkill skill) =>
        skill.SkillDataInfo.functionType is SkillFunctionType.FT_Cure or SkillFunctionType.FT_Strength or SkillFunctionType.FT_Weaken
            or SkillFunctionType.FT_Assist;

    /// <summary>
    /// A rule with no case of its own, such as one that only ranks, passes everybody up to 9000.
    /// Above that it is compared with the id: 9001 passes only the fighter whose Id is 9001.
    /// </summary>
    public static bool CheckFighter(Fighter? fighter, int selectRule) =>
        fighter is { IsDisposed: false } && (Target_Select_Rule)selectRule switch
    {
        Target_Select_Rule_Sky => !fighter.IsGround,
        Target_Select_Rule_F_First => fighter.IsFront,
        Target_Select_Rule_M_First => fighter.IsMiddle,
        Target_Select_Rule_B_First => fighter.IsBack,
        Target_Select_Rule_Elite => fighter.IsElite,
        Target_Select_Rule_Boss => fighter.IsBoss,
        Target_Select_Rule_NotBoss => !fighter.IsBoss,
        Target_Select_Rule_Hero => fighter.IsHero,
        Target_Select_Rule_NotHero => !fighter.IsHero,
        Target_Select_Rule_Navy => fighter.IsNavy,
        Target_Select_Rule_Pirate => fighter.IsPirate,
        Target_Select_Rule_SeaMonster => fighter.IsSeaMonster,
        Target_Select_Rule_Legendary => fighter.IsLegendary,
        Target_Select_Rule_Attacker => fighter.IsAttacker,
        Target_Select_Rule_Denfensor => fighter.IsDenfensor,
        Target_Select_Rule_Healer => fighter.IsHealer,
        Target_Select_Rule_Assistor => fighter.IsAssistor,
        Target_Select_Rule_Captain => fighter.IsCaptain,
        Target_Female => !fighter.IsMale,
        Target_Male => fighter.IsMale,
        _ => selectRule <= lastRule || fighter.Id == selectRule,
    };
    /// <summary>
    /// All rules have to pass, so an empty array lets through everybody who is not disposed.
    /// </summary>
    public static bool CheckFighter(Fighter? fighter, int[] selectRules)
    {
        if (fighter is not { IsDisposed: false }) return false;
        foreach (var rule in selectRules) if (!CheckFighter(fighter, rule)) return false;
        return true;
    }

    /// <returns>Above 0 for the first fighter, below 0 for the second.</returns>
    public static int CompareFighterByRule(Fighter? selfFighter, Fighter fighter1, Fighter fighter2, int selectRule) =>
        (Target_Select_Rule)selectRule switch
    {
        Target_Select_Rule_Nearest => Distances(selfFighter, fighter1, fighter2, 1),
        Target_Select_Rule_Farest => Distances(selfFighter, fighter1, fighter2, -1),
        Target_Select_Rule_Hp_More => fighter1.Life.CompareTo(fighter2.Life),
        Target_Select_Rule_Hp_Less => fighter2.Life.CompareTo(fighter1.Life),
        Target_Select_Rule_Mana_More => fighter1.Mana.CompareTo(fighter2.Mana),
        Target_Select_Rule_Mana_Less => fighter2.Mana.CompareTo(fighter1.Mana),
        Target_Select_Rule_Rage_More => fighter1.Rage.CompareTo(fighter2.Rage),
        Target_Select_Rule_Rage_Less => fighter2.Rage.CompareTo(fighter1.Rage),
        Target_Select_Rule_Hp_Lost => fighter1.LostLifePercent.CompareTo(fighter2.LostLifePercent),
        _ => (CheckFighter(fighter1, selectRule) ? 1 : 0) - (CheckFighter(fighter2, selectRule) ? 1 : 0),
    };

    // Of two that are as near and stand in the same place of the line-up the second is preferred, whichever that is.
    static int Distances(Fighter? self, Fighter fighter1, Fighter fighter2, int sign)
    {
        // Without a point to measure from the rule decides nothing, and the next one gets its
        // turn.
        if (self is null) return 0;
        float d1 = BattleMath.SqrLength(fighter1.Position - self.Position), d2 = BattleMath.SqrLength(fighter2.Position - self.Position);
        // For the nearest, squared distances of 4.0 and 4.1 count as the same, and the lower
        // PositionValue wins; for the farthest, the higher one. When those are equal too,
        // SelectFighterByRules ends up with the later fighter in the list, since it passes its
        // best so far as the first.
        if (MathF.Abs(d1 - d2) < near) return (fighter2.PositionValue - fighter1.PositionValue) * sign > 0 ? 1 : -1;
        // Squared distances 4 and 9 compare as -1, which a sign of 1 turns into 1: the first is
        // nearer and preferred.
        return d1.CompareTo(d2) * -sign;
    }

    public static int CompareFighterByRules(Fighter? selfFighter, Fighter fighter1, Fighter fighter2, int[] selectRules,
        CompareFighterCallback? postComparer)
    {
        // The first rule that tells the two apart decides, so the order of the array is the order
        // of importance. The post comparer is asked only when all rules are even, and without one
        // the result is 0.
        foreach (var rule in selectRules)
            if (CompareFighterByRule(selfFighter, fighter1, fighter2, rule) is not 0 and var result) return result;
        return postComparer?.Invoke(fighter1, fighter2) ?? 0;
    }

    public static Fighter? SelectFighterByRules(Fighter? selfFighter, List<Fighter> fighters, int[] filterRules, int[] selectRules,
        CheckFighterCallback? preFilter, CompareFighterCallback? postComparer)
    {
        Fighter? best = null;
        foreach (var fighter in fighters)
        {
            // A missing preFilter lets everybody through, as null is not equal to false.
            if (fighter.IsDisposed || preFilter?.Invoke(fighter) == false || !CheckFighter(fighter, filterRules)) continue;
            // Only a result below 0 replaces the best, so on a full tie the earlier fighter stays.
            // If nobody passes, the result is null.
            if (best is null || CompareFighterByRules(selfFighter, best, fighter, selectRules, postComparer) < 0) best = fighter;
        }
        return best;
    }
}
