using System.Numerics;

namespace Velmora.Art;

// What people have put there.
partial class PropMaker
{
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

    /// <summary>Three metres of things that somebody has lost, each with its label.</summary>
    static void Shelf(Workshop shop, Paint wood)
    {
        const int boards = 5;
        const float rise = 0.86f;
        Paint[] things = [wood.Lighter(0.25f), Brass, Paint.Hex(0x5E8C9C), Paint.Hex(0xB0604C), Paint.Hex(0xD8CCA8), Leaf.Darker(0.2f)];
        shop.Box(new(0, boards * rise / 2, -0.36f), new(1.5f, boards * rise / 2, 0.03f), wood.Darker(0.5f));
        foreach (float x in (ReadOnlySpan<float>)[-1.5f, 1.5f])
            shop.Box(new(x, boards * rise / 2, 0), new(0.06f, boards * rise / 2, 0.4f), wood);
        for (int board = 0; board <= boards; board++) shop.Box(new(0, board * rise, 0), new(1.5f, 0.05f, 0.4f), wood.Lighter(0.08f));
        for (int place = 0; place < boards * 5; place++)
        {
            float luck = Noise(place + 3), wide = 0.17f + 0.09f * luck, high = 0.16f + 0.2f * Noise(place + 40);
            var foot = new Vector3(-1.18f + place % 5 * 0.59f, place / 5 * rise + 0.05f, 0.02f);
            // They step back behind whoever stands before them.
            var paint = things[(int)(luck * 97) % things.Length].Darker(0.22f);
            if (place % 4 == 1)
                shop.Turn(foot, 8, (0, wide * 0.7f, paint), (high, wide, paint), (high * 1.5f, wide * 0.4f, paint),
                    (high * 1.8f, wide * 0.5f, paint));
            else shop.Box(foot + new Vector3(0, high, 0), new(wide, high, 0.26f), paint);
            shop.Box(foot + new Vector3(0, -0.05f, 0.39f), new(0.09f, 0.045f, 0.01f), Paint.Hex(0xFFF6DC));
        }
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
            shop.Rope(new(x, Sag(x), 0), new(x + 0.34f, Sag(x + 0.333f), 0), 0.012f, Rope);
            Vector3 Pennant(float u, float v) => new(x + 0.17f + (u - 0.5f) * 0.26f * (1 - v), Sag(x + 0.17f) - v * 0.34f, 0.03f * v);
            var paint = Paint.Hex(colours[(i + 10) % colours.Length]);
            shop.Add(Sheet.Build(Pennant, 1, 2, 0.01f, (_, _) => paint));
        }
        foreach (var end in (float[])[-3, 3])
            shop.Turn(new(end, 0, 0), 8, (0, 0.06f, DarkWood), (3.5f, 0.04f, Wood), (3.52f, 0.08f, Brass), (3.66f, 0.05f, Brass));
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
