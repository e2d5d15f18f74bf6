using SkiaSharp;

namespace Velmora.Engine;

/// <summary>A measure in units, as a share of the smaller side of the box, or both; the share may have an upper bound.</summary>
readonly record struct Length(float Units, float Share = 0, float Most = float.MaxValue)
{
    public float In(SKRect box) => Units + Math.Min(Share * Math.Min(box.Width, box.Height), Most);
}

enum Way { Down, Across, Round }

/// <summary>One shape of a <see cref="Look"/>: a rounded box, or a path.</summary>
sealed class Layer
{
    public Length[] Inset { get; init; } = [default, default, default, default];
    public Length Radius { get; init; }
    public Colour[] Colours { get; init; } = [Colour.White];
    public Way Way { get; init; }
    /// <summary>For round colours: their centre in shares of the box, and how far they reach in shares of its larger side.</summary>
    public SKPoint Centre { get; init; } = new(0.5f, 0.5f);
    public float Far { get; init; } = 0.5f;
    /// <summary>Draws only a line of this width.</summary>
    public Length? Line { get; init; }
    public float Blur { get; init; }
    public SKPoint Shift { get; init; }
    public SKPath? Path
    {
        get;
        init
        {
            field = value;
            // Its own bounds hold the handles of curves too. They are worked out when they are first asked for, and threads share them.
            (_, bounds) = (value?.Bounds, value?.TightBounds ?? default);
        }
    }
    readonly SKRect bounds;
    /// <summary>The point of the box, in shares, from which the path is drawn.</summary>
    public SKPoint At { get; init; }
    /// <summary>
    /// The size of the box for which the path is drawn. With "stretch" what lies right of or
    /// below the middle follows the far edges; otherwise the path grows with the box.
    /// </summary>
    public SKSize For { get; init; }
    public bool Stretch { get; init; }
    /// <summary>The box is an oval.</summary>
    public bool Oval { get; init; }
    /// <summary>Draws only inside the rounded box.</summary>
    public bool Inside { get; init; }

    /// <summary>How far from the sides of the box its columns differ.</summary>
    public Length Side => Path is not null || Oval || Colours.Length > 1 && Way != Way.Down ? new(float.PositiveInfinity) : new(
        MathF.Max(0, MathF.Max(Inset[0].Units, Inset[2].Units)) + Radius.Units + Blur * 1.5f + MathF.Abs(Shift.X) + (Line?.Units ?? 0),
        MathF.Max(Inset[0].Share, Inset[2].Share) + Radius.Share + (Line?.Share ?? 0));

    public float Reach
    {
        get
        {
            var far = Blur * 1.5f + Math.Max(Math.Abs(Shift.X), Math.Abs(Shift.Y)) + Math.Max(0, -Inset.Min(side => side.Units))
                + (Line?.Units ?? 0) / 2 + (Line?.Share ?? 0) * 64;
            if (Path is null || Inside) return far;
            return far + Math.Max(Beyond(At.X, For.Width, bounds.Left, bounds.Right), Beyond(At.Y, For.Height, bounds.Top, bounds.Bottom));

            // Of a box whose size it doesn't know, a path knows only the side from which it is drawn.
            static float Beyond(float at, float size, float from, float to) => Math.Max(0, size > 0
                ? Math.Max(-from - at * size, to - (1 - at) * size) : Math.Max(at == 0 ? -from : 0, at == 1 ? to : 0));
        }
    }

    SKRect Place(SKRect box) => new(box.Left + Inset[0].In(box), box.Top + Inset[1].In(box), box.Right - Inset[2].In(box),
        box.Bottom - Inset[3].In(box));

    /// <summary>What it covers around a box, soft edges included.</summary>
    public SKRect Area(SKRect box)
    {
        var area = Place(box);
        if (Inside) return area;
        if (Path is not null) { using var shape = Shaped(area); area = shape.Bounds; }
        var soft = Blur * 1.5f + (Line?.In(box) ?? 0) / 2 + 1;
        area.Inflate(soft, soft);
        area.Offset(Shift);
        return area;
    }

    public void Draw(SKCanvas canvas, SKRect box)
    {
        var place = Place(box);
        var radius = Math.Clamp(Radius.In(box), 0, Math.Max(0, Math.Min(place.Width, place.Height) / 2));
        if (IsPlain && radius == 0 && place is { Width: > 0, Height: > 0 })
        {
            Gradient.Fill(canvas, place, Colours, Way == Way.Round ? Glow(place) : null);
            return;
        }
        using var shape = Path is null ? null : Shaped(place);
        using var paint = new SKPaint { IsAntialias = true };
        Tint(paint, shape is null || Way == Way.Round ? place : shape.Bounds);
        if (Line is { } line)
            (paint.Style, paint.StrokeWidth, paint.StrokeJoin, paint.StrokeCap) =
                (SKPaintStyle.Stroke, line.In(box), SKStrokeJoin.Round, SKStrokeCap.Round);
        if (Blur > 0) paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Blur / 2);
        canvas.Save();
        var (wide, high) = Oval ? (place.Width / 2, place.Height / 2) : (radius, radius);
        if (Inside) { using var round = new SKRoundRect(place, wide, high); canvas.ClipRoundRect(round, SKClipOperation.Intersect, true); }
        canvas.Translate(Shift);
        // A light in a corner of a page needn't be reckoned out for all of it.
        if (Way == Way.Round && Colours[^1].A == 0) canvas.ClipRect(Glow(place));
        if (shape is null) canvas.DrawRoundRect(place, wide, high, paint); else canvas.DrawPath(shape, paint);
        canvas.Restore();
    }

    /// <summary>Only a box whose colours pass into each other.</summary>
    bool IsPlain => Colours.Length > 1 && Way != Way.Across && Path is null && Line is null && !Oval && Blur == 0 && Shift == default;

    SKRect Glow(SKRect area)
    {
        var (x, y) = (area.Left + area.Width * Centre.X, area.Top + area.Height * Centre.Y);
        var far = Math.Max(area.Width, area.Height) * Far;
        return new(x - far, y - far, x + far, y + far);
    }

    void Tint(SKPaint paint, SKRect area)
    {
        if (Colours.Length == 1) { paint.Color = Colours[0]; return; }
        SKColor[] stops = [.. Colours.Select(colour => (SKColor)colour)];
        paint.Shader = Way switch
        {
            Way.Down => SKShader.CreateLinearGradient(new(area.Left, area.Top), new(area.Left, area.Bottom), stops,
                SKShaderTileMode.Clamp),
            Way.Across => SKShader.CreateLinearGradient(new(area.Left, area.Top), new(area.Right, area.Top), stops,
                SKShaderTileMode.Clamp),
            _ => SKShader.CreateRadialGradient(new(Glow(area).MidX, Glow(area).MidY), Glow(area).Width / 2, stops, SKShaderTileMode.Clamp),
        };
    }

    SKPath Shaped(SKRect box)
    {
        if (!Stretch)
        {
            var grown = For.Width > 0 ? Math.Min(box.Width, box.Height) / Math.Min(For.Width, For.Height) : 1;
            var matrix = SKMatrix.CreateScaleTranslation(grown, grown, box.Left + box.Width * At.X, box.Top + box.Height * At.Y);
            var moved = new SKPath(Path!);
            moved.Transform(in matrix);
            return moved;
        }
        // Points keep their distance to the nearer edge, those in the middle stay there.
        var (more, taller) = (box.Width - For.Width, box.Height - For.Height);
        SKPoint Follow(SKPoint point) => new(
            box.Left + point.X + (point.X == For.Width / 2 ? more / 2 : point.X > For.Width / 2 ? more : 0),
            box.Top + point.Y + (point.Y == For.Height / 2 ? taller / 2 : point.Y > For.Height / 2 ? taller : 0));
        using var builder = new SKPathBuilder();
        using var steps = Path!.CreateIterator(false);
        var p = new SKPoint[4];
        for (var verb = steps.Next(p); verb != SKPathVerb.Done; verb = steps.Next(p))
            switch (verb)
            {
                case SKPathVerb.Move: builder.MoveTo(Follow(p[0])); break;
                case SKPathVerb.Line: builder.LineTo(Follow(p[1])); break;
                case SKPathVerb.Quad: builder.QuadTo(Follow(p[1]), Follow(p[2])); break;
                case SKPathVerb.Conic: builder.ConicTo(Follow(p[1]), Follow(p[2]), steps.ConicWeight()); break;
                case SKPathVerb.Cubic: builder.CubicTo(Follow(p[1]), Follow(p[2]), Follow(p[3])); break;
                case SKPathVerb.Close: builder.Close(); break;
            }
        return builder.Detach();
    }
}
