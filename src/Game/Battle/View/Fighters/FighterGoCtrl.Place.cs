using System.Numerics;
using static Velmora.Game.FighterStateType;

namespace Velmora.Game;

// The fight lets everybody strike from his place in the rows, metres away. He is seen aside of it, where FightersSeen wants him.
partial class FighterGoCtrl
{
    /// <summary>How long the way there takes, and how high he hops for each metre a second.</summary>
    const float underWay = 0.3f, hop = 0.02f;
    /// <summary>Whoever is faster than so many metres a second runs; nobody runs faster than this.</summary>
    const float brisk = 1.5f, fastest = 14;
    /// <summary>For so many seconds he waits for his next blow before he goes home.</summary>
    const float patience = 1.5f;
    /// <summary>Whoever is thrown or pushed flies this share of the way, so that those who strike him needn't run after him.</summary>
    const float thrown = 0.4f;

    Fighter? foe;
    float rested;
    Vector3 speed, stood;

    /// <summary>How much larger he is than others with his model.</summary>
    internal float Growth => Fighter.Hero.NpcData is { avatarScale: > 0 } npc && Fighter.NpcId > 0 ? npc.avatarScale : 1;

    /// <summary>Where his life bar hangs: forward and up from his feet, lower while he has none below him.</summary>
    public Vector2 BarPlace => (Look?.bloodBarPos ?? Vector2.Zero) * Growth * new Vector2(1, 1 - 0.25f * lain);

    /// <summary>Whom he strikes with his hands.</summary>
    internal Fighter? Foe => foe is { IsAlive: true } ? foe : null;
    /// <summary>He has struck, and soon will again.</summary>
    internal bool Waits => rested < patience;
    /// <summary>He can't choose where he is.</summary>
    internal bool IsStruckDown => Fighter.CurrentStateId is not (Idle or FighterStateType.Run or Jump or Attack or Victory);
    /// <summary>Where he shall be seen, and his place among those around him.</summary>
    internal Vector3 Goal;
    internal Vector2 Offset;
    /// <summary>How far from where the fight has him he is seen.</summary>
    internal Vector3 Aside { get; private set; }

    void StepUp(BaseSkill skill)
    {
        const int blade = 0;
        if ((Fighter.IsFront || Fighter.Actor.CharacterType == blade) && skill.SkillTypeID != (int)SkillType.Ultra
            && skill.SkillAttributeData.damageType == Damage_Type.Attack_Type_Physic
            && Fighter.StateData.SkillStateData.TargetFighter is { } target && target.TeamSide != Fighter.TeamSide) (foe, rested) = (target, 0);
    }

    void Follow()
    {
        Node.Position -= Aside;
        Fighter.UpdateTransform(Node);
        // A clip circles one alone; the others wait where the fight will be seen from again.
        if (BattleCamera.Instance is not { HasCutAway: true }) Step();
        stood = Node.Position;
        Node.Position += Aside;
        if (Fighter.CurrentStateId is Idle or FighterStateType.Run or Jump && Legs(Fighter.CurrentStateId) is var legs && legs != wantedState)
            Animator?.Fade(FighterAnimatorHash.HashToName(wantedState = legs), turning);
    }

    /// <summary>They go as he is seen to go, even where the fight has him stand, or leads him home while he is seen to stay.</summary>
    int Legs(FighterStateType state) => speed.Length() > brisk || state == FighterStateType.Run && !Waits ? FighterAnimatorHash.StateSprint
        : state == Jump && !Waits ? FighterAnimatorHash.StateJump : FighterAnimatorHash.StateIdle;

    void Step()
    {
        var moved = BattleMath.Flat(Node.Position - stood);
        if (IsStruckDown)
        {
            (Aside, speed) = (BattleMath.Flat(Aside) - moved * (1 - thrown), default);
            return;
        }
        rested = Foe is not null && Fighter.CurrentStateId == Attack ? 0 : rested + Clock.Delta;
        if (!Waits) foe = null;
        var way = BattleMath.Flat(Goal - Node.Position);
        // An ultimate begins with everybody in his place.
        if (Battle.FighterMgr.SoloFighter is not null)
        {
            (foe, rested, Aside, speed) = (null, patience, way, default);
            return;
        }
        // Where a skill lets him run up, he is already.
        if (Waits) Aside -= moved;
        // Gently off, gently there.
        const float pull = 4 / underWay;
        var (left, slows) = (BattleMath.Flat(Aside) - way, MathF.Exp(-pull * Clock.Delta));
        var change = (speed + left * pull) * Clock.Delta;
        speed = (speed - change * pull) * slows;
        if (speed.Length() > fastest) speed *= fastest / speed.Length();
        Aside = BattleMath.MoveTowards(BattleMath.Flat(Aside), way + (left + change) * slows, fastest * Clock.Delta)
            + BattleMath.Up * (speed.Length() * hop);
    }
}
