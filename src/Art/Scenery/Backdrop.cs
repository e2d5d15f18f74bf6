using System.Numerics;

namespace Velmora.Art;

/// <summary>Far layers behind a battle. The haze of the scene turns them pale by distance.</summary>
public static class Backdrop
{
    public static void Add(ModelMesh scene, string kind, Paint? colour)
    {
        switch (kind)
        {
            case "clouds": AddClouds(scene); break;
            case "islands": AddIslands(scene, colour ?? Paint.Hex(0x4E9A5A)); break;
            case "volcano": AddVolcano(scene, colour ?? Paint.Hex(0x4E3C48)); break;
            case "cave": AddCave(scene, colour ?? Paint.Hex(0x5C5680)); break;
            case "jungle":
                AddRow(scene, "bush", colour?.Darker(0.25f), -5.6f, 1.35f, 1.9f, 13);
                AddRow(scene, "jungletree", colour, -7.5f, 3.6f, 1.15f, 5);
                AddRow(scene, "bush", colour?.Darker(0.40f), -9.5f, 2.1f, 3.6f, 12);
                AddRow(scene, "jungletree", colour, -12, 4.0f, 1.5f, 7);
                AddRow(scene, "jungletree", colour, -18, 5.0f, 2.1f, 7);
                AddRow(scene, "bush", colour?.Darker(0.30f), -21, 5.0f, 7.5f, 8);
                break;
            case "town":
                AddRow(scene, "house", null, -7.2f, 3.7f, 1.1f, 5);
                AddRow(scene, "house", null, -12.5f, 4.6f, 1.75f, 6);
                break;
            case "palms": AddRow(scene, "palm", null, -4.6f, 3.4f, 1.1f, 5); break;
            default:
                throw new FormatException($"There is no backdrop called '{kind}'.");
        }
    }

    static void AddRow(ModelMesh scene, string prop, Paint? colour, float z, float spacing, float size, int count)
    {
        uint[] walls = [0xF2DDB0, 0xE8B49A, 0xB9D4D8, 0xF4ECDC, 0xD8C08A];
        for (int i = 0; i < count; i++)
        {
            float x = (i - (count - 1) / 2f) * spacing;
            float vary = MathF.Sin(i * 5.3f + z);
            var paint = prop == "house" ? Paint.Hex(walls[(i + (int)-z) % walls.Length]) : colour?.Darker(0.12f + 0.12f * vary);
            var turn = prop == "house" ? 0 : i * 1.9f;
            var place = Matrix4x4.CreateScale(size * (1 + 0.09f * vary)) * Matrix4x4.CreateRotationY(turn) * Matrix4x4.CreateTranslation(
                x + 0.3f * vary, 0, z + 0.4f * vary);
            scene.Append(PropMaker.Make(prop, paint), place);
        }
    }

    static void AddClouds(ModelMesh scene)
    {
        for (int cloud = 0; cloud < 5; cloud++)
        {
            var clay = new Sculpture();
            for (int puff = 0; puff < 7; puff++)
            {
                float x = (puff - 3) * 2.3f;
                float size = 2.6f - 0.32f * MathF.Abs(puff - 3 + MathF.Sin(cloud * 3)) + 0.5f * MathF.Sin(puff * 4 + cloud);
                clay.Add(new Ball(new Vector3(x, size * 0.5f, MathF.Sin(puff * 2.2f)), new Vector3(size * 1.15f, size, size)), 0.5f);
            }

            clay.Carve(new Block(new Vector3(0, -3, 0), new Vector3(20, 3, 20), 0.3f), 0.5f);
            var shop = new Workshop();
            shop.Sculpt(clay, Paint.Hex(0xFFFFFF, 0, 0.45f), 0.75f);
            var place = Matrix4x4.CreateScale(1 + 0.25f * MathF.Sin(cloud * 2)) * Matrix4x4.CreateTranslation(
                -46 + cloud * 23, 10 + 3.5f * MathF.Sin(cloud * 2.6f), -105);
            scene.Append(shop.Finish(), place);
        }
    }

    static void AddIslands(ModelMesh scene, Paint green)
    {
        for (int island = 0; island < 3; island++)
        {
            var clay = new Sculpture();
            for (int hill = 0; hill < 5; hill++)
            {
                float height = 4.5f + 3.2f * MathF.Sin(hill * 2.1f + island);
                clay.Add(new Ball(new Vector3((hill - 2) * 4.2f, -0.5f, MathF.Sin(hill * 3) * 2), new Vector3(4.6f, height, 4)), 1.6f);
            }

            var shop = new Workshop();
            var part = shop.Sculpt(clay, green, 1.1f);
            part.Colour(point => point.Y - 0.9f, Paint.Hex(0xF2E2B4));
            part.Colour(point => 5.2f + 0.8f * MathF.Sin(point.X) - point.Y, Paint.Hex(0x9A8E88));
            var place = Matrix4x4.CreateScale(1, 0.85f + 0.2f * island, 1) * Matrix4x4.CreateTranslation(
                -30 + island * 29, -2.0f, -78 - island * 8);
            scene.Append(shop.Finish(), place);
        }
    }

    /// <summary>It smokes, and glows where it is open.</summary>
    static void AddVolcano(ModelMesh scene, Paint stone)
    {
        const float height = 15, mouth = 2.6f;
        var cone = new Sculpture();
        cone.Add(new Limb(new(0, -6, 0), new(0, height, 0), 15, mouth));
        cone.Add(new Limb(new(-9, -6, 3), new(-5, 5, 1), 9, 1.5f), 2);
        cone.Carve(new Ball(new(0, height + mouth, 0), new Vector3(3.1f, 2, 3.1f)), 0.4f);
        var shop = new Workshop();
        var part = shop.Sculpt(cone, stone, 0.9f);
        part.Colour(point => height + 0.2f + 1.6f * MathF.Sin(point.X * 1.7f) - point.Y, Paint.Hex(0xFF8A3C) with { Glow = 1 });
        var smoke = new Sculpture();
        for (var puff = 0; puff < 5; puff++)
            smoke.Add(new Ball(new(puff * 1.7f, height + 4 + puff * 1.9f, 0), new Vector3(2 + puff * 0.55f)), 0.6f);
        shop.Sculpt(smoke, Paint.Hex(0x8C6A72), 0.9f);
        scene.Append(shop.Finish(), Matrix4x4.CreateTranslation(-21, -2, -86));
    }

    /// <summary>What grows from the floor and the roof of a cave, and crystals that light it.</summary>
    static void AddCave(ModelMesh scene, Paint stone)
    {
        foreach (var (away, size) in new[] { (8.5f, 1f), (18, 1.8f) })
        {
            var (clay, shop) = (new Sculpture(), new Workshop());
            for (var place = -5; place <= 5; place++)
            {
                var vary = MathF.Sin(place * 4.1f + away);
                var foot = new Vector3(place * 3.7f, -1, vary * 0.8f);
                var roof = new Vector3(foot.X + 1.9f, 8.6f, -foot.Z);
                var top = foot + new Vector3(vary * 0.7f, 4.2f + 1.5f * vary, 0);
                clay.Add(new Limb(foot * size, top * size, 2.1f * size, 0.4f * size), 0.8f);
                clay.Add(new Limb(roof * size, (roof - new Vector3(0, 3.2f - 1.3f * vary, 0)) * size, 2.4f * size, 0.2f * size), 0.8f);
                var (root, light) = (foot + new Vector3(1.9f, 1, 1.9f), new Paint(stone.Colour * stone.Colour * 4, Glow: 0.9f));
                for (var crystal = -1; place % 2 == 0 && crystal <= 1; crystal++)
                {
                    var tip = root + new Vector3(crystal * 0.9f, 3.2f - MathF.Abs(crystal), 0);
                    shop.Pole(root * size, tip * size, 0.4f * size, 0.03f, light, 5);
                }
            }
            shop.Sculpt(clay, stone, 0.45f * size);
            scene.Append(shop.Finish(), Matrix4x4.CreateTranslation(0, 0, -away));
        }
    }
}
