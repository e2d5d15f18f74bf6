using System.Numerics;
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

    /// <summary>The same, but nothing is kept for the next time, so it may be done on any thread.</summary>
    internal abstract void DrawAnew(SKCanvas canvas, SKRect place, SKPaint paint);

    /// <summary>The same picture for surfaces in the world, with room for what reaches beyond its rectangle.</summary>
    public Texture ToTexture(int width, int height) =>
        ToTexture(width, height, (canvas, place, paint) => Draw(canvas, place, paint, 1));
    /// <summary>The same in its own size, on any thread, such as one that reads a template.</summary>
    internal Texture ToTexture() => ToTexture((int)Size.Width, (int)Size.Height, DrawAnew);

    Texture ToTexture(int width, int height, Action<SKCanvas, SKRect, SKPaint> draw)
    {
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var pixels = SKData.Create(info.BytesSize64);
        Paint(info, pixels.Data, canvas =>
        {
            using var paint = new SKPaint { IsAntialias = true };
            draw(canvas, Within(width, height), paint);
        });
        return new(SKImage.FromPixels(info, pixels));
    }

    /// <summary>
    /// Fills pixels for OpenGL, which likes red first. Skia paints several times faster in the order that its platform likes.
    /// </summary>
    private protected static void Paint(SKImageInfo info, nint pixels, Action<SKCanvas> draw)
    {
        using var surface = SKSurface.Create(info.WithColorType(SKImageInfo.PlatformColorType), pixels);
        surface.Canvas.Clear(SKColors.Transparent);
        draw(surface.Canvas);
        if (SKImageInfo.PlatformColorType == SKColorType.Bgra8888) SKSwizzle.SwapRedBlue(pixels, info.Width * info.Height);
    }

    /// <summary>Its place in a texture of this size. Of one as large as a page nothing is seen beyond the edges.</summary>
    private protected SKRect Within(int width, int height)
    {
        var room = width < Drawing.Width || height < Drawing.Height ? Reach : 0;
        return SKRect.Inflate(new(0, 0, width, height), -room, -room);
    }

    /// <summary>A file that ends in ".look" only says that the kit draws a sprite of this name.</summary>
    [AssetKind(typeof(Sprite), ".png", ".webp", ".jpg", ".look")]
    internal static Asset Read(AssetSource source) =>
        !source.Path.EndsWith(".look", StringComparison.OrdinalIgnoreCase) ? new Bitmap(source.Bytes, source.ToString())
        : Kit.Current.Look(source.Name)?.Twin() ?? throw new KeyNotFoundException($"the kit has no look {source.Name}");
}

/// <summary>A sprite made of pixels. They are read when it is first drawn: most pages name more pictures than they show at once.</summary>
public sealed class Bitmap : Sprite
{
    static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear);
    readonly Lazy<SKImage> image;
    /// <summary>The same picture at half of its size, at a quarter, and so on.</summary>
    readonly List<SKImage> smaller = [];

    public Bitmap(byte[] file, string name = "a picture")
    {
        var coded = SKData.CreateCopy(file);
        using (var codec = SKCodec.Create(coded) ?? throw new InvalidDataException($"{name} is no picture")) Size = codec.Info.Size;
        image = new(() => { using (coded) return Read(coded); });
    }

    // Skia's own way to an image takes three times as long: it brings every colour to a space in which it is already.
    static SKImage Read(SKData coded)
    {
        using var codec = SKCodec.Create(coded);
        var info = codec.Info;
        var alpha = info.IsOpaque ? SKAlphaType.Opaque : SKAlphaType.Premul;
        var space = info.ColorSpace is { IsSrgb: false } ? SKColorSpace.CreateSrgb() : null;
        using var pixels = new SKBitmap(new(info.Width, info.Height, SKImageInfo.PlatformColorType, alpha, space),
            SKBitmapAllocFlags.ZeroPixels);
        codec.GetPixels(pixels.Info, pixels.GetPixels());
        pixels.SetImmutable();
        return SKImage.FromBitmap(pixels);
    }

    public override SKSize Size { get; }
    /// <summary>Reads what will be drawn in a moment, side by side.</summary>
    internal static void ReadAhead(IEnumerable<Picture> pictures)
    {
        foreach (var picture in pictures)
            if (picture.Shown is Bitmap { image: { IsValueCreated: false } image }) Task.Run(() => image.Value);
    }

    internal override void Draw(SKCanvas canvas, SKRect place, SKPaint paint, float scale)
    {
        var matrix = canvas.TotalMatrix;
        var seen = new SKSize(place.Width * new Vector2(matrix.ScaleX, matrix.SkewY).Length(),
            place.Height * new Vector2(matrix.SkewX, matrix.ScaleY).Length());
        canvas.DrawImage(Least(seen), place, smooth, paint);
    }

    internal override void DrawAnew(SKCanvas canvas, SKRect place, SKPaint paint) => canvas.DrawImage(image.Value, place, smooth, paint);

    /// <summary>
    /// The smallest one that has all the pixels that are seen. Left to OpenGL, this would take a page's first picture longer.
    /// </summary>
    SKImage Least(SKSize seen)
    {
        var least = image.Value;
        for (var half = 0; least.Width > 1 && least.Height > 1
            && least.Width >= 2 * seen.Width && least.Height >= 2 * seen.Height; half++)
        {
            if (half == smaller.Count) smaller.Add(Half(least));
            least = smaller[half];
        }
        return least;
    }

    static SKImage Half(SKImage whole)
    {
        using var pixels = new SKBitmap(whole.Info.WithSize(whole.Width / 2, whole.Height / 2));
        whole.ScalePixels(pixels.PeekPixels(), smooth);
        pixels.SetImmutable();
        return SKImage.FromBitmap(pixels);
    }

    protected override void Release()
    {
        if (image.IsValueCreated) image.Value.Dispose();
        foreach (var half in smaller) half.Dispose();
        smaller.Clear();
    }
}
