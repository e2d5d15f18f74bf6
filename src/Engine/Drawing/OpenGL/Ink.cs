using SkiaSharp;
using static SDL.SDL3;

namespace Velmora.Engine;

/// <summary>Skia in the window's context. Calm canvases are kept as pictures; one that changes a little is repaired there.</summary>
sealed class Ink : IDisposable
{
    // A canvas that changes more than this share of itself is cheaper to draw anew than to keep.
    const float restless = 0.4f;
    const uint rgba8 = 0x8058, texture2D = 0x0DE1;
    // What Skia keeps on the graphics card, in pictures of the size of the window, and for how many milliseconds when nobody draws it.
    const long most = 8, idle = 10_000;
    const long unpacked = 1 << 20;

    sealed class Kept { public SKSurface? Picture; public int Calm, Frame; }

    GRContext context;
    readonly Dictionary<ICanvas, Kept> kept = [];
    SKSurface? surface;
    GpuFrame? paper;
    int frame, largest;
    bool rehearsed;

    public Ink()
    {
        context = Open();
        // Pictures that have reached the graphics card are kept there only.
        SKGraphics.SetResourceCacheTotalByteLimit(unpacked);
    }

    static GRContext Open()
    {
        // Looking up EGL names crashes under X11, and not looking up anything else aborts offscreen.
        using var glue =
            GRGlInterface.CreateOpenGl(name => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name))
            ?? throw new PlatformNotSupportedException("Skia finds no OpenGL");
        return GRContext.CreateGl(glue) ?? throw new PlatformNotSupportedException("Skia cannot draw with this OpenGL");
    }

    /// <summary>Begins to draw canvases into a frame, or into a part of it.</summary>
    public void Begin(GpuFrame on, SKRectI? part = null)
    {
        context.ResetContext();
        if (on != paper) Take(on);
        surface!.Canvas.RestoreToCount(1);
        // Before anything is cut off: what lies outside the part would need no program.
        if (!rehearsed) Stroke.Rehearse(surface.Canvas);
        rehearsed = true;
        surface.Canvas.Save();
        if (part is { } only) surface.Canvas.ClipRect(only);
    }

    void Take(GpuFrame on)
    {
        surface?.Dispose();
        using var target = new GRBackendRenderTarget(on.Width, on.Height, 0, 8, new GRGlFramebufferInfo(on.Id, rgba8));
        surface = SKSurface.Create(context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888)
            ?? throw new InvalidOperationException("Skia cannot draw into the picture");
        if ((paper?.Width, paper?.Height) != (on.Width, on.Height)) foreach (var entry in kept.Values) Forget(entry);
        paper = on;
        if (on.Width * on.Height <= largest) return;
        largest = on.Width * on.Height;
        context.SetResourceCacheLimit(most * largest * 4);
    }

    public void Draw(ICanvas canvas)
    {
        if (!kept.TryGetValue(canvas, out var entry)) kept[canvas] = entry = new();
        entry.Frame = frame;
        if (canvas.Covered.Count == 0) { Forget(entry); return; }
        var changed = SKRect.Intersect(canvas.Changed, new(0, 0, Drawing.Width, Drawing.Height));
        if (changed.Width * changed.Height > restless * Drawing.Width * Drawing.Height)
        {
            Forget(entry);
            Draw(canvas, surface!.Canvas, null);
            return;
        }
        if (entry.Picture is null)
        {
            if (entry.Calm++ < 2) { Draw(canvas, surface!.Canvas, null); return; }
            entry.Picture = SKSurface.Create(context, false,
                new SKImageInfo(paper!.Width, paper.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
            Draw(canvas, entry.Picture.Canvas, new(0, 0, Drawing.Width, Drawing.Height));
        }
        else if (!changed.IsEmpty) Draw(canvas, entry.Picture.Canvas, changed);
        foreach (var part in canvas.Covered)
        {
            // Whole pixels, or neighbouring parts would leave a seam.
            var (across, down) = (paper!.Width / (float)Drawing.Width, paper.Height / (float)Drawing.Height);
            surface!.Canvas.Save();
            surface.Canvas.ClipRect(new(MathF.Round(part.Left * across), MathF.Round(part.Top * down), MathF.Round(part.Right * across),
                MathF.Round(part.Bottom * down)));
            surface.Canvas.DrawSurface(entry.Picture, 0, 0);
            surface.Canvas.Restore();
        }
    }

    void Draw(ICanvas canvas, SKCanvas target, SKRect? fresh)
    {
        var depth = target.Save();
        var (across, down) = (paper!.Width / (float)Drawing.Width, paper.Height / (float)Drawing.Height);
        if (fresh is { } area)
        {
            // Whole pixels, or what is wiped at the edges isn't what is drawn there again.
            target.ClipRect(new(MathF.Floor(area.Left * across), MathF.Floor(area.Top * down), MathF.Ceiling(area.Right * across),
                MathF.Ceiling(area.Bottom * down)));
            target.Clear(SKColors.Transparent);
        }
        target.Scale(across, down);
        World.Guard(() => canvas.Draw(target), $"Drawing {canvas}");
        target.RestoreToCount(depth);
    }

    static void Forget(Kept entry)
    {
        entry.Picture?.Dispose();
        entry.Picture = null;
        entry.Calm = 0;
    }

    /// <summary>The colours of a frame as a picture that canvases can show.</summary>
    public SKImage? Wrap(GpuFrame made)
    {
        using var source = new GRBackendTexture(made.Width, made.Height, false, new GRGlTextureInfo(texture2D, made.Colours, rgba8));
        return SKImage.FromTexture(context, source, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
    }

    /// <summary>Lets go of the pictures of canvases that are no longer shown. Once a frame.</summary>
    public void Tidy()
    {
        foreach (var (canvas, entry) in kept)
            if (entry.Frame != frame) { Forget(entry); kept.Remove(canvas); }
        if (++frame % 60 == 0) context.PurgeUnusedResources(idle);
    }

    /// <summary>Lets go of whatever Skia keeps for later.</summary>
    public void Forget()
    {
        context.ResetContext();
        context.PurgeUnusedResources(0);
        SKGraphics.PurgeResourceCache();
    }

    /// <summary>
    /// Begins anew, without the programs that all pages up to now have needed: Skia lets go of none by itself, and without a
    /// graphics chip each takes more than a megabyte.
    /// </summary>
    public void Renew()
    {
        Close();
        context = Open();
        rehearsed = false;
    }

    /// <summary>Hands everything to OpenGL, which others may use afterwards.</summary>
    public void End() => context.Flush();

    public void Dispose() => Close();

    void Close()
    {
        foreach (var entry in kept.Values) Forget(entry);
        surface?.Dispose();
        (surface, paper, largest) = (null, null, 0);
        context.AbandonContext(releaseResources: true);
        context.Dispose();
    }
}
