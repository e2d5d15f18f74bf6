namespace Velmora.Tables;

/// <summary>Light Fingers.</summary>
public static class SnatchRules
{
    public const int Scene = 60004;
    /// <summary>With a full lucky star a try finds the part for certain.</summary>
    public const int FullStar = 100;

    /// <summary>Lamp oil for a try.</summary>
    public static int Cost(DataTableMgr tables) => tables.GetSceneTable(Scene)?.Items[Scene * 100 + 1]?.Energy ?? 0;
}
