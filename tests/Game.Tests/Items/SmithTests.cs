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
            "items": [[8, 801, 9999], [8, 803, 999], [15, {{pattern}}, 600], [33, {{crystal - 16}}, 3], [33, {{chip}}, 12], [33, {{chip + 4}}, 2]],
            "pieces": 4, "gems": [], "portraits": [], "heroes": [[9001, 0, 1, 2, 0, 1, [1, 0, 0, 1], [], []]],
            "equipment": [[1, {{hat}}, 0, 1, 0, 0, 0, 0, 0, 0, []], [2, {{hat}}, 0, 1, 0, 0, 0, 0, 0, 0, []], [3, {{hat}}, 0, 1, 0, 1, 0, 0, 0, 0, []], [4, 7008, 9001, 1, 0, 0, 0, 0, 0, 0, []]]
        }
        """);
    public SmithTests() : base(role) { }

    void Same()
    {
        var kept = Kept();
        Assert.Equal((kept["record"].Int("golds"), kept["record"].Int("credits")), (Player.Gold, Player.Credit));
        Assert.Equal(kept["items"].Select(item => (item.Int(1), item.Int(2))).Order(),
            Player.Inventory.GetAllItems().Select(item => (item.ID, item.Count)).Order());
        Assert.Equal(kept["equipment"].Select(piece => $"{piece[0]} {piece[1]} {piece[3]} {piece[4]} {piece[8]} {piece[9]}").Order(),
            Player.Equip.AllEquipItem.Select(piece => $"{piece.EquipID} {piece.ID} {piece.EquipLevel} {piece.EquipRefineCount} {piece.BreakthroughLevel} {piece.EnchantData.EnchantCount}").Order());
        // What crystals do is told to whoever fights against them.
        Assert.Equal(kept["equipment"].Where(piece => piece.Has(11)).SelectMany(piece => piece[11]).Select(effect => (effect.Int(0), effect.Int(1))),
            Player.Equip.AllEquipItem.SelectMany(piece => piece.EnchantData.BuffLevelDic).Select(effect => (effect.Key, effect.Value)));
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
    public void WhoeverWearsACrystalIsTheStrongerForIt()
    {
        var (hero, blade) = (Player.FellowInventory.GetFellow(9001)!, Player.Equip.GetEquipItemByEquipID(4)!);
        hero.EquipmentNew![blade.EquipSeq - 1] = blade;
        var plain = Power();
        blade.EnchantData.SetUseCrystal([[chip, 1]]);
        Assert.True(Power() > plain);

        int Power()
        {
            hero.DataDirty = true;
            return hero.CompareCombatPower;
        }
    }

    /// <summary>He wears parts of two sets, and each has another one in the bag.</summary>
    [Fact]
    public void WhatIsFinerIsFoundAmongSeveralSets()
    {
        const int finer = 7045;
        int[] worn = [7032, 7042, 7037, 7041, 7052, 7051], bag = [7050, finer];
        var (hero, store) = (Player.FellowInventory.GetFellow(9001)!, Player.Equip);
        (hero.Level, hero.Quality) = (45, 9);
        store.SyncEquipItemList(JsonValue.ListOf(worn.Concat(bag).Select((id, place) =>
            JsonValue.List(place + 1, id, place < worn.Length ? hero.ID : 0, 1, 0, 0))));
        foreach (var piece in store.AllEquipItem.Where(piece => piece.IsEquipped)) hero.EquipmentNew![piece.EquipSeq - 1] = piece;
        Assert.Equal([finer], UITeamChoosePage.GetPowerulEquips(hero, hero.EquipmentNew!)
            .Except(hero.EquipmentNew!.CurEquipItem).Select(piece => piece!.ID));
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
        foreach (var id in new[] { 3, 4 }) Assert.NotEqual(0,
            Ask(() => store.RequestEquipItemMelt([store.GetEquipItemByEquipID(1)!, store.GetEquipItemByEquipID(id)!], []),
                EID_EQUIP_MELT_SUCCESS));
        Assert.Equal(before, Kept().ToString());

        var told = store.GetMeltMeterials([store.GetEquipItemByEquipID(1)!, store.GetEquipItemByEquipID(2)!]).Single();
        var held = Player.Inventory.GetItemQuantity(told.ID);
        Assert.Equal(0, Ask(() => store.RequestEquipItemMelt([store.GetEquipItemByEquipID(1)!, store.GetEquipItemByEquipID(2)!], [told]),
            EID_EQUIP_MELT_SUCCESS));
        Assert.Equal((3, held + told.Count), (store.TotalEquipNum, Player.Inventory.GetItemQuantity(told.ID)));
        Same();
    }

    /// <summary>
    /// Whatever is asked in whatever order: what is refused changes nothing, no piece is there twice, and no price is left unpaid.
    /// </summary>
    [Fact]
    public void ThousandsOfWildWishesAreAnsweredInOrder()
    {
        var chance = new Random(7);
        int Any(params int[] from) => from[chance.Next(from.Length)];
        int[] owned = [];
        int Piece() => owned.Length == 0 || chance.Next(8) == 0 ? Any(0, -1, int.MaxValue) : Any(owned);
        int Kind() => Any(0, 1, 1, -1, 7);
        int Crystal() => Any(chip, chip, chip + 4, chip + 8, crystal, 0, 801);
        JsonValue Pieces() => JsonValue.ListOf(Enumerable.Range(0, chance.Next(3)).Select(_ => (JsonValue)Piece()));
        (string Method, Func<JsonValue> Args)[] calls =
        [
            ("equip_levelup", () => [Piece(), 2, Kind()]), ("equip_levelup", () => [Piece(), 2, 0]),
            ("equip_enchant", () => [Piece(), 1, Kind()]), ("equip_melt_lock_set", () => [JsonValue.List(Piece(), Kind())]),
            ("equip_melt", () => [Pieces(), JsonValue.List()]), ("equip_combine", () => [Any(pattern, pattern, hat, 0)]),
            ("equip_combine", () => [pattern]), ("equip_compound_crystal", () => [Crystal(), Any(1, 1, 2, 0, -5, int.MaxValue)]),
            ("equip_break_through", () => [Piece(), Pieces()]), ("equip_imbue_crystal", () => [Piece(), Crystal()]),
            ("equip_imbue_crystal", () => [Piece(), chip + 4]),
            ("equip_reset", () => Piece()), ("auto_equip_levelup_enchant", () => Pieces()),
            ("sell", () => [JsonValue.List(JsonValue.List(7, Piece(), 1))]),
        ];
        Server.Run(sessions =>
        {
            var session = sessions.Single();
            var done = new HashSet<string>();
            for (var i = 0; i < 4000; i++)
            {
                owned = [.. session.Role["equipment"].Select(piece => piece.Int(0))];
                var (method, make) = calls[chance.Next(calls.Length)];
                var (args, before) = (make(), session.Role.ToString());
                var answer = Server.Answer(session, method, args);
                var role = session.Role;
                // 4 is a rule that has failed.
                if (answer.Kind != JsonKind.List && answer.Int() != 0)
                    Assert.Equal((before, false), (role.ToString(), answer.Int() == 4));
                else done.Add(method);
                Assert.DoesNotContain(role["items"], item => item.Int(2) < 0);
                Assert.Equal(role["equipment"].Count, role["equipment"].Select(piece => piece.Int(0)).Distinct().Count());
                Assert.True(role["record"].Int("golds") >= 0 && role["record"].Int("credits") >= 0);
            }
            Assert.Equal(calls.Select(call => call.Method).Distinct().Order(), done.Order());
        });
    }
}
