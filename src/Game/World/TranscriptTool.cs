namespace Velmora.Game;

/// <summary>What the tables say of scenes and stages, without the player's progress; and the way out of the modes.</summary>
public static partial class TranscriptTool
{
    /// <summary>Leaves a mode: back into the city, or to the world map.</summary>
    /// <param name="fromType">The scene type that is left; 0 when there is none.</param>
    public static void ReturnToMainCityOrWorldMap(int fromType, Dictionary<string, string>? param)
    {
        const int loading = 603;
        var way = Roads.Back(GameMgr.Instance.IsInMainCity ? Roads.City : Roads.Map, fromType);
        foreach (var (name, value) in param ?? []) way[name] = value;
        UIManager.Instance.OpenScreen(loading, way);
    }

    /// <summary>The next of its type; the first one after -1.</summary>
    public static SceneItem? GetNextSceneItem(int sceneType, int currentSceneId)
    {
        var scenes = DataTableMgr.Instance.Rows<SceneTable>().Select(row => new SceneItem(row.id))
            .Where(scene => scene.Type == sceneType).Order().ToArray();
        return Next(scenes, scene => scene.Id == currentSceneId, currentSceneId);
    }
    static T? Next<T>(T[] all, Predicate<T> current, int id) where T : class =>
        (id == -1 ? 0 : Array.FindIndex(all, current) is >= 0 and var place ? place + 1 : all.Length) is var next
            && next < all.Length ? all[next] : null;

    public static bool IsLastDungeon(DungeonItem? dungeon) =>
        dungeon is not null && new SceneItem(dungeon.ScreenId).IsLastDungeon(dungeon.Id);

    /// <summary>The heroes of the active line-up, 0 in empty places.</summary>
    public static int[] GetCurrentTeam() =>
        [.. GameMgr.Player.FightTeamData.CurrentActiveTeamPrefab?.TeamActors.Select(member => member?.ActorId ?? 0) ?? []];

    /// <summary>Everybody whom a stage's waves name, once each.</summary>
    public static List<PlayerActor> GetEnemyListByDungeonId(int dungeonId) =>
        [.. (DataTableMgr.Instance.GetSceneMonsterTable(dungeonId)?.Items ?? []).Where(entry => entry.Wave != 0)
            .SelectMany(entry => entry.Monsters).Distinct().Select(PlayerActor.Npc).OfType<PlayerActor>()];

    public static List<VirtualItem> GetDropVirtualListByDungeonId(int sceneId, int dungeonId, bool isFirst) =>
        isFirst && DataTableMgr.Instance.GetFirstDropTable(dungeonId) is { } first
        ? [.. first.FirstDrop.Select(VirtualItem.Creator)]
        : [.. (DataTableMgr.Instance.GetSceneTable(sceneId)?.Items[dungeonId]?.DropList ?? []).Select(VirtualItem.Creator)
            .OfType<VirtualItem>()];
}
