using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Tests.Rows;

namespace Velmora.Tests;

public sealed class GemTests : Crew
{
    const int lamp = 5001, storm = 5002, crit = 10, attack = 5, life = 4;

    public GemTests()
    {
        Put([.. DataTableMgr.Instance.Rows<ItemTable>(), .. new[] { lamp, storm }.Select(id => new ItemTable
        {
            id = id, Name = "Gem " + id, ItemType = 3, BagType = 9, Quality = 4, MaxCount = 1, Location = [], ChangeList = [],
        }),
            .. new[] { (1, 1), (26, 1), (121, 16) }.Select(
                item => new ItemTable { id = item.Item1, ItemType = item.Item2, MaxCount = 999, Location = [], ChangeList = [] })]);
        Put([.. new[] { lamp, storm }.Select(id => new RoleTreasureTable { id = id, data = By([.. Enumerable.Range(0, 4).Select(level =>
            (level, new RoleTreasureTable.stRoleTreasureParam
            {
                Quality = 4 + level / 2, ReqData = level == 0 ? [] : [new(121, 16, level * 10), new(1, 1, 100), new(id, 3, 1)],
            }))]) })]);
        Put(new TreasureAttrFellowTable { id = lamp, data = By((0, new[] { Gift(1, 0, attack, 100), Gift(2, 0, crit, 800) }),
            (1, [Gift(1, 0, attack, 150), Gift(2, 0, crit, 800), Gift(0, 2, crit, 5000), Gift(0, 0, life, 70), Gift(0, 1, 77)]),
            (2, [Gift(1, 0, attack, 200), Gift(0, 0, life, 30), For(Mira, Gift(0, 0, 7, 9))]), (3, [])) });
        Put(new TreasureBelessingTable { id = 1, ReqData = [new(1, 1, 50)] });
        Put(new TreasureSplitTable { id = 5, ReqData = [new(26, 1, 30)] });
        Put(new TreasureRebornConsumeTable
        {
            id = 2, data = By((2, new TreasureRebornConsumeTable.stTreasureRebornConsumeParam { ReturnPercent = 7000, ConsumeItem = [] })),
        });
        Put([.. Enumerable.Range(1, 6)
            .Select(place => new TreasureFragmentTable { id = lamp * 100 + place, ItemID = lamp, Position = place })]);
    }

    static TreasureAttrFellowTable.stAttrFellowParam Gift(int kind, params int[] attribute) =>
        new() { AttrType = kind, ActingOnFellow = [], Attribute = attribute };
    static TreasureAttrFellowTable.stAttrFellowParam For(int hero, TreasureAttrFellowTable.stAttrFellowParam gift)
    {
        gift.ActingOnFellow = [hero];
        return gift;
    }

    [Fact]
    public void ALevelGivesWhatItSaysAndNothingOfTheOneBefore()
    {
        var gem = new GemItem(lamp, 0, 7);
        Assert.Equal((100, 1f, 800f, 0f), (gem.GetAttr(attack), gem.GetAttr(crit), gem.GetAttrValue(crit), gem.GetAttr(life)));
        gem.Level = 1;
        // The share of a share, a further attribute and a buff.
        Assert.Equal((150, 1.5f, 70, "Gem 5001+1"), (gem.GetAttr(attack), gem.GetAttr(crit), gem.GetAttr(life), gem.Name));
        Assert.Equal([77], gem.BuffID);
        gem.Level = 2;
        Assert.Equal((0f, 30f, 0f, 5), (gem.GetAttr(crit), gem.GetAttr(life), gem.GetAttr(7), gem.GemQuality));
        Assert.Empty(gem.BuffID);
        // One gift is for a certain hero, whenever she puts it on.
        gem.WearFellow = Mira;
        Assert.Equal(9, gem.GetAttr(7));
        gem.WearFellow = Bo;
        Assert.Equal(0, gem.GetAttr(7));
    }

    [Fact]
    public void WhatWentIntoAGemComesBack()
    {
        var gem = new GemItem(new GemRecord { Number = 7, Item = lamp, Level = 2, Main = 5, Fight = 6, Blessings = 3 });
        static string Told(IEnumerable<VirtualItem> items) => string.Join(' ', items.Select(item => $"{item.ID}x{item.Count}"));
        Assert.Equal("5001x3 1x350 121x30", Told(gem.GetNoLoseResetMaterial()));
        Assert.Equal("5001x3 121x21", Told(gem.GetLoseResetMaterial()));
        Assert.Equal("1x350 121x30 26x30", Told(Player.GemMgr.GetMeltMeterials([gem])));
        Assert.Null(GemItem.GetQualityUpMaterial(lamp, 3));
    }

    [Fact]
    public void TheStoreKnowsItsGemsAndTheirParts()
    {
        var store = Player.GemMgr;
        store.SyncGemInfo(
            JsonText.Read($"[[1,{storm},0,1,[0,0,0]],[2,{lamp},0,1,[0,0,0]],[3,{lamp},0,2,[0,0,0]],[4,{storm},0,0,[0,0,0]]]"));
        var worn = store.GetGem(4)!;
        worn.WearFellow = Mira;
        Assert.Equal([4, 3, 2, 1], store.AllGems.Select(gem => gem.GemID));
        // The same list again: heroes keep the gems that they wear.
        store.SyncGemInfo(JsonText.Read($"[[4,{storm},0,3,[0,0,0]],[5,{lamp},0,0,[0,0,0]]]"));
        Assert.Equal((5, worn, 3, Mira), (store.AllGems.Count, store.GetGem(4), worn.Level, worn.WearFellow));
        Assert.Equal((2, 0), (store.GetCanUseGemCount(3, lamp), store.GetCanUseGemCount(1, storm)));
        store.AddGem(new(lamp, 0, 0), false);
        Assert.Equal(5, store.AllGems.Count);

        // A chosen gem that somebody puts on is no longer there to be used up.
        var rising = store.GetGem(3)!;
        rising.GemForConsume = [2, 5];
        store.GetGem(2)!.WearFellow = Bo;
        Assert.Equal([5], rising.GemForConsume);

        for (var place = 1; place <= 6; place++) store.SetFragment(lamp * 100 + place, place);
        Assert.Equal((true, 6), (store.CanCompoundFragment(lamp), store.GetFragmentCount(lamp * 100 + 6)));
        store.SetFragment(lamp * 100 + 1, 0);
        Assert.False(store.CanCompoundFragment(lamp));
    }

    [Fact]
    public void TheMarketKnowsWhatTheNextLevelOfAWornGemTakes()
    {
        var mira = Hero(Mira, level: 1, star: 1, quality: 1);
        Assert.DoesNotContain(121, ShopMark.Needs([mira]));
        mira.EquipGem(new(lamp, 1, 7));
        Player.Inventory.SetItem(121, 16, 6);
        Assert.Equal(20 - 6, ShopMark.Needs([mira])[121]);
    }
}
