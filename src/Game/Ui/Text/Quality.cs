namespace Velmora.Game;

/// <summary>Names in the colour of their quality. Whatever the quality is, there is a colour for it.</summary>
public static class Quality
{
    public static string Coloured(string text, int quality) => FontColorInfo.Coloured(text, FontColorInfo.Of(quality));
    /// <summary>Heroes have many qualities and few colours.</summary>
    public static string Coloured(VirtualItem item) =>
        Coloured(item.Name, item.IsPlayerActor ? PlayerActorUtil.GetQualityRank(item.Quality) : item.Quality);
}
