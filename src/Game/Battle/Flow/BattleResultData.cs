namespace Velmora.Game;

/// <summary>A hero before the reply of a battle is applied, and what it adds to his experience: below 0 when he has risen.</summary>
[Scripted]
public readonly record struct ResultFellowItem(int Id, int PreLevel, int PreExp, int LevelUp);

/// <summary>What the last battle has brought, for the pages at its end.</summary>
[Scripted]
public sealed partial class BattleResultData : IDisposable
{
    /// <summary>By item id, with the summed count.</summary>
    public Dictionary<int, VirtualItem> Rewards { get; } = [];
    public Dictionary<int, VirtualItem> ExtraRewards { get; } = [];
    public Dictionary<int, VirtualItem> GalaDropRewards { get; } = [];
    public List<ResultFellowItem> FellowExps { get; } = [];
    public int PreExp { get; set; }
    public int DeltaExp { get; set; }
    public int DeltaGolds { get; set; }
    public int DeltaShipFame { get; set; }
    public int DeltaLevel { get; set; }
    public int CurrentLevel { get; set; }
    public int Star { get; set; }
    /// <summary>Some fights bring nothing but gulls, renown and experience.</summary>
    internal bool IsEmpty =>
        Rewards.Count == 0 && GalaDropRewards.Count == 0 && DeltaGolds <= 0 && DeltaShipFame <= 0 && DeltaExp <= 0;

    /// <summary>To be called before the reply is applied: the gains are what it adds to the player's values.</summary>
    public void UpdateResult(DungeonItem dungeon, int star, int lv, int exp, int gold, ProtoItemInfo[] items,
        ProtoFellowInfo[] fellows, int ship_coin,
        ProtoItemInfo[]? extraItems, ProtoItemInfo[]? galaDropItems)
    {
        Clean();
        var player = GameMgr.Player;
        (CurrentLevel, Star, DeltaLevel, PreExp) = (lv, star, lv - player.Level, player.CurrentExp);
        DeltaExp = exp - player.CurrentExp + Enumerable.Range(player.Level, Math.Max(DeltaLevel, 0)).Sum(player.GetMaxExp);
        (DeltaGolds, DeltaShipFame) = (gold - player.Gold, ship_coin >= 1 ? ship_coin - player.ShipFame : 0);
        Collect(Rewards, items, FirstOfFloor(dungeon));
        Collect(ExtraRewards, extraItems ?? []);
        Collect(GalaDropRewards, galaDropItems ?? []);
        foreach (var news in fellows)
            if (player.FellowInventory.GetFellow(news.fellow_id) is { } hero)
                FellowExps.Add(new(news.fellow_id, hero.Level, hero.Exp, news.exp - hero.Exp));
    }

    /// <summary>What the first win of a floor's stage gives is shown on a page of its own.</summary>
    static (int Id, int Count)[] FirstOfFloor(DungeonItem stage)
    {
        if (stage is not { Type: SceneData.SCENE_TYPE_CHALLENGE, HasPassed: <= 0 }) return [];
        var chest = GameMgr.Player.SceneMgr.CurSceneItem is { Chest: [{ BoxContent: { } contents }, ..] } scene
            && scene.IsLastDungeon(stage.Id) ? contents : [];
        return [.. stage.FirstDropList.Select(drop => (drop.ID, drop.Count)).DistinctBy(drop => drop.ID),
            .. chest.Select(item => (item.ID, item.Count)).DistinctBy(item => item.ID)];
    }

    static void Collect(Dictionary<int, VirtualItem> into, ProtoItemInfo[] records, params (int Id, int Count)[] without)
    {
        foreach (var gain in RewardProcess.GetDiffRewardsForShow(records, null, RewardFrom.Unknown, 0))
        {
            var record = gain;
            record.item_num -= without.Where(item => item.Id == gain.item_id).Sum(item => item.Count);
            if (record.item_num <= 0) continue;
            if (into.TryGetValue(record.item_id, out var known)) known.Count += record.item_num;
            else into[record.item_id] = VirtualItem.Creator(record.item_id, record.item_type, record.item_num);
        }
    }

    public void Clean()
    {
        foreach (var item in Rewards.Values.Concat(ExtraRewards.Values).Concat(GalaDropRewards.Values)) item.Dispose();
        Rewards.Clear();
        ExtraRewards.Clear();
        GalaDropRewards.Clear();
        FellowExps.Clear();
        (DeltaExp, DeltaGolds, DeltaShipFame) = (0, 0, 0);
    }

    public void Dispose() => Clean();
}
