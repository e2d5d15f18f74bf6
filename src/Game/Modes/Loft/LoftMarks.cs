namespace Velmora.Game;

/// <summary>Whether something waits in the loft whose page was opened last.</summary>
static class LoftMarks
{
    static LoftData Loft => GameMgr.Player.LoftMgr;
    static bool Open => GameMgr.Player.FunctionOpen.CheckFunction(Loft.IsGreat ? FunctionID.CrossServiceArena : FunctionID.Arena);

    /// <summary>A chest for today's fights.</summary>
    [Mark(ERD_ARENA_BOX)] internal static bool Box() => Open && UILoftPage.Needed.Index().Any(chest => Loft.Fights >= chest.Item && !Loft.Chests.Contains(chest.Index));
    /// <summary>A prize for a place that was reached.</summary>
    [Mark(ERD_ARENA_HOUNOUR)] internal static bool Honour() => Open && Loft.Place > 0 && UILoftPage.Bands.Index().Any(band => Loft.Best <= band.Item && !Loft.Claimed.Contains(band.Index));
    [Mark(ERD_ARENA_RECORD)] internal static bool Record() => Open && Loft.Visits > 0;
    [Mark(ERD_MAIN_CITY_BUILDING_ARENA)]
    internal static bool Building()
    {
        if (Open) Loft.Learn();
        return RedPointMgr.Lit(ERD_ARENA_BOX) || RedPointMgr.Lit(ERD_ARENA_HOUNOUR);
    }
}
