using System.Numerics;

namespace Velmora.Engine;

/// <summary>The sun of a scene: it shines along the forward direction of its node.</summary>
[Scripted]
public sealed class Light : Component
{
    public Vector3 Colour { get; set; } = new(1.08f, 1.04f, 0.96f);
    public float Strength { get; set; } = 1;
    /// <summary>
    /// The layers it shines on. Each camera takes the first light that shines on what it sees, one of its own root before others.
    /// </summary>
    public int Mask { get; set; } = ~0;
    public bool CastsShadows { get; set; } = true;

    protected override void OnEnabled() => World.Drawing.Lights.Add(this);
    protected override void OnDisabled() => World.Drawing.Lights.Remove(this);
}

/// <summary>What the air of a scene does to everything in it.</summary>
public sealed record Air
{
    /// <summary>The colour of what the sun does not reach.</summary>
    public Vector3 Shade { get; init; } = new(0.66f, 0.64f, 0.80f);
    /// <summary>The light on upper edges.</summary>
    public Vector3 Rim { get; init; } = new(0.42f, 0.46f, 0.52f);
    public Vector3 FogColour { get; init; } = new(0.70f, 0.84f, 0.95f);
    /// <summary>Where the fog begins, and where it hides everything; no fog when the end is not beyond the start.</summary>
    public float FogStart { get; init; }
    public float FogEnd { get; init; }
    /// <summary>How strongly lamps and windows shine by themselves; 1 is by day.</summary>
    public float Lamps { get; init; } = 1;
    internal Vector2 Fog => FogEnd > FogStart ? new(FogStart, 1 / (FogEnd - FogStart)) : default;
}
