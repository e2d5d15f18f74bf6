using System.Numerics;

namespace Velmora.Art;

/// <summary>Bends a figure into a moment of one of its clips.</summary>
public static class Posing
{
    public static ModelMesh At(ModelMesh mesh, Skeleton skeleton, Clip clip, float time)
    {
        Span<JointPose> pose = stackalloc JointPose[Skeleton.JointCount];
        clip.Sample(time, pose);
        var places = new Matrix4x4[Skeleton.JointCount];
        var moves = new Matrix4x4[Skeleton.JointCount];
        for (var i = 0; i < places.Length; i++)
        {
            places[i] = Skeleton.ParentOf((Joint)i) is { } parent ? pose[i].ToMatrix() * places[(int)parent] : pose[i].ToMatrix();
            Matrix4x4.Invert(skeleton.RestMatrix((Joint)i), out var back);
            moves[i] = back * places[i];
        }
        var bent = new ModelMesh();
        foreach (var vertex in mesh.Vertices)
        {
            var (skin, weights) = (vertex.Skin, vertex.Skin.Amounts);
            var move = moves[(int)skin.A] * weights.X + moves[(int)skin.B] * weights.Y + moves[(int)skin.C] * weights.Z
                + moves[(int)skin.D] * weights.W;
            bent.Vertices.Add(vertex with
            {
                Position = Vector3.Transform(vertex.Position, move),
                Normal = Vector3.Normalize(Vector3.TransformNormal(vertex.Normal, move)),
            });
        }
        bent.Indices.AddRange(mesh.Indices);
        return bent;
    }
}
