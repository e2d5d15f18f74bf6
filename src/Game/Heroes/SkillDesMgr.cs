namespace Velmora.Game;

/// <summary>What a skill does at a level, in the words of the scripts.</summary>
[Scripted]
public sealed class SkillDesMgr
{
    static SkillDesMgr? instance;
    public static SkillDesMgr Instance => instance ??= new();

    /// <param name="addDes">What the level adds; several texts have "&amp;" between them.</param>
    /// <returns>Empty when the scripts say nothing.</returns>
    public string GetSkillDes(int skill, int skillLevel, out string addDes)
    {
        addDes = "";
        if (GameMgr.Instance?.LuaMgr is not { IsAlive: true } lua || lua.Get<LuaTable>("SkillMgr") is not { } manager) return "";
        if (manager.Get<LuaFunction>("GetInstance")?.Call() is not [var mgr, ..]
            || manager.Get<LuaFunction>("GetSkillDes")?.Call(mgr, skill, skillLevel) is not [var text, var added, ..]) return "";
        addDes = $"{added}";
        return $"{text}";
    }

    public void CleanData() => instance = null;
    public void Dispose() => instance = null;
}
