using System.Numerics;
using static Velmora.Game.BattleMath;

namespace Velmora.Game;

/// <summary>A box on the ground: x across, y up, z along the way from one side to the other.</summary>
public class LogicField
{
    LocalSpace toWorld, toLocal;
    readonly Vector3 min, max;

    public LogicField(Vector3 pos, Vector3 size, Vector3 forward)
    {
        (Size, min, max) = (size, size * -0.5f, size * 0.5f);
        SetTransform(pos, forward);
    }

    internal void SetTransform(Vector3 pos, Vector3 forward)
    {
        (Position, Forward) = (pos, Normalised(Flat(forward)));
        toWorld = new(Right, Up, Forward, Position);
        toLocal = toWorld.Inverse();
    }

    /// <summary>The middle of the box.</summary>
    public Vector3 Position { get; private set; }
    public Vector3 Forward { get; private set; }
    public Vector3 Up => BattleMath.Up;
    public Vector3 Right => Cross(Up, Forward);
    public Vector3 Size { get; }
    public Vector3 FloorCenter => Position - Up * (Size.Y * 0.5f);

    public Vector3 TransformPoint(Vector3 v) => toWorld.Point(v);
    public Vector3 InverseTransformPoint(Vector3 v) => toLocal.Point(v);
    public Vector3 TransformDirection(Vector3 v) => toWorld.Direction(v);
    public Vector3 InverseTransformDirection(Vector3 v) => toLocal.Direction(v);

    bool Holds(Vector3 local) => BattleMath.IsInRange(local, min, max);
    public bool IsInField(Vector3 v) => Holds(InverseTransformPoint(v));
    public Vector3 Closest(Vector3 v) => TransformPoint(BattleMath.ClampPosition(InverseTransformPoint(v), min, max));
    public Vector3 ProjectGround(Vector3 v) => TransformPoint(InverseTransformPoint(v) with { Y = min.Y });
    /// <summary>Above the floor.</summary>
    public float PositionHeight(Vector3 v) => InverseTransformPoint(v).Y - min.Y;

    /// <summary>Where a move ends that may not leave the box. Who stands outside may go anywhere.</summary>
    internal Vector3 FixMove(Vector3 from, Vector3 to)
    {
        Vector3 start = Local(from), end = Local(to);
        return !Holds(start) || Holds(end) ? to : TransformPoint(LocalCrossPosition(start, end));

        Vector3 Local(Vector3 v) => BattleMath.RoundV3(InverseTransformPoint(v), 100000);
    }

    public Vector3 LocalCrossPosition(Vector3 localInside, Vector3 localOutside)
    {
        var share = MathF.Min(MathF.Min(Leaves(0), Leaves(1)), Leaves(2));
        return share >= 0.999f ? BattleMath.ClampPosition(localOutside, min, max) : Lerp(localInside, localOutside, share);

        float Leaves(int axis)
        {
            float inside = localInside[axis], outside = localOutside[axis];
            return outside < min[axis] - 0.001f ? (min[axis] - inside) / (outside - inside)
                : outside > max[axis] + 0.001f ? (max[axis] - inside) / (outside - inside) : 1;
        }
    }
}
