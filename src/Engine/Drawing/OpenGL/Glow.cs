/*
 * Gathers what is bright in a region into one picture, spreads that into a second and lays the
 * result over the region. Spread runs these three steps in order, the first two through Gather
 * with the same shader and different values. It turns the depth test off at the start and on again
 * at the end.
 */
using Silk.NET.OpenGL;

namespace Velmora.Engine;

/// <summary>
/// Lets light spill over what is bright. It is gathered and spread in pictures so small that it costs next to nothing, and then laid
/// over the large one.
/// </summary>
sealed class Glow(GL gl) : IDisposable
{
    /// <summary>
    /// A negative dark takes all light; otherwise brightness counts from dark up to 1. With dark at
    /// 0.8, a brightness of 0.9 counts half and 0.8 not at all.
    /// </summary>
    const string around = """
        in vec2 spot;
        uniform sampler2D picture;
        uniform vec4 part;
        uniform float reach;
        uniform float dark;
        uniform float strength;
        out vec4 result;
        void main()
        {
            vec3 light = vec3(0.0);
            for (int i = 0; i < 12; i++)
            {
                float turn = float(i) * 2.4;
                vec2 aside = vec2(cos(turn), sin(turn) * 1.78) * reach * sqrt(float(i) + 0.5);
                vec3 seen = texture(picture, part.xy + (spot + aside) * part.zw).rgb;
                light += dark < 0.0 ? seen : seen * smoothstep(dark, 1.0, dot(seen, vec3(0.3, 0.59, 0.11)));
            }
            result = vec4(light / 12.0 * strength, 1.0);
        }
        """;

    /// <summary>
    /// Under the blending used in Spread, alpha 0 leaves the alpha below as it was.
    /// </summary>
    const string over = """
        in vec2 spot;
        uniform sampler2D picture;
        out vec4 result;
        void main() { result = vec4(texture(picture, spot).rgb, 0.0); }
        """;

    readonly Shader spread = new(gl, Shader.WholePicture, around), lay = new(gl, Shader.WholePicture, over);
    readonly uint empty = gl.GenVertexArray();

    /// <param name="bright">What is bright in the picture.</param>
    /// <param name="halo">The same, spread further.</param>
    public void Spread(in Region region, float strength, GpuFrame bright, GpuFrame halo)
    {
        gl.Disable(EnableCap.DepthTest);
        gl.BindVertexArray(empty);
        spread.Use();
        var (width, height) = ((float)region.Frame.Width, (float)region.Frame.Height);
        // The region's share of its frame: the right half gives 0.5, 0, 0.5, 1.
        spread.Set("part", new System.Numerics.Vector4(region.X / width, region.Y / height, region.Width / width, region.Height / height));
        Gather(region.Frame, bright, reach: 0.0012f, dark: 0.8f, 1);
        spread.Set("part", new System.Numerics.Vector4(0, 0, 1, 1));
        Gather(bright, halo, reach: 0.012f, dark: -1, strength * 0.35f);

        region.Open(gl);
        lay.Use();
        gl.BindTexture(TextureTarget.Texture2D, halo.Colours);
        // Fills only the room left up to white: 0.5 over 0.8 gives 0.5 + 0.8 * 0.5 = 0.9.
        gl.Enable(EnableCap.Blend);
        // Nothing becomes brighter than white.
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.OneMinusSrcColor);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        gl.Disable(EnableCap.Blend);
        gl.Enable(EnableCap.DepthTest);
    }

    /// <summary>
    /// Needs the spread shader in use and its part set beforehand; from and to must be different
    /// pictures.
    /// </summary>
    void Gather(GpuFrame from, GpuFrame to, float reach, float dark, float strength)
    {
        new Region(to).Open(gl);
        gl.BindTexture(TextureTarget.Texture2D, from.Colours);
        spread.Set("reach", reach);
        spread.Set("dark", dark);
        spread.Set("strength", strength);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }

    public void Dispose()
    {
        spread.Dispose();
        lay.Dispose();
        gl.DeleteVertexArray(empty);
    }
}
