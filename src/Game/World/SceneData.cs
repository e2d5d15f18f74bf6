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
    public DungeonItem? CurrentDungeon => null;
}

/// <summary>A stage of a scene: one battle, as its tables describe it.</summary>
[Scripted]
public partial class DungeonItem
{
    /// <summary>A bare stage whose fighters are given elsewhere.</summary>
    public DungeonItem(int dungeonId) => (Id, Type) = (dungeonId, 1);
    /// <summary>Without a row of that stage the id stays 0.</summary>
    /// <param name="justAttr">Only what the tables say of it.</param>
    public DungeonItem(int sceneId, int dungeonId, bool justAttr = false)
    {
        if (DataTableMgr.Instance.GetSceneTable(sceneId)?.Items[dungeonId] is not { } row) return;
        (Id, ScreenId, Name, Type, Turn, CheckLevel, ShowEnemyBossIntro) = (dungeonId, sceneId, row.Name ?? "", row.Type, row.Turn, row.CheckLevel, [.. row.ShowEnemyBossIntro]);
    }

    public int Id { get; set; }
    /// <summary>The scene to which it belongs.</summary>
    public int ScreenId { get; set; }
    /// <summary>The scene type: 1 in a common chapter.</summary>
    public int Type { get; set; }
    /// <summary>Its place in the scene, and the progress that passing it makes.</summary>
    public int Turn { get; set; }
    public string Name { get; set; } = "";
    public int HasPassed { get; set; }
    /// <summary>From 2 on the server wants to check the battle.</summary>
    public int CheckLevel { get; set; }
    public List<int> ShowEnemyBossIntro { get; set; } = [];
    public string Token { get; set; } = "";
    public int RightMonsterForce { get; set; }

    // Actors by wave; none when this kind of stage has none.
    [Awaits("the chapters")] public PlayerActor?[][]? GetRightMonsters(int sceneType) => null;
    [Awaits("the chapters")] public PlayerActor?[][]? GetLeftMonsters(int sceneType) => null;
    [Awaits("the chapters")] public int RightMonsterCaptain(int wave) => 0;
    [Awaits("the chapters")] public int LeftMonsterCaptain(int wave) => 0;
}
