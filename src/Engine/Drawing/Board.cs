using System.Numerics;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>A flat picture in the world.</summary>
[Scripted]
public sealed class Board : Renderer
{
    public Texture? Texture { get; set; }
    /// <summary>Shows a sprite that goes on beyond its edges, so that it can pass by.</summary>
    public Sprite? Sprite
    {
        get;
        set
        {
            field = value;
            Texture = value?.ToTexture();
            Texture?.Repeats = true;
        }
    }
    /// <summary>What it shows without a texture.</summary>
    public Stamp Stamp { get; set; } = Stamp.Square;
    /// <summary>Where its middle lies beside the node.</summary>
    public Vector3 Place { get; set; }
    /// <summary>The part of the texture it shows: left, top, right, bottom from 0 to 1.</summary>
    public Vector4 Part { get; set; } = new(0, 0, 1, 1);
    public Vector2 Size { get; set; } = Vector2.One;
    public Colour Colour { get; set; } = Colour.White;
    /// <summary>0 covers what lies behind, 1 only adds light.</summary>
    public float Glow { get; set; }
    /// <summary>It always turns to the viewer.</summary>
    public bool FacesViewer { get; set; }

    public override Bounds Bounds =>
        new Bounds(Place - new Vector3(Size / 2, 0), Place + new Vector3(Size / 2, 0)).Moved(Node.WorldMatrix);

    internal override void Draw(Quads quads, in Eye eye)
    {
        if (Colour.A <= 0) return;
        var texture = Texture ?? SharedMaterial.Texture("_MainTex");
        var place = Node.WorldMatrix;
        var (half, middle, scale) = (Size / 2, Vector3.Transform(Place, place), Node.Scale);
        var across = FacesViewer ? eye.Right * half.X * scale.X : Vector3.TransformNormal(new(half.X, 0, 0), place);
        var up = FacesViewer ? eye.Up * half.Y * scale.Y : Vector3.TransformNormal(new(0, half.Y, 0), place);
        var offset = SharedMaterial.Offset;
        var part = texture is null ? Stamps.Place(Stamp)
            : new SKRect(Part.X + offset.X, Part.Y + offset.Y, Part.Z + offset.X, Part.W + offset.Y);
        // What a camera has drawn lies upside down.
        if (texture is Target) (part.Top, part.Bottom) = (1 - part.Top, 1 - part.Bottom);
        quads.Add(middle - across + up, middle + across + up, middle - across - up, middle + across - up, part,
            Quads.Blend(new(Colour.R, Colour.G, Colour.B, Colour.A), Glow), texture, SharedMaterial.Number("_UseGreyScale"));
    }
}
