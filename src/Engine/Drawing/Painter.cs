using SDL;
using Silk.NET.OpenGL;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>Draws the world into a window: figures and scenery with OpenGL, the interface with Skia in the same context.</summary>
sealed unsafe class Painter : IPainter
{
    readonly Window window;
    readonly GL gl;
    readonly Ink ink;

    public Painter(Window window)
    {
        this.window = window;
        gl = window.Gl;
        ink = new(window);
    }

    public void Draw(Drawing drawing)
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        gl.Viewport(0, 0, (uint)window.Width, (uint)window.Height);
        gl.Disable(EnableCap.ScissorTest);
        gl.ColorMask(true, true, true, true);
        gl.ClearColor(0, 0, 0, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit);
        ink.Begin();
        foreach (var canvas in drawing.Canvases.Order(InOrder).ToArray()) ink.Draw(canvas);
        ink.End();
        ink.Tidy();
    }

    static readonly Comparer<ICanvas> InOrder = Comparer<ICanvas>.Create((a, b) => a.Order != b.Order ? a.Order.CompareTo(b.Order) : TreeOrder.Later.Compare(a.Node, b.Node));

    public byte[]? Capture()
    {
        var (x, y, width, height) = window.Frame;
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        var pixels = new byte[width * height * 4];
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        fixed (byte* first = pixels) gl.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, first);
        // OpenGL counts rows from below.
        for (var row = 0; row < height; row++)
            pixels.AsSpan((height - 1 - row) * width * 4, width * 4).CopyTo(bitmap.GetPixelSpan()[(row * width * 4)..]);
        using var data = bitmap.Encode(SKEncodedImageFormat.Png, 90);
        return data.ToArray();
    }

    public void Dispose() => ink.Dispose();
}
