namespace Velmora.Game;

/// <summary>A piece of equipment.</summary>
[Scripted]
[Awaits("the equipment")]
public partial class EquipItemNew : VirtualItem
{
    public EquipItemNew(int id, int equipLevel) : base(id) => EquipLevel = equipLevel;
    public EquipItemNew(int id, int equipId, int equipLevel) : this(id, equipLevel) => (Type, Count, EquipID) = ((int)EItemType.EQUIP, 1, equipId);

    /// <summary>The server's number for this piece; 0 when it is only shown.</summary>
    public long EquipID { get; set; }
    public int EquipLevel { get; set; }
    public int EquipRefineCount { get; set; }
    public int BreakthroughLevel { get; set; }
    /// <summary>The slot from 1 to 6 in which it is worn.</summary>
    public int EquipSeq { get; set; } = 1;
    /// <summary>The hero who wears it; 0 for none.</summary>
    public int WearFellow { get; set; }
    public EnchantData EnchantData { get; } = new();

    /// <summary>0 when it can rise, 1 at the highest level, 2 without the material, 3 without the gold.</summary>
    public int CanEquipLevelUp() => 1;

    /// <summary>The slot that belongs to a position of the tables.</summary>
    public static void SwitchEquipPos(int pos, out int outPos)
    {
        outPos = pos switch { 1 => 4, 2 => 2, 3 => 1, 4 => 5, 5 => 6, 6 => 3, _ => 0 };
        if (outPos == 0) Log.e("equip seq error");
    }
}

/// <summary>The crystals in a piece of equipment.</summary>
[Scripted]
public partial class EnchantData
{
    public Keyed<int> BuffLevelDic { get; } = [];
    [Awaits("the crystals")] public List<EnchantCampPlus> CampPlusList => [];
    [Awaits("the crystals")] public int EnchantStar => 0;
}

/// <summary>What crystals add to the combat power, by the camp that they fit. Type 1 counts for attack, others for defence.</summary>
[Scripted]
public record struct EnchantCampPlus(int CampType, int PlusType, int PlusValue);
