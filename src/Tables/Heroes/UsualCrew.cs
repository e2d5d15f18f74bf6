namespace Velmora.Tables;

/// <summary>
/// How far heroes and what they wear have come at a captain's level, for somebody who plays twenty minutes a day and pays nothing.
/// </summary>
public readonly record struct UsualCrew(int Hero, int Star, int Quality, int Skill, int Colour, int Gear)
{
    const int firstPiece = 7008, pieces = 8;

    // The captain's level, then the heroes' level, stars, quality and skills, the colour and the level of what they wear.
    static readonly int[][] growth =
    [
        [1, 1, 1, 1, 1, 1, 1], [10, 10, 1, 2, 1, 2, 5], [14, 14, 1, 3, 1, 2, 6], [17, 17, 1, 4, 1, 3, 8], [20, 21, 1, 5, 1, 3, 9],
        [24, 24, 1, 6, 1, 3, 12],
        [28, 26, 1, 6, 2, 4, 15], [31, 29, 2, 7, 3, 4, 18], [33, 33, 2, 8, 4, 4, 20], [35, 36, 2, 9, 4, 4, 22], [37, 38, 2, 9, 5, 4, 24],
        [38, 41, 2, 10, 5, 4, 26],
        [41, 44, 2, 11, 6, 4, 30], [44, 48, 2, 12, 8, 4, 36], [46, 50, 2, 12, 10, 5, 41], [48, 52, 3, 13, 11, 5, 44],
        [50, 54, 3, 13, 13, 5, 48], [53, 57, 3, 14, 16, 5, 54],
        [56, 60, 3, 15, 19, 5, 60], [60, 64, 4, 16, 25, 5, 64], [66, 70, 4, 17, 37, 5, 70], [70, 74, 4, 18, 45, 6, 74],
    ];
    public static int HighestLevel => growth[^1][0];

    /// <summary>Whom the first three chapters bring, the usual five in front.</summary>
    public static int[] Heroes { get; } = [9010, 9001, 9008, 9004, 9007, 9002, 9003, 9005, 9006, 9009];

    public static UsualCrew At(int captain)
    {
        captain = Math.Clamp(captain, growth[0][0], HighestLevel);
        var (low, high) = (growth.Last(row => row[0] <= captain), growth.First(row => row[0] >= captain));
        int Value(int place) =>
            low == high ? low[place] : low[place] + (high[place] - low[place]) * (captain - low[0]) / (high[0] - low[0]);
        return new(Value(1), Value(2), Value(3), Value(4), Value(5), Value(6));
    }

    /// <summary>Whoever isn't one of the usual five has been told fewer tales.</summary>
    public UsualCrew Behind => this with { Hero = Math.Max(Hero - 3, 1), Quality = Math.Max(Quality - 1, 1) };

    static readonly float[] worth = [0.15f, 0.22f, 0.32f, 0.45f, 0.6f, 0.8f];
    static float Bare(int level) => 350 + 30 * (level - 1);
    float Grown => Bare(Hero) + (160 + 6 * (Hero - 1)) * (Star - 1) + 105 * (Quality - 1);
    float Worn => worth[Colour - 1] * Bare(Gear);

    /// <summary>About what one of them counts in the power of a team.</summary>
    public int Power => (int)(Grown + 60 * (Skill - 1) + Worn);

    /// <summary>
    /// The same for somebody known, as near as players compare: some are born with a third more than others, and a whole set is worth
    /// more than its pieces.
    /// </summary>
    public int PowerOf(RoleTable hero)
    {
        const float usual = 236, set = 1.55f;
        // As power counts them: life and both ways of striking three times as much as defence.
        var born = 3 * (hero.Power + hero.Agility + hero.Magic) + hero.Physique + hero.Perception;
        return (int)(Grown * born / usual + 60 * (Skill - 1) + Worn * set);
    }

    /// <summary>The level of a skill by its place; later ones begin later.</summary>
    public int SkillAt(int seq) => Math.Clamp(Skill, 1, Math.Max(Hero - seq switch { 1 => 19, 2 => 39, _ => 0 }, 1));

    /// <summary>
    /// The six pieces that a hero of this kind wears: white and green come in one
    /// set, the other colours in one for life and one for striking.
    /// </summary>
    public int[] Equipment(RoleTable hero)
    {
        var strikes = hero.CharacterType is 0 or 4;
        var set = firstPiece + pieces * (Colour < 3 ? Colour - 1 : 2 * Colour - 4 + (strikes ? 1 : 0));
        return [set + 1, set + 2, set, set + 4, set + 3, set + 5];
    }
}
