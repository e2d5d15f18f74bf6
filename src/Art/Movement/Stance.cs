namespace Velmora.Art;

/// <summary>
/// How a kind of weapon is carried and used: the key poses of a fighting style. The clips are the same
/// for all styles; only these poses differ.
/// </summary>
public sealed record Stance
{
    public required Pose Ready { get; init; }

    /// <summary>The wide strike: gathering strength, the hit, and where the swing runs out.</summary>
    public required Pose WindUp { get; init; }
    public required Pose Strike { get; init; }
    public required Pose Through { get; init; }

    /// <summary>The strike from above.</summary>
    public required Pose HighWindUp { get; init; }
    public required Pose HighStrike { get; init; }

    /// <summary>Weapon straight at the enemy.</summary>
    public required Pose Thrust { get; init; }

    /// <summary>At ease, for portraits.</summary>
    public required Pose Relaxed { get; init; }

    /// <summary>Where the left hand holds a two-handed weapon, from the right hand towards the tip; 0 if it does not.</summary>
    public float LeftGrip { get; init; }

    static readonly Pose Fighting = new()
    {
        Hips = new(0, -0.13f, 0),
        HipTurn = new(4, -28, 0),
        Bend = new(8, 6, 0),
        Look = new(-8, 20, 0),
        RightFoot = new(0.16f, 0, -0.34f),
        LeftFoot = new(0.10f, 0, 0.30f),
    };

    static readonly Pose Gathering = Fighting with
    {
        Hips = new(0, -0.20f, -0.16f),
        HipTurn = new(-4, -48, 0),
        Bend = new(-4, -30, 6),
        Look = new(0, 58, 0),
        LeftToes = -14,
    };

    static readonly Pose Lunging = Fighting with
    {
        Hips = new(0, -0.30f, 0.34f),
        HipTurn = new(14, 4, 0),
        Bend = new(16, 22, 0),
        Look = new(-32, -34, 0),
        LeftFoot = new(0.12f, 0, 0.78f),
        RightFoot = new(0.14f, 0.02f, -0.46f),
        RightToes = 38,
        Mouth = 0.8f,
    };

    static readonly Pose Rising = Fighting with
    {
        Hips = new(0, -0.02f, -0.06f),
        HipTurn = new(-8, -24, 0),
        Bend = new(-18, -10, 0),
        Look = new(8, 26, 0),
        RightToes = 20,
        LeftToes = 14,
    };

    static readonly Pose Smashing = Lunging with
    {
        Hips = new(0, -0.42f, 0.26f),
        HipTurn = new(26, 6, 0),
        Bend = new(34, 14, 0),
        Look = new(-60, -16, 0),
    };

    /// <summary>Side on to the enemy, the right shoulder in front: how a pistol is aimed.</summary>
    static readonly Pose Duelling = new()
    {
        Hips = new(0, -0.14f, 0.04f),
        HipTurn = new(0, 26, 0),
        Bend = new(-2, 20, 0),
        Look = new(0, -46, 0),
        RightFoot = new(0.02f, 0, 0.34f),
        LeftFoot = new(0.16f, 0, -0.32f),
        RightHand = new(0.70f, 0.06f, 0.70f),
        RightAim = new(0.70f, 0.02f, 0.72f),
        LeftHand = new(0.08f, -0.74f, -0.10f),
    };

    /// <summary>The left shoulder in front, the butt at the right one: how a rifle is aimed.</summary>
    static readonly Pose Shouldering = Fighting with
    {
        Hips = new(0, -0.20f, -0.08f),
        HipTurn = new(0, -22, 0),
        Bend = new(6, -12, 0),
        Look = new(2, 30, 8),
        RightHand = new(-0.04f, -0.10f, 0.40f),
        RightAim = new(-0.55f, 0.02f, 0.83f),
    };

    static readonly Pose AtEase = new()
    {
        Hips = new(0.07f, -0.02f, 0),
        HipTurn = new(0, -8, -4),
        Bend = new(-3, 4, 6),
        Look = new(-2, 8, -5),
        RightFoot = new(0.16f, 0, 0.08f),
        LeftFoot = new(0.04f, 0, -0.04f),
        LeftHand = new(0.10f, -0.74f, 0.06f),
        LeftAim = new(0.40f, -0.55f, 0.72f),
        Grip = 0,
    };

    public static Stance Blade { get; } = new()
    {
        Ready = Fighting with
        {
            RightHand = new(0.42f, -0.52f, 0.48f), RightAim = new(-0.15f, 0.62f, 0.76f),
            LeftHand = new(0.34f, -0.40f, 0.50f),
        },
        WindUp = Gathering with
        {
            RightHand = new(0.72f, 0.32f, -0.34f), RightAim = new(0.35f, 0.80f, -0.50f),
            LeftHand = new(0.10f, -0.12f, 0.80f),
        },
        Strike = Lunging with
        {
            RightHand = new(-0.18f, -0.18f, 0.95f), RightAim = new(-0.45f, -0.05f, 0.90f),
            LeftHand = new(0.62f, -0.45f, -0.40f),
        },
        Through = Lunging with
        {
            RightHand = new(-0.62f, -0.40f, 0.55f), RightAim = new(-0.95f, -0.10f, 0.10f),
            LeftHand = new(0.70f, -0.35f, -0.50f), Mouth = 0.3f,
        },
        HighWindUp = Rising with
        {
            RightHand = new(0.42f, 0.84f, -0.10f), RightAim = new(0.10f, 0.45f, -0.90f),
            LeftHand = new(0.25f, -0.05f, 0.80f),
        },
        HighStrike = Smashing with
        {
            RightHand = new(-0.02f, -0.30f, 0.90f), RightAim = new(-0.08f, -0.10f, 1.0f),
            LeftHand = new(0.62f, -0.30f, -0.45f),
        },
        Thrust = Lunging with
        {
            RightHand = new(0.36f, 0.40f, 0.80f), RightAim = new(0.42f, 0.50f, 0.76f),
            LeftHand = new(0.72f, 0.05f, -0.60f),
        },
        Relaxed = AtEase with { RightHand = new(0.24f, -0.26f, 0.46f), RightAim = new(0.42f, 0.72f, -0.46f) },
    };

    public static Stance Heavy { get; } = new()
    {
        LeftGrip = -0.13f,
        Ready = Fighting with { RightHand = new(0.14f, -0.62f, 0.44f), RightAim = new(-0.10f, 0.34f, 0.94f) },
        WindUp = Gathering with
        {
            RightHand = new(0.56f, 0.00f, 0.10f), RightAim = new(0.62f, 0.52f, -0.60f),
            LeftHand = new(-0.4f, -0.2f, 0.6f),
        },
        Strike = Lunging with { RightHand = new(-0.36f, -0.30f, 0.82f), RightAim = new(-0.30f, 0.02f, 0.95f) },
        Through = Lunging with { RightHand = new(-0.60f, -0.28f, 0.62f), RightAim = new(-0.95f, 0.25f, 0.05f), Mouth = 0.3f },
        HighWindUp = Rising with { RightHand = new(0.30f, 0.94f, 0.02f), RightAim = new(0.20f, 0.85f, -0.50f) },
        HighStrike = Smashing with { RightHand = new(-0.34f, -0.46f, 0.76f), RightAim = new(0.0f, -0.12f, 1.0f) },
        Thrust = Lunging with { RightHand = new(0.02f, -0.04f, 0.86f), RightAim = new(0.40f, 0.50f, 0.76f) },
        Relaxed = AtEase with { RightHand = new(0.26f, -0.26f, 0.46f), RightAim = new(0.42f, 0.72f, -0.46f) },
    };

    public static Stance Spear { get; } = Heavy with
    {
        LeftGrip = 0.24f,
        WindUp = Gathering with { RightHand = new(0.30f, -0.30f, 0.20f), RightAim = new(-0.94f, 0.04f, 0.34f) },
        Strike = Lunging with { RightHand = new(0.10f, -0.10f, 0.84f), RightAim = new(0.34f, 0.48f, 0.80f) },
        Through = Lunging with { RightHand = new(0.14f, -0.04f, 0.88f), RightAim = new(0.36f, 0.50f, 0.78f), Mouth = 0.3f },
    };

    public static Stance Gun { get; } = new()
    {
        Ready = Duelling with
        {
            RightHand = new(0.50f, -0.40f, 0.56f), RightAim = new(0.50f, 0.55f, 0.68f),
            LeftHand = new(0.30f, -0.50f, 0.40f),
        },
        WindUp = Duelling,
        Strike = Duelling with
        {
            Hips = new(0, -0.10f, -0.10f), Bend = new(-14, 14, 0), RightHand = new(0.56f, 0.46f, 0.58f),
            RightAim = new(0.46f, 0.72f, 0.50f), Mouth = 0.6f,
        },
        Through = Duelling with { Bend = new(-6, 18, 0), RightHand = new(0.66f, 0.14f, 0.68f), RightAim = new(0.66f, 0.16f, 0.72f) },
        HighWindUp = Duelling with { Hips = new(0, -0.46f, 0), LeftHand = new(-0.46f, -0.10f, 0.66f) },
        HighStrike = Duelling with
        {
            Hips = new(0, -0.38f, -0.16f), Bend = new(-22, 10, 0), RightHand = new(0.48f, 0.60f, 0.52f),
            RightAim = new(0.40f, 0.84f, 0.36f), LeftHand = new(0.30f, 0.20f, 0.60f), Mouth = 0.8f,
        },
        Thrust = Lunging with
        {
            RightHand = new(0.40f, 0.40f, 0.78f), RightAim = new(0.42f, 0.50f, 0.76f),
            LeftHand = new(0.70f, -0.20f, -0.50f),
        },
        Relaxed = AtEase with { RightHand = new(0.26f, -0.22f, 0.48f), RightAim = new(0.15f, 0.98f, 0.10f) },
    };

    public static Stance Rifle { get; } = new()
    {
        LeftGrip = 0.27f,
        Ready = Fighting with { RightHand = new(0.14f, -0.62f, 0.36f), RightAim = new(-0.42f, 0.42f, 0.80f) },
        WindUp = Shouldering,
        Strike = Shouldering with
        {
            Hips = new(0, -0.14f, -0.24f), Bend = new(-12, -16, 0), RightHand = new(0.04f, -0.04f, 0.28f),
            RightAim = new(-0.50f, 0.34f, 0.80f), Mouth = 0.5f,
        },
        Through = Shouldering with { Bend = new(0, -13, 0), RightHand = new(-0.02f, -0.08f, 0.36f), RightAim = new(-0.54f, 0.10f, 0.83f) },
        HighWindUp = Rising with { RightHand = new(0.10f, 0.34f, 0.52f), RightAim = new(0.1f, 0.80f, -0.50f) },
        HighStrike = Smashing with { RightHand = new(-0.25f, -0.36f, 0.66f), RightAim = new(0, -0.10f, 1.0f) },
        Thrust = Lunging with { RightHand = new(0.06f, -0.10f, 0.68f), RightAim = new(0.40f, 0.50f, 0.76f) },
        Relaxed = AtEase with { RightHand = new(0.24f, -0.30f, 0.42f), RightAim = new(0.42f, 0.72f, -0.46f) },
    };

    public static Stance Staff { get; } = new()
    {
        Ready = Fighting with
        {
            RightHand = new(0.30f, -0.36f, 0.82f), RightAim = new(-0.14f, 0.92f, 0.36f),
            LeftHand = new(0.30f, -0.32f, 0.55f),
        },
        WindUp = Gathering with
        {
            RightHand = new(0.66f, 0.30f, -0.10f), RightAim = new(0.25f, 0.92f, -0.30f),
            LeftHand = new(0.05f, 0.05f, 0.90f),
        },
        Strike = Lunging with
        {
            RightHand = new(-0.06f, 0.02f, 0.98f), RightAim = new(-0.10f, 0.50f, 0.86f),
            LeftHand = new(0.66f, -0.20f, -0.40f),
        },
        Through = Lunging with
        {
            RightHand = new(-0.20f, -0.02f, 0.92f), RightAim = new(-0.30f, 0.42f, 0.86f),
            LeftHand = new(0.66f, -0.30f, -0.35f), Mouth = 0.3f,
        },
        HighWindUp = Rising with
        {
            RightHand = new(0.30f, 0.86f, 0.20f), RightAim = new(0.05f, 0.98f, 0.10f),
            LeftHand = new(0.45f, 0.70f, 0.25f),
        },
        HighStrike = Smashing with
        {
            Bend = new(18, 8, 0), Look = new(-28, -10, 0), RightHand = new(0.06f, -0.10f, 0.90f),
            RightAim = new(0, 0.98f, 0.25f), LeftHand = new(0.70f, 0.05f, 0.40f),
        },
        Thrust = Lunging with
        {
            RightHand = new(0.36f, 0.36f, 0.82f), RightAim = new(0.38f, 0.55f, 0.74f),
            LeftHand = new(-0.30f, 0.10f, 0.90f), Grip = 0,
        },
        Relaxed = AtEase with { RightHand = new(0.52f, -0.34f, 0.46f), RightAim = new(0, 1, 0.05f) },
    };

    public static Stance Fists { get; } = new()
    {
        Ready = Fighting with { RightHand = new(0.16f, -0.22f, 0.54f), LeftHand = new(0.10f, -0.06f, 0.70f) },
        WindUp = Gathering with { RightHand = new(0.62f, -0.22f, -0.36f), LeftHand = new(0.02f, 0.02f, 0.82f) },
        Strike = Lunging with { RightHand = new(0.32f, 0.42f, 0.82f), LeftHand = new(0.34f, -0.26f, 0.05f) },
        Through = Lunging with { RightHand = new(-0.34f, 0.02f, 0.86f), LeftHand = new(0.34f, -0.26f, 0.10f), Mouth = 0.3f },
        HighWindUp = Rising with
        {
            Hips = new(0, -0.34f, 0), Bend = new(18, 34, 0), Look = new(-14, -26, 0),
            LeftHand = new(0.42f, -0.66f, -0.20f), RightHand = new(0.06f, -0.10f, 0.60f),
        },
        HighStrike = Rising with
        {
            Hips = new(0, 0.06f, 0.20f), Bend = new(-18, -34, 0), Look = new(8, 34, 0),
            LeftHand = new(-0.05f, 0.66f, 0.72f), RightHand = new(0.40f, -0.40f, 0.10f), RightToes = 40, LeftToes = 26,
            Mouth = 0.9f,
        },
        Thrust = Lunging with { RightHand = new(0.40f, 0.40f, 0.80f), LeftHand = new(-0.30f, 0.40f, 0.82f) },
        Relaxed = AtEase with { RightHand = new(0.10f, -0.74f, 0.06f), LeftHand = new(0.10f, -0.74f, 0.06f) },
    };

    public static Stance ForWeapon(string weapon) => weapon switch
    {
        "greatsword" or "greataxe" or "hammer" or "anchor" or "oar" => Heavy,
        "trident" or "harpoon" => Spear,
        "pistol" => Gun,
        "rifle" or "blunderbuss" => Rifle,
        "staff" or "broom" or "spade" or "parasol" or "lamppole" or "flag" or "sign" or "kite" or "brush" => Staff,
        "none" or "gauntlet" or "rope" => Fists,
        _ => Blade,
    };
}
