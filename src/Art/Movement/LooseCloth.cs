/*
 * Simulates each strand as a weight on a string of fixed length and writes the resulting turn into
 * the given frame. Follow must be called in time order, because each Strand carries its weight and
 * speed over to the next call. In each small step KeepBehind and KeepAbove correct the string's
 * direction, and at the end Between converts it into a joint turn.
 */
using System.Numerics;

namespace Velmora.Art;

/// <summary>
/// Capes, ribbons and ponytails are not keyed by hand. Each hangs like a weight on a string behind its
/// joint; the swing is worked out once and stored in the clip.
/// </summary>
public sealed class LooseCloth(Skeleton skeleton, Vector3 wind)
{
    const int StepsPerFrame = 4;
    const float ground = 0.1f;
    /// <summary>
    /// Cape1 must come before Cape2, which hangs from the turn that Follow has just worked out for
    /// the strand before it.
    /// </summary>
    readonly Strand[] strands =
    [
        new(Joint.Hair, Vector3.Normalize(new Vector3(0, -1, -0.45f)), 0.30f, 0.9f),
        new(Joint.Cape1, Vector3.Normalize(new Vector3(0, -1, -0.16f)), 0.36f, 0.25f),
        new(Joint.Cape2, Vector3.Normalize(new Vector3(0, -1, -0.16f)), 0.30f, 0.25f),
    ];

    /// <param name="Rest">Direction of the strand while sculpting.</param>
    /// <param name="Stiffness">How strongly it wants to keep that direction.</param>
    sealed record Strand(Joint Joint, Vector3 Rest, float Length, float Stiffness)
    {
        /// <summary>
        /// Null until the first Follow, which then starts the strand in its rest direction.
        /// </summary>
        public Vector3? Weight { get; set; }
        public Vector3 Speed { get; set; }
    }

    public void Follow(PoseSolver solver, JointPose[] frame, float seconds)
    {
        var root = frame[(int)Joint.Root];
        Quaternion? parentTurn = null;
        foreach (var item in strands)
        {
            bool continues = item.Joint == Joint.Cape2;
            var parent = solver[Skeleton.ParentOf(item.Joint)!.Value];
            var turn = continues ? parentTurn!.Value : root.Turn * parent.Turn;
            var anchor = root.Place + Vector3.Transform(solver[item.Joint].Place, root.Turn);
            var still = Vector3.Transform(item.Rest, turn);
            float length = item.Length * skeleton.Measures.Scale;
            var weight = item.Weight ?? anchor + still * length;
            float step = seconds / StepsPerFrame;
            for (int i = 0; i < StepsPerFrame; i++)
            {
                // Gravity, a spring towards the rest position and drag towards the wind's speed.
                // The spring factor is 54 for the hair and 15 for the cape.
                var pull = new Vector3(0, -9.8f, 0) + (anchor + still * length - weight) * 60 * item.Stiffness
                    + (wind - item.Speed) * 3.2f;
                item.Speed += pull * step;
                var moved = weight + item.Speed * step;
                // The ground limit is applied last and so has the final word. It is the ground's
                // height above the anchor, measured in string lengths.
                var direction = KeepAbove(KeepBehind(Vector3.Normalize(moved - anchor), turn, item.Rest, continues ? -0.3f : 0.2f), still,
                    (ground * skeleton.Measures.Scale - anchor.Y) / length);
                moved = anchor + direction * length;
                // Speed is taken from the move really made, so whatever the string and the limits
                // held back does not build up.
                item.Speed = (moved - weight) / step;
                weight = moved;
            }

            item.Weight = weight;
            var local = Vector3.Transform(Vector3.Normalize(weight - anchor), Quaternion.Inverse(turn));
            var swing = Between(item.Rest, local);
            frame[(int)item.Joint] = frame[(int)item.Joint] with { Turn = swing };
            parentTurn = turn * swing;
        }
    }

    /// <summary>Cloth may fly out behind the body but neither swing through it nor over the head.</summary>
    static Vector3 KeepBehind(Vector3 direction, Quaternion turn, Vector3 rest, float highest)
    {
        var local = Vector3.Transform(direction, Quaternion.Inverse(turn));
        // The further the strand swings sideways, the further back it must stay: for the hair the
        // limit is about -0.37, but -0.48 when X is 0.8.
        float limit = MathF.Min(rest.Z * 0.9f, -0.6f * MathF.Abs(local.X));
        if (local.Z > limit)
        {
            local.Z = limit;
            local = Vector3.Normalize(local);
        }

        if (local.Y > highest)
        {
            // The level part is scaled so that the result keeps length one: a height of 0.2 leaves
            // about 0.98.
            local = Vector3.Normalize(new Vector3(local.X, 0, MathF.Min(local.Z, -0.2f))) * MathF.Sqrt(1 - highest * highest)
                + Vector3.UnitY * highest;
        }

        return Vector3.Transform(local, turn);
    }

    /// <summary>It lies on the ground with whoever lies there.</summary>
    static Vector3 KeepAbove(Vector3 direction, Vector3 still, float lowest)
    {
        if (direction.Y >= lowest) return direction;
        var flat = Vector3.Normalize((direction + still) with { Y = 0 });
        // The cap keeps the square root real when the anchor is far below the ground limit.
        lowest = MathF.Min(lowest, 0.5f);
        return flat * MathF.Sqrt(1 - lowest * lowest) + Vector3.UnitY * lowest;
    }

    static Quaternion Between(Vector3 from, Vector3 to)
    {
        var axis = Vector3.Cross(from, to);
        // Normalizing this sum gives the shortest turn without any trigonometry. Both directions
        // must have length one and must not be opposite.
        return Quaternion.Normalize(new Quaternion(axis, 1 + Vector3.Dot(from, to)));
    }
}
