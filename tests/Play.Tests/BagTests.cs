using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class BagTests : Playing
{
    const string bag = "InventoryUIPage/", use = bag + "InventoryInfo/GrpButton/BtnFront", sell = bag + "InventoryInfo/GrpButton/BtnBack",
        panel = bag + "GrpSell/ImgFrame/";

    /// <summary>Chooses what bears this name.</summary>
    /// <returns>Its cell.</returns>
    string Choose(string name)
    {
        for (var i = 0; ; i++)
        {
            var cell = $"{bag}InventoryContent/Mask/List/Item{i}";
            Play(Hand.Tap(cell));
            if (Text(bag + "InventoryInfo/LblName").Contains(name, StringComparison.Ordinal)) return cell;
        }
    }

    [Fact]
    public void WhatLiesInTheBagIsOpenedChosenTakenAndSold()
    {
        BeginWellSuppliedAs("Bess");
        Play(Hand.Tap("Dock/GrpButton/BtnBag"), Hand.See(bag + "InventoryInfo"));

        // What is opened lies before what is used up, and the finer before the plainer.
        Assert.Equal(["Tide Chest", "Captain's Choice", "Bottled Breeze", "Tall Tale", "Short Tale"],
            Player.Inventory.GetContents((int)EInventoryType.CONSUMABLE).Take(5).Select(item => item.Name));

        // Three chests at once.
        Choose("Tide Chest");
        Play(Hand.Tap(use), Hand.See(panel + "BtnBuy"));
        var number = Hand.Find(panel + "ImgOperateInfoBG")!.Get<Quantity>()!;
        number.Value = 99;
        Assert.Equal(3, number.Value);
        var gold = Player.Gold;
        Play(Hand.Tap(panel + "BtnBuy"), Until(() => Player.Inventory.GetItemQuantity(411) == 0));
        Assert.Equal((gold + 3 * 5000, 55), (Player.Gold, Player.Inventory.GetItemQuantity(200)));

        // One of three things.
        Play(Until(() => UIManager.Instance.CurrentPage is UIPopupGetPage { IsShow: true }));
        UIManager.Instance.CloseOpenPage(UIPageIDs.PAGE_ID_POPUPGET);
        Choose("Captain's Choice");
        Play(Hand.Tap(use), Hand.Tap("SelectiveBoxUIPage/ImgFrame/GrpItem/Mask/grpRewards/reward1"),
            Hand.Tap("SelectiveBoxUIPage/ImgFrame/BtnGo"), Until(() => Player.Inventory.GetItemQuantity(28) == 3));

        // Two of four purses. A double tap would offer them all.
        Play(Until(() => UIManager.Instance.CurrentPage is UIPopupGetPage { IsShow: true }));
        UIManager.Instance.CloseOpenPage(UIPageIDs.PAGE_ID_POPUPGET);
        var purses = Choose("Wet Purse");
        for (var tap = 0; tap < 10 && Hand.Find(panel + "BtnBuy") is null; tap++) Play(Hand.Tap(purses));
        Assert.Equal(4, number.Value);
        Play(Hand.Tap(panel + "BtnClose"), Hand.Tap(sell), Hand.See(panel + "BtnBuy"));
        number.Value = 2;
        gold = Player.Gold;
        Play(Hand.Tap(panel + "BtnBuy"), Until(() => Player.Inventory.GetItemQuantity(441) == 2));
        Assert.Equal(gold + 1000, Player.Gold);

        // A gem is never sold. It can be melted, and what the sheet has promised is what comes back.
        var (gems, salt) = (Player.GemMgr.AllGems.Count, Player.WakeDust);
        Play(Hand.Tap(bag + "TabAll/Tab6"), Hand.See(bag + "InventoryInfo/GrpEquipment/BtnResolve"));
        Assert.False(Hand.Find(sell)?.IsActive ?? false);
        var promised = int.Parse(Text(bag + "InventoryInfo/GrpEquipment/Reward/Item0/Amount"),
            System.Globalization.CultureInfo.InvariantCulture);
        Play(Hand.Tap(bag + "InventoryInfo/GrpEquipment/BtnResolve"), Hand.Tap("GrpFrame/BtnOK"),
            Until(() => Player.GemMgr.AllGems.Count < gems));
        Assert.Equal(salt + promised, Player.WakeDust);

        // What lets heroes grow leads to one who has a use for it.
        Play(Hand.Tap(bag + "TabAll/Tab0"), Hand.See(bag + "InventoryInfo"));
        Choose("Brass button");
        Play(Hand.Tap(use), Until(() => UIManager.Instance.CurrentPage is UIFellowAttrPage { IsShow: true }));
        Assert.Contains(((UIFellowAttrPage)UIManager.Instance.CurrentPage!).Hero.QualityData.Materials, need => need.ID == 211);
        Assert.Empty(Failures);
    }

    /// <summary>What each held is tapped away where the next one is opened.</summary>
    [Fact]
    public void ChestsAreOpenedAsFastAsOneTaps()
    {
        const int first = 431, second = 432;
        BeginWellSuppliedAs("Bess");
        Play(Hand.Tap("Dock/GrpButton/BtnBag"), Hand.Tap(bag + "TabAll/Tab1"), Hand.See(use));
        var open = Hand.Find(use)!;
        int Left() => Player.Inventory.GetItemQuantity(first) + Player.Inventory.GetItemQuantity(second);
        for (var taps = 0; taps < 60 && Left() > 0; taps++) Play(TapOn(open, 1));
        Assert.Equal(0, Left());
        Assert.Empty(Failures);
    }

    /// <summary>The next press would melt its neighbour.</summary>
    [Fact]
    public void APieceThatIsSetBackStaysChosenThoughItLiesBehindItsLikeThen()
    {
        const string buttons = bag + "InventoryInfo/GrpEquipment/";
        BeginWellSuppliedAs("Bess");
        WhileAway(kept =>
        {
            const int level = 3;
            var like = kept["equipment"].Where(piece => piece.Int(1) == 7008).ToArray();
            (kept["record"]["credits"], kept["equipment"]) = (1000, JsonValue.ListOf(like));
            (like[0][level], like[1][level]) = (6, 4);
        });
        var piece = Player.Equip.AllEquipItem.MaxBy(piece => piece.EquipLevel)!;
        Play(Hand.Tap("Dock/GrpButton/BtnBag"), Hand.Tap(bag + "TabAll/Tab3"), Hand.Tap(buttons + "BtnReset"),
            Hand.Tap("EquipResetUIPage/ImgFrame/BtnReset"), Until(() => UIManager.Instance.CurrentPage is UIPopupGetPage { IsShow: true }));
        UIManager.Instance.CloseOpenPage(UIPageIDs.PAGE_ID_POPUPGET);
        Play(Hand.See(UIPageIDs.PAGE_ID_INVENTORY));
        Assert.Equal(1, piece.EquipLevel);
        Assert.StartsWith("Level 1,", Text(buttons + "LblLevel"));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoHasEveryStarReadsItBesideWhatHisKeepsakesAreWorth()
    {
        BeginAs("Bess");
        WhileAway(kept =>
        {
            const int star = 3;
            var hero = kept["heroes"][0];
            hero[star] = 6;
            kept["items"] = JsonValue.List(JsonValue.List((int)EItemType.SOUL, hero.Int(0) + PlayerActorUtil.SoulOffset, 9999));
        });
        Play(Hand.Tap("Dock/GrpButton/BtnBag"), Hand.Tap(bag + "TabAll/Tab2"),
            Until(() => Text(bag + "InventoryInfo/LblNeed") == "This hero has every star."));
        var (why, worth) = (Words("LblNeed"), Words("GrpSellPrice/LblCurrencyNum"));
        Assert.True(worth.Right < why.Left, $"One ends at {worth.Right}, and the other begins at {why.Left}");

        static (float Left, float Right) Words(string name)
        {
            var label = Hand.Find(bag + "InventoryInfo/" + name)!.Get<Label>()!;
            var free = label.Node.Box!.Rect.Width - label.WantedWidth;
            var left = label.Node.Position.X + label.Node.Box.Rect.X + free * (int)label.Align / 2;
            return (left, left + label.WantedWidth);
        }
    }
}
