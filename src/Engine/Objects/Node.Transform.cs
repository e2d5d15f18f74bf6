using System.Numerics;

namespace Velmora.Engine;

/// <summary>
/// Place, turn and size. Left-handed: x right, y up, z forward; angles in degrees.
/// </summary>
partial class Node
{
    Vector3 position;
    Quaternion rotation = Quaternion.Identity;
    Vector3 scale = Vector3.One;
    Matrix4x4 world;
    bool settled;

    public Vector3 LocalPosition
    {
        get => Box?.Local ?? position;
        set
        {
            if (Box is null) position = value; else Box.Local = value;
            Moved();
        }
    }
    public Quaternion LocalRotation
    {
        get => rotation;
        set { rotation = value.LengthSquared() > 1e-12f ? Quaternion.Normalize(value) : Quaternion.Identity; Moved(); }
    }
    /// <summary>May be negative on an axis, which mirrors what is drawn.</summary>
    public Vector3 LocalScale { get => scale; set { scale = value; Moved(); } }
    /// <summary>Turns about x (positive looks down), y (90 looks along x) and z; read back from 0 to 360.</summary>
    public Vector3 LocalAngles { get => Turn.Angles(rotation); set => LocalRotation = Turn.Of(value); }

    public Matrix4x4 WorldMatrix
    {
        get
        {
            if (settled) return world;
            var local = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(rotation);
            local.Translation = LocalPosition;
            world = Parent is null ? local : local * Parent.WorldMatrix;
            settled = true;
            return world;
        }
    }

    public Vector3 Position
    {
        get => WorldMatrix.Translation;
        set => LocalPosition = Parent is null ? value : Parent.ToLocal(value);
    }
    public Quaternion Rotation
    {
        get => Parent is null ? rotation : Parent.Rotation * rotation;
        set => LocalRotation = Parent is null ? value : Quaternion.Inverse(Parent.Rotation) * value;
    }
    public Vector3 Angles { get => Turn.Angles(Rotation); set => Rotation = Turn.Of(value); }
    /// <summary>The size in the world, as far as a turned parent lets it be told by three numbers.</summary>
    public Vector3 Scale => Parent is null ? scale : scale * Parent.Scale;

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 ToWorld(Vector3 point) => Vector3.Transform(point, WorldMatrix);
    public Vector3 ToLocal(Vector3 point) => Matrix4x4.Invert(WorldMatrix, out var back) ? Vector3.Transform(point, back) : default;

    /// <summary>Turns it so that it looks at a point. Looking at its own place changes nothing.</summary>
    public void LookAt(Vector3 point, Vector3? up = null)
    {
        if ((point - Position).LengthSquared() > 1e-10f) Rotation = Turn.Towards(point - Position, up ?? Vector3.UnitY);
    }

    void Place(Matrix4x4 wanted)
    {
        if (Parent is not null && Matrix4x4.Invert(Parent.WorldMatrix, out var back)) wanted *= back;
        if (Matrix4x4.Decompose(wanted, out var size, out var turn, out _)) (scale, rotation) = (size, turn);
        LocalPosition = wanted.Translation;
    }

    void Moved()
    {
        // Reading a place settles everything above it, so below an unsettled node nothing is settled.
        if (!settled) return;
        settled = false;
        foreach (var child in children) child.Moved();
    }
}

/// <summary>Turning by angles and directions.</summary>
public static class Turn
{
    const float degree = MathF.PI / 180;

    /// <summary>First about z, then about x, then about y.</summary>
    public static Quaternion Of(Vector3 degrees) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees.Y * degree) *
        Quaternion.CreateFromAxisAngle(Vector3.UnitX, degrees.X * degree) *
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees.Z * degree);
    public static Quaternion Of(float x, float y, float z) => Of(new Vector3(x, y, z));

    public static Vector3 Angles(Quaternion turn)
    {
        var right = Vector3.Transform(Vector3.UnitX, turn);
        var up = Vector3.Transform(Vector3.UnitY, turn);
        var forward = Vector3.Transform(Vector3.UnitZ, turn);
        var pitch = MathF.Asin(Math.Clamp(-forward.Y, -1, 1));
        // Looking straight up or down, yaw and roll are one turn; it is told as yaw.
        return MathF.Abs(forward.Y) > 0.99999f
            ? new(Round(pitch), Round(MathF.Atan2(-right.Z, right.X)), 0)
            : new(Round(pitch), Round(MathF.Atan2(forward.X, forward.Z)), Round(MathF.Atan2(right.Y, up.Y)));
    }

    static float Round(float radians) => radians / degree is var degrees && degrees < -1e-4f ? degrees + 360 : MathF.Max(degrees, 0);

    /// <summary>Looks along a direction with the top as near to "up" as possible. No direction gives no turn.</summary>
    public static Quaternion Towards(Vector3 direction, Vector3 up)
    {
        if (direction.LengthSquared() < 1e-10f) return Quaternion.Identity;
        var forward = Vector3.Normalize(direction);
        var right = Vector3.Cross(up, forward);
        if (right.LengthSquared() < 1e-10f)
            right = Vector3.Cross(MathF.Abs(forward.Y) > 0.9f ? Vector3.UnitZ * -MathF.Sign(forward.Y) : Vector3.UnitY, forward);
        right = Vector3.Normalize(right);
        var top = Vector3.Cross(forward, right);
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new(
            right.X, right.Y, right.Z, 0, top.X, top.Y, top.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1)));
    }
}
