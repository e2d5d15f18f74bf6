using Velmora.Game;
using Xunit;
using static Velmora.Tests.Rows;

namespace Velmora.Tests;

public sealed class TaleTests : Crew
{
    const int tale = 200, answer = 250;

    public TaleTests() => Put([.. DataTableMgr.Instance.Rows<ItemTable>(),
        new ItemTable { id = tale, ItemType = 2, BagType = 2, MaxCount = 9999, Value = 150, Location = [], ChangeList = [] }]);

    // Level 1 needs 100, level 2 needs 200, and level 3 is the captain's.
    [Fact]
    public void TalesCountAtOnceAndWhatIsRefusedIsTakenBack()
    {
        Player.Level = 3;
        Player.FellowInventory.AddFellow(Mira);
        var hero = Player.FellowInventory.GetFellow(Mira)!;
        Player.Inventory.SetItem(tale, 2, 9);
        List<int> sent = [], rises = [];
        var refused = 0;
        var tales = new Tales(tale, 1, (_, counts) => { sent.Add(counts[0]); return 0; }, answer, () => refused++);
        bool Tell() => tales.Tell(hero, tale, rises.Add);
        (int, int, int) Now() => (hero.Level, hero.Exp, Player.Inventory.GetItemQuantity(tale));

        var power = hero.CompareCombatPower;
        Assert.True(Tell() && Tell());
        Assert.Equal((3, 0, 7), Now());
        // She is stronger at once, though she doesn't sail.
        Assert.True(hero.CompareCombatPower > power);
        tales.Flush();
        Assert.False(Tell());
        EventMgr.Raise(answer, 22);
        Assert.Equal((1, 0, 9), Now());

        Assert.True(Tell() && Tell());
        tales.Flush();
        EventMgr.Raise(answer, 0);
        Assert.True(Tell() && Tell());
        // Full: the rest of the second one is lost, and a third is not begun.
        Assert.False(Tell());
        Assert.Equal((3, 300, 5), Now());
        tales.Flush();
        EventMgr.Raise(answer, 22);
        Assert.Equal((3, 0, 7), Now());
        // Nobody rises above the highest level, whoever his captain is.
        DataTableMgr.Instance.GetRoleLevelTable(3)!.Exp = 0;
        Assert.Equal((false, "HAD_MAX_LEVEL"), (Tell(), Tales.Limit(hero)));
        Assert.Equal((1, "HAD_MAX_LEVEL"), (Tales.Filled(hero), Tales.Told(hero)));
        Assert.Equal([2, 2, 2], sent);
        Assert.Equal([1, 2, 1, 2], rises);
        Assert.Equal(2, refused);
    }
}
