using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class SmithyTests : Playing
{
    const string bench = "EquipmentDetailUIPage/", furnace = "ResolveUIPart/",
        closet = "EquipmentChangeUIPage/GrpDetail/ScrollRectContent/VerticalContent/";

    static void Open(int page, JsonValue with)
    {
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(page, with);
    }

    [Fact]
    public void APieceIsStrengthenedRefinedWornAndTakenOffAndOthersAreMeltedAndSought()
    {
        BeginWellSuppliedAs("Ottie");
        const int whetstone = 801;
        var store = Player.Equip;
        var before = (Player.Gold, Player.Inventory.GetItemQuantity(whetstone));
        Play(Hand.Tap("Dock/GrpButton/BtnBag"), Hand.Tap("InventoryUIPage/TabAll/Tab3"),
            Hand.Tap("InventoryUIPage/InventoryInfo/GrpEquipment/BtnStrength"));
        Play(Hand.Tap(bench + "GrpRight/StrengthUIPart/GrpLevelNomax/BtnRefineFive"),
            Until(() => store.AllEquipItem.Exists(piece => piece.EquipLevel > 3)));
        var piece = store.AllEquipItem.Find(piece => piece.EquipLevel > 3)!;
        Play(Hand.Tap(bench + "TabAll/Tab1"), Hand.See(bench + "GrpRight/StrengthUIPart/GrpLevelNomax/BtnRefine"));
        Assert.Same(piece, Assert.IsType<UIEquipDetailPage>(UIManager.Instance.CurrentPage).Piece);

        var hero = Player.FellowInventory.GetAllFellow()[0];
        var power = hero.CompareCombatPower;
        Open(UIPageIDs.PID_EQUIP_CHANGE_LIST, new() { ["equipKind"] = piece.EquipSeq, ["fellowID"] = hero.ID });
        Play(Hand.Tap(closet + "Item0"), Until(() => hero.EquipmentNew![piece.EquipSeq - 1] is not null));
        var worn = hero.EquipmentNew![piece.EquipSeq - 1]!;
        Assert.True(hero.CompareCombatPower > power);
        Open(UIPageIDs.PID_EQUIP_INFO_NEW, new() { ["fellow"] = JsonValue.Live(hero), ["equip"] = JsonValue.Live(worn) });
        // The rest of its set can be looked at from there, too. Nobody wears that.
        const string sheet = "EquipmentInfoUIPage/ImgFrame/";
        Play(Until(() => Text(sheet + "GrpEquip/EquipName").Contains(hero.Name)));
        var set = DataTableMgr.Instance.GetEquipGroupTable(worn.GroupID)!.EquipGroupContain.ToList();
        var own = set.IndexOf(worn.ID);
        Play(Hand.Tap($"{sheet}GrpEquip/Suit/Equipment{(own + 1) % set.Count}"), Until(() => Text(sheet + "GrpEquip/EquipName") == ""));
        Play(Hand.Tap($"{sheet}GrpEquip/Suit/Equipment{own}"), Hand.Tap(sheet + "GrpButton0/BtnUnload"), Until(() => !worn.IsEquipped));

        // Whatever has gone into a piece comes back.
        Open(UIPageIDs.PID_EQUIP_RESET, new() { ["equipid"] = piece.EquipID });
        Play(Hand.Tap("EquipResetUIPage/ImgFrame/BtnReset"), Until(() => piece.EquipLevel == 1));
        Assert.Equal(before, (Player.Gold, Player.Inventory.GetItemQuantity(whetstone)));

        UIManager.Instance.CloseAllOpenedPages();
        var (count, stones) = (store.TotalEquipNum, Player.Inventory.GetItemQuantity(whetstone));
        Play(Hand.Tap("GrpBuilding/BtnSmithy"), Hand.Tap(bench + "GrpMid/GrpInfo/BtnFurnace"),
            Hand.Tap(furnace + "GrpButton/GrpQuality/BtnGreen"), Hand.Tap(furnace + "GrpButton/BtnGo"), Hand.Tap(furnace + "GrpResolveDetail/ImgFrame/BtnGo"));
        Play(Until(() => store.TotalEquipNum == count - 3),
            Until(() => Hand.Find(furnace + "GrpResolveDetail") is not { IsActive: true }));
        Assert.True(Player.Inventory.GetItemQuantity(whetstone) > stones);

        // Green gear has no pattern: what a newcomer is advised is sought as it is.
        const int boots = 6;
        Open(UIPageIDs.PID_EQUIP_CHANGE_LIST, new() { ["equipKind"] = boots, ["fellowID"] = hero.ID });
        Play(Hand.Follow(1, closet + "Item0", "WayFind/ImgFrame/Title"));
        Assert.Contains(">Quayside Boots<", Text("WayFind/ImgFrame/Equipment/Name"));
        Assert.StartsWith("1-1 ", Text("WayFind/ImgFrame/Image/Mask/List/Path0/GrpText/Mission"));
        Assert.Empty(Failures);
    }

    [Fact]
    public void ThePiecesForABreakthroughLieWithTheBestInFrontAndTheLeastIsChosen()
    {
        const string page = "TreasureSelectUIPage/ImgFrame/";
        BeginWellSuppliedAs("Ottie");
        WhileAway(kept =>
        {
            foreach (var (number, level) in new[] { (9, 3), (10, 7) })
                kept["equipment"].Add(JsonValue.List(number, 7008, 0, level, 0, 0, 0, 0, 0, 0, JsonValue.List()));
            kept["items"].First(item => item.Int(1) == 17024)[2] = 1;
        });
        // Too few patterns for a piece: he reads how many it takes.
        Play(Hand.Tap("Dock/GrpButton/BtnBag"), Hand.Tap("InventoryUIPage/TabAll/Tab4"),
            Hand.Tap("InventoryUIPage/InventoryInfo/GrpButton/BtnFront"),
            Until(() => Toasted("This takes 2 patterns, and you have 1.") > 0));
        var piece = Player.Equip.GetEquipItemByEquipID(1)!;
        string[] Levels() => [.. Hand.Find(page + "GrpOutput")!.Below<Label>()
            .Where(label => label.Node.Name == "StrengthLevel").Select(label => label.Text!)];
        Open(UIPageIDs.PAGE_ID_SELECT_CONSUME_EQUIP, new() { ["equipid"] = piece.EquipID, ["needCount"] = 1 });
        Play(Hand.See(page + "BtnBest"));
        Assert.Equal(["+7", "+3", ""], Levels());
        Play(Hand.Tap(page + "BtnBest"), Hand.Tap(page + "BtnGo"), Until(() => piece.EquipForConsume.Count > 0));
        Assert.Equal([8L], piece.EquipForConsume);

        // What is locked after it was chosen is not used up unasked.
        Assert.Equal(0, Player.Equip.RequestEquipItemLock(8, 1));
        Play(Until(() => Player.Equip.GetEquipItemByEquipID(8)!.LockState));
        Assert.Empty(piece.EquipForConsume);
        // Nor is it chosen again.
        Open(UIPageIDs.PAGE_ID_SELECT_CONSUME_EQUIP, new() { ["equipid"] = piece.EquipID, ["needCount"] = 1 });
        Play(Hand.Tap(page + "BtnBest"), Hand.Tap(page + "BtnGo"), Until(() => Hand.Find(page + "BtnGo") is null));
        Assert.Empty(piece.EquipForConsume);
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhatAnotherLineUpWearsIsNotUsedUpUnasked()
    {
        const string choice = "TreasureSelectUIPage/ImgFrame/";
        const int precious = 7041;
        BeginWellSuppliedAs("Lark");
        WhileAway(kept => kept["equipment"][6][1] = precious);
        var (teams, copy) = (Player.FightTeamData, Player.Equip.GetEquipItemByEquipID(8)!);
        var piece = Player.Equip.AllEquipItem.First(piece => piece.Quality == 2 && piece.EquipSeq != copy.EquipSeq);
        var hero = teams.CurrentActiveTeamPrefab!.Actors[0].ID;
        void Change(Action change)
        {
            change();
            Play(Until(() => !teams.Requesting));
        }
        foreach (var worn in new[] { copy, piece }) Change(() => teams.SwitchActorEquipment(hero, worn.EquipID, 0));
        Change(() => teams.SwitchActiveTeamPrefab(1));
        foreach (var worn in new[] { copy, piece }) Change(() => teams.SwitchActorEquipment(hero, 0, worn.EquipID));

        Open(UIPageIDs.PAGE_ID_SELECT_CONSUME_EQUIP, new() { ["equipid"] = 1, ["needCount"] = 1 });
        Play(Hand.Tap(choice + "BtnBest"), Hand.Tap(choice + "BtnGo"), Until(() => Hand.Find(choice + "BtnGo") is null));
        Assert.Empty(Player.Equip.GetEquipItemByEquipID(1)!.EquipForConsume);
        // Whoever chooses it by hand hears whose it is.
        Open(UIPageIDs.PAGE_ID_SELECT_CONSUME_EQUIP, new() { ["equipid"] = 1, ["needCount"] = 1 });
        Play(Hand.Tap(choice + "GrpOutput/List/Item0"), Hand.Tap(choice + "BtnGo"), Hand.Tap("GrpFrame/BtnCancel"),
            Hand.Tap(choice + "BtnClose"));
        Open(UIPageIDs.PID_EQUIP_LIST, new());
        Play(Hand.Tap(furnace + "GrpButton/GrpQuality/BtnGreen"), Hand.Tap(furnace + "GrpButton/GrpQuality/BtnPurple"),
            Hand.Tap(furnace + "GrpButton/BtnGo"), Hand.Tap(furnace + "GrpResolveDetail/ImgFrame/BtnGo"));
        // Something precious among it is asked about as well.
        Play(Hand.Tap("GrpFrame/BtnOK"), Hand.Tap("GrpFrame/BtnCancel"));
        Assert.Contains(piece, Player.Equip.AllEquipItem);
        Assert.Empty(Failures);
    }
}
