namespace Velmora.Game;

/// <summary>What achievements are about.</summary>
[Scripted]
public enum AchievementType { TeamLevel, FellowCount, SFellowCount }

/// <summary>
/// The place at which a platform's service for achievements would hear of them. None is connected, so reports have no effect.
/// </summary>
[Scripted]
public sealed partial class AchievementForApple
{
    public const string TeamFightId = "lb_teamfight";

    public static AchievementForApple Instance { get; } = new();

    /// <summary>The number that is to be reached, and the achievement.</summary>
    internal static readonly Dictionary<AchievementType, SortedList<int, string>> Achievements = new()
    {
        [AchievementType.TeamLevel] = new() { [10] = "ach_level_10", [30] = "ach_level_30", [80] = "ach_level_80" },
        [AchievementType.FellowCount] = new() { [5] = "ach_hero_5", [34] = "ach_hero_34" },
        [AchievementType.SFellowCount] = new() { [1] = "ach_s_hero_1", [13] = "ach_s_hero_13" },
    };

    public void ReportLeaderboard(long score) { }
    public void ReportArchivement(AchievementType type, int count) { }
}
