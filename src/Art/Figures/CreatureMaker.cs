using System.Numerics;

namespace Velmora.Art;

/// <summary>
/// Monsters on the same skeleton as people, so every clip works for them. Each kind has a head of its own
/// and things that grow on its back; claws replace fists.
/// </summary>
public static class CreatureMaker
{
    static readonly Paint Ink = Paint.Hex(0x1C1622);
    static readonly Paint White = Paint.Hex(0xFFFDF6, 0.3f, 0.15f);
    static readonly Paint Tooth = Paint.Hex(0xFFF6E0, 0.3f);

    public static void Make(Workbench bench, string kind)
    {
        switch (kind)
        {
            case "crab": MakeCrab(bench); break;
            case "fishman": MakeFishMan(bench); break;
            case "octopus": MakeOctopus(bench); break;
            case "shark": MakeShark(bench); break;
            case "golem": MakeGolem(bench); break;
            default: throw new FormatException($"There is no creature called '{kind}'.");
        }
    }

    /// <summary>A crab's pincer in place of a fist: a thick lower jaw and a thumb that opens.</summary>
    public static void MakeClaw(Workbench bench, float side)
    {
        var hand = side > 0 ? Joint.HandL : Joint.HandR;
        float size = bench.Measures.HandSize * bench.Measures.Scale * 1.3f;
        Vector3 At(float x, float y, float z) => bench.Skeleton.At(hand, new Vector3(x * side, y, z) * size);
        var clay = new Sculpture { SkinSoftness = 0.015f };
        clay.Add(hand, new Ball(At(0, 0.01f, 0), 0.045f * size));
        clay.Add(
            hand,
            new Ball(At(0, -0.085f, -0.01f), new Vector3(0.062f, 0.095f, 0.090f) * size, bench.Skeleton.Turn(hand)),
            0.03f * size);
        clay.Add(hand, new Limb(At(0, -0.12f, -0.055f), At(0, -0.235f, -0.035f), 0.052f * size, 0.030f * size), 0.03f * size);
        clay.Add(hand, new Limb(At(0, -0.235f, -0.035f), At(0, -0.285f, 0.020f), 0.030f * size, 0.006f * size), 0.02f * size);
        clay.Add(hand, new Limb(At(0, -0.10f, 0.062f), At(0, -0.185f, 0.088f), 0.038f * size, 0.026f * size), 0.02f * size);
        clay.Add(hand, new Limb(At(0, -0.185f, 0.088f), At(0, -0.262f, 0.040f), 0.026f * size, 0.005f * size), 0.02f * size);
        var shell = bench.SkinTone with { Shine = 0.4f };
        var part = bench.Sculpt(clay, shell, 17);
        part.Colour(
            point => 0.080f * size - Vector3.Distance(point, At(0, -0.06f, 0)) + 0.055f * size,
            bench.Recipe.Colour("skin", 0xF4D8B0, 1));
    }

    static void MakeCrab(Workbench bench)
    {
        float r = bench.Measures.HeadRadius;
        var shell = bench.SkinTone with { Shine = 0.4f };
        var pale = bench.Recipe.Colour("skin", 0xF6DDB8, 1);
        var clay = new Sculpture { SkinSoftness = 0.03f };
        clay.Add(Joint.Head, new Ball(bench.OnHead(0, 0.0f, -0.05f), new Vector3(1.34f, 0.74f, 0.98f) * r));
        clay.Add(Joint.Head, new Ball(bench.OnHead(0, -0.36f, 0.10f), new Vector3(1.06f, 0.50f, 0.86f) * r), 0.15f * r);
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
        {
            for (int thorn = 0; thorn < 3; thorn++)
            {
                float x = 1.12f - thorn * 0.36f, y = 0.38f + thorn * 0.22f;
                clay.Add(
                    Joint.Head,
                    new Limb(
                        bench.OnHead(side * x * 0.9f, y * 0.8f, -0.15f),
                        bench.OnHead(side * x * 1.24f, y * 1.35f, -0.28f), 0.17f * r, 0.01f * r),
                    0.08f * r);
            }
        }

        bench.Head = clay;
        var part = bench.Sculpt(clay, shell, 24);
        float edge = bench.OnHead(0, -0.22f, 0).Y;
        part.Colour(point => point.Y - edge - 0.05f * r * MathF.Cos(point.X / r * 9), pale);
        foreach (float side in (ReadOnlySpan<float>)[1, -1]) MakeStalkEye(bench, side, shell);
        MakeJaw(bench, -0.36f, 0.46f, 7);
        MakeBackShell(bench, shell, pale);

        // Four small legs on the back.
        var legs = new Sculpture();
        float s = bench.Measures.Scale;
        var chest = bench.Skeleton.Position(Joint.Chest);
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
        {
            for (int leg = 0; leg < 2; leg++)
            {
                var knee = chest + new Vector3(side * 0.36f, 0.18f - leg * 0.20f, -0.24f) * s;
                legs.Add(
                    Joint.Chest,
                    new Limb(chest + new Vector3(side * 0.08f, 0.02f - leg * 0.08f, -0.12f) * s, knee, 0.040f * s, 0.032f * s),
                    0.01f);
                legs.Add(
                    Joint.Cape1,
                    new Limb(knee, knee + new Vector3(side * 0.10f, -0.26f, -0.04f) * s, 0.032f * s, 0.006f * s),
                    0.015f * s);
            }
        }

        bench.Sculpt(legs, shell, 22);
    }

    static void MakeFishMan(Workbench bench)
    {
        float r = bench.Measures.HeadRadius;
        var scales = bench.SkinTone with { Shine = 0.35f };
        var pale = bench.Recipe.Colour("skin", 0xE6F0D0, 1);
        var clay = new Sculpture { SkinSoftness = 0.03f };
        clay.Add(Joint.Head, new Ball(bench.OnHead(0, 0.05f, -0.05f), new Vector3(0.84f, 0.96f, 0.98f) * r));
        clay.Add(Joint.Head, new Ball(bench.OnHead(0, -0.34f, 0.48f), new Vector3(0.72f, 0.42f, 0.62f) * r), 0.30f * r);
        clay.Add(
            Joint.Neck,
            new Limb(
                bench.Skeleton.Position(Joint.Neck), bench.OnHead(0, -0.4f, -0.1f), 0.09f * bench.Measures.Scale,
                0.10f * bench.Measures.Scale),
            0.1f * r);
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
            clay.Add(Joint.Head, new Ball(bench.OnHead(side * 0.56f, 0.24f, 0.52f), 0.34f * r), 0.12f * r);
        bench.Head = clay;
        var part = bench.Sculpt(clay, scales, 23);
        float lip = bench.OnHead(0, -0.42f, 0).Y;
        part.Colour(point => point.Y - lip, pale);
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
        {
            MakeBallEye(bench, bench.OnHead(side * 0.64f, 0.26f, 0.74f), 0.27f * r, side, bench.Recipe.Word("eyes", "amber"));
            var fin = bench.Recipe.Dye("fins", 0);
            MakeFin(
                bench, fin, bench.OnHead(side * 0.80f, -0.05f, -0.10f), new Vector3(side * 1.0f, 0.35f, -0.45f),
                new Vector3(0, 1, 0.2f), 0.75f * r, 0.42f * r, Joint.Head);
        }

        MakeJaw(bench, -0.44f, 0.44f, 6);
        var crest = bench.Recipe.Dye("fins", 0);
        MakeFin(
            bench, crest, bench.OnHead(0, 0.72f, -0.10f), new Vector3(0, 1, -0.35f), new Vector3(0, 0.25f, 1),
            0.75f * r, 0.75f * r, Joint.Head);
        MakeFin(
            bench, crest, bench.Skeleton.Position(Joint.Chest) + new Vector3(0, 0.05f, -0.09f) * bench.Measures.Scale,
            new Vector3(0, 0.3f, -1), new Vector3(0, 1, 0), 0.20f * bench.Measures.Scale, 0.17f * bench.Measures.Scale,
            Joint.Chest);
    }

    static void MakeOctopus(Workbench bench)
    {
        float r = bench.Measures.HeadRadius;
        var skin = bench.SkinTone with { Shine = 0.45f };
        var pale = bench.Recipe.Colour("skin", 0xF8D0D8, 1);
        var clay = new Sculpture { SkinSoftness = 0.03f };
        clay.Add(Joint.Head, new Ball(bench.OnHead(0, 0.0f, 0), new Vector3(0.92f, 0.84f, 0.92f) * r));
        clay.Add(Joint.Head, new Ball(bench.OnHead(0, 0.80f, -0.42f), new Vector3(0.96f, 0.92f, 1.05f) * r), 0.45f * r);
        clay.Add(
            Joint.Neck,
            new Limb(
                bench.Skeleton.Position(Joint.Neck), bench.OnHead(0, -0.4f, -0.1f), 0.07f * bench.Measures.Scale,
                0.08f * bench.Measures.Scale),
            0.1f * r);
        bench.Head = new Sculpture();
        bench.Head.Add(Joint.Head, new Ball(bench.OnHead(0, 0.0f, 0), new Vector3(0.92f, 0.84f, 0.92f) * r));

        // A beard of arms; the outer ones are longer.
        var arms = new HairMaker.Locks(bench, clay) { Taper = 1.2f };
        for (int i = 0; i < 6; i++)
        {
            float x = (i - 2.5f) * 0.30f, curl = i % 2 == 0 ? 0.22f : -0.18f;
            float drop = 1.15f + 0.14f * MathF.Abs(i - 2.5f);
            arms.Add(
                0.20f, 0.085f, new(x, -0.45f, 0.66f - 0.10f * MathF.Abs(x)),
                new(x * 1.25f, -0.85f, 0.98f - 0.2f * MathF.Abs(x)), new(x * 1.35f + curl * 0.6f, -drop, 0.90f),
                new(x * 1.3f + curl * 1.6f, -drop - 0.05f, 1.10f));
        }

        var part = bench.Sculpt(clay, skin, 21);
        for (int spot = 0; spot < 7; spot++)
        {
            float angle = spot * 2.4f;
            var at = bench.OnHead(MathF.Cos(angle) * 0.72f, 1.15f + 0.38f * MathF.Sin(angle * 1.7f), -0.35f + MathF.Sin(angle) * 0.8f);
            var centre = bench.OnHead(0, 0.80f, -0.42f);
            var onSkin = centre + Vector3.Normalize(at - centre) * 0.95f * r;
            float size = (0.20f + 0.07f * (spot % 3)) * r;
            part.Colour(point => Vector3.Distance(point, onSkin) - size, skin.Darker(0.22f));
        }

        foreach (float side in (ReadOnlySpan<float>)[1, -1]) MakeDrawnEye(bench, side, 0.36f, 0.06f, bench.Recipe.Word("eyes", "amber"));
        // Two long arms from the shoulders that swing behind.
        float s = bench.Measures.Scale;
        var back = new Sculpture { SkinSoftness = 0.08f * s };
        var chest = bench.Skeleton.Position(Joint.Chest);
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
        {
            Vector3[] path =
            [
                new(side * 0.08f, 0.08f, -0.06f), new(side * 0.24f, 0.16f, -0.22f), new(side * 0.40f, 0.02f, -0.28f),
                new(side * 0.46f, -0.18f, -0.24f), new(side * 0.40f, -0.34f, -0.22f), new(side * 0.50f, -0.44f, -0.18f),
            ];
            for (int i = 0; i < path.Length - 1; i++)
            {
                back.Add(
                    i < 2 ? Joint.Chest : Joint.Cape1,
                    new Limb(chest + path[i] * s, chest + path[i + 1] * s, (0.062f - i * 0.008f) * s, (0.054f - i * 0.008f) * s),
                    0.03f * s);
            }
        }

        bench.Sculpt(back, skin, 22).Colour(point => point.Z - chest.Z + 0.26f * s, pale);
    }

    static void MakeShark(Workbench bench)
    {
        float r = bench.Measures.HeadRadius;
        var hide = bench.SkinTone with { Shine = 0.3f };
        var pale = bench.Recipe.Colour("skin", 0xF2F2EC, 1);
        var clay = new Sculpture { SkinSoftness = 0.04f };
        clay.Add(Joint.Head, new Ball(bench.OnHead(0, 0.0f, -0.10f), new Vector3(0.96f, 0.88f, 1.0f) * r));
        clay.Add(Joint.Head, new Limb(bench.OnHead(0, 0.12f, 0.2f), bench.OnHead(0, 0.22f, 1.42f), 0.74f * r, 0.20f * r), 0.35f * r);
        clay.Add(Joint.Head, new Ball(bench.OnHead(0, -0.52f, 0.36f), new Vector3(0.74f, 0.32f, 0.72f) * r), 0.20f * r);
        clay.Add(
            Joint.Neck,
            new Limb(
                bench.Skeleton.Position(Joint.Chest) + new Vector3(0, 0.1f, 0) * bench.Measures.Scale,
                bench.OnHead(0, -0.3f, -0.2f), 0.16f * bench.Measures.Scale, 0.17f * bench.Measures.Scale),
            0.15f * r);

        // An open mouth full of teeth.
        clay.Carve(new Ball(bench.OnHead(0, -0.34f, 1.02f), new Vector3(0.66f, 0.17f, 0.62f) * r), 0.05f * r);
        bench.Head = clay;
        var part = bench.Sculpt(clay, hide, 22);
        part.Colour(
            point => MathF.Max(
                point.Y - bench.OnHead(0, -0.16f, 0).Y - 0.10f * (point.Z - bench.OnHead(0, 0, 0).Z),
                0.0f * r - point.Z + bench.OnHead(0, 0, -0.4f).Z),
            pale);
        part.Colour(point => Ellipsoid(point, bench.OnHead(0, -0.34f, 1.02f), new Vector3(0.69f, 0.185f, 0.65f) * r), Paint.Hex(0x8C2434));
        var teeth = new List<Part>();
        for (int i = 0; i < 13; i++)
        {
            float angle = (i - 6) * 0.21f;
            var place = bench.OnHead(MathF.Sin(angle) * 0.60f, -0.185f, 0.42f + MathF.Cos(angle) * 0.60f);
            teeth.Add(Turned.Pole(
                place + new Vector3(0, 0.03f * r, 0), place - new Vector3(0, 0.17f * r, 0), 0.062f * r, 0.003f * r, 5,
                Tooth));
            var low = bench.OnHead(MathF.Sin(angle) * 0.56f, -0.47f, 0.42f + MathF.Cos(angle) * 0.53f);
            teeth.Add(Turned.Pole(
                low - new Vector3(0, 0.04f * r, 0), low + new Vector3(0, 0.12f * r, 0), 0.055f * r, 0.003f * r, 5, Tooth));
        }

        teeth.ForEach(tooth => bench.Fix(tooth, Joint.Head));
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
            MakeBallEye(bench, bench.OnHead(side * 0.62f, 0.30f, 0.62f), 0.21f * r, side, bench.Recipe.Word("eyes", "red"));
        MakeFin(
            bench, hide, bench.OnHead(0, 0.70f, -0.35f), new Vector3(0, 1, -0.75f), new Vector3(0, 0.2f, 1), 0.95f * r,
            0.62f * r, Joint.Head);
        float s = bench.Measures.Scale;
        MakeFin(
            bench, hide, bench.Skeleton.Position(Joint.Spine) + new Vector3(0, 0.08f, -0.12f) * s,
            new Vector3(0, 0.45f, -1), new Vector3(0, 1, 0.3f), 0.30f * s, 0.22f * s, Joint.Chest);

        var tail = new Sculpture { SkinSoftness = 0.06f * s };
        var hips = bench.Skeleton.Position(Joint.Hips);
        tail.Add(
            Joint.Hips,
            new Limb(hips + new Vector3(0, -0.02f, -0.05f) * s, hips + new Vector3(0, -0.16f, -0.30f) * s, 0.10f * s, 0.06f * s));
        tail.Add(
            Joint.Hips,
            new Limb(hips + new Vector3(0, -0.16f, -0.30f) * s, hips + new Vector3(0, -0.18f, -0.48f) * s, 0.06f * s, 0.03f * s),
            0.05f * s);
        bench.Sculpt(tail, hide, 24);
        MakeFin(
            bench, hide, hips + new Vector3(0, -0.18f, -0.46f) * s, new Vector3(0, 1, -0.6f), new Vector3(0, 0.3f, 1),
            0.24f * s, 0.12f * s, Joint.Hips);
        MakeFin(
            bench, hide, hips + new Vector3(0, -0.18f, -0.46f) * s, new Vector3(0, -0.8f, -0.7f),
            new Vector3(0, 0.3f, 1), 0.17f * s, 0.11f * s, Joint.Hips);
    }

    static void MakeGolem(Workbench bench)
    {
        float r = bench.Measures.HeadRadius, s = bench.Measures.Scale;
        var stone = bench.SkinTone;
        var glow = bench.Recipe.Colour("skin", 0x6FF0E0, 1) with { Glow = 1 };
        var moss = bench.Recipe.Dye("moss", 0);
        var clay = new Sculpture { SkinSoftness = 0.03f };
        clay.Add(Joint.Head, new Block(bench.OnHead(0, -0.05f, 0), new Vector3(0.86f, 0.70f, 0.78f) * r, 0.12f * r));
        clay.Add(Joint.Head, new Block(bench.OnHead(0, 0.30f, 0.30f), new Vector3(0.92f, 0.20f, 0.62f) * r, 0.07f * r), 0.03f * r);
        clay.Add(Joint.Head, new Block(bench.OnHead(0, -0.58f, 0.34f), new Vector3(0.66f, 0.26f, 0.56f) * r, 0.08f * r), 0.03f * r);
        clay.Add(Joint.Neck, new Limb(bench.Skeleton.Position(Joint.Neck), bench.OnHead(0, -0.4f, 0), 0.09f * s, 0.10f * s), 0.02f);
        bench.Head = clay;
        MossOn(bench.Sculpt(clay, stone, 24), clay, moss);
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
        {
            var eye = bench.OnHead(side * 0.36f, -0.02f, 0);
            bench.Fix(Decal.Oval(clay, new Vector2(eye.X, eye.Y), 0.22f * r, 0.16f * r, 0.03f * r, Ink), Joint.Head);
            bench.Fix(Decal.Oval(clay, new Vector2(eye.X, eye.Y), 0.165f * r, 0.11f * r, 0.05f * r, glow), Joint.Eyes);
        }

        // Boulders that sit on shoulders, arms, chest and thighs.
        var rocks = new Sculpture { SkinSoftness = 0.012f * s };
        void Rock(Joint joint, Vector3 local, Vector3 size, float turn)
        {
            var rotation = bench.Skeleton.Turn(joint) * Quaternion.CreateFromYawPitchRoll(turn, turn * 0.6f, turn * 0.4f);
            rocks.Add(joint, new Block(bench.Skeleton.At(joint, local * s), size * s, 0.022f * s, rotation), 0.008f * s);
        }

        foreach (var (arm, leg) in (ReadOnlySpan<(Joint, Joint)>)[(Joint.ArmL, Joint.LegL), (Joint.ArmR, Joint.LegR)])
        {
            float side = arm == Joint.ArmL ? 1 : -1;
            Rock(arm, new(side * 0.02f, 0.03f, 0), new(0.125f, 0.105f, 0.120f), side * 0.35f);
            Rock(arm + 1, new(0, -0.08f, 0), new(0.100f, 0.090f, 0.100f), side * 0.5f);
            Rock(leg, new(0, -0.10f, 0.01f), new(0.085f, 0.085f, 0.088f), side * 0.3f);
        }

        Rock(Joint.Chest, new(0, 0.06f, 0.07f), new(0.17f, 0.11f, 0.09f), 0.06f);
        Rock(Joint.Chest, new(0.05f, 0.08f, -0.09f), new(0.16f, 0.13f, 0.09f), -0.2f);
        MossOn(bench.Sculpt(rocks, stone.Lighter(0.06f), 26), rocks, moss);

        // Crystals that grow from shoulders and back.
        (Vector3 Root, Vector3 Way, float Length)[] crystals =
        [
            (new(0.22f, 0.20f, -0.05f), new(0.50f, 1, -0.10f), 0.36f),
            (new(0.31f, 0.15f, -0.06f), new(1.00f, 1, -0.20f), 0.24f),
            (new(-0.24f, 0.20f, -0.05f), new(-0.60f, 1, -0.10f), 0.30f),
            (new(-0.05f, 0.18f, -0.14f), new(-0.15f, 0.8f, -1), 0.30f),
            (new(0.10f, 0.06f, -0.15f), new(0.3f, 0.4f, -1), 0.22f),
        ];
        foreach (var (root, way, length) in crystals)
        {
            var foot = bench.Skeleton.Position(Joint.Chest) + root * s;
            Turned.Ring[] shape =
            [
                new(-0.03f * s, 0.036f * s, glow with { Glow = 0.5f }),
                new(length * 0.65f * s, 0.060f * s, glow with { Glow = 0.8f, Shine = 1 }),
                new(length * s, 0.001f, glow),
            ];
            bench.Fix(Turned.Build(shape, 5, Turned.Along(foot, foot + way)), Joint.Chest);
        }

        var heart = bench.Skeleton.Position(Joint.Chest) + new Vector3(0, 0.055f, 0) * s;
        bench.Fix(Decal.Oval(rocks, new Vector2(heart.X, heart.Y), 0.062f * s, 0.062f * s, 0.004f * s, Ink), Joint.Chest);
        bench.Fix(
            Decal.Shape(
                rocks, new Vector2(heart.X, heart.Y),
                angle => new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * (0.034f + 0.014f * MathF.Cos(angle * 4)) * s,
                0.008f * s, glow),
            Joint.Chest);
    }

    static void MossOn(Part part, Sculpture clay, Paint moss) => part.Vary((point, paint) => clay.Normal(point).Y > 0.70f ? moss : paint);

    static float Ellipsoid(Vector3 point, Vector3 centre, Vector3 radii) => ((point - centre) / radii).Length() - 1;

    static void MakeStalkEye(Workbench bench, float side, Paint shell)
    {
        float r = bench.Measures.HeadRadius;
        var eye = bench.OnHead(side * 0.44f, 1.02f, 0.46f);
        bench.Fix(Turned.Pole(bench.OnHead(side * 0.34f, 0.45f, 0.40f), eye, 0.13f * r, 0.10f * r, 9, shell), Joint.Head);
        MakeBallEye(bench, eye, 0.27f * r, side, bench.Recipe.Word("eyes", "amber"));
    }

    /// <summary>A round eye that sticks out, with an angry lid.</summary>
    static void MakeBallEye(Workbench bench, Vector3 place, float radius, float side, string colour)
    {
        var clay = new Sculpture();
        clay.Add(Joint.Head, new Ball(place, radius));
        var ball = bench.Sculpt(clay, White, 15);
        var lidWay = Vector3.Normalize(new Vector3(-side * 0.30f, 1, 0.10f));
        var look = Vector3.Normalize(new Vector3(side * 0.12f, -0.08f, 1));
        ball.Colour(point => 0.78f - Vector3.Dot(point - place, look) / radius, FaceMaker.Iris(colour));
        ball.Colour(point => 0.93f - Vector3.Dot(point - place, look) / radius, Ink);
        ball.Colour(point => 0.30f - Vector3.Dot(point - place, lidWay) / radius, bench.SkinTone.Darker(0.25f));
    }

    static void MakeDrawnEye(Workbench bench, float side, float x, float y, string colour)
    {
        float r = bench.Measures.HeadRadius;
        var point = bench.OnHead(side * x, y, 0);
        var middle = new Vector2(point.X, point.Y);

        Part Oval(float width, float height, float lift, Paint paint)
        {
            // The upper lid slopes down towards the nose.
            return Decal.Shape(bench.Head, middle, angle =>
            {
                float across = MathF.Cos(angle) * width, up = MathF.Sin(angle) * height;
                return new Vector2(across, MathF.Min(up, 0.11f + 0.55f * across * side)) * r;
            }, lift * r, paint);
        }

        bench.Fix(Oval(0.24f, 0.27f, 0.012f, Ink), Joint.Eyes);
        bench.Fix(Oval(0.205f, 0.235f, 0.022f, FaceMaker.Iris(colour) with { Glow = 0.3f }), Joint.Eyes);
        bench.Fix(Oval(0.17f, 0.065f, 0.034f, Ink), Joint.Eyes);
    }

    /// <summary>A dark mouth with a row of teeth.</summary>
    static void MakeJaw(Workbench bench, float height, float halfWidth, int count)
    {
        float r = bench.Measures.HeadRadius;
        var middle = bench.OnHead(0, height, 0);
        var centre = new Vector2(middle.X, middle.Y);
        bench.Fix(
            Decal.Shape(
                bench.Head, centre,
                angle => new Vector2(MathF.Cos(angle) * halfWidth, MathF.Sin(angle) * 0.13f + 0.25f * MathF.Pow(MathF.Cos(angle) * halfWidth, 2)) * r,
                0.02f * r, Ink),
            Joint.Head);
        for (int i = 0; i < count; i++)
        {
            float x = ((i + 0.5f) / count * 2 - 1) * halfWidth * 0.82f;
            float size = i % 2 == 0 ? 0.075f : 0.055f;
            var spot = centre + new Vector2(x, 0.045f + 0.25f * x * x) * r;
            bench.Fix(
                Decal.Shape(
                    bench.Head, spot,
                    angle => new Vector2(MathF.Cos(angle) * size * 0.8f, MathF.Sin(angle) * (MathF.Sin(angle) < 0 ? size * 1.8f : size * 0.7f) * (1 - 0.4f * MathF.Abs(MathF.Cos(angle)))) * r,
                    0.045f * r, Tooth, 8),
                Joint.Head);
        }
    }

    /// <summary>A fin with rays: it grows from a line on the body and spreads in one direction.</summary>
    static void MakeFin(
        Workbench bench, Paint paint, Vector3 root, Vector3 outward, Vector3 along, float length, float halfWidth,
        Joint joint)
    {
        outward = Vector3.Normalize(outward);
        along = Vector3.Normalize(along);
        Vector3 Surface(float u, float v)
        {
            float across = u * 2 - 1;
            float reach = length * (1 - 0.55f * across * across + 0.06f * MathF.Cos(across * 14)) * v;
            return root + along * across * halfWidth * (1 - 0.35f * v) + outward * (reach - 0.12f * length);
        }

        bench.Fix(
            Sheet.Build(
                Surface, 10, 4, 0.07f * length,
                (u, v) => v > 0.74f ? paint.Darker(0.25f) : (int)(u * 10) % 2 == 0 ? paint : paint.Lighter(0.10f)),
            joint);
    }

    static void MakeBackShell(Workbench bench, Paint shell, Paint pale)
    {
        float s = bench.Measures.Scale;
        var spine = bench.Skeleton.Position(Joint.Spine);
        var clay = new Sculpture { SkinSoftness = 0.05f * s };
        clay.Add(
            Joint.Chest,
            new Ball(
                spine + new Vector3(0, 0.12f, -0.07f) * s,
                new Vector3(0.235f, 0.24f, 0.15f) * s * (0.5f + 0.5f * bench.Measures.Girth)));
        for (int spike = 0; spike < 3; spike++)
        {
            clay.Add(
                Joint.Chest,
                new Limb(
                    spine + new Vector3(0, 0.26f - spike * 0.13f, -0.16f) * s,
                    spine + new Vector3(0, 0.32f - spike * 0.14f, -0.33f) * s, 0.05f * s, 0.005f * s),
                0.03f * s);
        }

        bench.Sculpt(clay, shell, 26);
        var belly = bench.Skeleton.Position(Joint.Spine);
        for (int plate = 0; plate < 3; plate++)
        {
            bench.Parts.Add(Strap.Around(
                bench.Trunk, belly + new Vector3(0, 0.13f - plate * 0.07f, 0) * s, Vector3.UnitY, 0.058f * s,
                0.012f * s, pale));
        }
    }
}
