using System.Numerics;

namespace Velmora.Art;

/// <summary>What a battle stands on: planks, sand, grass or cobbles, flat where people fight.</summary>
public static class GroundMaker
{
    /// <summary>The near edge lies below the viewer, who steps back when people are thrown about.</summary>
    const float HalfWidth = 13, Near = 12;

    public static ModelMesh Make(string kind, Paint main, Paint second)
    {
        if (kind == "none") return new();
        var part = kind switch
        {
            "planks" => Planks(main, second),
            "cobbles" => Cobbles(main, second),
            "sand" => Patches(main, second, -5.5f, 0.9f),
            "ash" => Cracked(Patches(main, second, -5.5f, 0.9f), second.Darker(0.5f)),
            _ => Patches(main, second, -30, 1.4f),
        };
        return ModelMesh.From([part]);
    }

    static float Noise(float a, float b) => MathF.Abs(MathF.Sin(a * 127.1f + b * 311.7f) * 43758.5453f % 1);

    /// <summary>How much darker the ground is away from the middle, where people fight: the eye goes to the light.</summary>
    static float Dusk(float x, float z) => 0.30f * Math.Clamp(x * x / 90 + MathF.Max(0, z - 1.2f) * 0.2f - 0.1f, 0, 1);

    static Part Planks(Paint main, Paint gap)
    {
        const float Width = 0.34f;
        var part = new Part();
        int row = 0;
        for (float z = -3.6f; z < Near; z += Width, row++)
        {
            // Far gaps are narrower than a pixel. Paler, they stay calm lines instead of loose dashes.
            AddTile(part, -HalfWidth - 4, HalfWidth + 4, z, z + Width, -0.012f, gap.Mix(main, Math.Clamp(0.5f - z * 0.11f, 0, 0.8f)));
            float x = -HalfWidth - 3 * Noise(row, 1);
            while (x < HalfWidth)
            {
                float end = x + 2.2f + 2 * Noise(row, x);
                var tone = main.Darker(0.16f * Noise(row, x + 3)).Mix(Paint.Hex(0xE0B080), 0.18f * Noise(x, row));
                AddTile(part, x + 0.012f, end - 0.012f, z + 0.012f, z + Width - 0.012f, 0, tone.Darker(Dusk((x + end) / 2, z)));
                x = end;
            }
        }

        return part;
    }

    static Part Cobbles(Paint main, Paint mortar)
    {
        const float Width = 0.62f, Depth = 0.46f;
        var part = new Part();
        AddTile(part, -HalfWidth, HalfWidth, -5.5f, Near, -0.012f, mortar);
        int row = 0;
        for (float z = -5.5f; z < Near; z += Depth, row++)
        {
            for (float x = -HalfWidth - row % 2 * Width / 2; x < HalfWidth; x += Width)
            {
                float tone = Noise(row, x);
                var paint = main.Darker(0.20f * tone).Mix(Paint.Hex(0xC89878), 0.25f * Noise(x, row + 7));
                paint = paint.Darker(Dusk(x, z));
                var centre = new Vector3(x + Width / 2, 0, z + Depth / 2);
                int middle = part.AddPoint(centre);
                int first = part.Points.Count;
                for (int corner = 0; corner < 8; corner++)
                {
                    float angle = (corner + 0.5f) * MathF.Tau / 8;
                    float wobble = 0.94f + 0.08f * Noise(corner, x + row);
                    part.AddPoint(centre + new Vector3(MathF.Cos(angle) * Width * 0.51f, 0, MathF.Sin(angle) * Depth * 0.51f) * wobble);
                }

                for (int corner = 0; corner < 8; corner++)
                    part.Triangles.Add(new Part.Triangle(middle, first + (corner + 1) % 8, first + corner, paint));
            }
        }

        return part;
    }

    /// <summary>Open ground with soft-edged patches of a second colour, which rises a little far away.</summary>
    static Part Patches(Paint main, Paint second, float far, float rise)
    {
        const float Cell = 0.65f;
        var part = new Part();
        int columns = (int)(2 * HalfWidth * 1.8f / Cell), rows = (int)((Near - far) / Cell);
        for (int row = 0; row <= rows; row++)
        {
            for (int column = 0; column <= columns; column++)
            {
                float x = -HalfWidth * 1.8f + column * Cell, z = far + row * Cell;
                float away = MathF.Max(0, -z - 4.2f);
                float height = far < -10 ? away * 0.05f * rise * (1 + 0.5f * MathF.Sin(x * 0.5f)) : -away * 0.30f;
                part.AddPoint(new Vector3(x, height, z));
            }
        }

        for (int row = 0; row < rows; row++)
        {
            for (int column = 0; column < columns; column++)
            {
                int corner = row * (columns + 1) + column;
                part.AddQuad(corner, corner + columns + 1, corner + columns + 2, corner + 1, main);
            }
        }

        part.Colour(point => 0.62f - Cloudy(point.X * 0.8f, point.Z * 1.5f), second);
        part.Colour(point => 0.80f - Cloudy(point.X * 0.9f + 20, point.Z * 1.7f), main.Lighter(0.12f));
        return part;
    }

    /// <summary>Old lava: it has split, and still glows below.</summary>
    static Part Cracked(Part ground, Paint edge)
    {
        const int cracks = 48, steps = 9;
        for (var crack = 0; crack < cracks; crack++)
        {
            Open(crack, 0.19f, 0.006f, edge);
            Open(crack, 0.1f, 0.012f, Paint.Hex(0xFF8A34) with { Glow = 0.8f });
        }
        return ground;

        void Open(int crack, float width, float height, Paint paint)
        {
            var place = new Vector3(-13 + 26 * (crack * 0.7549f % 1), height, -3.9f + 9 * (crack * 0.5698f % 1));
            for (var step = 0; step <= steps; step++)
            {
                var turn = crack * 2.4f + 1.5f * (Noise(crack, step + 3) - 0.5f);
                var way = new Vector3(MathF.Cos(turn), 0, MathF.Sin(turn) * 0.6f);
                var beside = new Vector3(-way.Z, 0, way.X) * width * MathF.Sin(MathF.PI * (step + 0.1f) / (steps + 0.2f));
                var left = ground.AddPoint(place + beside);
                var right = ground.AddPoint(place - beside);
                if (step > 0) ground.AddQuad(left - 2, left, right, right - 2, paint);
                place += way * (0.3f + 0.5f * Noise(crack, step + 20));
                place.Z = MathF.Max(place.Z, -4.1f);
            }
        }
    }

    /// <summary>A slow, irregular wave between 0 and 1.</summary>
    static float Cloudy(float x, float z) =>
        0.5f + 0.25f * (MathF.Sin(x + 1.3f * MathF.Sin(z * 0.7f)) + MathF.Sin(z * 1.1f + 1.7f * MathF.Sin(x * 0.6f + 2)));

    static void AddTile(Part part, float left, float right, float back, float front, float height, Paint paint)
    {
        int first = part.AddPoint(new Vector3(left, height, back));
        part.AddPoint(new Vector3(left, height, front));
        part.AddPoint(new Vector3(right, height, front));
        part.AddPoint(new Vector3(right, height, back));
        part.AddQuad(first, first + 1, first + 2, first + 3, paint);
    }
}
