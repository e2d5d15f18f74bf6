using System.Numerics;

namespace Velmora.Art;

// What was never meant for fighting: the trade of whoever holds it, seen from afar.
partial class WeaponMaker
{
    static readonly Paint Brass = Paint.Hex(0xE8B84A, 0.8f), Paper = Paint.Hex(0xFFF4D8), Straw = Paint.Hex(0xE8C468);
    static readonly Paint Light = Paint.Hex(0xFFD873, 0.4f, 1);

    /// <param name="main">The colour that the recipe may choose.</param>
    static void MakeTool(Smith tools, string kind, Paint? main, Paint second)
    {
        switch (kind)
        {
            case "ladle":
                tools.Pole(-0.16f, 0.52f, 0.019f, Steel);
                tools.Turn(new(0, 0.09f, 0.60f), -Vector3.UnitY, (0, 0.13f, Steel), (0.05f, 0.125f, Steel), (0.11f, 0.08f, Steel),
                    (0.14f, 0.02f, Steel));
                break;
            case "pan":
                tools.Pole(-0.12f, 0.26f, 0.022f, Grip);
                tools.Turn(new(-0.03f, 0, 0.43f), Vector3.UnitX, (0, 0.17f, DarkSteel), (0.06f, 0.20f, DarkSteel), (0.07f, 0.18f, Steel));
                break;
            case "cleaver":
                tools.Pole(-0.12f, 0.08f, 0.022f, Grip);
                tools.Edge(Steel, (0.08f, -0.10f, 0.035f), (0.44f, -0.14f, 0.04f), (0.50f, -0.09f, 0.035f));
                break;
            case "broom":
                tools.Pole(-0.52f, 0.48f, 0.019f, Wood);
                tools.Along((0.44f, 0.035f, second), (0.52f, 0.07f, Straw), (0.86f, 0.17f, Straw.Darker(0.15f)));
                break;
            case "oar":
                tools.Pole(-0.52f, 0.50f, 0.023f, Wood);
                tools.Edge(main ?? Wood.Lighter(0.2f), (0.42f, -0.02f, 0.02f), (0.56f, -0.095f, 0.095f), (0.94f, -0.11f, 0.11f),
                    (1.0f, -0.06f, 0.06f));
                break;
            case "spade":
                tools.Pole(-0.46f, 0.46f, 0.020f, Wood);
                tools.Bar(new(0, 0, -0.46f), new(0.02f, 0.09f, 0.02f), Wood);
                tools.Edge(Steel, (0.44f, -0.11f, 0.11f), (0.70f, -0.12f, 0.12f), (0.84f, -0.01f, 0.01f));
                break;
            case "harpoon":
                tools.Pole(-0.56f, 0.70f, 0.018f, Wood);
                tools.Edge(Steel, (0.64f, -0.10f, 0.10f), (0.74f, -0.035f, 0.035f), (1.0f, -0.001f, 0.001f));
                tools.Ring(new(0, 0, 0.30f), 0.05f, 0.02f, Straw);
                break;
            case "parasol":
                tools.Pole(-0.30f, 0.64f, 0.015f, Wood);
                tools.Along((0.40f, 0.42f, second), (0.43f, 0.41f, main ?? Paper), (0.55f, 0.29f, main ?? Paper), (0.65f, 0.05f, second),
                    (0.74f, 0.01f, second));
                break;
            case "lamppole":
                tools.Pole(-0.52f, 0.62f, 0.019f, Wood);
                tools.Rod(new(0, 0.03f, 0.60f), new(0, -0.22f, 0.66f), 0.015f, DarkSteel);
                tools.Turn(new(0, -0.20f, 0.30f), Vector3.UnitZ, (0, 0.08f, DarkSteel), (0.03f, 0.085f, Light), (0.20f, 0.10f, DarkSteel),
                    (0.23f, 0.11f, DarkSteel), (0.32f, 0.015f, DarkSteel));
                break;
            case "flag":
                tools.Pole(-0.20f, 0.78f, 0.015f, Wood);
                tools.Cloth((u, v) => new(0.03f * MathF.Sin(u * 6), u * 0.44f, 0.76f - v * 0.32f - 0.04f * u),
                    (u, v) => u + v < 1 ? main ?? Paint.Hex(0xE2482F) : second);
                break;
            case "sign":
                tools.Pole(-0.46f, 0.60f, 0.018f, Wood);
                tools.Bar(new(0, 0, 0.70f), new(0.018f, 0.23f, 0.15f), main ?? Paper);
                tools.Bar(new(0, 0.03f, 0.75f), new(0.026f, 0.12f, 0.018f), Grip);
                tools.Bar(new(0, -0.02f, 0.66f), new(0.026f, 0.15f, 0.018f), Grip);
                break;
            case "kite":
                tools.Pole(-0.20f, 0.60f, 0.012f, Wood);
                tools.Edge(main ?? Paint.Hex(0xE2482F), (0.32f, -0.001f, 0.001f), (0.72f, -0.25f, 0.25f), (0.98f, -0.001f, 0.001f));
                tools.Rod(new(0, 0, 0.44f), new(0, 0.30f, 0.14f), 0.006f, second);
                foreach (var bow in (float[])[0.06f, 0.16f]) tools.Bar(new(0, 0.10f + bow, 0.34f - bow), new(0.02f, 0.05f, 0.02f), second);
                break;
            case "rod":
                tools.Pole(-0.24f, 0.30f, 0.022f, Wood);
                tools.Rod(new(0, 0, 0.30f), new(0, -0.12f, 1.10f), 0.011f, Wood.Lighter(0.2f));
                tools.Rod(new(0, -0.12f, 1.10f), new(0, -0.34f, 0.96f), 0.006f, Paper);
                tools.Edge(main ?? Paint.Hex(0x6FB4DC), 0.34f, (0.72f, -0.05f, 0.05f), (0.77f, -0.01f, 0.01f), (0.86f, -0.055f, 0.055f),
                    (0.97f, -0.005f, 0.005f));
                break;
            case "brush":
                tools.Pole(-0.44f, 0.46f, 0.021f, Wood);
                tools.Along((0.44f, 0.035f, Brass), (0.56f, 0.055f, main ?? Paint.Hex(0xE2482F)),
                    (0.68f, 0.085f, main ?? Paint.Hex(0xE2482F)), (0.86f, 0.005f, second));
                break;
            case "quill":
                tools.Edge(main ?? Paper, (-0.14f, -0.002f, 0.002f), (0.10f, -0.013f, 0.013f), (0.18f, -0.08f, 0.05f),
                    (0.52f, -0.13f, 0.08f), (0.88f, 0.06f, 0.08f));
                break;
            case "needle":
                tools.Along((-0.14f, 0.05f, second), (-0.06f, 0.05f, second), (-0.05f, 0.018f, Steel), (0.62f, 0.018f, Steel),
                    (0.84f, 0.001f, Steel));
                break;
            case "drumstick":
                tools.Along((-0.14f, 0.022f, Wood), (0.40f, 0.020f, second), (0.45f, 0.06f, second), (0.55f, 0.065f, second),
                    (0.61f, 0.02f, second));
                break;
            case "bottle":
                var glass = main ?? Paint.Hex(0x3E9A6A, 0.9f, 0.15f);
                tools.Along((-0.08f, 0.035f, Wood), (-0.04f, 0.035f, glass), (0.10f, 0.038f, glass), (0.19f, 0.105f, Paper),
                    (0.34f, 0.11f, glass), (0.46f, 0.105f, glass), (0.48f, 0.06f, glass));
                break;
            case "bomb":
                tools.Along((-0.06f, 0.04f, DarkSteel), (-0.03f, 0.10f, DarkSteel), (0.05f, 0.14f, DarkSteel), (0.13f, 0.14f, DarkSteel),
                    (0.21f, 0.10f, DarkSteel), (0.24f, 0.045f, second), (0.28f, 0.04f, second));
                tools.Rod(new(0, 0, 0.26f), new(0, -0.05f, 0.38f), 0.014f, Straw);
                tools.Turn(new(0, -0.05f, 0.36f), Vector3.UnitZ, (0, 0.02f, Light), (0.03f, 0.045f, Light), (0.09f, 0.001f, Light));
                break;
            case "bell":
                tools.Pole(-0.10f, 0.12f, 0.022f, Wood);
                tools.Along((0.10f, 0.04f, Brass), (0.14f, 0.10f, Brass), (0.30f, 0.13f, Brass), (0.38f, 0.20f, second),
                    (0.41f, 0.20f, second), (0.42f, 0.16f, Grip));
                break;
            case "trumpet":
                tools.Along((-0.20f, 0.035f, Brass), (-0.17f, 0.020f, Brass), (0.24f, 0.035f, Brass), (0.42f, 0.08f, Brass),
                    (0.54f, 0.18f, second), (0.56f, 0.18f, second), (0.56f, 0.14f, Grip));
                break;
            case "scroll":
                tools.Along((-0.28f, 0.02f, Wood), (-0.22f, 0.05f, Paper), (0.42f, 0.05f, Wood), (0.48f, 0.02f, Wood));
                tools.Cloth((u, v) => new(0.02f * MathF.Sin(v * 5), -0.04f - v * 0.36f, -0.18f + u * 0.56f),
                    (u, v) => MathF.Abs(u - v) < 0.12f ? main ?? Paint.Hex(0xC94A3C) : Paper);
                break;
            case "book":
                var cover = main ?? Paint.Hex(0x8A2338);
                tools.Bar(new(0, 0.03f, 0.24f), new(0.040f, 0.145f, 0.185f), Paper);
                foreach (var side in (float[])[-1, 1]) tools.Bar(new(side * 0.05f, 0.03f, 0.24f), new(0.014f, 0.165f, 0.205f), cover);
                tools.Bar(new(0, 0.185f, 0.24f), new(0.05f, 0.018f, 0.205f), cover);
                break;
            case "rope":
                foreach (var loop in (float[])[-0.045f, 0, 0.045f]) tools.Ring(new(loop, -0.13f, 0.02f), 0.17f, 0.030f, Straw);
                break;
            case "cheese":
                var rind = main ?? Paint.Hex(0xF2B83E);
                tools.Turn(new(-0.07f, -0.03f, 0.18f), Vector3.UnitX, (0, 0.20f, rind), (0.03f, 0.23f, rind.Darker(0.2f)),
                    (0.11f, 0.23f, rind), (0.14f, 0.20f, rind));
                break;
            case "wheel":
                tools.Ring(new(0, 0, 0.16f), 0.23f, 0.028f, Wood);
                tools.Ring(new(0, 0, 0.16f), 0.06f, 0.035f, Brass);
                for (var spoke = 0; spoke < 4; spoke++)
                {
                    var way = new Vector3(0, MathF.Sin(spoke * MathF.PI / 4), MathF.Cos(spoke * MathF.PI / 4)) * 0.36f;
                    tools.Rod(new Vector3(0, 0, 0.16f) - way, new Vector3(0, 0, 0.16f) + way, 0.020f, Wood.Lighter(0.1f));
                }
                break;
            case "fan":
                tools.Cloth((u, v) => new Vector3(0.012f * MathF.Cos(u * 44), MathF.Sin((u - 0.5f) * 2.7f), MathF.Cos((u - 0.5f) * 2.7f))
                    * new Vector3(1, 0.05f + v * 0.38f, 0.05f + v * 0.38f) + new Vector3(0, 0, 0.08f),
                        (_, v) => v > 0.75f ? second : main ?? Paper, 14);
                break;
            case "stamp":
                tools.Along((-0.14f, 0.05f, Wood), (-0.06f, 0.055f, Wood), (-0.04f, 0.024f, Wood), (0.26f, 0.03f, Wood),
                    (0.34f, 0.15f, Wood), (0.44f, 0.16f, main ?? Paint.Hex(0xC8412F)), (0.48f, 0.16f, main ?? Paint.Hex(0xC8412F)));
                break;
            case "squeezebox":
                var (fold, end) = (main ?? Paint.Hex(0xC8412F), second);
                tools.Along((-0.04f, 0.13f, end), (0.03f, 0.13f, fold), (0.06f, 0.09f, fold), (0.10f, 0.125f, fold), (0.14f, 0.09f, fold),
                    (0.18f, 0.125f, fold), (0.22f, 0.09f, fold), (0.26f, 0.125f, fold), (0.30f, 0.09f, end), (0.32f, 0.13f, end),
                        (0.39f, 0.13f, end));
                break;
            case "shield":
                var wood = main ?? Paint.Hex(0x5C6B78, 0.6f);
                tools.Turn(new(0.05f, 0, 0), Vector3.UnitX, (-0.02f, 0.30f, second), (0.02f, 0.30f, second), (0.03f, 0.25f, wood),
                    (0.05f, 0.09f, second), (0.10f, 0.04f, second));
                break;
        }
    }
}
