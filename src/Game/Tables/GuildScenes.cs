namespace Velmora.Game;

static class GuildScenes
{
    /// <summary>
    /// The buffs of a stage in the guild's scenes, left side and right side. Only the scripts know them; null when they give none.
    /// </summary>
    public static int[][]? GetSceneAllianceBuffList(this DataTableMgr _, int sceneID, int dungeonID)
    {
        if (GameMgr.Instance.LuaMgr is not { IsAlive: true } lua) return null;
        try
        {
            using var buffs = lua.Get<LuaFunction>("AllianceTableMgr.GetSceneAllianceBuffList");
            if (buffs?.Call(sceneID, dungeonID) is not [LuaTable sides, ..]) return null;
            using (sides) return sides.As<int[][]>();
        }
        catch (ScriptException problem) { Journal.Exception(problem, "Buffs of a guild's stage"); return null; }
    }
}
