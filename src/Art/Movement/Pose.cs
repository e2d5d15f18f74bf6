using System.Numerics;

namespace Velmora.Art;

/// <summary>
/// A pose as an animator thinks of it: where the hands and feet are, how the body leans, where it looks.
/// The solver finds the joints. All lengths are relative to the limbs, so one pose fits dwarf and giant.
/// Hands and feet are given as (outwards, up, forward); angles are degrees of
/// (forward, to the figure's left, sideways to its right).
/// </summary>
public sealed record Pose
{
    /// <summary>Movement of the hips from standing, in leg lengths (left, up, forward).</summary>
    public Vector3 Hips { get; init; }
    public Vector3 HipTurn { get; init; }

    /// <summary>Bend of the back, on top of the hips.</summary>
    public Vector3 Bend { get; init; }
    public Vector3 Look { get; init; }

    /// <summary>The hand seen from its shoulder; length 1 is a stretched arm.</summary>
    public Vector3 RightHand { get; init; } = new(0.22f, -0.90f, 0.10f);
    public Vector3 LeftHand { get; init; } = new(0.22f, -0.90f, 0.10f);

    /// <summary>Where the thing in the hand points; zero lets the hand follow the arm.</summary>
    public Vector3 RightAim { get; init; }
    public Vector3 LeftAim { get; init; }

    /// <summary>Feet as movement from where they stand at rest, in leg lengths.</summary>
    public Vector3 RightFoot { get; init; }
    public Vector3 LeftFoot { get; init; }

    /// <summary>Degrees by which the toes point down.</summary>
    public float RightToes { get; init; }
    public float LeftToes { get; init; }

    /// <summary>Movement of the whole figure in its own heights (left, up, forward).</summary>
    public Vector3 Move { get; init; }

    /// <summary>Turn of the whole figure to its left, in degrees; 360 is a full spin.</summary>
    public float Spin { get; init; }

    /// <summary>Turn of the whole figure around its hips, head over heels, in degrees; below 0 backwards.</summary>
    public float Tumble { get; init; }

    /// <summary>Above 1 the figure is stretched tall, below 1 squashed.</summary>
    public float Stretch { get; init; } = 1;

    /// <summary>1 open, 0 closed.</summary>
    public float Eyes { get; init; } = 1;

    /// <summary>0 closed, 1 shouting.</summary>
    public float Mouth { get; init; }

    /// <summary>1 if the left hand helps to hold a two-handed weapon.</summary>
    public float Grip { get; init; } = 1;

    public static Pose Mix(Pose a, Pose b, float t) => new()
    {
        Hips = Vector3.Lerp(a.Hips, b.Hips, t),
        HipTurn = Vector3.Lerp(a.HipTurn, b.HipTurn, t),
        Bend = Vector3.Lerp(a.Bend, b.Bend, t),
        Look = Vector3.Lerp(a.Look, b.Look, t),
        RightHand = Swing(a.RightHand, b.RightHand, t),
        LeftHand = Swing(a.LeftHand, b.LeftHand, t),
        RightAim = Swing(a.RightAim, b.RightAim, t),
        LeftAim = Swing(a.LeftAim, b.LeftAim, t),
        RightFoot = Vector3.Lerp(a.RightFoot, b.RightFoot, t),
        LeftFoot = Vector3.Lerp(a.LeftFoot, b.LeftFoot, t),
        RightToes = float.Lerp(a.RightToes, b.RightToes, t),
        LeftToes = float.Lerp(a.LeftToes, b.LeftToes, t),
        Move = Vector3.Lerp(a.Move, b.Move, t),
        Spin = float.Lerp(a.Spin, b.Spin, t),
        Tumble = float.Lerp(a.Tumble, b.Tumble, t),
        Stretch = float.Lerp(a.Stretch, b.Stretch, t),
        Eyes = float.Lerp(a.Eyes, b.Eyes, t),
        Mouth = float.Lerp(a.Mouth, b.Mouth, t),
        Grip = float.Lerp(a.Grip, b.Grip, t),
    };

    /// <summary>The body of this pose with the arms and the head of another; used to let them follow late.</summary>
    public Pose WithArmsOf(Pose other) => this with
    {
        RightHand = other.RightHand,
        LeftHand = other.LeftHand,
        RightAim = other.RightAim,
        LeftAim = other.LeftAim,
        Look = other.Look,
    };

    /// <summary>Hands travel on arcs around the shoulder, never straight through the body.</summary>
    static Vector3 Swing(Vector3 a, Vector3 b, float t)
    {
        float lengthA = a.Length(), lengthB = b.Length();
        if (lengthA < 0.01f || lengthB < 0.01f) return Vector3.Lerp(a, b, t);
        float cosine = Math.Clamp(Vector3.Dot(a, b) / (lengthA * lengthB), -1, 1);
        float angle = MathF.Acos(cosine);
        if (angle is < 0.02f or > 3.05f) return Vector3.Lerp(a, b, t);
        float sine = MathF.Sin(angle);
        var direction = a / lengthA * (MathF.Sin((1 - t) * angle) / sine) + b / lengthB * (MathF.Sin(t * angle) / sine);
        return direction * float.Lerp(lengthA, lengthB, t);
    }
}
