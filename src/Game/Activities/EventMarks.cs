namespace Velmora.Game;

/// <summary>Marks of the doors to events. Only the scripts know what lies behind them: their table "ActivityData" answers.</summary>
static class EventMarks
{
    [Mark(ERD_ACTIVITY_TOP)] internal static bool Any() => Ask("GetRedPointState");
    [Mark(ERD_ACTIVITY_TYPE_TAB)] internal static bool Tab(int place, int tab) => Ask("GetTabRedPointState", place & 0xff, tab);
    [Mark(ERD_EMBED_ACTIVITY_TOP)] internal static bool AnyWithin() => Ask("GetEmbedRedPointState");
    [Mark(ERD_EMBED_ACTIVITY_TYPE_TAB)] internal static bool TabWithin(int place, int tab) => Ask("GetEmbedTabRedPointState", place, tab);

    static bool Ask(string question, params ReadOnlySpan<object?> about)
    {
        if (GameMgr.Instance.IfAlive()?.LuaMgr is not { IsAlive: true } lua) return false;
        using var find = lua.Get<LuaFunction>("ActivityData.GetInstance");
        using var events = find?.Call() is [LuaTable found, ..] ? found : null;
        using var ask = events?.Get<LuaFunction>(question);
        return ask?.Call([events, .. about]) is [true, ..];
    }
}
