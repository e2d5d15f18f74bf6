using Silk.NET.OpenGL;

namespace Velmora.Engine;

/// <summary>
/// Solid things are first drawn aside. On their way into the picture they get a dark line wherever something near ends before something far.
/// That costs no triangles, of which figures have many.
/// </summary>
sealed unsafe class Outlines : IDisposable
{
    // Alpha tells the distance in a circle; 0 is an empty place, and one step above it what gets no line.
    const string fragment = """
        in vec2 spot;
        uniform sampler2D colours;
        uniform vec4 part; // where the picture lies in the texture
        uniform vec2 pixel;
        out vec4 result;

        const float plain = 1.5 / 255.0;
        const vec3 dark = vec3(0.30, 0.23, 0.31);

        // Above 0 when b lies beyond the edge of a, below 0 when a lies beyond that of b. A small difference is a slope, not an edge.
        float edge(float a, float b)
        {
            if (a < plain || b < plain) return a < plain ? (b < plain ? 0.0 : -1.0) : 1.0;
            float beyond = fract(b - a + 0.5) - 0.5;
            return abs(beyond) > 0.034 ? beyond : 0.0;
        }

        void main()
        {
            vec2 p = part.xy + spot * part.zw;
            result = texture(colours, p);
        #ifdef SOFT
            vec4 a = texture(colours, p + vec2(pixel.x, 0.0)), b = texture(colours, p - vec2(pixel.x, 0.0));
            vec4 c = texture(colours, p + vec2(0.0, pixel.y)), d = texture(colours, p - vec2(0.0, pixel.y));
            vec4 edges = vec4(edge(result.a, a.a), edge(result.a, b.a), edge(result.a, c.a), edge(result.a, d.a));
            if (any(greaterThan(edges, vec4(0.0)))) result.rgb *= dark;
            else if (any(lessThan(edges, vec4(0.0))))
            {
                // Beyond the edge a faint second line makes it smooth.
                vec4 near = edges.x < 0.0 ? a : edges.y < 0.0 ? b : edges.z < 0.0 ? c : d;
                float faint = dot(vec4(lessThan(edges, vec4(0.0))), vec4(0.22));
                result = vec4(mix(result.rgb, near.rgb * dark, result.a == 0.0 ? 1.0 : faint), result.a == 0.0 ? faint : 1.0);
                return;
            }
        #else
            if (result.a > plain && (edge(result.a, texture(colours, p + vec2(pixel.x, 0.0)).a) > 0.0 || edge(result.a, texture(colours, p - vec2(pixel.x, 0.0)).a) > 0.0
                || edge(result.a, texture(colours, p + vec2(0.0, pixel.y)).a) > 0.0 || edge(result.a, texture(colours, p - vec2(0.0, pixel.y)).a) > 0.0))
                result.rgb *= dark;
        #endif
            if (result.a == 0.0) discard;
            result.a = 1.0;
        }
        """;

    readonly GL gl;
    readonly Shader hard, soft;
    readonly uint empty, frame;
    uint colours;
    int width, height;

    public Outlines(GL gl)
    {
        this.gl = gl;
        (hard, soft) = (new(gl, Shader.WholePicture, fragment), new(gl, Shader.WholePicture, fragment, "SOFT"));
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
    /// <param name="whole">No place was left empty.</param>
    public void End(in Region region, bool smooth, bool whole)
    {
        var shader = smooth ? soft : hard;
        region.Open(gl);
        gl.BindTexture(TextureTarget.Texture2D, colours);
        gl.Disable(EnableCap.DepthTest);
        if (smooth && !whole)
        {
            gl.Enable(EnableCap.Blend);
            gl.BlendFuncSeparate(BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha, BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        }
        shader.Use();
        shader.Set("part", new System.Numerics.Vector4(region.X / (float)width, region.Y / (float)height, region.Width / (float)width, region.Height / (float)height));
        shader.Set("pixel", new System.Numerics.Vector2(1f / width, 1f / height) * MathF.Max(1, MathF.Round(region.Height / 720f)));
        gl.BindVertexArray(empty);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        gl.Disable(EnableCap.Blend);
        gl.Enable(EnableCap.DepthTest);
    }

    public void Dispose()
    {
        hard.Dispose();
        soft.Dispose();
        gl.DeleteTexture(colours);
        gl.DeleteFramebuffer(frame);
        gl.DeleteVertexArray(empty);
    }
}
