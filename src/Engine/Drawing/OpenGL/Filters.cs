/*
 * Draws a picture through one shader onto a region, greyed, blurred, mirrored or softened as its
 * values say. Apply changes a camera's picture where it stands: Change copies the region into a
 * texture of its own and draws it back. Soften and Blend read another frame's picture instead and
 * make no copy. Draw takes whatever texture was bound last, so its callers open the region and
 * bind the picture first.
 */
using Silk.NET.OpenGL;

namespace Velmora.Engine;

/// <summary>Changes the finished picture of a camera: turns it grey, blurs it, mirrors it.</summary>
sealed unsafe class Filters : IDisposable
{
    /// <summary>
    /// Soft averages the point with 12 others on a spiral; blur mixes in 5 that step up to a tenth
    /// of the way to the middle. The blur grows with the distance from there, so the middle stays
    /// sharp.
    /// </summary>
    const string fragment = """
        in vec2 spot;
        uniform sampler2D picture;
        uniform float grey;
        uniform float blur;
        uniform float mirrored;
        uniform float soft;
        out vec4 result;
        void main()
        {
            vec2 p = vec2(mix(spot.x, 1.0 - spot.x, mirrored), spot.y);
            result = texture(picture, p);
            if (soft > 0.0)
            {
                vec4 sum = result;
                for (int i = 0; i < 12; i++)
                {
                    float turn = float(i) * 2.4;
                    sum += texture(picture, p + vec2(cos(turn), sin(turn) * 1.78) * soft * sqrt(float(i) + 1.0));
                }
                result = sum / 13.0;
            }
            if (blur > 0.0)
            {
                vec2 inwards = vec2(0.5) - p;
                vec4 sum = result;
                for (int i = 1; i <= 5; i++) sum += texture(picture, p + inwards * float(i) * 0.02);
                result = mix(result, sum / 6.0, clamp(length(inwards) * blur, 0.0, 1.0));
            }
            result.rgb = mix(result.rgb, vec3(dot(result.rgb, vec3(0.3, 0.59, 0.11))), grey);
        }
        """;

    readonly GL gl;
    readonly Shader shader;
    /// <summary>
    /// The corners come without a buffer, but core OpenGL still wants a vertex array bound to draw.
    /// </summary>
    readonly uint empty, copy;

    public Filters(GL gl)
    {
        this.gl = gl;
        shader = new(gl, Shader.WholePicture, fragment);
        (empty, copy) = (gl.GenVertexArray(), gl.GenTexture());
        gl.BindTexture(TextureTarget.Texture2D, copy);
        // OpenGL's default for shrinking wants smaller levels, which this texture doesn't have.
        foreach (var name in (TextureParameterName[])[TextureParameterName.TextureMinFilter, TextureParameterName.TextureMagFilter])
            gl.TexParameter(TextureTarget.Texture2D, name, (int)GLEnum.Linear);
        foreach (var name in (TextureParameterName[])[TextureParameterName.TextureWrapS, TextureParameterName.TextureWrapT])
            gl.TexParameter(TextureTarget.Texture2D, name, (int)GLEnum.ClampToEdge);
    }

    public void Apply(Camera camera, in Region region)
    {
        if (camera is { Grey: <= 0, Blur: <= 0, Mirrored: false }) return;
        Change(region, Math.Clamp(camera.Grey, 0, 1), camera.Blur, camera.Mirrored ? 1 : 0);
    }

    /// <summary>Shows a picture out of focus somewhere else.</summary>
    public void Soften(GpuFrame picture, in Region region)
    {
        region.Open(gl);
        gl.BindTexture(TextureTarget.Texture2D, picture.Colours);
        Draw(0, 0, 0, 0.0012f);
    }

    /// <summary>Lets a picture shine through what is there.</summary>
    public void Blend(GpuFrame picture, in Region region, float cover)
    {
        region.Open(gl);
        gl.BindTexture(TextureTarget.Texture2D, picture.Colours);
        gl.Enable(EnableCap.Blend);
        gl.BlendColor(0, 0, 0, cover);
        // Weighs by cover alone, not by the picture's own alpha: at 0.25 a quarter comes from it
        // and three quarters from what is there.
        gl.BlendFunc(BlendingFactor.ConstantAlpha, BlendingFactor.OneMinusConstantAlpha);
        Draw(0, 0, 0, 0);
        gl.Disable(EnableCap.Blend);
    }

    void Change(in Region region, float grey, float blur, float mirrored)
    {
        region.Open(gl);
        gl.BindTexture(TextureTarget.Texture2D, copy);
        // A picture can't be reliably read while it is drawn into, hence the copy. This also sizes
        // the texture anew, so it works after Forget has left one pixel.
        gl.CopyTexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, region.X, region.Y, (uint)region.Width,
            (uint)region.Height, 0);
        Draw(grey, blur, mirrored, 0);
    }

    void Draw(float grey, float blur, float mirrored, float soft)
    {
        gl.Disable(EnableCap.DepthTest);
        shader.Use();
        // The shader keeps its values between draws, so all four are set each time.
        shader.Set("grey", grey);
        shader.Set("blur", blur);
        shader.Set("mirrored", mirrored);
        shader.Set("soft", soft);
        gl.BindVertexArray(empty);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        gl.Enable(EnableCap.DepthTest);
    }

    /// <summary>Its copy of the picture is made anew each time, and needn't be kept until then.</summary>
    public unsafe void Forget()
    {
        gl.BindTexture(TextureTarget.Texture2D, copy);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, 1, 1, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
    }

    public void Dispose()
    {
        shader.Dispose();
        gl.DeleteVertexArray(empty);
        gl.DeleteTexture(copy);
    }
}
