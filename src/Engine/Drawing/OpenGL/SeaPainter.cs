using System.Numerics;
using Silk.NET.OpenGL;

namespace Velmora.Engine;

/// <summary>
/// Water as flat colours with moving crests. The surface is a disc of rings, fine near the middle and
/// coarse far away; only points are moved by waves, each pixel costs little.
/// </summary>
sealed unsafe class SeaPainter : IDisposable
{
    const int sides = 60, rings = 48, finest = 4;

    const string vertex = """
        layout(location = 0) in vec2 position;
        uniform mat4 view;
        uniform float time;
        uniform vec3 middle;
        uniform float height;
        uniform vec3 eye;
        uniform vec3 light; // the way on which it falls over the water, and how strongly
        out vec3 point;
        out float crest;
        out float glitter;
        void main()
        {
            vec2 p = position;
            float calm = 1.0 / (1.0 + dot(p, p) * 0.0006);
            float a = p.x * 0.42 + p.y * 0.30 + time * 1.1;
            float b = p.x * -0.26 + p.y * 0.55 + time * 0.8;
            float c = p.x * 0.95 - p.y * 0.70 + time * 1.7;
            crest = (sin(a) + sin(b) * 0.8 + sin(c) * 0.35) / 2.15;
            point = middle + vec3(p.x, crest * height * calm, p.y);
            // Its road runs to the viewer, broad and faint when he is near.
            vec2 seen = point.xz - eye.xz;
            glitter = light.z * pow(abs(dot(seen, light.xy)) / max(length(seen), 0.1), 90.0) * clamp(length(seen) * 0.03 - 0.5, 0.0, 1.0);
            gl_Position = view * vec4(point, 1.0);
        }
        """;

    const string fragment = """
        in vec3 point;
        in float crest;
        in float glitter;
        uniform float time;
        uniform vec3 eye;
        uniform vec3 deep;
        uniform vec3 shallow;
        uniform vec3 fogColour;
        uniform vec2 fog;
        uniform vec4 hull; // place x and z, half width, half length of a ship in the water
        uniform vec2 heading; // cosine and sine of the direction the ship sails in
        uniform vec4 hull2;
        uniform vec2 heading2;
        uniform vec3 shore;  // where a beach begins, and the direction that counts as ahead
        out vec4 result;

        #ifdef HULL
        // Foam along a hull and behind it.
        float wakeOf(vec2 p, vec4 hull, vec2 heading)
        {
            vec2 d = p - hull.xy;
            vec2 h = vec2(d.x * heading.x - d.y * heading.y, d.x * heading.y + d.y * heading.x) / max(hull.zw, 0.01);
            if (abs(h.x) > 5.0 || h.y > 1.5 || h.y < -3.5) return 0.0;
            float ring = length(h) + 0.10 * sin(p.y * 2.6 + time * 3.0) + 0.06 * sin(p.y * 5.7 - time * 2.0);
            float wake = abs(abs(h.x) - 0.95 - max(0.0, 0.85 - h.y) * 0.55) + 0.04 * sin(p.y * 1.2 + time * 1.4);
            float trail = step(h.y, 0.85) * (1.0 - smoothstep(0.09, 0.14, wake)) * smoothstep(-3.4, -0.5, h.y);
            return max(1.0 - smoothstep(1.12, 1.17, ring), trail);
        }
        #endif

        void main()
        {
            float away = distance(eye, point);
            vec2 p = point.xz;

            // Two crossing trains of ripples; where they meet they leave a bright net.
            vec2 q = p * 0.9 + 0.55 * sin(p.yx * 0.75 + time * vec2(0.7, 0.5));
            float net = abs(sin(q.x + time * 0.5)) * abs(sin(q.y * 1.25 - time * 0.4));
            float tone = smoothstep(-0.75, 0.85, crest + (net - 0.4) * 0.5);
            tone = mix(tone, floor(tone * 4.0 + 0.5) / 4.0, 0.75);
            // Far water is calm, so that whoever stands before it is seen first.
            float fade = clamp(1.0 - away / 75.0, 0.0, 1.0);
            vec3 colour = mix(deep, shallow, mix(0.5, tone, 0.55 + 0.35 * fade));
            float foam = (1.0 - smoothstep(0.02, 0.045, net)) * smoothstep(0.25, 0.7, crest) * fade;

        #ifdef HULL
            foam = max(foam, wakeOf(p, hull, heading));
            if (hull2.z > 0.0) foam = max(foam, wakeOf(p, hull2, heading2));
        #endif
        #ifdef SHORE
            // Foam where the water meets the sand.
            float along = dot(p, vec2(shore.z, -shore.y));
            float edge = dot(p, shore.yz) - shore.x + 0.35 * sin(along * 0.9 + time * 0.8) + 0.12 * sin(along * 2.7 - time);
            foam = max(foam, smoothstep(-0.30, -0.18, edge));
        #endif

            foam += glitter * (1.0 - smoothstep(0.08, 0.2, net));
            colour = mix(colour, vec3(0.97, 1.0, 1.0), foam * 0.92);
            // Water stays water as far as the horizon.
            colour = mix(colour, fogColour, 0.55 * smoothstep(0.0, 1.0, (away - fog.x) * fog.y));
            result = vec4(colour, 1.0 / 255.0);
        }
        """;

    readonly GL gl;
    // Foam costs on every pixel, so there is a shader with and without each kind.
    readonly Shader open, beach, ship, harbour;
    readonly uint array, points, triangles;
    // Where the triangles of each detail begin, the finest first; coarser ones pass over rings and sides.
    readonly int[] starts = new int[finest + 1];

    public SeaPainter(GL gl)
    {
        this.gl = gl;
        (open, beach) = (new(gl, vertex, fragment), new(gl, vertex, fragment, "SHORE"));
        (ship, harbour) = (new(gl, vertex, fragment, "HULL"), new(gl, vertex, fragment, "HULL", "SHORE"));
        var places = new List<Vector2>();
        var indices = new List<uint>();
        for (uint ring = 0; ring <= rings; ring++)
        {
            var radius = 0.4f * (MathF.Pow(1.14f, ring) - 1) + ring * 0.4f;
            for (uint side = 0; side < sides; side++)
            {
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / sides);
                places.Add(new Vector2(cos, sin) * radius);
            }
        }
        for (uint step = 1; step <= finest; step++)
        {
            for (uint ring = 0; ring < rings; ring += step)
                for (uint side = 0; side < sides; side += step)
                {
                    uint here = ring * sides + side, next = ring * sides + (side + step) % sides, outwards = sides * step;
                    indices.AddRange([here, next, here + outwards, next, next + outwards, here + outwards]);
                }
            starts[step] = indices.Count;
        }
        (array, points, triangles) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
        gl.BindVertexArray(array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, points);
        gl.BufferData<Vector2>(BufferTargetARB.ArrayBuffer, places.ToArray(), BufferUsageARB.StaticDraw);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, triangles);
        gl.BufferData<uint>(BufferTargetARB.ElementArrayBuffer, indices.ToArray(), BufferUsageARB.StaticDraw);
        gl.EnableVertexAttribArray(0);
        gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, 8, null);
    }

    public void Draw(Sea sea, in Eye eye, float time)
    {
        var (hull, hasShore) = (sea.Hull.IfAlive(), sea.Shore < Sea.Reach);
        var shader = hull is null ? hasShore ? beach : open : hasShore ? harbour : ship;
        shader.Use();
        shader.Set("view", eye.View);
        shader.Set("eye", eye.Place);
        shader.Set("time", time);
        shader.Set("middle", sea.Node.Position);
        shader.Set("height", sea.WaveHeight);
        shader.Set("deep", sea.Deep * eye.SunColour);
        shader.Set("shallow", sea.Shallow * eye.SunColour);
        shader.Set("fogColour", eye.Air.FogColour);
        shader.Set("fog", eye.Air.Fog);
        var light = sea.SharedMaterial.Colour("_WorldLightDir");
        var road = new Vector2(light.X, light.Z);
        shader.Set("light", !sea.Glitters || road.LengthSquared() < 1e-6f ? default : new Vector3(Vector2.Normalize(road), 0.8f));
        var forward = sea.Node.Forward;
        shader.Set("shore", new Vector3(sea.Shore, forward.X, forward.Z));
        if (hull is not null)
        {
            Ship("hull", "heading", hull, sea.HullSize);
            if (sea.SecondHull.IfAlive() is { } second)
                Ship("hull2", "heading2", second, sea.SecondSize);
            else shader.Set("hull2", default(Vector4));
        }
        gl.Disable(EnableCap.CullFace);
        gl.BindVertexArray(array);
        var step = finest - Math.Clamp(sea.Detail, 1, finest);
        gl.DrawElements(PrimitiveType.Triangles, (uint)(starts[step + 1] - starts[step]), DrawElementsType.UnsignedInt,
            (void*)(starts[step] * sizeof(uint)));
        gl.Enable(EnableCap.CullFace);

        void Ship(string place, string way, Node ship, Vector2 size)
        {
            var ahead = ship.Forward;
            shader.Set(place, new Vector4(ship.Position.X, ship.Position.Z, size.X, size.Y));
            shader.Set(way, Vector2.Normalize(new(ahead.Z, ahead.X)));
        }
    }

    public void Dispose()
    {
        foreach (var shader in (Shader[])[open, beach, ship, harbour]) shader.Dispose();
        gl.DeleteVertexArray(array);
        gl.DeleteBuffer(points);
        gl.DeleteBuffer(triangles);
    }
}
