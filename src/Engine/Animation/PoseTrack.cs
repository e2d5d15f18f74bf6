using System.Numerics;

namespace Velmora.Engine;

/// <summary>Place, turn and size of a node at one moment, relative to its parent.</summary>
public readonly record struct Pose(Vector3 Place, Quaternion Turn, Vector3 Size);

/// <summary>Moves a joint: its poses at a steady rate from the start to the end of the motion.</summary>
public sealed class PoseTrack(string path, float length, Pose[] poses) : Track(path)
{
    protected internal override Mover? Bind(Node root)
    {
        if (Target(root) is not { } node || poses.Length == 0) return null;
        var steps = length > 0 ? (poses.Length - 1) / length : 0;
        return (time, weight) =>
        {
            var position = Math.Clamp(time * steps, 0, poses.Length - 1);
            var frame = Math.Min((int)position, Math.Max(poses.Length - 2, 0));
            ref readonly var a = ref poses[frame];
            ref readonly var b = ref poses[Math.Min(frame + 1, poses.Length - 1)];
            var part = position - frame;
            var (place, turn, size) = (Vector3.Lerp(a.Place, b.Place, part), Quaternion.Slerp(a.Turn, b.Turn, part),
                Vector3.Lerp(a.Size, b.Size, part));
            if (weight < 1)
                (place, turn, size) = (Vector3.Lerp(node.LocalPosition, place, weight), Quaternion.Slerp(node.LocalRotation, turn, weight),
                    Vector3.Lerp(node.LocalScale, size, weight));
            (node.LocalPosition, node.LocalRotation, node.LocalScale) = (place, turn, size);
        };
    }
}
