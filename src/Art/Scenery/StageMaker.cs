using System.Numerics;
using SharpGLTF.Schema2;

namespace Velmora.Art;

/// <summary>The stage on which pages show a hero: a round of planks, a sun of its own, a camera and a calm backdrop.</summary>
public static class StageMaker
{
    static readonly Paint wood = Paint.Hex(0xB07A4A), brass = Paint.Hex(0xF2EBDD, 0.9f), shadow = Paint.Hex(0x3A2A22);

    public static byte[] Write()
    {
        var model = ModelRoot.CreateModel();
        var show = model.UseScene("Stage").CreateNode("Show");

        var platform = show.CreateNode("Hero_platform");
        Put(platform, "Planks", Planks());
        // The rim takes the colour of the hero's grade.
        Put(platform, "Hero_platform", Turned((-0.11f, 0.9f, brass), (-0.07f, 0.98f, brass), (-0.03f, 0.98f, brass), (-0.01f, 0.92f, brass)));
        Put(platform, "character_shadow", Turned((0.006f, 0.34f, shadow), (0.007f, 0, shadow)));

        var eye = show.CreateNode("Camera");
        eye.LocalMatrix = Matrix4x4.CreateRotationY(MathF.PI) * Matrix4x4.CreateTranslation(0, 0.95f, -4.4f);
        eye.Camera = model.CreateCamera("Camera");
        eye.Camera.SetPerspectiveMode(null, 27 * MathF.PI / 180, 0.3f, 80);

        foreach (var (name, strength) in new[] { ("Light", 1.1f), ("LowLight", 1f) })
        {
            var sun = show.CreateNode(name).CreateNode("Directional light for hero");
            sun.LocalMatrix = Matrix4x4.CreateFromYawPitchRoll(MathF.PI * 0.82f, -0.6f, 0);
            sun.PunctualLight = model.CreatePunctualLight(PunctualLightType.Directional);
            sun.PunctualLight.Color = new(1, 0.97f, 0.9f);
            sun.PunctualLight.Intensity = strength;
        }

        Put(show.CreateNode("BGCamera"), "Plane", Backdrop()).LocalMatrix = Matrix4x4.CreateTranslation(0, 0.56f, 29.7f);
        return ModelFile.Packed(model);

        Node Put(Node parent, string name, ModelMesh mesh)
        {
            var node = parent.CreateNode(name);
            node.Mesh = ModelFile.Add(model, name, mesh);
            return node;
        }
    }

    static ModelMesh Turned(params ReadOnlySpan<(float, float, Paint)> rings)
    {
        var shop = new Workshop();
        shop.Turn(Vector3.Zero, 48, rings);
        return ModelMesh.From(shop.Parts);
    }

    static ModelMesh Planks()
    {
        var shop = new Workshop();
        shop.Turn(Vector3.Zero, 48, (-0.2f, 0.84f, wood.Darker()), (-0.02f, 0.9f, wood.Darker(0.2f)), (0, 0.89f, wood), (0, 0, wood));
        const float width = 0.2f;
        for (var seam = -4; seam <= 4; seam++)
        {
            var half = MathF.Sqrt(0.78f - seam * width * seam * width);
            shop.Box(new(seam * width, 0.001f, 0), new(0.006f, 0.002f, half), wood.Darker(0.45f));
        }
        return ModelMesh.From(shop.Parts);
    }

    /// <summary>A wide round of colour that is lightest in the middle, with soft rays.</summary>
    static ModelMesh Backdrop()
    {
        const int bands = 24;
        Paint light = Paint.Hex(0x4FAEB8, glow: 1), dark = Paint.Hex(0x123A50, glow: 1);
        var rings = new (float, float, Paint)[bands + 1];
        for (var i = 0; i <= bands; i++) rings[i] = (i * 0.01f, 26 * (1 - i / (float)bands), dark.Mix(light, MathF.Pow(i / (float)bands, 1.6f)));
        var shop = new Workshop();
        shop.Turn(Vector3.Zero, 48, rings).Vary((point, paint) => (int)MathF.Floor((MathF.Atan2(point.Z, point.X) / MathF.Tau + 1) * 16 + 0.01f) % 2 == 0 ? paint : paint.Lighter(0.035f));
        var upright = new ModelMesh();
        // Its upper side faces the camera.
        upright.Append(ModelMesh.From(shop.Parts), Matrix4x4.CreateRotationX(-MathF.PI / 2));
        return upright;
    }
}
