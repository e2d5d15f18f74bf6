using System.Numerics;

namespace Velmora.Art;

/// <summary>Hair: a cap on the skull and thick sculpted locks. Under a hat only what hangs below it is made.</summary>
public static class HairMaker
{
    public static void Make(Workbench bench)
    {
        string style = bench.Recipe.Word("hair", "short");
        if (style == "bald") return;
        var clay = new Sculpture { SkinSoftness = 0.04f };
        bool covered = bench.Recipe.Word("hat", "none") is not ("none" or "headband" or "crown");
        MakeCap(bench, clay, style is "shaved" or "mohawk" ? 1.005f : 1.05f);
        var locks = new Locks(bench, clay);
        if (!covered) AddTop(locks, style);
        AddHanging(locks, style);
        if (covered) clay.Carve(new Block(bench.OnHead(0, 1.42f, 0), new Vector3(2, 0.72f, 2) * bench.Measures.HeadRadius, 0.02f), 0.01f);
        var colour = bench.Recipe.Dye("hair");
        var part = bench.Sculpt(clay, colour, 22);

        if (style is "shaved" or "mohawk")
        {
            // Stubble: the skin shines through, except below the crest.
            float crest = style == "mohawk" ? 0.24f * bench.Measures.HeadRadius : -1;
            part.Colour(point => crest - MathF.Abs(point.X), colour.Mix(bench.SkinTone, 0.55f).Darker(0.1f));
            return;
        }

        // A lighter band where smooth hair would catch the light.
        float shine = bench.OnHead(0, 0.50f, 0).Y;
        float wide = 0.13f * bench.Measures.HeadRadius;
        if (style != "curly")
            part.Stripes(point => point.Y + 0.22f * MathF.Abs(point.X), shine, shine + wide, wide, colour.Lighter(0.13f));
    }

    static void MakeCap(Workbench bench, Sculpture clay, float thickness)
    {
        float r = bench.Measures.HeadRadius;
        clay.Add(Joint.Head, new Ball(bench.OnHead(0, 0.07f, -0.05f), new Vector3(thickness, thickness * 0.98f, thickness) * r));
        clay.Carve(new Ball(bench.OnHead(0, -0.28f, 0.98f), new Vector3(0.86f, 0.86f, 0.80f) * r), 0.06f * r);
        clay.Carve(new Block(bench.OnHead(0, -1.10f, 0.25f), new Vector3(1.4f, 0.62f, 1.0f) * r, 0.2f * r), 0.08f * r);
    }

    /// <summary>Tufts above the forehead; a hat replaces them.</summary>
    static void AddTop(Locks locks, string style)
    {
        switch (style)
        {
            case "spiky":
                locks.Taper = 1.1f;
                for (int i = 0; i < 16; i++)
                {
                    // Spread evenly over the top and the back of the head.
                    float up = 1 - i / 16f * 0.95f, angle = i * 2.4f;
                    float wide = MathF.Sqrt(1 - up * up);
                    var way = new Vector3(MathF.Cos(angle) * wide, up, MathF.Sin(angle) * wide);
                    if (way.Z < 0.45f)
                    {
                        locks.Add(
                            0.30f, 0.01f, way * 0.78f, way * 1.28f + new Vector3(0, 0.06f, -0.05f),
                            way * 1.62f + new Vector3(0, 0.20f, -0.24f));
                    }
                }

                for (int i = 0; i < 4; i++)
                {
                    float x = (i - 1.5f) * 0.42f;
                    locks.Add(
                        0.22f, 0.01f, new(x * 0.7f, 0.80f, 0.50f), new(x * 1.1f, 0.74f, 0.90f),
                        new(x * 1.25f, 0.36f, 1.02f - 0.2f * MathF.Abs(x)));
                }

                locks.Taper = 2;
                break;
            case "mohawk":
                for (int i = 0; i < 7; i++)
                {
                    float angle = 0.75f - i * 0.42f;
                    var root = new Vector3(0, MathF.Cos(angle) * 0.92f, MathF.Sin(angle) * 0.95f);
                    locks.Add(0.24f, 0.05f, root, root * 1.40f, root * 1.80f + new Vector3(0, 0.05f, -0.20f));
                }

                break;
            case "curly":
                for (int i = 0; i < 30; i++)
                {
                    float height = 1 - i / 30f * 1.05f, angle = i * 2.4f;
                    float wide = MathF.Sqrt(MathF.Max(0, 1 - height * height));
                    var at = new Vector3(MathF.Cos(angle) * wide, height + 0.12f, MathF.Sin(angle) * wide - 0.10f) * 1.02f;
                    if (at.Z < 0.62f || at.Y > 0.62f) locks.Add(0.27f, 0.27f, at, at * 1.04f);
                }

                break;
            case "bun":
                Swept(locks);
                locks.Add(0.34f, 0.34f, new(0, 1.18f, -0.38f), new(0, 1.26f, -0.42f));
                break;
            case "bob" or "long" or "braids":
                for (int i = 0; i < 5; i++)
                {
                    float x = (i - 2) * 0.30f;
                    locks.Add(
                        0.19f, 0.07f, new(x * 0.5f + 0.1f, 0.92f, 0.42f), new(x * 1.05f, 0.66f, 0.86f),
                        new(x * 1.25f, 0.34f, 0.96f - MathF.Abs(x) * 0.25f));
                }

                break;
            case "swept" or "ponytail": Swept(locks); break;
            case "short":
                for (int i = 0; i < 5; i++)
                {
                    float x = (i - 2) * 0.30f;
                    locks.Add(
                        0.20f, 0.08f, new(x * 0.8f - 0.15f, 0.86f, 0.45f), new(x - 0.02f, 0.72f, 0.84f),
                        new(x + 0.16f, 0.54f, 0.95f - MathF.Abs(x) * 0.3f));
                }

                break;
        }
    }

    /// <summary>A big wave over the forehead, combed to one side.</summary>
    static void Swept(Locks locks)
    {
        locks.Add(0.28f, 0.06f, new(-0.42f, 0.66f, 0.66f), new(0.05f, 1.06f, 0.74f), new(0.62f, 0.82f, 0.58f), new(0.98f, 0.42f, 0.28f));
        locks.Add(0.26f, 0.08f, new(-0.45f, 0.74f, 0.44f), new(0.0f, 1.16f, 0.40f), new(0.58f, 0.98f, 0.20f), new(0.92f, 0.62f, -0.1f));
        locks.Add(0.16f, 0.03f, new(-0.48f, 0.62f, 0.70f), new(-0.74f, 0.50f, 0.66f), new(-0.88f, 0.22f, 0.50f));
    }

    /// <summary>What falls below a hat: sideburns, manes, tails and braids.</summary>
    static void AddHanging(Locks locks, string style)
    {
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
        {
            switch (style)
            {
                case "long":
                    locks.Add(
                        0.26f, 0.10f, new(side * 0.86f, 0.20f, 0.18f), new(side * 1.0f, -0.5f, 0.20f),
                        new(side * 0.90f, -1.05f, 0.30f), new(side * 0.74f, -1.40f, 0.52f));
                    locks.Add(
                        0.42f, 0.16f, new(side * 0.58f, 0.1f, -0.66f), new(side * 0.70f, -0.6f, -0.78f),
                        new(side * 0.62f, -1.3f, -0.74f), new(side * 0.46f, -1.85f, -0.82f));
                    break;
                case "bob":
                    locks.Add(
                        0.32f, 0.20f, new(side * 0.82f, 0.25f, 0.14f), new(side * 1.0f, -0.25f, 0.16f),
                        new(side * 0.86f, -0.72f, 0.30f));
                    locks.Add(0.44f, 0.30f, new(side * 0.55f, 0.1f, -0.6f), new(side * 0.66f, -0.5f, -0.62f));
                    break;
                case "braids":
                    for (int bead = 0; bead < 6; bead++)
                    {
                        float drop = -0.35f - bead * 0.24f;
                        locks.Add(
                            0.19f, 0.17f, new(side * (0.96f - bead * 0.02f), drop, 0.10f + bead * 0.05f),
                            new(side * (0.94f - bead * 0.02f), drop - 0.1f, 0.13f + bead * 0.05f));
                    }

                    locks.Add(0.12f, 0.05f, new(side * 0.82f, -1.72f, 0.40f), new(side * 0.80f, -1.98f, 0.44f));
                    break;
                case "spiky" or "swept":
                    locks.Add(
                        0.15f, 0.04f, new(side * 0.92f, 0.2f, 0.25f), new(side * 0.97f, -0.12f, 0.30f),
                        new(side * 0.90f, -0.36f, 0.36f));
                    locks.Add(
                        0.30f, 0.06f, new(side * 0.5f, -0.05f, -0.80f), new(side * 0.60f, -0.45f, -0.90f),
                        new(side * 0.66f, -0.66f, -1.02f));
                    break;
                case "curly":
                    locks.Add(0.28f, 0.26f, new(side * 0.92f, 0.0f, -0.1f), new(side * 0.92f, -0.3f, -0.2f));
                    locks.Add(0.28f, 0.26f, new(side * 0.5f, -0.1f, -0.82f), new(side * 0.4f, -0.45f, -0.82f));
                    break;
            }
        }

        if (style == "ponytail")
        {
            locks.Joint = Joint.Hair;
            locks.Add(0.20f, 0.34f, new(0, 0.42f, -0.98f), new(0, 0.40f, -1.32f), new(0.02f, -0.10f, -1.62f));
            locks.Add(0.34f, 0.04f, new(0.02f, -0.10f, -1.62f), new(0.03f, -0.75f, -1.60f), new(0.0f, -1.35f, -1.42f));
        }
    }

    /// <summary>Adds locks along smooth curves; the points are in units of the head radius.</summary>
    public sealed class Locks(Workbench bench, Sculpture clay)
    {
        public Joint Joint { get; set; } = Joint.Head;

        /// <summary>1 narrows evenly like a thorn, 2 stays full and ends in a tip.</summary>
        public float Taper { get; set; } = 2;

        public void Add(float rootRadius, float tipRadius, params ReadOnlySpan<Vector3> points)
        {
            const int Steps = 3;
            float r = bench.Measures.HeadRadius;
            int count = (points.Length - 1) * Steps;
            var previous = Place(points[0]);
            for (int step = 1; step <= count; step++)
            {
                var next = Place(Curve(points, step / (float)Steps));
                float from = Radius((step - 1f) / count), to = Radius(step / (float)count);
                clay.Add(Joint, new Limb(previous, next, from * r, to * r), step == 1 ? 0.10f * r : 0.035f * r);
                previous = next;
            }

            float Radius(float t) => rootRadius + (tipRadius - rootRadius) * MathF.Pow(t, Taper);
        }

        Vector3 Place(Vector3 point) => bench.OnHead(point.X, point.Y, point.Z);

        static Vector3 Curve(ReadOnlySpan<Vector3> points, float position)
        {
            int first = Math.Min((int)position, points.Length - 2);
            var before = points[Math.Max(0, first - 1)];
            var after = points[Math.Min(points.Length - 1, first + 2)];
            return CatmullRom(before, points[first], points[first + 1], after, position - first);
        }

        static Vector3 CatmullRom(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
            0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
    }
}
