using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.ERedPointIDs;
using static Velmora.Tests.Rows;

namespace Velmora.Tests;

public sealed class HeroMarkTests : Crew
{
    const int tale = 200, scroll = 15001, chest = 30020;

    public HeroMarkTests() => Put([
        .. DataTableMgr.Instance.Rows<ItemTable>(),
        new ItemTable { id = tale, ItemType = 2, BagType = 2, MaxCount = 9999, Value = 100, Location = [], ChangeList = [] },
        new ItemTable
        {
            id = scroll, ItemType = (int)EItemType.EQUIP_CONBINE_SCROLL, BagType = 3, MaxCount = 9999, Location = [], ChangeList = [],
        },
        new ItemTable
        {
            id = chest, ItemType = (int)EItemType.LEVEL_BOX, BagType = 30, MaxCount = 9999, UseLevel = 20, Location = [], ChangeList = [],
        }]);

    PlayerActor Owned(int level)
    {
        Player.FellowInventory.AddFellow(Mira);
        var hero = Player.FellowInventory.GetFellow(Mira)!;
        (hero.Level, hero.PrepareFight) = (level, true);
        return hero;
    }

    [Theory]
    [InlineData(19, 21, 9999, false)]
    [InlineData(20, 23, 9999, true)]
    [InlineData(25, 26, 9999, false)]
    [InlineData(25, 27, 9999, true)]
    [InlineData(35, 36, 9999, true)]
    [InlineData(36, 36, 9999, false)]
    // Level 35 needs 3500.
    [InlineData(35, 36, 35, true)]
    [InlineData(35, 36, 34, false)]
    [InlineData(35, 36, 0, false)]
    public void LevelsAreMarkedWhenAHeroFallsBehind(int level, int captain, int tales, bool lit)
    {
        Player.Level = captain;
        var hero = Owned(level);
        Player.Inventory.SetItem(tale, 2, tales);
        Assert.Equal(lit, RedPointMgr.Lit(ERD_FELLOW_LEVEL_UP, Mira));
        Assert.False(RedPointMgr.Lit(ERD_FELLOW_LEVEL_UP, Bo));
        // After a defeat tales are only advised when they are enough for all.
        Assert.Equal(lit && tales >= 2 * 35, HeroMarks.CanTeach(hero, hero));
    }

    [Fact]
    public void OnlyThoseWhoSailAreMarkedInTheRoster()
    {
        (Player.Level, Player.Gold) = (40, 100000);
        var hero = Owned(39);
        Player.Inventory.SetItem(30011, 2, 2);
        Assert.True(RedPointMgr.Lit(ERD_FELLOW_QUALITY_UP, Mira) && RedPointMgr.Lit(ERD_FELLOW_SKILL_UP, Mira));
        Assert.True(RedPointMgr.Lit(ERD_FELLOW_ITEM_LIST_GREW, Mira) && RedPointMgr.Lit(ERD_FELLOW_ITEM_IN_TEAM, Mira));
        hero.PrepareFight = false;
        Assert.False(RedPointMgr.Lit(ERD_FELLOW_ITEM_LIST_GREW, Mira) || RedPointMgr.Lit(ERD_FELLOW_ITEM_IN_TEAM, Mira));
        Player.Gold = 9;
        Assert.False(RedPointMgr.Lit(ERD_FELLOW_QUALITY_UP, Mira) || RedPointMgr.Lit(ERD_FELLOW_SKILL_UP, Mira));
    }

    [Fact]
    public void ARecruitIsMarkedUntilHeComes()
    {
        Player.Inventory.SetItem(Bo + 10000, 6, 500);
        Player.FellowInventory.SyncFellowList(JsonText.Read($"[[{Mira},0,1,1,0,1,[1,0,0,1]]]"));
        Assert.True(RedPointMgr.Lit(ERD_FELLOW_ITEM_LIST_COMBINE, Bo) && RedPointMgr.Lit(ERD_FELLOW_TOP));
        Player.FellowInventory.AddFellow(Bo);
        Assert.False(RedPointMgr.Lit(ERD_FELLOW_ITEM_LIST_COMBINE, Bo) || RedPointMgr.Lit(ERD_FELLOW_TOP));
    }

    [Theory]
    [InlineData(9, 20, false, true)]
    [InlineData(10, 19, true, false)]
    [InlineData(9, 19, false, false)]
    public void TheBagIsMarkedForWhatCanBeCombinedOrOpened(int scrolls, int level, bool combine, bool open)
    {
        Put(new EquipCombineNewTable { id = scroll, Cnt = 10 });
        Player.Level = level;
        Player.Inventory.SetItem(scroll, 3, scrolls);
        Player.Inventory.SetItem(chest, 30, 1);
        Assert.Equal((combine, open, combine || open, false), (RedPointMgr.Lit(ERD_INVENTORY_TAB, 3),
            RedPointMgr.Lit(ERD_INVENTORY_TAB, 30), RedPointMgr.Lit(ERD_INVENTORY_TOP), RedPointMgr.Lit(ERD_INVENTORY_TAB, 21)));
    }
}
