using System.Numerics;

namespace Velmora.Art;

/// <summary>The bare head: skull, jaw, cheeks, nose and ears.</summary>
public static class HeadMaker
{
    public static void Make(Workbench bench)
    {
        float r = bench.Measures.HeadRadius;
        var clay = new Sculpture { SkinSoftness = 0.02f };
        clay.Add(Joint.Head, new Ball(bench.OnHead(0, 0.04f, 0), new Vector3(0.95f, 0.96f, 0.95f) * r));
        AddJaw(bench, clay, bench.Recipe.Word("head", "round"), r);
        bench.Head = new Sculpture();
        bench.Head.Add(Joint.Head, new Ball(bench.OnHead(0, 0.04f, 0), new Vector3(0.95f, 0.96f, 0.95f) * r));
        AddJaw(bench, bench.Head, bench.Recipe.Word("head", "round"), r);

        AddNose(bench, clay, bench.Recipe.Word("nose", "button"), r);
        // Hair lies over them.
        var ears = bench.Recipe.Word("hair", "short") is "bald" or "shaved" or "mohawk";
        foreach (float side in ears ? (ReadOnlySpan<float>)[1, -1] : [])
        {
            var tilt = Quaternion.CreateFromAxisAngle(Vector3.UnitY, side * 0.5f);
            clay.Add(
                Joint.Head,
                new Ball(bench.OnHead(side * 0.95f, -0.12f, -0.04f), new Vector3(0.09f, 0.20f, 0.15f) * r, tilt),
                0.04f * r);
            clay.Carve(new Ball(bench.OnHead(side * 1.07f, -0.11f, 0.02f), new Vector3(0.05f, 0.12f, 0.08f) * r, tilt), 0.04f * r);
        }

        var neck = bench.Skeleton.Position(Joint.Neck);
        clay.Add(
            Joint.Neck,
            new Limb(neck, bench.OnHead(0, -0.5f, -0.1f), 0.052f * bench.Measures.Scale, 0.055f * bench.Measures.Scale),
            0.05f * r);
        bench.Sculpt(clay, bench.SkinTone, 23);
    }

    static void AddJaw(Workbench bench, Sculpture clay, string shape, float r)
    {
        // Where the chin sits and how wide and deep the jaw is, in units of the head radius.
        var (chin, width, height, depth) = shape switch
        {
            "square" => (-0.56f, 0.66f, 0.42f, 0.62f),
            "long" => (-0.74f, 0.56f, 0.52f, 0.62f),
            "pointed" => (-0.64f, 0.46f, 0.42f, 0.52f),
            "wide" => (-0.46f, 0.92f, 0.46f, 0.78f),
            _ => (-0.50f, 0.66f, 0.44f, 0.66f),
        };
        if (shape == "square")
            clay.Add(Joint.Head, new Block(bench.OnHead(0, chin, 0.16f), new Vector3(width, height, depth) * r, 0.3f * r), 0.30f * r);
        else clay.Add(Joint.Head, new Ball(bench.OnHead(0, chin, 0.20f), new Vector3(width, height, depth) * r), 0.34f * r);
    }

    static void AddNose(Workbench bench, Sculpture clay, string shape, float r)
    {
        switch (shape)
        {
            case "long":
                clay.Add(
                    Joint.Head,
                    new Limb(bench.OnHead(0, 0.0f, 0.92f), bench.OnHead(0, -0.20f, 1.22f), 0.07f * r, 0.10f * r),
                    0.08f * r);
                break;
            case "big":
                clay.Add(Joint.Head, new Ball(bench.OnHead(0, -0.20f, 1.06f), new Vector3(0.21f, 0.17f, 0.19f) * r), 0.08f * r);
                break;
            case "hook":
                clay.Add(
                    Joint.Head,
                    new Limb(bench.OnHead(0, 0.08f, 0.92f), bench.OnHead(0, -0.04f, 1.16f), 0.06f * r, 0.085f * r),
                    0.08f * r);
                clay.Add(
                    Joint.Head,
                    new Limb(bench.OnHead(0, -0.04f, 1.16f), bench.OnHead(0, -0.24f, 1.10f), 0.085f * r, 0.06f * r),
                    0.06f * r);
                break;
            default:
                clay.Add(Joint.Head, new Ball(bench.OnHead(0, -0.17f, 1.0f), new Vector3(0.10f, 0.085f, 0.11f) * r), 0.08f * r);
                break;
        }
    }
}
