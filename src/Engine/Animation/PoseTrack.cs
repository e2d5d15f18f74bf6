using System.Numerics;

namespace Velmora.Engine;

/// <summary>Place, turn and size of a node at one moment, relative to its parent.</summary>
public readonly record struct Pose(Vector3 Place, Quaternion Turn, Vector3 Size);

/// <summary>Moves a joint: its poses at a steady rate from the start to the end of the motion.</summary>
public sealed class PoseTrack(string path, float length, Pose[] poses) : Track(path)
{
    // Most joints only turn: what stays the same is kept once.
    readonly Vector3[] places = Few(poses, static pose => pose.Place, static (a, b) => Vector3.DistanceSquared(a, b));
    readonly Vector3[] sizes = Few(poses, static pose => pose.Size, static (a, b) => Vector3.DistanceSquared(a, b));
    readonly Quaternion[] turns = Few(poses, static pose => pose.Turn, static (a, b) => (a - b).LengthSquared());
    readonly int last = poses.Length - 1;

    static T[] Few<T>(Pose[] poses, Func<Pose, T> part, Func<T, T, float> apart)
    {
        const float same = 1e-12f;
        var all = Array.ConvertAll(poses, pose => part(pose));
        return all.Length > 1 && Array.TrueForAll(all, one => apart(one, all[0]) < same) ? [all[0]] : all;
    }

    static ref readonly T At<T>(T[] all, int frame) => ref all[Math.Min(frame, all.Length - 1)];

    protected internal override Mover? Bind(Node root)
    {
        if (Target(root) is not { } node || last < 0) return null;
        var steps = length > 0 ? last / length : 0;
        return (time, weight) =>
        {
            var position = Math.Clamp(time * steps, 0, last);
            var frame = Math.Min((int)position, Math.Max(last - 1, 0));
            var part = position - frame;
            var (place, turn, size) = (Vector3.Lerp(At(places, frame), At(places, frame + 1), part),
                Quaternion.Slerp(At(turns, frame), At(turns, frame + 1), part), Vector3.Lerp(At(sizes, frame), At(sizes, frame + 1), part));
            if (weight < 1)
                (place, turn, size) = (Vector3.Lerp(node.LocalPosition, place, weight), Quaternion.Slerp(node.LocalRotation, turn, weight),
                    Vector3.Lerp(node.LocalScale, size, weight));
            (node.LocalPosition, node.LocalRotation, node.LocalScale) = (place, turn, size);
        };
    }
}
