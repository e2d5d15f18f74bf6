/*
 * Builds the shark and the golem on a Workbench that already holds a skeleton, measures and a
 * recipe. Each builder gathers head shapes in a Sculpture, stores it in bench.Head, has
 * bench.Sculpt turn it into a painted part, and then fixes loose pieces such as teeth, fins, eyes
 * and crystals to joints. Sizes follow HeadRadius around the head and Scale on the body. A shape
 * has to be in its Sculpture before that is sculpted or has decals laid on it, and this sets the
 * order of the steps.
 */
using System.Numerics;

namespace Velmora.Art;

// Those who are taller than a hut.
partial class CreatureMaker
{
    static void MakeShark(Workbench bench)
    {
        float r = bench.Measures.HeadRadius;
        // The copy leaves bench.SkinTone as it was, so the eyelids that MakeBallEye derives from
        // it do not pick up this shine.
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
        // Colour paints where the function is negative, so Max demands both conditions: below a
        // line that rises 0.10 for each unit forward, and ahead of head depth -0.4. The back of
        // the head thus keeps the hide colour.
        part.Colour(
            point => MathF.Max(
                point.Y - bench.OnHead(0, -0.16f, 0).Y - 0.10f * (point.Z - bench.OnHead(0, 0, 0).Z),
                0.0f * r - point.Z + bench.OnHead(0, 0, -0.4f).Z),
            pale);
        // Same centre as the carved mouth but slightly larger radii (0.69 against 0.66 across), so
        // the wall of the hole falls inside the red with a thin rim around it. It has to follow
        // the pale coat, which would otherwise cover it.
        part.Colour(point => Ellipsoid(point, bench.OnHead(0, -0.34f, 1.02f), new Vector3(0.69f, 0.185f, 0.65f) * r), Paint.Hex(0x8C2434));
        var teeth = new List<Part>();
        for (int i = 0; i < 13; i++)
        {
            // Thirteen steps centred on i = 6 run from -1.26 to 1.26 radians, about 72 degrees to
            // each side. The middle tooth gets angle 0 and so the foremost place, depth 0.42 +
            // 0.60 = 1.02.
            float angle = (i - 6) * 0.21f;
            var place = bench.OnHead(MathF.Sin(angle) * 0.60f, -0.185f, 0.42f + MathF.Cos(angle) * 0.60f);
            teeth.Add(Turned.Pole(
                place + new Vector3(0, 0.03f * r, 0), place - new Vector3(0, 0.17f * r, 0), 0.062f * r, 0.003f * r, 5,
                Tooth));
            // The lower row uses the same angles on a slightly tighter arc. Its poles start below
            // the gum and point up, where the upper ones start above it and point down.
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
        // Placed from the spine but fixed to the chest joint, so it moves with the chest.
        MakeFin(
            bench, hide, bench.Skeleton.Position(Joint.Spine) + new Vector3(0, 0.08f, -0.12f) * s,
            new Vector3(0, 0.45f, -1), new Vector3(0, 1, 0.3f), 0.30f * s, 0.22f * s, Joint.Chest);

        var tail = new Sculpture { SkinSoftness = 0.06f * s };
        var hips = bench.Skeleton.Position(Joint.Hips);
        tail.Add(
            Joint.Hips,
            new Limb(hips + new Vector3(0, -0.02f, -0.05f) * s, hips + new Vector3(0, -0.16f, -0.30f) * s, 0.10f * s, 0.06f * s));
        // Starts at the point and radius (0.06) where the first limb ends, so the tail tapers
        // without a step. Change both together.
        tail.Add(
            Joint.Hips,
            new Limb(hips + new Vector3(0, -0.16f, -0.30f) * s, hips + new Vector3(0, -0.18f, -0.48f) * s, 0.06f * s, 0.03f * s),
            0.05f * s);
        bench.Sculpt(tail, hide, 24);
        // Both tail fins share a root at depth -0.46, just short of the tail's end at -0.48, so
        // they grow out of the flesh. The upper one is longer, 0.24 against 0.17.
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
            // The decal takes only x and y and is laid on the head clay, so the depth given to
            // OnHead above is dropped. The glowing oval is smaller and lifted higher (0.05 against
            // 0.03), which leaves a dark rim.
            bench.Fix(Decal.Oval(clay, new Vector2(eye.X, eye.Y), 0.22f * r, 0.16f * r, 0.03f * r, Ink), Joint.Head);
            bench.Fix(Decal.Oval(clay, new Vector2(eye.X, eye.Y), 0.165f * r, 0.11f * r, 0.05f * r, glow), Joint.Eyes);
        }

        // Boulders that sit on shoulders, arms, chest and thighs.
        var rocks = new Sculpture { SkinSoftness = 0.012f * s };
        void Rock(Joint joint, Vector3 local, Vector3 size, float turn)
        {
            // The right-hand quaternion acts first: the rock is tilted in the joint's own frame
            // and then follows the joint's pose. One turn value drives yaw, pitch and roll, so a
            // change of sign mirrors yaw but does not give an exact mirror image.
            var rotation = bench.Skeleton.Turn(joint) * Quaternion.CreateFromYawPitchRoll(turn, turn * 0.6f, turn * 0.4f);
            rocks.Add(joint, new Block(bench.Skeleton.At(joint, local * s), size * s, 0.022f * s, rotation), 0.008f * s);
        }

        foreach (var (arm, leg) in (ReadOnlySpan<(Joint, Joint)>)[(Joint.ArmL, Joint.LegL), (Joint.ArmR, Joint.LegR)])
        {
            float side = arm == Joint.ArmL ? 1 : -1;
            Rock(arm, new(side * 0.02f, 0.03f, 0), new(0.125f, 0.105f, 0.120f), side * 0.35f);
            // Adding 1 picks the joint declared right after the upper arm, so this relies on the
            // order of the Joint enum.
            Rock(arm + 1, new(0, -0.08f, 0), new(0.100f, 0.090f, 0.100f), side * 0.5f);
            Rock(leg, new(0, -0.10f, 0.01f), new(0.085f, 0.085f, 0.088f), side * 0.3f);
        }

        Rock(Joint.Chest, new(0, 0.06f, 0.07f), new(0.17f, 0.11f, 0.09f), 0.06f);
        Rock(Joint.Chest, new(0.05f, 0.08f, -0.09f), new(0.16f, 0.13f, 0.09f), -0.2f);
        // Sculpted once, after the last Rock call; a rock added later would be missing from this
        // part.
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
            // The root offset is only scaled, not turned with the joint as Rock does through
            // Skeleton.At.
            var foot = bench.Skeleton.Position(Joint.Chest) + root * s;
            // Each ring gives a place along the axis, a radius and a paint. The first lies at
            // -0.03, sunk into the body; a crystal of length 0.36 is widest at 0.234 and closes to
            // a point at 0.36.
            Turned.Ring[] shape =
            [
                new(-0.03f * s, 0.036f * s, glow with { Glow = 0.5f }),
                new(length * 0.65f * s, 0.060f * s, glow with { Glow = 0.8f, Shine = 1 }),
                new(length * s, 0.001f, glow),
            ];
            bench.Fix(Turned.Build(shape, 5, Turned.Along(foot, foot + way)), Joint.Chest);
        }

        var heart = bench.Skeleton.Position(Joint.Chest) + new Vector3(0, 0.055f, 0) * s;
        // Laid on the rocks rather than the head clay, so the chest boulders must already be in
        // there.
        bench.Fix(Decal.Oval(rocks, new Vector2(heart.X, heart.Y), 0.062f * s, 0.062f * s, 0.004f * s, Ink), Joint.Chest);
        // The radius swings between 0.048 and 0.020 four times a turn, which draws a four-pointed
        // star. Even its points stay inside the dark disc of 0.062, and the higher lift keeps it
        // in front.
        bench.Fix(
            Decal.Shape(
                rocks, new Vector2(heart.X, heart.Y),
                angle => new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * (0.034f + 0.014f * MathF.Cos(angle * 4)) * s,
                0.008f * s, glow),
            Joint.Chest);
    }

    /// <summary>
    /// Repaints points whose surface faces upward: with a unit normal, Y above 0.70 means a tilt of
    /// less than about 46 degrees. Pass the same Sculpture the part was made from, since the
    /// normals are read from it at the part's points.
    /// </summary>
    static void MossOn(Part part, Sculpture clay, Paint moss) => part.Vary((point, paint) => clay.Normal(point).Y > 0.70f ? moss : paint);
}
