namespace Velmora.Tables;

/// <summary>What one stimulation costs, by role mark and level of stimulation (1 to 3).</summary>
[Table("potential_inspire_type", Lookup = "GetPotInspireTypeTable")]
public sealed partial class PotentialInspireTypeTable : TableBase
{
    [Column(Whole = true)] public Keyed<stPotentialInspireTypeParam> data;

    public sealed partial class stPotentialInspireTypeParam : TableRecord
    {
        public ItemData[] InspireCostOnce;
    }
}

/// <summary>How far potential can grow, by role mark and the last level of a band of five.</summary>
[Table("potential_max_base", Lookup = "GetPotMaxBaseTable")]
public sealed partial class PotentialMaxBaseTable : TableBase
{
    [Column(Whole = true)] public Keyed<stPotentialMaxBaseParam> data;

    public sealed partial class stPotentialMaxBaseParam : TableRecord
    {
        /// <summary>Attribute and cap.</summary>
        public int[][] PotentialMax;
    }
}

/// <summary>A factor on the caps, by role mark and quality, in 1/10000.</summary>
[Table("potential_max_addition_ratio", Lookup = "GetPotMaxAdditionRatioTable")]
public sealed partial class PotentialMaxAdditionRatioTable : TableBase
{
    [Column(Whole = true)] public Keyed<stPotentialMaxAdditionRatioParam> data;

    public sealed partial class stPotentialMaxAdditionRatioParam : TableRecord
    {
        public int AdditionRatio;
    }
}

/// <summary>The server's rules of stimulation.</summary>
[Table("potential_inspire_config", Lookup = "GetPotInspireConfigTable")]
public sealed partial class PotentialInSpireConfigTable : TableBase
{
    [Column(Whole = true)] public Keyed<Keyed<stPIConfigParam>> data;

    public sealed partial class stPIConfigParam : TableRecord
    {
        [Column(By = nameof(ByPosition))] public Keyed<int[]> Base;
        public int[] DoubleCountLimit;
        public int[][] DoubleCE;

        static Keyed<int[]> ByPosition(int[][] lists)
        {
            var map = new Keyed<int[]>(lists.Length);
            for (var i = 0; i < lists.Length; i++) map.Add(i, lists[i]);
            return map;
        }
    }
}

/// <summary>What server and pages reckon alike.</summary>
public static class PotentialRules
{
    /// <summary>
    /// One stimulation raises one of the five by so much, now and then by twice that. The dearer ones are worth 3 and 6 of the first.
    /// </summary>
    public static int Step(int cap, int level) => Math.Max(cap / 40, 1) * level * (level + 1) / 2;
}
