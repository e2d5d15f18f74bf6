namespace Velmora.Game;

/// <summary>Whether something waits in a loft: host 0 is that of the harbour, any other the great one.</summary>
static class LoftMarks
{
    static LoftData Of(long host) => host == 0 ? GameMgr.Player.NetLoft : GameMgr.Player.GreatLoft;
    static bool IsOpen(long host) =>
        GameMgr.Player.FunctionOpen.CheckFunction(host == 0 ? FunctionID.Arena : FunctionID.CrossServiceArena);

    /// <summary>A chest for today's fights.</summary>
    [Mark(ERD_ARENA_BOX)]
    internal static bool Box(long host) => IsOpen(host) && Of(host) is var loft
        && LoftRules.Chests.Index().Any(chest => loft.Fights >= chest.Item && !loft.Chests.Contains(chest.Index));
    /// <summary>A prize for a place that was reached.</summary>
    [Mark(ERD_ARENA_HOUNOUR)]
    internal static bool Honour(long host) => IsOpen(host) && Of(host) is { Place: > 0 } loft
        && LoftRules.Bands.Index().Any(band => loft.Best <= band.Item && !loft.Claimed.Contains(band.Index));
    /// <summary>Somebody came while the player was away.</summary>
    [Mark(ERD_ARENA_RECORD)] internal static bool Record(long host) => IsOpen(host) && Of(host).Visits > 0;
    [Mark(ERD_MAIN_CITY_BUILDING_ARENA)]
    internal static bool Building()
    {
        if (IsOpen(0)) Of(0).Learn();
        return new[] { ERD_ARENA_BOX, ERD_ARENA_HOUNOUR, ERD_ARENA_RECORD }.Any(mark => RedPointMgr.Lit(mark));
    }
}
