using System.Numerics;

namespace Velmora.Art;

/// <summary>
/// Eyes, brows and mouth, drawn on the front of the head. Eyes hang on the joint "Eyes", which is
/// squeezed to blink; an open mouth hangs on the joint "Mouth", which is tiny unless the figure shouts. Brows and lips hang on
/// "Calm", which goes when another face is shown.
/// </summary>
public static class FaceMaker
{
    internal static readonly Paint Ink = Paint.Hex(0x2A1C22);
    internal static readonly Paint White = Paint.Hex(0xFFFDF6, 0, 0.15f);

    /// <summary>How the lids cut the eye: height of the upper lid and its slope towards the nose.</summary>
    internal readonly record struct Mood(float Lid, float Slope, float BrowHeight, float BrowSlope);

    public static void Make(Workbench bench)
    {
        var recipe = bench.Recipe;
        var mood = recipe.Word("eyes", "calm", 1) switch
        {
            "stern" => new Mood(0.62f, 0.55f, 0.30f, 0.42f),
            "happy" => new Mood(1f, 0, 0.44f, -0.18f),
            "sleepy" => new Mood(0.25f, -0.15f, 0.36f, -0.25f),
            "wild" => new Mood(1.1f, 0.1f, 0.46f, 0.5f),
            _ => new Mood(0.86f, 0.08f, 0.36f, 0.06f),
        };
        bool patch = recipe.Lists("extras", "eyepatch");
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
        {
            if (patch && side > 0) MakePatch(bench, side);
            else MakeEye(bench, side, mood);
            MakeBrow(bench, side, mood);
        }

        MakeMouth(bench, recipe.Word("mouth", "smile"));
        MakeExtras(bench);
    }

    internal static Vector2 OnFace(Workbench bench, float x, float y)
    {
        var point = bench.OnHead(x, y, 0);
        return new Vector2(point.X, point.Y);
    }

    internal static void MakeEye(Workbench bench, float side, Mood mood)
    {
        float r = bench.Measures.HeadRadius;
        float size = bench.Recipe.Number("eyes", 1, 2);
        float width = 0.165f * size, height = 0.225f * size;
        var middle = OnFace(bench, side * 0.37f, 0.0f);
        var iris = Iris(bench.Recipe.Word("eyes", "brown"));

        // The lid cuts everything that belongs to the eye along the same line.
        Vector2 Cut(Vector2 offset)
        {
            float lid = (mood.Lid * height + mood.Slope * offset.X / r * side) * r;
            return new Vector2(offset.X, MathF.Min(offset.Y, MathF.Max(lid, -height * r * 0.5f)));
        }

        Part Oval(float x, float y, float halfWidth, float halfHeight, float lift, Paint paint)
        {
            var shift = new Vector2(x, y) * r;
            return Decal.Shape(bench.Head, middle, Outline, lift * r, paint);

            Vector2 Outline(float angle) => Cut(shift + new Vector2(MathF.Cos(angle) * halfWidth, MathF.Sin(angle) * halfHeight) * r);
        }

        float inward = -side * 0.025f;
        bench.Fix(Oval(0, 0, width * 1.12f, height * 1.09f, 0.010f, Ink), Joint.Eyes);
        bench.Fix(Oval(0, -0.008f, width, height * 0.98f, 0.018f, White), Joint.Eyes);
        bench.Fix(Oval(inward, -0.012f, width * 0.74f, height * 0.80f, 0.026f, iris.Darker(0.45f)), Joint.Eyes);
        bench.Fix(Oval(inward, -0.045f, width * 0.60f, height * 0.58f, 0.034f, iris), Joint.Eyes);
        bench.Fix(Oval(inward, 0.0f, width * 0.36f, height * 0.46f, 0.042f, Ink), Joint.Eyes);
        bench.Fix(Oval(inward - 0.045f * size, 0.075f * size, width * 0.24f, height * 0.20f, 0.050f, White with { Glow = 1 }), Joint.Eyes);

        // Upper lashes: a bold line that gives the eye its shape from afar.
        Vector2 Lash(float t)
        {
            float angle = MathF.PI * (0.95f - 0.9f * t);
            return middle + Cut(new Vector2(MathF.Cos(angle) * width * 1.1f, MathF.Sin(angle) * height * 1.08f) * r);
        }

        bench.Fix(Decal.Stroke(bench.Head, Lash, t => (0.022f + 0.022f * MathF.Sin(t * MathF.PI)) * r, 0.055f * r, Ink), Joint.Eyes);
    }

    public static Paint Iris(string colour) => colour switch
    {
        "blue" => Paint.Hex(0x4FA3E0),
        "green" => Paint.Hex(0x5DB36A),
        "grey" => Paint.Hex(0x93A3B5),
        "amber" => Paint.Hex(0xE8A53A),
        "violet" => Paint.Hex(0x9B6FD0),
        "red" => Paint.Hex(0xD8473C),
        _ => Paint.Hex(0x9A5F35),
    };

    internal static void MakeBrow(Workbench bench, float side, Mood mood)
    {
        float r = bench.Measures.HeadRadius;
        float bold = bench.Recipe.Number("brows", 1, 0);
        var colour = bench.Recipe.Dye("hair").Darker(0.3f);

        // From the nose outwards.
        Vector2 Path(float t)
        {
            float x = 0.17f + 0.42f * t;
            float arch = 0.07f * MathF.Sin(t * MathF.PI);
            return OnFace(bench, side * x, mood.BrowHeight + arch + mood.BrowSlope * (t - 0.5f) * 0.42f);
        }

        bench.Fix(Decal.Stroke(bench.Head, Path, t => (0.052f - 0.030f * t) * bold * r, 0.03f * r, colour), Joint.Calm);
    }

    static void MakeMouth(Workbench bench, string shape)
    {
        float r = bench.Measures.HeadRadius;
        const float Height = -0.46f;
        var lip = bench.SkinTone.Mix(Paint.Hex(0x8C2A2A), 0.6f).Darker(0.2f);
        float bend = shape switch { "smile" => 0.09f, "grin" => 0.10f, "smirk" => 0.05f, "frown" => -0.07f, _ => 0.0f };
        if (shape == "grin")
        {
            Vector2 Grin(float angle)
            {
                float x = MathF.Cos(angle) * 0.27f, y = MathF.Sin(angle);
                return new Vector2(x, y > 0 ? 0.02f + 0.3f * x * x : y * 0.16f) * r;
            }

            bench.Fix(Decal.Shape(bench.Head, OnFace(bench, 0, Height), Grin, 0.015f * r, Ink), Joint.Calm);
            bench.Fix(
                Decal.Shape(bench.Head, OnFace(bench, 0, Height), angle => Grin(angle) * new Vector2(0.88f, 0.72f), 0.025f * r, White),
                Joint.Calm);
        }
        else
        {
            Vector2 Path(float t)
            {
                float x = t * 2 - 1;
                float slant = shape == "smirk" ? 0.06f * x : 0;
                return OnFace(bench, x * 0.20f, Height + bend * (x * x - 0.5f) + slant);
            }

            bench.Fix(Decal.Stroke(bench.Head, Path, t => (0.012f + 0.014f * MathF.Sin(t * MathF.PI)) * r, 0.02f * r, lip), Joint.Calm);
        }

        // The shout.
        var open = OnFace(bench, 0, Height - 0.02f);
        bench.Fix(Decal.Oval(bench.Head, open, 0.20f * r, 0.19f * r, 0.035f * r, Paint.Hex(0x3A1218)), Joint.Mouth);
        bench.Fix(
            Decal.Oval(bench.Head, open - new Vector2(0, 0.08f * r), 0.12f * r, 0.08f * r, 0.045f * r, Paint.Hex(0xD8626A)),
            Joint.Mouth);
        bench.Fix(Decal.Oval(bench.Head, open + new Vector2(0, 0.12f * r), 0.13f * r, 0.035f * r, 0.045f * r, White), Joint.Mouth);
    }

    static void MakePatch(Workbench bench, float side)
    {
        float r = bench.Measures.HeadRadius;
        var leather = Paint.Hex(0x2B2230);
        bench.Fix(Decal.Oval(bench.Head, OnFace(bench, side * 0.37f, 0), 0.23f * r, 0.24f * r, 0.05f * r, leather), Joint.Head);
        var axis = Vector3.Normalize(new Vector3(0.32f * side, 1, -0.1f));
        bench.Fix(Strap.Around(bench.Head, bench.OnHead(0, 0.13f, 0), axis, 0.07f * r, 0.02f * r, leather), Joint.Head);
    }

    static void MakeExtras(Workbench bench)
    {
        float r = bench.Measures.HeadRadius;
        if (bench.Recipe.Lists("extras", "scar"))
        {
            var scar = bench.SkinTone.Mix(Paint.Hex(0x9C3B3B), 0.55f);
            Vector2 Path(float t) => OnFace(bench, -0.56f + 0.16f * t, 0.30f - 0.62f * t);
            bench.Fix(Decal.Stroke(bench.Head, Path, t => 0.024f * r * MathF.Sin(0.3f + t * 2.5f), 0.008f * r, scar), Joint.Head);
        }

        if (bench.Recipe.Lists("extras", "blush"))
        {
            var blush = bench.SkinTone.Mix(Paint.Hex(0xF0606A), 0.35f);
            foreach (float side in (ReadOnlySpan<float>)[1, -1])
            {
                bench.Fix(
                    Decal.Oval(bench.Head, OnFace(bench, side * 0.60f, -0.27f), 0.13f * r, 0.075f * r, 0.012f * r, blush),
                    Joint.Head);
            }
        }

        if (bench.Recipe.Lists("extras", "freckles"))
        {
            var spot = bench.SkinTone.Darker(0.25f);
            for (int i = 0; i < 8; i++)
            {
                float x = (i % 4 - 1.5f) * 0.075f + (i < 4 ? 0.52f : -0.52f);
                bench.Fix(
                    Decal.Oval(bench.Head, OnFace(bench, x, -0.24f - i % 2 * 0.07f), 0.022f * r, 0.022f * r, 0.012f * r, spot),
                    Joint.Head);
            }
        }
    }
}
