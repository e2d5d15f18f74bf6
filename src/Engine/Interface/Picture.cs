using SkiaSharp;

namespace Velmora.Engine;

/// <summary>The side from which a part of a picture is shown.</summary>
[Scripted]
public enum FillFrom { Nothing, Left, Right, Top, Bottom, Clockwise }

/// <summary>Shows a sprite in its box; without one it shows nothing, or its plain colour.</summary>
[Scripted]
public sealed class Picture : Graphic
{
    Sprite? sprite;
    Texture? texture;
    float part = 1, radius;
    FillFrom from;
    bool keep, cover, plain, mirrored;

    public Sprite? Sprite { get => sprite; set => Set(ref sprite, value); }
    /// <summary>A large picture, or what a camera draws. It is shown instead of the sprite.</summary>
    public Texture? Texture { get => texture; set => Set(ref texture, value); }
    /// <summary>Without a sprite, fills the box with its colour.</summary>
    public bool Plain { get => plain; set => Set(ref plain, value); }
    /// <summary>Keeps the shape of the sprite inside the box instead of stretching it.</summary>
    public bool Keep { get => keep; set => Set(ref keep, value); }
    /// <summary>Fills the box without changing the shape of the picture; what is too much is cut off at the sides or at the top.</summary>
    public bool Cover { get => cover; set => Set(ref cover, value); }
    /// <summary>Rounds its corners.</summary>
    public float Radius { get => radius; set => Set(ref radius, value); }
    public bool Mirrored { get => mirrored; set => Set(ref mirrored, value); }
    /// <summary>The share that is shown, from the side that <see cref="PartFrom"/> names.</summary>
    public float Part { get => part; set => Set(ref part, float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1)); }
    public FillFrom PartFrom { get => from; set => Set(ref from, value); }

    /// <summary>Gives the box the size of the sprite.</summary>
    public void TakeSize() { if (sprite is not null) Box.Size = new(sprite.Size.Width, sprite.Size.Height); }

    /// <summary>Its shade while its control cannot be used, unless the sprite has a drawing for that.</summary>
    public Colour Disabled { get => disabled; set => Set(ref disabled, value); }
    Colour disabled = new(0.59f, 0.59f, 0.59f);

    // Set by the control on the same node while it is pressed or cannot be used.
    internal enum Look { Normal, Pressed, Disabled }
    Look look;
    internal Look State { get => look; set => Set(ref look, value); }
    // A grey button that still answers looks like one that doesn't.
    internal Sprite? Shown => sprite.IfAlive() is not { } own ? null
        : Grey || look == Look.Disabled ? own.Disabled ?? own : look == Look.Pressed ? own.Pressed ?? own : own;
    internal override bool Colourless => Grey && Shown == sprite;

    /// <summary>The drawing of the kit that it will show in a box of this size, how large, and how much of it when not all.</summary>
    internal (Engine.Look, SKSize, SKSize)? Drawing(SKSize size) => texture.IsAlive() || Shown is not Engine.Look drawing ? null
        : (drawing, Fit(SKRect.Create(size), drawing.Size).Size, cover ? size : default);

    internal override int Version => sprite is PromisedSprite { Found: null } ? -base.Version - 1 : base.Version;
    internal override bool Visible => sprite.IsAlive() || plain || texture.IsAlive();
    internal override float Reach => (Shown?.Reach ?? 0) + (Shadow is null ? 0 : Math.Max(Math.Abs(ShadowBy.X), Math.Abs(ShadowBy.Y)));

    internal override void Draw(in Stroke stroke)
    {
        var canvas = stroke.Canvas;
        var rect = stroke.Rect;
        using var paint = stroke.Tint(this);
        // A state without a drawing of its own is told by a shade.
        if (look != Look.Normal && Shown == sprite && paint.ColorFilter is null)
            paint.ColorFilter = SKColorFilter.CreateBlendMode(look == Look.Pressed ? new SKColor(205, 205, 205) : (SKColor)disabled,
                SKBlendMode.Modulate);
        if (from != FillFrom.Nothing && part < 1)
        {
            if (part <= 0) return;
            Clip(canvas, rect);
        }
        // One colour needs no clip, which costs as much again.
        if (radius > 0 && (Shown is not null || texture.IsAlive()))
        {
            using var round = new SKRoundRect(rect, radius);
            canvas.ClipRoundRect(round, SKClipOperation.Intersect, true);
        }
        if (cover) canvas.ClipRect(rect);
        if (mirrored) { canvas.Translate(rect.Width, 0); canvas.Scale(-1, 1); }
        if (texture.IfAlive()?.Image is { } image)
        {
            canvas.DrawImage(image, Fit(rect, new(image.Width, image.Height)),
                new SKSamplingOptions(SKFilterMode.Linear, texture is Target ? SKMipmapMode.None : SKMipmapMode.Linear), paint);
            return;
        }
        if (Shown is not { } shown)
        {
            if (!plain) return;
            paint.Color = Colour.Fade(stroke.Cover);
            paint.ColorFilter = null;
            canvas.DrawRoundRect(rect, radius, radius, paint);
            return;
        }
        var place = Fit(rect, shown.Size);
        if (Shadow is { } shade)
        {
            using var dark = new SKPaint
            {
                IsAntialias = true, Color = paint.Color, ColorFilter = SKColorFilter.CreateBlendMode(shade, SKBlendMode.SrcIn),
            };
            shown.Draw(canvas, SKRect.Create(place.Left + ShadowBy.X, place.Top - ShadowBy.Y, place.Width,
                place.Height), dark, stroke.Scale);
        }
        if (Lower is { } foot) Shade(canvas, place, shown, foot, stroke);
        else if (cover && shown is Engine.Look drawing) drawing.Cover(canvas, rect, place.Size, paint, stroke.Scale);
        else shown.Draw(canvas, place, paint, stroke.Scale);
    }

    /// <summary>Draws it in two colours, one running into the other.</summary>
    void Shade(SKCanvas canvas, SKRect place, Sprite shown, Colour foot, in Stroke stroke)
    {
        var around = SKRect.Inflate(place, shown.Reach, shown.Reach);
        canvas.SaveLayer(around, null);
        using var plain = new SKPaint { IsAntialias = true };
        shown.Draw(canvas, place, plain, stroke.Scale);
        using var shader = SKShader.CreateLinearGradient(new(0, place.Top), new(0, place.Bottom),
            [Colour.Fade(stroke.Cover), foot.Fade(stroke.Cover)], SKShaderTileMode.Clamp);
        using var shades = new SKPaint { Shader = shader, BlendMode = SKBlendMode.Modulate };
        canvas.DrawRect(around, shades);
        canvas.Restore();
    }

    SKRect Fit(SKRect rect, SKSize size)
    {
        if (keep) return rect.AspectFit(size);
        if (!cover || size.Width <= 0 || size.Height <= 0) return rect;
        var grown = Math.Max(rect.Width / size.Width, rect.Height / size.Height);
        return SKRect.Create(rect.MidX - size.Width * grown / 2, rect.Bottom - size.Height * grown,
            size.Width * grown, size.Height * grown);
    }

    void Clip(SKCanvas canvas, SKRect rect)
    {
        if (from == FillFrom.Clockwise)
        {
            using var sector = new SKPathBuilder();
            var round = SKRect.Inflate(rect, rect.Width, rect.Height);
            sector.MoveTo(rect.MidX, rect.MidY);
            sector.ArcTo(round, -90, 360 * part, false);
            sector.Close();
            using var path = sector.Detach();
            canvas.ClipPath(path, SKClipOperation.Intersect, true);
            return;
        }
        canvas.ClipRect(from switch
        {
            FillFrom.Left => rect with { Right = rect.Width * part },
            FillFrom.Right => rect with { Left = rect.Width * (1 - part) },
            FillFrom.Top => rect with { Bottom = rect.Height * part },
            _ => rect with { Top = rect.Height * (1 - part) },
        }, SKClipOperation.Intersect, true);
    }
}
