namespace Velmora.Game;

/// <summary>Chapters, stages and their stars.</summary>
[Awaits("the chapters")]
public partial class SceneData
{
    public SceneItem? CurSceneItem => null;
    public SceneItem? GetSceneItem(int type, int id) => null;
    /// <summary>All stars of the common chapters.</summary>
    public int GetStar() => 0;
    /// <summary>The player's progress in the common chapters (1) or the elite ones.</summary>
    public int GetCurrentTurn(int type) => 0;
}

[Awaits("the chapters")]
public partial class SceneItem
{
    public int Type { get; init; }
    public bool HasPassed => false;
    public DungeonItem? GetDungeonItem(int id) => null;
}

/// <summary>A stage of a chapter.</summary>
/// <param name="justAttr">Only what the tables say of it.</param>
[Awaits("the chapters")]
public partial class DungeonItem(int sceneId, int dungeonId, bool justAttr)
{
    public int SceneID => sceneId;
    public int ID => dungeonId;
    public bool JustAttr => justAttr;
    /// <summary>1 in a common chapter.</summary>
    public int Type => 0;
    public string Name => "";
    public int HasPassed => 0;
}
