using Velmora.Game;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>Whatever heroes can wear or grow by is also to be had somewhere.</summary>
public sealed class GiftTests
{
    [Fact]
    public void WhatMakesHeroesStrongerCanBeFound()
    {
        const int pattern = (int)EItemType.EQUIP_CONBINE_SCROLL, crystal = (int)EItemType.CRYSTAL, green = 2;
        int[] wanted = [(int)EItemType.SOUL, pattern, crystal, (int)EItemType.BADGE_ENCHANT_ITEM, (int)EItemType.GEM_UP_MATERAIL,
            (int)EItemType.GEM_QUALITY_UP_MATERIAL];
        var tables = Repository.Tables;
        var given = new HashSet<(int, int)>(
        [
            .. Of(tables.Rows<FirstDropTable>().SelectMany(stage => stage.FirstDrop)),
            .. tables.Rows<SceneMonsterDropTable>().SelectMany(stage => stage.Items.Values).Select(drop => (drop.ItemType, drop.ItemID)),
            .. tables.Rows<ShopItemTable>().Select(good => (good.ItemType, good.ItemID)),
            .. tables.Rows<LotteryItemTable>().SelectMany(pool => pool.data).Select(thing => (thing.ItemType, thing.ItemID)),
            .. Of(tables.Rows<EquipLotteryTable>()
                .SelectMany(month => tables.GetLotteryRoom(month.id)!.Ranks!.RankItems.SelectMany(place => place.RewardList))),
            .. Of(tables.Rows<EquipLotteryTable>().SelectMany(month => tables.GetLotteryRoom(month.id)!.Things)),
            .. Of(tables.Rows<TreasureGameSceneTable>().SelectMany(cave => cave.OpponentTreasure)),
            .. Of(tables.Rows<YuanZhengSceneRewardBoxTable>().SelectMany(box => box.data.Values).SelectMany(bands => bands)
                .SelectMany(band => band.DailyRewards)),
        ]);
        // The simplest pieces are given as they are, and larger crystals are made of the smallest.
        Repository.None(tables.Rows<ItemTable>().Where(item => wanted.Contains(item.ItemType)
            && !(item.ItemType == pattern && item.Quality <= green) && !(item.ItemType == crystal && item.Quality > green))
            .Where(item => !given.Contains((item.ItemType, item.id))).Select(item => $"nobody ever finds {item.Name} ({item.id})"));

        static IEnumerable<(int, int)> Of(IEnumerable<ItemData> gifts) => gifts.Select(gift => (gift.Type, gift.ID));
    }

    /// <summary>Ebb Street takes them every day, and the Thousand Steps bring theirs only once.</summary>
    [Fact]
    public void HeroCoinsComeForGood() => Assert.Contains(Repository.Tables.Rows<TaskInfoTable>()
        .Where(task => task.QuestType == TaskMgr.Daily).SelectMany(task => task.TaskReward), gift => gift.ID == (int)EItemID.HeroCoin);

    /// <summary>Its boxes hold other tales as a captain grows.</summary>
    [Fact]
    public void WhatMayBeFoundAtSeaIsThereForEveryCaptain()
    {
        var tables = Repository.Tables;
        Repository.None(from sea in tables.Rows<YuanZhengCalendarInfoTable>()
                        from level in Enumerable.Range(1, UsualCrew.HighestLevel)
                        let held = tables.Rows<YuanZhengSceneRewardBoxTable>()
                            .SelectMany(box => tables.GetYuanZhengBoxRewards(sea.id, box.id, level)).Select(gift => (gift.ID, gift.Count))
                        from gift in sea.data.Values.SelectMany(day => day.DropRewards).Select(gift => (gift.ID, gift.Count)).Except(held)
                        select $"sea {sea.id} has no {gift.Count} {tables.GetItemTable(gift.ID)?.Name} for a captain of level {level}");
    }

    /// <summary>Of the prizes for points only the highest is given.</summary>
    [Fact]
    public void NobodyIsPromisedTwoPrizesForTheSamePoints()
    {
        var tables = Repository.Tables;
        Repository.None(from room in tables.Rows<ActivityLotteryTable>().Concat<LotteryRound>(tables.Rows<EquipLotteryTable>())
                        let prizes = tables.GetLotteryRoom(room.id)!.Ranks!.ScoreItems.OrderBy(prize => prize.RankRange[0]).ToArray()
                        from pair in prizes.Zip(prizes.Skip(1), (lower, higher) => (Lower: lower.RankRange, Higher: higher.RankRange[0]))
                        where pair.Lower is not [_, var last] || last >= pair.Higher
                        select $"room {room.id}: with {pair.Higher} points one has also earned what {pair.Lower[0]} bring");
    }

    /// <summary>Nobody knows what a chest is worth before he has paid for it. Of a choice each thing has to be worth the price.</summary>
    [Fact]
    public void AChestThatIsSoldHoldsAsMuch()
    {
        // In gulls. Ebb Street takes so many of them in place of a glint.
        const int glint = 250;
        var tables = Repository.Tables;
        var prices = tables.Rows<ShopItemTable>().Where(good => good.Cost is [{ ID: Goods.gulls or Goods.glints }])
            .Select(good => (good.ItemID, Price: good.Cost[0].Count * (good.Cost[0].ID == Goods.glints ? glint : 1)))
            .Concat(tables.Rows<VipChargeTable>().Where(offer => offer.IsMonth == VipOffer.Chest)
                .Select(offer => (ItemID: offer.id, Price: offer.ReducedPrice * glint)))
            .Append((ItemID: Goods.gulls, Price: 1)).ToLookup(good => good.ItemID, good => good.Price);
        Repository.None(from chest in prices.Select(good => tables.GetItemTable(good.Key)!)
                        let held = chest.ChangeList.Where(thing => prices.Contains(thing[1]))
                            .Select(thing => prices[thing[1]].Min() * thing[2])
                        where held.Any()
                        let worth = chest.ItemType == (int)EItemType.SELECTIVE_BOX ? held.Min() : held.Sum()
                        where worth < prices[chest.id].Max()
                        select $"{chest.Name} costs {prices[chest.id].Max()} gulls, and what it holds costs {worth} on Ebb Street");
    }

    /// <summary>They ask for more hearts, and for gulls or glints besides.</summary>
    [Fact]
    public void TheDearerWaysToPotentialBringMoreForEachHeart()
    {
        var ways = Repository.Tables.GetPotInspireTypeTable(1)!.data;
        double OfAHeart(int way) => (double)PotentialRules.Step(cap: 4000, way) / ways[way]!.InspireCostOnce[0].Count;
        Assert.True(OfAHeart(2) > OfAHeart(1), $"{OfAHeart(2)} for gulls, {OfAHeart(1)} without");
        Assert.True(OfAHeart(3) >= OfAHeart(2), $"{OfAHeart(3)} for glints, {OfAHeart(2)} for gulls");
    }
}
