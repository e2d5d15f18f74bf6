using System.Numerics;

namespace Velmora.Art;

/// <summary>Everything the makers of body, head, clothes and weapons share while one figure is built.</summary>
public sealed class Workbench(Recipe recipe, Skeleton skeleton, float detail)
{
    public Recipe Recipe => recipe;
    public Skeleton Skeleton => skeleton;
    public Measures Measures => skeleton.Measures;
    public List<Part> Parts { get; } = [];

    /// <summary>The body without arms and legs; belts and straps are laid around it.</summary>
    public Sculpture Trunk { get; set; } = new();

    /// <summary>The bare head; the face is drawn on it.</summary>
    public Sculpture Head { get; set; } = new();
    public Paint SkinTone { get; set; }

    /// <summary>Turns clay into a part. The cell size is for the standard hero, in millimetres.</summary>
    public Part Sculpt(Sculpture clay, Paint paint, float millimetres = 24)
    {
        float cell = millimetres / 1000 * detail * Measures.Scale;
        var part = SurfaceNets.Build(clay, cell, paint);
        part.Tolerance = MathF.Max(0.5f * cell, 0.010f * Measures.Scale * detail) * detail * detail;
        Parts.Add(part);
        return part;
    }

    /// <summary>Adds a hard part that is fixed to one joint.</summary>
    public Part Fix(Part part, Joint joint)
    {
        part.Skin = _ => SkinWeights.Only(joint);
        Parts.Add(part);
        return part;
    }

    /// <summary>Adds a soft part; the function says which joints move each point.</summary>
    public Part Hang(Part part, Func<Vector3, SkinWeights> skin)
    {
        part.Skin = skin;
        Parts.Add(part);
        return part;
    }

    /// <summary>A point of the head in units of its radius, measured from the middle of the skull.</summary>
    public Vector3 OnHead(float x, float y, float z)
    {
        float radius = Measures.HeadRadius;
        return skeleton.Position(Joint.Head) + new Vector3(x, y + 0.86f, z) * radius;
    }
}
