namespace Velmora.Engine;

/// <summary>
/// The look of everything solid. Light falls in soft steps instead of a gradient, shadows turn cool instead of grey, and edges
/// against the sky get a rim of light. All that changes slowly over a surface is worked out at its points, for pixels are many.
/// The option MATT leaves out what depends on the viewer, PICTURED lays a texture over the colours, BAKED lights that from a light map,
/// DISSOLVE lets a figure vanish; a shader that can drop pixels is slower everywhere, so it is one of its own.
/// </summary>
static class Toon
{
    public const string Vertex = """
        layout(location = 0) in vec3 position;
        layout(location = 1) in vec3 normal;
        layout(location = 2) in vec3 rest;
        layout(location = 3) in vec4 colour; // with how open the place is to the sky
        layout(location = 4) in vec2 surface; // shine and glow, or the place in the texture

        uniform mat4 view;
        uniform mat4 place;
        uniform vec3 shift;
        uniform vec3 eye;
        uniform vec3 sun;
        uniform vec3 tint;
        uniform float lamps;
        uniform vec2 fog; // where it begins, and how much more of it there is per metre
        #ifdef PICTURED
        uniform vec2 offset;
        out vec2 spot;
        #endif
        #ifdef BAKED
        uniform vec4 mapPlace;
        out vec2 mapSpot;
        out vec3 turned;
        #endif

        out vec4 tone;  // colour, glow
        out vec4 light; // how lit, how open, how much it faces up, fog
        #ifndef MATT
        out vec3 edge;  // how much it turns away from the viewer, gloss, shine
        #endif
        #ifdef DISSOLVE
        out vec3 restPoint;
        #endif

        void main()
        {
        #ifdef PICTURED
            spot = surface + offset;
            vec2 shineAndGlow = vec2(0.0);
        #else
            vec2 shineAndGlow = surface;
        #endif
            vec3 point = (place * vec4(position + shift, 1.0)).xyz;
            vec3 n = normalize(mat3(place) * normal);
        #ifdef BAKED
            mapSpot = surface * mapPlace.xy + mapPlace.zw;
            turned = n;
        #endif
            float facing = dot(n, sun) * 0.5 + 0.5;
            // Below 0 it is not its own glow but the light of a lamp, which is warm and doesn't show by day.
            float lit = max(-shineAndGlow.y, 0.0) * (lamps - 1.0);
            tone = vec4(colour.rgb * tint * mix(vec3(1.0), vec3(1.25, 1.0, 0.68), lit), min(max(shineAndGlow.y * lamps, lit), 1.0));
            light = vec4(facing * (0.62 + 0.38 * colour.a), colour.a, n.y, clamp((distance(eye, point) - fog.x) * fog.y, 0.0, 0.85));
        #ifndef MATT
            vec3 v = normalize(eye - point);
            edge = vec3(1.0 - max(dot(n, v), 0.0), max(dot(n, normalize(sun + v)), 0.0), shineAndGlow.x);
        #endif
        #ifdef DISSOLVE
            restPoint = rest;
        #endif
            gl_Position = view * vec4(point, 1.0);
        }
        """;

    public const string Fragment = """
        in vec4 tone;
        in vec4 light;
        #ifndef MATT
        in vec3 edge;
        #endif
        #ifdef DISSOLVE
        in vec3 restPoint;
        uniform float dissolve; // 0 whole, 1 gone
        #endif

        #ifdef PICTURED
        in vec2 spot;
        uniform sampler2D picture;
        #endif
        #ifdef BAKED
        in vec2 mapSpot;
        in vec3 turned;
        uniform sampler2D lightMap;
        uniform sampler2D lightFrom;
        uniform float directed;
        #endif

        uniform vec3 sunColour;
        uniform vec3 shadeColour;
        uniform vec3 rimColour;
        uniform vec3 fogColour;
        uniform vec4 flash; // colour, amount
        uniform float grey;
        uniform vec2 depth; // how the distance is told to the outlines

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
            vec3 base = tone.rgb;
        #ifdef PICTURED
            base *= texture(picture, fract(spot)).rgb;
        #endif
            vec3 colour = base * shadeColour * mix(0.72, 1.0, smoothstep(0.20, 0.34, light.x));
            colour = mix(colour, base * sunColour, smoothstep(0.47, 0.56, light.x));
            colour *= mix(vec3(0.70, 0.62, 0.70), vec3(1.0), smoothstep(0.05, 0.62, light.y));
            // Between light and shade the colour glows, as skin and cloth do.
            float turn = (light.x - 0.47) * 9.0;
            colour *= 1.0 + vec3(0.16, 0.02, -0.05) * max(0.0, 1.0 - turn * turn);
            colour += base * shadeColour * (light.z * 0.10 + 0.02);
        #ifdef BAKED
            // What turns away from where most of the light came from has less of it.
            float share = dot(normalize(turned), texture(lightFrom, mapSpot).xyz - 0.5) + 0.5;
            colour = base * texture(lightMap, mapSpot).rgb * mix(1.0, share, directed);
        #endif
        #ifdef MATT
            colour = mix(colour, base * 1.15, tone.a);
            result = vec4(mix(colour, fogColour, light.w), 1.0 / 255.0);
        #else
            float rim = smoothstep(0.50, 0.80, edge.x) * smoothstep(-0.3, 0.6, light.z + light.x - 0.5) * light.y;
            colour += rimColour * rim * (0.35 + 0.65 * base);
            colour += sunColour * edge.z * (smoothstep(0.90, 0.95, edge.y) * 0.65 + smoothstep(0.55, 0.95, edge.y) * 0.18);
            colour = mix(colour, base * 1.15, tone.a);
            colour = mix(colour, fogColour, light.w);
            colour = mix(colour, flash.rgb, flash.a * (0.55 + 0.45 * edge.x));
        #ifdef DISSOLVE
            float left = grain(restPoint * 14.0) * 0.8 + 0.1 - dissolve * 1.05;
            if (left < 0.0) discard;
            colour += (1.0 - smoothstep(0.0, 0.10, left)) * vec3(1.5, 0.8, 0.2);
        #endif
            colour = mix(colour, vec3(dot(colour, vec3(0.3, 0.59, 0.11))), grey);
            // The last bits of red, green and blue tell the outlines how much fog there is: far lines are paler.
            vec3 haze = mod(floor(light.w * vec3(2.0, 4.0, 8.0)), 2.0);
            colour = (floor(clamp(colour, 0.0, 1.0) * 127.0 + 0.5) * 2.0 + haze) / 255.0;
            // The distance runs in circles through the values above those of empty places and of what gets no outline.
            result = vec4(colour, (fract(gl_FragCoord.z * depth.y - log2(gl_FragCoord.w) * depth.x) * 252.0 + 2.5) / 255.0);
        #endif
        }
        """;
}
