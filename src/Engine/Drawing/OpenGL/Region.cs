using Silk.NET.OpenGL;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>A texture of the card that can be drawn into, with its depths.</summary>
sealed record GpuFrame(uint Id, uint Colours, uint Depth, int Width, int Height);

/// <summary>The part of a frame that a camera fills, in pixels from the lower left corner.</summary>
readonly record struct Region(GpuFrame Frame, int X, int Y, int Width, int Height)
{
    public Region(GpuFrame frame) : this(frame, 0, 0, frame.Width, frame.Height) { }

    /// <summary>Nothing outside this part of the canvas is drawn, y down; null draws everywhere.</summary>
    public SKRect? Cut { get; init; }

    /// <summary>The same in whole pixels.</summary>
    public SKRectI? Pixels => Cut is { } cut
        ? new((int)(cut.Left * Width / Drawing.Width), (int)(cut.Top * Height / Drawing.Height),
            (int)MathF.Ceiling(cut.Right * Width / Drawing.Width), (int)MathF.Ceiling(cut.Bottom * Height / Drawing.Height))
        : null;

    /// <summary>A part given in shares of the whole.</summary>
    public Region Part(System.Numerics.Vector4 area) => new(Frame, (int)(area.X * Width), (int)(area.Y * Height),
        (int)MathF.Ceiling(area.Z * Width), (int)MathF.Ceiling(area.W * Height));

    /// <summary>Draws into it from now on, and nowhere else.</summary>
    public void Open(GL gl)
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Frame.Id);
        Fit(gl);
    }

    public void Fit(GL gl)
    {
        gl.Viewport(X, Y, (uint)Width, (uint)Height);
        var (left, low, right, high) = (X, Y, X + Width, Y + Height);
        if (Pixels is { } cut)
        {
            (left, right) = (Math.Max(left, X + cut.Left), Math.Min(right, X + cut.Right));
            (low, high) = (Math.Max(low, Y + Height - cut.Bottom), Math.Min(high, Y + Height - cut.Top));
        }
        gl.Scissor(left, low, (uint)Math.Max(right - left, 0), (uint)Math.Max(high - low, 0));
        gl.Enable(EnableCap.ScissorTest);
    }
}
