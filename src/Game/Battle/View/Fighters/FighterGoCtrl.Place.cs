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
    /// <summary>Whoever is thrown or pushed flies this share of the way, so that he stays in reach of those who strike him.</summary>
    const float thrown = 0.3f;

    Vector3 speed, stood;

    /// <summary>How much larger he is than others with his model.</summary>
    internal float Growth => Fighter.Hero.NpcData is { avatarScale: > 0 } npc && Fighter.NpcId > 0 ? npc.avatarScale : 1;

    /// <summary>How far he reaches to either side, much farther where he lies, tumbles or winds up, and up from his feet.</summary>
    internal Vector2 Extent => Growth * new Vector2(lifting > 0 ? 1.2f : 0.4f + 0.8f * lain, Look?.bloodBarPos.Y ?? 0);

    /// <summary>Where his life bar hangs: forward and up from his feet, lower while he has none below him.</summary>
    public Vector2 BarPlace => (Look?.bloodBarPos ?? Vector2.Zero) * Growth * new Vector2(1, 1 - 0.25f * lain);

    /// <summary>Whom he strikes with his hands: the last one, and before that the nearest.</summary>
    internal Fighter? Foe { get; private set; }
    /// <summary>He can't choose where he is.</summary>
    internal bool IsStruckDown => Fighter.CurrentStateId is not (Idle or FighterStateType.Run or Jump or Attack or Victory);
    /// <summary>Where he shall be seen, and his place among those around him.</summary>
    internal Vector3 Goal;
    internal Vector2 Offset;
    /// <summary>Those around him, and the group that he is while nobody is.</summary>
    internal FightersSeen.Group Group = null!, Alone = new();
    /// <summary>Somebody strikes him with his hands.</summary>
    internal bool IsStruck;
    /// <summary>How far from where the fight has him he is seen.</summary>
    internal Vector3 Aside { get; private set; }

    const int blade = 0;
    /// <summary>People in front and blades fight hand to hand, all others shoot or cast.</summary>
    bool IsStriker => Fighter.IsFront || Fighter.Actor.CharacterType == blade;

    /// <summary>
    /// He stands in his place while the fight still runs on with him: in later waves it sends the first ones too far, and back again.
    /// </summary>
    internal bool IsThere { get; private set; }
    /// <summary>He is on the way to his place, from behind it.</summary>
    internal bool IsComing { get; private set; }
    /// <summary>He is seen to stay, whatever way the fight takes him.</summary>
    bool Stays => Foe is not null || IsThere;

    void Arrive()
    {
        if (Fighter is not { IsReadyToFight: false, CurrentBattleField: { } field }) { IsComing = IsThere = false; return; }
        var beyond = Vector3.Dot(Fighter.Position - field.GetFighterPreferPosition(Fighter), field.Forward)
            * (Fighter.TeamSide == 0 ? 1 : -1);
        IsComing |= beyond < 0;
        // He runs the last steps out.
        if (IsComing && beyond > 0 && !IsThere && Clock.Delta > 0) speed += BattleMath.Flat(Node.Position - stood) / Clock.Delta;
        IsThere = IsComing && beyond > 0;
    }

    void StepUp(BaseSkill skill)
    {
        if (IsStriker && skill.SkillTypeID != (int)SkillType.Ultra && Fighter.StateData.SkillStateData.TargetFighter is { } target
            && target.TeamSide != Fighter.TeamSide) Foe = target;
    }

    void ChooseFoe()
    {
        // An ultimate begins with everybody in his place.
        if (!IsStriker || Battle.FighterMgr.SoloFighter is not null
            || Fighter.CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting }) Foe = null;
        // Whoever joins the fight comes as the fight says, and whoever strikes one who has just died ends his blow.
        else if (Foe is not { IsAlive: true } && Fighter.CurrentStateId is var state && (state == Idle || state == Attack && Foe is null))
            Foe = Battle.FighterMgr.Fighters
                .Where(other => other.TeamSide != Fighter.TeamSide && other is { IsSpawned: true, IsAlive: true })
                .MinBy(other => Vector3.DistanceSquared(other.Position, Fighter.Position));
    }

    void Follow()
    {
        Node.Position -= Aside;
        Fighter.UpdateTransform(Node);
        ChooseFoe();
        Arrive();
        // A clip circles one alone; the others wait where the fight will be seen from again.
        if (BattleCamera.Instance is not { HasCutAway: true }) Step();
        stood = Node.Position;
        Node.Position += Aside;
        if (Fighter.CurrentStateId is not (Idle or FighterStateType.Run or Jump) || Legs(Fighter.CurrentStateId) == wantedState) return;
        wantedState = Legs(Fighter.CurrentStateId);
        Animator?.Fade(FighterAnimatorHash.HashToName(wantedState), turning);
    }

    /// <summary>They go as he is seen to go, even where the fight has him stand, or leads him home while he is seen to stay.</summary>
    int Legs(FighterStateType state) =>
        speed.Length() > brisk || state == FighterStateType.Run && !Stays ? FighterAnimatorHash.StateSprint
        : state == Jump && !Stays ? FighterAnimatorHash.StateJump : FighterAnimatorHash.StateIdle;

    /// <summary>How far above the ground the fight has him.</summary>
    float Height => Fighter.CurrentBattleField is { } ground ? Node.Position.Y - ground.FloorCenter.Y : 0;

    void Step()
    {
        var moved = BattleMath.Flat(Node.Position - stood);
        if (IsStruckDown)
        {
            (Aside, speed) = (BattleMath.Flat(Aside) - (moved + BattleMath.Up * Height) * (1 - thrown), default);
            return;
        }
        // Whoever cheers does so where he stands, though the field has let him go.
        if (Fighter.CurrentStateId == Victory)
        {
            (Aside, speed) = (BattleMath.Flat(Aside) - moved, default);
            return;
        }
        // Where a skill lets him run up, he is already; nor does he follow the fight when it takes him back.
        if (Stays) Aside -= moved;
        var way = BattleMath.Flat(Foe is { IsAlive: false } ? Aside : Goal - Node.Position);
        if (Battle.FighterMgr.SoloFighter is not null)
        {
            (Aside, speed) = (way, default);
            return;
        }
        // Gently off, gently there.
        const float pull = 4 / underWay;
        var (left, slows) = (BattleMath.Flat(Aside) - way, MathF.Exp(-pull * Clock.Delta));
        var change = (speed + left * pull) * Clock.Delta;
        speed = (speed - change * pull) * slows;
        if (speed.Length() > fastest) speed *= fastest / speed.Length();
        Aside = BattleMath.MoveTowards(BattleMath.Flat(Aside), way + (left + change) * slows, fastest * Clock.Delta)
            + BattleMath.Up * (speed.Length() * hop - (Stays ? Height : 0));
    }
}
