using System.Numerics;

namespace Velmora.Art;

/// <summary>What is worn over shirt and trousers: coats, belts, capes, straps and medals.</summary>
public static class ClothesMaker
{
    public static void Make(Workbench bench)
    {
        string coat = bench.Recipe.Word("coat", "none");
        if (coat is "long" or "uniform" or "vest" or "jacket") MakeLapels(bench, coat);
        if (bench.Recipe.Word("trousers", "plain") == "skirt") MakeSkirt(bench, 0.56f, "trousers", gap: 0);
        if (coat is "long" or "uniform") MakeSkirt(bench, coat == "long" ? 0.44f : 0.34f);
        MakeBelt(bench);
        if (bench.Recipe.Has("cape")) MakeCape(bench);
        if (bench.Recipe.Lists("extras", "bandolier"))
        {
            var chest = bench.Skeleton.Position(Joint.Spine) + new Vector3(0, 0.06f, 0) * bench.Measures.Scale;
            bench.Parts.Add(Strap.Around(
                bench.Trunk, chest, new Vector3(0.72f, 0.7f, 0), 0.042f * bench.Measures.Scale,
                0.010f * bench.Measures.Scale, Paint.Hex(0x6B4428)));
        }

        if (bench.Recipe.Lists("extras", "epaulettes")) MakeEpaulettes(bench);
        if (bench.Recipe.Has("scarf")) MakeScarf(bench);
        if (bench.Recipe.Has("back")) MakeBurden(bench);
    }

    /// <summary>What somebody carries on the back: it shows from both sides, and behind him.</summary>
    static void MakeBurden(Workbench bench)
    {
        var (s, paint, trim) = (bench.Measures.Scale, bench.Recipe.Dye("back"), bench.Recipe.Dye("back", 2));
        var spine = bench.Skeleton.Position(Joint.Chest) + new Vector3(0, -0.02f, 0) * s;
        var behind = (bench.Trunk.Hit(spine - Vector3.UnitZ, Vector3.UnitZ, 1.2f) ?? spine).Z;
        Vector3 At(float x, float y, float z) => new(x * s, spine.Y + y * s, behind - z * s);
        void Turn(Vector3 from, Vector3 to, params ReadOnlySpan<(float Along, float Radius, Paint Paint)> rings)
        {
            var profile = new List<Turned.Ring>();
            foreach (var (along, radius, colour) in rings) profile.Add(new(along * s, radius * s, colour));
            bench.Fix(Turned.Build(profile, 14, Turned.Along(from, to)), Joint.Chest);
        }
        switch (bench.Recipe.Word("back", "pack"))
        {
            case "barrel":
                Turn(At(0, -0.20f, 0.15f), At(0, 1, 0.15f), (0, 0.14f, trim), (0.05f, 0.155f, paint), (0.14f, 0.175f, trim),
                    (0.18f, 0.18f, paint), (0.32f, 0.175f, trim), (0.36f, 0.17f, paint), (0.42f, 0.155f, trim), (0.46f, 0.14f, paint));
                break;
            case "drum":
                Turn(At(0, 0.03f, 0.01f), At(0, 0.03f, 1), (0, 0.24f, trim), (0.04f, 0.24f, paint), (0.18f, 0.24f, trim),
                    (0.22f, 0.24f, trim), (0.22f, 0.21f, Paint.Hex(0xFFF4D8)));
                break;
            case "crate":
                bench.Fix(Box.Build(At(0, 0.08f, 0.18f), new Vector3(0.22f, 0.20f, 0.15f) * s, paint), Joint.Chest);
                foreach (var y in (float[])[-0.10f, 0.26f])
                    bench.Fix(Box.Build(At(0, y, 0.18f), new Vector3(0.235f, 0.035f, 0.165f) * s, trim), Joint.Chest);
                break;
            default:
                var bag = new Sculpture();
                bag.Add(Joint.Chest, new Block(At(0, -0.03f, 0.10f), new Vector3(0.14f, 0.15f, 0.09f) * s, 0.06f * s));
                bench.Sculpt(bag, paint, 24);
                Turn(At(-0.20f, 0.19f, 0.09f), At(1, 0.19f, 0.09f), (0, 0.07f, trim), (0.40f, 0.07f, trim));
                break;
        }
    }

    /// <summary>Half the width of the front opening of a coat at a height.</summary>
    static float Opening(Workbench bench, string coat, float height)
    {
        float top = bench.Skeleton.Position(Joint.Neck).Y, waist = bench.Skeleton.Position(Joint.Hips).Y;
        float up = Math.Clamp((height - waist) / (top - waist), 0, 1.2f);
        float width = coat switch
        {
            "uniform" => MathF.Max(0, up - 0.55f) * 0.17f,
            "vest" => 0.035f + up * 0.045f,
            _ => 0.022f + up * 0.065f,
        };
        return width * bench.Measures.Scale * (0.6f + 0.4f * bench.Measures.Girth);
    }

    /// <summary>Colours the trunk and the sleeves; the shirt stays visible in the opening.</summary>
    public static void PaintCoat(Workbench bench, Part part)
    {
        string coat = bench.Recipe.Word("coat", "none");
        if (coat == "none") return;
        var cloth = bench.Recipe.Dye("coat");
        var trim = bench.Recipe.Dye("coat", 2);
        float behind = 0.01f * bench.Measures.Scale;
        float Coat(Vector3 point) => Opening(bench, coat, point.Y) - MathF.Abs(point.X) - 4 * MathF.Max(0, behind - point.Z);
        if (coat == "vest")
        {
            float armhole = bench.Measures.ShoulderWidth * 0.86f;
            part.Colour(point => MathF.Max(Coat(point), MathF.Abs(point.X) - armhole), cloth);
            part.Line(point => armhole - MathF.Abs(point.X), 0.010f * bench.Measures.Scale, trim);
        }
        else
        {
            part.Colour(Coat, cloth);
            PaintCuffs(bench, part, trim);
        }

        part.Line(point => -Coat(point), 0.011f * bench.Measures.Scale, trim, point => point.Z > 0);
    }

    static void PaintCuffs(Workbench bench, Part part, Paint trim)
    {
        float start = bench.Measures.ForeArm * 0.62f;
        part.Colour(
            point =>
            {
                var elbow = point.X > 0 ? Joint.ForeArmL : Joint.ForeArmR;
                var direction = Vector3.Normalize(bench.Skeleton.Position(elbow + 1) - bench.Skeleton.Position(elbow));
                return start - Vector3.Dot(point - bench.Skeleton.Position(elbow), direction);
            },
            trim);
    }

    /// <summary>Turned-back flaps along the opening, lifted off the chest.</summary>
    static void MakeLapels(Workbench bench, string coat)
    {
        float s = bench.Measures.Scale;
        var cloth = bench.Recipe.Dye("coat");
        var trim = bench.Recipe.Dye("coat", 2);
        float top = bench.Skeleton.Position(Joint.Neck).Y + 0.012f * s;
        float bottom = bench.Skeleton.Position(Joint.Spine).Y + 0.02f * s;
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
        {
            Vector3 Surface(float u, float v)
            {
                float height = top + (bottom - top) * v;
                float wide = 0.062f * MathF.Sin(MathF.PI * Math.Clamp(0.30f + 0.70f * v, 0, 1)) * s;
                float x = Opening(bench, coat, height) + u * wide - 0.004f * s;
                var start = new Vector3(side * x, height, 1);
                var hit = bench.Trunk.Hit(start, -Vector3.UnitZ, 1.2f) ?? new Vector3(side * x, height, 0);
                return hit + new Vector3(0, 0, (0.008f + 0.012f * u) * s);
            }

            var lapel = Sheet.Build(Surface, 3, 8, 0.010f * s, (u, _) => u > 0.66f ? trim : cloth.Lighter(0.10f));
            bench.Hang(lapel, bench.Trunk.Weights);
            if (coat == "uniform")
            {
                MakeButtons(bench, side, trim with { Shine = 1 });
            }
        }
    }

    static void MakeButtons(Workbench bench, float side, Paint metal)
    {
        float s = bench.Measures.Scale;
        for (int row = 0; row < 4; row++)
        {
            float height = bench.Skeleton.Position(Joint.Spine).Y + (row * 0.052f - 0.01f) * s;
            var start = new Vector3(side * 0.052f * s * bench.Measures.Girth, height, 1);
            if (bench.Trunk.Hit(start, -Vector3.UnitZ, 1.2f) is not { } hit) continue;
            Turned.Ring[] dome = [new(0, 0.014f * s, metal), new(0.008f * s, 0.011f * s, metal), new(0.012f * s, 0.0001f, metal)];
            var part = Turned.Build(dome, 8, Turned.Along(hit, hit + bench.Trunk.Normal(hit)));
            bench.Hang(part, bench.Trunk.Weights);
        }
    }

    /// <summary>
    /// A skirt, or the lower part of a coat: open in front, flaring out. Each side follows its thigh, so no leg comes through.
    /// </summary>
    static void MakeSkirt(Workbench bench, float length, string line = "coat", float gap = 0.30f)
    {
        var m = bench.Measures;
        float s = m.Scale;
        var cloth = bench.Recipe.Dye(line);
        var trim = bench.Recipe.Dye(line, 2);
        // Below a coat there is less room.
        var flare = gap > 0 ? 1 : bench.Recipe.Word("coat", "none") is "long" or "uniform" ? 0.2f : 1.5f;
        var waist = bench.Skeleton.Position(Joint.Hips) + new Vector3(0, 0.075f * s, 0);
        float drop = length * (0.5f + 0.5f * m.Legs) * s;

        Vector3 Surface(float u, float v)
        {
            float open = gap * (1 + 1.4f * v);
            float angle = MathF.Tau - open - u * (MathF.Tau - 2 * open);
            float folds = 0.10f * v * MathF.Sin(angle * 7);
            float wide = (0.132f * m.Girth * (0.7f + 0.3f * m.Belly) + MathF.Sqrt(v) * 0.054f + v * 0.060f * flare) * (1 + folds) * s;
            float deep = (0.114f * m.Girth * (0.7f + 0.3f * m.Belly) + MathF.Sqrt(v) * 0.040f + v * 0.078f * flare) * (1 + folds) * s;
            return waist + new Vector3(MathF.Sin(angle) * wide, -v * drop, MathF.Cos(angle) * deep);
        }

        SkinWeights Skin(Vector3 point)
        {
            float down = Math.Clamp((waist.Y - point.Y) / drop, 0, 1);
            float legs = MathF.Min(1, down * 2.2f) * 0.82f;
            float left = Math.Clamp(0.5f + point.X / (0.16f * s), 0, 1);
            return new SkinWeights(
                Joint.Hips, Joint.LegL, Joint.LegR, Joint.Hips, new Vector4(1 - legs, legs * left, legs * (1 - left), 0));
        }

        var part = Sheet.Build(
            Surface, 26, 5, 0.012f * s, (u, v) => v > 0.8f || gap > 0 && u is < 0.04f or > 0.96f ? trim : cloth,
            lining: cloth.Darker(0.4f));
        bench.Hang(part, Skin);
    }

    static void MakeBelt(Workbench bench)
    {
        string style = bench.Recipe.Word("belt", "belt");
        if (style == "none") return;
        float s = bench.Measures.Scale;
        var leather = bench.Recipe.Dye("belt");
        var waist = bench.Skeleton.Position(Joint.Hips) + new Vector3(0, 0.072f * s, 0);
        float width = (style == "sash" ? 0.085f : 0.046f) * s;
        var belt = Strap.Around(bench.Trunk, waist, new Vector3(0.04f, 1, 0.02f), width, (style == "sash" ? 0.020f : 0.016f) * s, leather);
        bench.Parts.Add(belt);
        var front = bench.Trunk.Hit(waist + Vector3.UnitZ, -Vector3.UnitZ, 1.2f) ?? waist;
        if (style == "sash")
        {
            var knot = bench.Trunk.Hit(waist + new Vector3(0.07f * s, 0, 1), -Vector3.UnitZ, 1.2f) ?? front;
            foreach (float side in (ReadOnlySpan<float>)[0, 1])
            {
                Vector3 End(float u, float v) => knot + new Vector3((u - 0.5f) * (0.04f + 0.03f * v) + (side - 0.3f) * 0.06f * v,
                    -v * (0.17f + 0.04f * side), 0.02f + 0.02f * v) * s;
                bench.Hang(
                    Sheet.Build(End, 2, 4, 0.010f * s, (_, v) => v > 0.75f ? leather.Lighter(0.3f) : leather),
                    _ => SkinWeights.Between(Joint.Hips, Joint.LegL, 0.35f));
            }
        }
        else
        {
            var clay = new Sculpture();
            clay.Add(Joint.Hips, new Block(front + new Vector3(0, 0, 0.018f) * s, new Vector3(0.034f, 0.030f, 0.012f) * s, 0.007f * s));
            clay.Carve(new Block(front + new Vector3(0, 0, 0.034f) * s, new Vector3(0.018f, 0.014f, 0.010f) * s, 0.004f * s), 0.004f * s);
            bench.Sculpt(clay, bench.Recipe.Dye("belt", 2) with { Shine = 1 }, 11);
        }
    }

    /// <summary>A cloak from the shoulders down the back. Two joints let it swing.</summary>
    static void MakeCape(Workbench bench)
    {
        var m = bench.Measures;
        float s = m.Scale;
        var cloth = bench.Recipe.Dye("cape");
        var trim = bench.Recipe.Dye("cape", 2);
        var neck = bench.Skeleton.Position(Joint.Neck);
        float length = (neck.Y - 0.13f * s) * (bench.Recipe.Word("cape", "long") == "short" ? 0.6f : 1);

        Vector3 Surface(float u, float v)
        {
            float across = u * 2 - 1;
            float angle = across * (1.75f - 0.75f * MathF.Min(1, v * 2.2f));
            float shoulders = MathF.Sqrt(MathF.Min(1, v * 3.5f));
            float wide = (0.085f * s + (m.ShoulderWidth * 1.08f - 0.03f * s) * shoulders) * (1 + 0.28f * v);
            float deep = (0.082f + 0.055f * shoulders * m.Girth + 0.085f * v + 0.014f * v * MathF.Cos(across * 12)) * s;
            return new Vector3(
                MathF.Sin(angle) * wide, neck.Y + 0.035f * s - v * length - 0.02f * s * across * across * shoulders,
                -MathF.Cos(angle) * deep);
        }

        SkinWeights Skin(Vector3 point)
        {
            float down = (neck.Y + 0.035f * s - point.Y) / length;
            return down < 0.45f
                ? SkinWeights.Between(Joint.Chest, Joint.Cape1, (down - 0.10f) / 0.22f)
                : SkinWeights.Between(Joint.Cape1, Joint.Cape2, (down - 0.45f) / 0.35f);
        }

        bench.Hang(
            Sheet.Build(
                Surface, 16, 10, 0.012f * s, (u, v) => v > 0.9f || u is < 0.06f or > 0.94f ? trim : cloth,
                lining: cloth.Darker(0.35f)),
            Skin);
    }

    static void MakeEpaulettes(Workbench bench)
    {
        float s = bench.Measures.Scale;
        var gold = Paint.Hex(0xE8BE55, 0.8f);
        foreach (var arm in (ReadOnlySpan<Joint>)[Joint.ArmL, Joint.ArmR])
        {
            float side = arm == Joint.ArmL ? 1 : -1;
            var place = bench.Skeleton.Position(arm) + new Vector3(side * 0.010f, 0.062f * bench.Measures.Limbs, 0) * s;
            var up = Vector3.Normalize(new Vector3(side * 0.45f, 1, 0));
            Turned.Ring[] profile =
            [
                new(-0.040f * s, 0.068f * s, gold.Darker(0.2f)), new(-0.004f * s, 0.074f * s, gold),
                new(0.012f * s, 0.060f * s, gold), new(0.020f * s, 0.0001f, gold),
            ];
            bench.Hang(Turned.Build(profile, 14, Turned.Along(place, place + up)), _ => SkinWeights.Between(Joint.Chest, arm, 0.4f));
        }
    }

    static void MakeScarf(Workbench bench)
    {
        float s = bench.Measures.Scale;
        var cloth = bench.Recipe.Dye("scarf", 0);
        var neck = bench.Skeleton.Position(Joint.Neck) + new Vector3(0, 0.018f, 0.008f) * s;
        var clay = new Sculpture();
        const int Steps = 10;
        for (int i = 0; i < Steps; i++)
        {
            Vector3 On(int step)
            {
                float angle = step * MathF.Tau / Steps;
                return neck + new Vector3(MathF.Sin(angle) * 0.078f, 0.008f * MathF.Sin(angle * 3) - 0.022f * MathF.Cos(angle),
                    MathF.Cos(angle) * 0.074f) * s;
            }

            clay.Add(Joint.Chest, new Limb(On(i), On(i + 1), 0.030f * s, 0.030f * s), 0.01f * s);
        }

        clay.Add(Joint.Chest, new Ball(neck + new Vector3(0.03f, -0.045f, 0.095f) * s, 0.030f * s), 0.012f * s);
        clay.Add(
            Joint.Chest,
            new Limb(neck + new Vector3(0.03f, -0.05f, 0.10f) * s, neck + new Vector3(0.055f, -0.16f, 0.125f) * s, 0.020f * s, 0.030f * s),
            0.012f * s);
        bench.Sculpt(clay, cloth, 17);
    }
}
