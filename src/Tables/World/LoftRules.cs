namespace Velmora.Tables;

/// <summary>What places on the ladder of a Net Loft earn. Server and pages reckon with the same numbers.</summary>
public static class LoftRules
{
    /// <summary>Whoever was challenged stands elsewhere by now.</summary>
    public const int Moved = 480;

    /// <summary>Climbs of a day that cost nothing.</summary>
    public const int Free = 5;

    /// <summary>The hour at which places are paid.</summary>
    public const int Evening = 21;

    static readonly int[] evening = [100, 80, 70, 60, 50, 40, 30, 25, 20, 15];

    /// <summary>The last place of each band.</summary>
    public static IReadOnlyList<int> Bands { get; } = [1, 2, 3, 10, 20, 50, 100, 200, 500, 1000];
    /// <summary>The fights of a day that open each chest.</summary>
    public static IReadOnlyList<int> Chests { get; } = [1, 3, 5];

    /// <summary>Whoever hangs below the last place earns what that does.</summary>
    public static int Band(int place) => Math.Min(Bands.TakeWhile(last => place > last).Count(), Bands.Count - 1);
    /// <summary>Glints, every evening. Among the captains of all harbours a place is worth half as much again.</summary>
    public static int Glints(int band, bool great) => great ? evening[band] * 3 / 2 : evening[band];
    /// <summary>Ribbons or laurels, every evening.</summary>
    public static int Coins(int band) => 3 * evening[band];
    /// <summary>Glints, once, for whoever gets so high.</summary>
    public static int Once(int band) => 20 * (Bands.Count - band);
}
