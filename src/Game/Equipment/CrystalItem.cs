namespace Velmora.Game;

/// <summary>A crystal that can be imbued into equipment.</summary>
[Scripted]
public partial class CrystalItem(int id) : VirtualItem(id)
{
    readonly CrystalItemTable? row = DataTableMgr.Instance.GetCrystalItemTable(id);

    public int AttackType => row?.AttrType ?? 0;
    public int CampType => row?.CampType ?? 0;
}
