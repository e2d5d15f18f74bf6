using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Tests.Rows;

namespace Velmora.Tests;

public sealed class EquipmentTests : Crew
{
    const int sword = 7001, coat = 7002, stone = 801;

    public EquipmentTests()
    {
        Put([.. DataTableMgr.Instance.Rows<ItemTable>(), .. new[] { sword, coat }.Select(id => new ItemTable
        {
            id = id, Name = "Piece " + id, ItemType = 7, BagType = 7, Quality = 4, MaxCount = 1, Location = [], ChangeList = [],
        }),
            new ItemTable { id = stone, Name = "Stone", ItemType = 8, BagType = 3, MaxCount = 999, Location = [], ChangeList = [] }]);
        Put(Piece(sword, pos: 3, made: Mira), Piece(coat, pos: 2, made: 0));
        Put(new EquipLevelupConsumptionTable
        {
            id = 3, data = By([.. Enumerable.Range(2, 59).Select(level => (level, Step(level, level * 10)))]),
        });
        Put(new EquipEnchantConsumptionTable
        {
            id = 3, data = By([.. Enumerable.Range(1, 20).Select(count => (count, Step(count, count * 100)))]),
        });
        Put(new EquipEnchantOpenTable { id = 10, EquipEnchantLevel = 2 }, new EquipEnchantOpenTable { id = 20, EquipEnchantLevel = 4 },
            new EquipEnchantOpenTable { id = 30, EquipEnchantLevel = 6 });
        Put(new EquipLevelupMasterTable { id = 1, EquipAllLevel = 10, EquipMasterResult = [[5, 10], [5, 5]] },
            new EquipLevelupMasterTable { id = 2, EquipAllLevel = 20, EquipMasterResult = [[5, 40]] });
        Put(new EquipBreakThrouhtTable { id = 4, data = By((1, Break(1)), (2, Break(2))) });
        Put(new EquipMeltingTable { id = 3, MeltingCE = 5000, MeltingGetItem = [new(stone, 8, 7)] });
        Put(new EquipGroupResultTable
        {
            id = 1, data = By((2, new[] { Bonus(0, 4, 0, 100), Bonus(Bo, 4, 0, 9999) }), (3, [Bonus(0, 5, 1, 1000)])),
        });
        Player.Level = 25;
        for (var level = 1; level <= 60; level++) DataTableMgr.Instance.GetRoleLevelTable(level)!.EquipMaxLevel = level;
    }

    static EquipTable Piece(int id, int pos, int made) => new()
    {
        id = id, Pos = pos, Quality = 3, CampQuality = 4, EquipGroupId = 1, ExclusiveId = made, CrystalAttrType = [1],
        BaseAttr = [[5, 100, 10, 3], [10, 80, 8]], HiddenAttr = [[5, 50, 4, 5], [4]],
        ExclusiveAttr = [[5, 0, 20], [5, 1, 500]], BaseBreakAttributes = [[5, 30]], DeltaBreakAttributes = [[5, 7]],
    };
    static stEquipECParam Step(int stones, int gold) => new() { MaterialCost = [8, stone, stones], MoneyCost = [1, 1, gold] };
    static EquipBreakThrouhtTable.stEquipBreakThrouhtParam Break(int copies) =>
        new() { EquipItemNum = copies, ImbueTimes = copies * 2, ConsumeItems = [new(stone, 8, 3)] };
    static EquipGroupResultTable.stEquipGroupResultParam Bonus(int hero, params int[] gain) =>
        new() { FellowID = hero, EquipGroupOnResult = gain };

    void Sync(string list) => Player.Equip.SyncEquipItemList(JsonText.Read(list));

    /// <summary>Which pieces may become others is asked for one hero and his six slots.</summary>
    [Fact]
    public void ScriptsAskWhichPiecesOfAHeroMayRise()
    {
        var slots = new EquipDataNew(new PlayerActor(Mira) { Level = 5, Quality = 3 });
        Assert.False(slots.CanQualityUp);
        for (var i = 0; i < 6; i++) slots[i] = new FellowEquip(Mira, coat, 1, i + 1);
        Assert.True(slots.CanQualityUp);
        slots[2]!.NextEquip = new EquipItemNew(sword, 1);
        slots[3]!.NextEquip = new EquipItemNew(sword, 1);
        slots[3]!.LevelUpCondition.Materials.Add(new() { ID = stone, Count = 1 });
        Assert.Equal([false, false, true, false, false, false], slots.CanEquipLevelUp());
    }

    [Theory]
    [InlineData(1, 0, 0, 100)]
    [InlineData(3, 0, 0, 120)]
    [InlineData(1, 4, 0, 112)]
    // Opened by the fifth refine: 50, then 4 for each further one.
    [InlineData(1, 5, 0, 165)]
    [InlineData(1, 7, 0, 179)]
    [InlineData(1, 0, 1, 130)]
    [InlineData(1, 0, 3, 144)]
    public void LevelRefinesAndBreakthroughsAddUp(int level, int refined, int broken, int attack)
    {
        var piece = new EquipItemNew(sword, level) { EquipRefineCount = refined, BreakthroughLevel = broken };
        Assert.Equal(attack, piece.Attack);
        // 80 of 800 are a tenth; each part of the power is cut by itself.
        piece.GetTotalAttr(10, out var crit, out _, out var unit);
        Assert.Equal(((80 + (level - 1) * 8) / 8f, "%"), (crit, unit));
        Assert.Equal((int)(attack * 0.8123f) + (80 + (level - 1) * 8) * 3, piece.EquipFight);
    }

    [Fact]
    public void AHeroHasHisPiecesTheirSetAndTheirMaster()
    {
        var (hero, other) = (Hero(Mira, 10, 1, 1), Hero(Old, 10, 1, 1));
        void Worn(int id, int slot) => hero.EquipmentNew![slot] = new(id, 15);
        Worn(sword, 0);
        // The flat part of what is made for her, and the share beside it.
        Assert.Equal((240 + 20, 0.05f), (hero.EquipmentNew!.GetAttr(5), hero.EquipmentNew.GetExclusiveAttScale(5)));
        for (var slot = 1; slot < 6; slot++) Worn(coat, slot);
        // Two and more of a set, and all at level 10: 15 more.
        Assert.Equal((6 * 240 + 20 + 15, 100, 0.1f),
            (hero.EquipmentNew.GetAttr(5), hero.EquipmentNew.GetAttr(4), hero.EquipmentNew.GetGroupAttScale(5)));
        hero.EquipmentNew[5] = null;
        Assert.Equal((0, true, 5), (hero.EquipmentNew.CurrentMasterLevel, hero.EquipmentNew.IsActivatedGroup(1, out var worn), worn));
        other.EquipmentNew![0] = new(sword, 1);
        Assert.Equal((100, 0), (other.EquipmentNew.GetAttr(5), other.EquipmentNew.GetExclusiveAttScale(5)));
        hero.EquipmentNew[-1] = hero.EquipmentNew[6] = null;
    }

    [Fact]
    public void AListKeepsTheObjectsThatHeroesWear()
    {
        Player.FellowInventory.AddFellow(Mira);
        var mira = Player.FellowInventory.GetFellow(Mira)!;
        Sync($"[[4294967297,{sword},{Mira},5,2,1,0,0,1,0,[]],[0,{sword},0,1,0,0],[7],[2,{coat},0,9,0,2],[3,{coat},0,1,0,0]]");
        Assert.Equal([1L, 2, 3], Player.Equip.AllEquipItem.Select(piece => piece.EquipID));
        var held = Player.Equip.GetEquipItemByEquipID(1)!;
        Assert.Equal((5, 2, 1, 2, true, false), (held.EquipLevel, held.EquipRefineCount, held.BreakthroughLevel,
            held.EnchantData.CurrentCanEnchantCount, held.LockState, Player.Equip.GetEquipItemByEquipID(2)!.LockState));

        mira.EquipmentNew![0] = held;
        var before = mira.EquipmentNew.GetAttr(5);
        Sync($"[[1,{sword},{Mira},6,2,0]]");
        Assert.Same(held, Player.Equip.AllEquipItem.Single());
        Assert.Equal((before + 10, 1), (mira.EquipmentNew.GetAttr(5), held.BreakthroughLevel));

        Player.Equip.AddEquipItem(9, coat);
        Player.Equip.AddEquipItem(9, coat);
        held.EquipForConsume = [1, 9, 77];
        Assert.Equal([9L], held.EquipForConsume);
        Assert.True(Player.Equip.AllEquipItem[^1].IsNew);
        Player.Equip.RemoveEquipItem(9);
        Assert.Equal(1, Player.Equip.TotalEquipNum);
    }

    [Theory]
    // Level, refines, stones, gold: the answer for one level, for refining, and the money for all levels that can be paid.
    [InlineData(25, 0, 999, 9999, 1, true, 0)]
    [InlineData(23, 4, 999, 9999, 0, false, 490)]
    [InlineData(23, 3, 0, 0, 2, false, 0)]
    [InlineData(23, 3, 30, 0, 3, true, 0)]
    [InlineData(23, 3, 30, 9999, 0, true, 240)]
    [InlineData(9, 0, 999, 210, 0, false, 210)]
    public void WhatCanBePaidIsOffered(int level, int refined, int stones, int gold, int answer, bool refine, int money)
    {
        Player.Gold = gold;
        if (stones > 0) Player.Inventory.SetItem(stone, 8, stones);
        var piece = new EquipItemNew(sword, level) { EquipRefineCount = refined };
        Assert.Equal((answer, refine, money), (piece.CanEquipLevelUp(), piece.CanRefine(), piece.GetStrengthAutoMoney()));
    }

    [Fact]
    public void TheFurnaceGivesBackAShareAndTheResetEverything()
    {
        // Levels 2 and 3, one refine, two breakthroughs that took three others: 5 + 1 + 6 stones, 150 gold.
        var piece = new EquipItemNew(sword, 3) { EquipRefineCount = 1, BreakthroughLevel = 2 };
        string Told(IEnumerable<VirtualItem> items) => string.Join(" ", items.Select(item => $"{item.ID}x{item.Count}"));
        Assert.Equal("801x13 1x75", Told(Player.Equip.GetMeltMeterials(piece)));
        Assert.Equal("801x41 1x75", Told(Player.Equip.GetMeltMeterials([piece, new(sword, 1)])));
        Assert.Equal("7001x1 7001x1 7001x1 801x12 1x150",
            string.Join(" ", Player.Equip.GetResetMaterials([piece]).Select(item => $"{item.ID}x{item.Count}")));
    }
}
