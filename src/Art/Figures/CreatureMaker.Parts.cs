/*
 * Supplies the pieces that the creature builders share: ball, stalk and drawn eyes, a toothed
 * mouth, fins, and a spiked shell with belly plates. Each method takes its measures from the
 * Workbench or its arguments and adds its result to the bench instead of returning it.
 * MakeDrawnEye and MakeJaw lay decals on bench.Head, so the caller must store the head there
 * first; the ball eyes and fins need only a position. Side is 1 or -1 and mirrors a piece across
 * the body.
 */
using System.Numerics;

namespace Velmora.Art;

// What several of them have: eyes, jaws, fins and shells.
partial class CreatureMaker
{
    /// <summary>
    /// Zero on the surface, negative inside and positive outside, the sign that Part.Colour
    /// expects. The value is a ratio and not a distance: twice the radius away gives 1 whatever the
    /// size. No radius may be zero.
    /// </summary>
    static float Ellipsoid(Vector3 point, Vector3 centre, Vector3 radii) => ((point - centre) / radii).Length() - 1;

    static void MakeStalkEye(Workbench bench, float side, Paint shell)
    {
        float r = bench.Measures.HeadRadius;
        var eye = bench.OnHead(side * 0.44f, 1.16f, 0.46f);
        var root = bench.OnHead(side * 0.34f, 0.45f, 0.40f);
        var stalk = new Sculpture();
        stalk.Add(Joint.Head, new Limb(root, eye, 0.18f * r, 0.12f * r));
        bench.Sculpt(stalk, shell, 12);
        // Centred on the stalk's end, where the radius of 0.27 hides the tip of 0.12.
        MakeBallEye(bench, eye, 0.27f * r, side, bench.Recipe.Word("eyes", "amber"));
    }

    /// <summary>A round eye that sticks out, with an angry lid.</summary>
    static void MakeBallEye(Workbench bench, Vector3 place, float radius, float side, string colour)
    {
        var clay = new Sculpture();
        clay.Add(Joint.Head, new Ball(place, radius));
        var ball = bench.Sculpt(clay, White, 15);
        // Leans towards the nose, since x runs against side, and this brings the lid lower on the
        // inner half.
        var lidWay = Vector3.Normalize(new Vector3(-side * 0.30f, 1, 0.10f));
        var look = Vector3.Normalize(new Vector3(side * 0.12f, -0.08f, 1));
        // On the ball's surface the dot product over the radius is the cosine of the angle from
        // the gaze, so 0.78 gives a cap of about 39 degrees and 0.93 a pupil of about 22. The lid
        // goes last: its edge comes within about 18 degrees of the gaze and so cuts off the top of
        // both.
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
                // Across times side is negative towards the nose. For the largest oval the lid
                // limit falls from 0.242 at the outer corner to -0.022 at the inner one.
                float across = MathF.Cos(angle) * width, up = MathF.Sin(angle) * height;
                return new Vector2(across, MathF.Min(up, 0.11f + 0.55f * across * side)) * r;
            }, lift * r, paint);
        }

        // The lifts grow from 0.012 to 0.034, so each smaller oval lies in front of the one
        // before.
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
        // The squared term bends the mouth up at its corners: with a half width of 0.46 they rise
        // by 0.053 head radii.
        bench.Fix(
            Decal.Shape(
                bench.Head, centre,
                angle => new Vector2(MathF.Cos(angle) * halfWidth,
                    MathF.Sin(angle) * 0.13f + 0.25f * MathF.Pow(MathF.Cos(angle) * halfWidth, 2)) * r,
                0.02f * r, Ink),
            Joint.Head);
        for (int i = 0; i < count; i++)
        {
            // Centres the teeth in equal slots and keeps them within 82 percent of the mouth. With
            // 7 teeth and a half width of 0.46 they run from -0.323 to 0.323. A count of 0 leaves
            // a bare mouth.
            float x = ((i + 0.5f) / count * 2 - 1) * halfWidth * 0.82f;
            float size = i % 2 == 0 ? 0.075f : 0.055f;
            // Uses the same 0.25 curve as the mouth outline, so the row bends with it; change both
            // together.
            var spot = centre + new Vector2(x, 0.045f + 0.25f * x * x) * r;
            bench.Fix(
                Decal.Shape(
                    bench.Head, spot,
                    angle => new Vector2(MathF.Cos(angle) * size * 0.8f, MathF.Sin(angle)
                        * (MathF.Sin(angle) < 0 ? size * 1.8f : size * 0.7f) * (1 - 0.4f * MathF.Abs(MathF.Cos(angle)))) * r,
                    0.045f * r, Tooth, 8),
                Joint.Head);
        }
    }

    /// <summary>A fin with rays: it grows from a line on the body and spreads in one direction.</summary>
    static void MakeFin(
        Workbench bench, Paint paint, Vector3 root, Vector3 outward, Vector3 along, float length, float halfWidth,
        Joint joint)
    {
        // Neither direction may be zero, as normalising would give NaN. They need not be at right
        // angles.
        outward = Vector3.Normalize(outward);
        along = Vector3.Normalize(along);
        Vector3 Surface(float u, float v)
        {
            float across = u * 2 - 1;
            // Highest in the middle, at 1.06 of the length, and about 0.46 at both ends, with a
            // ripple for the rays. Below, 0.12 of the length is taken off so that the base sits
            // inside the body.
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
        // Half of any change in girth reaches the shell: a girth of 1.4 makes it 1.2 times as
        // large.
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
            // The plates wrap bench.Trunk as it stands now, so the trunk has to be ready before
            // this call.
            bench.Parts.Add(Strap.Around(
                bench.Trunk, belly + new Vector3(0, 0.13f - plate * 0.07f, 0) * s, Vector3.UnitY, 0.058f * s,
                0.012f * s, pale));
        }
    }
}
