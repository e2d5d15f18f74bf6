namespace Velmora.Game;

static class LuaTables
{
    /// <summary>
    /// Runs a script that only states something, and gives one of its tables. Null when there is none: the game goes on without.
    /// </summary>
    public static T? Stated<T>(this Lua lua, string file, string table) where T : class
    {
        try
        {
            lua.RunFile(file);
            return lua.Get<T>(table);
        }
        catch (ScriptException problem)
        {
            Journal.Exception(problem, $"The script {file}");
            return null;
        }
    }
}
