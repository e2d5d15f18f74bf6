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
        if (Cut is { } cut)
        {
            var (across, up) = (Width / (float)Drawing.Width, Height / (float)Drawing.Height);
            (left, right) = (Math.Max(left, X + (int)(cut.Left * across)), Math.Min(right, X + (int)(cut.Right * across)));
            (low, high) = (Math.Max(low, Y + (int)((Drawing.Height - cut.Bottom) * up)), Math.Min(high, Y + (int)((Drawing.Height - cut.Top) * up)));
        }
        gl.Scissor(left, low, (uint)Math.Max(right - left, 0), (uint)Math.Max(high - low, 0));
        gl.Enable(EnableCap.ScissorTest);
    }
}
