using System.Numerics;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>Something visible that fills the box of its node. It belongs to the nearest <see cref="Surface"/> above.</summary>
[Scripted]
public abstract class Graphic : Component
{
    /// <summary>Grows with every change that can be seen.</summary>
    internal virtual int Version => version;
    int version;
    protected void Changed() => version++;
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Changed();
    }

    Colour colour = Colour.White;
    bool grey, culled;
    /// <summary>Multiplies what is drawn.</summary>
    public Colour Colour { get => colour; set => Set(ref colour, value); }
    /// <summary>The colour at its foot, when it differs from that at the top.</summary>
    public Colour? Lower { get => lower; set => Set(ref lower, value); }
    public Colour? Shadow { get => shadow; set => Set(ref shadow, value); }
    /// <summary>Where the shadow falls, y up.</summary>
    public Vector2 ShadowBy { get => shadowBy; set => Set(ref shadowBy, value); }
    Colour? lower, shadow;
    Vector2 shadowBy = new(1.5f, -2);
    /// <summary>Drawn without its colours.</summary>
    public bool Grey { get => grey; set => Set(ref grey, value); }
    internal virtual bool Colourless => Grey;
    /// <summary>Neither drawn nor touched, though everything else about it goes on.</summary>
    [NotCopied] public bool Culled { get => culled; set => Set(ref culled, value); }
    /// <summary>It catches the pointer, for itself and for what lies above it in the tree.</summary>
    public bool Hit { get; set; }

    public Box Box => Node.NeedBox();

    /// <summary>Draws into a rectangle from 0, 0 to its size, y down.</summary>
    internal abstract void Draw(in Stroke stroke);
    /// <summary>How far the drawing may reach beyond the box.</summary>
    internal virtual float Reach => 0;
    /// <summary>Whether there is anything to draw.</summary>
    internal virtual bool Visible => true;

    protected override void OnCreated() => Node.NeedBox();
}

/// <summary>What a graphic needs to draw itself.</summary>
/// <param name="Cover">The share left by all groups above.</param>
/// <param name="Scale">Pixels in one unit.</param>
readonly record struct Stroke(SKCanvas Canvas, SKSize Size, float Cover, float Scale)
{
    /// <summary>The grey of slate, as that of buttons.</summary>
    static readonly SKColorFilter colourless =
        SKColorFilter.CreateColorMatrix([.267f, .525f, .098f, 0, 0, .294f, .578f, .108f, 0, 0, .3f, .59f, .11f, 0, 0, 0, 0, 0, 1, 0]);

    public SKRect Rect => new(0, 0, Size.Width, Size.Height);

    /// <summary>
    /// Draws what nobody sees: a list that fades, and pictures as they are, tinted, rounded and grey. The programs for all of them
    /// are there then when a page opens.
    /// </summary>
    public static void Rehearse(SKCanvas canvas)
    {
        const float size = 24;
        new Clipping(new(0, 0, 2, 2), 0, null, new(1, 1, 1, 1)).Fade(canvas, () => { });
        var smooth = new SKSamplingOptions(SKFilterMode.Linear);
        using var round = new SKRoundRect(new(0, 0, size, size), size / 4);
        using var tint = SKColorFilter.CreateBlendMode(SKColors.Gray, SKBlendMode.Modulate);
        using var paint = new SKPaint { IsAntialias = true, Color = new(255, 255, 255, 1) };
        // Between whole pixels a picture needs another program than on them.
        foreach (var inset in new[] { 0, 0.3f })
        {
            Draw(null);
            Draw(tint);
            canvas.Save();
            canvas.ClipRoundRect(round, SKClipOperation.Intersect, true);
            Draw(null);
            canvas.Restore();
            if (inset > 0) Draw(colourless);

            void Draw(SKColorFilter? filter)
            {
                paint.ColorFilter = filter;
                canvas.DrawImage(Clipping.Ramp, new SKRect(inset, inset, size - inset, size - inset), smooth, paint);
            }
        }
    }

    /// <summary>A paint for pictures that tints them.</summary>
    public SKPaint Tint(Graphic graphic)
    {
        var colour = graphic.Colour;
        var paint = new SKPaint { IsAntialias = true, Color = ((SKColor)Colour.White.Fade(colour.A * Cover)) };
        if (colour is not { R: 1, G: 1, B: 1 })
        {
            using var tint = SKColorFilter.CreateBlendMode((SKColor)(colour with { A = 1 }), SKBlendMode.Modulate);
            paint.ColorFilter = graphic.Colourless ? SKColorFilter.CreateCompose(tint, colourless) : tint;
        }
        else if (graphic.Colourless) paint.ColorFilter = colourless;
        return paint;
    }
}
