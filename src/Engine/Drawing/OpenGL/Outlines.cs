using Silk.NET.OpenGL;

namespace Velmora.Engine;

/// <summary>
/// Solid things are first drawn aside. On their way into the picture they get a dark line wherever
/// something near ends before something far. That costs no triangles, of which figures have many.
/// </summary>
sealed unsafe class Outlines : IDisposable
{
    const int widest = 4;

    // Alpha tells the distance in a circle; 0 is an empty place, and one step above it what gets no line.
    const string common = """
        uniform sampler2D colours;
        uniform ivec4 part; // the first and the last pixel of the picture
        const int width = WIDTH; // of a line, in pixels
        out vec4 result;

        const float plain = 1.5 / 255.0;
        const float least = 0.034; // a smaller difference is no edge

        vec4 at(ivec2 p) { return texelFetch(colours, clamp(p, part.xy, part.zw), 0); }

        // How far b lies beyond a.
        float beyond(float a, float b) { return fract(b - a + 0.5) - 0.5; }

        """;

    // Leaves out every pixel near an edge.
    const string calm = common + """
        void main()
        {
            ivec2 p = ivec2(gl_FragCoord.xy);
            result = at(p);
            vec4 a = at(p + ivec2(width, 0)), b = at(p - ivec2(width, 0)), c = at(p + ivec2(0, width)), d = at(p - ivec2(0, width));
            vec4 near = vec4(a.a, b.a, c.a, d.a), away = abs(fract(near - result.a + 0.5) - 0.5);
            vec4 steps = abs(vec4(a.g, b.g, c.g, d.g) - result.g);
            bool mixed = any(notEqual(lessThan(near, vec4(plain)), bvec4(result.a < plain)));
            if (mixed || any(greaterThan(away, vec4(least))) || any(greaterThan(steps, vec4(0.1)))) discard;
            result.a = sign(result.a);
        }
        """;

    // An edge is a stair of pixels. Following each of its steps to both ends tells where it would lie without the stair.
    const string smooth = common + """
        const int far = 5; // how many pixels a step is followed to each side

        // Lines keep a hint of what they surround, however bright its rim is, and pale with it in the fog.
        vec3 ink(vec3 colour)
        {
            float haze = dot(mod(floor(colour * 255.0 + 0.5), 2.0), vec3(0.5, 0.25, 0.125));
            return mix(min(colour * vec3(0.30, 0.23, 0.31), vec3(0.24, 0.18, 0.24)), colour, haze);
        }

        // Above 0 when b lies beyond the edge of a, below 0 when a lies beyond that of b.
        float edge(float a, float b)
        {
            if (a < plain || b < plain) return a < plain ? (b < plain ? 0.0 : -1.0) : 1.0;
            float away = beyond(a, b);
            return abs(away) > least ? away : 0.0;
        }

        // The same with the pixel before a, and b so many pixels away: a surface that already sinks there goes on and doesn't end.
        float edge(float before, float a, float b, int steps)
        {
            float e = edge(a, b);
            if (e <= 0.0 || b < plain || before < plain) return e;
            e -= max(beyond(before, a), 0.0) * 1.5 * float(steps);
            return e > least ? e : 0.0;
        }

        // Between triangles that don't quite meet, something far shines through one surface.
        bool torn(float a, float between, float b) { return edge(a, between) > 0.0 && edge(b, between) > 0.0 && edge(a, b) == 0.0; }

        // How much two pixels differ: in distance where a line is drawn, otherwise in colour.
        float gap(vec4 a, vec4 b, bool lined)
        {
            if (!lined) return abs(a.g - b.g);
            return (a.a < plain) != (b.a < plain) ? 1.0 : abs(beyond(a.a, b.a));
        }

        // How high an edge rises into the pixel outside of it, from 0 to 1, and how long the step is.
        vec2 rise(ivec2 p, ivec2 outwards, bool lined)
        {
            vec4 last = at(p);
            float most = gap(last, at(p + outwards), lined) * 0.5;
            vec2 steps = vec2(far), ends = vec2(0.5);
            for (int side = 0; side < 2; side++)
            {
                ivec2 q = p, ahead = outwards.yx * (side * 2 - 1);
                vec4 before = last;
                for (int i = 1; i < far; i++)
                {
                    q += ahead;
                    vec4 inner = at(q);
                    bool shrinks = gap(before, inner, lined) > most, grows = gap(inner, at(q + outwards), lined) < most;
                    if (shrinks || grows)
                    {
                        steps[side] = float(i);
                        ends[side] = shrinks ? 0.0 : 1.0;
                        break;
                    }
                    before = inner;
                }
            }
            float size = steps.x + steps.y - 1.0, along = (steps.x - 0.5) / size * 2.0;
            return vec2(along < 1.0 ? mix(ends.x, 0.5, along) : mix(0.5, ends.y, along - 1.0), size);
        }

        // Below 0 when the next pixel lies in front, above 0 when there is something beyond within the width of a line.
        // A gap of a single pixel is a seam and no edge.
        float meet(float before, float own, float next, float within, float after)
        {
            // Where two edges follow each other, the outer one gets the line.
            if (edge(own, next) < 0.0) return edge(next, own, before, 1) > 0.0 ? 0.0 : -edge(after, next, own, width);
            return edge(own, after) <= 0.0 || edge(own, within, after, 1) > 0.0 ? 0.0 : max(edge(before, own, within, width), 0.0);
        }

        // What lies on a pixel for the sake of its neighbours on one axis: colour, share and how long the step is.
        void look(ivec2 p, ivec2 axis, vec4 own, inout vec4 over, inout float size)
        {
            vec4 a = at(p + axis), b = at(p - axis);
            float ea = meet(b.a, own.a, a.a, at(p + axis * width).a, at(p + axis * (width + 1)).a);
            float eb = meet(a.a, own.a, b.a, at(p - axis * width).a, at(p - axis * (width + 1)).a);
            float ca = abs(a.g - own.g), cb = abs(b.g - own.g);
            bool lined = ea != 0.0 || eb != 0.0, first = lined ? abs(ea) >= abs(eb) : ca >= cb;
            float e = first ? ea : eb;
            if (!lined && max(ca, cb) < 0.08) return;
            vec4 next = first ? a : b;
            ivec2 side = first ? axis : -axis;
            // Called in one place only, for each call is written out in full.
            bool behind = e < 0.0;
            vec2 found = rise(behind ? p + side : lined ? p + side * (width - 1) : p, behind ? -side : side, lined);
            // A line goes before a mere change of colour, and the end of a thing before a fold in it.
            if (lined) found.y += 99.0 * (1.0 + abs(e));
            if (found.y <= size) return;
            size = found.y;
            // Lines begin faintly, or the least movement would switch them on and off.
            float strength = clamp((abs(e) - least) / least, 0.2, 1.0);
            if (!lined) over = vec4(next.rgb, max(0.5 - found.x, 0.0));
            else if (behind) over = vec4(ink(next.rgb), found.x * strength);
            else over = vec4(ink(own.rgb), (width > 1 && edge(own.a, next.a) > 0.0 ? 1.0 : min(1.4 - found.x, 1.0)) * strength);
        }

        void main()
        {
            ivec2 p = ivec2(gl_FragCoord.xy);
            result = at(p);
            vec4 over = vec4(0.0);
            float size = 0.0;
            vec4 right = at(p + ivec2(1, 0)), up = at(p + ivec2(0, 1));
            if (torn(right.a, result.a, at(p - ivec2(1, 0)).a)) result = right;
            else if (torn(up.a, result.a, at(p - ivec2(0, 1)).a)) result = up;
            else for (int axis = 0; axis < 2; axis++) look(p, ivec2(1 - axis, axis), result, over, size);
            result = result.a == 0.0 ? over : vec4(mix(result.rgb, over.rgb, over.a), 1.0);
        }
        """;

    readonly GL gl;
    // One pair for each width of lines; they are compiled when they are first used.
    readonly Shader[] plain, lined;
    readonly uint empty, frame;
    uint colours;
    int width, height;

    public Outlines(GL gl)
    {
        this.gl = gl;
        Shader[] Each(string fragment) =>
            [.. Enumerable.Range(1, widest).Select(width => new Shader(gl, Shader.WholePicture, fragment, $"WIDTH {width}"))];
        (plain, lined) = (Each(calm), Each(smooth));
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
            gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)width, (uint)height, 0, PixelFormat.Rgba,
                PixelType.UnsignedByte, null);
            foreach (var name in (TextureParameterName[])[TextureParameterName.TextureMinFilter, TextureParameterName.TextureMagFilter])
                gl.TexParameter(TextureTarget.Texture2D, name, (int)GLEnum.Nearest);
            foreach (var name in (TextureParameterName[])[TextureParameterName.TextureWrapS, TextureParameterName.TextureWrapT])
                gl.TexParameter(TextureTarget.Texture2D, name, (int)GLEnum.ClampToEdge);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0,
                TextureTarget.Texture2D, colours, 0);
        }
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment,
            RenderbufferTarget.Renderbuffer, region.Frame.Depth);
        region.Fit(gl);
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    /// <summary>Brings what was drawn into the picture.</summary>
    /// <param name="whole">No place was left empty.</param>
    public void End(in Region region, bool whole)
    {
        region.Open(gl);
        gl.BindTexture(TextureTarget.Texture2D, colours);
        gl.BindVertexArray(empty);
        gl.Disable(EnableCap.DepthTest);
        if (!whole)
        {
            gl.Enable(EnableCap.Blend);
            gl.BlendFuncSeparate(BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha, BlendingFactor.One,
                BlendingFactor.OneMinusSrcAlpha);
        }
        // Most pixels lie near no edge. They are marked, so that the costly shader runs for the others only.
        gl.Enable(EnableCap.StencilTest);
        gl.StencilFunc(StencilFunction.Always, 1, 255);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, StencilOp.Replace);
        Fill(plain, region);
        gl.StencilFunc(StencilFunction.Equal, 0, 255);
        gl.StencilOp(StencilOp.Zero, StencilOp.Keep, StencilOp.Keep);
        Fill(lined, region);
        gl.Disable(EnableCap.StencilTest);
        gl.Disable(EnableCap.Blend);
        gl.Enable(EnableCap.DepthTest);
    }

    void Fill(Shader[] shaders, in Region region)
    {
        var shader = shaders[Math.Clamp((int)MathF.Round(region.Height / 720f), 1, widest) - 1];
        shader.Use();
        shader.Set("part", region.X, region.Y, region.X + region.Width - 1, region.Y + region.Height - 1);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }

    public void Dispose()
    {
        foreach (var shader in plain.Concat(lined)) shader.Dispose();
        gl.DeleteTexture(colours);
        gl.DeleteFramebuffer(frame);
        gl.DeleteVertexArray(empty);
    }
}
