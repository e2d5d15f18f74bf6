using SkiaSharp;

namespace Velmora.Art;

/// <summary>Small helpers on which all drawing rests. Paints are given away: the call that draws with one disposes it.</summary>
public static class Brush
{
    public static SKRect Box(float x, float y, float width, float height) => SKRect.Create(x, y, width, height);

    /// <summary>A path from the short notation of vector files: "M0 0 L10 0 Z".</summary>
    public static SKPath Path(FormattableString d) => Path(FormattableString.Invariant(d));
    public static SKPath Path(string d) => SKPath.ParseSvgPathData(d) ?? throw new FormatException($"'{d}' is no path");

    static SKPath Build(Action<SKPathBuilder> draw) { using var builder = new SKPathBuilder(); draw(builder); return builder.Detach(); }
    public static SKPath Round(SKRect box, float radius) => Build(builder => builder.AddRoundRect(box, radius, radius));
    /// <summary>The path mirrored at an upright line.</summary>
    public static SKPath Mirror(this SKPath path, float x) =>
        Build(builder => builder.AddPath(path, new SKMatrix(-1, 0, 2 * x, 0, 1, 0, 0, 0, 1)));

    public static SKColor Mix(this SKColor a, SKColor b, float t) => new(
        (byte)(a.Red + (b.Red - a.Red) * t), (byte)(a.Green + (b.Green - a.Green) * t),
        (byte)(a.Blue + (b.Blue - a.Blue) * t), (byte)(a.Alpha + (b.Alpha - a.Alpha) * t));
    public static SKColor Lighter(this SKColor colour, float t) => colour.Mix(SKColors.White.WithAlpha(colour.Alpha), t);
    /// <summary>Darker, and a little bluer, as shadows by the sea are.</summary>
    public static SKColor Darker(this SKColor colour, float t) => colour.Mix(new SKColor(22, 20, 58, colour.Alpha), t);
    public static SKColor Clear(this SKColor colour, float alpha) => colour.WithAlpha((byte)(alpha * 255));

    public static SKPaint Flat(SKColor colour) => new() { IsAntialias = true, Color = colour };
    /// <summary>Colours from top to bottom of a box.</summary>
    public static SKPaint Down(SKRect box, params SKColor[] colours) => new()
    {
        IsAntialias = true,
        Shader = SKShader.CreateLinearGradient(new(box.Left, box.Top), new(box.Left, box.Bottom), colours, null, SKShaderTileMode.Clamp),
    };
    public static SKPaint Glow(float x, float y, float radius, params SKColor[] colours) => new()
    {
        IsAntialias = true,
        Shader = SKShader.CreateRadialGradient(new(x, y), radius, colours, null, SKShaderTileMode.Clamp),
    };
    public static SKPaint Pen(SKColor colour, float width) => new()
    {
        IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = width, Color = colour, StrokeJoin = SKStrokeJoin.Round,
        StrokeCap = SKStrokeCap.Round,
    };

    public static void Fill(this SKCanvas canvas, SKRect box, float radius, SKPaint paint)
    {
        canvas.DrawRoundRect(box, radius, radius, paint);
        paint.Dispose();
    }
    public static void Fill(this SKCanvas canvas, SKPath path, SKPaint paint) { canvas.DrawPath(path, paint); paint.Dispose(); }
    public static void Fill(this SKCanvas canvas, string d, SKPaint paint) { using var path = Path(d); canvas.Fill(path, paint); }
    public static void Fill(this SKCanvas canvas, FormattableString d, SKPaint paint) =>
        canvas.Fill(FormattableString.Invariant(d), paint);
    public static void Dot(this SKCanvas canvas, float x, float y, float radius, SKPaint paint)
    {
        canvas.DrawCircle(x, y, radius, paint);
        paint.Dispose();
    }
    public static void Oval(this SKCanvas canvas, float x, float y, float wide, float high, SKPaint paint)
    {
        canvas.DrawOval(x, y, wide, high, paint);
        paint.Dispose();
    }

    /// <summary>Draws moved, scaled and turned.</summary>
    public static void At(this SKCanvas canvas, float x, float y, float scale, Action draw, float degrees = 0)
    {
        canvas.Save();
        canvas.Translate(x, y);
        canvas.RotateDegrees(degrees);
        canvas.Scale(scale);
        draw();
        canvas.Restore();
    }

    /// <summary>Draws only what lies inside a path.</summary>
    public static void Within(this SKCanvas canvas, SKPath clip, Action draw)
    {
        canvas.Save();
        canvas.ClipPath(clip, SKClipOperation.Intersect, true);
        draw();
        canvas.Restore();
    }

    /// <summary>A finished picture of this size, ready for a package.</summary>
    public static byte[] Png(int width, int height, Action<SKCanvas> draw)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        draw(surface.Canvas);
        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }
}
