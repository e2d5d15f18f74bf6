using System.Numerics;

namespace Velmora.Game;

// The fight lets everybody strike from his place in the row, metres away. Whoever strikes with his hands is seen going straight up to
// his foe and staying there while he goes on, and both feel each blow. The fight knows nothing of it.
partial class FighterGoCtrl
{
    /// <summary>How near he comes, how far he goes for it, and how far to the side of his foe he may stay.</summary>
    const float reach = 1.9f, longest = 3.5f, lane = 0.9f;
    /// <summary>How long the way takes, how high it leads, and how long he waits there after his last blow.</summary>
    const float underWay = 0.3f, hop = 0.02f, patience = 0.7f;
    /// <summary>For so long both hold still at a blow; then they hurry until they are in time again.</summary>
    const float held = 0.08f, hurry = 1.5f;
    const float bending = 0.4f, bent = 0.05f;
    static readonly (string Joint, float Degrees)[] bends = [("Spine", 14), ("Chest", 14), ("Head", 22)];

    Fighter? foe;
    float rested, holds, behind, sinceHit = bending;
    Vector3 forth, goal, speed, stood;
    (Node Node, float Degrees)[]? joints;

    /// <summary>How far from where the fight has him he is seen.</summary>
    internal Vector3 Aside => back + apart + forth;

    void StepUp(BaseSkill skill)
    {
        const int blade = 0;
        if ((Fighter.IsFront || Fighter.Actor.CharacterType == blade) && skill.SkillTypeID != (int)SkillType.Ultra
            && skill.SkillAttributeData.damageType == Damage_Type.Attack_Type_Physic
            && Fighter.StateData.SkillStateData.TargetFighter is { } target && target.TeamSide != Fighter.TeamSide) foe = target;
    }

    void Step()
    {
        // An ultimate begins with everybody in his place.
        if (Battle.FighterMgr.SoloFighter is not null) (foe, goal, forth, speed) = (null, default, default, default);
        var (moved, state) = (BattleMath.Flat(Node.Position - stood), Fighter.CurrentStateId);
        stood = Node.Position;
        // Whoever was struck down lies where he fell until he is up again.
        if (state is not (FighterStateType.Idle or FighterStateType.Run or FighterStateType.Jump or FighterStateType.Attack))
        {
            (foe, goal, forth.Y) = (null, default, 0);
            return;
        }
        // Where a skill lets him run up, he is already.
        if (foe is { IsAlive: true } && state is FighterStateType.Attack or FighterStateType.Jump) forth -= moved;
        rested = state == FighterStateType.Attack ? 0 : rested + Clock.Delta;
        if (rested > patience) (foe, goal) = (null, default);
        if (foe is { IsAlive: true, Ctrl: { } seen }) goal = seen.foe == Fighter && IsVisited(foe) ? default : Towards(seen);
        // Gently off, gently there.
        const float pull = 4 / underWay;
        var (left, slows) = (BattleMath.Flat(forth) - goal, MathF.Exp(-pull * Clock.Delta));
        var change = (speed + left * pull) * Clock.Delta;
        (forth, speed) = (goal + (left + change) * slows, (speed - change * pull) * slows);
        forth.Y = speed.Length() * hop;
    }

    /// <summary>Of two who fight each other only one goes: before the middle of the field that of one side, behind it the other.</summary>
    bool IsVisited(Fighter foe) => Fighter.CurrentBattleField is { } field
        && Vector3.Dot(Fighter.Position + foe.Position - 2 * field.FloorCenter, field.Right) > 0 == (Fighter.TeamSide == 0);

    /// <summary>Straight ahead, and to the side only as far as he must.</summary>
    Vector3 Towards(FighterGoCtrl seen)
    {
        var way = BattleMath.Flat(seen.Fighter.Position + seen.back + seen.forth - Fighter.Position - back);
        var ahead = Vector3.Dot(way, Fighter.Forward);
        var across = way - Fighter.Forward * ahead;
        return Fighter.Forward * Math.Clamp(ahead - reach * (Growth + seen.Growth) / 2, 0, longest)
            + across * MathF.Max(0, 1 - lane / MathF.Max(across.Length(), lane));
    }

    void Feel(SkillHitFighterInfo hit)
    {
        sinceHit = 0;
        if (hit.AttackInfo.bulletID > 0) return;
        holds = held;
        if (hit.Caster.Ctrl is { foe: not null } striker) striker.holds = held;
    }

    void HoldStill()
    {
        if (lifting > 0 || Fighter.IsPaused || Fighter.CurrentStateId == FighterStateType.Stark || holds <= 0 && behind <= 0) return;
        behind += holds > 0 ? Clock.Delta : Clock.Delta * (1 - hurry);
        holds -= Clock.Delta;
        Animator?.Speed = holds > 0 ? 0 : behind > 0 ? hurry : 1;
    }

    /// <summary>Bends him back from a blow, whatever he is doing.</summary>
    protected override void OnLate()
    {
        if (sinceHit >= bending || avatar is null) return;
        sinceHit += Clock.Delta;
        joints ??= [.. from bend in bends
                       let node = QivHelper.SearchFirstInChildrenByName(avatar, bend.Joint)
                       where node is not null
                       select (node, bend.Degrees)];
        var left = Math.Clamp((bending - sinceHit) / (bending - bent), 0, 1);
        var share = sinceHit < bent ? sinceHit / bent : left * left;
        foreach (var (node, degrees) in joints)
            node.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitX, -float.DegreesToRadians(degrees) * share);
    }
}
