using System.Numerics;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>A flat picture in the world.</summary>
[Scripted]
public sealed class Board : Renderer
{
    public Texture? Texture { get; set; }
    /// <summary>The part of the texture it shows: left, top, right, bottom from 0 to 1.</summary>
    public Vector4 Part { get; set; } = new(0, 0, 1, 1);
    public Vector2 Size { get; set; } = Vector2.One;
    public Vector4 Colour { get; set; } = Vector4.One;
    /// <summary>It always turns to the viewer.</summary>
    public bool FacesViewer { get; set; }

    public override Bounds Bounds => new Bounds(new(-Size / 2, 0), new(Size / 2, 0)).Moved(Node.WorldMatrix);

    internal override void Draw(Quads quads, in Eye eye)
    {
        var texture = Texture ?? SharedMaterial.Texture("_MainTex");
        if (texture is null) return;
        var place = Node.WorldMatrix;
        var (half, middle, scale) = (Size / 2, place.Translation, Node.Scale);
        var across = FacesViewer ? eye.Right * half.X * scale.X : Vector3.TransformNormal(new(half.X, 0, 0), place);
        var up = FacesViewer ? eye.Up * half.Y * scale.Y : Vector3.TransformNormal(new(0, half.Y, 0), place);
        var offset = SharedMaterial.Offset;
        var part = new SKRect(Part.X + offset.X, Part.Y + offset.Y, Part.Z + offset.X, Part.W + offset.Y);
        // What a camera has drawn lies upside down.
        if (texture is Target) (part.Top, part.Bottom) = (1 - part.Top, 1 - part.Bottom);
        quads.Add(middle - across + up, middle + across + up, middle - across - up, middle + across - up, part,
            Quads.Blend(Colour, 0), texture, SharedMaterial.Number("_UseGreyScale"));
    }
}
