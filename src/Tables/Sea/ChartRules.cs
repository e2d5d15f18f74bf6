namespace Velmora.Tables;

/// <summary>The Blank Chart: which point leads where, and what is found. Server and pages go by the same chart.</summary>
public static class ChartRules
{
    public const int Points = 19, Start = 1, End = 17;
    /// <summary>Seconds below which nobody has sailed on and won a fight.</summary>
    public const int LeastFight = 3;

    // One way only, but for 3 and 4, and for 14 and 15.
    static readonly int[][] ways =
        [[3, 4], [0, 2, 4], [5], [4, 6], [3, 6], [7], [8, 9], [9, 10], [11], [11, 12], [12], [13], [14, 15], [16], [15, 17, 18],
            [14, 18], [17], [], [17]];
    /// <summary>Where they lie when no table says it.</summary>
    static readonly int[][] places =
        [[1, 2], [1, 3], [1, 4], [2, 1], [2, 2], [2, 5], [3, 2], [3, 4], [4, 1], [4, 3], [4, 5], [5, 2], [5, 4], [6, 1], [6, 4], [6, 5],
            [7, 2], [7, 3], [7, 4]];

    public static IReadOnlyList<int> WaysFrom(int point) => (uint)point < Points ? ways[point] : [];
    public static bool Leads(int from, int to) => WaysFrom(from).Contains(to);

    /// <summary>Column and row of each point.</summary>
    public static int[][] Places(DataTableMgr tables)
    {
        var rows = tables.Rows<ExplorePointTable>().ToDictionary(row => row.id, row => row.Pos);
        return rows.Count > 0 && Enumerable.Range(1, rows.Count).All(rows.ContainsKey)
            ? [.. Enumerable.Range(1, rows.Count).Select(id => rows[id])] : [.. places];
    }
    /// <returns>-1 for no point.</returns>
    public static int At(int[][] places, int column, int row) =>
        Array.FindIndex(places, place => place is [var x, var y, ..] && x == column && y == row);

    public const string WoodenChest = "event_type_box_wooden", SilverChest = "event_type_box_silver", GoldenChest = "event_type_box_gold",
        Foe = "event_type_enemy_normal", Hero = "event_type_enemy_hero", Boss = "event_type_enemy_boss", Mystery = "event_type_mystery",
        Nothing = "event_type_none";

    public static bool IsChest(string? found) => found is WoodenChest or SilverChest or GoldenChest;
    public static bool IsFight(string? found) => found is Foe or Hero or Boss;

    /// <summary>Where they are fought, each on the first stage.</summary>
    public static int Scene(string? found) => found switch { Foe => 70001, Hero => 70002, _ => 70003 };

    /// <summary>Gulls for each level of the captain. A mystery gives or takes them.</summary>
    public static int Gulls(string? found) => found switch
    {
        WoodenChest => 50,
        SilverChest => 100,
        GoldenChest => 200,
        Mystery => 20,
        Foe => 60,
        Hero => 120,
        Boss => 180,
        _ => 0,
    };
    /// <summary>How far above the captain's own people they stand.</summary>
    public static int Above(string? found) => found switch { Foe => -3, Boss => 3, _ => 0 };
}
