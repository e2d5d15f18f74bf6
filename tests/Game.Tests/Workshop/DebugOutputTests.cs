using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>What is read over a fight.</summary>
public sealed class DebugOutputTests : TestGame
{
    [Fact]
    public void TheBattleComesAgainBehindTheLastFighter()
    {
        RandomBattles.Prepare();
        Assert.Equal(("[1.500, 0.000, ]", "[]"), (BattleDebugOutput.GetFloatArrayStr([1.5f, 0]), BattleDebugOutput.GetFloatArrayStr([])));
        var battle = new LogicBattle(RandomBattles.FiveAgainstFive(2));
        battle.Start(1);
        battle.Update(LogicBattle.fixed_delta_time);
        // Nobody has come yet.
        Assert.Equal(3, BattleDebugOutput.ShowFighterInfo(battle.FighterMgr.AllFighters[0]).Split('\n').Length);
        while (battle.CurrentBattleField?.CurrentState != LogicBattleFieldStateType.Fighting) battle.Update(LogicBattle.fixed_delta_time);

        var shown = new BattleDebugOutput { mInfoIdx = -3 };
        Assert.StartsWith($"state:{battle.CurrentState}\tmode:", shown.Page(battle));
        foreach (var place in new[] { 1, 10 })
        {
            shown.mInfoIdx = place;
            var fighter = battle.FighterMgr.AllFighters[place - 1];
            Assert.StartsWith($"id:{fighter.Id}\tname:{fighter.Name}\twave:", shown.Page(battle));
            Assert.Contains("\tskillcd:[", shown.Page(battle));
        }
        shown.mInfoIdx = 11;
        Assert.Contains("skill lock: [", shown.Page(battle));
        battle.Clear();
    }
}
