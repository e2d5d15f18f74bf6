using System.Numerics;

namespace Velmora.Art;

/// <summary>How a figure travels from the key before to this one.</summary>
public enum Ease
{
    /// <summary>Starts and ends gently.</summary>
    Soft,

    /// <summary>Starts at once and settles: strikes, landings.</summary>
    Snap,

    /// <summary>Starts slowly and arrives at full speed: falls, leaps, the way into a strike.</summary>
    Rush,

    /// <summary>Steady, for cycles.</summary>
    Even,
}

/// <summary>Keys on a line of time, and their way into a finished clip.</summary>
public sealed class Timeline(string name, bool loops = false)
{
    /// <summary>Arms and head follow the body a moment later, as they do in life.</summary>
    const float Delay = 0.035f;
    readonly List<(float Time, Pose Pose, Ease Ease)> keys = [];

    /// <summary>Air that streams past the figure, for capes and hair (metres per second).</summary>
    public Vector3 Wind { get; init; }

    /// <summary>Adds a key, a number of seconds after the one before.</summary>
    public Timeline Then(float seconds, Pose pose, Ease ease = Ease.Soft)
    {
        float time = keys.Count == 0 ? 0 : keys[^1].Time + seconds;
        keys.Add((time, pose, ease));
        return this;
    }

    public Clip Bake(Skeleton skeleton, float leftGrip)
    {
        float length = keys[^1].Time;
        int count = Math.Max(2, (int)MathF.Round(length * Clip.FramesPerSecond) + 1);
        var solver = new PoseSolver(skeleton, leftGrip);
        var cloth = new LooseCloth(skeleton, Wind);
        var frames = new JointPose[count][];

        // Cloth needs a run-up; a loop runs once more so that its end meets its beginning.
        for (int round = loops ? 2 : 1; round > 0; round--)
        {
            for (int frame = 0; frame < count; frame++)
            {
                float time = length * frame / (count - 1);
                var pose = At(time).WithArmsOf(At(loops ? (time - Delay + length) % length : MathF.Max(0, time - Delay)));
                frames[frame] = solver.Solve(pose);
                cloth.Follow(solver, frames[frame], length / (count - 1));
            }
        }

        if (loops) frames[^1] = frames[0];
        return new Clip(name, length, frames, loops);
    }

    Pose At(float time)
    {
        int next = keys.FindIndex(key => key.Time >= time);
        if (next <= 0) return keys[next < 0 ? ^1 : 0].Pose;
        var (from, to) = (keys[next - 1], keys[next]);
        float t = (time - from.Time) / (to.Time - from.Time);
        t = to.Ease switch
        {
            Ease.Soft => t * t * (3 - 2 * t),
            Ease.Snap => 1 - (1 - t) * (1 - t) * (1 - t),
            Ease.Rush => t * t,
            _ => t,
        };
        return Pose.Mix(from.Pose, to.Pose, t);
    }
}
