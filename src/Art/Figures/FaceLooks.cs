using System.Numerics;
using static Velmora.Art.FaceMaker;

namespace Velmora.Art;

/// <summary>
/// The faces that somebody makes in a fight: in rage, in pain, and when he has
/// won. Each is a mesh of its own that lies over the bare head.
/// </summary>
static class FaceLooks
{
    public static IReadOnlyList<(string Name, ModelMesh Mesh)> Make(Workbench like) =>
        [("Rage", Draw(like, Rage)), ("Hurt", Draw(like, Hurt)), ("Victory", Draw(like, Victory))];

    static ModelMesh Draw(Workbench like, Action<Workbench> face)
    {
        var bench = new Workbench(like.Recipe, like.Skeleton, 1) { Head = like.Head, SkinTone = like.SkinTone };
        face(bench);
        // Whatever the joints of the usual face do, this one follows the head alone.
        foreach (var part in bench.Parts) part.Skin = _ => SkinWeights.Only(Joint.Head);
        return ModelMesh.From(bench.Parts);
    }

    static readonly Paint throat = Paint.Hex(0x3A1218), tongue = Paint.Hex(0xD8626A);
    static IEnumerable<float> Eyes(Workbench bench) => bench.Recipe.Lists("extras", "eyepatch") ? [-1] : [1, -1];

    /// <summary>Eyes narrow under low brows, teeth clenched.</summary>
    static void Rage(Workbench bench)
    {
        var mood = new Mood(0.52f, 0.95f, 0.20f, 1.15f);
        foreach (var side in Eyes(bench)) MakeEye(bench, side, mood);
        foreach (float side in (ReadOnlySpan<float>)[1, -1]) MakeBrow(bench, side, mood);
        var r = bench.Measures.HeadRadius;
        Fill(bench, -0.47f, Bared(1), 0.015f, Ink);
        Fill(bench, -0.47f, Bared(0.84f), 0.025f, White);
        Line(bench, t => new(t * 0.44f - 0.22f, -0.47f + 0.02f * MathF.Cos(t * MathF.Tau)), 0.012f, 0.035f, Ink);
        foreach (float x in (ReadOnlySpan<float>)[-0.12f, 0, 0.12f]) Line(bench, t => new(x, -0.40f - 0.13f * t), 0.008f, 0.035f, Ink);

        static Func<float, Vector2> Bared(float size) => angle =>
        {
            var (sin, cos) = MathF.SinCos(angle);
            // A box with round corners, wider below.
            return new Vector2(MathF.Sign(cos) * MathF.Pow(MathF.Abs(cos), 0.5f) * (0.27f - 0.05f * sin),
                MathF.Sign(sin) * MathF.Pow(MathF.Abs(sin), 0.5f) * 0.105f) * size;
        };
    }

    /// <summary>Eyes pressed shut, the mouth open and crooked.</summary>
    static void Hurt(Workbench bench)
    {
        foreach (var side in Eyes(bench))
        {
            Line(bench, t => new(side * (0.52f - 0.27f * t), 0.13f - 0.13f * t), 0.034f, 0.05f, Ink);
            Line(bench, t => new(side * (0.25f + 0.27f * t), -0.13f * t), 0.034f, 0.05f, Ink);
        }
        foreach (float side in (ReadOnlySpan<float>)[1, -1]) MakeBrow(bench, side, new(1, 0, 0.36f, -0.75f));
        Fill(bench, -0.48f,
            angle => new(MathF.Cos(angle) * 0.20f, MathF.Sin(angle) * 0.10f + 0.05f * MathF.Sin(angle * 3)), 0.02f, throat);
        Fill(bench, -0.43f, angle => new(MathF.Cos(angle) * 0.13f, MathF.Sin(angle) * 0.03f), 0.035f, White);
    }

    /// <summary>Eyes closed with joy, a laugh from ear to ear.</summary>
    static void Victory(Workbench bench)
    {
        foreach (var side in Eyes(bench))
            Line(bench, t => new(side * (0.19f + 0.36f * t), -0.08f + 0.19f * MathF.Sin(t * MathF.PI)), 0.036f, 0.05f, Ink);
        foreach (float side in (ReadOnlySpan<float>)[1, -1]) MakeBrow(bench, side, new(1, 0, 0.47f, -0.2f));
        Fill(bench, -0.40f, Laugh(1), 0.02f, throat);
        Fill(bench, -0.53f, angle => new(MathF.Cos(angle) * 0.12f, MathF.Sin(angle) * 0.07f), 0.03f, tongue);
        Fill(bench, -0.405f, angle => Laugh(0.9f)(angle) * new Vector2(1, MathF.Sin(angle) < 0 ? 0.22f : 1), 0.04f, White);

        static Func<float, Vector2> Laugh(float size) => angle => new Vector2(MathF.Cos(angle) * 0.30f,
            MathF.Sin(angle) > 0 ? 0.05f * MathF.Cos(angle) * MathF.Cos(angle) : MathF.Sin(angle) * 0.24f) * size;
    }

    static void Line(Workbench bench, Func<float, Vector2> path, float width, float lift, Paint paint)
    {
        var r = bench.Measures.HeadRadius;
        bench.Fix(Decal.Stroke(bench.Head, t => OnFace(bench, path(t).X, path(t).Y),
            t => width * (0.55f + 0.45f * MathF.Sin(t * MathF.PI)) * r, lift * r, paint), Joint.Head);
    }

    static void Fill(Workbench bench, float height, Func<float, Vector2> outline, float lift, Paint paint)
    {
        var r = bench.Measures.HeadRadius;
        bench.Fix(Decal.Shape(bench.Head, OnFace(bench, 0, height), angle => outline(angle) * r, lift * r, paint), Joint.Head);
    }
}
