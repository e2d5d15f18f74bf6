using System.Numerics;

namespace Velmora.Art;

/// <summary>Headgear. Hats are made on a lathe or as folded sheets, in units of the head radius.</summary>
public static class HatMaker
{
    public static void Make(Workbench bench)
    {
        string style = bench.Recipe.Word("hat", "none");
        var cloth = bench.Recipe.Dye("hat");
        var trim = bench.Recipe.Dye("hat", 2);
        var hat = new HatSpace(bench, style is "sailor" or "peaked" ? -0.16f : -0.08f);
        switch (style)
        {
            case "bandana": MakeBandana(bench, cloth, trim); break;
            case "headband":
                bench.Fix(
                    Strap.Around(
                        bench.Head, bench.OnHead(0, 0.36f, 0), new Vector3(0, 1, -0.15f),
                        0.20f * bench.Measures.HeadRadius, 0.12f * bench.Measures.HeadRadius, cloth),
                    Joint.Head);
                MakeKnot(bench, cloth, 0.30f);
                break;
            case "tricorn":
                // Three corners, folded up between them.
                hat.Add(Brim(3, 0, 0.50f, 0.62f, cloth, trim));
                hat.Add(Crown(cloth, trim, 1.04f, 0.80f));
                break;
            case "bicorne":
                hat.Add(Brim(2, MathF.PI / 2, 0.66f, 0.78f, cloth, trim));
                hat.Add(Crown(cloth, trim, 1.04f, 0.84f));
                hat.Add(Cockade(trim));
                break;
            case "widebrim":
                hat.Add(SoftBrim(cloth, trim));
                hat.Add(Crown(cloth, trim, 1.04f, 0.90f));
                hat.Add(Feather(trim));
                break;
            case "sailor":
                hat.Add(Lathe(
                    cloth, trim, (-0.06f, 1.03f, 1), (0.20f, 1.05f, 1), (0.21f, 1.06f, 0), (0.46f, 1.32f, 0),
                    (0.58f, 1.32f, 0), (0.70f, 1.12f, 0), (0.74f, 0.0f, 0)));
                MakeKnot(bench, trim, 0.42f);
                break;
            case "peaked":
                hat.Add(Lathe(
                    cloth, trim, (-0.06f, 1.03f, 1), (0.22f, 1.05f, 1), (0.23f, 1.06f, 0), (0.56f, 1.38f, 0),
                    (0.64f, 1.36f, 0), (0.74f, 1.1f, 0), (0.74f, 0.0f, 0)));
                hat.Add(Visor(Paint.Hex(0x24242E, 0.8f)));
                hat.Add(Cockade(trim with { Shine = 0.8f }));
                break;
            case "tophat":
                hat.Add(Lathe(
                    cloth, trim, (0.0f, 1.0f, 0), (-0.02f, 1.46f, 0), (0.05f, 1.48f, 0), (0.07f, 1.02f, 1),
                    (0.26f, 1.0f, 1), (0.27f, 0.99f, 0), (1.15f, 1.10f, 0), (1.20f, 1.04f, 0), (1.20f, 0.0f, 0)));
                break;
            case "beanie": MakeBeanie(bench, hat, cloth, trim); break;
            case "helmet":
                var steel = cloth with { Shine = 0.9f };
                hat.Add(Lathe(
                    steel, trim with { Shine = 0.9f }, (-0.14f, 1.10f, 1), (0.08f, 1.12f, 1), (0.09f, 1.06f, 0),
                    (0.42f, 0.96f, 0), (0.70f, 0.66f, 0), (0.86f, 0.28f, 0), (0.96f, 0.06f, 0), (1.12f, 0.0f, 0)));
                MakeHorns(bench);
                break;
            case "crown": MakeCrown(hat, cloth with { Shine = 1 }); break;
            case "toque":
                hat.Add(Lathe(cloth, trim, (-0.06f, 1.04f, 1), (0.24f, 1.05f, 1), (0.25f, 1.02f, 0), (0.75f, 1.06f, 0), (0.95f, 1.42f, 0),
                    (1.25f, 1.46f, 0), (1.48f, 1.1f, 0), (1.55f, 0, 0)));
                break;
            case "straw":
                hat.Add(Lathe(cloth, trim, (-0.16f, 1.86f, 1), (-0.08f, 1.86f, 1), (0.02f, 1.70f, 0), (0.40f, 1.02f, 0), (0.44f, 0.95f, 1),
                    (0.52f, 0.86f, 0), (0.98f, 0.06f, 0), (1.0f, 0, 0)));
                break;
            case "scholar":
                hat.Add(Lathe(cloth, trim, (-0.10f, 1.04f, 0), (0.36f, 1.02f, 0), (0.44f, 0.8f, 0)));
                hat.Add(Box.Build(new(0, 0.46f, 0), new(1.28f, 0.05f, 1.28f), cloth,
                    turn: Quaternion.CreateFromAxisAngle(Vector3.UnitY, 0.6f)));
                hat.Add(Turned.Pole(new(-1.2f, 0.52f, 0.5f), new(-1.32f, -0.3f, 0.6f), 0.05f, 0.13f, 7, trim));
                break;
            case "diver": MakeDiver(bench, cloth with { Shine = 0.9f }, trim with { Shine = 0.9f }); break;
            case "hood": MakeHood(bench, cloth, trim); break;
            case "nightcap": MakeNightcap(bench, hat, cloth, trim); break;
        }
    }

    /// <summary>A brim folded up between its corners.</summary>
    static Part Brim(int corners, float turn, float width, float fold, Paint cloth, Paint trim)
    {
        Vector3 Surface(float u, float v)
        {
            float angle = u * MathF.Tau;
            float corner = 0.5f + 0.5f * MathF.Cos(corners * (angle + turn));
            corner = corner * corner * (3 - 2 * corner);
            float spread = 0.96f + v * (width * (0.28f + 0.95f * corner));
            float up = v * v * fold * (1 - corner * 0.86f);
            return new Vector3(MathF.Sin(angle) * spread, up, MathF.Cos(angle) * spread);
        }

        return Sheet.Build(Surface, 30, 4, 0.07f, (_, v) => v > 0.8f ? trim : cloth, closed: true);
    }

    /// <summary>A wide brim with a gentle wave.</summary>
    static Part SoftBrim(Paint cloth, Paint trim)
    {
        static Vector3 Surface(float u, float v)
        {
            float angle = u * MathF.Tau;
            float spread = 0.96f + v * 0.72f;
            float wave = 0.20f * MathF.Cos(2 * angle + 0.5f) + 0.10f * MathF.Sin(angle);
            return new Vector3(MathF.Sin(angle) * spread, v * v * -wave, MathF.Cos(angle) * spread);
        }

        return Sheet.Build(Surface, 26, 4, 0.06f, (_, v) => v > 0.8f ? trim : cloth, closed: true);
    }

    static Part Crown(Paint cloth, Paint trim, float width, float height)
    {
        return Lathe(
            cloth, trim, (-0.05f, width, 1), (0.14f, width, 1), (0.15f, width * 0.98f, 0),
            (height * 0.75f, width * 0.88f, 0), (height, width * 0.62f, 0), (height + 0.06f, 0, 0));
    }

    /// <summary>Rings of (height, radius, 1 for trim or 0 for cloth).</summary>
    static Part Lathe(Paint cloth, Paint trim, params ReadOnlySpan<(float Height, float Radius, int Trim)> rings)
    {
        var profile = new List<Turned.Ring>();
        foreach (var (height, radius, isTrim) in rings)
            profile.Add(new Turned.Ring(height, MathF.Max(radius, 0.001f), isTrim == 1 ? trim : cloth));
        return Turned.Build(profile, 24, point => point);
    }

    static Part Visor(Paint paint)
    {
        return Sheet.Build(Surface, 12, 3, 0.05f, (_, _) => paint);

        static Vector3 Surface(float u, float v)
        {
            float angle = (u - 0.5f) * 2.3f;
            float reach = 1.04f + v * 0.50f * MathF.Cos(angle * 1.25f);
            return new Vector3(MathF.Sin(angle) * reach, 0.0f - v * 0.10f, MathF.Cos(angle) * reach);
        }
    }

    static Part Cockade(Paint paint)
    {
        Turned.Ring[] profile =
        [
            new(0, 0.17f, paint), new(0.06f, 0.15f, paint), new(0.07f, 0.09f, paint.Darker()), new(0.10f, 0.0f, paint),
        ];
        return Turned.Build(profile, 12, point => new Vector3(point.X, 0.36f + point.Z, 1.08f + point.Y));
    }

    static Part Feather(Paint paint)
    {
        Vector3 Surface(float u, float v)
        {
            float width = 0.20f * MathF.Sin(MathF.PI * MathF.Min(1, v * 0.9f + 0.1f));
            var spine = new Vector3(-1.04f - v * 0.62f, 0.16f + 1.15f * MathF.Sin(v * 2.0f), 0.30f - v * 1.35f);
            return spine + new Vector3(0.45f, 0.75f, 0.45f) * (u - 0.5f) * 2 * width;
        }

        return Sheet.Build(Surface, 2, 9, 0.05f, (u, _) => u < 0.5f ? paint : paint.Lighter(0.3f));
    }

    static void MakeBandana(Workbench bench, Paint cloth, Paint dots)
    {
        float r = bench.Measures.HeadRadius;
        var clay = new Sculpture();
        clay.Add(Joint.Head, new Ball(bench.OnHead(0, 0.07f, -0.04f), new Vector3(1.09f, 1.05f, 1.09f) * r));
        clay.Carve(
            new Block(
                bench.OnHead(0, -0.86f, 0), new Vector3(1.6f, 1.15f, 1.6f) * r, 0.02f * r,
                Quaternion.CreateFromAxisAngle(Vector3.UnitX, -0.16f)),
            0.02f * r);
        var part = bench.Sculpt(clay, cloth, 21);
        for (int i = 0; i < 16; i++)
        {
            float angle = i * 2.4f, height = 0.35f + 0.62f * (i % 5) / 5f;
            float wide = MathF.Sqrt(1.1f - height * height * 0.9f);
            var dot = bench.OnHead(MathF.Cos(angle) * wide, height + 0.08f, MathF.Sin(angle) * wide);
            part.Colour(point => Vector3.Distance(point, dot) - 0.095f * r, dots);
        }

        MakeKnot(bench, cloth, 0.22f);
    }

    /// <summary>Two loose ends at the back of the head. They hang on the joint "Hair" and flutter.</summary>
    static void MakeKnot(Workbench bench, Paint cloth, float height)
    {
        float r = bench.Measures.HeadRadius;
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
        {
            Vector3 Surface(float u, float v)
            {
                float wide = 0.09f + 0.16f * v;
                return bench.OnHead(
                    side * (0.06f + v * 0.30f) + (u - 0.5f) * wide * 1.6f,
                    height - v * 0.85f + 0.12f * MathF.Sin(v * 5), -1.06f - v * 0.42f - (u - 0.5f) * 0.1f);
            }

            bench.Fix(Sheet.Build(Surface, 2, 5, 0.05f * r, (_, _) => cloth), Joint.Hair);
        }

        Turned.Ring[] knot =
        [
            new(-0.1f * r, 0.001f, cloth), new(-0.06f * r, 0.12f * r, cloth), new(0.06f * r, 0.12f * r, cloth),
            new(0.1f * r, 0.001f, cloth),
        ];
        bench.Fix(Turned.Build(knot, 8, point => bench.OnHead(0, height, -1.10f) + point), Joint.Hair);
    }

    static void MakeBeanie(Workbench bench, HatSpace hat, Paint cloth, Paint trim)
    {
        float r = bench.Measures.HeadRadius;
        var clay = new Sculpture();
        clay.Add(Joint.Head, new Ball(bench.OnHead(0, 0.14f, -0.06f), new Vector3(1.10f, 1.12f, 1.10f) * r));
        clay.Carve(new Block(bench.OnHead(0, -0.70f, 0), new Vector3(1.6f, 1.1f, 1.6f) * r, 0.02f * r), 0.03f * r);
        clay.Add(Joint.Head, new Ball(bench.OnHead(0, 1.30f, -0.10f), 0.25f * r), 0.05f * r);
        var part = bench.Sculpt(clay, cloth, 21);
        float pompon = bench.OnHead(0, 1.16f, 0).Y;
        part.Colour(point => pompon - point.Y, trim);
        hat.Add(Lathe(trim, trim, (-0.10f, 1.10f, 0), (-0.06f, 1.18f, 0), (0.16f, 1.18f, 0), (0.20f, 1.08f, 0)));
    }

    /// <summary>A ball of copper with a window.</summary>
    static void MakeDiver(Workbench bench, Paint copper, Paint trim)
    {
        float r = bench.Measures.HeadRadius;
        var clay = new Sculpture();
        clay.Add(Joint.Head, new Ball(bench.OnHead(0, 0.05f, 0), 1.48f * r));
        clay.Add(Joint.Head, new Block(bench.OnHead(0, -1.08f, 0), new Vector3(1.15f, 0.16f, 1.1f) * r, 0.12f * r), 0.08f * r);
        clay.Carve(new Ball(bench.OnHead(0, 0.02f, 0), 1.24f * r), 0.02f * r);
        clay.Carve(new Limb(bench.OnHead(0, -0.02f, 0.6f), bench.OnHead(0, -0.02f, 2), 0.94f * r, 0.94f * r), 0.04f * r);
        var part = bench.Sculpt(clay, copper, 24);
        part.Colour(point => Vector2.Distance(new(point.X, point.Y), new(bench.OnHead(0, -0.02f, 0).X, bench.OnHead(0, -0.02f, 0).Y))
            - (point.Z > bench.OnHead(0, 0, 0.6f).Z ? 1.10f : 0) * r, trim);
        bench.Fix(Turned.Pole(bench.OnHead(0, 1.4f, -0.1f), bench.OnHead(0, 1.78f, -0.1f), 0.22f * r, 0.26f * r, 10, trim), Joint.Head);
    }

    static void MakeHood(Workbench bench, Paint cloth, Paint trim)
    {
        float r = bench.Measures.HeadRadius;
        var clay = new Sculpture { SkinSoftness = 0.04f };
        clay.Add(Joint.Head, new Ball(bench.OnHead(0, 0.10f, -0.10f), new Vector3(1.24f, 1.22f, 1.26f) * r));
        clay.Add(Joint.Head, new Limb(bench.OnHead(0, 0.70f, -0.6f), bench.OnHead(0, 1.18f, -1.75f), 0.72f * r, 0.06f * r), 0.3f * r);
        clay.Add(Joint.Head, new Ball(bench.OnHead(0, -0.98f, -0.16f), new Vector3(1.12f, 0.42f, 0.95f) * r), 0.3f * r);
        clay.Carve(new Ball(bench.OnHead(0, -0.12f, 1.10f), new Vector3(0.90f, 1.0f, 1.0f) * r), 0.08f * r);
        var part = bench.Sculpt(clay, cloth, 24);
        part.Colour(point => ((point - bench.OnHead(0, -0.12f, 1.10f)) / (new Vector3(1.04f, 1.14f, 1.12f) * r)).Length() - 1, trim);
    }

    /// <summary>It hangs down behind and ends in a pompon.</summary>
    static void MakeNightcap(Workbench bench, HatSpace hat, Paint cloth, Paint trim)
    {
        var clay = new Sculpture { SkinSoftness = 0.04f };
        var folds = new HairMaker.Locks(bench, clay) { Taper = 1 };
        folds.Add(1.06f, 0.14f, new(0, 0.30f, -0.06f), new(0, 1.15f, -0.30f), new(0, 1.30f, -1.15f), new(0.05f, 0.45f, -1.85f));
        clay.Carve(new Block(bench.OnHead(0, -0.95f, 0), new Vector3(1.6f, 1.3f, 1.35f) * bench.Measures.HeadRadius, 0.02f), 0.02f);
        bench.Sculpt(clay, cloth, 22).Stripes(point => -point.Z, -1, 1, 0.5f * bench.Measures.HeadRadius, trim);
        var end = new Sculpture();
        end.Add(Joint.Head, new Ball(bench.OnHead(0.05f, 0.25f, -1.92f), 0.30f * bench.Measures.HeadRadius));
        bench.Sculpt(end, trim, 20);
        hat.Add(Lathe(trim, trim, (-0.12f, 1.08f, 0), (-0.08f, 1.16f, 0), (0.14f, 1.16f, 0), (0.18f, 1.06f, 0)));
    }

    static void MakeHorns(Workbench bench)
    {
        var clay = new Sculpture();
        var horns = new HairMaker.Locks(bench, clay);
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
        {
            horns.Add(
                0.20f, 0.02f, new(side * 0.95f, 0.55f, 0), new(side * 1.45f, 0.66f, 0.05f),
                new(side * 1.66f, 1.12f, 0.12f), new(side * 1.50f, 1.48f, 0.2f));
        }

        bench.Sculpt(clay, Paint.Hex(0xF0E2C2, 0.3f), 17);
    }

    static void MakeCrown(HatSpace hat, Paint gold)
    {
        Vector3 Surface(float u, float v)
        {
            float angle = u * MathF.Tau;
            float spike = MathF.Abs((u * 7 % 1) - 0.5f) * 2;
            float flare = 0.86f + v * 0.20f;
            return new Vector3(MathF.Sin(angle) * flare, 0.34f + v * (0.20f + 0.34f * spike), MathF.Cos(angle) * flare);
        }

        hat.Add(Sheet.Build(Surface, 42, 2, 0.07f, (_, _) => gold, closed: true));
    }

    /// <summary>Where hats are made: the origin is the line where a hat sits, tilted a little backwards.</summary>
    sealed class HatSpace(Workbench bench, float tilt)
    {
        readonly Quaternion lean = Quaternion.CreateFromAxisAngle(Vector3.UnitX, tilt)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, bench.Recipe.Number("hat", 0.05f, 3));

        public void Add(Part part)
        {
            part.Move(point =>
            {
                var turned = Vector3.Transform(point * 1.03f, lean);
                return bench.OnHead(turned.X, turned.Y + 0.40f, turned.Z - 0.04f);
            });
            bench.Fix(part, Joint.Head);
        }
    }
}
