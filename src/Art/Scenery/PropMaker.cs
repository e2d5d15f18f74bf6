using System.Numerics;

namespace Velmora.Art;

/// <summary>Things that stand around: each is made once around its own foot and may be placed many times.</summary>
public static class PropMaker
{
    static readonly Paint Wood = Paint.Hex(0x9A6840);
    static readonly Paint DarkWood = Paint.Hex(0x5E3C2A);
    static readonly Paint Iron = Paint.Hex(0x4A4E5C, 0.6f);
    static readonly Paint Brass = Paint.Hex(0xE0B04A, 0.9f);
    static readonly Paint Rope = Paint.Hex(0xD0AC74);
    static readonly Paint Leaf = Paint.Hex(0x4C9A48);

    /// <param name="main">The colour that the recipe may choose.</param>
    public static ModelMesh Make(string kind, Paint? main)
    {
        var shop = new Workshop();
        switch (kind)
        {
            case "barrel": Barrel(shop, main ?? Wood); break;
            case "crate": Crate(shop, main ?? Wood); break;
            case "cannon": Cannon(shop); break;
            case "rope": RopeCoil(shop); break;
            case "mast": Mast(shop, main ?? Paint.Hex(0xF2E8D0)); break;
            case "rail": Rail(shop, main ?? DarkWood); break;
            case "chest": Chest(shop); break;
            case "palm": Palm(shop); break;
            case "rock": Rock(shop, main ?? Paint.Hex(0x8C8A94)); break;
            case "bush": Bush(shop, main ?? Leaf); break;
            case "fern": Fern(shop, main ?? Leaf); break;
            case "jungletree": JungleTree(shop, main ?? Leaf); break;
            case "house": House(shop, main ?? Paint.Hex(0xF0DCB4)); break;
            case "stall": Stall(shop, main ?? Paint.Hex(0xD8503C)); break;
            case "lamp": Lamp(shop); break;
            case "fountain": Fountain(shop); break;
            case "bunting": Bunting(shop); break;
            case "boat": Boat(shop, main ?? Paint.Hex(0x3E8FB0)); break;
            default: if (WickMaker.Make(shop, kind, main)) break; else return TownMaker.Make(kind, main);
        }

        return shop.Finish();
    }

    static float Noise(float seed) => MathF.Abs(MathF.Sin(seed * 127.1f) * 43758.5453f % 1);

    static void Barrel(Workshop shop, Paint wood)
    {
        shop.Turn(
            Vector3.Zero, 16, (0, 0.27f, wood), (0.10f, 0.31f, Iron), (0.16f, 0.325f, wood), (0.40f, 0.35f, wood),
            (0.62f, 0.325f, Iron), (0.68f, 0.31f, wood), (0.80f, 0.27f, wood.Darker(0.2f)),
            (0.80f, 0.24f, wood.Darker(0.3f)), (0.76f, 0.23f, wood.Lighter(0.05f)), (0.76f, 0, wood))
            .Vary((point, paint) => paint == Iron ? paint
                : paint.Darker(0.16f * Noise(MathF.Round(MathF.Atan2(point.Z, point.X) * 16 / MathF.Tau - 0.5f))));
    }

    static void Crate(Workshop shop, Paint wood)
    {
        shop.Box(new(0, 0.33f, 0), new(0.30f, 0.30f, 0.30f), wood.Darker(0.22f));
        for (int edge = 0; edge < 4; edge++)
        {
            float x = (edge & 1) == 0 ? -0.30f : 0.30f, z = (edge & 2) == 0 ? -0.30f : 0.30f;
            shop.Box(new(x, 0.33f, z), new(0.05f, 0.33f, 0.05f), wood);
            shop.Box(new(0, (edge & 1) == 0 ? 0.05f : 0.61f, z), new(0.30f, 0.05f, 0.045f), wood.Lighter(0.06f));
            shop.Box(new(x, (edge & 2) == 0 ? 0.05f : 0.61f, 0), new(0.045f, 0.05f, 0.30f), wood.Lighter(0.06f));
        }

        var slanted = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, 0.78f);
        shop.Box(new(0, 0.33f, 0.31f), new(0.34f, 0.04f, 0.018f), wood, turn: slanted);
        shop.Box(new(0, 0.33f, -0.31f), new(0.34f, 0.04f, 0.018f), wood, turn: slanted);
    }

    static void Cannon(Workshop shop)
    {
        var back = new Vector3(0, 0.50f, -0.50f);
        var front = new Vector3(0, 0.58f, 0.62f);
        Turned.Ring[] barrel =
        [
            new(-0.16f, 0.001f, Iron), new(-0.13f, 0.06f, Iron), new(-0.07f, 0.05f, Iron), new(-0.04f, 0.15f, Brass),
            new(0.04f, 0.19f, Iron), new(
                0.44f, 0.17f, Brass),
            new(0.50f, 0.165f, Iron), new(1.00f, 0.125f, Brass), new(1.05f, 0.165f, Iron), new(1.12f, 0.16f, Iron),
            new(1.12f, 0.09f, Paint.Hex(0x14121A)), new(
                0.95f, 0.001f, Paint.Hex(0x14121A)),
        ];
        shop.Add(Turned.Build(barrel, 16, Turned.Along(back, front)));
        foreach (float side in (ReadOnlySpan<float>)[-1, 1])
        {
            shop.Box(new(side * 0.21f, 0.30f, -0.18f), new(0.045f, 0.18f, 0.48f), DarkWood, new Vector2(1, 0.7f));
            foreach (float z in (ReadOnlySpan<float>)[-0.48f, 0.14f])
            {
                shop.Pole(new(side * 0.26f, 0.13f, z), new(side * 0.34f, 0.13f, z), 0.13f, 0.13f, Wood, 14);
                shop.Pole(new(side * 0.33f, 0.13f, z), new(side * 0.36f, 0.13f, z), 0.045f, 0.04f, Brass, 8);
            }
        }

        shop.Box(new(0, 0.20f, -0.18f), new(0.20f, 0.05f, 0.44f), DarkWood);
    }

    static void RopeCoil(Workshop shop)
    {
        var clay = new Sculpture();
        for (int ring = 0; ring < 3; ring++)
        {
            for (int step = 0; step < 12; step++)
            {
                Vector3 On(int i)
                {
                    float angle = i * MathF.Tau / 12;
                    return new Vector3(
                        MathF.Cos(angle) * (0.24f - ring * 0.012f), 0.045f + ring * 0.075f,
                        MathF.Sin(angle) * (0.24f - ring * 0.012f));
                }

                clay.Add(new Limb(On(step), On(step + 1), 0.045f, 0.045f), 0.005f);
            }
        }

        shop.Sculpt(clay, Rope, 0.03f);
    }

    static void Mast(Workshop shop, Paint canvas)
    {
        shop.Turn(
            Vector3.Zero, 14, (0, 0.34f, DarkWood), (0.22f, 0.32f, DarkWood), (0.24f, 0.24f, Wood),
            (1.2f, 0.235f, Iron), (1.32f, 0.23f, Wood), (2.6f, 0.22f, Iron), (2.72f, 0.215f, Wood), (7.5f, 0.17f, Wood));
        shop.Pole(new(-3.4f, 4.15f, 0.28f), new(3.4f, 4.15f, 0.28f), 0.09f, 0.09f, Wood);

        // The sail is rolled up and tied to the yard.
        var roll = new Sculpture();
        for (int i = -5; i <= 5; i++)
            roll.Add(new Ball(new Vector3(i * 0.56f, 3.96f - 0.03f * (i * i % 3), 0.30f), new Vector3(0.36f, 0.21f, 0.21f)), 0.10f);
        shop.Sculpt(roll, canvas, 0.09f);
        for (int i = -5; i <= 4; i++)
            shop.Pole(new(i * 0.56f + 0.24f, 3.97f, 0.30f), new(i * 0.56f + 0.32f, 3.97f, 0.30f), 0.20f, 0.20f, Rope, 10);
    }

    /// <summary>Two metres of railing along X.</summary>
    static void Rail(Workshop shop, Paint wood)
    {
        shop.Box(new(0, 0.06f, 0), new(1.0f, 0.06f, 0.14f), wood);
        shop.Box(new(0, 0.86f, 0), new(1.0f, 0.055f, 0.13f), wood.Lighter(0.08f));
        for (int i = 0; i < 5; i++)
        {
            var foot = new Vector3(-0.8f + i * 0.4f, 0.1f, 0);
            shop.Turn(
                foot, 8, (0, 0.07f, Wood), (0.08f, 0.07f, Wood), (0.12f, 0.04f, Wood), (0.30f, 0.085f, Wood),
                (0.46f, 0.045f, Wood), (0.62f, 0.04f, Wood), (0.66f, 0.07f, Wood), (0.74f, 0.07f, Wood));
        }
    }

    static void Chest(Workshop shop)
    {
        shop.Box(new(0, 0.20f, 0), new(0.40f, 0.20f, 0.27f), Wood.Darker(0.1f));
        Vector3 Lid(float u, float v) =>
            new((v - 0.5f) * 0.82f, 0.40f + 0.20f * MathF.Sin(u * MathF.PI), -0.28f * MathF.Cos(u * MathF.PI));
        shop.Add(Sheet.Build(Lid, 10, 1, 0.03f, (_, _) => Wood));
        foreach (float x in (ReadOnlySpan<float>)[-0.27f, 0.27f])
        {
            float middle = x;
            Vector3 Band(float u, float v) => new(
                middle + (v - 0.5f) * 0.09f, 0.40f + 0.225f * MathF.Sin(u * MathF.PI), -0.305f * MathF.Cos(u * MathF.PI));
            shop.Add(Sheet.Build(Band, 10, 1, 0.02f, (_, _) => Brass));
            shop.Box(new(x, 0.20f, 0), new(0.045f, 0.205f, 0.285f), Brass);
        }

        shop.Box(new(0, 0.37f, 0.29f), new(0.07f, 0.08f, 0.03f), Brass);
    }

    static void Palm(Workshop shop)
    {
        Vector3 Trunk(float t) => new(0.75f * t * t, 3.3f * t, 0.1f * MathF.Sin(t * 3));
        var bark = Paint.Hex(0xB08A5C);
        for (int ring = 0; ring < 9; ring++)
        {
            float t = ring / 9f;
            shop.Pole(Trunk(t), Trunk(t + 0.125f), 0.145f - t * 0.05f, 0.175f - t * 0.05f, bark.Darker(ring % 2 * 0.15f), 9);
        }

        var top = Trunk(1);
        for (int leaf = 0; leaf < 9; leaf++)
        {
            float angle = leaf * MathF.Tau / 9 + 0.2f, length = 1.55f + 0.25f * Noise(leaf);
            var spread = new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle));
            var side = new Vector3(-spread.Z, 0, spread.X);
            Vector3 Surface(float u, float v)
            {
                float across = (u - 0.5f) * 2;
                float notch = 0.75f + 0.25f * MathF.Cos(v * 34);
                float wide = 0.30f * MathF.Sin(MathF.PI * MathF.Pow(v, 0.6f) * 0.96f + 0.08f) * notch;
                float rise = 0.55f * MathF.Sin(v * 2.0f) - 1.15f * v * v;
                return top + spread * length * v + side * across * wide + new Vector3(0, rise - 0.16f * MathF.Abs(across) * wide * 3, 0);
            }

            var green = Paint.Hex(0x58A848).Mix(Paint.Hex(0x2F8A58), Noise(leaf + 3));
            shop.Add(Sheet.Build(Surface, 2, 16, 0.02f, (u, _) => u < 0.5f ? green : green.Lighter(0.14f)));
        }

        var nuts = new Sculpture();
        for (int nut = 0; nut < 3; nut++)
            nuts.Add(new Ball(top + new Vector3(MathF.Cos(nut * 2.1f) * 0.15f, -0.12f, MathF.Sin(nut * 2.1f) * 0.15f), 0.12f), 0.01f);
        shop.Sculpt(nuts, DarkWood, 0.05f);
    }

    static void Rock(Workshop shop, Paint stone)
    {
        var clay = new Sculpture();
        for (int i = 0; i < 4; i++)
        {
            var turn = Quaternion.CreateFromYawPitchRoll(i * 1.3f, 0.4f * Noise(i), 0.5f * Noise(i + 5));
            var size = new Vector3(0.44f, 0.42f, 0.36f) * (1 - i * 0.15f);
            clay.Add(new Block(new Vector3(i * 0.30f - 0.35f, size.Y * 0.5f, 0.18f * MathF.Sin(i * 2)), size, 0.07f, turn), 0.05f);
        }

        var part = shop.Sculpt(clay, stone, 0.07f);
        part.Vary((point, paint) => clay.Normal(point).Y > 0.75f ? paint.Lighter(0.16f) : paint);
    }

    static void Bush(Workshop shop, Paint leaf)
    {
        var clay = new Sculpture();
        for (int i = 0; i < 9; i++)
        {
            float angle = i * 2.4f, spread = 0.48f * MathF.Sqrt(i / 9f);
            clay.Add(
                new Ball(
                    new Vector3(MathF.Cos(angle) * spread, 0.28f + 0.26f * Noise(i) - spread * 0.25f, MathF.Sin(angle) * spread),
                    0.27f),
                0.04f);
        }

        var part = shop.Sculpt(clay, leaf, 0.09f);
        part.Colour(point => 0.42f + 0.07f * MathF.Sin(point.X * 13) - point.Y, leaf.Lighter(0.16f));
    }

    static void Fern(Workshop shop, Paint leaf)
    {
        for (int i = 0; i < 8; i++)
        {
            float angle = i * MathF.Tau / 8 + Noise(i), length = 0.75f + 0.35f * Noise(i + 2);
            var spread = new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle));
            var side = new Vector3(-spread.Z, 0, spread.X);
            Vector3 Surface(float u, float v)
            {
                float wide = 0.15f * MathF.Sin(MathF.PI * MathF.Min(1, v * 0.92f + 0.08f)) * (0.8f + 0.2f * MathF.Cos(v * 30));
                return spread * length * v * 0.85f + side * (u - 0.5f) * 2 * wide
                    + new Vector3(0, length * (1.45f * v - 1.15f * v * v), 0);
            }

            shop.Add(Sheet.Build(Surface, 2, 10, 0.015f, (u, _) => u < 0.5f ? leaf : leaf.Lighter(0.12f)));
        }
    }

    static void JungleTree(Workshop shop, Paint leaf)
    {
        var trunk = new Sculpture();
        trunk.Add(new Limb(new(0, 0, 0), new(0.15f, 4.2f, 0), 0.36f, 0.16f));
        trunk.Add(new Limb(new(0.12f, 2.4f, 0), new(1.1f, 3.9f, 0.2f), 0.20f, 0.10f), 0.15f);
        trunk.Add(new Limb(new(0.12f, 2.6f, 0), new(-0.9f, 4.0f, -0.1f), 0.20f, 0.10f), 0.15f);
        for (int root = 0; root < 5; root++)
        {
            float angle = root * MathF.Tau / 5 + 0.4f;
            trunk.Add(new Limb(new(0, 0.7f, 0), new(MathF.Cos(angle) * 0.95f, -0.06f, MathF.Sin(angle) * 0.95f), 0.20f, 0.09f), 0.22f);
        }

        shop.Sculpt(trunk, Paint.Hex(0x7A5A48), 0.14f);
        var crown = new Sculpture();
        for (int i = 0; i < 13; i++)
        {
            float angle = i * 2.4f, spread = 1.7f * MathF.Sqrt(i / 13f);
            crown.Add(
                new Ball(
                    new Vector3(MathF.Cos(angle) * spread, 4.5f + 0.5f * Noise(i) - spread * 0.28f, MathF.Sin(angle) * spread * 0.8f),
                    new Vector3(0.85f, 0.56f, 0.8f)),
                0.08f);
        }

        var part = shop.Sculpt(crown, leaf, 0.24f);
        part.Vary((point, paint) => crown.Normal(point).Y > 0.45f ? paint.Lighter(0.14f) : paint);
        for (int vine = 0; vine < 4; vine++)
        {
            float x = -1.2f + vine * 0.85f;
            shop.Pole(new(x, 4.1f, 0.5f), new(x + 0.1f, 2.3f + Noise(vine), 0.55f), 0.025f, 0.02f, leaf.Darker(0.2f), 5);
        }
    }

    static void House(Workshop shop, Paint wall)
    {
        var timber = Paint.Hex(0x6E4A36);
        var roof = wall.Mix(Paint.Hex(0xC05038), 0.85f);
        shop.Box(new(0, 0.18f, 0), new(1.48f, 0.18f, 1.25f), Paint.Hex(0xA09890));
        shop.Box(new(0, 1.75f, 0), new(1.40f, 1.50f, 1.15f), wall);
        foreach (float y in (ReadOnlySpan<float>)[0.40f, 1.80f, 3.18f]) shop.Box(new(0, y, 0), new(1.45f, 0.07f, 1.20f), timber);
        foreach (float x in (ReadOnlySpan<float>)[-1.38f, -0.46f, 0.46f, 1.38f])
            shop.Box(new(x, 1.75f, 1.15f), new(0.06f, 1.45f, 0.05f), timber);
        // Roof with rows of tiles.
        for (int row = 0; row < 5; row++)
        {
            float t = row / 5f;
            shop.Box(
                new(0, 3.34f + row * 0.26f, 0), new(1.62f, 0.15f, 1.48f * (1 - t)),
                row % 2 == 0 ? roof : roof.Lighter(0.08f),
                new Vector2(1, MathF.Max(0.05f, (0.80f - t) / (1 - t) + 0.06f)));
        }

        Window(shop, -0.92f, 2.50f, wall);
        Window(shop, 0.0f, 2.50f, wall);
        Window(shop, 0.92f, 2.50f, wall);
        Window(shop, -0.92f, 1.15f, wall);
        Window(shop, 0.92f, 1.15f, wall);
        shop.Box(new(0, 1.0f, 1.16f), new(0.34f, 0.64f, 0.05f), timber.Darker(0.2f));
        shop.Box(new(0, 0.98f, 1.20f), new(0.27f, 0.58f, 0.04f), Paint.Hex(0x3F7A78));
        shop.Box(new(0.95f, 3.95f, -0.3f), new(0.17f, 0.65f, 0.17f), Paint.Hex(0xA87060));
    }

    static void Window(Workshop shop, float x, float y, Paint wall)
    {
        var shutter = wall.Mix(Paint.Hex(0x2F7A86), 0.8f);
        shop.Box(new(x, y, 1.16f), new(0.20f, 0.27f, 0.03f), Paint.Hex(0xFFF2CC));
        shop.Box(new(x, y, 1.17f), new(0.16f, 0.23f, 0.04f), Paint.Hex(0x34506E, 0.7f));
        shop.Box(new(x, y, 1.20f), new(0.015f, 0.23f, 0.03f), Paint.Hex(0xFFF2CC));
        foreach (float side in (ReadOnlySpan<float>)[-1, 1]) shop.Box(new(x + side * 0.28f, y, 1.18f), new(0.075f, 0.27f, 0.03f), shutter);
        shop.Box(new(x, y - 0.32f, 1.26f), new(0.26f, 0.06f, 0.09f), Paint.Hex(0x8A5A3A));
        for (int i = 0; i < 4; i++)
        {
            var flower = Paint.Hex(i % 2 == 0 ? 0xE0607Au : 0xF2A0A8u);
            shop.Turn(
                new Vector3(x - 0.18f + i * 0.12f, y - 0.28f, 1.27f), 5, (0, 0.07f, flower), (0.08f, 0.08f, flower),
                (0.13f, 0, flower));
        }
    }

    static void Stall(Workshop shop, Paint cloth)
    {
        foreach (float x in (ReadOnlySpan<float>)[-0.95f, 0.95f])
        {
            shop.Pole(new(x, 0, 0.5f), new(x, 1.75f, 0.5f), 0.045f, 0.045f, DarkWood);
            shop.Pole(new(x, 0, -0.5f), new(x, 2.15f, -0.5f), 0.045f, 0.045f, DarkWood);
        }

        shop.Box(new(0, 0.45f, 0.1f), new(1.0f, 0.45f, 0.42f), Wood);
        Vector3 Awning(float u, float v)
        {
            float hang = v > 0.85f ? (v - 0.85f) * 1.6f : 0;
            float scallop = v > 0.95f ? 0.05f * MathF.Abs(MathF.Sin(u * MathF.PI * 8)) : 0;
            return new Vector3(
                (u - 0.5f) * 2.3f, 2.18f - v * 0.48f - hang + scallop - 0.06f * MathF.Sin(v * MathF.PI),
                -0.55f + MathF.Min(v, 0.88f) * 1.45f);
        }

        shop.Add(Sheet.Build(Awning, 16, 10, 0.03f, (u, _) => (int)(u * 8) % 2 == 0 ? cloth : Paint.Hex(0xFBF3E0)));
        var fruit = new Sculpture();
        for (int i = 0; i < 12; i++) fruit.Add(new Ball(new Vector3(-0.75f + i % 6 * 0.30f, 0.98f, 0.0f + i / 6 * 0.26f), 0.115f), 0.01f);
        shop.Sculpt(fruit, Paint.Hex(0xF0983A), 0.05f)
            .Vary((point, paint) => (int)(point.X * 3.3f + 9) % 2 == 0 ? paint : Paint.Hex(0xD84A44));
    }

    static void Lamp(Workshop shop)
    {
        shop.Turn(
            Vector3.Zero, 10, (0, 0.20f, Iron), (0.10f, 0.18f, Iron), (0.16f, 0.07f, Iron), (2.1f, 0.05f, Iron),
            (2.16f, 0.12f, Iron), (2.18f, 0.10f, Paint.Hex(0xFFE08A, 0.3f, 1)), (2.48f, 0.15f, Iron),
            (2.54f, 0.20f, Iron), (2.72f, 0.04f, Iron), (2.82f, 0, Iron));
    }

    static void Fountain(Workshop shop)
    {
        var stone = Paint.Hex(0xC8C0B4);
        var water = Paint.Hex(0x6CC8DC, 0.8f, 0.2f);
        shop.Turn(
            Vector3.Zero, 20, (0, 1.30f, stone), (0.12f, 1.30f, stone), (0.14f, 1.18f, stone), (0.42f, 1.22f, stone),
            (0.50f, 1.28f, stone), (0.50f, 1.10f, stone), (0.40f, 1.08f, water), (0.40f, 0.16f, stone),
            (0.95f, 0.12f, stone), (1.05f, 0.55f, stone), (1.14f, 0.58f, stone), (1.12f, 0.50f, water),
            (1.12f, 0.10f, stone), (1.45f, 0.07f, stone), (1.55f, 0.16f, stone), (1.72f, 0, stone));
    }

    /// <summary>A string of pennants along X, hung high.</summary>
    static void Bunting(Workshop shop)
    {
        uint[] colours = [0xE0584A, 0xF4D35A, 0x3E8FB0, 0xF6EEDC, 0x58A868];
        float Sag(float x) => 3.5f - 0.55f * (1 - x * x / 9);
        for (int i = -9; i < 9; i++)
        {
            float x = i / 3f;
            shop.Pole(new(x, Sag(x), 0), new(x + 0.34f, Sag(x + 0.333f), 0), 0.012f, 0.012f, Rope, 4);
            Vector3 Pennant(float u, float v) => new(x + 0.17f + (u - 0.5f) * 0.26f * (1 - v), Sag(x + 0.17f) - v * 0.34f, 0.03f * v);
            var paint = Paint.Hex(colours[(i + 10) % colours.Length]);
            shop.Add(Sheet.Build(Pennant, 1, 2, 0.01f, (_, _) => paint));
        }
    }

    /// <summary>A rowing boat pulled onto the sand.</summary>
    static void Boat(Workshop shop, Paint hull)
    {
        Vector3 Shell(float u, float v)
        {
            float along = v * 2 - 1, across = u * 2 - 1;
            float wide = 0.52f * MathF.Sqrt(MathF.Max(0.002f, 1 - MathF.Pow(MathF.Abs(along), 2.6f)));
            float depth = MathF.Pow(MathF.Abs(across), 2.2f);
            return new Vector3(across * wide, 0.08f + depth * 0.46f + 0.24f * along * along, along * 1.5f);
        }

        shop.Add(Sheet.Build(Shell, 12, 14, 0.05f, (u, _) => u is < 0.10f or > 0.90f ? Paint.Hex(0xF4ECD8) : hull, lining: Wood));
        foreach (float z in (ReadOnlySpan<float>)[-0.6f, 0.35f]) shop.Box(new(0, 0.42f, z), new(0.44f, 0.025f, 0.12f), Wood.Lighter(0.1f));
    }
}
