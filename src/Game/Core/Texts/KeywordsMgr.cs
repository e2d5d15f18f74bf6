namespace Velmora.Game;

/// <summary>The texts that players see, by key. The scripts hold them.</summary>
public static class KeywordsMgr
{
    /// <summary>The text of a key; a missing one shows its key.</summary>
    public static string T(string key) => T(key, key);
    public static string T(string key, string defaultVal) => Look("LuaTips", key) ?? defaultVal;
    public static string ActivityBgT(string key) => Look("LuaActivityBg", key) ?? "";

    [Awaits("the script runtime")]
    static string? Look(string table, string key) => null;
}
