using SkiaSharp;

namespace Velmora.Engine;

/// <summary>The small white pictures that particles, trails and shadows are made of.</summary>
public enum Stamp { Dot, Disc, Spark, Star, Ring, Smoke, Slash, Streak, Flame, Drop, Leaf, Coin, Heart, Bubble, Flash, Square, Rays }

static class Stamps
{
    const int Columns = 4, Rows = 5, Cell = 128;

    /// <summary>Left, top, right and bottom of a stamp on the sheet, from 0 to 1.</summary>
    public static SKRect Place(Stamp stamp)
    {
        // A little inside, or neighbours would shine through.
        const float margin = 1f / Cell;
        var (column, row) = ((int)stamp % Columns, (int)stamp / Columns);
        return new((column + margin) / Columns, (row + margin) / Rows, (column + 1 - margin) / Columns, (row + 1 - margin) / Rows);
    }

    public static SKBitmap Draw()
    {
        var sheet = new SKBitmap(new SKImageInfo(Columns * Cell, Rows * Cell, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(SKColors.Transparent);
        foreach (var stamp in Enum.GetValues<Stamp>())
        {
            canvas.Save();
            canvas.Translate(((int)stamp % Columns + 0.5f) * Cell, ((int)stamp / Columns + 0.5f) * Cell);
            // From here a stamp reaches from -1 to 1.
            canvas.Scale(Cell / 2f * 0.94f);
            Draw(canvas, stamp);
            canvas.Restore();
        }
        return sheet;
    }

    static void Draw(SKCanvas canvas, Stamp stamp)
    {
        using var fill = new SKPaint { IsAntialias = true, Color = SKColors.White };
        using var faint = new SKPaint { IsAntialias = true, Color = SKColors.White.WithAlpha(110) };
        using var line = new SKPaint
        {
            IsAntialias = true, Color = SKColors.White, Style = SKPaintStyle.Stroke, StrokeWidth = 0.14f, StrokeCap = SKStrokeCap.Round,
        };
        switch (stamp)
        {
            case Stamp.Dot:
                using (var soft = SKShader.CreateRadialGradient(default, 1,
                    [SKColors.White, SKColors.White.WithAlpha(150), SKColors.White.WithAlpha(0)], [0.1f, 0.45f, 1],
                    SKShaderTileMode.Clamp))
                using (var paint = new SKPaint { Shader = soft }) canvas.DrawCircle(0, 0, 1, paint);
                break;
            case Stamp.Disc: canvas.DrawCircle(0, 0, 0.96f, fill); break;
            case Stamp.Spark: Path(canvas, fill, "M0 -1 Q0.1 -0.1 1 0 Q0.1 0.1 0 1 Q-0.1 0.1 -1 0 Q-0.1 -0.1 0 -1Z"); break;
            case Stamp.Star: Path(canvas, fill, Rays(5, 0.95f, 0.45f)); break;
            case Stamp.Ring: canvas.DrawCircle(0, 0, 0.86f, line); break;
            case Stamp.Smoke:
                // Soft at its edge, so that puffs run into each other.
                using (var soft = SKShader.CreateRadialGradient(default, 1, [SKColors.White, SKColors.White.WithAlpha(0)], [0.55f, 1],
                    SKShaderTileMode.Clamp))
                using (var paint = new SKPaint { Shader = soft })
                    foreach (var (x, y, r) in ((float, float, float)[])[(-0.4f, 0.1f, 0.58f), (0.38f, 0.16f, 0.6f), (0, -0.34f, 0.64f),
                        (0.02f, 0.38f, 0.58f)])
                    {
                        canvas.Save();
                        canvas.Translate(x, y);
                        canvas.Scale(r);
                        canvas.DrawCircle(0, 0, 1, paint);
                        canvas.Restore();
                    }
                break;
            case Stamp.Slash: Path(canvas, fill, "M-0.5 -0.95 Q1.1 -0.6 0.55 0.95 Q0.85 -0.35 -0.5 -0.95Z"); break;
            case Stamp.Streak: Path(canvas, fill, "M0 -1 Q0.16 0.5 0 1 Q-0.16 0.5 0 -1Z"); break;
            case Stamp.Flame:
                Path(canvas, faint, "M0 -1 Q0.2 -0.5 0.55 -0.05 Q0.85 0.6 0 0.95 Q-0.85 0.6 -0.55 0 Q-0.3 -0.1 0 -1Z");
                Path(canvas, fill, "M0 -0.3 Q0.45 0.3 0.3 0.6 Q0 0.95 -0.3 0.6 Q-0.45 0.3 0 -0.3Z");
                break;
            case Stamp.Drop: Path(canvas, fill, "M0 -0.95 Q0.62 0.1 0.55 0.45 A0.56 0.5 0 0 1 -0.55 0.45 Q-0.62 0.1 0 -0.95Z"); break;
            case Stamp.Leaf: Path(canvas, fill, "M0 -0.95 Q0.75 -0.1 0 0.95 Q-0.75 -0.1 0 -0.95Z"); break;
            case Stamp.Coin: canvas.DrawOval(0, 0, 0.9f, 0.9f, faint); canvas.DrawOval(0, 0, 0.66f, 0.66f, fill); break;
            case Stamp.Heart: Path(canvas, fill, "M0 0.9 C-1.5 -0.2 -0.7 -1.1 0 -0.4 C0.7 -1.1 1.5 -0.2 0 0.9Z"); break;
            case Stamp.Bubble: canvas.DrawCircle(0, 0, 0.88f, faint); canvas.DrawCircle(0, 0, 0.88f, line); canvas.DrawCircle(-0.34f,
                -0.36f, 0.16f, fill); break;
            case Stamp.Flash: Path(canvas, fill, Rays(9, 1, 0.5f)); break;
            case Stamp.Rays:
                using (var soft = SKShader.CreateRadialGradient(default, 1,
                    [SKColors.White, SKColors.White.WithAlpha(130), SKColors.White.WithAlpha(0)], [0.2f, 0.6f, 1], SKShaderTileMode.Clamp))
                using (var paint = new SKPaint { IsAntialias = true, Shader = soft }) Path(canvas, paint, Rays(12, 1, 0.18f));
                break;
            case Stamp.Square: canvas.DrawRect(-1, -1, 2, 2, fill); break;
        }
    }

    static void Path(SKCanvas canvas, SKPaint paint, string outline)
    {
        using var path = SKPath.ParseSvgPathData(outline);
        canvas.DrawPath(path, paint);
    }

    static string Rays(int count, float far, float near)
    {
        var path = "M";
        for (var i = 0; i < count * 2; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / count);
            var reach = i % 2 == 0 ? far : near;
            path += $"{sin * reach:0.###} {-cos * reach:0.###} ";
        }
        return path + "Z";
    }
}
