namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class GemData
{
    public int GetNoWearGemsCount() => gems.Count(gem => !gem.Equiped);
    public bool HaveNoWearGem(int itmeID) => gems.Exists(gem => gem.ID == itmeID && !gem.Equiped);
}

partial class GemItem
{
    public List<VirtualItem> ResolveMaterial => Items(Progress.Scrap);
    /// <summary>No gem has a third attribute of its own.</summary>
    public int SpesialAttr => 0;

    /// <summary>The heroes whom its main attribute serves; none means all.</summary>
    public List<int> SuitableFellowIDs => [.. DataTableMgr.Instance.GetTreasureAttrFellowTable(ID)?.data[level]?.FirstOrDefault(
        gift => gift.AttrType == main)?.ActingOnFellow ?? []];
}
