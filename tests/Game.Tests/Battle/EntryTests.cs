using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;
using static Velmora.Tests.Rows;

namespace Velmora.Tests;

/// <summary>Who is led into a battle, and what it is said to have brought.</summary>
public sealed class EntryTests : Crew
{
    [Fact]
    public void TeamsAreReadInBothForms()
    {
        Put(new RankNpcHeroTable { id = 701, data = [Old, Mira] });
        (string Team, int[] Heroes, int Captain, int Force)[] cases =
        [
            ("[[701, 7, 40]]", [Old, Mira], Old, 0),
            ("[[702, 7, 40]]", [], 0, 0),
            // Three heroes are no ranked team.
            ($"[[[{Mira}, [5, 7]], [{Bo}, [6, 7]], [{Old}, [7, 7]]], [], {Bo}, 1234]", [Mira, Bo, Old], Bo, 1234),
            ($"[[[{Mira}, [5, 7]]]]", [Mira], 0, 0),
            ("[]", [], 0, 0),
        ];
        foreach (var (json, heroes, leader, power) in cases)
        {
            var team = BattleShareData.ParseTeamData(JsonText.Read(json), out var captain, out var force);
            Assert.Equal((string.Join(' ', heroes), leader, power), (string.Join(' ', team.Select(hero => hero.ID)), captain, force));
        }
        Assert.Equal([40, 40], BattleShareData.ParseNpcTeamActors(JsonText.Read("[[701, 7, 40]]"))!.Select(hero => hero.Level));
    }

    [Fact]
    public void WhoeverHasNobodyToSendHasLost()
    {
        using var log = new Said();
        var record = BattleShareData.SimulateBattle(0, 1, [], [PlayerActor.CreatePlayerActor(Mira)], 0, 0);
        Assert.False(BattleShareData.IsBattleRecordWin(record));
        Assert.Contains("one side has nobody", log.Text);
        // One star within the last second is a victory too.
        Assert.Equal([true, false, false], new[] { 99999, 0, -5 }.Select(code => BattleShareData.IsBattleRecordWin(JsonValue.List(code))));
    }

    [Fact]
    public void GainsAreWhatTheNewTotalsAdd()
    {
        (Player.Level, Player.CurrentExp, Player.Gold, Player.ShipFame) = (10, 900, 500, 30);
        Player.FellowInventory.AddFellow(Mira);
        ProtoFellowInfo[] heroes = [new() { fellow_id = Mira, lv = 3, exp = 20 }, new() { fellow_id = Bo, lv = 1, exp = 50 }];
        Player.BattleResult.UpdateResult(new(1), 2, 12, 50, 740, [new(30011, (int)EItemType.CONSUMABLE, 3)], heroes, 0, null, null);
        var result = Player.BattleResult;
        // Two whole levels lie between the two numbers.
        Assert.Equal((10000 - 900 + 11000 + 50, 2, 240, 0, 2), (result.DeltaExp, result.DeltaLevel, result.DeltaGolds, result.DeltaShipFame, result.Star));
        Assert.Equal((3, Mira), (Assert.Single(result.Rewards).Value.Count, Assert.Single(result.FellowExps).Id));
    }
}
