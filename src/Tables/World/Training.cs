namespace Velmora.Tables;

/// <summary>The guild's training camp by level.</summary>
[Table("fellow_training")]
public sealed partial class FellowTrainingTable : TableBase
{
    /// <summary>In seconds.</summary>
    public int TrainingTimeCost;
    public int[] RandomDropDisplay;
    public ItemData RefreshNPCCost;
    public stFellowTrainingParam[] TrainingCost;
    public ItemData[] DropForCertain;
    /// <summary>Each begins with a row of "fellow_training_npc_pool".</summary>
    public int[][] TrainingNPCPool;
    /// <summary>The role mark from which a refresh is asked about; 0 never.</summary>
    public int TipsLimit;

    [ByPlace]
    public sealed partial class stFellowTrainingParam : TableRecord
    {
        public int Type;
        public int[] ItemList;
    }
}

/// <summary>Heroes to train against.</summary>
[Table("fellow_training_npc_pool")]
public sealed partial class FellowTrainingNpcPoolTable : TableBase
{
    [Column(Whole = true)] public Keyed<int> FellowData;
}

/// <summary>What a place in the camp needs.</summary>
[Table("fellow_training_field_limits")]
public sealed partial class FellowTrainingFieldLimitsTable : TableBase
{
    public int NeedCropsLevel, NeedBuildingLevel;
}

/// <summary>What a training costs, by how many run at once.</summary>
[Table("fellow_training_field_scheduling", Lookup = "")]
public sealed partial class FellowTrainingFieldSchedulingTable : TableBase
{
    public ItemData[] TrainingCost;
    /// <summary>The first and the last number that it holds for.</summary>
    [Column(Lenient = true, NotNull = true)] public int[] TrainingTimes;
}

/// <summary>A camp of heroes that overcomes another.</summary>
[Table("fellow_overcome_fellow")]
public sealed partial class FellowOvercomeFellowTable : TableBase
{
    public string? Description;
    public int FellowCampIDOvercomed;
}

partial class DataTableMgr
{
    public FellowTrainingFieldSchedulingTable? GetFellowTrainingFieldSchedulingTable(int times) =>
        Rows<FellowTrainingFieldSchedulingTable>()
            .FirstOrDefault(row => row.TrainingTimes is [var first, var last, ..] && first <= times && times <= last);
}
