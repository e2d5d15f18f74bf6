using SkiaSharp;

namespace Velmora.Engine;

/// <summary>A picture for the interface: pixels from a package, or a drawing that is sharp at any size.</summary>
[Scripted]
public abstract class Sprite : Asset
{
    /// <summary>Its own size in units of the page.</summary>
    public abstract SKSize Size { get; }
    /// <summary>The colour of a text that stands on it; none when it does not care.</summary>
    public Colour? Ink { get; init; }
    /// <summary>The rim of such a text.</summary>
    public Colour? Rim { get; init; }
    /// <summary>How far what stands on it sinks when it is pressed.</summary>
    public float Sink { get; init; }
    /// <summary>What stands in for it while it is pressed, and while it cannot be used.</summary>
    public Sprite? Pressed { get; set; }
    public Sprite? Disabled { get; set; }

    /// <summary>Draws it into a rectangle. The scale tells how many pixels a unit has.</summary>
    internal abstract void Draw(SKCanvas canvas, SKRect place, SKPaint paint, float scale);
    /// <summary>How far it reaches beyond its rectangle: shadows and rims.</summary>
    internal virtual float Reach => 0;

    /// <summary>The same picture for surfaces in the world, with room for what reaches beyond its rectangle.</summary>
    public Texture ToTexture(int width, int height)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var paint = new SKPaint { IsAntialias = true };
        Draw(surface.Canvas, SKRect.Inflate(new(0, 0, width, height), -Reach, -Reach), paint, 1);
        return new(surface.Snapshot());
    }

    /// <summary>A file that ends in ".look" only says that the kit draws a sprite of this name.</summary>
    [AssetKind(typeof(Sprite), ".png", ".webp", ".jpg", ".look")]
    internal static Asset Read(AssetSource source) =>
        !source.Path.EndsWith(".look", StringComparison.OrdinalIgnoreCase) ? new Bitmap(source.Bytes, source.ToString())
        : Kit.Current.Look(source.Name)?.Twin() ?? throw new KeyNotFoundException($"the kit has no look {source.Name}");
}

/// <summary>A sprite made of pixels. The corners inside its borders keep their shape when it is stretched.</summary>
public sealed class Bitmap : Sprite
{
    static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);
    readonly SKImage image;

    public Bitmap(byte[] file, string name = "a picture")
    {
        using var coded = SKImage.FromEncodedData(file) ?? throw new InvalidDataException($"{name} is no picture");
        image = coded.ToRasterImage(true);
    }
    public Bitmap(SKImage image) => this.image = image;

    /// <summary>Widths of the left, upper, right and lower border in pixels; nothing for a plain picture.</summary>
    public SKRectI Border { get; init; }
    /// <summary>Pixels in one unit of the page.</summary>
    public float Density { get; init; } = 1;
    public override SKSize Size => new(image.Width / Density, image.Height / Density);
    public SKImage Image => image;

    internal override void Draw(SKCanvas canvas, SKRect place, SKPaint paint, float scale)
    {
        if (Border == SKRectI.Empty) { canvas.DrawImage(image, place, smooth, paint); return; }
        var middle = new SKRectI(Border.Left, Border.Top, image.Width - Border.Right, image.Height - Border.Bottom);
        canvas.Save();
        canvas.Translate(place.Left, place.Top);
        canvas.Scale(1 / Density);
        canvas.DrawImageNinePatch(image, middle, new(0, 0, place.Width * Density, place.Height * Density), SKFilterMode.Linear, paint);
        canvas.Restore();
    }

    protected override void Release() => image.Dispose();
}
