using System.Numerics;

namespace Velmora.Engine;

/// <summary>The colours behind everything: from the horizon up to the top of the sky, with a glow around one spot.</summary>
public sealed class Sky : Renderer
{
    public Vector3 Top { get; set; } = new(0.42f, 0.62f, 0.82f);
    public Vector3 Horizon { get; set; } = new(0.86f, 0.90f, 0.92f);
    /// <summary>Place on the screen from -1 to 1, size and strength.</summary>
    public Vector4 Glow { get; set; } = new(0, 0, 1, 0);

    public override Bounds Bounds => new(new(float.MinValue), new(float.MaxValue));
}

/// <summary>Water with slow waves. Its height is that of its node; ships float on <see cref="HeightAt"/>.</summary>
public sealed class Sea : Renderer
{
    public Vector3 Deep { get; set; } = new(0.10f, 0.38f, 0.58f);
    public Vector3 Shallow { get; set; } = new(0.26f, 0.68f, 0.78f);
    public float WaveHeight { get; set; } = 0.35f;
    /// <summary>How finely the waves are drawn, from 1 to 4.</summary>
    public int Detail { get; set; } = 4;
    /// <summary>The sun lies on the water as a bright road.</summary>
    public bool Glitters { get; set; } = true;
    /// <summary>A ship that the water foams around: half its width and half its length.</summary>
    public Node? Hull { get; set; }
    public Vector2 HullSize { get; set; }
    /// <summary>Another one beside her.</summary>
    public Node? SecondHull { get; set; }
    public Vector2 SecondSize { get; set; }
    /// <summary>How far ahead a beach begins, in the forward direction of the node.</summary>
    public float Shore { get; set; } = 1000;

    internal const float Reach = 250;
    public override Bounds Bounds
    {
        get
        {
            var place = Node.Position;
            return new(place - new Vector3(Reach, WaveHeight, Reach), place + new Vector3(Reach, WaveHeight, Reach));
        }
    }

    /// <summary>How high the water stands at a place of the world now.</summary>
    public float HeightAt(float x, float z)
    {
        var (time, middle) = (Clock.Swing, Node.Position);
        (x, z) = (x - middle.X, z - middle.Z);
        var calm = 1 / (1 + (x * x + z * z) * 0.0006f);
        var crest = MathF.Sin(x * 0.42f + z * 0.30f + time * 1.1f) + 0.8f * MathF.Sin(x * -0.26f + z * 0.55f + time * 0.8f)
            + 0.35f * MathF.Sin(x * 0.95f - z * 0.70f + time * 1.7f);
        return middle.Y + crest / 2.15f * WaveHeight * calm;
    }
}
