using Silk.NET.OpenGL;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>
/// Composes the picture: cameras by depth, and within the one that draws the interface its canvases, effects and figures by their order.
/// Solid things are drawn with OpenGL, canvases with Skia in the same context.
/// </summary>
sealed unsafe partial class Painter : IPainter
{
    readonly Window window;
    readonly GL gl;
    readonly Ink ink;
    readonly GpuTextures textures;
    readonly Solids solids;
    readonly Quads quads;
    readonly SkyPainter sky;
    readonly SeaPainter sea;

    public Painter(Window window)
    {
        this.window = window;
        gl = window.Gl;
        ink = new(window);
        textures = new(gl);
        solids = new(gl);
        quads = new(gl, textures);
        sky = new(gl);
        sea = new(gl);
    }

    public void Draw(Drawing drawing)
    {
        Settle();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        gl.ClearColor(0, 0, 0, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        Sort(drawing);
        solids.Pose(figures);

        // What is drawn into a texture comes first: others may show it.
        var cameras = drawing.Cameras.OrderBy(camera => camera.Target is null).ThenBy(camera => camera.Depth).ToArray();
        var shown = Array.Exists(cameras, camera => camera.DrawsInterface);
        foreach (var camera in cameras)
        {
            if (!shown && camera.Target is null && camera.Depth > Drawing.InterfaceDepth) { DrawInterface(drawing, Overlay(drawing)); shown = true; }
            Draw(drawing, camera, byHand: false);
        }
        if (!shown) DrawInterface(drawing, Overlay(drawing));
        ink.Tidy();
        textures.Tidy();
    }

    public void Draw(Drawing drawing, Camera camera)
    {
        Settle();
        Sort(drawing);
        solids.Pose(figures);
        Draw(drawing, camera, byHand: true);
    }

    void Draw(Drawing drawing, Camera camera, bool byHand)
    {
        int x = 0, y = 0, width, height;
        if (camera.Target is { } target)
        {
            textures.Open(target, ink);
            (width, height) = (target.Width, target.Height);
        }
        else
        {
            if (byHand) return;
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
            (x, y, width, height) = window.Frame;
        }
        var area = camera.Area;
        (x, y) = (x + (int)(area.X * width), y + (int)(area.Y * height));
        (width, height) = ((int)MathF.Ceiling(area.Z * width), (int)MathF.Ceiling(area.W * height));
        if (width <= 0 || height <= 0) return;
        gl.Viewport(x, y, (uint)width, (uint)height);
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor(x, y, (uint)width, (uint)height);

        var eye = new Eye(camera, drawing);
        var air = camera.Clear == Clear.Sky ? skies.Find(sky => (camera.Mask >> sky.Node.Layer & 1) != 0) : null;
        if (camera.Clear != Clear.Nothing)
        {
            var colour = camera.Background;
            gl.ClearColor(colour.X, colour.Y, colour.Z, colour.W);
            gl.Clear(ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit | (camera.Clear == Clear.Depth || air is not null ? 0 : ClearBufferMask.ColorBufferBit));
        }
        if (camera.DrawsInterface) DrawInterface(drawing, eye);
        else DrawScene(scene, camera, eye, air);
        gl.Disable(EnableCap.ScissorTest);
    }

    /// <summary>Sets every state that the drawing relies on; Skia changes them.</summary>
    void Settle()
    {
        gl.Disable(EnableCap.Blend);
        gl.Disable(EnableCap.ScissorTest);
        gl.Disable(EnableCap.StencilTest);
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

    public byte[]? Capture()
    {
        var (x, y, width, height) = window.Frame;
        Settle();
        var pixels = new byte[width * height * 4];
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        fixed (byte* first = pixels) gl.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, first);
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
        solids.Dispose();
        textures.Dispose();
        ink.Dispose();
    }
}
