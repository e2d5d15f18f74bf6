namespace Velmora.Game;

/// <summary>The texts that players see, by key. The scripts hold them in two tables.</summary>
[Scripted]
public static partial class KeywordsMgr
{
    public const int LanguageChinese = 0, LanguageEnglish = 1;

    static LuaTable? tips, backgrounds;

    /// <summary>The text of a key; a missing one shows its key.</summary>
    public static string T(string key) => T(key, key);
    public static string T(string key, string defaultVal) => Look(ref tips, "LuaTips", key) ?? defaultVal;
    public static string ActivityBgT(string key) => Look(ref backgrounds, "LuaActivityBg", key) ?? "";

    // A table that is missing is looked for again: texts may be asked for before the scripts have run.
    static string? Look(ref LuaTable? table, string name, string key)
    {
        if (GameMgr.Instance?.LuaMgr is not { IsAlive: true } lua) return null;
        if (table?.Lua != lua) table = lua.Get<LuaTable>(name);
        return table?[key]?.ToString();
    }
}
