namespace Velmora.Game;

/// <summary>Toasts that show an item.</summary>
[Awaits("the item toasts")]
public static partial class UIMessage
{
    public static void MessagePopUp(string text, VirtualItem? item, float wait) { }
}

[Awaits("the reward intake")]
public static partial class UIUtility
{
    /// <summary>Applies one item: its count is the new total.</summary>
    public static void ReceiveReward(VirtualItem? item) { }
}
