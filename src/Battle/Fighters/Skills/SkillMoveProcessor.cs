using System.Numerics;

namespace Velmora.Game;

/// <summary>Moves a caster during his skill. A move that the skill's end cuts short goes on with the next skill.</summary>
public sealed class SkillMoveProcessor(Fighter fighter)
{
    Fighter? target;
    SkillActionMoveInfo move;
    Vector3 destination, followOffset;
    float time;
    bool follows, moving;

    public void Start(SkillActionMoveInfo moveInfo, Fighter? targetFighter)
    {
        Stop();
        (move, target) = (moveInfo, targetFighter);
        if (Given(move.followOffsetX, move.followOffsetY))
        {
            if (target is null) return;
            follows = true;
            followOffset = -BattleMath.Normalised(target.Position - fighter.Position) * move.followOffsetX
                + BattleMath.Up * move.followOffsetY;
        }
        else if (Given(move.targetOffsetX, move.targetOffsetY))
        {
            if (target is null) return;
            destination = target.Position - fighter.Forward * move.targetOffsetX + BattleMath.Up * move.targetOffsetY;
        }
        else if (Given(move.selfOffsetX, move.selfOffsetY))
            destination = fighter.TransformPoint(new(0, move.selfOffsetY, move.selfOffsetX));
        else return;
        moving = true;

        static bool Given(float x, float y) => MathF.Abs(x) > float.Epsilon || MathF.Abs(y) > float.Epsilon;
    }

    public void Update(float deltaTime)
    {
        if (!moving) return;
        if (follows)
        {
            if (target is not { IsTargetable: true }) { Stop(); return; }
            destination = target.Position + followOffset;
        }
        fighter.SetPosition(BattleMath.MoveTowards(fighter.Position, destination, move.speed * deltaTime));
        time += deltaTime;
        if (time >= move.time || !follows && BattleMath.FEqual(fighter.Position, destination, 0.00001f)) moving = false;
    }

    internal void Stop() => (time, follows, moving) = (0, false, false);
}
