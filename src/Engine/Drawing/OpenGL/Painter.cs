using System.Numerics;
using Silk.NET.OpenGL;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>
/// Composes the picture: cameras by depth, and within the one that draws the interface its canvases, effects and figures by their order.
/// Solid things are drawn with OpenGL, canvases with Skia in the same context. The finished picture then goes into the window.
/// </summary>
sealed unsafe partial class Painter : IPainter
{
    readonly Window window;
    readonly GL gl;
    readonly Ink ink;
    readonly GpuTextures textures;
    readonly Solids solids;
    readonly Outlines outlines;
    readonly Filters filters;
    readonly Glow glow;
    readonly Quads quads;
    readonly SkyPainter sky;
    readonly SeaPainter sea;
    GpuFrame? picture;

    public Painter(Window window)
    {
        this.window = window;
        gl = window.Gl;
        ink = new();
        textures = new(gl, ink);
        solids = new(gl, textures);
        outlines = new(gl);
        filters = new(gl);
        glow = new(gl);
        quads = new(gl, textures);
        sky = new(gl);
        sea = new(gl);
    }

    /// <summary>The picture on the way to the window, as large as its place there.</summary>
    GpuFrame Picture
    {
        get
        {
            var (_, _, width, height) = window.Frame;
            if (picture is not null && (picture.Width, picture.Height) == (width, height)) return picture;
            if (picture is not null) textures.Drop(picture);
            return picture = textures.Frame(width, height);
        }
    }

    public bool Draw(Drawing drawing)
    {
        Sort(drawing);
        var stale = Stale(drawing);
        if (stale is { IsEmpty: true }) return false;
        // Where no window waits for them, pictures would pile up in a driver without a chip: that takes twice the time and 30 MB for each.
        gl.Finish();
        Settle();
        var screen = new Region(Picture) { Cut = stale };
        // What is drawn into a texture comes first: others may show it.
        var cameras = drawing.Cameras.OrderBy(camera => camera.Target is null).ThenBy(camera => camera.Depth).ToArray();
        var ground = Array.FindLastIndex(cameras, CoversAll);
        cameras = [.. cameras.Where((camera, i) => camera.Target is not null || i >= ground)];
        if (awaited is { } order)
        {
            DrawAwaited(drawing, cameras, order, screen);
            return true;
        }
        Wipe(screen, new(0, 0, 0, 1));
        Judge(drawing, cameras);
        solids.Pose(figures);

        var shown = Array.Exists(cameras, camera => camera.DrawsInterface);
        var scenes = BeginScenes(cameras, screen);
        foreach (var camera in cameras)
        {
            if (camera.Target is null && IsOverScenes(camera)) scenes = EndScenes(scenes, screen);
            if (!shown && camera.Target is null && camera.Depth > Drawing.InterfaceDepth)
            {
                DrawInterface(drawing, new Eye(), screen);
                shown = true;
            }
            Draw(drawing, camera, scenes);
        }
        EndScenes(scenes, screen);
        if (!shown) DrawInterface(drawing, new Eye(), screen);
        if (veil is null || stale is null) ink.Tidy();
        textures.Tidy();
        if (++drawn % 600 == 0) Shader.Rest(gl);
        Show();
        return true;
    }

    public void Forget(bool programs)
    {
        const int second = 60;
        solids.Forget(second);
        textures.Forget(second);
        filters.Forget();
        foreach (var frame in (GpuFrame?[])[sketch, haze, bright, halo]) if (frame is not null) textures.Drop(frame);
        (sketch, haze, bright, halo, veiled) = (null, null, null, null, null);
        // The driver of a graphics chip keeps programs for little, and may take more than a second to compile them again. Without one they
        // take the game's own memory, and are soon made.
        if (!programs || World.Current.Platform.Device.HasGraphicsChip) { ink.Forget(); return; }
        ink.Renew();
        textures.Wrap();
        Shader.ForgetAll();
    }

    /// <summary>Nothing that other cameras see can be seen below it.</summary>
    static bool CoversAll(Camera camera) => camera is { Target: null, DrawsInterface: false, Clear: Clear.Colour or Clear.Sky }
        && camera.Depth <= Drawing.InterfaceDepth && camera.Area == new Vector4(0, 0, 1, 1);

    (ICanvas Canvas, int Order)[] before = [];
    GpuFrame? drawnIn;
    int calm, drawn;

    /// <summary>
    /// What has to be drawn anew, in canvas units, while there are only pages to be seen; null for everything.
    /// Now and then all is drawn, for windows that have lost their picture.
    /// </summary>
    SKRect? Stale(Drawing drawing)
    {
        var now = drawing.Canvases.Select(canvas => (Canvas: canvas, canvas.Order)).ToArray();
        Array.Sort(now,
            static (a, b) => a.Order != b.Order ? a.Order.CompareTo(b.Order) : TreeOrder.Later.Compare(a.Canvas.Node, b.Canvas.Node));
        var under = IsLowest ? -1 : drawing.OutOfFocus.Select(soft => CanvasOf(soft.Node))
            .Select(canvas => Array.FindIndex(now, entry => entry.Canvas == canvas)).DefaultIfEmpty(-1).Max();
        veil = under < 0 ? null : now[under].Canvas;
        // Of two that lie over each other only the upper one is drawn: it must not uncover what the other hides.
        thick = veil is null || drawing.OutOfFocus.Count > 1 ? 1 : Group.Cover(veil.Node);
        var same = now.AsSpan().SequenceEqual(before) && drawnIn == Picture && veil == veiled;
        awaited = Awaited(drawing, now);
        (before, drawnIn, veiled) = (now, Picture, veil);
        if (!same || thick < 1 || drawing.Cameras.Count > 0 || onPages.Count > 0 || ++calm >= 30) { calm = 0; return null; }
        var stale = SKRect.Empty;
        // What lies out of focus waits for the next whole picture.
        if (under > 0 && Array.Exists(now[..under], entry => !entry.Canvas.Changed.IsEmpty)) drawing.Miss();
        foreach (var (canvas, _) in now[Math.Max(under, 0)..])
            if (!canvas.Changed.IsEmpty) stale = stale.IsEmpty ? canvas.Changed : SKRect.Union(stale, canvas.Changed);
        stale.Intersect(new(0, 0, Drawing.Width, Drawing.Height));
        return stale.Width <= 0 || stale.Height <= 0 ? SKRect.Empty : stale;
    }

    public void Draw(Drawing drawing, Camera camera)
    {
        if (camera.Target is null) return;
        Settle();
        Sort(drawing);
        Judge(drawing, camera);
        solids.Pose(figures);
        Draw(drawing, camera, default);
    }

    void Draw(Drawing drawing, Camera camera, Region screen)
    {
        var region = (camera.Target is { } target ? new(textures.Frame(target)) : screen).Part(camera.Area);
        if (region.Width <= 0 || region.Height <= 0) return;
        var eye = new Eye(camera, drawing);
        var air = camera.Clear == Clear.Sky ? skies.Find(sky => (camera.Mask >> sky.Node.Layer & 1) != 0) : null;
        if (camera.Clear != Clear.Nothing) Wipe(region, air is null && camera.Clear != Clear.Depth ? camera.Background : null);
        if (camera.DrawsInterface) DrawInterface(drawing, eye, region); else DrawScene(scene, camera, eye, air, region);
        if (camera.Bloom > 0 && IsHighest) glow.Spread(region, camera.Bloom, Part(ref bright, small), Part(ref halo, small));
        filters.Apply(camera, region);
    }

    void Wipe(in Region region, Vector4? colour)
    {
        region.Open(gl);
        if (colour is { } c) gl.ClearColor(c.X, c.Y, c.Z, c.W);
        gl.Clear(ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit
            | (colour is null ? 0 : ClearBufferMask.ColorBufferBit));
    }

    /// <summary>Sets every state that the drawing relies on; Skia changes them.</summary>
    void Settle()
    {
        gl.Disable(EnableCap.Blend);
        gl.Disable(EnableCap.ScissorTest);
        gl.Disable(EnableCap.StencilTest);
        gl.StencilMask(255);
        gl.Enable(EnableCap.DepthTest);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.DepthMask(true);
        gl.ColorMask(true, true, true, true);
        gl.Enable(EnableCap.CullFace);
        gl.CullFace(TriangleFace.Back);
        gl.FrontFace(FrontFaceDirection.Ccw);
        for (uint unit = 0; unit < 4; unit++) gl.BindSampler(unit, 0);
        gl.ActiveTexture(TextureUnit.Texture0);
        gl.BindBuffer(BufferTargetARB.PixelUnpackBuffer, 0);
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 4);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 4);
    }

    void Show()
    {
        var (x, y, width, height) = window.Frame;
        gl.Disable(EnableCap.ScissorTest);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        if ((width, height) != (window.Width, window.Height))
        {
            gl.ClearColor(0, 0, 0, 1);
            gl.Clear(ClearBufferMask.ColorBufferBit);
        }
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, Picture.Id);
        gl.BlitFramebuffer(0, 0, width, height, x, y, x + width, y + height, ClearBufferMask.ColorBufferBit,
            BlitFramebufferFilter.Nearest);
    }

    public byte[]? Capture()
    {
        if (picture is not { Width: var width, Height: var height }) return null;
        Settle();
        var pixels = new byte[width * height * 4];
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, picture.Id);
        fixed (byte* first = pixels) gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, first);
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        // OpenGL counts rows from below.
        for (var row = 0; row < height; row++)
            pixels.AsSpan((height - 1 - row) * width * 4, width * 4).CopyTo(bitmap.GetPixelSpan()[(row * width * 4)..]);
        using var data = bitmap.Encode(SKEncodedImageFormat.Png, 90);
        return data.ToArray();
    }

    public void Dispose()
    {
        Settle();
        sky.Dispose();
        sea.Dispose();
        quads.Dispose();
        outlines.Dispose();
        filters.Dispose();
        glow.Dispose();
        solids.Dispose();
        textures.Dispose();
        ink.Dispose();
    }
}
