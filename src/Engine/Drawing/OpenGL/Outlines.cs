using Silk.NET.OpenGL;

namespace Velmora.Engine;

/// <summary>
/// Solid things are first drawn aside. On their way into the picture they get a dark line wherever something near ends before something far.
/// That costs no triangles, of which figures have many.
/// </summary>
sealed unsafe class Outlines : IDisposable
{
    const string vertex = """
        out vec2 spot;
        void main()
        {
            spot = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
            gl_Position = vec4(spot * 2.0 - 1.0, 0.0, 1.0);
        }
        """;

    // Alpha tells the distance in a circle; 0 is an empty place, and one step above it what gets no line.
    const string fragment = """
        in vec2 spot;
        uniform sampler2D colours;
        uniform vec4 part; // where the picture lies in the texture
        uniform vec2 pixel;
        out vec4 result;

        const float plain = 1.5 / 255.0;

        // Whether b lies beyond the edge of a. A small difference is a slope, not an edge.
        bool ends(float a, float b)
        {
            float beyond = fract(b - a + 0.5) - 0.5;
            return b < plain || beyond > 0.034;
        }

        void main()
        {
            vec2 p = part.xy + spot * part.zw;
            result = texture(colours, p);
            if (result.a > plain)
            {
                float a = result.a;
                if (ends(a, texture(colours, p + vec2(pixel.x, 0.0)).a) || ends(a, texture(colours, p - vec2(pixel.x, 0.0)).a)
                    || ends(a, texture(colours, p + vec2(0.0, pixel.y)).a) || ends(a, texture(colours, p - vec2(0.0, pixel.y)).a))
                    result.rgb *= vec3(0.30, 0.23, 0.31);
            }
            else if (result.a == 0.0) discard;
            result.a = 1.0;
        }
        """;

    readonly GL gl;
    readonly Shader shader;
    readonly uint empty, frame;
    uint colours;
    int width, height;

    public Outlines(GL gl)
    {
        this.gl = gl;
        shader = new(gl, vertex, fragment);
        (empty, frame) = (gl.GenVertexArray(), gl.GenFramebuffer());
    }

    /// <summary>Opens an empty place aside, with the depths of the picture.</summary>
    public void Begin(in Region region)
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame);
        if (region.Frame.Width > width || region.Frame.Height > height)
        {
            if (colours != 0) gl.DeleteTexture(colours);
            (width, height) = (Math.Max(width, region.Frame.Width), Math.Max(height, region.Frame.Height));
            colours = gl.GenTexture();
            gl.BindTexture(TextureTarget.Texture2D, colours);
            gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)width, (uint)height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
            foreach (var name in (TextureParameterName[])[TextureParameterName.TextureMinFilter, TextureParameterName.TextureMagFilter]) gl.TexParameter(TextureTarget.Texture2D, name, (int)GLEnum.Nearest);
            foreach (var name in (TextureParameterName[])[TextureParameterName.TextureWrapS, TextureParameterName.TextureWrapT]) gl.TexParameter(TextureTarget.Texture2D, name, (int)GLEnum.ClampToEdge);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, colours, 0);
        }
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, RenderbufferTarget.Renderbuffer, region.Frame.Depth);
        region.Fit(gl);
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    /// <summary>Brings what was drawn into the picture.</summary>
    public void End(in Region region)
    {
        region.Open(gl);
        gl.BindTexture(TextureTarget.Texture2D, colours);
        gl.Disable(EnableCap.DepthTest);
        shader.Use();
        shader.Set("part", new System.Numerics.Vector4(region.X / (float)width, region.Y / (float)height, region.Width / (float)width, region.Height / (float)height));
        shader.Set("pixel", new System.Numerics.Vector2(1f / width, 1f / height) * MathF.Max(1, MathF.Round(region.Height / 720f)));
        gl.BindVertexArray(empty);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        gl.Enable(EnableCap.DepthTest);
    }

    public void Dispose()
    {
        shader.Dispose();
        gl.DeleteTexture(colours);
        gl.DeleteFramebuffer(frame);
        gl.DeleteVertexArray(empty);
    }
}
