using System.Numerics;

namespace Velmora.Art;

/// <summary>Trunk, arms, hands, legs and boots, with the colours of shirt, coat and trousers.</summary>
public static class BodyMaker
{
    public static void Make(Workbench bench)
    {
        MakeTrunkAndArms(bench);
        MakeLegs(bench);
        if (bench.Recipe.Word("boots", "short") == "none") MakeBareFeet(bench);
        else MakeBoots(bench);
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
        {
            if (bench.Recipe.Word("hands", "fists") == "claws") CreatureMaker.MakeClaw(bench, side);
            else MakeFist(bench, side);
        }
    }

    static void MakeTrunkAndArms(Workbench bench)
    {
        bench.Trunk = Trunk(bench);
        var clay = Trunk(bench);
        var m = bench.Measures;
        float s = m.Scale, thick = m.Limbs * s;
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
        {
            var upper = side > 0 ? Joint.ArmL : Joint.ArmR;
            var shoulder = bench.Skeleton.Position(upper);
            var elbow = bench.Skeleton.Position(upper + 1);
            var wrist = bench.Skeleton.Position(upper + 2);
            clay.Add(upper, new Ball(shoulder + new Vector3(-side * 0.01f * s, 0, 0), 0.066f * thick), 0.06f * s);
            clay.Add(upper, new Limb(shoulder, elbow, 0.060f * thick, 0.050f * thick), 0.05f * s);
            clay.Add(upper + 1, new Limb(elbow, wrist, 0.050f * thick, 0.047f * thick), 0.02f * s);
        }

        var recipe = bench.Recipe;
        var shirt = recipe.Dye("shirt");
        bool bare = recipe.Word("shirt", "plain") == "none";
        if (bare) shirt = bench.SkinTone;
        var part = bench.Sculpt(clay, shirt);
        Patterns.Apply(bench, part, recipe.Word("shirt", "plain"), recipe.Dye("shirt", 2));
        ClothesMaker.PaintCoat(bench, part);
        PaintSleeves(bench, part, bare);
        part.Colour(NeckOpening(bench), bench.SkinTone);
        if (bare && recipe.Word("kind", "human") is "fishman" or "shark") PaintBelly(bench, part, recipe.Colour("skin", 0xF2F2EC, 1));
    }

    /// <summary>Hips, belly and chest, melted together.</summary>
    static Sculpture Trunk(Workbench bench)
    {
        var m = bench.Measures;
        float s = m.Scale, girth = m.Girth, belly = m.Girth * m.Belly;
        var hips = bench.Skeleton.Position(Joint.Hips);
        var spine = bench.Skeleton.Position(Joint.Spine);
        var chest = bench.Skeleton.Position(Joint.Chest);
        var clay = new Sculpture { SkinSoftness = 0.045f * s };
        clay.Add(Joint.Hips, new Ball(hips + new Vector3(0, 0.005f, 0) * s, new Vector3(0.122f * girth, 0.095f, 0.098f * girth) * s));
        clay.Add(
            Joint.Spine,
            new Ball(spine + new Vector3(0, 0.01f, 0.012f * belly) * s, new Vector3(0.112f * belly, 0.125f, 0.098f * belly) * s),
            0.09f * s);
        float chestWidth = 0.55f * m.ShoulderWidth + 0.062f * girth * s;
        clay.Add(
            Joint.Chest,
            new Ball(chest + new Vector3(0, 0.075f, 0.004f) * s, new Vector3(chestWidth, 0.125f * s, 0.105f * girth * s)),
            0.08f * s);
        clay.Add(
            Joint.Chest,
            new Limb(
                chest + new Vector3(0, 0.13f, 0) * s,
                bench.Skeleton.Position(Joint.Neck) + new Vector3(0, 0.03f, 0) * s, 0.062f * s,
                0.05f * s * (0.5f + 0.5f * m.Limbs)),
            0.06f * s);
        return clay;
    }

    static Func<Vector3, float> NeckOpening(Workbench bench)
    {
        float scale = bench.Measures.Scale;
        var neck = bench.Skeleton.Position(Joint.Neck) + new Vector3(0, 0.035f, 0.02f) * scale;
        float depth = bench.Recipe.Number("neckline", 0.07f) * scale;
        return point =>
        {
            var offset = point - neck;
            return new Vector2(offset.X, offset.Y * (offset.Z > 0 ? 0.75f : 1)).Length() - depth;
        };
    }

    /// <summary>Fish are pale in front, with a dark line where the colours meet.</summary>
    static void PaintBelly(Workbench bench, Part part, Paint pale)
    {
        float s = bench.Measures.Scale;
        float half = 0.6f * bench.Measures.ShoulderWidth;
        float Belly(Vector3 point) => MathF.Abs(point.X) - half + 0.02f * s * MathF.Sin(point.Y / s * 60) + 4 * MathF.Max(
            0, 0.03f * s - point.Z);
        part.Colour(Belly, pale);
        part.Line(Belly, 0.012f * s, bench.SkinTone.Darker(0.3f), point => point.Z > 0.02f * s);
    }

    static void PaintSleeves(Workbench bench, Part part, bool bare)
    {
        string sleeves = bench.Recipe.Word("sleeves", bare ? "none" : "long");
        float covered = sleeves switch { "none" => 0.02f, "short" => 0.5f, "rolled" => 1.15f, _ => 9 };
        if (covered > 5) return;
        var m = bench.Measures;
        float end = covered * m.UpperArm;
        float Along(Vector3 point)
        {
            var arm = point.X > 0 ? Joint.ArmL : Joint.ArmR;
            var direction = Vector3.Normalize(bench.Skeleton.Position(arm + 1) - bench.Skeleton.Position(arm));
            return Vector3.Dot(point - bench.Skeleton.Position(arm), direction);
        }

        float Skin(Vector3 point) => MathF.Max(end - Along(point), 0.7f * m.ShoulderWidth - MathF.Abs(point.X));
        part.Colour(Skin, bench.SkinTone);
        if (!bare && covered > 0.1f)
        {
            part.Line(
                point => -Skin(point), 0.012f * m.Scale, bench.Recipe.Dye("shirt").Darker(0.25f),
                point => MathF.Abs(point.X) > 0.75f * m.ShoulderWidth);
        }
    }

    static void MakeLegs(Workbench bench)
    {
        var m = bench.Measures;
        float s = m.Scale, thick = (0.45f + 0.55f * m.Limbs) * s;
        string cut = bench.Recipe.Word("trousers", "plain");
        float wide = cut == "wide" ? 1.3f : 1;
        var clay = new Sculpture { SkinSoftness = 0.035f * s };
        var hips = bench.Skeleton.Position(Joint.Hips);
        clay.Add(Joint.Hips, new Ball(hips + new Vector3(0, -0.02f, 0) * s, new Vector3(0.124f * m.Girth, 0.085f, 0.102f * m.Girth) * s));
        foreach (var leg in (ReadOnlySpan<Joint>)[Joint.LegL, Joint.LegR])
        {
            var hip = bench.Skeleton.Position(leg);
            var knee = bench.Skeleton.Position(leg + 1);
            var ankle = bench.Skeleton.Position(leg + 2);
            clay.Add(leg, new Limb(hip, knee, 0.080f * thick, 0.062f * thick * wide), 0.025f * s);
            var end = HasPeg(bench, leg + 2) ? Vector3.Lerp(knee, ankle, 0.15f) : ankle + new Vector3(0, 0.02f * s, 0);
            clay.Add(leg + 1, new Limb(knee, end, 0.062f * thick * wide, 0.052f * thick * wide), 0.02f * s);
        }

        var trousers = bench.Recipe.Dye("trousers");
        var part = bench.Sculpt(clay, trousers);
        Patterns.Apply(bench, part, cut, bench.Recipe.Dye("trousers", 2));
        if (cut == "short")
        {
            float knee = bench.Skeleton.Position(Joint.ShinL).Y + 0.01f * s;
            part.Colour(point => point.Y - knee, bench.SkinTone);
            part.Line(point => point.Y - knee, 0.014f * s, trousers.Darker(0.3f));
        }
    }

    /// <summary>Some have a wooden leg on the left.</summary>
    static bool HasPeg(Workbench bench, Joint foot) => foot == Joint.FootL && bench.Recipe.Lists("extras", "pegleg");

    static void MakePeg(Workbench bench, float size)
    {
        var (knee, ankle, wood) = (bench.Skeleton.Position(Joint.ShinL), bench.Skeleton.Position(Joint.FootL), Paint.Hex(0x9A6840));
        bench.Fix(Turned.Pole(knee, Vector3.Lerp(knee, ankle, 0.35f), 0.075f * size, 0.06f * size, 10, wood.Darker(0.3f)), Joint.ShinL);
        bench.Fix(Turned.Pole(Vector3.Lerp(knee, ankle, 0.3f), ankle with { Y = 0 }, 0.034f * size, 0.024f * size, 8, wood), Joint.ShinL);
    }

    static void MakeBoots(Workbench bench)
    {
        var m = bench.Measures;
        float s = m.Scale, size = m.FootSize * s, thick = (0.45f + 0.55f * m.Limbs) * s;
        var leather = bench.Recipe.Dye("boots");
        var trim = bench.Recipe.Dye("boots", 2);
        bool tall = bench.Recipe.Word("boots", "short") == "tall";
        foreach (var foot in (ReadOnlySpan<Joint>)[Joint.FootL, Joint.FootR])
        {
            if (HasPeg(bench, foot)) { MakePeg(bench, s); continue; }
            var ankle = bench.Skeleton.Position(foot);
            var knee = bench.Skeleton.Position(foot - 1);
            var top = Vector3.Lerp(ankle, knee, tall ? 0.86f : 0.42f);
            var clay = new Sculpture { SkinSoftness = 0.02f * s };
            float shaft = (tall ? 0.075f : 0.068f) * thick;
            clay.Add(foot - 1, new Limb(top, ankle, shaft, 0.058f * thick));
            clay.Add(foot - 1, new Block(top, new Vector3(shaft * 1.16f, 0.024f * s, shaft * 1.16f), 0.02f * s), 0.006f * s);
            clay.Add(foot, new Ball(ankle + new Vector3(0, -0.038f, 0.005f) * size, new Vector3(0.056f, 0.05f, 0.062f) * size), 0.03f * s);
            clay.Add(
                foot,
                new Ball(ankle + new Vector3(0, -0.048f, 0.082f) * size, new Vector3(0.062f, 0.048f, 0.082f) * size),
                0.045f * s);
            clay.Carve(new Block(new Vector3(ankle.X, -0.1f * s, ankle.Z), new Vector3(0.3f, 0.1f, 0.3f) * s, 0.005f), 0.006f * s);
            var part = bench.Sculpt(clay, leather with { Shine = 0.25f }, 20);
            part.Colour(point => point.Y - 0.020f * s, leather.Darker(0.5f));
            float cuff = top.Y - 0.026f * s;
            part.Colour(point => cuff - point.Y, trim);
        }
    }

    static void MakeBareFeet(Workbench bench)
    {
        var m = bench.Measures;
        float size = m.FootSize * m.Scale;
        foreach (var foot in (ReadOnlySpan<Joint>)[Joint.FootL, Joint.FootR])
        {
            var ankle = bench.Skeleton.Position(foot);
            var clay = new Sculpture { SkinSoftness = 0.02f * m.Scale };
            clay.Add(foot - 1, new Limb(ankle + new Vector3(0, 0.05f, 0) * size, ankle, 0.043f * size, 0.045f * size));
            clay.Add(
                foot,
                new Ball(ankle + new Vector3(0, -0.045f, 0.05f) * size, new Vector3(0.052f, 0.04f, 0.085f) * size),
                0.04f * size);
            for (int toe = -1; toe <= 1; toe++)
            {
                clay.Add(
                    foot,
                    new Ball(ankle + new Vector3(toe * 0.034f, -0.062f, 0.125f - MathF.Abs(toe) * 0.012f) * size, 0.024f * size),
                    0.012f * size);
            }

            bench.Sculpt(clay, bench.SkinTone, 18);
        }
    }

    /// <summary>A closed fist that can hold a weapon; its four fingers lie side by side along the handle.</summary>
    static void MakeFist(Workbench bench, float side)
    {
        var hand = side > 0 ? Joint.HandL : Joint.HandR;
        var m = bench.Measures;
        float size = m.HandSize * m.Scale * 1.12f;
        bool gloved = bench.Recipe.Has("gloves");
        var paint = gloved ? bench.Recipe.Dye("gloves", 0) : bench.SkinTone;
        Vector3 At(float x, float y, float z) => bench.Skeleton.At(hand, new Vector3(x * side, y, z) * size);
        var clay = new Sculpture { SkinSoftness = 0.015f * m.Scale };
        clay.Add(hand, new Limb(At(0, 0.015f, 0), At(0, -0.03f, 0), 0.036f * size, 0.036f * size));
        clay.Add(
            hand,
            new Block(At(0.004f, -0.052f, 0), new Vector3(0.030f, 0.036f, 0.044f) * size, 0.022f * size, bench.Skeleton.Turn(hand)),
            0.02f * size);
        for (int finger = 0; finger < 4; finger++)
        {
            float z = (finger - 1.5f) * 0.0255f;
            clay.Add(hand, new Limb(At(0.020f, -0.080f, z), At(-0.030f, -0.074f, z), 0.0175f * size, 0.0165f * size), 0.006f * size);
        }

        clay.Add(hand, new Limb(At(-0.016f, -0.030f, 0.045f), At(-0.042f, -0.062f, 0.022f), 0.018f * size, 0.016f * size), 0.008f * size);
        bench.Sculpt(clay, paint, 12.5f);
        if (gloved)
        {
            var wrist = bench.Skeleton.Position(hand);
            var up = Vector3.Normalize(bench.Skeleton.Position(hand - 1) - wrist);
            Turned.Ring[] cuff =
            [
                new(-0.01f * size, 0.042f * size, paint), new(0.055f * size, 0.064f * size, paint.Lighter(0.1f)),
                new(0.058f * size, 0.045f * size, paint.Darker()),
            ];
            bench.Fix(Turned.Build(cuff, 14, Turned.Along(wrist, wrist + up)), hand - 1);
        }
    }
}
