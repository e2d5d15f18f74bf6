using System.Numerics;

namespace Velmora.Art;

/// <summary>The joints every figure has, man or monster. Their names are the node names in the figure file.</summary>
public enum Joint
{
    Root, Hips, Spine, Chest, Neck, Head, Eyes, Mouth, Calm, Hair, Cape1, Cape2,
    ArmL, ForeArmL, HandL, WeaponL,
    ArmR, ForeArmR, HandR, WeaponR,
    LegL, ShinL, FootL,
    LegR, ShinR, FootR,
}

/// <summary>
/// Where the joints are while a figure is sculpted: standing, arms half raised to the sides.
/// The figure looks along +Z, its left hand is at +X.
/// </summary>
public sealed class Skeleton
{
    public const int JointCount = (int)Joint.FootR + 1;

    /// <summary>How far the arms are raised while sculpting, in radians from hanging down.</summary>
    const float ArmRaise = 0.85f;
    readonly Vector3[] offsets = new Vector3[JointCount];
    readonly Vector3[] positions = new Vector3[JointCount];
    readonly Quaternion[] turns = new Quaternion[JointCount];

    public Skeleton(Measures measures)
    {
        Measures = measures;
        var m = measures;
        Place(Joint.Root, Vector3.Zero);
        Place(Joint.Hips, new Vector3(0, m.HipHeight, 0));
        Place(Joint.Spine, new Vector3(0, m.Torso * 0.25f, 0));
        Place(Joint.Chest, new Vector3(0, m.Torso * 0.3f, 0));
        Place(Joint.Neck, new Vector3(0, m.Torso * 0.45f, 0));
        Place(Joint.Head, new Vector3(0, 0.055f * m.Scale, 0));
        Place(Joint.Eyes, new Vector3(0, m.HeadRadius * 0.80f, m.HeadRadius * 0.9f));
        Place(Joint.Mouth, new Vector3(0, m.HeadRadius * 0.36f, m.HeadRadius * 0.9f));
        Place(Joint.Calm, new Vector3(0, m.HeadRadius * 0.86f, m.HeadRadius * 0.9f));
        Place(Joint.Hair, new Vector3(0, m.HeadRadius * 1.0f, -m.HeadRadius * 0.85f));
        Place(Joint.Cape1, new Vector3(0, m.Torso * 0.30f, -0.10f * m.Scale * m.Girth));
        Place(Joint.Cape2, new Vector3(0, -m.Torso * 0.85f, -0.06f * m.Scale));
        PlaceArm(Joint.ArmL, 1);
        PlaceArm(Joint.ArmR, -1);
        PlaceLeg(Joint.LegL, 1);
        PlaceLeg(Joint.LegR, -1);
    }

    public Measures Measures { get; }

    /// <summary>The outermost points of what hangs on "WeaponL" and "WeaponR", seen from there.</summary>
    public Dictionary<Joint, Vector3[]> Held { get; } = [];

    public static Joint? ParentOf(Joint joint) => joint switch
    {
        Joint.Root => null,
        Joint.Eyes or Joint.Mouth or Joint.Calm or Joint.Hair => Joint.Head,
        Joint.Cape1 or Joint.ArmL or Joint.ArmR => Joint.Chest,
        Joint.LegL or Joint.LegR => Joint.Hips,
        _ => joint - 1,
    };

    /// <summary>The place of a joint relative to its parent.</summary>
    public Vector3 Offset(Joint joint) => offsets[(int)joint];

    /// <summary>The place of a joint while sculpting.</summary>
    public Vector3 Position(Joint joint) => positions[(int)joint];

    /// <summary>The direction of a joint while sculpting.</summary>
    public Quaternion Turn(Joint joint) => turns[(int)joint];

    /// <summary>A point given relative to a joint, as a place while sculpting.</summary>
    public Vector3 At(Joint joint, Vector3 local) => Position(joint) + Vector3.Transform(local, Turn(joint));

    /// <summary>The other way round.</summary>
    public Vector3 From(Joint joint, Vector3 place) => Vector3.Transform(place - Position(joint), Quaternion.Inverse(Turn(joint)));

    public Matrix4x4 RestMatrix(Joint joint) => Matrix4x4.CreateFromQuaternion(Turn(joint)) * Matrix4x4.CreateTranslation(Position(joint));

    void PlaceArm(Joint upper, float side)
    {
        var m = Measures;
        var raised = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, side * ArmRaise);
        Place(upper, new Vector3(side * m.ShoulderWidth, m.Torso * 0.30f, 0), raised);
        Place(upper + 1, new Vector3(0, -m.UpperArm, 0));
        Place(upper + 2, new Vector3(0, -m.ForeArm, 0));
        Place(upper + 3, new Vector3(-side * 0.012f, -0.072f, 0.0f) * m.Scale * m.HandSize);
    }

    void PlaceLeg(Joint upper, float side)
    {
        var m = Measures;
        Place(upper, new Vector3(side * m.HipWidth, -0.02f * m.Scale, 0));
        Place(upper + 1, new Vector3(0, -m.Thigh, 0));
        Place(upper + 2, new Vector3(0, -m.Shin, 0));
    }

    void Place(Joint joint, Vector3 offset, Quaternion? turn = null)
    {
        var parent = ParentOf(joint);
        var parentTurn = parent is null ? Quaternion.Identity : Turn(parent.Value);
        var parentPosition = parent is null ? Vector3.Zero : Position(parent.Value);
        offsets[(int)joint] = offset;
        turns[(int)joint] = Quaternion.Normalize(parentTurn * (turn ?? Quaternion.Identity));
        positions[(int)joint] = parentPosition + Vector3.Transform(offset, parentTurn);
    }
}
