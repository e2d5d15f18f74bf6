namespace Velmora.Game;

/// <summary>
/// Seas, ports and the Sunken Hall that the scripts show: <c>SeaWorlds.Switch("SwitchExpMap", sea)</c>; and the days on which seas
/// are open.
/// </summary>
static class SeaWorlds
{
    const int city = 99, elsewhere = 98, all = 7;

    public static void Switch(string call, int where)
    {
        var from = GameMgr.Instance.IsInMainCity ? city : elsewhere;
        Run($"MainScreen.Instance:{call}({from},{where})", call);
    }

    public static void VisitHall() => Run("""
        UIUtility.SetOceanEnabled(0);
        MainScreen.Instance:SwitchScene(LuaConstants.STATE_ALLIANCEWORLDMAP,LuaConstants.STATE_MAINCITY);
        """, "SwitchScene");

    static void Run(string statements, string name)
    {
        try { GameMgr.Instance.LuaMgr?.Run(statements, name); }
        catch (ScriptException problem) { Journal.Exception(problem, name); }
    }

    /// <param name="days">1 is Monday.</param>
    public static string OpenOn(IReadOnlyCollection<int> days) =>
        days.Count switch
        {
            0 => "",
            all => KeywordsMgr.T("SEAS_EVERY_DAY"),
            _ => string.Join(", ", days.Select(day => KeywordsMgr.T($"SEAS_DAY_{day}"))),
        };
}
