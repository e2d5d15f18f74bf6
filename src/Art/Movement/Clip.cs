using System.Numerics;

namespace Velmora.Art;

/// <summary>Place, direction and size of one joint relative to its parent.</summary>
public readonly record struct JointPose(Vector3 Place, Quaternion Turn, Vector3 Size)
{
    public static JointPose Lerp(JointPose from, JointPose to, float amount) => new(
        Vector3.Lerp(from.Place, to.Place, amount),
        Quaternion.Slerp(from.Turn, to.Turn, amount),
        Vector3.Lerp(from.Size, to.Size, amount));

    public Matrix4x4 ToMatrix()
    {
        var matrix = Matrix4x4.CreateScale(Size) * Matrix4x4.CreateFromQuaternion(Turn);
        matrix.Translation = Place;
        return matrix;
    }
}

/// <summary>A named movement: poses of all joints at a steady rate.</summary>
public sealed class Clip(string name, float length, JointPose[][] frames, bool loops = false)
{
    public const int FramesPerSecond = 20;

    public string Name => name;
    public float Length => length;
    /// <summary>Begins again at its end.</summary>
    public bool Loops => loops;

    /// <summary>The poses by frame, then by joint. The first is at the start, the last at the end.</summary>
    public JointPose[][] Frames => frames;

    /// <summary>The time of a frame in seconds.</summary>
    public float TimeOf(int frame) => length * frame / (frames.Length - 1);

    public void Sample(float time, Span<JointPose> result)
    {
        float position = Math.Clamp(time / length, 0, 1) * (frames.Length - 1);
        int frame = Math.Min((int)position, frames.Length - 2);
        for (int joint = 0; joint < Skeleton.JointCount; joint++)
            result[joint] = JointPose.Lerp(frames[frame][joint], frames[frame + 1][joint], position - frame);
    }
}
