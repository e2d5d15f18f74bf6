using System.Numerics;

namespace Velmora.Game;

/// <summary>A box of air over a node, in which somebody may move. It stands on the node and is turned with it.</summary>
public sealed class FighterField : Component
{
    const float CompareDeviation = 0.00001f, beyond = 0.001f;

    public Vector3 size { get; set; } = new(10, 5, 20);

    public Vector3 Position => Node.Position;
    public Vector3 Forward => Node.Forward;
    public Vector3 Up => Node.Up;
    public Vector3 Right => Node.Right;
    Vector3 Least => new(-size.X / 2, 0, -size.Z / 2);
    Vector3 Most => new(size.X / 2, size.Y, size.Z / 2);

    bool Holds(Vector3 local, float margin) => Vector3.Clamp(local, Least - new Vector3(margin), Most + new Vector3(margin)) == local;

    public bool IsInField(Vector3 position) => Holds(Node.ToLocal(position), CompareDeviation);
    public Vector3 ClosestPosition(Vector3 position) => Node.ToWorld(Vector3.Clamp(Node.ToLocal(position), Least, Most));
    /// <summary>How high it is above the ground of the field.</summary>
    public float PositionHeight(Vector3 position) => Node.ToLocal(position).Y;

    /// <summary>Where a movement has to end that begins inside. Whoever is outside may go wherever he likes.</summary>
    public Vector3 FixMovePosition(Vector3 from, Vector3 to)
    {
        var (inside, goal) = (Vector3.Clamp(Node.ToLocal(from), Least, Most), Node.ToLocal(to));
        return IsInField(from) && !Holds(goal, 0) ? Node.ToWorld(LocalCrossPosition(inside, goal)) : to;
    }

    /// <summary>Where a way leaves the box.</summary>
    public Vector3 LocalCrossPosition(Vector3 localInside, Vector3 localOutside)
    {
        var share = 1f;
        for (var axis = 0; axis < 3; axis++)
        {
            var (inside, outside) = (localInside[axis], localOutside[axis]);
            if (outside < Least[axis] - beyond) share = MathF.Min(share, (Least[axis] - inside) / (outside - inside));
            else if (outside > Most[axis] + beyond) share = MathF.Min(share, (Most[axis] - inside) / (outside - inside));
        }
        return share >= 0.99999f ? Vector3.Clamp(localOutside, Least, Most) : Vector3.Lerp(localInside, localOutside, share);
    }
}
