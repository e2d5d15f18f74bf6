using System.Numerics;

namespace Velmora.Art;

/// <summary>A place to fight in: what stands in it, and the air around it.</summary>
/// <param name="Near">Props between and beside the fighters; they throw shadows.</param>
/// <param name="Far">Layers behind everything, pale by distance.</param>
/// <param name="Spots">Where props touch the ground: x and z of the middle, half the size.</param>
/// <param name="Pieces">What can be shown and hidden by its name.</param>
public sealed record Place(ModelMesh Ground, ModelMesh Near, ModelMesh Far, Recipe Air, IReadOnlyList<Vector4> Spots,
    IReadOnlyList<(string Name, ModelMesh Mesh)> Pieces);

/// <summary>
/// Builds places from recipes: ground, props and far layers become meshes; sky, sea and light stay words for the renderer.
/// </summary>
public static class SceneMaker
{
    static readonly Vocabulary words = new("""
        sky = colour, colour, number
        sunlight shade rim = colour
        sun glow camera lamps = number
        air = colour, number
        sea = colour, colour, number
        ground = planks|sand|ash|grass|cobbles|none, colour
        far = clouds|islands|volcano|cave|jungle|town|palms, colour
        piece = text
        prop = barrel|crate|cannon|rope|mast|rail|chest|palm|rock|bush|fern|jungletree|house|stall|shelf|lamp|fountain|bunting|boat|cottage|terrace|steps|tower|lighthouse|wick|flame|tree|bollard|islet|pillar|ropes|lens|cloud, number, number, number, number, colour, number
        """);

    /// <summary>Where props shine at night, and how far.</summary>
    static readonly Dictionary<string, (Vector3 At, float Reach)> lights = new()
    {
        ["lamp"] = (new(0, 2.33f, 0), 6),
    };

    public static Place Make(Recipe recipe)
    {
        words.Check(recipe);
        var ground = GroundMaker.Make(recipe.Word("ground", "sand"), recipe.Colour("ground", 0xF0D8A0, 1),
            recipe.Colour("ground", 0xE2C284, 2));
        var near = new ModelMesh();
        var spots = new List<Vector4>();
        var pieces = new List<(string, ModelMesh)>();
        var lamps = new List<Vector4>();
        var made = new Dictionary<string, ModelMesh>();
        var into = near;
        foreach (var (name, line) in recipe.Steps)
        {
            // All props that follow belong to it.
            if (name == "piece") pieces.Add((line.Word("piece", ""), into = new()));
            if (name != "prop") continue;
            string kind = line.Word("prop", ""), colour = line.Word("prop", "", 5);
            if (!made.TryGetValue(kind + colour, out var prop))
                made[kind + colour] = prop = PropMaker.Make(kind, colour.Length == 0 ? null : line.Colour("prop", 0, 5));
            var first = into.Vertices.Count;
            var place = Matrix4x4.CreateScale(line.Number("prop", 1, 4))
                * Matrix4x4.CreateRotationY(line.Number("prop", 0, 3) * MathF.PI / 180)
                * Matrix4x4.CreateTranslation(line.Number("prop", 0, 1), line.Number("prop", 0, 6), line.Number("prop", 0, 2));
            into.Append(prop, place);
            if (lights.TryGetValue(kind, out var light))
                lamps.Add(new(Vector3.Transform(light.At, place), light.Reach * line.Number("prop", 1, 4)));
            // What hangs or floats throws no shadow, and what is as wide as a wall shows none.
            var feet = into.Vertices[first..].Select(point => point.Position).Where(point => point.Y is > -0.05f and < 0.12f).ToArray();
            if (into != near || feet.Length == 0 || line.Number("prop", 0, 6) != 0 || ground.Vertices.Count == 0) continue;
            var (left, right, back, front) = (feet.Min(point => point.X), feet.Max(point => point.X), feet.Min(point => point.Z),
                feet.Max(point => point.Z));
            if (right - left < 3) spots.Add(new((left + right) / 2, (back + front) / 2, (right - left) / 2, (front - back) / 2));
        }
        var far = new ModelMesh();
        foreach (var line in recipe.Each("far"))
            Backdrop.Add(far, line.Word("far", ""), line.Word("far", "", 1).Length == 0 ? null : line.Colour("far", 0, 1));
        // What lies behind everything is too far away to show it.
        var daylight = new Daylight(new([ground, near, far]), lamps);
        daylight.Fall(ground, finest: 1, depth: 1.7f);
        foreach (var mesh in (ModelMesh[])[near, .. pieces.Select(piece => piece.Item2)]) daylight.Fall(mesh, finest: 1, depth: 0.7f);
        return new(ground, near, far, recipe, spots, pieces);
    }
}
