namespace Velmora.Art;

/// <summary>
/// The proportions of a figure. All factors are 1 for the standard hero, who is 1.5 m tall
/// and a little more than three heads high.
/// </summary>
public sealed record Measures
{
    public float Scale { get; init; } = 1;
    public float Legs { get; init; } = 1;
    public float Arms { get; init; } = 1;
    public float Shoulders { get; init; } = 1;
    public float Girth { get; init; } = 1;
    public float Belly { get; init; } = 1;
    public float Limbs { get; init; } = 1;
    public float Head { get; init; } = 1;
    public float HandSize { get; init; } = 1;
    public float FootSize { get; init; } = 1;
    public bool HasTail { get; init; }
    /// <summary>How thick is what he carries on his back.</summary>
    public float Load { get; init; }
    public float Thigh => 0.235f * Legs * Scale;
    public float Shin => 0.235f * Legs * Scale;
    public float AnkleHeight => 0.085f * Scale;
    public float HipHeight => Thigh + Shin + AnkleHeight + 0.02f * Scale;
    public float HipWidth => 0.088f * Scale * (0.5f + 0.5f * Girth);
    public float Torso => 0.42f * Scale;
    public float ShoulderWidth => 0.185f * Shoulders * Scale;
    public float UpperArm => 0.185f * Arms * Scale;
    public float ForeArm => 0.175f * Arms * Scale;
    public float HeadRadius => 0.225f * Head * Scale;

    /// <summary>Named builds, the starting point of a recipe.</summary>
    public static Measures ForBuild(string build) => build switch
    {
        "slim" => new()
        {
            Legs = 1.12f, Arms = 1.05f, Shoulders = 0.86f, Girth = 0.82f, Limbs = 0.82f, Head = 0.97f, HandSize = 0.9f,
            FootSize = 0.9f,
        },
        "athletic" => new() { Legs = 1.08f, Shoulders = 1.1f, Limbs = 1.1f, Head = 0.96f },
        "stocky" => new()
        {
            Legs = 0.82f, Shoulders = 1.18f, Girth = 1.25f, Belly = 1.2f, Limbs = 1.25f, HandSize = 1.15f,
            FootSize = 1.12f,
        },
        "round" => new() { Legs = 0.75f, Shoulders = 1.08f, Girth = 1.4f, Belly = 1.55f, Limbs = 1.1f },
        "giant" => new()
        {
            Scale = 1.25f, Legs = 0.92f, Arms = 1.2f, Shoulders = 1.5f, Girth = 1.4f, Limbs = 1.6f, Head = 0.76f,
            HandSize = 1.45f, FootSize = 1.2f,
        },
        "child" => new()
        {
            Scale = 0.82f, Legs = 0.78f, Arms = 0.9f, Shoulders = 0.86f, Girth = 0.92f, Limbs = 0.92f, Head = 1.2f,
            HandSize = 0.95f,
        },
        _ => new(),
    };
}
