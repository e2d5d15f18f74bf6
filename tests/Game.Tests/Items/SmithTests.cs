using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

/// <summary>Everything that is done to equipment, with the server's rules and prices: both sides stay equal.</summary>
public sealed class SmithTests : Aboard
{
    const int hat = 7041, pattern = 17041, crystal = 326, chip = 302;

    static readonly JsonValue role = JsonText.Read($$"""
        {
            "record": { "level": 40, "exp": 0, "golds": 9000000, "credits": 500, "stamina": 60, "energy": 100, "vip_level": 0 },
            "items": [[8, 801, 9999], [8, 803, 999], [15, {{pattern}}, 40], [33, {{crystal - 16}}, 3], [33, {{chip}}, 12], [33, {{chip + 4}}, 2]],
            "pieces": 4, "gems": [], "portraits": [], "heroes": [[9001, 0, 1, 2, 0, 1, [1, 0, 0, 1], [], []]],
            "equipment": [[1, {{hat}}, 0, 1, 0, 0, 0, 0, 0, 0, []], [2, {{hat}}, 0, 1, 0, 0, 0, 0, 0, 0, []], [3, {{hat}}, 0, 1, 0, 1, 0, 0, 0, 0, []], [4, 7008, 9001, 1, 0, 0, 0, 0, 0, 0, []]]
        }
        """);
    public SmithTests() : base(role) { }

    void Same()
    {
        var kept = Kept();
        Assert.Equal((kept["record"].Int("golds"), kept["record"].Int("credits")), (Player.Gold, Player.Credit));
        Assert.Equal(kept["items"].Select(item => (item.Int(1), item.Int(2))).Order(), Player.Inventory.GetAllItems().Select(item => (item.ID, item.Count)).Order());
        Assert.Equal(kept["equipment"].Select(piece => $"{piece[0]} {piece[1]} {piece[3]} {piece[4]} {piece[8]} {piece[9]}").Order(),
            Player.Equip.AllEquipItem.Select(piece => $"{piece.EquipID} {piece.ID} {piece.EquipLevel} {piece.EquipRefineCount} {piece.BreakthroughLevel} {piece.EnchantData.EnchantCount}").Order());
    }

    [Fact]
    public void APieceIsImprovedInEveryWayAndMadeNewAgain()
    {
        var store = Player.Equip;
        var (piece, gold) = (store.GetEquipItemByEquipID(1)!, Player.Gold);
        var price = piece.GetStrengthAutoMoney();
        Assert.Equal(0, Ask(() => store.RequestEquipItemLevelUp(piece, 1), EID_EQUIP_LEVEL_UP));
        Assert.Equal((44, gold - price), (piece.EquipLevel, Player.Gold));
        Assert.Equal(0, Ask(() => store.RequestEquipItemEnchant(piece, 1), EID_EQUIP_REFINE_UP));
        Assert.Equal(5, piece.EquipRefineCount);
        Same();

        var power = piece.EquipFight;
        piece.EquipForConsume = [2];
        Assert.Equal(0, Ask(piece.RequestEquipBreakthough, EID_EQUIP_BREAKTHROUGHT_UP));
        Assert.Equal((1, 3, true), (piece.BreakthroughLevel, store.TotalEquipNum, piece.EquipFight > power));
        // A hat takes what lessens damage; the other kind is refused.
        piece.EnchantData.ChooseCrystal = new(chip);
        Assert.NotEqual(0, Ask(piece.RequestEquipEnchant, EID_EQUIP_ENCHANT_SUCCESS));
        piece.EnchantData.ChooseCrystal = new(chip + 4);
        Assert.Equal(0, Ask(piece.RequestEquipEnchant, EID_EQUIP_ENCHANT_SUCCESS));
        Assert.Equal((1, 0), (piece.EnchantData.CampPlusList.Count, piece.EnchantData.RestEnchantCount));
        Same();

        Assert.Equal(0, Ask(piece.RequestEquipReset, EID_EQUIP_RESET));
        Assert.Equal((1, 0, 0, 4), (piece.EquipLevel, piece.EquipRefineCount, piece.BreakthroughLevel, store.TotalEquipNum));
        Same();
    }

    [Fact]
    public void PiecesAndCrystalsAreMadeAndMelted()
    {
        var store = Player.Equip;
        Assert.Equal(0, Ask(() => store.RequestEquipCombine(pattern), EID_EQUIP_GET));
        Assert.Equal((5, hat), (store.TotalEquipNum, store.AllEquipItem[^1].ID));
        Assert.Equal(0, Ask(() => store.RequestCrystalCombine(chip, 2), EID_CRYSTAL_COMBINE));
        Same();

        // What is locked or worn stays, and so does everything beside it.
        var before = Kept().ToString();
        foreach (var id in new[] { 3, 4 }) Assert.NotEqual(0, Ask(() => store.RequestEquipItemMelt([store.GetEquipItemByEquipID(1)!, store.GetEquipItemByEquipID(id)!], []), EID_EQUIP_MELT_SUCCESS));
        Assert.Equal(before, Kept().ToString());

        var told = store.GetMeltMeterials([store.GetEquipItemByEquipID(1)!, store.GetEquipItemByEquipID(2)!]).Single();
        var held = Player.Inventory.GetItemQuantity(told.ID);
        Assert.Equal(0, Ask(() => store.RequestEquipItemMelt([store.GetEquipItemByEquipID(1)!, store.GetEquipItemByEquipID(2)!], [told]), EID_EQUIP_MELT_SUCCESS));
        Assert.Equal((3, held + told.Count), (store.TotalEquipNum, Player.Inventory.GetItemQuantity(told.ID)));
        Same();
    }
}
