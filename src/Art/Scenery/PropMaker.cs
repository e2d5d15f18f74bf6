using System.Numerics;

namespace Velmora.Art;

/// <summary>Things that stand around: each is made once around its own foot and may be placed many times.</summary>
public static partial class PropMaker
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
            case "shelf": Shelf(shop, main ?? DarkWood); break;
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
}
