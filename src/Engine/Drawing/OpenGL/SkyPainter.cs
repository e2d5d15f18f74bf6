using System.Numerics;
using Silk.NET.OpenGL;

namespace Velmora.Engine;

/// <summary>Fills what is still empty with the sky.</summary>
sealed class SkyPainter(GL gl) : IDisposable
{
    const string vertex = """
        out vec2 spot;
        void main()
        {
            spot = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
            gl_Position = vec4(spot, 0.99999, 1.0);
        }
        """;

    const string fragment = """
        in vec2 spot;
        uniform vec3 top;
        uniform vec3 horizon;
        uniform vec4 glow; // place on the screen, size, strength
        uniform float horizonHeight;
        out vec4 result;
        void main()
        {
            float up = clamp((spot.y - horizonHeight) / max(0.9, 1.0 - horizonHeight), 0.0, 1.0);
            vec3 colour = mix(horizon, top, up * (2.0 - up));
            float near = length((spot - glow.xy) * vec2(1.6, 1.0)) / glow.z;
            colour += vec3(1.0, 0.93, 0.78) * glow.w * max(0.0, 1.0 - near);
            // Added up, a low sun would be a white hill.
            colour = mix(colour, vec3(1.0, 0.9, 0.62), step(near, 0.16) * min(1.0, glow.w * 1.5));
            result = vec4(colour, 1.0 / 255.0);
        }
        """;

    readonly Shader shader = new(gl, vertex, fragment);
    readonly uint empty = gl.GenVertexArray();

    public void Draw(Sky sky, in Eye eye)
    {
        // The horizon is where this camera sees it.
        var far = eye.Place + Vector3.Normalize(eye.Forward with { Y = 0 } + new Vector3(0, 0, 1e-6f)) * 300;
        var seen = Vector4.Transform(new Vector4(far, 1), eye.View);
        shader.Use();
        var colour = sky.SharedMaterial.Colour("_Color");
        var tint = new Vector3(colour.X, colour.Y, colour.Z) * 2;
        shader.Set("top", sky.Top * tint);
        shader.Set("horizon", sky.Horizon * tint);
        shader.Set("glow", sky.Glow);
        shader.Set("horizonHeight", seen.W > 1e-3f ? seen.Y / seen.W : 0);
        gl.BindVertexArray(empty);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
    }

    public void Dispose()
    {
        shader.Dispose();
        gl.DeleteVertexArray(empty);
    }
}
