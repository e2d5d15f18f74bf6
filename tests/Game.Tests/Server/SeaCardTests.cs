using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class SeaCardTests
{
    const int refused = 22, noCard = 522, leaks = 523, above = 3, below = 4;

    [Theory]
    [InlineData(1, 4, true), InlineData(1, 5, true), InlineData(1, 3, false), InlineData(4, 1, false)]
    [InlineData(3, 7, true), InlineData(3, 8, false), InlineData(6, 9, true), InlineData(5, 9, true)]
    public void ACardLeadsToTheTwoBesideIt(int from, int to, bool leads) => Assert.Equal(leads, CardRules.Leads(from, to));

    [Fact]
    public void AcrossTheBoardWithAHoleOrTwo()
    {
        using var harbour = Harbour.Grown(40, "mira");
        harbour["mira"].Call("sea_cards");
        // A bomb, then a ship, then whoever waits at the end; nothing else matters.
        harbour.Edit(role =>
        {
            var cards = role["sea cards"]["cards"];
            for (var card = above; card < CardRules.Cards; card++)
                cards[card] = CardRules.Column(card) switch
                {
                    2 => CardRules.Bomb,
                    3 => CardRules.Rogues,
                    CardRules.Columns => CardRules.Boss,
                    _ => CardRules.Chest,
                };
            role["sea cards"]["hull"] = 1;
            role["record"]["credits"] = 100;
        });
        var mira = harbour["mira"];
        JsonValue Turn(int card) => mira.Call("sea_cards_turn", [card]);
        var board = mira.Call("sea_cards")[1];
        Assert.Equal((CardRules.Start, CardRules.Nothing, CardRules.Rogues), (board.Int(0), board[6].Int(below), board[6].Int(8)));
        Assert.Equal((noCard, 0, leaks), (Turn(above).Int(0), Turn(below).Int(0), Turn(8).Int(0)));
        var mended = mira.Call("sea_cards_mend")[1];
        Assert.Equal((90, CardRules.Hull), (mended[0][0].Int(2), mended[1].Int(1)));
        Assert.Equal((refused, refused), (mira.Call("sea_cards_mend").Int(0), Turn(8).Int(0)));

        JsonValue Fight(int card, int won)
        {
            var begun = mira.Call("sea_cards_fight", [card]);
            Assert.Equal((0, 5), (begun.Int(0), begun[1][1][0].Count));
            harbour.Ahead += TimeSpan.FromSeconds(20);
            return mira.Call("sea_cards_fight_end", [card, won, begun[1].Text(0)]);
        }
        // Who loses stays where he was, and may try again.
        var lost = Fight(8, won: 0)[1][1];
        Assert.Equal((below, CardRules.Hull - 1), (lost.Int(0), lost.Int(1)));
        var at = Fight(8, won: 1)[1][1].Int(0);
        while (CardRules.Column(at) < CardRules.Columns - 1)
        {
            var next = Enumerable.Range(0, CardRules.Cards).First(card => CardRules.Leads(at, card));
            var chest = Turn(next)[1];
            Assert.Equal((CardRules.Chest, next), (chest.Int(0), chest[2].Int(0)));
            at = next;
        }
        var end = Enumerable.Range(0, CardRules.Cards).First(card => CardRules.Leads(at, card));
        Assert.Equal(1, Fight(end, won: 1)[1][1].Int(4));
        harbour.Ahead += TimeSpan.FromDays(1);
        Assert.Equal(0, harbour["mira"].Call("sea_cards")[1].Int(4));

        // A fight that is won after five still counts; then the new day's board is there.
        harbour.Edit(role => role["sea cards"]["cards"][below] = CardRules.Rogues);
        mira = harbour["mira"];
        var late = mira.Call("sea_cards_fight", [below]);
        harbour.Edit(role => role["sea cards"]["day"] = role["sea cards"].Int("day") - 1);
        harbour.Ahead += TimeSpan.FromSeconds(20);
        mira = harbour["mira"];
        var won = mira.Call("sea_cards_fight_end", [below, 1, late[1].Text(0)]);
        Assert.Equal((0, true, CardRules.Start, 0), (won.Int(0), won[1][0].Count > 0, won[1][1].Int(0), won[1][1][5].Count));
        Assert.Equal((CardRules.Start, 0), (harbour["mira"].Call("sea_cards")[1].Int(0), harbour["mira"].Call("sea_cards")[1].Int(4)));
    }
}
