using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;

namespace Velmora.Tests;

public sealed class DiceGameTests : Aboard
{
    const int dice = 52, star = 5;

    static readonly JsonValue role = JsonText.Read($$"""
        {
            "record": { "level": 40, "exp": 0, "golds": 100, "credits": 10150, "stamina": 60, "energy": 100, "treasure_coin": 0, "vip_level": 0 },
            "items": [[2, {{dice}}, 1040]], "pieces": 0, "gems": [], "badges": [], "portraits": [], "heroes": [[9001, 0, 1, 2, 0, 1, [1, 0, 0, 1], [], []]], "equipment": []
        }
        """);
    public DiceGameTests() : base(role) { }

    static TreasureShipGameData Game => TreasureShipGameData.Instance;
    int Throw(int times, bool atCaptain) =>
        Ask(() => atCaptain ? Game.RequestTreasureShipGameDoDiceWithBoss(times) : Game.RequestTreasureShipGameDoDice(times),
            EID_TREASURE_SHIP_GAME_DICE_OVER);

    void Same()
    {
        var kept = Kept();
        Assert.Equal((kept["record"].Int("golds"), kept["record"].Int("credits")), (Player.Gold, Player.Credit));
        Assert.Equal(kept["items"].Select(item => (item.Int(1), item.Int(2))).Order(),
            Player.Inventory.GetAllItems().Select(item => (item.ID, item.Count)).Order());
    }

    [Fact]
    public void ThrowsArePaidWonAtTheChancesOfTheTableAndConsoled()
    {
        Assert.Equal(0, Ask(Game.RequestTreasureShipGameInfo, EID_TREASURE_SHIP_GAME_SWITCH_OPPONENT));
        Assert.Equal((1040, 1), (Game.gameInfo.currentDiceCount, Game.gameInfo.currentOppoIndex));

        Assert.Equal(0, Throw(1, atCaptain: false));
        var won = Game.gameInfo.winResult.Single();
        Assert.Equal((1039, won ? 2 : 1, 4),
            (Game.gameInfo.currentDiceCount, Game.gameInfo.currentOppoIndex, Game.gameInfo.minimumPercent));
        Same();

        // A thousand throws at the captain, who loses 3 of 10.
        var wins = 0;
        for (var round = 0; round < 100; round++)
        {
            Assert.Equal(0, Throw(10, atCaptain: true));
            wins += Game.gameInfo.winResult.Count(result => result);
        }
        Assert.InRange(wins, 210, 390);
        Assert.Equal((39, 150), (Game.gameInfo.currentDiceCount, Player.Credit));
        Same();

        // Too poor for ten more of these; nothing is taken.
        Assert.Equal(0, Throw(10, atCaptain: true));
        Assert.NotEqual(0, Throw(10, atCaptain: true));
        Same();

        Assert.Equal(100, Game.gameInfo.minimumPercent);
        // Who has thrown often enough is consoled with a badge of three stars, and what he has thrown since counts for the next one.
        Assert.Equal(0, Ask(Game.RequestTreasureShipGameGetMinimumRewards, EID_TREASURE_SHIP_GAME_INFO_CHANGED));
        Assert.Equal((100, 3), (Game.gameInfo.minimumPercent, Kept()["badges"].Last().Int(star)));
        Same();

        // One purchase a day for who has never paid.
        Assert.Equal(0, Ask(Game.RequestTreasureShipGameBuyDice, EID_BUY_DICE_SUCCESS));
        Assert.Equal((32, 30), (Game.gameInfo.currentDiceCount, Player.Credit));
        Assert.NotEqual(0, Ask(Game.RequestTreasureShipGameBuyDice, EID_BUY_DICE_SUCCESS));
        Same();
    }
}
