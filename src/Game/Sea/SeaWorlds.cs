namespace Velmora.Game;

/// <summary>Seas and ports that the scripts show: <c>SeaWorlds.Switch("SwitchExpMap", sea)</c>; and the days on which they are open.</summary>
static class SeaWorlds
{
    const int city = 99, elsewhere = 98;

    public static void Switch(string call, int where)
    {
        var from = GameMgr.Instance.IsInMainCity ? city : elsewhere;
        try { GameMgr.Instance.LuaMgr?.Run($"MainScreen.Instance:{call}({from},{where})", call); }
        catch (ScriptException problem) { Journal.Exception(problem, call); }
    }

    /// <param name="days">1 is Monday.</param>
    public static string OpenOn(IReadOnlyCollection<int> days) =>
        days.Count == 0 ? "" : string.Join(", ", days.Select(day => KeywordsMgr.T("EXPEDITION_BATTLEFIELD_OPEN_DAY") + KeywordsMgr.T($"MSG_RESOURCE_WEEK_{day}"))) + KeywordsMgr.T("MSG_RESOURCE_OPEN");
}
