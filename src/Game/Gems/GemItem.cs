namespace Velmora.Game;

/// <summary>A gem.</summary>
[Scripted]
[Awaits("the gems")]
public partial class GemItem : VirtualItem
{
    public GemItem(int itemId, int level, long gemId) : base(itemId) => (Level, GemID) = (level, gemId);

    /// <summary>The server's number for this gem; 0 when it is only shown.</summary>
    public long GemID { get; }
    public int Level { get; set; }
    public int GemQuality => GetGemQuality(ID, Level);
    /// <summary>The quality that a gem has at a level.</summary>
    public static int GetGemQuality(int id, int level) => DataTableMgr.Instance.GetItemTable(id)?.Quality ?? 0;
    public int BlessMainAttr { get; private set; }
    public int BlessFightAttr { get; private set; }
    /// <summary>The hero who wears it; 0 for none.</summary>
    public int WearFellow { get; set; }

    public void InitGem(int blessMain, int blessFight) => (BlessMainAttr, BlessFightAttr) = (blessMain, blessFight);
    /// <summary>The buffs with which its hero begins each fight.</summary>
    public List<int> BuffID => [];
    /// <summary>What it adds to an attribute of its hero.</summary>
    public float GetAttr(int attr) => 0;
}

/// <summary>A part of a gem.</summary>
[Scripted]
[Awaits("the gems")]
public partial class FragmentItem(int id) : VirtualItem(id);
