using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;
using static Velmora.Game.UIPageIDs;

namespace Velmora.Tests;

/// <summary>What a press has brought is tapped away where the next one is made.</summary>
public sealed class TapTests : Playing
{
    [Fact]
    public void WhatIsWantedAgainIsDoneAsFastAsOneTapsAndNothingElse()
    {
        const int hero = 9001, soul = 19001, crystal = (int)EItemType.CRYSTAL;
        BeginWellSuppliedAs("Tansy");
        var kinds = DataTableMgr.Instance.Rows<CrystalItemTable>().Where(row => row is { CampType: 1, Level: < 3 }).Select(row => row.id).ToArray();
        WhileAway(kept =>
        {
            kept["record"]["golds"] = 1_000_000;
            kept["items"].First(item => item.Int(1) == soul)[2] = 200;
            foreach (var kind in kinds) kept["items"].Add(JsonValue.List(crystal, kind, 10));
        });
        UIManager.Instance.OpenPage(PAGE_ID_FELLOW_DETAIL, new() { ["ID"] = hero, ["opentype"] = 1 });
        TapOn("StarUpPart/BtnGo");
        Assert.InRange(Player.FellowInventory.GetFellow(hero)!.Star, 3, 9);

        // Another kind of crystals isn't used up by that.
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(PAGE_ID_EQUIP_CRYSTAL_COMBINE, new() { ["crystalID"] = kinds[0] });
        TapOn("GrpRight/BtnCombineOne");
        Assert.Equal(0, Player.Inventory.GetItemQuantity(kinds[0]));
        Assert.All(kinds[1..], kind => Assert.InRange(Player.Inventory.GetItemQuantity(kind), 10, 12));
        Assert.Empty(Failures);

        void TapOn(string button)
        {
            Play(Until(() => Hand.Find(button)?.Get<Button>() is { Usable: true }));
            Play(base.TapOn(Hand.Find(button)!, 20));
        }
    }
}
