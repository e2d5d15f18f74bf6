using System.Collections;
using static Velmora.Game.EnumInfo;

namespace Velmora.Game;

/// <summary>One island of a sweep.</summary>
public sealed class AdventureSweepInfo
{
    public int SceneId { get; }
    /// <summary>When the sweep began, in server seconds.</summary>
    public long LastSweepTime { get; }
    public int CurrentSweepStatus { get; }
    public int CurrentFreeSweepCount { get; }
    public int CurrentCreditsSweepCount { get; }
    public int CurrentSweepCount => CurrentFreeSweepCount + CurrentCreditsSweepCount;
    /// <summary>1 when it was finished at once.</summary>
    public int SweepType { get; }
    /// <summary>How often that was free today.</summary>
    public int SweepFreeRewardCount { get; }
    /// <summary>What each stage brings, in the order in which they are swept.</summary>
    public OrderedDictionary<int, List<VirtualItem>> SweepRewardDic { get; } = [];
    internal int Stages { get; }
    internal int Seconds => DataTableMgr.Instance.GetAdventureSceneSweepTable(SceneId)?.IntervalSecond ?? 0;
    internal int Credits => DataTableMgr.Instance.GetAdventureSceneSweepTable(SceneId)?.CreditsValue ?? 0;
    internal bool IsTimed => CurrentSweepStatus == (int)TheWorldOfAdventureData.SweepStatus.Sweeping && SweepType != 1;

    internal AdventureSweepInfo(int scene, IslandSwept told)
    {
        (SceneId, LastSweepTime, CurrentSweepStatus, SweepType) = (scene, told.Since, told.State, told.IsFinished ? 1 : 0);
        (CurrentFreeSweepCount, CurrentCreditsSweepCount, SweepFreeRewardCount) = (told.Free, told.Paid, told.FreeFinishes);
        Stages = new SceneItem(scene).DungeonItems.Length;
        foreach (var (stage, items) in told.Stages.Pairs)
            SweepRewardDic[int.Parse(stage)] = [.. items.Select(item => VirtualItem.Creator(item.Int(1), item.Int(0), item.Int(2)))];
    }
}

/// <summary>The answer to "sweep" for the islands: new totals, and { island: [[stage, [[record …]]] …] }.</summary>
public sealed partial class ProtoAdventureSweepReward : ProtoBase
{
    public PlayerEndBattleInfo playerInfo = new();
    /// <summary>Island by island and stage by stage, whatever the order in which they were sent.</summary>
    public ProtoItemInfo[] sweepDropReward = [];

    public override void Read(JsonValue json)
    {
        if (json[0].IsNone) return;
        var told = Reading.Record<SweepCollected>(json);
        (playerInfo, sweepDropReward) = (told.Totals, Drops(told.Islands));
    }

    internal static ProtoItemInfo[] Drops(JsonValue islands) => [.. islands.Pairs.OrderBy(island => int.Parse(island.Key))
        .SelectMany(island =>
        {
            // What the tables don't know comes last.
            var order = new SceneItem(int.Parse(island.Key)).DungeonItems.Select(stage => stage.Id).ToList();
            return Reading.Records<StageSwept>(island.Value)
                .OrderBy(stage => order.IndexOf(stage.Stage) is >= 0 and var place ? place : order.Count);
        }).SelectMany(stage => stage.Changes)];
}

// Islands that are passed can be swept without a fight. That takes its time, by the server's clock, and goes on alone.
partial class TheWorldOfAdventureData
{
    public enum SweepStatus { Error = -1, NotSweep, Sweeping, GotReward, FinishSweep }

    /// <summary>All islands at once.</summary>
    const int all = -1;

    // In the order in which they are swept.
    readonly OrderedDictionary<int, AdventureSweepInfo> run = [];
    int mSweepTotalTime;

    void TakeRun(JsonValue sent)
    {
        run.Clear();
        foreach (var (key, island) in sent.Pairs) run[int.Parse(key)] = new(int.Parse(key), Reading.Record<IslandSwept>(island));
        Light();
        if (GetCurrentSweepRemainTime(all) is > 0 and var left) GameMgr.Instance?.Run(WhenOver(left));

        // Wherever the captain is by then.
        static IEnumerator WhenOver(int seconds)
        {
            yield return Wait.Seconds(seconds + 1);
            Light();
        }
    }

    IEnumerable<AdventureSweepInfo> Of(int sceneId) =>
        sceneId == all ? run.Values : run.TryGetValue(sceneId, out var island) ? [island] : [];
    static RoleVipLevelTable? Patron => DataTableMgr.Instance.GetRoleVipLevelTable(Player.VIPLv);

    public void RequestGetAdventureSweepList() => sweeps.WhenOpen(
        () => sweeps.Send("get_adventure_sweep_list", JsonValue.List(), TakeRun, done: EID_THE_WORLD_OF_ADVENTURE_GET_SWEEP_LIST));

    /// <returns>0 when it was sent, 1 when another request is on its way, 2 when it cannot be now.</returns>
    public int RequestStartAdventureSceneSweep(int sceneId, int count) =>
        !IsCanSweep(sceneId) ? 2 : gate.Send("start_adventure_scene_sweep", [mSceneType, sceneId, count], TakeRun,
            done: EID_THE_WORLD_OF_ADVENTURE_START_SWEEP);

    public int RequestBuyAdventureSceneSweep(int sceneId) => !HasFreeFinish && Player.Credit < GetCurrentSweepRemainCost(sceneId) ? 2
        : gate.Send<SweepFinished>("buy_adventure_scene_sweep", [mSceneType, sceneId], told =>
    {
        if (told.Islands.Count > 0) TakeRun(told.Islands);
        foreach (var paid in told.Changes.Where(paid => paid.item_type == (int)EItemType.BASE)) Currency.Set(paid.item_id, paid.item_num);
    }, done: EID_THE_WORLD_OF_ADVENTURE_BUY_SWEEP);

    public int RequestGetSweepReward(int sceneId, int dungeonId, int count) =>
        !IsCanGetReward(sceneId) ? 2 : gate.Send<ProtoAdventureSweepReward>("sweep", [mSceneType, sceneId, dungeonId, count], reply =>
    {
        TakeSwept(reply.sweepDropReward);
        SetSweepRewardDic();
        Apply(reply.playerInfo);
    }, done: EID_THE_WORLD_OF_ADVENTURE_GET_SWEEP_REWARD, ended: code =>
    {
        if (code != 0) return;
        RequestGetAdventureTreasureList();
        RequestGetAdventureSweepList();
    });

    void TakeSwept(ProtoItemInfo[] drops)
    {
        gains.Clear();
        if (UnRepetitionReward(Take(drops)) is { Count: > 0 } swept) gains[DungeonRewardType.SweepSceneDrop] = swept;
    }

    readonly Dictionary<int, List<VirtualItem>> collected = [];
    public void SetSweepRewardDic()
    {
        collected.Clear();
        foreach (var island in run.Values.Where(island => island.SweepRewardDic.Count > 0))
        {
            var sum = new Dictionary<int, VirtualItem>();
            Add(sum, island.SweepRewardDic.Values);
            collected[island.SceneId] = [.. sum.Values];
        }
    }

    // What is shown grows, and must not change what the server has told.
    static void Add(Dictionary<int, VirtualItem> sum, IEnumerable<List<VirtualItem>> drops)
    {
        foreach (var item in drops.SelectMany(stage => stage))
            if (sum.TryGetValue(item.ID, out var known)) known.Count += item.Count;
            else sum[item.ID] = VirtualItem.Creator(item.ID, item.Type, item.Count);
    }

    public SweepStatus GetSweepStatus() => run.Values.Select(island => (SweepStatus)island.CurrentSweepStatus)
        .FirstOrDefault(status => status is SweepStatus.Sweeping or SweepStatus.FinishSweep or SweepStatus.GotReward);

    /// <summary>Seconds until all islands are swept, or one of them.</summary>
    public int GetCurrentSweepRemainTime(int sceneId)
    {
        if (Of(sceneId).FirstOrDefault() is not { IsTimed: true } first) return 0;
        var total = GetCurrentSweepTotalTime(sceneId);
        var elapsed = Math.Max((long)TimeSync.ServerTimeSeconds - first.LastSweepTime, 0);
        return (int)Math.Max(total - elapsed, 0);
    }
    public int GetCurrentSweepTotalTime(int sceneId)
    {
        var total = Of(sceneId).Sum(island => island.Seconds);
        if (sceneId == all && run.Count > 0) mSweepTotalTime = total;
        return total;
    }

    /// <summary>Sweeps used today.</summary>
    public int GetCurrentSweepCount(int sceneId) => Of(sceneId).FirstOrDefault()?.CurrentSweepCount ?? 0;
    /// <summary>How often a sweep was finished at once for nothing.</summary>
    public int GetCurrentFreeSweepCount(int sceneId) => Of(sceneId).FirstOrDefault()?.SweepFreeRewardCount ?? 0;
    /// <summary>Sweeps that a day allows.</summary>
    public int GetSceneSweepInitCount(int sceneId) =>
        Patron?.AdventureSweepFreeNum ?? (sceneId == all ? islands.Values.FirstOrDefault()
            : GetAdventureSceneItemById(sceneId))?.AdventureDungeonItems.FirstOrDefault()?.DungeonItem.RushMax ?? 0;
    public int GetSceneSweepFreeRewardCount(int sceneId) => Patron?.AdventureSweepFreeRewardNum ?? 0;
    public bool HasFreeFinish => GetCurrentFreeSweepCount(all) < GetSceneSweepFreeRewardCount(all);

    public bool IsCanSweep(int sceneId) => GetCurrentSweepCount(sceneId) < GetSceneSweepInitCount(sceneId)
        && GetCurrentSweepRemainTime(sceneId) < 1;
    /// <summary>A sweep is over, and what it has brought still lies there.</summary>
    public bool IsCanGetReward(int sceneId) =>
        GetCurrentSweepRemainTime(sceneId) < 1 && Of(sceneId).Any(island => island.CurrentSweepStatus == (int)SweepStatus.Sweeping);

    public int GetCurrentSweepTotalCost(int sceneId) => Of(sceneId).Sum(island => island.Credits);
    /// <summary>Glints to finish now, by the minutes that are left. The server rounds alike.</summary>
    public int GetCurrentSweepRemainCost(int sceneId)
    {
        var left = GetCurrentSweepRemainTime(sceneId);
        return left < 1 ? 0 : SweepPrice.Of(GetCurrentSweepTotalCost(sceneId), left, GetCurrentSweepTotalTime(sceneId));
    }

    public int GetSweepDungeonTotalCount() => run.Values.Sum(island => island.Stages);

    /// <summary>Each island's time is shared evenly between its stages.</summary>
    /// <param name="Stage">Its place among them.</param>
    readonly record struct SweepPlace(AdventureSweepInfo Island, int Index, int Stage);
    SweepPlace? PlaceAfter(double elapsed)
    {
        var start = 0;
        foreach (var (index, island) in run.Values.Index())
        {
            if (elapsed < start + island.Seconds)
                return island.Stages == 0 ? null : new(island, index,
                    Math.Clamp((int)Math.Ceiling((elapsed - start) / ((double)island.Seconds / island.Stages)), 1, island.Stages) - 1);
            start += island.Seconds;
        }
        return null;
    }

    /// <summary>Which stage is swept when so many seconds are left.</summary>
    /// <param name="currentSceneIndex">The place of the island in the run.</param>
    /// <param name="currentSceneSweepPercent">How much of the island is done, up to 1.</param>
    public bool GetCurrentAdventureSweepDungeon(out AdventureSceneItem? currSceneItem, out AdventureDungeonItem? currDungeonItem,
        out int currentSceneIndex, out float currentSceneSweepPercent, float remainTime)
    {
        (currSceneItem, currDungeonItem, currentSceneIndex, currentSceneSweepPercent) = (null, null, -1, -1);
        var elapsed = mSweepTotalTime - remainTime;
        if (PlaceAfter(elapsed == 0 ? 1 : elapsed) is not { } place || GetAdventureSceneItemById(place.Island.SceneId) is not { } island
            || island.AdventureDungeonItems.ElementAtOrDefault(place.Stage) is not { } stage) return false;
        (currSceneItem, currDungeonItem, currentSceneIndex, currentSceneSweepPercent) =
            (island, stage, place.Index, (float)place.Stage / place.Island.Stages);
        return true;
    }

    /// <summary>What the sweep has brought until now, by item; null when none runs.</summary>
    public Dictionary<int, VirtualItem>? GetCurrentSweepRewardDic()
    {
        var left = GetCurrentSweepRemainTime(all);
        if (left < 1) return null;
        var now = PlaceAfter(Math.Max(mSweepTotalTime - left, 1));
        var found = new Dictionary<int, VirtualItem>();
        foreach (var (index, island) in run.Values.Index())
        {
            var done = now is not { } place || index < place.Index ? int.MaxValue : index == place.Index ? place.Stage : 0;
            Add(found, island.SweepRewardDic.Values.Take(done));
        }
        return found;
    }
}
