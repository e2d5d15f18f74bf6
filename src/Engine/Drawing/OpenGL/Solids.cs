using System.Numerics;
using Silk.NET.OpenGL;

namespace Velmora.Engine;

/// <summary>Draws figures and props.</summary>
sealed class Solids : IDisposable
{
    // Meshes that nobody has drawn for so many frames leave the graphics card.
    const int patience = 150;
    // So many corners of triangles are drawn at a time: a driver without a chip would gather those of the whole frame, in up to 80 MB.
    const int batch = 30_000;
    // So many figures are a crowd.
    const int many = 24;

    readonly GL gl;
    readonly GpuTextures textures;
    readonly Dictionary<(string, string), Shader> shaders = [];
    readonly Dictionary<Mesh, GpuSurface> surfaces = [];
    readonly Dictionary<Renderer, GpuMesh> meshes = [];
    readonly List<(Renderer Renderer, GpuMesh Mesh, Matrix4x4 Place, bool Mirrored)> drawn = [];
    int frame, waiting;

    public Solids(GL gl, GpuTextures textures)
    {
        (this.gl, this.textures) = (gl, textures);
        // Ready before the first fight needs them.
        foreach (var kind in (string[])[whole, matt, vanishing]) With(plain, kind).Use();
    }

    const string plain = "PLAIN", pictured = "PICTURED", baked = "PICTURED BAKED", whole = "WHOLE", matt = "MATT", vanishing = "DISSOLVE";
    Shader With(string colours, string kind) => shaders.TryGetValue((colours, kind), out var made) ? made
        : shaders[(colours, kind)] = new(gl, Toon.Vertex, Toon.Fragment, [.. colours.Split(' '), kind]);

    /// <summary>Bends all figures that any camera sees. Once a frame: every pass is then drawn from the result.</summary>
    public void Pose(IReadOnlyList<Figure> seen)
    {
        frame++;
        var bent = new List<(Pull[] Pulls, GpuMesh Mesh)>(seen.Count);
        // On the lowest level the far ones of a crowd take turns in moving.
        var (crowd, turn) = (seen.Count > many && World.Current.Platform.Device.Quality <= 2, frame);
        foreach (var figure in seen)
        {
            if (figure.Mesh?.Coarse(figure.Grain) is not { Pulls: { } pulls, Rest: { } rest } mesh
                || figure.Joints.Length < rest.Length) continue;
            var known = meshes.GetValueOrDefault(figure);
            var own = Mesh(figure, mesh, rest.Length);
            if (crowd && figure.Grain > 0 && own == known && turn++ % 2 == 0) continue;
            for (var i = 0; i < rest.Length; i++) own.Joints[i] = rest[i] * figure.Joints[i].WorldMatrix;
            bent.Add((pulls, own));
        }
        Parallel.ForEach(bent, static item => Bend(item.Pulls, item.Mesh));
        foreach (var (_, mesh) in bent) mesh.Fill();
        if (frame % 60 == 0) Forget(patience);
    }

    static void Bend(Pull[] pulls, GpuMesh mesh)
    {
        var (rest, joints, points) = (mesh.Surface.Rest, mesh.Joints, mesh.Points);
        for (var i = 0; i < points.Length; i++)
        {
            ref readonly var pull = ref pulls[i];
            var move = joints[pull.A];
            if (pull.Weights.X < 0.99f)
            {
                move = move * pull.Weights.X + joints[pull.B] * pull.Weights.Y;
                if (pull.Weights.Z > 0) move += joints[pull.C] * pull.Weights.Z + joints[pull.D] * pull.Weights.W;
            }
            points[i].Position = Vector3.Transform(rest[i].Position, move);
            points[i].Normal = Vector3.TransformNormal(rest[i].Normal, move);
        }
    }

    GpuMesh Mesh(Renderer renderer, Mesh mesh, int joints)
    {
        var surface = Surface(mesh);
        if (!meshes.TryGetValue(renderer, out var own) || own.Surface != surface)
        {
            // A coarser one has come. The finer one goes soon, unless others still show it.
            own?.Surface.Used -= patience;
            own?.Dispose();
            meshes[renderer] = own = new(gl, surface, joints);
        }
        own.Used = frame;
        return own;
    }

    GpuSurface Surface(Mesh mesh)
    {
        if (!surfaces.TryGetValue(mesh, out var surface) || surface.Version != mesh.Version)
        {
            surface?.Dispose();
            surfaces[mesh] = surface = new(gl, mesh);
        }
        surface.Used = frame;
        return surface;
    }

    /// <summary>Lets go of what nobody has drawn for so many frames.</summary>
    public void Forget(int unused)
    {
        foreach (var (renderer, mesh) in meshes) if (!renderer.IsAlive || frame - mesh.Used > unused)
        {
            mesh.Dispose();
            meshes.Remove(renderer);
        }
        foreach (var (mesh, surface) in surfaces) if (frame - surface.Used > unused) { surface.Dispose(); surfaces.Remove(mesh); }
    }

    /// <summary>Draws what is given, which should come from near to far so that hidden pixels cost nothing.</summary>
    public void Draw(IReadOnlyList<Renderer> seen, in Eye eye)
    {
        drawn.Clear();
        foreach (var renderer in seen)
            if (renderer is Figure { Joints: [var root, ..] } && meshes.TryGetValue(renderer, out var bent))
                drawn.Add((renderer, bent, Matrix4x4.Identity, Renderer.IsMirrored(root.WorldMatrix)));
            else if (renderer is Prop { SharedMesh: { } still })
                drawn.Add((renderer, Mesh(renderer, still.Coarse(Math.Max(renderer.Grain, 0)), 0), renderer.Node.WorldMatrix,
                    Renderer.IsMirrored(renderer.Node.WorldMatrix)));
        var from = eye.From;
        // Props are judged where they were made, before anything mirrors them.
        Parallel.ForEach(drawn, item => item.Mesh.Face(
            item.Renderer is Prop && Matrix4x4.Invert(item.Place, out var back) ? Vector3.Transform(from, back) : from,
            item.Renderer is Figure && item.Mirrored));

        Shader? current = null;
        foreach (var (renderer, mesh, place, mirrored) in drawn)
        {
            var material = renderer.SharedMaterial;
            var gone = Gone(material);
            if (gone >= 1) continue;
            var picture = material.Texture("_MainTex");
            var map = picture is not null && renderer is Prop { LightMap: >= 0 and var index }
                ? World.Current.Drawing.LightMaps.ElementAtOrDefault(index) : default;
            var shader = With(picture is null ? plain : map.Colour is null ? pictured : baked,
                renderer is Prop { IsBackground: true } ? matt : gone > 0 ? vanishing : whole);
            if (shader != current) Prepare(current = shader, eye);
            if (picture is not null)
            {
                if (map.Colour is not null) Bake(shader, map.Colour, map.Direction, ((Prop)renderer).LightMapPlace);
                gl.BindTexture(TextureTarget.Texture2D, textures.Of(picture));
                shader.Set("offset", material.Offset);
            }
            Fill(shader, material, gone, eye.Air.Rim);
            shader.Set("place", place);
            gl.CullFace(mirrored ? TriangleFace.Front : TriangleFace.Back);
            mesh.Draw();
            if ((waiting += mesh.Count) < batch) continue;
            gl.Flush();
            waiting = 0;
        }
        gl.CullFace(TriangleFace.Back);
    }

    void Bake(Shader shader, Texture colour, Texture? direction, Vector4 place)
    {
        // A texture that is new is bound where it is made, so both come first.
        var (light, from) = (textures.Of(colour), textures.Of(direction ?? colour));
        foreach (var (unit, name, texture) in (ReadOnlySpan<(int, string, uint)>)[(1, "lightMap", light), (2, "lightFrom", from)])
        {
            gl.ActiveTexture(TextureUnit.Texture0 + unit);
            gl.BindTexture(TextureTarget.Texture2D, texture);
            shader.Set(name, unit);
        }
        gl.ActiveTexture(TextureUnit.Texture0);
        shader.Set("directed", direction is null ? 0f : 1);
        shader.Set("mapPlace", place);
    }

    // A dying figure burns away while its cutoff, or the strength of its colour, sinks from 1 to 0.
    static float Gone(Material material) =>
        material.Number("_BeDead") > 0 ? 1 - Math.Clamp(material.Number("_AlphaCutoff") * material.Colour("_Color").W, 0, 1) : 0;

    static void Fill(Shader shader, Material material, float gone, Vector3 rim)
    {
        var colour = material.Colour("_Color");
        var flash = material.Colour("_EffectColor");
        var shift = material.Colour("_VertexOffset");
        shader.Set("tint", new Vector3(colour.X, colour.Y, colour.Z) * 2);
        shader.Set("flash", flash with { W = Math.Clamp(material.Number("_BeHited"), 0, 1) * flash.W * 0.5f });
        var edge = material.Colour("_RimColor") + material.Colour("_RimColor1");
        shader.Set("rimColour", rim + new Vector3(edge.X, edge.Y, edge.Z));
        shader.Set("shift", new Vector3(shift.X, shift.Y, shift.Z));
        shader.Set("grey", material.Number("_UseGreyScale"));
        if (gone > 0) shader.Set("dissolve", gone);
    }

    void Prepare(Shader shader, in Eye eye)
    {
        shader.Use();
        shader.Set("view", eye.View);
        shader.Set("eye", eye.Place);
        shader.Set("depth", eye.Steps);
        shader.Set("sun", eye.Sun);
        shader.Set("sunColour", eye.SunColour);
        shader.Set("shadeColour", eye.Air.Shade);
        shader.Set("fogColour", eye.Air.FogColour);
        shader.Set("fog", eye.Air.Fog);
        shader.Set("lamps", eye.Air.Lamps);
    }

    public void Dispose()
    {
        foreach (var mesh in meshes.Values) mesh.Dispose();
        foreach (var surface in surfaces.Values) surface.Dispose();
        foreach (var shader in shaders.Values) shader.Dispose();
    }
}
