namespace Velmora.Art;

/// <summary>A figure with everything it can do.</summary>
public sealed record Person(ModelMesh Mesh, Skeleton Skeleton, IReadOnlyList<Clip> Clips)
{
    /// <param name="detail">1 for battle; less gives more triangles.</param>
    public static Person Make(Recipe recipe, float detail = 1)
    {
        var (mesh, skeleton) = FigureMaker.MakeMesh(recipe, detail);
        return new(mesh, skeleton, Movements.For(recipe, skeleton));
    }

    /// <summary>The mesh as it stands at a moment of a clip.</summary>
    public ModelMesh At(string clip, float time) => Posing.At(Mesh, Skeleton, Clips.First(known => known.Name == clip), time);
}
