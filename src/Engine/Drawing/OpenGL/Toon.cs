namespace Velmora.Engine;

/// <summary>
/// The look of everything solid. Light falls in soft steps instead of a gradient, shadows turn cool
/// instead of grey, and edges against the sky get a rim of light.
/// The option OUTLINE draws the dark hull around a shape, MATT leaves out what depends on the viewer, DISSOLVE lets
/// a figure vanish. Dissolving has a variant of its own because a shader that can drop pixels is slower everywhere.
/// </summary>
static class Toon
{
    public const string Vertex = """
        layout(location = 0) in vec3 position;
        layout(location = 1) in vec3 normal;
        layout(location = 2) in vec3 hull;
        layout(location = 3) in vec3 rest;
        layout(location = 4) in vec4 colour;
        layout(location = 5) in vec2 shineAndGlow;

        uniform mat4 view;
        uniform mat4 place;
        uniform vec3 shift;
        uniform vec3 eye;
        uniform float outline;

        out vec3 worldPoint;
        out vec3 worldNormal;
        out vec3 restPoint;
        out vec4 tone;
        out vec2 surface;

        void main()
        {
            vec4 point = place * vec4(position + shift, 1.0);
            worldNormal = mat3(place) * normal;
        #ifdef OUTLINE
            point.xyz += normalize(mat3(place) * hull) * outline * distance(eye, point.xyz);
        #endif
            worldPoint = point.xyz;
            restPoint = rest;
            tone = colour;
            surface = shineAndGlow;
            gl_Position = view * point;
        }
        """;

    public const string Fragment = """
        in vec3 worldPoint;
        in vec3 worldNormal;
        in vec3 restPoint;
        in vec4 tone;
        in vec2 surface;

        uniform vec3 eye;
        uniform vec3 sun;
        uniform vec3 sunColour;
        uniform vec3 shadeColour;
        uniform vec3 rimColour;
        uniform vec3 fogColour;
        uniform vec2 fog;       // where it begins, and how much more of it there is per metre
        uniform vec4 flash;     // colour, amount
        uniform vec3 tint;
        uniform float grey;
        uniform float dissolve; // 0 whole, 1 gone

        out vec4 result;

        #ifdef DISSOLVE
        float grain(vec3 p)
        {
            vec3 cell = floor(p);
            vec3 f = fract(p);
            f = f * f * (3.0 - 2.0 * f);
            vec4 low = fract(sin(vec4(0.0, 1.0, 57.0, 58.0) + dot(cell, vec3(1.0, 57.0, 113.0))) * 43758.5453);
            vec4 high = fract(sin(vec4(113.0, 114.0, 170.0, 171.0) + dot(cell, vec3(1.0, 57.0, 113.0))) * 43758.5453);
            vec4 layer = mix(low, high, f.z);
            vec2 row = mix(layer.xz, layer.yw, f.x);
            return mix(row.x, row.y, f.y);
        }
        #endif

        void main()
        {
            float burn = 0.0;
        #ifdef DISSOLVE
            float left = grain(restPoint * 14.0) * 0.8 + 0.1 - dissolve * 1.05;
            if (left < 0.0) discard;
            burn = smoothstep(0.10, 0.0, left);
        #endif

        #ifdef OUTLINE
            vec3 colour = mix(tone.rgb * tint * vec3(0.26, 0.20, 0.28), flash.rgb, flash.a * 0.6) + burn * vec3(1.0, 0.6, 0.2);
        #else
            vec3 n = normalize(worldNormal);
            float facing = dot(n, sun) * 0.5 + 0.5;
            float open = tone.a;
            float light = facing * (0.62 + 0.38 * open);
            float lit = smoothstep(0.47, 0.56, light);
            float dusk = smoothstep(0.20, 0.34, light);

            vec3 base = tone.rgb * tint;
            vec3 colour = base * mix(shadeColour * 0.72, shadeColour, dusk);
            colour = mix(colour, base * sunColour, lit);
            colour *= mix(vec3(0.70, 0.62, 0.70), vec3(1.0), smoothstep(0.05, 0.62, open));
            colour += base * shadeColour * (n.y * 0.10 + 0.02);

        #ifndef MATT
            vec3 v = normalize(eye - worldPoint);
            float edge = 1.0 - max(dot(n, v), 0.0);
            float rim = smoothstep(0.62, 0.78, edge) * smoothstep(-0.3, 0.6, n.y + facing - 0.5) * open;
            colour += rimColour * rim * (0.35 + 0.65 * base);
            if (surface.x > 0.0)
            {
                float gloss = max(dot(n, normalize(sun + v)), 0.0);
                colour += sunColour * surface.x * (smoothstep(0.90, 0.95, gloss) * 0.65 + smoothstep(0.55, 0.95, gloss) * 0.18);
            }
        #endif
            colour = mix(colour, tone.rgb * 1.15, surface.y);
            colour = mix(colour, fogColour, clamp((distance(eye, worldPoint) - fog.x) * fog.y, 0.0, 0.85));
        #ifndef MATT
            colour = mix(colour, flash.rgb, flash.a * (0.55 + 0.45 * edge));
            colour += burn * vec3(1.0, 0.55, 0.15) * 1.5;
            if (grey > 0.0) colour = mix(colour, vec3(dot(colour, vec3(0.3, 0.59, 0.11))), grey);
        #endif
        #endif
            result = vec4(colour, 1.0);
        }
        """;
}
