using System.Numerics;

namespace Velmora.Art;

/// <summary>Where one prop or ship is put together. Its place in the world comes later.</summary>
public sealed class Workshop
{
    public List<Part> Parts { get; } = [];

    public Part Add(Part part)
    {
        Parts.Add(part);
        return part;
    }

    public Part Box(Vector3 centre, Vector3 halfSize, Paint paint, Vector2? topScale = null, Quaternion? turn = null)
    {
        return Add(Art.Box.Build(centre, halfSize, paint, topScale, turn));
    }

    public Part Pole(Vector3 from, Vector3 to, float fromRadius, float toRadius, Paint paint, int sides = 8)
    {
        return Add(Turned.Pole(from, to, fromRadius, toRadius, sides, paint));
    }

    public void Rope(Vector3 from, Vector3 to, float radius, Paint paint) =>
        Add(new Part { Rope = new(from, to, radius, paint) });

    /// <summary>Turned around an upright axis; rings of (height, radius, paint).</summary>
    public Part Turn(Vector3 foot, int sides, params ReadOnlySpan<(float Height, float Radius, Paint Paint)> rings)
    {
        var profile = new List<Turned.Ring>();
        foreach (var (height, radius, paint) in rings) profile.Add(new Turned.Ring(height, MathF.Max(0.001f, radius), paint));
        return Add(Turned.Build(profile, sides, point => point + foot));
    }

    public Part Sculpt(Sculpture clay, Paint paint, float cell) => Add(SurfaceNets.Build(clay, cell, paint));

    public ModelMesh Finish() => ModelMesh.From(Parts, standsOnGround: true);
}
