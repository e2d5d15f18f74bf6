using System.Numerics;

namespace Velmora.Art;

/// <summary>Beards and moustaches, sculpted like hair.</summary>
public static class BeardMaker
{
    public static void Make(Workbench bench)
    {
        string style = bench.Recipe.Word("beard", "none");
        if (style == "none") return;
        float r = bench.Measures.HeadRadius;
        var clay = new Sculpture { SkinSoftness = 0.04f };
        var locks = new HairMaker.Locks(bench, clay);
        if (style is "full" or "long" or "braided")
        {
            clay.Add(Joint.Head, new Ball(bench.OnHead(0, -0.66f, 0.26f), new Vector3(0.84f, 0.52f, 0.80f) * r));
            clay.Carve(new Ball(bench.OnHead(0, -0.26f, 1.12f), new Vector3(0.52f, 0.34f, 0.62f) * r), 0.08f * r);
            clay.Carve(new Ball(bench.OnHead(0, 0.30f, 0.55f), new Vector3(0.92f, 0.62f, 0.8f) * r), 0.08f * r);
        }

        if (style is "long" or "braided")
        {
            for (int i = -2; i <= 2; i++)
            {
                float x = i * 0.26f;
                float drop = -1.75f + MathF.Abs(i) * 0.22f;
                locks.Add(0.26f, 0.05f, new(x, -0.86f, 0.74f), new(x * 0.95f, -1.3f, 0.86f), new(x * 0.7f, drop, 0.72f));
            }
        }

        if (style == "full")
        {
            for (int i = -2; i <= 2; i++)
            {
                float x = i * 0.27f;
                locks.Add(
                    0.22f, 0.06f, new(x, -0.88f, 0.70f), new(x * 1.05f, -1.16f + MathF.Abs(i) * 0.08f, 0.80f),
                    new(x * 0.9f, -1.32f + MathF.Abs(i) * 0.12f, 0.74f));
            }
        }

        if (style == "goatee") locks.Add(0.16f, 0.03f, new(0, -0.70f, 0.82f), new(0, -0.94f, 0.92f), new(0.02f, -1.22f, 0.84f));
        if (style is not "goatee")
        {
            bool handlebar = style == "moustache";
            foreach (float side in (ReadOnlySpan<float>)[1, -1])
            {
                locks.Add(
                    0.11f, 0.02f, new(side * 0.07f, -0.32f, 1.0f), new(side * 0.30f, -0.38f, 0.98f),
                    new(side * 0.56f, handlebar ? -0.40f : -0.56f, 0.84f),
                    new(side * 0.72f, handlebar ? -0.20f : -0.72f, 0.80f));
            }
        }

        bench.Sculpt(clay, bench.Recipe.Dye("beard"), 19);
    }
}
