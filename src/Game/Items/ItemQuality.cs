namespace Velmora.Game;

public static partial class EnumInfo
{
    /// <summary>The colour of an item's frame.</summary>
    [Scripted("EnumInfo.VirtualItemQuality")]
    public static class VirtualItemQuality
    {
        public const int White = 1, Green = 2, Blue = 3, Purple = 4, Orange = 5, Red = 6;
    }
}
