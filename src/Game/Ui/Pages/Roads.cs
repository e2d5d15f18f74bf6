namespace Velmora.Game;

/// <summary>Where the loading screen leads, by the number in "to".</summary>
static class Roads
{
    internal const int City = 1, Map = 2, Duel = 3, Expedition = 4, Freight = 5, Battle = 10;

    /// <summary>The way out of a fight or a mode.</summary>
    /// <param name="from">The type of the scene that is left; 0 when there is none.</param>
    internal static JsonValue Back(int to, int from = 0) =>
        new() { ["to"] = to, ["from"] = from, ["music"] = MusicMgr.music_main_city };
}
