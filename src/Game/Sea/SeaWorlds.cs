namespace Velmora.Game;

/// <summary>
/// Seas and ports that the scripts show: <c>SeaWorlds.Switch("SwitchExpMap", sea)</c>; and the days on which they are open.
/// </summary>
static class SeaWorlds
{
    const int city = 99, elsewhere = 98, all = 7;

    public static void Switch(string call, int where)
    {
        var from = GameMgr.Instance.IsInMainCity ? city : elsewhere;
        try { GameMgr.Instance.LuaMgr?.Run($"MainScreen.Instance:{call}({from},{where})", call); }
        catch (ScriptException problem) { Journal.Exception(problem, call); }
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
