/*
 * Turns a binary glTF file into a tree of nodes, with x mirrored. Read first copies the node tree
 * through Add and remembers which made node belongs to which file node; props, figures and motions
 * then find their nodes in that dictionary. Surface turns a primitive into arrays and has
 * Neighbours renumber its points, while Movement samples curves into poses at even steps. Places,
 * turns and joint matrices must be mirrored alike, or skins and motions would no longer fit the
 * meshes.
 */
using System.Numerics;
using SharpGLTF.Schema2;
using GltfMaterial = SharpGLTF.Schema2.Material;
using GltfNode = SharpGLTF.Schema2.Node;

namespace Velmora.Engine;

/// <summary>
/// Reads binary glTF files: nodes, meshes, joints and motions. The files are right-handed; here x points the
/// other way. A model with motions gets an <see cref="Animator"/> with one state for each; those with the extra
/// value "loops" begin again at their end. A node with the extra value "hidden" is switched off.
/// </summary>
public static class ModelReader
{
    const float rate = 30;

    [AssetKind(typeof(Template), ".glb")]
    internal static Asset Load(AssetSource source) => new Template(Read(source.Bytes, source.Name));

    public static Node Read(byte[] file, string name)
    {
        // Whoever wrote it has checked it.
        var model = ModelRoot.ParseGLB(file, new() { Validation = SharpGLTF.Validation.ValidationMode.Skip });
        var root = Node.Template(name);
        // Filled by Add before anything is attached, because a figure's joints may stand anywhere
        // in the tree and motions look up their nodes here too. Only nodes below the default scene
        // get in, so a skin's joints must stand there.
        var nodes = new Dictionary<GltfNode, Node>();
        foreach (var child in model.DefaultScene.VisualChildren) Add(child, root, nodes);
        var materials = model.LogicalMaterials.ToDictionary(material => material, Look);
        // Worked out once for each mesh of the file. Nodes that show the same mesh share its
        // arrays, so writing into the points of one writes into the others.
        var meshes = model.LogicalMeshes.ToDictionary(mesh => mesh, mesh => mesh.Primitives.Where(part => !IsLines(part)).Select(
            part => (Surface(part), part.Material is { } material ? materials[material] : Materials.Usual)).ToArray());
        foreach (var (node, made) in nodes)
        {
            if (node.Mesh is null) continue;
            foreach (var lines in node.Mesh.Primitives.Where(IsLines)) made.Add(new Ropes { Lines = Lines(lines) });
            foreach (var ((points, triangles, pulls), material) in meshes[node.Mesh])
                if (pulls is null || node.Skin is null) made.Add(new Prop
                {
                    SharedMesh = new(points, triangles) { Name = node.Mesh.Name ?? name }, SharedMaterial = material,
                });
                else
                {
                    // The joints must stay in the skin's order: the numbers in a Pull are places
                    // in this list, and rest runs beside it.
                    var joints = Enumerable.Range(0, node.Skin.JointsCount).Select(i => node.Skin.GetJoint(i)).ToArray();
                    var rest = joints.Select(joint => Mirror(joint.InverseBindMatrix)).ToArray();
                    made.Add(new Figure
                    {
                        Mesh = new(points, triangles, pulls, rest) { Name = node.Mesh.Name ?? name },
                        Joints = [.. joints.Select(joint => nodes[joint.Joint])], SharedMaterial = material,
                    });
                }
        }
        if (model.LogicalAnimations.Count > 0)
            root.Add(new Animator { Controller = Controller.Of(model.LogicalAnimations.Select(animation => Movement(animation, nodes))) });
        if (model.DefaultScene.Extras is { } surroundings) Surroundings.Add(root, surroundings);
        return root;
    }

    static void Add(GltfNode source, Node parent, Dictionary<GltfNode, Node> nodes)
    {
        var node = new Node(source.Name ?? "", parent);
        nodes[source] = node;
        node.Active = !((bool?)source.Extras?["hidden"] ?? false);
        var pose = Pose(source.LocalTransform);
        (node.LocalPosition, node.LocalRotation, node.LocalScale) = (pose.Place, pose.Turn, pose.Size);
        foreach (var child in source.VisualChildren) Add(child, node, nodes);
    }

    /// <summary>
    /// Mirrors x: a place changes the sign of its x, a turn those of its y and z, and the size
    /// stays. A quarter turn about z, (0, 0, 0.71, 0.71), becomes (0, 0, -0.71, 0.71).
    /// </summary>
    static Pose Pose(SharpGLTF.Transforms.AffineTransform transform)
    {
        var local = transform.GetDecomposed();
        return new(local.Translation with { X = -local.Translation.X },
            new(local.Rotation.X, -local.Rotation.Y, -local.Rotation.Z, local.Rotation.W), local.Scale);
    }

    static Material Look(GltfMaterial source)
    {
        if (source.FindChannel("BaseColor")?.Texture?.PrimaryImage?.Content is not { IsEmpty: false } picture) return Materials.Usual;
        var look = new Material { Name = source.Name ?? "" };
        look.Set("_MainTex", new Texture(picture.Content.ToArray()));
        return look;
    }

    static Matrix4x4 Mirror(Matrix4x4 matrix)
    {
        // Mirrored before and after, so that the matrix takes mirrored points to mirrored points.
        // M12 and M41 change their sign, while M11 keeps it, being turned twice.
        var turned = Matrix4x4.CreateScale(-1, 1, 1);
        return turned * matrix * turned;
    }

    static bool IsLines(MeshPrimitive part) => part.DrawPrimitiveType == PrimitiveType.LINES;

    static Ropes.Line[] Lines(MeshPrimitive part)
    {
        var places = part.GetVertexAccessor("POSITION").AsVector3Array();
        var colours = part.GetVertexAccessor("COLOR_0").AsVector4Array();
        var widths = part.GetVertexAccessor("TEXCOORD_0").AsVector2Array();
        return [.. Enumerable.Range(0, places.Count / 2).Select(i => new Ropes.Line(Place(i * 2), Place(i * 2 + 1), widths[i * 2].X,
            new(colours[i * 2].X, colours[i * 2].Y, colours[i * 2].Z)))];
        Vector3 Place(int i) => places[i] with { X = -places[i].X };
    }

    static (Point[] Points, int[] Triangles, Pull[]? Pulls) Surface(MeshPrimitive primitive)
    {
        var places = primitive.GetVertexAccessor("POSITION").AsVector3Array();
        var normals = primitive.GetVertexAccessor("NORMAL").AsVector3Array();
        var colours = primitive.GetVertexAccessor("COLOR_0")?.AsVector4Array();
        var surfaces = primitive.GetVertexAccessor("TEXCOORD_0")?.AsVector2Array();
        var joints = primitive.GetVertexAccessor("JOINTS_0")?.AsVector4Array();
        var weights = primitive.GetVertexAccessor("WEIGHTS_0")?.AsVector4Array();
        int[] triangles = [.. primitive.GetIndices()?.Select(index => (int)index) ?? Enumerable.Range(0, places.Count)];
        var order = Neighbours(triangles, places.Count);
        // The order holds old numbers, so converting it picks each value from its old place and
        // fits points and pulls to the rewritten triangles. The corners keep their sequence though
        // x is mirrored; GpuMesh.Face counts on that when it sorts out what faces away.
        return (Array.ConvertAll(order, Point), triangles, joints is null || weights is null ? null : Array.ConvertAll(order, Pull));

        Point Point(int i) =>
            new(places[i] with { X = -places[i].X }, normals[i] with { X = -normals[i].X }, colours?[i] ?? Vector4.One,
                surfaces?[i] ?? default);
        Pull Pull(int i) => new((byte)joints[i].X, (byte)joints[i].Y, (byte)joints[i].Z, (byte)joints[i].W, weights[i]);
    }

    /// <summary>
    /// Puts triangles next to their neighbours and numbers the points as they come, so that each point is worked out once and not
    /// again for every triangle around it. Returns the old numbers in the new order.
    /// </summary>
    static int[] Neighbours(int[] triangles, int points)
    {
        // The triangles around each point follow each other; here each point's begin.
        var (begins, around) = (new int[points + 1], new int[triangles.Length]);
        // Counts the corners at each point; the next line turns counts into beginnings. Triangles
        // 0 1 2 and 2 1 3 give the counts 1, 2, 2, 1 and then the beginnings 0, 1, 3, 5, with 6 as
        // the end of the last.
        foreach (var point in triangles) begins[point]++;
        for (int point = 0, sum = 0; point <= points; point++) (begins[point], sum) = (sum, sum + begins[point]);
        // A copy, since these places move on during filling and the beginnings are needed again
        // below.
        var filled = begins[..points];
        for (var i = 0; i < triangles.Length; i++) around[filled[triangles[i]]++] = i / 3;

        var (order, number, found) = (new int[points], new int[points], 0);
        var (sorted, at, done, next) = (new int[triangles.Length], 0, new bool[triangles.Length / 3], new Queue<int>());
        for (var first = 0; first < done.Length; first++)
        {
            if (done[first]) continue;
            done[first] = true;
            next.Enqueue(first);
            while (next.TryDequeue(out var triangle))
                for (var corner = triangle * 3; corner < triangle * 3 + 3; corner++)
                {
                    var point = triangles[corner];
                    // Numbers are kept one higher, so that 0 means not met yet. Triangle 4 2 0
                    // coming first makes the order 4, 2, 0 and is itself sorted as 0 1 2.
                    if (number[point] == 0) { order[found] = point; number[point] = ++found; }
                    sorted[at++] = number[point] - 1;
                    // Marked as done when queued, not when taken out, so a triangle reached from
                    // several corners is still written only once.
                    foreach (var other in around.AsSpan(begins[point]..begins[point + 1]))
                        if (!done[other]) { done[other] = true; next.Enqueue(other); }
                }
        }
        sorted.CopyTo(triangles, 0);
        // Points that no triangle uses are left out.
        return order[..found];
    }

    static Motion Movement(Animation animation, Dictionary<GltfNode, Node> nodes)
    {
        // The file works it out anew for everybody who asks.
        var length = animation.Duration;
        // One pose more than steps, so that the last falls on the end: 0.5 seconds give 16. At
        // least two, or a motion without length would divide by zero below.
        var count = Math.Max(2, (int)MathF.Ceiling(length * rate) + 1);
        var tracks = new List<Track>();
        foreach (var (source, node) in nodes)
        {
            if (!animation.FindChannels(source).Any()) continue;
            var (curves, rest) = (source.GetCurveSamplers(animation), source.LocalTransform.GetDecomposed());
            var (place, turn, size) = (curves.Translation?.CreateCurveSampler(true), curves.Rotation?.CreateCurveSampler(true),
                curves.Scale?.CreateCurveSampler(true));
            var poses = new Pose[count];
            for (var frame = 0; frame < count; frame++)
            {
                var time = length * frame / (count - 1);
                // What has no curve of its own keeps the node's resting value, since a pose holds
                // place, turn and size together.
                poses[frame] = Pose(new(size?.GetPoint(time) ?? rest.Scale, turn?.GetPoint(time) ?? rest.Rotation,
                    place?.GetPoint(time) ?? rest.Translation));
            }
            // Cuts off the root's name and the sign after it, so a root named "fox" takes away
            // four characters.
            tracks.Add(new PoseTrack(node.Path[(node.Root.Name.Length + 1)..], length, poses));
        }
        return new(animation.Name, length) { Loops = (bool?)animation.Extras?["loops"] ?? false, Tracks = tracks };
    }
}
