using System.Collections;

namespace Velmora.Game;

/// <summary>Lays models ready below one node, and runs a level script as a battle would.</summary>
[Bench(55, "Level script", "Run the script of a stage without its battle")]
public sealed class BattleEditor : Component
{
    const string function = "DoLevelScript";

    /// <summary>Takes the models that are named at <see cref="PreModel"/>.</summary>
    public Node? PreLoad, PreModel;
    /// <summary>Its last part is the name of the level.</summary>
    public string LuaScript = "battle/Lesson";

    protected override void OnStart()
    {
        foreach (var name in PreModel?.Get<ModelPreload>()?.PreloadModels ?? [])
            if (PreLoad is not null && Node.Find(name) is { } model) model.SetParent(PreLoad);
        Run(doLuaScript());
    }

    public IEnumerator doLuaScript()
    {
        yield return Wait.EndOfFrame;
        if (GameMgr.Instance?.LuaMgr is not { } lua) yield break;
        lua.RunFile(LuaScript);
        var level = LuaScript[(LuaScript.LastIndexOf('/') + 1)..];
        Log.w("{0}", level);
        // A script that only brings functions of its own is no fault.
        if (lua.Get<object>(function) is not null) lua.Call(function, level);
    }
}
