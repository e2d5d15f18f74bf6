using SkiaSharp;

namespace Velmora.Engine;

/// <summary>A sprite drawn from layers of shapes, as the kit describes it. What was drawn once in a size is kept.</summary>
public sealed class Look : Sprite
{
    // As much as so many pictures of the whole window may be kept.
    const int most = 4;
    // In pixels; smaller ones aren't worth the parting.
    const int strip = 60_000;
    static readonly LinkedList<(Look Look, (int, int, int) Key, SKImage Image)> used = [];
    static long held, room;

    readonly Dictionary<(int, int, int), LinkedListNode<(Look, (int, int, int), SKImage)>> drawn = [];
    internal List<Layer> Layers { get; init; } = [];
    internal SKSize Usual { get; init; } = new(48, 48);
    public override SKSize Size => Usual;
    internal override float Reach => reach ??= Layers.Select(layer => layer.Reach).DefaultIfEmpty(0).Max();
    float? reach;

    internal override void Draw(SKCanvas canvas, SKRect place, SKPaint paint, float scale)
    {
        if (IsNothing(place.Size)) return;
        var key = Key(place.Size, scale);
        var image = Find(key) ?? Keep(key, Paint(key, scale));
        var margin = Margin(place.Size);
        canvas.DrawImage(image, SKRect.Create(place.Left - margin, place.Top - margin, image.Width / scale, image.Height / scale),
            new SKSamplingOptions(SKFilterMode.Linear), paint);
    }

    // Beyond the ground of a whole page nothing is seen.
    float Margin(SKSize size) => size.Width > Drawing.Width - 4 && size.Height > Drawing.Height - 4 ? 0 : MathF.Ceiling(Reach) + 1;
    static bool IsNothing(SKSize size) => size.Width < 0.5f || size.Height < 0.5f;
    // Eighths of a pixel are not seen, and a growing box would fill the memory with them.
    static (int, int, int) Key(SKSize size, float scale) =>
        ((int)MathF.Round(size.Width * 2), (int)MathF.Round(size.Height * 2), (int)MathF.Round(scale * 64));

    /// <summary>Draws what will be needed in a moment, side by side: a page that opens needs much at once.</summary>
    internal static void Prepare(IEnumerable<(Look Look, SKSize Size)> wanted, float scale)
    {
        var missing = new HashSet<(Look Look, (int, int, int) Key)>();
        foreach (var (look, size) in wanted)
            if (!IsNothing(size) && Key(size, scale) is var key && !look.drawn.ContainsKey(key)) missing.Add((look, key));
        if (missing.Count < 2) return;
        foreach (var (look, key, image) in missing.AsParallel().Select(one => (one.Look, one.Key, one.Look.Paint(one.Key, scale)))
            .ToArray()) look.Keep(key, image);
    }

    SKImage? Find((int, int, int) key)
    {
        if (!drawn.TryGetValue(key, out var entry)) return null;
        used.Remove(entry);
        used.AddLast(entry);
        return entry.Value.Item3;
    }

    SKImage Paint((int Width, int Height, int) key, float scale)
    {
        var box = new SKRect(0, 0, key.Width / 2f, key.Height / 2f);
        var margin = Margin(box.Size);
        var (width, height) = ((int)MathF.Ceiling((box.Width + margin * 2) * scale),
            (int)MathF.Ceiling((box.Height + margin * 2) * scale));
        using var pixels = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul),
            SKBitmapAllocFlags.ZeroPixels);
        // A large one, such as the ground of a page, is painted in strips, one beside the other.
        var strips = Math.Clamp(width * height / strip, 1, Environment.ProcessorCount);
        if (strips == 1) Part(0, height); else Parallel.For(0, strips, i => Part(height * i / strips, height * (i + 1) / strips));
        pixels.SetImmutable();
        return SKImage.FromBitmap(pixels);

        void Part(int from, int to)
        {
            using var surface = SKSurface.Create(pixels.Info.WithSize(width, to - from), pixels.GetAddress(0, from), pixels.RowBytes);
            surface.Canvas.Translate(0, -from);
            surface.Canvas.Scale(scale);
            surface.Canvas.Translate(margin, margin);
            Paint(surface.Canvas, box);
        }
    }

    SKImage Keep((int, int, int) key, SKImage image)
    {
        held += image.Info.BytesSize64;
        drawn[key] = used.AddLast((this, key, image));
        room = Math.Max(room, (long)(most * MathF.Pow(key.Item3 / 64f, 2) * Drawing.Width * Drawing.Height) * image.Info.BytesPerPixel);
        while (held > room && used.First is { } oldest && oldest != used.Last) oldest.Value.Look.Drop(oldest.Value.Key);
        return image;
    }

    void Drop((int, int, int) key)
    {
        if (!drawn.Remove(key, out var entry)) return;
        used.Remove(entry);
        held -= entry.Value.Item3.Info.BytesSize64;
        entry.Value.Item3.Dispose();
    }

    /// <summary>The same drawing as an asset of its own.</summary>
    internal Look Twin() =>
        new() { Layers = Layers, Usual = Usual, Ink = Ink, Rim = Rim, Sink = Sink, Pressed = Pressed, Disabled = Disabled };

    internal void Paint(SKCanvas canvas, SKRect box) { foreach (var layer in Layers) layer.Draw(canvas, box); }
    protected override void Release() { foreach (var key in drawn.Keys.ToArray()) Drop(key); }
}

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
    // Its bounds are worked out when they are first asked for, and threads share them.
    public SKPath? Path { get; init { field = value; _ = value?.Bounds; } }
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

    public float Reach
    {
        get
        {
            var far = Blur * 1.5f + Math.Max(Math.Abs(Shift.X), Math.Abs(Shift.Y)) + Math.Max(0, -Inset.Min(side => side.Units))
                + (Line?.Units ?? 0) / 2 + (Line?.Share ?? 0) * 64;
            if (Path is null || Inside) return far;
            var bounds = Path.Bounds;
            var (width, height) = Stretch ? (For.Width, For.Height) : (0, 0);
            var beyond = Math.Max(Math.Max(At.X == 0 || Stretch ? -bounds.Left : 0, At.Y == 0 || Stretch ? -bounds.Top : 0),
                Math.Max(At.X == 1 || Stretch ? bounds.Right - width : 0, At.Y == 1 || Stretch ? bounds.Bottom - height : 0));
            return far + Math.Max(0, beyond);
        }
    }

    public void Draw(SKCanvas canvas, SKRect box)
    {
        var place = new SKRect(box.Left + Inset[0].In(box), box.Top + Inset[1].In(box), box.Right - Inset[2].In(box),
            box.Bottom - Inset[3].In(box));
        var radius = Math.Clamp(Radius.In(box), 0, Math.Max(0, Math.Min(place.Width, place.Height) / 2));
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
        if (shape is null) canvas.DrawRoundRect(place, wide, high, paint); else canvas.DrawPath(shape, paint);
        canvas.Restore();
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
            _ => SKShader.CreateRadialGradient(new(area.Left + area.Width * Centre.X, area.Top + area.Height * Centre.Y),
                Math.Max(area.Width, area.Height) * Far, stops, SKShaderTileMode.Clamp),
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
