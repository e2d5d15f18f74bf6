using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.Json.Nodes;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;

namespace Velmora.Art;

/// <summary>
/// Writes meshes as binary glTF. COLOR_0 holds the colour and, as alpha, how open a point is to the sky;
/// TEXCOORD_0 holds shine and glow, which below 0 is the light of lamps and shows by night. Ropes are lines, where it
/// holds their width in metres.
/// </summary>
public static class ModelFile
{
    /// <summary>Things that don't move: one node for each mesh that has any triangles.</summary>
    /// <param name="extras">Values that the file carries along.</param>
    public static byte[] Write(JsonNode extras, params ReadOnlySpan<(string Name, ModelMesh Mesh)> meshes)
    {
        var model = ModelRoot.CreateModel();
        var scene = model.UseScene("Model");
        scene.Extras = extras;
        foreach (var (name, mesh) in meshes)
            if (mesh.TriangleCount > 0) scene.CreateNode(name).Mesh = Add(model, name, mesh);
        return Packed(model);
    }

    /// <summary>A ship in pieces: "hull", and "mast0" and so on at their feet, with what hangs from them.</summary>
    public static byte[] Write(ShipMaker.Rig rig)
    {
        var model = ModelRoot.CreateModel();
        var scene = model.UseScene("Model");
        scene.CreateNode("hull").Mesh = Add(model, "hull", rig.Hull);
        foreach (var (place, (foot, mesh, canvas)) in rig.Masts.Index())
        {
            var mast = scene.CreateNode($"mast{place}");
            mast.LocalTransform = Matrix4x4.CreateTranslation(foot);
            mast.Mesh = Add(model, mast.Name, mesh);
            foreach (var cloth in canvas)
            {
                var hung = mast.CreateNode(cloth.Name);
                hung.LocalTransform = Matrix4x4.CreateTranslation(cloth.Place - foot);
                hung.Mesh = Add(model, cloth.Name, cloth.Mesh);
            }
        }
        return Packed(model);
    }

    /// <summary>What only a duel asks of a ship: below "guns" a node for each muzzle.</summary>
    public static byte[] WriteGuns(ShipMaker.Rig rig)
    {
        var model = ModelRoot.CreateModel();
        var guns = model.UseScene("Model").CreateNode("guns");
        foreach (var (place, muzzle) in rig.Guns.Index())
            guns.CreateNode($"gun{place}").LocalTransform = Matrix4x4.CreateTranslation(muzzle);
        return Packed(model);
    }

    // Whoever reads it checks it.
    internal static byte[] Packed(ModelRoot model) =>
        model.WriteGLB(new() { Validation = SharpGLTF.Validation.ValidationMode.Skip }).ToArray();

    internal static Mesh Add(ModelRoot model, string name, ModelMesh source, bool skinned = false)
    {
        var vertices = source.Vertices;
        var mesh = model.CreateMesh(name);
        var material = model.LogicalMaterials.FirstOrDefault() ?? model.CreateMaterial("Toon");
        var primitive = mesh.CreatePrimitive();
        primitive.Material = material;
        Put("POSITION", vertices.Select(v => v.Position), DimensionType.VEC3, EncodingType.FLOAT, false);
        Put("NORMAL", vertices.Select(v => v.Normal), DimensionType.VEC3, EncodingType.FLOAT, false);
        Put("COLOR_0", vertices.Select(v => Bytes(new(v.Paint.Colour, v.Light))), DimensionType.VEC4, EncodingType.UNSIGNED_BYTE, true);
        Put("TEXCOORD_0", vertices.Select(v => Shorts(v.Paint.Shine, v.Paint.Glow)), DimensionType.VEC2,
            EncodingType.SHORT, true);
        if (skinned)
        {
            Put("JOINTS_0", vertices.Select(v => Joints(v.Skin)), DimensionType.VEC4, EncodingType.UNSIGNED_BYTE, false);
            Put("WEIGHTS_0", vertices.Select(v => Sum(v.Skin.Amounts)), DimensionType.VEC4, EncodingType.UNSIGNED_BYTE, true);
        }

        var small = vertices.Count <= ushort.MaxValue;
        var indices = small ? Raw(source.Indices.Select(i => (ushort)i)) : Raw(source.Indices);
        var accessor = model.CreateAccessor();
        accessor.SetIndexData(
            model.UseBufferView(indices, 0, indices.Length, 0, BufferMode.ELEMENT_ARRAY_BUFFER), 0, source.Indices.Count,
            small ? IndexEncodingType.UNSIGNED_SHORT : IndexEncodingType.UNSIGNED_INT);
        primitive.SetIndexAccessor(accessor);
        primitive.DrawPrimitiveType = PrimitiveType.TRIANGLES;
        if (source.Ropes.Count == 0) return mesh;

        var ropes = source.Ropes;
        primitive = mesh.CreatePrimitive();
        primitive.Material = material;
        primitive.DrawPrimitiveType = PrimitiveType.LINES;
        Put("POSITION", ropes.SelectMany(rope => (Vector3[])[rope.From, rope.To]), DimensionType.VEC3, EncodingType.FLOAT, false);
        Put("COLOR_0", ropes.SelectMany(rope => Twice(Bytes(new(rope.Paint.Colour, 1)))), DimensionType.VEC4,
            EncodingType.UNSIGNED_BYTE, true);
        Put("TEXCOORD_0", ropes.SelectMany(rope => Twice(Shorts(rope.Radius * 2, 0))), DimensionType.VEC2,
            EncodingType.SHORT, true);
        return mesh;

        static uint[] Twice(uint value) => [value, value];

        void Put<T>(string what, IEnumerable<T> values, DimensionType dimension, EncodingType encoding,
            bool normalized) where T : unmanaged
        {
            var all = values.ToArray();
            var data = Raw(all);
            var accessor = model.CreateAccessor();
            accessor.SetVertexData(model.UseBufferView(data, 0, data.Length, 0, BufferMode.ARRAY_BUFFER), 0, all.Length,
                new AttributeFormat(dimension, encoding, normalized));
            primitive.SetVertexAccessor(what, accessor);
        }
    }

    static byte[] Raw<T>(IEnumerable<T> values) where T : unmanaged => MemoryMarshal.AsBytes(values.ToArray().AsSpan()).ToArray();

    static uint Bytes(Vector4 v)
    {
        static uint Byte(float value) => (uint)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
        return Byte(v.X) | Byte(v.Y) << 8 | Byte(v.Z) << 16 | Byte(v.W) << 24;
    }

    // Rounded so that the weights still add up to exactly one, as the format demands.
    static uint Sum(Vector4 v)
    {
        uint second = (uint)(v.Y * 255 + 0.5f), third = (uint)(v.Z * 255 + 0.5f), fourth = (uint)(v.W * 255 + 0.5f);
        return 255 - second - third - fourth | second << 8 | third << 16 | fourth << 24;
    }

    static uint Shorts(float x, float y) => (ushort)(short)(x * 32767) | (uint)(ushort)(short)(y * 32767) << 16;

    static uint Joints(SkinWeights skin) => (uint)skin.A | (uint)skin.B << 8 | (uint)skin.C << 16 | (uint)skin.D << 24;
}
