using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;
using SkiaSharp;

namespace Velmora.Engine;

/// <summary>Draws see-through squares in large numbers: particles, trails, pictures in the world, blobs of shadow.</summary>
sealed unsafe class Quads : IDisposable
{
    const string vertex = """
        layout(location = 0) in vec3 position;
        layout(location = 1) in vec2 place;
        layout(location = 2) in vec4 colour;
        uniform mat4 view;
        out vec2 spot;
        out vec4 tone;
        void main()
        {
            spot = place;
            tone = colour;
            gl_Position = view * vec4(position, 1.0);
        }
        """;

    const string fragment = """
        in vec2 spot;
        in vec4 tone;
        uniform sampler2D picture;
        uniform float grey;
        out vec4 result;
        void main()
        {
            result = texture(picture, spot) * tone;
            if (grey > 0.0) result.rgb = mix(result.rgb, vec3(dot(result.rgb, vec3(0.3, 0.59, 0.11))), grey);
        }
        """;

    [StructLayout(LayoutKind.Sequential)]
    record struct Corner(Vector3 Position, Vector2 Place, uint Colour);
    const int most = 4096;

    readonly GL gl;
    readonly Shader shader;
    readonly uint array, corners, triangles;
    readonly Corner[] waiting = new Corner[most * 4];
    readonly GpuTextures textures;
    int count;
    Texture? texture;
    Matrix4x4 view;
    float grey, pixel;

    public Quads(GL gl, GpuTextures textures)
    {
        (this.gl, this.textures) = (gl, textures);
        shader = new(gl, vertex, fragment);
        (array, corners, triangles) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
        gl.BindVertexArray(array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, corners);
        gl.EnableVertexAttribArray(0);
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, 24, (void*)0);
        gl.EnableVertexAttribArray(1);
        gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, 24, (void*)12);
        gl.EnableVertexAttribArray(2);
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, 24, (void*)20);
        var order = new ushort[most * 6];
        for (var i = 0; i < order.Length; i++) order[i] = (ushort)(i / 6 * 4 + turn[i % 6]);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, triangles);
        gl.BufferData<ushort>(BufferTargetARB.ElementArrayBuffer, order, BufferUsageARB.StaticDraw);
    }

    // Two triangles for each four corners.
    static ReadOnlySpan<byte> turn => [0, 1, 2, 2, 1, 3];

    /// <summary>Red, green, blue and alpha in four bytes.</summary>
    public static uint Pack(Vector4 colour)
    {
        var bytes = Vector4.Clamp(colour, Vector4.Zero, Vector4.One) * 255 + new Vector4(0.5f);
        return (uint)bytes.X | (uint)bytes.Y << 8 | (uint)bytes.Z << 16 | (uint)bytes.W << 24;
    }

    public static Vector4 Unpack(uint colour) => new Vector4((byte)colour, (byte)(colour >> 8), (byte)(colour >> 16), colour >> 24) / 255;

    /// <summary>A colour as it is blended: glow 0 covers what lies behind, 1 only adds light.</summary>
    public static uint Blend(Vector4 colour, float glow) =>
        Pack(new(colour.X * colour.W, colour.Y * colour.W, colour.Z * colour.W, colour.W * (1 - glow)));

    /// <param name="height">Of the picture, in pixels.</param>
    public void Begin(in Eye eye, int height)
    {
        view = eye.View;
        pixel = 2 / (height * new Vector3(view.M12, view.M22, view.M32).Length());
        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        gl.DepthMask(false);
        gl.Disable(EnableCap.CullFace);
    }

    /// <summary>How large a pixel is at a point; not above 0 behind the viewer.</summary>
    public float Pixel(Vector3 point) => Vector4.Transform(point, view).W * pixel;

    /// <summary>Four corners: upper left, upper right, lower left, lower right. Without a texture it is cut from the stamps.</summary>
    public void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 d, SKRect from, uint colour, Texture? texture = null, float grey = 0) =>
        Add(a, b, c, d, from, colour, colour, texture, grey);

    public void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 d, SKRect from, uint upper, uint lower,
        Texture? texture = null, float grey = 0)
    {
        if (count == most || texture != this.texture || grey != this.grey) Flush();
        (this.texture, this.grey) = (texture, grey);
        var first = count++ * 4;
        waiting[first] = new(a, new(from.Left, from.Top), upper);
        waiting[first + 1] = new(b, new(from.Right, from.Top), upper);
        waiting[first + 2] = new(c, new(from.Left, from.Bottom), lower);
        waiting[first + 3] = new(d, new(from.Right, from.Bottom), lower);
    }

    void Flush()
    {
        if (count == 0) return;
        shader.Use();
        shader.Set("view", view);
        shader.Set("grey", grey);
        gl.BindTexture(TextureTarget.Texture2D, textures.Of(texture));
        gl.BindVertexArray(array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, corners);
        gl.BufferData<Corner>(BufferTargetARB.ArrayBuffer, waiting.AsSpan(0, count * 4), BufferUsageARB.StreamDraw);
        gl.DrawElements(PrimitiveType.Triangles, (uint)count * 6, DrawElementsType.UnsignedShort, null);
        count = 0;
    }

    public void End()
    {
        Flush();
        gl.DepthMask(true);
        gl.Disable(EnableCap.Blend);
        gl.Enable(EnableCap.CullFace);
    }

    public void Dispose()
    {
        shader.Dispose();
        gl.DeleteVertexArray(array);
        gl.DeleteBuffer(corners);
        gl.DeleteBuffer(triangles);
    }
}
