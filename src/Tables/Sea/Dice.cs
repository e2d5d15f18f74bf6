using static Velmora.Tables.FunctionOpenTable;

namespace Velmora.Tables;

/// <summary>How duels of the Rolling Table end.</summary>
public static class DiceRules
{
    /// <summary>How many of ten the player wins, by who sits there.</summary>
    public static IReadOnlyList<int> Wins { get; } = [6, 5, 4, 3];
    /// <summary>Of a badge that is won there, and of the one that consoles.</summary>
    public const int WonStars = 1, ConsolingStars = 3;
}

/// <summary>What holds for the whole dice duel.</summary>
[Table("dice_common_info", Lookup = "", WithoutId = true)]
public sealed partial class TreasureShipGameCommonInfoTable : TableBase
{
    [Column("number")] public int DailyDiceNumber;
    /// <summary>Dice and price of each purchase, by how many came before it.</summary>
    [Column("dice_number")] public int[] DiceNumber;
    [Column("dice_price")] public int[] DicePrice;
    [Column("boss_cost")] public int BossCost;
    [Column("boss_reward_percent")] public int BossRewardPercent;
    [Column("boss_item")] public int[] BossItem;
    [Column("normal_item")] public int[] NormalItem;
    [Column("call_captain_conditions", By = nameof(Conditions))] public stUnlockCondition[] CallCaptainConditions;
    [Column("play_ten_times_conditions", By = nameof(Conditions))] public stUnlockCondition[] PlayTenTimesConditions;
    /// <summary>Minutes after midnight.</summary>
    [Column("free_dice_info", By = nameof(Minutes))] public int[] FreeDiceTimeList;
    [Column("count_captain_rewards_win_min")] public int CountCaptainRewardsWinMin;

    // Pairs of hour and minute. Like the conditions, a single value in their place means none.
    static int[] Minutes(JsonValue times) => times.Kind switch
    {
        JsonKind.List => Bundle.List(times, time => Bundle.Int(Bundle.Places(time)[0]) * 60 + Bundle.Int(time[1])),
        JsonKind.None or JsonKind.Null or JsonKind.Map => throw Bundle.Wrong(times, "a list"),
        _ => [],
    };
}

/// <summary>An opponent of the dice duel: what it says, and its portrait's size in percent.</summary>
[Table("dice_game_rate", Lookup = "GetTreasureShipGameOppoConfigTable")]
public sealed partial class TreasureShipGameOppoConfigTable : TableBase
{
    [Column("height_rate")] public int HeightRate;
    [Column("width_rate")] public int WidthRate;
    [Column("speak_content")] public string? SpeakContent;
}

/// <summary>How the dice page tells a shake and a tap.</summary>
[Table("dice_debug_args", Lookup = "", WithoutId = true)]
public sealed partial class DiceDebugArgsTable : TableBase
{
    /// <summary>In seconds.</summary>
    public float ShakeMaxValidInterval, MaxShakeTime;
    public float ShakeThreshold;
    public int ClickTypePlayAnimationTimes;
}

partial class DataTableMgr
{
    public TreasureShipGameCommonInfoTable? GetTreasureShipGameCommonInfoTable() =>
        Rows<TreasureShipGameCommonInfoTable>().FirstOrDefault();
    public DiceDebugArgsTable? GetDiceDebugArgsTable() => Rows<DiceDebugArgsTable>().FirstOrDefault();
}
