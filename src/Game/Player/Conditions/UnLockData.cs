namespace Velmora.Game;

/// <summary>Which element of the world map holds a scene, and what it takes to enter it.</summary>
[Scripted]
public sealed partial class UnLockData
{
    [Owned(60, Relogin.Keep)] public static partial UnLockData Instance { get; }

    readonly FromTables<Dictionary<int, int>> elements = new(tables =>
    {
        var found = new Dictionary<int, int>();
        foreach (var row in tables.Rows<FunctionJumpTable>())
            foreach (var scene in row.FunctionArgument) found.TryAdd(scene, row.id);
        return found;
    });
    readonly FromTables<Dictionary<int, UnLockItem>> items = new(_ => []);

    /// <summary>The first scene of an element; 0 when it has none.</summary>
    public int GetSceneIDByMapID(int mapID) => DataTableMgr.Instance.GetFunctionJumpTable(mapID)?.FunctionArgument.FirstOrDefault() ?? 0;
    /// <summary>The element that holds a scene; the first one when there are several, 0 when there is none.</summary>
    public int GetMapIDBySceneID(int sceneId) => elements.Value.GetValueOrDefault(sceneId);
    public UnLockItem? GetUnLockItemBySceneID(int sceneid) =>
        GetMapIDBySceneID(sceneid) is var element and not 0 ? GetUnLockItemByMapID(element) : null;
    public UnLockItem GetUnLockItemByMapID(int mapID)
    {
        if (!items.Value.TryGetValue(mapID, out var item)) items.Value[mapID] = item = new(mapID);
        return item;
    }
}
