using System.Numerics;
using static Velmora.Game.BattleMath;

namespace Velmora.Game;

public enum SkillRangeType { RangeType_Caster, RangeType_Target, RangeType_Bullet, RangeType_Position }

/// <summary>
/// The box that an attack covers. A fighter has one for all his skills and
/// bullets: place it before each use, and copy its list to keep it.
/// </summary>
public sealed class SkillHitRange
{
    readonly List<Fighter> hit = [];
    bool valid;

    public Vector3 Center { get; private set; }
    public Vector3 Forward { get; private set; }
    /// <summary>Width, height and length.</summary>
    public Vector3 Size { get; private set; }

    /// <summary>Without whom it stands on, it reaches nobody.</summary>
    internal void Set(Fighter caster, Fighter? target, SkillActionAttackInfo attackInfo, Bullet? bullet)
    {
        LogicTransform? anchor = attackInfo.rangeType switch
        {
            SkillRangeType.RangeType_Caster or SkillRangeType.RangeType_Position => caster,
            SkillRangeType.RangeType_Target => target,
            SkillRangeType.RangeType_Bullet => bullet,
            _ => null,
        };
        valid = anchor is not null;
        if (anchor is null) return;

        var offset = new Vector3(0, attackInfo.rangeOffsetY, attackInfo.rangeOffsetX);
        if (attackInfo.rangeType == SkillRangeType.RangeType_Position) offset += Ahead * attackInfo.skill.SkillDataInfo.skillDistance;
        (Center, Forward, Size) =
            (anchor.TransformPoint(offset), anchor.Forward, new(attackInfo.rangeZ, attackInfo.rangeY, attackInfo.rangeX));
        if (attackInfo.normalizeRangeDir && caster.CurrentBattleField is { } field)
            Forward = Dot(Forward, field.Forward) < 0 ? -field.Forward : field.Forward;
    }

    public bool CheckHitFighter(Fighter fighter) => valid && fighter.CheckHitBoxUnscrict(Center, Forward, Size);

    /// <summary>As many as the skill reaches, the nearest to the middle.</summary>
    public List<Fighter> GetSkillHitFighters(Fighter caster, BaseSkill skill, List<Fighter> checkList, bool isBulletHit,
        List<Fighter>? exceptList)
    {
        hit.Clear();
        var most = skill.SkillDataInfo.maxTargetNumber - (exceptList?.Count ?? 0);
        if (most <= 0) return hit;
        foreach (var fighter in checkList)
            if (SkillSelectHelper.CheckTargetSelectable(skill, caster, fighter) && CheckHitFighter(fighter)
                && exceptList?.Contains(fighter) != true) hit.Add(fighter);
        if (isBulletHit || hit.Count > most) SortFightersByCenterDistance(hit);
        if (hit.Count > most) hit.RemoveRange(most, hit.Count - most);
        return hit;
    }

    public void SortFightersByCenterDistance(List<Fighter> fighters)
    {
        BattleOrder.SortList(fighters, (a, b) => Key(a) - Key(b));
        int Key(Fighter fighter) => (int)(SqrLength(fighter.Position - Center) * 10000);
    }
}
