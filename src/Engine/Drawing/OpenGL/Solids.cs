using System.Numerics;
using Silk.NET.OpenGL;

namespace Velmora.Engine;

/// <summary>Draws figures and props.</summary>
sealed class Solids : IDisposable
{
    // Meshes that nobody has drawn for so many frames leave the graphics card.
    const int patience = 600;

    readonly GL gl;
    readonly Shader whole, vanishing, matt;
    readonly Dictionary<Mesh, GpuSurface> surfaces = [];
    readonly Dictionary<Mesh, GpuMesh> shapes = [];
    readonly Dictionary<Figure, Bent> figures = [];
    int frame;

    /// <summary>A figure in the pose of this frame.</summary>
    sealed class Bent(GpuMesh mesh, int points, int joints)
    {
        public readonly GpuMesh Mesh = mesh;
        public readonly Moving[] Points = new Moving[points];
        public readonly Matrix4x4[] Joints = new Matrix4x4[joints];
    }

    public Solids(GL gl)
    {
        this.gl = gl;
        (whole, vanishing, matt) = (new(gl, Toon.Vertex, Toon.Fragment), new(gl, Toon.Vertex, Toon.Fragment, "DISSOLVE"), new(gl, Toon.Vertex, Toon.Fragment, "MATT"));
    }

    /// <summary>Bends all figures that any camera sees. Once a frame: every pass is then drawn from the result.</summary>
    public void Pose(IReadOnlyList<Figure> seen)
    {
        frame++;
        var fresh = new List<(Figure Figure, Bent Bent)>(seen.Count);
        foreach (var figure in seen)
        {
            if (figure.Mesh is not { Pulls: not null, Rest: { } rest } mesh || figure.Joints.Length < rest.Length) continue;
            var surface = Surface(mesh);
            if (!figures.TryGetValue(figure, out var bent) || bent.Mesh.Surface != surface)
            {
                bent?.Mesh.Dispose();
                figures[figure] = bent = new(new(gl, surface), mesh.Points.Length, rest.Length);
            }
            bent.Mesh.Used = frame;
            for (var i = 0; i < rest.Length; i++) bent.Joints[i] = rest[i] * figure.Joints[i].WorldMatrix;
            fresh.Add((figure, bent));
        }
        Parallel.ForEach(fresh, static item => Bend(item.Figure.Mesh!.Pulls!, item.Bent));
        foreach (var (_, bent) in fresh) bent.Mesh.Fill(bent.Points, once: false);
        if (frame % 60 == 0) Tidy();
    }

    static void Bend(Pull[] pulls, Bent bent)
    {
        var (rest, joints, points) = (bent.Mesh.Surface.Shape, bent.Joints, bent.Points);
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

    GpuMesh Still(Mesh mesh)
    {
        var surface = Surface(mesh);
        if (!shapes.TryGetValue(mesh, out var shape) || shape.Surface != surface)
        {
            shape?.Dispose();
            shapes[mesh] = shape = new(gl, surface);
            shape.Fill(surface.Shape, once: true);
        }
        shape.Used = frame;
        return shape;
    }

    void Tidy()
    {
        void Drop<T, U>(Dictionary<T, U> kept, Func<U, int> used, Action<U> end) where T : notnull
        {
            foreach (var (key, value) in kept) if (frame - used(value) > patience) { end(value); kept.Remove(key); }
        }
        Drop(figures, bent => bent.Mesh.Used, bent => bent.Mesh.Dispose());
        Drop(shapes, mesh => mesh.Used, mesh => mesh.Dispose());
        Drop(surfaces, surface => surface.Used, surface => surface.Dispose());
    }

    /// <summary>Draws what is given, which should come from near to far so that hidden pixels cost nothing.</summary>
    public void Draw(IReadOnlyList<Renderer> seen, in Eye eye)
    {
        Shader? current = null;
        foreach (var renderer in seen)
        {
            var (mesh, place) = renderer switch
            {
                Figure figure => (figures.GetValueOrDefault(figure)?.Mesh, Matrix4x4.Identity),
                Prop { SharedMesh: { } still } => (Still(still), renderer.Node.WorldMatrix),
                _ => (null, default),
            };
            if (mesh is null) continue;
            var material = renderer.SharedMaterial;
            var gone = Gone(material);
            if (gone >= 1) continue;
            var shader = renderer is Prop { IsBackground: true } ? matt : gone > 0 ? vanishing : whole;
            if (shader != current) Prepare(current = shader, eye);
            Fill(shader, material, gone, eye.Air.Rim);
            shader.Set("place", place);
            var mirrored = Renderer.IsMirrored(renderer is Figure { Joints: [var root, ..] } ? root.WorldMatrix : place);
            gl.CullFace(mirrored ? TriangleFace.Front : TriangleFace.Back);
            mesh.Draw();
        }
        gl.CullFace(TriangleFace.Back);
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
        shader.Set("flash", flash with { W = Math.Clamp(material.Number("_BeHited"), 0, 1) * flash.W * 0.8f });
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
    }

    public void Dispose()
    {
        foreach (var bent in figures.Values) bent.Mesh.Dispose();
        foreach (var shape in shapes.Values) shape.Dispose();
        foreach (var surface in surfaces.Values) surface.Dispose();
        foreach (var shader in (Shader[])[whole, vanishing, matt]) shader.Dispose();
    }
}
