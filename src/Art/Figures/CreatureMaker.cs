/*
 * Turns a creature's name into a body: Make picks one builder, which fills the given Workbench
 * with parts and returns nothing. The crab, fishman and octopus are built here, along with the
 * claw, which Make does not call and which is asked for one hand at a time. A builder sets
 * bench.Head before it adds a jaw or drawn eyes, because those are laid on that surface. Limbs
 * meant to swing behind the body are split between the chest joint and Cape1.
 */
using System.Numerics;

namespace Velmora.Art;

/// <summary>
/// Monsters on the same skeleton as people, so every clip works for them. Each kind has a head of its own
/// and things that grow on its back; claws replace fists.
/// </summary>
public static partial class CreatureMaker
{
    /// <summary>
    /// Shared by the builders for pupils, mouths and dark rims; variants are made as copies, so
    /// these paints stay the same for all creatures.
    /// </summary>
    static readonly Paint Ink = Paint.Hex(0x1C1622);
    static readonly Paint White = Paint.Hex(0xFFFDF6, 0.3f, 0.15f);
    static readonly Paint Tooth = Paint.Hex(0xFFF6E0, 0.3f);

    /// <summary>
    /// The kind must match exactly, including lower case. Anything else, null included, throws
    /// before the bench is touched.
    /// </summary>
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
        // Side above zero means the left hand, in line with the arms and eyes, where 1 is the
        // left.
        var hand = side > 0 ? Joint.HandL : Joint.HandR;
        float size = bench.Measures.HandSize * bench.Measures.Scale * 1.3f;
        // Works in the hand's own frame, so the claw follows the pose of the hand. Offsets are in
        // units of size, and the radii below need the same factor.
        Vector3 At(float x, float y, float z) => bench.Skeleton.At(hand, new Vector3(x * side, y, z) * size);
        var clay = new Sculpture { SkinSoftness = 0.015f };
        clay.Add(hand, new Ball(At(0, 0.01f, 0), 0.045f * size));
        clay.Add(
            hand,
            new Ball(At(0, -0.085f, -0.01f), new Vector3(0.062f, 0.095f, 0.090f) * size, bench.Skeleton.Turn(hand)),
            0.03f * size);
        // The two jaws are two limbs each, and the second begins at the first one's end point and
        // radius (0.030 here, 0.026 for the thumb). Keep those pairs equal or a step shows at the
        // bend.
        clay.Add(hand, new Limb(At(0, -0.12f, -0.055f), At(0, -0.235f, -0.035f), 0.052f * size, 0.030f * size), 0.03f * size);
        clay.Add(hand, new Limb(At(0, -0.235f, -0.035f), At(0, -0.285f, 0.020f), 0.030f * size, 0.006f * size), 0.02f * size);
        clay.Add(hand, new Limb(At(0, -0.10f, 0.062f), At(0, -0.185f, 0.088f), 0.038f * size, 0.026f * size), 0.02f * size);
        clay.Add(hand, new Limb(At(0, -0.185f, 0.088f), At(0, -0.262f, 0.040f), 0.026f * size, 0.005f * size), 0.02f * size);
        var shell = bench.SkinTone with { Shine = 0.4f };
        var part = bench.Sculpt(clay, shell, 17);
        // The two numbers add up to 0.135, so whatever lies farther than 0.135 sizes from the palm
        // point turns pale. That reaches the tips and leaves the base in shell colour.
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
                // Thorns climb inwards from (1.12, 0.38) through (0.76, 0.60) to (0.40, 0.82).
                // Root and tip scale the same pair by different factors, so each thorn points up
                // and out: the first goes from (1.008, 0.304) to (1.389, 0.513).
                float x = 1.12f - thorn * 0.36f, y = 0.38f + thorn * 0.22f;
                clay.Add(
                    Joint.Head,
                    new Limb(
                        bench.OnHead(side * x * 0.9f, y * 0.8f, -0.15f),
                        bench.OnHead(side * x * 1.24f, y * 1.35f, -0.28f), 0.17f * r, 0.01f * r),
                    0.08f * r);
            }
        }

        // Has to come before MakeJaw, which lays the mouth and teeth on this surface.
        bench.Head = clay;
        var part = bench.Sculpt(clay, shell, 24);
        float edge = bench.OnHead(0, -0.22f, 0).Y;
        // Pale below a wavy border: the cosine moves it up and down by 0.05 head radii, with a
        // wave about every 0.7 radii across.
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
                // The thigh hangs on the chest and the shin below on Cape1, so the lower half can
                // move by itself. Both have radius 0.032 at the knee, which keeps the joint
                // closed.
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
        // Sockets for the ball eyes. They belong to the head clay and so merge into it, while the
        // eyes placed further down sit a little farther out and forward (depth 0.74 against 0.52)
        // and show in front.
        foreach (float side in (ReadOnlySpan<float>)[1, -1])
            clay.Add(Joint.Head, new Ball(bench.OnHead(side * 0.56f, 0.24f, 0.52f), 0.34f * r), 0.12f * r);
        bench.Head = clay;
        var part = bench.Sculpt(clay, scales, 23);
        // The mouth is drawn at -0.44, almost on this line, so the change of colour runs along the
        // lips.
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
        // Only the face ball goes in here, not the tall back of the head or the arms, so the drawn
        // eyes land on the face and cannot climb onto an arm. Keep it equal to the first ball in
        // clay.
        bench.Head = new Sculpture();
        bench.Head.Add(Joint.Head, new Ball(bench.OnHead(0, 0.0f, 0), new Vector3(0.92f, 0.84f, 0.92f) * r));

        // A beard of arms; the outer ones are longer.
        var arms = new HairMaker.Locks(bench, clay) { Taper = 1.2f };
        for (int i = 0; i < 6; i++)
        {
            // Places the arms at -0.75, -0.45, -0.15 and the same to the right. Curl changes sign
            // from one to the next, so neighbours bend opposite ways.
            float x = (i - 2.5f) * 0.30f, curl = i % 2 == 0 ? 0.22f : -0.18f;
            // The middle pair gets 1.15 + 0.07 = 1.22 and the outermost 1.15 + 0.35 = 1.50.
            float drop = 1.15f + 0.14f * MathF.Abs(i - 2.5f);
            arms.Add(
                0.20f, 0.085f, new(x, -0.45f, 0.66f - 0.10f * MathF.Abs(x)),
                new(x * 1.25f, -0.85f, 0.98f - 0.2f * MathF.Abs(x)), new(x * 1.35f + curl * 0.6f, -drop, 0.90f),
                new(x * 1.3f + curl * 1.6f, -drop - 0.05f, 1.10f));
        }

        var part = bench.Sculpt(clay, skin, 21);
        for (int spot = 0; spot < 7; spot++)
        {
            // A step of 2.4 radians is about 137.5 degrees, which scatters the spots around the
            // head instead of lining them up.
            float angle = spot * 2.4f;
            var at = bench.OnHead(MathF.Cos(angle) * 0.72f, 1.15f + 0.38f * MathF.Sin(angle * 1.7f), -0.35f + MathF.Sin(angle) * 0.8f);
            var centre = bench.OnHead(0, 0.80f, -0.42f);
            // Pulls the rough position onto a sphere of 0.95 head radii around the back of the
            // head, close to its real surface, so that the painted ball cuts the skin and leaves a
            // round spot.
            var onSkin = centre + Vector3.Normalize(at - centre) * 0.95f * r;
            // Sizes cycle through 0.20, 0.27 and 0.34 head radii.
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
                // The first two segments stay with the chest and the other three follow Cape1.
                // Each end radius equals the next start radius, from 0.062 down to 0.022 over five
                // segments. With more than seven the end radius would fall below zero, so a longer
                // path needs a smaller step.
                back.Add(
                    i < 2 ? Joint.Chest : Joint.Cape1,
                    new Limb(chest + path[i] * s, chest + path[i + 1] * s, (0.062f - i * 0.008f) * s, (0.054f - i * 0.008f) * s),
                    0.03f * s);
            }
        }

        // Pale only where the arms reach more than 0.26 behind the chest, which is their rearmost
        // side.
        bench.Sculpt(back, skin, 22).Colour(point => point.Z - chest.Z + 0.26f * s, pale);
    }
}
