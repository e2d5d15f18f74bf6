namespace Velmora.Game;

/// <summary>Toasts that show an item.</summary>
[Awaits("the item toasts")]
public static partial class UIMessage
{
    public static void MessagePopUp(string text, VirtualItem? item, float wait) { }
    public static void MessagePopUp(VirtualItem? item) { }
    /// <summary>What an item is, beside the widget that shows it.</summary>
    public static void ShowDetailInfo(VirtualItem item, Node? widget, float scale = 1) { }
    public static void HideDetailInfo() { }
    public static void ShowDetailInfoByID(int id, Node? widget, int type = -1) { }
}
