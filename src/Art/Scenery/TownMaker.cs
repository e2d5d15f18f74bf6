using System.Numerics;

namespace Velmora.Art;

/// <summary>
/// What a harbour town on a slope is built of. Terraces have their upper edge at height 0, so that things stand on them.
/// </summary>
static class TownMaker
{
    static readonly Paint wood = Paint.Hex(0x8A5C3C), timber = Paint.Hex(0x7A5038), stone = Paint.Hex(0xD2B490),
        slate = Paint.Hex(0x5C5A6C);
    static readonly Paint pane = Paint.Hex(0xFFE28A, 0.2f, 0.35f), frame = Paint.Hex(0xFFF3D6);
    static readonly uint[] walls = [0xF8E6BE, 0xF2C9A6, 0xCFE0D6, 0xF6D8C4, 0xEFE0C8];

    public static ModelMesh Make(string kind, Paint? colour)
    {
        var shop = new Workshop();
        switch (kind)
        {
            case "cottage": Cottage(shop, colour ?? Paint.Hex(0xD4573E)); break;
            case "terrace": Terrace(shop, colour ?? Paint.Hex(0x7DB85A)); break;
            case "steps": Steps(shop); break;
            case "tower": Tower(shop, colour ?? Paint.Hex(0x2E8A8C)); break;
            case "lighthouse": Lighthouse(shop, colour ?? Paint.Hex(0xD84A3C), pane); break;
            case "wick": Lighthouse(shop, colour ?? Paint.Hex(0xD84A3C), slate); break;
            case "flame": shop.Turn(new(0, 6.87f, 0), 12, (0.21f, 0.51f, pane), (1.05f, 0.51f, pane)); break;
            case "tree": Tree(shop, colour ?? Paint.Hex(0x6DB05A)); break;
            case "bollard": Bollard(shop); break;
            case "islet": Islet(shop, colour ?? Paint.Hex(0x86BC5C)); break;
            default: throw new FormatException($"There is no prop called '{kind}'.");
        }
        // What reaches below its foot would be dark there.
        return ModelMesh.From(shop.Parts, standsOnGround: kind is not ("terrace" or "islet"));
    }

    static float Noise(float a, float b = 0) => MathF.Abs(MathF.Sin(a * 127.1f + b * 311.7f) * 43758.5453f % 1);

    /// <summary>Three metres wide, with its gable to the viewer. The colour is that of the roof, and chooses the wall.</summary>
    static void Cottage(Workshop shop, Paint roof)
    {
        const float half = 1.5f, depth = 1.35f, eaves = 2.3f, ridge = 3.9f;
        var wall = Paint.Hex(walls[(int)(Noise(roof.Colour.X * 9, roof.Colour.Z) * walls.Length)]);
        shop.Box(new(0, 0.12f, 0), new(half + 0.06f, 0.12f, depth + 0.06f), stone.Darker(0.2f));
        shop.Box(new(0, eaves / 2, 0), new(half, eaves / 2, depth), wall);

        // The gable is a wall that narrows to the ridge.
        var gable = new Part();
        foreach (var z in (float[])[depth, -depth])
        {
            var first = gable.AddPoint(new(-half, eaves, z));
            gable.AddPoint(new(half, eaves, z));
            gable.AddPoint(new(0, ridge, z));
            gable.Triangles.Add(z > 0 ? new(first, first + 1, first + 2, wall) : new(first, first + 2, first + 1, wall));
        }
        shop.Add(gable);

        foreach (var side in (float[])[-1, 1])
        {
            const float rows = 6, thick = 0.055f;
            Vector3 foot = new(side * (half + 0.32f), eaves - 0.34f, 0), way = new Vector3(0, ridge + 0.10f, 0) - foot;
            var (length, along) = (way.Length(), Vector3.Normalize(way));
            // Beyond the ridge, but not through the other half.
            var whole = length + thick * MathF.Abs(along.X / along.Y);
            shop.Box(foot + along * whole / 2 + new Vector3(0, 0.05f, 0), new(whole / 2, thick, depth + 0.24f), roof,
                turn: Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(along.Y, along.X)))
                .Stripes(point => Vector3.Dot(point - foot, along), length / rows, whole, length / rows, roof.Lighter(0.09f));
            shop.Pole(new(side * (half - 0.02f), 0.2f, depth + 0.03f), new(side * (half - 0.02f), eaves, depth + 0.03f),
                0.07f, 0.07f, timber, 4);
            shop.Pole(new(side * (half + 0.10f), eaves - 0.12f, depth + 0.21f), new(0, ridge + 0.04f, depth + 0.21f),
                0.07f, 0.07f, timber, 4);
        }
        shop.Box(new(0, eaves, depth + 0.03f), new(half, 0.06f, 0.05f), timber);
        shop.Box(new(-0.78f, ridge - 0.15f, -0.5f), new(0.2f, 0.75f, 0.2f), roof.Mix(stone, 0.7f).Darker(0.15f));
        shop.Box(new(-0.78f, ridge + 0.62f, -0.5f), new(0.25f, 0.06f, 0.25f), stone);

        Window(shop, new(0, eaves + 0.62f, depth), 0.24f, roof);
        Window(shop, new(-0.88f, 1.25f, depth), 0.27f, roof);
        Window(shop, new(0.88f, 1.25f, depth), 0.27f, roof);
        // A door with a round top.
        shop.Add(Sheet.Build((u, v) =>
        {
            var across = (u * 2 - 1) * 0.30f;
            return new Vector3(across,
                0.2f + v * (0.82f + 0.28f * MathF.Sqrt(MathF.Max(0, 1 - MathF.Pow(across / 0.30f, 2)))), depth + 0.05f);
        }, 10, 3, 0.05f, (_, _) => wood.Darker(0.25f)));
        shop.Pole(new(0.17f, 0.68f, depth + 0.08f), new(0.17f, 0.68f, depth + 0.13f), 0.035f, 0.035f, Paint.Hex(0xF2C14E, 0.8f), 6);
    }

    static void Window(Workshop shop, Vector3 at, float half, Paint shutters)
    {
        shop.Box(at + new Vector3(0, 0, 0.02f), new(half, half * 1.3f, 0.03f), frame);
        shop.Box(at + new Vector3(0, 0, 0.04f), new(half * 0.8f, half * 1.12f, 0.03f), pane);
        shop.Box(at + new Vector3(0, 0, 0.06f), new(0.02f, half * 1.12f, 0.025f), frame);
        shop.Box(at + new Vector3(0, 0, 0.06f), new(half * 0.8f, 0.02f, 0.025f), frame);
        foreach (var side in (float[])[-1, 1])
            shop.Box(at + new Vector3(side * half * 1.45f, 0, 0.04f), new(half * 0.36f, half * 1.3f, 0.03f), shutters.Darker(0.12f));
        shop.Box(at + new Vector3(0, -half * 1.5f, 0.10f), new(half * 1.2f, 0.05f, 0.08f), wood);
        for (var i = 0; i < 4; i++)
        {
            var flower = Paint.Hex(i % 2 == 0 ? 0xEE6A7Cu : 0xFFF0C0u);
            shop.Turn(at + new Vector3((i - 1.5f) * half * 0.55f, -half * 1.42f, 0.12f), 5, (0, 0.06f, flower),
                (0.07f, 0.08f, flower), (0.13f, 0, flower));
        }
    }

    /// <summary>Eight metres of retaining wall with grass on top, three metres high and five deep.</summary>
    static void Terrace(Workshop shop, Paint grass)
    {
        const float half = 4, height = 3, back = -5, row = 0.42f;
        var wall = new Part();
        for (var (y, line) = (0f, 0); y > -height; y -= row, line++)
            for (var x = -half; x < half - 0.01f;)
            {
                var end = MathF.Min(half, x + (x == -half && line % 2 == 1 ? 0.45f : 0.9f));
                Tile(wall, new(x, y - row, 0), new(end, y, 0),
                    stone.Darker(0.14f * Noise(x * 3, line)).Mix(Paint.Hex(0xE8C8A0), 0.4f * Noise(line, x)));
                x = end;
            }
        foreach (var x in (float[])[-half, half])
        {
            var first = wall.AddPoint(new(x, -height, back));
            wall.AddPoint(new(x, -height, 0));
            wall.AddPoint(new(x, 0, 0));
            wall.AddPoint(new(x, 0, back));
            if (x > 0) wall.AddQuad(first + 3, first + 2, first + 1, first, stone.Darker(0.1f));
            else wall.AddQuad(first, first + 1, first + 2, first + 3, stone.Darker(0.1f));
        }
        shop.Add(wall);
        shop.Box(new(0, 0.02f, back / 2 - 0.05f), new(half, 0.05f, -back / 2), grass);
        shop.Box(new(0, 0.05f, 0), new(half + 0.04f, 0.11f, 0.16f), stone.Lighter(0.35f));

        static void Tile(Part part, Vector3 from, Vector3 to, Paint paint)
        {
            var first = part.AddPoint(from);
            part.AddPoint(new(to.X, from.Y, from.Z));
            part.AddPoint(to);
            part.AddPoint(new(from.X, to.Y, from.Z));
            part.AddQuad(first, first + 1, first + 2, first + 3, paint);
        }
    }

    /// <summary>Up three metres, ending at the wall behind; two metres wide.</summary>
    static void Steps(Workshop shop)
    {
        const int count = 11;
        for (var i = 0; i < count; i++)
        {
            var height = 3f * (i + 1) / count;
            shop.Box(new(0, height / 2, (count - i) * 0.24f - 0.12f), new(1, height / 2, 0.13f), stone.Lighter(i % 2 * 0.14f));
        }
        foreach (var side in (float[])[-1.08f, 1.08f])
        {
            shop.Pole(new(side, 0.55f, count * 0.24f), new(side, 3.5f, 0), 0.11f, 0.11f, stone.Lighter(0.3f), 6);
            shop.Pole(new(side, 0, count * 0.24f), new(side, 0.75f, count * 0.24f), 0.16f, 0.16f, stone.Lighter(0.2f), 8);
        }
    }

    static void Tower(Workshop shop, Paint roof)
    {
        var wall = Paint.Hex(0xF2DDB8);
        shop.Turn(Vector3.Zero, 16, (0, 0.95f, stone), (0.35f, 0.92f, stone), (0.36f, 0.84f, wall), (4.5f, 0.78f, wall),
            (4.55f, 0.98f, timber), (4.75f, 1.02f, timber), (4.76f, 0.7f, wall));
        shop.Turn(new(0, 4.7f, 0), 16, (0, 1.22f, roof), (0.08f, 1.18f, roof.Lighter(0.1f)), (0.8f, 0.80f, roof),
            (1.6f, 0.42f, roof.Lighter(0.06f)), (2.6f, 0.02f, roof));
        shop.Pole(new(0, 7.2f, 0), new(0, 8.3f, 0), 0.03f, 0.03f, slate, 5);
        shop.Add(Sheet.Build((u, v) => new Vector3(u * 0.85f, 8.22f - v * 0.45f * (1 - u * 0.35f) - 0.05f * MathF.Sin(u * 5),
            0.06f * MathF.Sin(u * 6)), 8, 2, 0.02f, (_, _) => Paint.Hex(0xF2B83E)));
        foreach (var y in (float[])[1.4f, 3.3f]) Window(shop, new(0, y, 0.80f), 0.21f, roof);
    }

    static void Lighthouse(Workshop shop, Paint band, Paint lantern)
    {
        var white = Paint.Hex(0xFFF6E6);
        var rings = new List<(float, float, Paint)> { (0, 1.35f, stone), (0.4f, 1.32f, stone) };
        for (var i = 0; i < 6; i++)
        {
            var paint = i % 2 == 0 ? band : white;
            rings.Add((0.41f + i * 1.05f, 1.12f - i * 0.075f, paint));
            rings.Add((0.40f + (i + 1) * 1.05f, 1.12f - (i + 1) * 0.075f, paint));
        }
        shop.Turn(Vector3.Zero, 20, [.. rings, (6.72f, 0.98f, slate), (6.86f, 1.0f, slate), (6.87f, 0.52f, white)]);
        for (var i = 0; i < 12; i++)
        {
            var (x, z) = (MathF.Cos(i * MathF.Tau / 12) * 0.93f, MathF.Sin(i * MathF.Tau / 12) * 0.93f);
            shop.Pole(new(x, 6.86f, z), new(x, 7.2f, z), 0.025f, 0.025f, slate, 4);
        }
        shop.Turn(new(0, 6.87f, 0), 12, (0, 0.55f, white), (0.2f, 0.55f, white), (0.21f, 0.5f, lantern), (1.05f, 0.5f, lantern),
            (1.06f, 0.72f, band), (1.15f, 0.72f, band), (1.75f, 0.10f, band.Lighter(0.1f)), (1.95f, 0.12f, slate), (2.05f, 0, slate));
        for (var i = 0; i < 8; i++)
        {
            var (x, z) = (MathF.Cos(i * MathF.Tau / 8) * 0.5f, MathF.Sin(i * MathF.Tau / 8) * 0.5f);
            shop.Pole(new(x, 7.05f, z), new(x, 7.95f, z), 0.03f, 0.03f, band, 4);
        }
        Window(shop, new(0, 2.2f, 1.0f), 0.2f, band);
        Window(shop, new(0, 4.3f, 0.84f), 0.18f, band);
        shop.Box(new(0, 0.75f, 1.12f), new(0.3f, 0.6f, 0.06f), wood);
    }

    static void Tree(Workshop shop, Paint leaf)
    {
        shop.Pole(new(0, 0, 0), new(0.05f, 1.1f, 0), 0.13f, 0.08f, wood, 7);
        var crown = new Sculpture();
        for (var i = 0; i < 8; i++)
        {
            float angle = i * 2.4f, spread = 0.62f * MathF.Sqrt(i / 8f);
            crown.Add(new Ball(new Vector3(MathF.Cos(angle) * spread, 1.55f + 0.42f * Noise(i) - spread * 0.2f,
                MathF.Sin(angle) * spread), 0.46f), 0.06f);
        }
        shop.Sculpt(crown, leaf, 0.15f).Vary((point, paint) => crown.Normal(point).Y > 0.45f ? paint.Lighter(0.2f) : paint);
    }

    static void Bollard(Workshop shop) =>
        shop.Turn(Vector3.Zero, 12, (0, 0.26f, slate), (0.08f, 0.26f, slate), (0.12f, 0.17f, slate), (0.42f, 0.16f, slate),
            (0.46f, 0.25f, slate.Lighter(0.15f)), (0.56f, 0.24f, slate.Lighter(0.15f)), (0.62f, 0, slate));

    /// <summary>Ten metres of land in the sea, with a beach around it.</summary>
    static void Islet(Workshop shop, Paint grass)
    {
        var clay = new Sculpture();
        clay.Add(new Ball(new Vector3(0, -0.9f, 0), new Vector3(5.2f, 1.6f, 3.2f)), 0.5f);
        clay.Add(new Ball(new Vector3(1.2f, -0.5f, -0.4f), new Vector3(3.2f, 1.4f, 2.2f)), 0.9f);
        clay.Add(new Ball(new Vector3(-2.6f, -0.7f, 0.2f), new Vector3(2f, 1.1f, 1.6f)), 0.7f);
        shop.Sculpt(clay, grass, 0.4f).Colour(point => 0.12f + 0.12f * MathF.Sin(point.X * 1.7f) - point.Y, Paint.Hex(0xF4DFA8));
    }
}
