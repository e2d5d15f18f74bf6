using Silk.NET.OpenGL;

namespace Velmora.Engine;

/// <summary>A texture of the card that can be drawn into, with its depths.</summary>
sealed record GpuFrame(uint Id, uint Colours, uint Depth, int Width, int Height);

/// <summary>The part of a frame that a camera fills, in pixels from the lower left corner.</summary>
readonly record struct Region(GpuFrame Frame, int X, int Y, int Width, int Height)
{
    public Region(GpuFrame frame) : this(frame, 0, 0, frame.Width, frame.Height) { }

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
        gl.Scissor(X, Y, (uint)Width, (uint)Height);
        gl.Enable(EnableCap.ScissorTest);
    }
}
