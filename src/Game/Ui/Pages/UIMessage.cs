namespace Velmora.Game;

/// <summary>Toasts that show an item.</summary>
[Awaits("the item toasts")]
public static partial class UIMessage
{
    public static void MessagePopUp(string text, VirtualItem? item, float wait) { }
    public static void MessagePopUp(VirtualItem? item) { }
}
