namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class CrossServiceResourceData
{
    // Until a script sets them, these are what the tables say.
    public static int RESOURCE_SCENE_COUNT
    {
        get => field > 0 ? field : DataTableMgr.Instance.Rows<FreightPortInfoTable>().Count() is > 0 and var all ? all : 3;
        set;
    }

    public static int RESOURCE_ROB_FREE_TIME { get => field > 0 ? field : Common?.FreeFightTimes ?? 0; set; }
}
