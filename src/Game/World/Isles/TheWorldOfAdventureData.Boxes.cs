using static Velmora.Game.EnumInfo;

namespace Velmora.Game;

/// <summary>A box that somebody may have left at a stage.</summary>
public sealed class AdventureRandomBoxInfo
{
    public int SceneId, DungeonId, Turn, BoxStatus, BuyScoopCount;
    public long UpdateTime;
    public float GetBoxProbability;
    public List<VirtualItem> BoxItemList = [];
}

// Chests of islands and stages, and boxes that turn up now and then.
partial class TheWorldOfAdventureData
{
    const int open = 1, taken = 2;

    readonly Dictionary<int, List<AdventureRandomBoxInfo>> finds = [];
    (int Scene, int Stage) find = (-1, -1);

    /// <param name="sceneId">-1 for all.</param>
    public void RequestGetAdventureBoxInfo(int sceneId) => boxes.WhenOpen(
        () => boxes.Send<IslandChests>("get_scene_treasure_status", [sceneId], told =>
    {
        foreach (var (key, sent) in told.Islands.Pairs)
            if (Island(key) is { } island) island.BoxDataList = [.. Boxes(sent)];
        foreach (var (key, stages) in told.Stages.Pairs)
            foreach (var (id, sent) in stages.Pairs)
                if (int.TryParse(id, out var stage) && Island(key)?.GetAdventureDungeonItem(stage) is { } item)
                    item.BoxData = Boxes(sent).LastOrDefault() is { ID: not 0 } box ? box : null;
        Light();
    }, done: EID_THE_WORLD_OF_ADVENTURE_GET_SCENE_PASSED_BOX_LIST));

    /// <summary>What may be taken has changed.</summary>
    static void Light()
    {
        foreach (var mark in new[] { EID_ADVENTURE_SWEEP_REWARD, EID_ADVENTURE_SCENE_BOX, EID_ADVENTURE }) RedPointMgr.Changed(mark);
    }

    AdventureSceneItem? Island(string key) => int.TryParse(key, out var id) ? GetAdventureSceneItemById(id) : null;
    static IEnumerable<BoxData> Boxes(JsonValue sent) =>
        sent.Pairs.Select(entry => new BoxData(int.Parse(entry.Key)) { State = entry.Value.Int(0) });

    /// <returns>0 when it was sent, 1 when another request is on its way.</returns>
    public int RequestGetAdventureBoxReward(int sceneId) => gate.Send<ProtoSimpleGetItem>("adventure_scene_reward", [sceneId], reply =>
    {
        gains[DungeonRewardType.SceneBoxDrop] = Take(reply.items);
        foreach (var box in GetAdventureSceneItemById(sceneId)?.BoxDataList ?? []) box.State = BoxData.BoxOpening;
        Light();
    }, done: EID_THE_WORLD_OF_ADVENTURE_GET_SCENE_PASSED_REWARD);

    public int RequestGetAdventureBoxReward(int sceneId, int dungeonId) =>
        gate.Send<ProtoSimpleGetItem>("adventure_scene_dungeon_reward", [sceneId, dungeonId], reply =>
    {
        gains[DungeonRewardType.SceneBoxDrop] = Take(reply.items);
        GetAdventureSceneItemById(sceneId)?.GetAdventureDungeonItem(dungeonId)?.BoxData?.State = BoxData.BoxOpening;
        Light();
    }, done: EID_THE_WORLD_OF_ADVENTURE_GET_DUNGEON_PASSED_REWARD);

    /// <summary>A chest of the island or of one of its stages may be taken.</summary>
    /// <param name="sceneId">-1 for any island.</param>
    public bool IsCanOpenSceneBox(int sceneId) =>
        islands.Values.Where(island => sceneId == -1 || island.SceneItem.Id == sceneId).Any(island =>
        island.BoxDataList.Exists(box => box.State == BoxData.BoxCanOpen)
            || island.AdventureDungeonItems.Exists(stage => stage.BoxData?.State == BoxData.BoxCanOpen));

    public void RequestGetAdventureTreasureList() => boxes.WhenOpen(() =>
        boxes.Send("get_adventure_treasure_list", JsonValue.List(), reply =>
    {
        finds.Clear();
        foreach (var island in Reading.Records<LuggageIsland>(reply))
            finds[island.Island] = [.. island.Stages.SelectMany(stage => stage.Pieces.Select(box => new AdventureRandomBoxInfo
            {
                SceneId = island.Island, DungeonId = stage.Stage, Turn = box.Turn, BoxStatus = box.State,
                GetBoxProbability = box.Chance, BuyScoopCount = box.Shovels, UpdateTime = box.Since,
                BoxItemList = [.. box.Inside.Select(item => VirtualItem.Creator(item.item_id, item.item_type, item.item_num))],
            }))];
    }, done: EID_THE_WORLD_OF_ADVENTURE_GET_TREASURE_LIST));

    /// <summary>What has washed up and was not opened yet.</summary>
    internal IEnumerable<AdventureRandomBoxInfo> Luggage => finds.Values.SelectMany(island => island).Where(box => box.BoxStatus != taken);

    /// <summary>The one that was opened last. Which one is asked for plays no part.</summary>
    public AdventureRandomBoxInfo? GetAdventureRandomBoxInfoById(int sceneId, int dungeonId) =>
        finds.GetValueOrDefault(find.Scene)?.Find(box => (box.SceneId, box.DungeonId) == find);

    AdventureRandomBoxInfo? Turn(int sceneId, int dungeonId)
    {
        find = (sceneId, dungeonId);
        return GetAdventureRandomBoxInfoById(sceneId, dungeonId);
    }

    public void RequestOpenAdventureTreasureBox(int sceneId, int dungeonId)
    {
        if (gate.Busy) return;
        var box = Turn(sceneId, dungeonId);
        gate.Send("open_adventure_treasure_box", [mSceneType, sceneId, dungeonId], _ => box?.BoxStatus = open,
            done: EID_THE_WORLD_OF_ADVENTURE_OPEN_TREASURE_BOX);
    }

    // Both ask for a box that was opened before.
    public void RequestGetAdventureTreasureReward(int sceneId, int dungeonId, int[] boxIndexs)
    {
        if (gate.Busy || GetAdventureRandomBoxInfoById(sceneId, dungeonId) is not { BoxStatus: open }) return;
        var box = Turn(sceneId, dungeonId);
        gate.Send("get_adventure_treasure_reward",
            [mSceneType, sceneId, dungeonId, JsonValue.ListOf(boxIndexs.Select(index => (JsonValue)index)), 0],
            reply =>
            {
                gains[DungeonRewardType.SceneBoxDrop] = Take(ProtoItemInfo.ParseArray(reply));
                box?.BoxStatus = taken;
            }, done: EID_THE_WORLD_OF_ADVENTURE_GET_TREASURE_REWARD);
    }
    public void RequestBuyBoxScoop(int sceneId, int dungeonId)
    {
        if (gate.Busy || GetAdventureRandomBoxInfoById(sceneId, dungeonId) is not { BoxStatus: open }) return;
        var box = Turn(sceneId, dungeonId);
        gate.Send<LuggageDug>("buy_big_treasure_num", [sceneId, dungeonId], dug =>
        {
            if (box is not null) (box.BuyScoopCount, box.GetBoxProbability) = (dug.Shovels, LuggageRules.Chance(dug.Shovels));
            if (dug.Left.item_type == (int)EItemType.BASE) Currency.Set(dug.Left.item_id, dug.Left.item_num);
        }, done: EID_THE_WORLD_OF_ADVENTURE_BUY_BOX_SCOOP);
    }
}
