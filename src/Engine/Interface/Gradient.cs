using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>
/// Fills a box with colours that pass into each other. Skia reckons them out anew for each point: that took most of the time
/// in which the ground of a page was painted.
/// </summary>
static unsafe class Gradient
{
    /// <summary>More shades than a screen can show.</summary>
    const int shades = 2048;
    /// <summary>So many rows at a time stay near the processor.</summary>
    const int rows = 16;

    /// <param name="light">Colours go from its middle to its sides; without it, from the top of the box to its foot.</param>
    public static void Fill(SKCanvas canvas, SKRect box, Colour[] colours, SKRect? light)
    {
        var whole = canvas.TotalMatrix.MapRect(light ?? box);
        canvas.Save();
        canvas.ClipRect(box, SKClipOperation.Intersect, true);
        // A light in a corner of a page needn't be reckoned out for all of it.
        if (light is { } lit && colours[^1].A == 0) canvas.ClipRect(lit);
        if (canvas.GetDeviceClipBounds(out var seen))
        {
            var palette = Palette(colours);
            canvas.ResetMatrix();
            using var some = new SKBitmap(seen.Width, Math.Min(rows, seen.Height), SKImageInfo.PlatformColorType, SKAlphaType.Premul);
            for (var top = seen.Top; top < seen.Bottom; top += rows)
            {
                for (var row = 0; row < some.Height; row++)
                {
                    var y = top + row + 0.5f;
                    var line = new Span<uint>((void*)some.GetAddress(0, row), some.Width);
                    if (light is null) line.Fill(palette[(int)(Math.Clamp((y - whole.Top) / whole.Height, 0, 1) * (shades - 1))]);
                    else Round(line, seen.Left + 0.5f - whole.MidX, y - whole.MidY, whole.Width / 2, palette);
                }
                some.NotifyPixelsChanged();
                canvas.DrawBitmap(some, seen.Left, top, SKSamplingOptions.Default);
            }
        }
        canvas.Restore();
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Round(Span<uint> line, float x, float y, float far, uint[] palette)
    {
        var fine = (shades - 1) / far;
        for (var i = 0; i < line.Length; i++, x++) line[i] = palette[(int)MathF.Min(MathF.Sqrt(x * x + y * y) * fine, shades - 1)];
    }

    static uint[] Palette(Colour[] colours)
    {
        var bgra = SKImageInfo.PlatformColorType == SKColorType.Bgra8888;
        var palette = new uint[shades];
        for (var i = 0; i < shades; i++)
        {
            var at = i * (colours.Length - 1f) / (shades - 1);
            var before = Math.Min((int)at, colours.Length - 2);
            var colour = colours[before].Mix(colours[before + 1], at - before);
            var (first, third) = bgra ? (colour.B, colour.R) : (colour.R, colour.B);
            palette[i] = Part(first) | Part(colour.G) << 8 | Part(third) << 16 | Part(1) << 24;
            uint Part(float share) => (uint)(share * colour.A * 255 + 0.5f);
        }
        return palette;
    }
}
