/*
 * Lets callers empty the scene data, find stages and captions, step into the first chapter and
 * read monsters and boxes. What isn't found comes back as null, an empty string or an empty array,
 * so callers have to check the result.
 */
using System.Collections;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class DungeonItem
{
    public int CanEnter { get; set; }
}

partial class SceneData
{
    /// <summary>
    /// Empties received and leaves scenes as it is; ClearDict does the reverse.
    /// </summary>
    public void ClearDictFlag() => received.Clear();
    public void ClearDict() => scenes.Clear();

    /// <summary>
    /// Looks through the common scenes alone, so the id of a stage of another type gives null.
    /// </summary>
    public DungeonItem? GetDungeonByID(int id) =>
        GetSceneItemsByType(SCENE_TYPE_COMMON)?.Select(scene => scene.GetDungeonItem(id)).FirstOrDefault(stage => stage is not null);

    /// <summary>
    /// Gold, equipment and experience share one caption.
    /// </summary>
    public string GetSceneTypeDes(int type) => type switch
    {
        SCENE_TYPE_COMMON => KeywordsMgr.T("SCENE_TYPE_COMMON"),
        SCENE_TYPE_ELITE => KeywordsMgr.T("SCENE_TYPE_ELITE"),
        SCENE_TYPE_RESOURCE_GOLD or SCENE_TYPE_EQUIP or SCENE_TYPE_RESOURCE_EXP => KeywordsMgr.T("SCENE_TYPE_RESOURCE"),
        SCENE_TYPE_CHALLENGE => KeywordsMgr.T("SCENE_TYPE_CHALLENGE"),
        SCENE_TYPE_ARENA => KeywordsMgr.T("SCENE_TYPE_ARENA"),
        SCENE_TYPE_MAGICCLASH => KeywordsMgr.T("SCENE_TYPE_MAGICCLASH"),
        SCENE_TYPE_GOLDCLASH => KeywordsMgr.T("SCENE_TYPE_GOLDCLASH"),
        _ => "",
    };

    /// <summary>Makes the first chapter the current scene.</summary>
    public IEnumerator EnterDungeon(int type, int dungeionId, int idx)
    {
        // As an iterator it does nothing until it is stepped. Without a common scene the current
        // one stays and an error is logged.
        if (GetSceneItemsByType(SCENE_TYPE_COMMON) is [var first, ..]) CurSceneItem = first; else Log.E("There is no chapter to enter");
        yield break;
    }
}

partial class SceneItem
{
    public int MainDungeonNum { get; set; }
}

static partial class TranscriptTool
{
    /// <summary>The next stage of a scene; the first one after -1.</summary>
    public static DungeonItem? GetNextDungeonItem(int sceneId, int dungeonId) =>
        Next(new SceneItem(sceneId).DungeonItems, stage => stage.Id == dungeonId, dungeonId);

    public static List<int>? GetShowEnemyMonsterOrBossByDungeon(DungeonItem? dungeonItem, bool isBoss) =>
        isBoss ? dungeonItem?.ShowEnemyBoss : dungeonItem?.ShowEnemyMonster;

    /// <summary>
    /// The list is a copy, so changing it leaves the table's row alone. A scene without chests
    /// gives null, not an empty list.
    /// </summary>
    public static List<int>? GetBoxIdListBySceneId(int sceneId) =>
        DataTableMgr.Instance.GetSceneSettingTable(sceneId) is { Chest: { Length: > 0 } boxes } ? [.. boxes] : null;

    public static VirtualItem[] GetVirtualItemListByBoxId(int boxId) => new BoxData(boxId).BoxContent ?? [];
}
