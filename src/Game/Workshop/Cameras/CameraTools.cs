using System.Numerics;

namespace Velmora.Game;

/// <summary>How a camera follows its focus: freely, at its own height, from its own place, or not at all.</summary>
public enum CameraLockMode { None, Y, Position, All }

/// <summary>A box in the space of its node.</summary>
public sealed class BoxVolume : Component
{
    public Vector3 Centre { get; set; }
    public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>The upright box around it in the world.</summary>
    public (Vector3 Least, Vector3 Most) Bounds
    {
        get
        {
            var (least, most) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
            for (var i = 0; i < 8; i++)
            {
                var corner = Node.ToWorld(Centre + new Vector3((i & 1) - 0.5f, (i >> 1 & 1) - 0.5f, (i >> 2) - 0.5f) * Size);
                (least, most) = (Vector3.Min(least, corner), Vector3.Max(most, corner));
            }
            return (least, most);
        }
    }

    /// <summary>Its edges, for whoever builds with it.</summary>
    internal void Outline(Gizmos gizmos, Colour colour)
    {
        var (low, high) = Bounds;
        Vector3 Corner(int i) => new((i & 1) == 0 ? low.X : high.X, (i & 2) == 0 ? low.Y : high.Y, (i & 4) == 0 ? low.Z : high.Z);
        for (var i = 0; i < 8; i++)
            foreach (var side in new[] { 1, 2, 4 })
                if ((i & side) == 0) gizmos.Draw(Corner(i), Corner(i | side), colour);
    }
}

/// <summary>A battle field as a camera sees it.</summary>
/// <param name="Focus">Above the middle of its floor.</param>
/// <param name="Seen">Where the view meets the upright plane through that point.</param>
readonly record struct CameraField(
    Vector3 Position, Vector3 Centre, Vector3 Size, Vector3 Forward, Vector3 Up, Vector3 Right, Vector3 Focus, Vector3 Seen)
{
    const float eyes = 1.5f, flat = 1e-5f;

    public Vector3 Offset => Position - Seen;

    /// <summary>None for a camera that looks along that plane.</summary>
    public static CameraField? Of(Camera camera, BoxVolume box)
    {
        var (position, ahead, field) = (camera.Node.Position, camera.Node.Forward, box.Node);
        var (centre, forward, up) = (field.Position + box.Centre, field.Forward, field.Up);
        var right = Vector3.Cross(forward, up);
        var focus = centre + up * (eyes - box.Size.Y / 2);
        var slope = Vector3.Dot(right, ahead);
        if (MathF.Abs(slope) < flat) return null;
        var seen = position + ahead * (Vector3.Dot(right, focus - position) / slope);
        return new(position, centre, box.Size, forward, up, right, focus, seen);
    }
}

static class CameraSteps
{
    const float radians = 0.017453292f;

    public static float Angle(Vector3 a, Vector3 b) =>
        MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / MathF.Max(a.Length() * b.Length(), 1e-9f), -1, 1)) / radians;

    /// <summary>Turns a direction towards another one by at most some degrees, and brings its length nearer.</summary>
    public static Vector3 Turned(Vector3 from, Vector3 to, float degrees, float longer)
    {
        var (length, between) = (Approach(from.Length(), to.Length(), longer), Angle(from, to));
        if (from.Length() < 1e-6f || to.Length() < 1e-6f || between <= degrees) return Direction(to.Length() < 1e-6f ? from : to) * length;
        var axis = Vector3.Cross(from, to);
        if (axis.LengthSquared() < 1e-10f) axis = Vector3.UnitY;
        return Vector3.Transform(Direction(from), Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), degrees * radians)) * length;

        static Vector3 Direction(Vector3 v) => v.Length() < 1e-6f ? Vector3.Zero : Vector3.Normalize(v);
    }

    public static float Approach(float from, float to, float most) =>
        MathF.Abs(to - from) <= most ? to : from + MathF.Sign(to - from) * most;
}
