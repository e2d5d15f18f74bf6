using System.Collections;
using static Velmora.Game.EnumInfo;

namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class AdventureDungeonItem
{
    public bool IsSameDungeon(AdventureDungeonItem? item) => item?.DungeonItem is { } other
        && (other.Id, other.ScreenId, other.Type) == (DungeonItem.Id, DungeonItem.ScreenId, DungeonItem.Type);
}

partial class TheWorldOfAdventureData
{
    public void RequestOpenFirstScene()
    {
        if (TranscriptTool.GetNextSceneItem(mSceneType, -1) is { } first) RequestOpenNewScene(first.Id);
    }

    /// <summary>Takes records of the server, and tells what they have added; null for none at all.</summary>
    public List<VirtualItem>? GetRewardVirtualItemList(JsonValue json) => json.IsNone ? null : Take(ProtoItemInfo.ParseArray(json));

    /// <summary>Takes { island: [[stage, [[record …]]] …] } as if a sweep had brought it.</summary>
    public void TransformJsonToRewardAndRandomBox(JsonValue json) => TakeSwept(ProtoAdventureSweepReward.Drops(json));

    /// <summary>What each island of the last sweep has brought; null before there was one.</summary>
    public Dictionary<int, List<VirtualItem>>? GetAdventureSweepFinalRewardDic() => collected.Count > 0 ? collected : null;

    public List<VirtualItem>? GetCurrentSweepDungeonItemList(int sceneId, int dungeonId) =>
        run.TryGetValue(sceneId, out var island) && island.SweepRewardDic.TryGetValue(dungeonId, out var drops) ? drops : null;

    /// <summary>The island that is swept now; the last one once all are done.</summary>
    public AdventureSceneItem? GetCurrentAdventureSweepScene()
    {
        if (run.Count == 0) return null;
        var elapsed = Math.Max(TimeSync.ServerTimeSeconds - run.Values.First().LastSweepTime, 0);
        return GetAdventureSceneItemById((PlaceAfter(elapsed)?.Island ?? run.Values.Last()).SceneId);
    }

    /// <summary>The sweep as the server has told it, by island.</summary>
    public IReadOnlyDictionary<int, AdventureSweepInfo> TestGet() => run;
}
