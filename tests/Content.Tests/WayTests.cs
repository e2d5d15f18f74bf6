using Velmora.Game;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>Whoever asks where something is found is told of a place that gives it.</summary>
public sealed class WayTests
{
    readonly DataTableMgr tables = Repository.Tables;

    [Fact]
    public void EveryWayGivesItsThing()
    {
        var given = tables.Rows<ItemPathTable>().ToDictionary(way => way.id, way => Gives(PathInfo.Of("", way.Location))?.ToHashSet());
        Repository.None(from item in tables.Rows<ItemTable>()
                        from way in item.Location
                        where given[way]?.Contains(item.id) == false
                        select $"\"{tables.GetItemPathTable(way)!.Description}\" doesn't give {item.Name} ({item.id})");
    }

    [Fact]
    public void WhatIsAdvisedHasAWay()
    {
        var gear = tables.Rows<HeroEquipmentRecommendationTable>().SelectMany(advice => (int[])[.. advice.EquipmentGreen,
            .. advice.EquipmentBlue, .. advice.EquipmentPurple, .. advice.EquipmentOrange, .. advice.EquipmentExclusive]).Distinct();
        Repository.None(gear.Select(id => new EquipItemNew(id, 0).Pattern is > 0 and var pattern ? pattern : id)
            .Concat(tables.Rows<RoleTreasureTable>().Select(gem => gem.id)).Concat(tables.Rows<BadgeTable>().Select(badge => badge.id))
            .Select(id => tables.GetItemTable(id)!).Where(item => item.Location is [])
            .Select(item => $"no way leads to {item.Name} ({item.id})"));
    }

    /// <summary>From the stage on that opens a colour, each place has a piece of it, or of the next one, that can be found.</summary>
    [Fact]
    public void WhatIsAdvisedCanBeFoundByThen()
    {
        // Storms and shops open by other rules.
        int Stage(PathInfo way) => way.Type == SceneTypes.SCENE_TYPE_COMMON ? tables.GetSceneTable(way.ID)!.Items[way.Argument]!.Turn : 0;
        int After(EquipItemNew piece) => tables.GetItemTable(piece.Pattern > 0 ? piece.Pattern : piece.ID)!.Location
            .Min(way => Stage(PathInfo.Of("", tables.GetItemPathTable(way)!.Location)));
        Repository.None(from advice in tables.Rows<HeroEquipmentRecommendationTable>()
                        from colour in new (int From, IEnumerable<int> Gear)[]
                        {
                            (advice.EquipmentBlueNormalSceneRange[0], advice.EquipmentBlue.Concat(advice.EquipmentPurple)),
                            (advice.EquipmentPurpleNormalSceneRange[0], advice.EquipmentPurple.Concat(advice.EquipmentOrange)),
                            (advice.EquipmentOrangeNormalSceneRange[0], advice.EquipmentOrange),
                        }
                        from place in colour.Gear.Select(id => new EquipItemNew(id, 0)).GroupBy(piece => piece.EquipSeq)
                        where place.Min(After) >= colour.From
                        select $"{tables.GetRoleTable(advice.id)?.Name} at stage {colour.From}: {string.Join(", ", place.Select(piece => piece.Name))}");
    }

    /// <summary>Null where only the rules of the server know.</summary>
    IEnumerable<int>? Gives(PathInfo way) => (way.Type, way.ID, way.Argument) switch
    {
        (not 0, _, var stage) => Drops(stage),
        (_, FunctionID.Shop, var shop) => tables.Rows<ShopItemTable>().Where(good => good.id / 1000 == shop)
            .SelectMany(good => good.ItemType == (int)EItemType.ENEGY_ITEM ? [good.ItemID, (int)EItemID.ENEGY] : new[] { good.ItemID }),
        (_, FunctionID.Tavern, _) => Drawn(),
        (_, FunctionID.CommonDungeon, _) => Stages(SceneTypes.SCENE_TYPE_COMMON).Any(stage => stage.ShipCoin > 0) ? [Goods.renown] : [],
        (_, FunctionID.TheWorldOfAdventure, 0) => Stages(SceneTypes.SCENE_TYPE_THE_WORLD_OF_ADVENTURE)
            .SelectMany(stage => Ids(tables.GetFirstDropTable(stage.DungeonID)?.FirstDrop ?? [])),
        (_, FunctionID.Challenge, var door) => tables.GetSceneTable(50000 + door)!.ArrItems.SelectMany(room => Drops(room.DungeonID)),
        (_, FunctionID.Task, _) => Ids(tables.Rows<TaskInfoTable>().SelectMany(task => task.TaskReward)),
        (_, FunctionID.CoinResourceDungeon, _) => Ids(tables.Rows<GoldSceneTable>().SelectMany(stage => stage.Items)),
        (_, FunctionID.ExpResourceDungeon, _) => Ids(tables.Rows<ExperienceSceneTable>().SelectMany(stage => stage.Items)),
        (_, FunctionID.TreasurePlay, _) => Ids(tables.Rows<TreasureGameSceneTable>().SelectMany(cave => cave.OpponentTreasure)),
        (_, FunctionID.Expedition, _) => Ids(tables.Rows<YuanZhengSceneRewardBoxTable>().SelectMany(box => box.data.Values)
            .SelectMany(bands => bands).SelectMany(band => band.DailyRewards)),
        (_, FunctionID.SeaBattleActivity, _) =>
            [Goods.renown, .. tables.Rows<ShipActivityTable>().SelectMany(letter => letter.ShowGifts.Concat(letter.ShowChestGifts))],
        (_, FunctionID.TreasureShipGame, _) => [Goods.salt, (int)EItemID.Dice, .. Badges(DiceRules.WonStars, DiceRules.ConsolingStars)],
        (_, FunctionID.BadgeSystem, var stars) => tables.GetBadgeMergeTable(stars) is { } merge ? Badges(merge.TargetStar) : [],
        (_, FunctionID.Gem, 0) => Ids(tables.Rows<TreasureSplitTable>().SelectMany(melted => melted.ReqData)),
        (_, FunctionID.Gem or FunctionID.Arena or FunctionID.CrossServiceArena or FunctionID.Guild or FunctionID.Tower, _) => null,
        _ => [],
    };

    /// <summary>A hero who is aboard already leaves his keepsakes.</summary>
    IEnumerable<int> Drawn() =>
    [
        .. tables.Rows<LotteryItemTable>().SelectMany(pool => pool.data)
            .Select(thing => thing.ItemID + (thing.ItemType == (int)EItemType.FELLOW ? PlayerActorUtil.SoulOffset : 0)),
        .. tables.Rows<EquipLotteryTable>().Select(month => tables.GetLotteryRoom(month.id)!)
            .SelectMany(room => Ids([.. room.Things, .. room.Ranks!.RankItems.SelectMany(place => place.RewardList)])),
    ];

    static IEnumerable<int> Ids(IEnumerable<ItemData> gifts) => gifts.Select(gift => gift.ID);
    IEnumerable<int> Drops(int stage) => tables.GetSceneMonsterDropTable(stage)?.Items.Values.Select(drop => drop.ItemID) ?? [];
    IEnumerable<stSceneItem> Stages(int type) =>
        tables.Rows<SceneTable>().SelectMany(scene => scene.ArrItems).Where(stage => stage.Type == type);
    IEnumerable<int> Badges(params int[] stars) =>
        tables.Rows<BadgeTable>().Where(badge => stars.Contains(badge.Items[0].Star)).Select(badge => badge.id);
}
