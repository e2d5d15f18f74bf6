namespace Velmora.Game;

/// <summary>A piece of equipment: owned, worn by somebody else's hero, or only shown.</summary>
[Scripted]
public partial class EquipItemNew : VirtualItem
{
    int level, refined, breakthrough, wearer, slot;

    public EquipItemNew(int id, int equipLevel) : base(id) => ConfigEquipItem(equipLevel);
    public EquipItemNew(int id, int equipId, int equipLevel) : this(id, equipLevel) => (Type, EquipID) = ((int)EItemType.EQUIP, equipId);
    public EquipItemNew(int fellowID, int id, int level, int seq) : this(id, level) => (WearFellow, EquipSeq) = (fellowID, seq);

    /// <summary>The server's number for this piece; 0 when it is only shown.</summary>
    public long EquipID { get; set; }
    /// <summary>The slot from 1 to 6 in which it is worn.</summary>
    public int EquipSeq { get => Math.Clamp(slot, 1, FellowEquipNew.EQUIPMENT_MAX); set => slot = value; }
    /// <summary>The quality that prices and sorting go by; <see cref="VirtualItem.Quality"/> is that of its looks.</summary>
    public int EquipQuality { get; private set; }
    /// <summary>The key of what breakthroughs and crystals cost.</summary>
    public int QualityForBreakthough { get; private set; }
    public int GroupID { get; set; }
    public string ImageName { get; private set; } = "";
    public string Prefix { get; private set; } = "";
    /// <summary>The one hero for whom it does more; 0 for none.</summary>
    public int ExclusiveFellowID { get; set; }
    public int AttackType { get; private set; }
    public int CrystalUpperLimit { get; private set; }
    /// <summary>Not to be melted.</summary>
    public bool LockState { get; set; }
    /// <summary>Won and not looked at yet.</summary>
    public bool IsNew { get; set; }

    public int EquipLevel
    {
        get => level;
        set { level = value; strengthMaterials = null; Changed(); }
    }
    public int EquipRefineCount
    {
        get => refined;
        set { refined = value; refineMaterials = null; Changed(); }
    }
    /// <summary>Each level opens places for crystals.</summary>
    public int BreakthroughLevel
    {
        get => breakthrough;
        set
        {
            breakthrough = value;
            EnchantData.CurrentCanEnchantCount = Progress.Breakthroughs?[value]?.ImbueTimes ?? 0;
            Changed();
        }
    }
    public EnchantData EnchantData { get; set; } = null!;

    /// <summary>The hero who wears it; 0 for none.</summary>
    public int WearFellow { get => wearer; set => (wearer, WearActor) = (value, null); }
    public bool IsEquipped => wearer != 0;
    public PlayerActor? WearActor { get => field ??= GameMgr.Player.FellowInventory.GetFellow(wearer); private set; }

    readonly ChosenCopies chosen = new(id => GameMgr.Player.Equip.GetEquipItemByEquipID(id) is { IsEquipped: false } copy
        ? (copy.level, copy.refined, copy.breakthrough, copy.EnchantData.EnchantCount, copy.LockState) : null);
    /// <summary>Other pieces that the next breakthrough is to use up. Whatever is gone, worn or changed since falls out.</summary>
    public List<long> EquipForConsume { get => chosen.Numbers; set => chosen.Numbers = value; }

    /// <summary>Takes everything from the table, as a piece of this level without crystals. What was done to it otherwise stays.</summary>
    public void ConfigEquipItem(int equipLevel)
    {
        (EquipLevel, Count, EnchantData) = (equipLevel, 1, new(ID));
        ReadTables();
    }

    /// <summary>The slot that belongs to a position of the tables.</summary>
    public static void SwitchEquipPos(int pos, out int outPos)
    {
        outPos = pos switch { 1 => 4, 2 => 2, 3 => 1, 4 => 5, 5 => 6, 6 => 3, _ => 0 };
        if (outPos == 0) Log.e("equip seq error");
    }

    public string FullName
    {
        get
        {
            var name = breakthrough > 0 ? KeywordsMgr.T("MSG_EQUIP_BREAKTHROUTH_LEVEL").Fill(breakthrough) + Name : Name;
            return ColorInfo.QualityString(refined > 0 ? $"{name}+{refined}" : name, Quality + (breakthrough > 0 ? 1 : 0));
        }
    }

    /// <summary>What can be combined into this piece; 0 for nothing.</summary>
    public int GetCombineID() => Tables.Rows<EquipCombineNewTable>().LastOrDefault(row => row.CombineTargetID == ID)?.id ?? 0;
    /// <summary>What is sought in its place; 0 for white and green pieces, which are found as they are.</summary>
    internal int Pattern => Quality < firstOfPatterns ? 0 : GetCombineID();
    const int firstOfPatterns = 3;
}
