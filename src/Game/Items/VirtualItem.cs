namespace Velmora.Game;

/// <summary>An item of any kind as pages show it.</summary>
[Awaits("the item model")]
public partial class VirtualItem
{
    public int ID { get; init; }
    public int Count { get; set; }

    /// <summary>Null when no table knows the id.</summary>
    public static VirtualItem? Creator(int id) => null;
    public static VirtualItem? Creator(int id, int type, int count) => null;
}
