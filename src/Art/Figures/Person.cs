namespace Velmora.Art;

/// <summary>A figure with everything it can do.</summary>
public sealed record Person(ModelMesh Mesh, Skeleton Skeleton, IReadOnlyList<Clip> Clips)
{
    /// <summary>Eyes, brows and mouth that may take the place of the usual ones.</summary>
    public IReadOnlyList<(string Name, ModelMesh Mesh)> Faces { get; init; } = [];

    /// <param name="detail">1 for battle; less gives more triangles.</param>
    public static Person Make(Recipe recipe, float detail = 1)
    {
        var (mesh, skeleton, faces) = FigureMaker.MakeMesh(recipe, detail);
        return new(mesh, skeleton, Movements.For(recipe, skeleton)) { Faces = faces };
    }

    /// <summary>The mesh as it stands at a moment of a clip.</summary>
    public ModelMesh At(string clip, float time) => Posing.At(Mesh, Skeleton, Clips.First(known => known.Name == clip), time);
}
