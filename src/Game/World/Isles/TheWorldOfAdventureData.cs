using static Velmora.Game.EnumInfo;

namespace Velmora.Game;

/// <summary>The Far Islands, as the server last told of them: a campaign of its own, without wind and without hurry.</summary>
public sealed partial class TheWorldOfAdventureData : IDisposable
{
    public const int mSceneType = SceneData.SCENE_TYPE_THE_WORLD_OF_ADVENTURE;

    readonly SortedDictionary<int, AdventureSceneItem> islands = [];
    readonly Dictionary<DungeonRewardType, List<VirtualItem>> gains = [];
    // Fights have a gate of their own: neither their beginning nor their end may be lost because the page asks for something.
    readonly Gate gate = new(opensOnLoss: true), fights = new(opensOnLoss: true);

    static LocalPlayerInfoData Player => GameMgr.Player;

    // The day has brought sweeps.
    public TheWorldOfAdventureData() => Listen(this, EID_SERVER_TIME_NOTIFY, _ =>
    {
        if (hasGetSceneList) RequestGetAdventureSweepList();
    });

    public bool BRequesting { get => gate.Busy; set => gate.Busy = value; }
    /// <summary>The server has told of the islands at least once.</summary>
    public bool hasGetSceneList { get; private set; }
    /// <summary>A fight has begun with the server and not ended yet.</summary>
    public bool StartedBattle { get; set; }

    /// <summary>Where the next fight takes place.</summary>
    public AdventureSceneItem? CurrentSelectedScene
    {
        get;
        set
        {
            if (value is null) return;
            field = value;
            Player.SceneMgr.CurSceneItem = value.SceneItem;
        }
    }
    public AdventureDungeonItem? CurrentSelectedDungeon
    {
        get;
        set
        {
            if (value is null) return;
            field = value;
            Player.SceneMgr.CurSceneItem?.CurrentDungeon = value.DungeonItem;
        }
    }

    public List<AdventureSceneItem> GetAdventureSceneItemList() => [.. islands.Values];
    public AdventureSceneItem? GetAdventureSceneItemById(int sceneId) => islands.GetValueOrDefault(sceneId);
    public AdventureDungeonItem? GetAdventureDungeonItemById(int dungeonId) =>
        islands.Values.Select(island => island.GetAdventureDungeonItem(dungeonId)).FirstOrDefault(stage => stage is not null);
    public bool IsAdventurePassedByDungeonId(int dungeonId, int sceneId) =>
        GetAdventureSceneItemById(sceneId)?.GetAdventureDungeonItem(dungeonId)?.IsPassed == true;

    /// <summary>The first stage that is not passed; none when all are, or before anything is known.</summary>
    public AdventureDungeonItem? GetCurrentCanEnterDungeonItem() => Next()?.Stage;
    public AdventureSceneItem? GetCurrentCanEnterSceneItem() => Next()?.Island;
    /// <summary>The last stage that was passed before it.</summary>
    public AdventureDungeonItem? GetCurrentProgressDungeonItem() => Progress()?.Stage;
    public AdventureSceneItem? GetCurrentProgressSceneItem() => Progress()?.Island;

    IEnumerable<(AdventureSceneItem Island, AdventureDungeonItem Stage)> Stages =>
        islands.Values.SelectMany(island => island.AdventureDungeonItems.Select(stage => (island, stage)));
    (AdventureSceneItem Island, AdventureDungeonItem Stage)? Next() =>
        Stages.Where(entry => !entry.Stage.IsPassed).Select(entry => ((AdventureSceneItem, AdventureDungeonItem)?)entry).FirstOrDefault();
    (AdventureSceneItem Island, AdventureDungeonItem Stage)? Progress() => Stages.TakeWhile(entry => entry.Stage.IsPassed)
        .Select(entry => ((AdventureSceneItem, AdventureDungeonItem)?)entry).LastOrDefault();

    /// <summary>Null when nothing of that kind waits to be shown.</summary>
    public List<VirtualItem>? GetRewardByRewardType(DungeonRewardType type) => gains.GetValueOrDefault(type);

    /// <summary>Adds up what is alike. Heroes, equipment, gems and badges are each their own.</summary>
    public static List<VirtualItem> UnRepetitionReward(IEnumerable<VirtualItem>? list)
    {
        var merged = new List<VirtualItem>();
        foreach (var item in list ?? [])
        {
            var single = item.Type == (int)EItemType.FELLOW || Goods.IsPiece(item.Type);
            if (!single && merged.Find(known => known.ID == item.ID) is { } known) known.Count += item.Count; else merged.Add(item);
        }
        return merged;
    }

    // The server sends new totals: what they add to those of before has to be worked out first.
    static List<VirtualItem> Take(ProtoItemInfo[] records) => RewardProcess.AddRewardVirtualItemListReturnDifferent(records, false);

    /// <summary>Whose model stands at a stage; null where the tables name nobody.</summary>
    public PlayerActor? GetShowCaptainModel(DungeonItem? dungeon) =>
        dungeon is not null && DataTableMgr.Instance.GetAdventureSceneSpecialTable(dungeon.ScreenId)?.Items[dungeon.Id] is { } stage
            ? PlayerActor.Npc(stage.ShowCaptainID) : null;

    public void Dispose()
    {
        islands.Clear();
        gains.Clear();
    }
}
