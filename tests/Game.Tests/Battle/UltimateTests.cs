using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class UltimateTests : TestGame
{
    sealed class Witness : IBattleListener
    {
        public int Touched;
        public void OnBeHit(SkillHitFighterInfo hit) => Touched += hit.Skill.SkillTypeID == (int)SkillType.Ultra ? 1 : 0;
        public void OnCastBuff(Fighter caster, BaseSkill? skill, BuffData buff, IBattleBadge? badge) =>
            Touched += skill?.SkillTypeID == (int)SkillType.Ultra ? 1 : 0;
    }

    public UltimateTests()
    {
        RealTables.Load();
        DataMgr.Instance.GetAllMaps()[1] = MapItemData.CreateMapItems(JsonText.Read("""{ "id": 1, "battle": [{ "field": 1 }] }"""))![0];
    }

    /// <summary>Up to the moment in which the captain begins.</summary>
    static LogicBattle Ultimate(int captain, IBattleListener? witness = null)
    {
        var battle = new LogicBattle(FightStop.FiveAgainstFive(captain), witness);
        battle.Start(5);
        battle.LockAutoMode(true);
        for (var step = 0; step < 900 && battle.FighterMgr?.SoloFighter is null; step++)
        {
            if (battle.FighterMgr?.LeftCaptain is { } leader) leader.Rage = leader.MaxRage;
            battle.Update(LogicBattle.fixed_delta_time);
        }
        return battle;
    }

    [Fact]
    public void WhoeverWasPromisedAReturnStandsUpHoweverLateHeFalls()
    {
        const int aldith = 9060, hob = 9002;
        var battle = Ultimate(aldith);
        for (var step = 0; step < 200; step++) battle.Update(LogicBattle.fixed_delta_time);
        var fallen = battle.FighterMgr.LeftGroup.First(fighter => fighter.Id == hob);
        fallen.ProcessBuffHurt(fallen.Life + fallen.MaxLife);
        Assert.False(fallen.IsAlive);
        for (var step = 0; step < 200 && !fallen.IsAlive; step++) battle.Update(LogicBattle.fixed_delta_time);
        Assert.True(fallen.IsAlive);
    }

    [Fact]
    public void EveryUltimateReachesSomebody()
    {
        List<string> vain = [];
        foreach (var id in Enumerable.Range(9001, 60))
        {
            var witness = new Witness();
            var battle = Ultimate(id, witness);
            Assert.Equal(id, battle.FighterMgr!.SoloFighter?.Id);
            for (var step = 0; step < 100 && battle.FighterMgr.SoloFighter is not null; step++)
                battle.Update(LogicBattle.fixed_delta_time);
            if (witness.Touched == 0) vain.Add(battle.FighterMgr.AllFighters.First(fighter => fighter.Id == id).Actor.Name);
        }
        Assert.Empty(vain);
    }
}
