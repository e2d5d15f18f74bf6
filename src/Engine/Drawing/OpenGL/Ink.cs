using SkiaSharp;
using static SDL.SDL3;

namespace Velmora.Engine;

/// <summary>Skia in the window's context. Calm canvases are kept as pictures; one that changes a little is repaired there.</summary>
sealed class Ink : IDisposable
{
    // A canvas that changes more than this share of itself is cheaper to draw anew than to keep.
    const float restless = 0.4f;

    sealed class Kept { public SKSurface? Picture; public int Calm, Frame; }

    readonly Window window;
    readonly GRContext context;
    readonly Dictionary<ICanvas, Kept> kept = [];
    SKSurface? surface;
    int frame;
    (int, int) size;

    public Ink(Window window)
    {
        this.window = window;
        // Looking up EGL names crashes under X11, and not looking up anything else aborts offscreen.
        using var glue = GRGlInterface.CreateOpenGl(name => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name))
            ?? throw new InvalidOperationException("Skia finds no OpenGL");
        context = GRContext.CreateGl(glue) ?? throw new InvalidOperationException("Skia cannot draw with this OpenGL");
    }

    public void Begin()
    {
        context.ResetContext();
        if (surface is null || size != (window.Width, window.Height))
        {
            surface?.Dispose();
            size = (window.Width, window.Height);
            using var target = new GRBackendRenderTarget(window.Width, window.Height, 0, 8, new GRGlFramebufferInfo(0, 0x8058));
            surface = SKSurface.Create(context, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888)
                ?? throw new InvalidOperationException("Skia cannot draw into the window");
            foreach (var entry in kept.Values) Forget(entry);
        }
        surface.Canvas.Save();
        var (x, y, width, height) = window.Frame;
        surface.Canvas.ClipRect(new(x, window.Height - y - height, x + width, window.Height - y));
        surface.Canvas.Translate(x, window.Height - y - height);
    }

    public void Draw(ICanvas canvas)
    {
        if (!kept.TryGetValue(canvas, out var entry)) kept[canvas] = entry = new();
        entry.Frame = frame;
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
            entry.Picture = SKSurface.Create(context, false, new SKImageInfo(window.Frame.Width, window.Frame.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
            Draw(canvas, entry.Picture.Canvas, new(0, 0, Drawing.Width, Drawing.Height));
        }
        else if (!changed.IsEmpty) Draw(canvas, entry.Picture.Canvas, changed);
        surface!.Canvas.DrawSurface(entry.Picture, 0, 0);
    }

    void Draw(ICanvas canvas, SKCanvas target, SKRect? fresh)
    {
        var depth = target.Save();
        target.Scale(window.Frame.Width / (float)Drawing.Width, window.Frame.Height / (float)Drawing.Height);
        if (fresh is { } area)
        {
            target.ClipRect(area);
            target.Clear(SKColors.Transparent);
        }
        World.Guard(() => canvas.Draw(target), $"Drawing {canvas}");
        target.RestoreToCount(depth);
    }

    static void Forget(Kept entry)
    {
        entry.Picture?.Dispose();
        entry.Picture = null;
        entry.Calm = 0;
    }

    /// <summary>A texture of the card as a picture that canvases can show.</summary>
    public SKImage? Wrap(uint texture, int width, int height)
    {
        using var source = new GRBackendTexture(width, height, false, new GRGlTextureInfo(0x0DE1, texture, 0x8058));
        return SKImage.FromTexture(context, source, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
    }

    /// <summary>Lets go of the pictures of canvases that are no longer shown. Once a frame.</summary>
    public void Tidy()
    {
        foreach (var (canvas, entry) in kept)
            if (entry.Frame != frame) { Forget(entry); kept.Remove(canvas); }
        frame++;
    }

    /// <summary>Hands everything to OpenGL, which others may use afterwards.</summary>
    public void End()
    {
        surface!.Canvas.Restore();
        context.Flush();
    }

    public void Dispose()
    {
        foreach (var entry in kept.Values) Forget(entry);
        surface?.Dispose();
        context.Dispose();
    }
}
