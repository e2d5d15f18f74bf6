namespace Velmora.Tables;

/// <summary>A sea battle that can be offered.</summary>
[Table("ship_activity")]
public sealed partial class ShipActivityTable : TableBase
{
    public string? ActivityDescribe, ActivityName;
    public int ActivityNum, ActivityType;
    [Column(Lenient = true)] public int[][] ConsumeList;
    /// <summary>Rows of "corps_dialog" and "ship_corps_war".</summary>
    public int CorpsDialogId, CorpsWarId;
    public bool Enable;
    public string? EndTime;
    [Column(Lenient = true, NotNull = true)] public int[] LimitLevelRange, LimitVipRange;
    public int NPCLevel;
    /// <summary>The enemy's crew.</summary>
    [Column(Lenient = true, NotNull = true)] public int[] NPCList;
    public int Quality, ShipId, Star;
    public string? StartTime, Logo;
    [Column(Lenient = true, NotNull = true)] public int[] ShowGifts;
    public string? EnemyTeamName;
    [Column(Optional = true, Lenient = true, NotNull = true)] public int[] ShowChestGifts;
    [Column(Optional = true)] public int FightValue;
}

/// <summary>The price of a refresh, by kind and by how many were bought.</summary>
[Table("ship_activity_consume", Lookup = "")]
public sealed partial class ShipActivityConsumeTable : TableBase
{
    /// <summary>1 ordinary, 3 legendary.</summary>
    public int ActivityQuality;
    public int BuyActivityNum;
    /// <summary>The third number of the first list is the price.</summary>
    [Column(Lenient = true)] public int[][] ConsumeList;
}

/// <summary>Where the crews fight after the cannons.</summary>
[Table("ship_corps_war", Complaint = "解析 ShipCorpsWar 表格失败：{0}, {1}")]
public sealed partial class ShipCorpsWarTable : TableBase
{
    public int SceneType, SceneId;
    public string? SceneName;
    public int DungeonId;
}

/// <summary>What is said in a sea battle. The lines are keyed 0, 1, 2 and so on.</summary>
[Table("corps_dialog")]
public sealed partial class CorpsDialogTable : TableBase
{
    [Column(Whole = true)] public Keyed<stCorpsDialogItem> Items;

    public sealed partial class stCorpsDialogItem : TableRecord
    {
        public string? Content;
        public int Expression;
        /// <summary>0 anyone of the crew, up to its size one member, above that a role.</summary>
        public int CorpsID;
        public int Side;
        public string? Title;
    }
}

partial class DataTableMgr
{
    /// <summary>The row of this purchase, else the last one before it, else the first of its kind.</summary>
    public ShipActivityConsumeTable? GetShipActivityConsumeTable(int quality, int buyNum)
    {
        ShipActivityConsumeTable? best = null;
        foreach (var row in Rows<ShipActivityConsumeTable>())
        {
            if (row.ActivityQuality != quality) continue;
            if (row.BuyActivityNum == buyNum) return row;
            if (best is null || best.BuyActivityNum < row.BuyActivityNum && row.BuyActivityNum < buyNum) best = row;
        }
        return best;
    }
}
