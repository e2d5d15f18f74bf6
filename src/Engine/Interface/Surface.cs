using System.Numerics;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>
/// Draws the graphics below it. It has an order of its own when it overrides, or when no other surface lies above;
/// otherwise it is drawn in its place within the surface above. Switched off, it hides everything below while that stays active.
/// </summary>
[Scripted]
public sealed class Surface : Component, ICanvas
{
    /// <summary>The higher one lies on top.</summary>
    public int SortOrder { get; set; }
    public bool Override { get; set; }

    public int Order => Override || Outer is not { } outer ? SortOrder : outer.Order;
    Surface? Outer => Node.Parent?.Above<Surface>();

    /// <summary>The surface with its own order that draws a node.</summary>
    public static Surface? Of(Node node)
    {
        var surface = node.Above<Surface>();
        while (surface is { Override: false, Outer: { } outer }) surface = outer;
        return surface;
    }

    internal List<Drawn> Items { get; private set; } = [];
    List<Drawn> before = [];

    /// <summary>Since it was last drawn: frames may pass without a picture.</summary>
    public SKRect Changed { get; private set; }
    int missed;
    IReadOnlyList<SKRect>? covered;
    public IReadOnlyList<SKRect> Covered =>
        covered ??= Cover.Of(Items.Where(item => item.Cover > 0).Select(item => SKRect.Inflate(item.Bounds, 1, 1)));

    internal void List() => (Items, before) = (before, Items);

    internal void Compare()
    {
        var changed = SKRect.Empty;
        for (var i = 0; i < Math.Max(Items.Count, before.Count); i++)
        {
            if (i < Items.Count && i < before.Count && Items[i].Equals(before[i])) continue;
            if (i < Items.Count) changed = Join(changed, Items[i]);
            if (i < before.Count) changed = Join(changed, before[i]);
        }
        before.Clear();
        var unseen = missed == World.Drawing.Missed ? SKRect.Empty : Changed;
        missed = World.Drawing.Missed;
        Changed = changed.IsEmpty ? unseen : Join(unseen, SKRect.Inflate(changed, 1, 1));
        if (!changed.IsEmpty) covered = null;
    }

    static SKRect Join(SKRect all, SKRect more) => all.IsEmpty ? more : SKRect.Union(all, more);
    static SKRect Join(SKRect all, in Drawn item) =>
        item.Cover <= 0 || item.Bounds.IsEmpty ? all : all.IsEmpty ? item.Bounds : SKRect.Union(all, item.Bounds);

    public void Draw(SKCanvas canvas)
    {
        var start = canvas.TotalMatrix;
        var scale = MathF.Max(0.25f, new Vector2(start.ScaleX, start.SkewY).Length());
        Prepare(canvas, scale);
        for (int first = 0, end; first < Items.Count; first = end)
        {
            var soft = Items[first].Clip?.Soft;
            for (end = first + 1; end < Items.Count && (Items[end].Cover <= 0 || Equals(Items[end].Clip?.Soft, soft)); end++) { }
            if (soft is null) Draw(canvas, scale, first, end); else soft.Fade(canvas, () => Draw(canvas, scale, first, end));
        }
    }

    void Draw(SKCanvas canvas, float scale, int first, int end)
    {
        Clipping? clip = null;
        var outside = canvas.Save();
        for (var i = first; i < end; i++)
        {
            var item = Items[i];
            if (item.Cover <= 0 || !item.Graphic.Running) continue;
            if (!ReferenceEquals(clip, item.Clip))
            {
                canvas.RestoreToCount(outside);
                outside = canvas.Save();
                (clip = item.Clip)?.Apply(canvas);
            }
            if (canvas.QuickReject(item.Bounds)) continue;
            var inside = canvas.Save();
            var matrix = item.Matrix;
            canvas.Concat(in matrix);
            try { item.Graphic.Draw(new(canvas, item.Size, item.Cover, scale)); }
            catch (Exception problem) { Journal.WarnOnce($"{item.Graphic} cannot be drawn: {problem.Message}"); }
            canvas.RestoreToCount(inside);
        }
        canvas.RestoreToCount(outside);
    }

    /// <summary>A page that opens needs many pictures at once: they are read and drawn side by side.</summary>
    void Prepare(SKCanvas canvas, float scale)
    {
        var seen = Items.Where(item => item.Cover > 0 && item.Graphic is Picture && !canvas.QuickReject(item.Bounds))
            .Select(item => (Picture: (Picture)item.Graphic, item.Size)).ToArray();
        Bitmap.ReadAhead(seen.Select(item => item.Picture));
        Look.Prepare(seen.Select(item => item.Picture.Drawing(item.Size)).OfType<(Look, SKSize, SKSize)>(), scale);
    }

    protected override void OnEnabled() { Node.NeedBox(); World.Interface.Surfaces.Add(this); }
    protected override void OnDisabled()
    {
        World.Interface.Surfaces.Remove(this);
        World.Drawing.Canvases.Remove(this);
        Items.Clear();
        before.Clear();
    }
}

/// <summary>One graphic as it stands on the canvas in this frame. Two that are equal look the same.</summary>
readonly record struct Drawn(Graphic Graphic, int Version, SKMatrix Matrix, SKSize Size, float Cover, Clipping? Clip,
    SKRect Bounds, bool Hit);

/// <summary>Lets the pointer reach what a surface draws. Each surface needs its own.</summary>
[Scripted]
public sealed class GraphicRaycaster : Component;

/// <summary>Fades everything below, and switches its controls off.</summary>
[Scripted]
public sealed class Group : Component
{
    /// <summary>From 0 to 1.</summary>
    public float Alpha { get; set; } = 1;
    /// <summary>It doesn't fade with the groups above.</summary>
    public bool Alone { get; set; }
    /// <summary>Switched off, controls below ignore the pointer, though they still cover what lies under them.</summary>
    public bool Interactable
    {
        get => field && World.Clock.Real >= rested;
        set
        {
            field = value;
            if (!value || late is not { } click) return;
            late = null;
            click();
        }
    } = true;
    /// <summary>While it is switched off, the last click is kept until it is on again.</summary>
    public bool KeepsClick { get; set { field = value; if (!value) late = null; } }
    Action? late;

    double rested;
    /// <summary>
    /// Switches it off for so many seconds: something else has just come under the finger, and a second press was meant for what was there.
    /// </summary>
    public void Rest(double seconds) => rested = World.Clock.Real + seconds;

    /// <summary>Switched off, the pointer passes through.</summary>
    public bool Blocks { get; set; } = true;

    /// <summary>No group from here up is switched off.</summary>
    public static bool Allows(Node? node)
    {
        for (; node is not null; node = node.Parent) if (node.Get<Group>() is { Running: true, Interactable: false }) return false;
        return true;
    }

    /// <summary>How much is seen of something on a node.</summary>
    internal static float Cover(Node? node)
    {
        var all = 1f;
        for (; node is not null; node = node.Parent)
        {
            if (node.Get<Group>() is not { Running: true } group) continue;
            all *= Math.Clamp(group.Alpha, 0, 1);
            if (group.Alone) break;
        }
        return all;
    }

    /// <summary>Clicks now, or as soon as the groups above that keep clicks are on.</summary>
    public static void Pass(Node clicked, Action click)
    {
        for (var node = clicked; node is not null; node = node.Parent)
            if (node.Get<Group>() is { Running: true, Interactable: false, KeepsClick: true } group)
            {
                group.late = () => Pass(clicked, click);
                return;
            }
        click();
    }
}

/// <summary>Nothing below is seen or touched outside the box, effects included.</summary>
[Scripted]
public sealed class Clip : Component
{
    public float Radius { get; set; }

    /// <summary>The part of the canvas in which something on a node can be seen, y down; null when nothing clips it.</summary>
    public static SKRect? Of(Node node)
    {
        SKRect? all = null;
        for (var at = node; at is not null; at = at.Parent)
            if (at.Get<Clip>() is { Running: true })
            {
                var own = Interface.OnCanvas(at);
                all = all is { } inner ? SKRect.Intersect(inner, own) : own;
            }
        return all;
    }
}

/// <summary>The clips that hold for a graphic, outermost first.</summary>
/// <param name="More">How much there is beyond each side: what goes on there fades out.</param>
sealed record Clipping(SKRect Rect, float Radius, Clipping? Outer, SKRect More = default)
{
    public const float Fades = 28;

    public SKRect Bounds { get; } = Outer is null ? Rect : SKRect.Intersect(Outer.Bounds, Rect);
    /// <summary>The innermost one with a side that fades.</summary>
    public Clipping? Soft => More == default ? Outer?.Soft : this;

    public void Apply(SKCanvas canvas)
    {
        Outer?.Apply(canvas);
        if (Radius <= 0) { canvas.ClipRect(Rect); return; }
        using var round = new SKRoundRect(Rect, Radius);
        canvas.ClipRoundRect(round, SKClipOperation.Intersect, true);
    }

    /// <summary>The part in which nothing fades.</summary>
    SKRect Clear
    {
        get
        {
            var own = SKRect.Intersect(Bounds, new(Rect.Left + Math.Min(Fades, More.Left), Rect.Top + Math.Min(Fades, More.Top),
                Rect.Right - Math.Min(Fades, More.Right), Rect.Bottom - Math.Min(Fades, More.Bottom)));
            return Outer?.Soft is { } outer ? SKRect.Intersect(own, outer.Clear) : own;
        }
    }

    /// <summary>Draws something that fades at those sides. Only they need a layer, which takes time and memory by its size.</summary>
    public void Fade(SKCanvas canvas, Action draw)
    {
        var (all, clear) = (Bounds, Clear);
        if (clear.Width <= 0 || clear.Height <= 0) { Part(all, true); return; }
        Part(clear, false);
        Part(all with { Bottom = clear.Top }, true);
        Part(all with { Top = clear.Bottom }, true);
        Part(clear with { Left = all.Left, Right = clear.Left }, true);
        Part(clear with { Left = clear.Right, Right = all.Right }, true);

        void Part(SKRect part, bool fades)
        {
            if (part.Width <= 0 || part.Height <= 0) return;
            var outside = canvas.Save();
            canvas.ClipRect(part);
            if (fades) canvas.SaveLayer(part, null);
            draw();
            if (fades) for (var soft = this; soft is not null; soft = soft.Outer?.Soft) soft.Fade(canvas);
            canvas.RestoreToCount(outside);
        }
    }

    void Fade(SKCanvas canvas)
    {
        Side(new(Rect.Left, Rect.Top), 0, More.Left, Rect.Height);
        Side(new(Rect.Right, Rect.Top), 90, More.Top, Rect.Width);
        Side(new(Rect.Right, Rect.Bottom), 180, More.Right, Rect.Height);
        Side(new(Rect.Left, Rect.Bottom), 270, More.Bottom, Rect.Width);

        void Side(SKPoint corner, float turn, float more, float length)
        {
            if (more <= 0) return;
            using var paint = new SKPaint { BlendMode = SKBlendMode.DstIn, IsAntialias = true };
            canvas.Save();
            canvas.Translate(corner);
            canvas.RotateDegrees(turn);
            canvas.DrawImage(Ramp, SKRect.Create(Math.Min(Fades, more), length), new SKSamplingOptions(SKFilterMode.Linear), paint);
            canvas.Restore();
        }
    }

    /// <summary>From nothing to everything. A gradient of Skia's needs a program of its own, for which a page that opens waits.</summary>
    public static readonly SKImage Ramp = MakeRamp();
    static SKImage MakeRamp()
    {
        using var pixels = new SKBitmap((int)Fades, 1, SKColorType.Rgba8888, SKAlphaType.Premul);
        for (var x = 0; x < pixels.Width; x++) pixels.SetPixel(x, 0, new(0, 0, 0, (byte)(255 * (x + 0.5f) / Fades)));
        pixels.SetImmutable();
        return SKImage.FromBitmap(pixels);
    }
}
