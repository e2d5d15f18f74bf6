using System.Numerics;

namespace Velmora.Art;

/// <summary>What is found on the stairs of the Wick, high above the harbour.</summary>
static class WickMaker
{
    static readonly Paint stone = Paint.Hex(0xF4E4C4), wood = Paint.Hex(0x9A6840), rope = Paint.Hex(0xD8B47C);
    static readonly Paint brass = Paint.Hex(0xE0B04A, 0.9f);

    /// <returns>False for what is made elsewhere.</returns>
    public static bool Make(Workshop shop, string kind, Paint? colour)
    {
        switch (kind)
        {
            case "pillar": Pillar(shop, colour ?? Paint.Hex(0xD84A3C)); break;
            case "ropes": Ropes(shop); break;
            case "lens": Lens(shop); break;
            case "cloud": Cloud(shop, colour ?? Paint.Hex(0xFFFFFF)); break;
            default: return false;
        }
        return true;
    }

    /// <summary>It carries the landing above, in rings of stone and of the colour.</summary>
    static void Pillar(Workshop shop, Paint band)
    {
        const float ring = 0.62f, joint = 0.05f, wide = 0.44f, narrow = 0.40f;
        var dark = stone.Darker(0.3f);
        shop.Box(new(0, 0.16f, 0), new(0.62f, 0.16f, 0.62f), stone.Darker(0.15f));
        for (var row = 0; row < 11; row++)
            shop.Turn(new(0, 0.32f + row * ring, 0), 14,
                (0, wide, row % 2 == 0 ? band : stone), (ring - joint, wide, dark),
                (ring - joint + 0.01f, narrow, dark), (ring, narrow, stone));
    }

    /// <summary>Two metres of rope between posts, where a railing should be.</summary>
    static void Ropes(Workshop shop)
    {
        shop.Pole(new(-1, 0, 0), new(-0.97f, 1.02f, 0.03f), 0.08f, 0.07f, wood, 7);
        foreach (var height in (float[])[0.5f, 0.92f])
            for (var step = 0; step < 8; step++) shop.Pole(At(step), At(step + 1), 0.035f, 0.035f, rope, 6);

        Vector3 At(int step) => new(-1 + step / 4f, 0.92f - 0.22f * MathF.Sin(step * MathF.PI / 8), 0);
    }

    /// <summary>The light of the Wick in its cage of brass.</summary>
    static void Lens(Workshop shop)
    {
        const int ribs = 10, rounds = 9;
        const float foot = 1, step = 0.3f;
        var (glass, pale) = (Paint.Hex(0xFFE38A, 0.6f, 0.75f), Paint.Hex(0xFFF8DC, 0.6f, 0.9f));
        shop.Turn(Vector3.Zero, 20,
            (0, 1.5f, stone), (0.3f, 1.45f, stone), (0.31f, 0.8f, brass), (0.7f, 0.6f, brass), (0.9f, 1.0f, brass), (foot, 0.9f, brass));
        var rings = Enumerable.Range(0, rounds + 1).Select(round => (round * step, Wide(round), round % 2 == 0 ? glass : pale));
        shop.Turn(new(0, foot, 0), 20, [.. rings]);
        for (var rib = 0; rib < ribs; rib++)
            for (var round = 0; round < rounds; round++) shop.Pole(Rib(rib, round), Rib(rib, round + 1), 0.035f, 0.035f, brass, 5);
        shop.Turn(new(0, foot + rounds * step, 0), 16,
            (0, 0.75f, brass), (0.12f, 0.75f, brass), (0.5f, 0.3f, brass), (0.9f, 0.05f, brass), (1.0f, 0, brass));

        static float Wide(int round) => 0.72f + 0.48f * MathF.Sin(round * MathF.PI / rounds);
        static Vector3 Rib(int rib, int round)
        {
            var (angle, away) = (rib * MathF.Tau / ribs, Wide(round) + 0.03f);
            return new(MathF.Cos(angle) * away, foot + round * step, MathF.Sin(angle) * away);
        }
    }

    /// <summary>Eight metres of it, with a flat foot.</summary>
    static void Cloud(Workshop shop, Paint wool)
    {
        var clay = new Sculpture();
        for (var puff = 0; puff < 6; puff++)
        {
            var size = 1.5f - 0.3f * MathF.Abs(puff - 2.4f) + 0.2f * MathF.Sin(puff * 4);
            var middle = new Vector3((puff - 2.5f) * 1.3f, size * 0.4f, 0.5f * MathF.Sin(puff * 2.2f));
            clay.Add(new Ball(middle, new Vector3(size * 1.2f, size, size)), 0.3f);
        }
        shop.Sculpt(clay, wool with { Glow = 0.4f }, 0.4f);
    }
}
