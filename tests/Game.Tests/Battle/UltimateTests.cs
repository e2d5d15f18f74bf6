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
        public void OnCastBuff(Fighter caster, BaseSkill? skill, BuffData buff, BadgeItem? badge) =>
            Touched += skill?.SkillTypeID == (int)SkillType.Ultra ? 1 : 0;
    }

    [Fact]
    public void EveryUltimateReachesSomebody()
    {
        RealTables.Load();
        DataMgr.Instance.GetAllMaps()[1] = MapItemData.CreateMapItems(JsonText.Read("""{ "id": 1, "battle": [{ "field": 1 }] }"""))![0];
        List<string> vain = [];
        foreach (var id in Enumerable.Range(9001, 60))
        {
            var witness = new Witness();
            var battle = new LogicBattle(FightStop.FiveAgainstFive(id), witness);
            battle.Start(5);
            battle.LockAutoMode(true);
            for (var step = 0; step < 900 && battle.FighterMgr?.SoloFighter is null; step++)
            {
                if (battle.FighterMgr?.LeftCaptain is { } captain) captain.Rage = captain.MaxRage;
                battle.Update(LogicBattle.fixed_delta_time);
            }
            Assert.Equal(id, battle.FighterMgr!.SoloFighter?.Id);
            for (var step = 0; step < 100 && battle.FighterMgr.SoloFighter is not null; step++) battle.Update(LogicBattle.fixed_delta_time);
            if (witness.Touched == 0) vain.Add(battle.FighterMgr.AllFighters.First(fighter => fighter.Id == id).Actor.Name);
        }
        Assert.Empty(vain);
    }

    public override void Dispose()
    {
        base.Dispose();
        DataTableMgr.Dispose();
    }
}
