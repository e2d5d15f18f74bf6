using SkiaSharp;

namespace Velmora.Engine;

/// <summary>A sprite drawn from layers of shapes, as the kit describes it. What was drawn once in a size is kept.</summary>
public sealed class Look : Sprite
{
    // As much as so many pictures of the whole window may be kept.
    const int most = 4;
    // In milliseconds.
    const long patience = 3000;
    // In pixels; smaller ones aren't worth the parting.
    const int strip = 60_000;
    // A picture that would hardly become narrower is drawn as a whole.
    const float worth = 0.8f;
    /// <summary>What was drawn, and when it was last shown.</summary>
    sealed record Drawn(Look Look, Print Print, SKImage Image)
    {
        /// <summary>What the picture shows of its box, and around it.</summary>
        public SKRect Area { get; } = Print.Seen ?? Look.Area(Print.Box);
        public long Shown = Environment.TickCount64;
    }
    static readonly LinkedList<Drawn> used = [];
    /// <summary>A picture that somebody needs, or will need.</summary>
    sealed record Wanted(Look Look, Print Print);
    /// <summary>What is being drawn before it is needed.</summary>
    static readonly Dictionary<Wanted, Task<SKImage>> ahead = [];
    static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear);
    static long held, room;
    static float lately = 1;

    readonly Dictionary<Print, LinkedListNode<Drawn>> drawn = [];
    internal List<Layer> Layers { get; init; } = [];
    internal SKSize Usual { get; init; } = new(48, 48);
    public override SKSize Size => Usual;
    internal override float Reach => reach ??= Most(layer => layer.Reach);
    float? reach;
    /// <summary>How far from its sides one column differs from the next.</summary>
    Length Side => side ??= new(Most(layer => layer.Side.Units), Most(layer => layer.Side.Share));
    Length? side;
    float Most(Func<Layer, float> measure) => Layers.Select(measure).DefaultIfEmpty().Max();

    internal override void Draw(SKCanvas canvas, SKRect place, SKPaint paint, float scale)
    {
        if (IsNothing(place.Size)) return;
        var size = Least(place.Size);
        var key = Key(size, scale);
        var made = Find(key) ?? Keep(key, Paint(key, scale));
        var (image, area) = (made.Image, made.Area);
        scale = Fine(size, scale);
        var (left, top) = (place.Left + area.Left, place.Top + area.Top);
        if (size == place.Size)
        {
            canvas.DrawImage(image, SKRect.Create(left, top, image.Width / scale, image.Height / scale), smooth, paint);
            return;
        }
        // The column in the middle stands for all that lie between the sides.
        var column = (int)((size.Width / 2 - area.Left) * scale);
        var middle = new SKRectI(column, 0, column + 1, image.Height);
        canvas.Save();
        canvas.Translate(left, top);
        canvas.Scale(1 / scale);
        var whole = SKRect.Create((place.Width - size.Width) * scale + image.Width, image.Height);
        canvas.DrawImageNinePatch(image, middle, whole, SKFilterMode.Linear, paint);
        canvas.Restore();
    }

    /// <summary>Covers a box with a picture that is larger.</summary>
    internal void Cover(SKCanvas canvas, SKRect box, SKSize whole, SKPaint paint, float scale)
    {
        if (IsNothing(box.Size)) return;
        var key = Key(whole, scale, box.Size);
        var image = (Find(key) ?? Keep(key, Paint(key, scale))).Image;
        canvas.DrawImage(image, SKRect.Create(box.Left, box.Top, image.Width / scale, image.Height / scale), smooth, paint);
    }

    /// <summary>The narrowest size that has the same sides. Surfaces of all widths share its picture.</summary>
    SKSize Least(SKSize size)
    {
        var least = 2 * MathF.Ceiling(Side.In(SKRect.Create(size))) + 4;
        // Shares are those of the smaller side, which has to stay the smaller one.
        if (Side.Share > 0) least = MathF.Max(least, size.Height);
        return least < size.Width * worth ? size with { Width = least } : size;
    }

    /// <summary>A box with all that reaches over its edges. Beyond what is as wide or high as a page nothing is seen.</summary>
    SKRect Area(SKRect box)
    {
        var area = Layers.Aggregate(box, (all, layer) => SKRect.Union(all, layer.Area(box)));
        if (box.Width > Drawing.Width - 4) (area.Left, area.Right) = (box.Left, box.Right);
        if (box.Height > Drawing.Height - 4) (area.Top, area.Bottom) = (box.Top, box.Bottom);
        return new(MathF.Floor(area.Left), MathF.Floor(area.Top), MathF.Ceiling(area.Right), MathF.Ceiling(area.Bottom));
    }
    // What is much larger than the window is soft light, and needs no more pixels than the window has.
    static float Fine(SKSize size, float scale)
    {
        const float window = Drawing.Width * Drawing.Height;
        var windows = size.Width * size.Height / window;
        return windows < 4 ? scale : scale / MathF.Sqrt(windows);
    }
    static bool IsNothing(SKSize size) => size.Width < 0.5f || size.Height < 0.5f;
    // Eighths of a pixel are not seen, and a growing box would fill the memory with them.
    static Print Key(SKSize size, float scale, SKSize seen = default)
    {
        static int Half(float length) => (int)MathF.Round(length * 2);
        return new(Half(size.Width), Half(size.Height), (int)MathF.Round(scale * 64), Half(seen.Width), Half(seen.Height));
    }

    /// <summary>One of its pictures, measured in halves of a unit.</summary>
    readonly record struct Print(int Width, int Height, int Scale, int SeenWidth, int SeenHeight)
    {
        public SKRect Box => new(0, 0, Width / 2f, Height / 2f);
        /// <summary>Of one that is too large for its place, the part that is seen: the middle of its foot.</summary>
        public SKRect? Seen => SeenWidth == 0 ? null
            : SKRect.Create((Width - SeenWidth) / 4f, (Height - SeenHeight) / 2f, SeenWidth / 2f, SeenHeight / 2f);
    }

    /// <summary>Draws what will be needed in a moment, side by side: a page that opens needs much at once.</summary>
    internal static void Prepare(IEnumerable<(Look Look, SKSize Size, SKSize Seen)> wanted, float scale)
    {
        lately = scale;
        var missing = Missing(wanted, scale);
        var begun = ahead.Where(entry => missing.Remove(entry.Key) || entry.Value.IsCompleted).ToArray();
        if (missing.Count > 1)
            foreach (var (one, image) in missing.AsParallel().Select(one => (one, one.Look.Paint(one.Print, scale))).ToArray())
                one.Look.Keep(one.Print, image);
        foreach (var (one, painting) in begun)
        {
            ahead.Remove(one);
            if (one.Look.IsAlive && !one.Look.drawn.ContainsKey(one.Print)) one.Look.Keep(one.Print, painting.Result);
            else painting.Result.Dispose();
        }
    }

    /// <summary>Begins to draw what will be shown in a moment, while something else is on screen.</summary>
    public static void Foresee(IEnumerable<Picture> soon)
    {
        // Without a picture nobody would ever fetch them.
        if (!World.Current.Drawing.IsSeen) return;
        var scale = lately;
        var pictures = soon.ToArray();
        Bitmap.ReadAhead(pictures);
        var wanted = pictures.Select(picture => picture.Drawing(new(picture.Box.Width, picture.Box.Height)))
            .OfType<(Look, SKSize, SKSize)>();
        foreach (var one in Missing(wanted, scale))
            if (!ahead.ContainsKey(one)) ahead[one] = Task.Run(() => one.Look.Paint(one.Print, scale));
    }

    /// <summary>Begins to draw what <see cref="Sprite.ToTexture"/> will be asked for in this size.</summary>
    public void Foresee(int width, int height)
    {
        var key = Key(Least(Within(width, height).Size), 1);
        if (!drawn.ContainsKey(key) && !ahead.ContainsKey(new(this, key))) ahead[new(this, key)] = Task.Run(() => Paint(key, 1));
    }

    static HashSet<Wanted> Missing(IEnumerable<(Look Look, SKSize Size, SKSize Seen)> wanted, float scale)
    {
        var missing = new HashSet<Wanted>();
        foreach (var (look, size, seen) in wanted)
        {
            if (IsNothing(size)) continue;
            var key = IsNothing(seen) ? Key(look.Least(size), scale) : Key(size, scale, seen);
            // What is there already is wanted, too, and must not make room for the rest.
            if (look.Kept(key) is null) missing.Add(new(look, key));
        }
        return missing;
    }

    Drawn? Find(Print key) => Kept(key) ?? (ahead.Remove(new(this, key), out var painting) ? Keep(key, painting.Result) : null);

    Drawn? Kept(Print key)
    {
        if (!drawn.TryGetValue(key, out var entry)) return null;
        used.Remove(entry);
        used.AddLast(entry);
        entry.Value.Shown = Environment.TickCount64;
        return entry.Value;
    }

    SKImage Paint(Print key, float scale)
    {
        var seen = key.Seen ?? Area(key.Box);
        if (key.Seen is null) scale = Fine(key.Box.Size, scale);
        var (width, height) = ((int)MathF.Ceiling(seen.Width * scale), (int)MathF.Ceiling(seen.Height * scale));
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var pixels = SKData.Create(info.BytesSize64);
        // A large one, such as the ground of a page, is painted in strips, one beside the other.
        var strips = Math.Clamp(width * height / strip, 1, Environment.ProcessorCount);
        if (strips == 1) Part(0, height); else Parallel.For(0, strips, i => Part(height * i / strips, height * (i + 1) / strips));
        return SKImage.FromPixels(info, pixels);

        void Part(int from, int to) => Paint(info.WithSize(width, to - from), pixels.Data + from * info.RowBytes, canvas =>
        {
            canvas.Translate(0, -from);
            canvas.Scale(scale);
            canvas.Translate(-seen.Left, -seen.Top);
            Paint(canvas, key.Box);
        });
    }

    Drawn Keep(Print key, SKImage image)
    {
        held += image.Info.BytesSize64;
        var made = new Drawn(this, key, image);
        drawn[key] = used.AddLast(made);
        room = Math.Max(room, (long)(most * MathF.Pow(key.Scale / 64f, 2) * Drawing.Width * Drawing.Height) * image.Info.BytesPerPixel);
        while (held > room && used.First is { Value: var oldest } && used.Count > 1) oldest.Look.Drop(oldest.Print);
        return made;
    }

    /// <summary>Lets go of what is no longer shown, such as the pages of a scene that was left.</summary>
    public static void Tidy()
    {
        while (used.First is { Value: var oldest } && Environment.TickCount64 - oldest.Shown > patience) oldest.Look.Drop(oldest.Print);
    }

    void Drop(Print key)
    {
        if (!drawn.Remove(key, out var entry)) return;
        used.Remove(entry);
        held -= entry.Value.Image.Info.BytesSize64;
        entry.Value.Image.Dispose();
    }

    /// <summary>The same drawing as an asset of its own.</summary>
    internal Look Twin() =>
        new() { Layers = Layers, Usual = Usual, Ink = Ink, Rim = Rim, Sink = Sink, Pressed = Pressed, Disabled = Disabled };

    internal void Paint(SKCanvas canvas, SKRect box) { foreach (var layer in Layers) layer.Draw(canvas, box); }
    internal override void DrawAnew(SKCanvas canvas, SKRect place, SKPaint paint) => Paint(canvas, place);
    protected override void Release() { foreach (var key in drawn.Keys.ToArray()) Drop(key); }
}
