using System.Numerics;

namespace Velmora.Engine;

/// <summary>What a camera sees at this moment, worked out once for everything that is drawn through it.</summary>
readonly struct Eye
{
    public readonly Matrix4x4 View;
    public readonly Vector3 Place, Right, Up, Forward;
    /// <summary>The point that faces are seen from; without perspective it lies far behind.</summary>
    public Vector3 From => HasPerspective ? Place : Place - Forward * 1e4f;
    /// <summary>How distances are told to the outlines: by doublings in perspective, by the share of the whole depth without.</summary>
    public readonly Vector2 Steps;
    public bool HasPerspective => Steps.X > 0;
    public readonly int Mask;
    public readonly Light? Light;
    public readonly Air Air;

    public Eye(Camera camera, Drawing drawing)
    {
        View = camera.View * camera.Projection;
        (Place, Mask, Air) = (camera.Node.Position, camera.Mask, camera.Air ?? drawing.Air);
        (Right, Up, Forward) = (camera.Node.Right, camera.Node.Up, camera.Node.Forward);
        Steps = camera.Size > 0 ? new(0, (camera.Far - camera.Near) / camera.Size) : new(3.2f, 0);
        var root = camera.Node.Root;
        foreach (var light in drawing.Lights)
        {
            if ((light.Mask & Mask) == 0) continue;
            Light ??= light;
            // What stands beside the scene brings its own light.
            if (light.Node.Root == root) { Light = light; break; }
        }
    }

    static readonly Air clear = new();

    /// <summary>Straight onto the interface, whose middle is the middle of the world: a canvas 720 high reaches from -1 to 1.</summary>
    public Eye()
    {
        const float deep = 100;
        View = new(Drawing.Height / (float)Drawing.Width, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1 / deep, 0, 0, 0, 0, 1);
        (Place, Steps, Mask, Air) = (new(0, 0, -deep), new(0, 2 * deep), ~0, clear);
        (Right, Up, Forward) = (Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ);
    }

    /// <summary>Where the light comes from: over the viewer's left shoulder when no other is there.</summary>
    public Vector3 Sun => Light is null ? Vector3.Normalize(Up * 0.8f - Forward * 0.75f - Right * 0.45f) : -Light.Node.Forward;

    public Vector3 SunColour => Light is null ? Vector3.One : Light.Colour * Light.Strength;

    /// <summary>How much fog lies before a point, from 0 to 1.</summary>
    public float Fog(Vector3 point) => Math.Clamp((Vector3.Distance(Place, point) - Air.Fog.X) * Air.Fog.Y, 0, 0.85f);

    /// <summary>How far in front the middle of a box lies.</summary>
    public float Distance(in Bounds box) => Vector3.Dot(box.Centre - Place, Forward);

    /// <summary>Whether any of a box may be in the picture.</summary>
    public bool Sees(in Bounds box)
    {
        // Outside when all corners lie beyond one and the same side.
        var beyond = 63;
        for (var i = 0; i < 8 && beyond != 0; i++)
        {
            var corner = new Vector4((i & 1) == 0 ? box.Low.X : box.High.X, (i & 2) == 0 ? box.Low.Y : box.High.Y,
                (i & 4) == 0 ? box.Low.Z : box.High.Z, 1);
            var seen = Vector4.Transform(corner, View);
            beyond &= (seen.X < -seen.W ? 1 : 0) | (seen.X > seen.W ? 2 : 0) | (seen.Y < -seen.W ? 4 : 0) | (seen.Y > seen.W ? 8 : 0)
                | (seen.Z < -seen.W ? 16 : 0) | (seen.Z > seen.W ? 32 : 0);
        }
        return beyond == 0;
    }
}
