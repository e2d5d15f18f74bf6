using System.Numerics;

namespace Velmora.Art;

// What grows, and what lies between it.
partial class PropMaker
{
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
}
