using System.Numerics;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>Where fighters stand and how they are pushed, whom they choose, and what keeps them from acting.</summary>
public sealed class RuleTests : SmallFight
{
    const int front = 0, middle = 100, back = 200;

    Person In(int position) => Man(role => role.Position = position);

    [Fact]
    public void RowsSlideTogetherWhenOneHasFallen()
    {
        Begin([In(front), In(middle), In(back)], [In(front)]);
        float[] Depths() => [.. Battle.FighterMgr.AllFighters.OrderBy(fighter => fighter.InstanceId)
            .Select(fighter => MathF.Round(Battle.CurrentBattleField!.GetFighterPreferPosition(fighter).Z, 4))];
        // A single fighter stands 0.1875 behind the front of his row, and rows are 2.5 apart.
        Assert.Equal([-1.4375f, -3.9375f, -6.4375f, 1.4375f], Depths());
        Battle.FighterMgr.AllFighters.Find(fighter => fighter.IsFront && fighter.TeamSide == 0)!.ProcessSelfKill();
        // The middle row fights at 7.5 and waits; the enemy's front line reaches 2.5 and comes all the way.
        Assert.Equal([-3.9375f, -6.4375f, -1.0625f], Depths()[1..]);
        Assert.InRange(Until(() => MathF.Abs(Right.Position.Z + 1.0625f) < 0.001f), 10, 60);
    }

    [Fact]
    public void PlacesInARowFollowTheLineUp()
    {
        Begin([In(5), In(3), In(4)], [In(middle), In(middle)]);
        int[] Slots(int side) => [.. Battle.FighterMgr.AllFighters.Where(fighter => fighter.TeamSide == side)
            .OrderBy(fighter => fighter.InstanceId).Select(fighter => fighter.SlotIndexOfBlock)];
        Assert.Equal([4, 2, 3], Slots(0));
        Assert.Equal([3, 4], Slots(1).Order());
    }

    [Theory]
    [InlineData(5, 0, 8, 0.625f, 0)]        // 5² / 40, in a quarter of a second
    [InlineData(0, 10, 30, 0, 5)]           // 10² / 20 at the top
    [InlineData(3, 10, 30, 3, 5)]           // the air brakes nobody
    public void AHitMovesWhoeverItStrikes(float away, float up, int steps, float far, float high)
    {
        Begin([In(front)], [In(front)]);
        var start = Right.Position;
        Right.PassiveMove.BeHitMove(new(0, up, away), 0, autoAddUpStrength: false, fixInField: false);
        for (var step = 0; step < steps; step++) Right.PassiveMove.Update(LogicBattle.fixed_delta_time);
        Assert.Equal(new Vector3(0, high, far), Vector3.Round((Right.Position - start) * 1000) / 1000);
    }

    [Fact]
    public void TheNearestIsStruckUnlessTheRulesPreferAnother()
    {
        int Strike(params int[] rules) => Skill(skill => skill.SelectTargetRule = rules, null, Hit(1));
        foreach (var (rules, struck) in new (int[], int)[]
        {
            ([], 2), ([(int)Target_Select_Rule.Target_Select_Rule_B_First], 3), ([(int)Target_Select_Rule.Target_Select_Rule_Hp_Less], 1),
            // Nobody here is a boss, so the next rule decides.
            ([(int)Target_Select_Rule.Target_Select_Rule_Boss, (int)Target_Select_Rule.Target_Select_Rule_Farest], 3),
        })
        {
            var weak = In(middle);
            weak.Health = 9000;
            Begin([Man((SkillType.Attack1, Strike(rules)))], [weak, In(front), In(back)]);
            Until(() => Left.CurrentSkillTarget is not null);
            Assert.Equal(struck, Left.CurrentSkillTarget!.InstanceId);
        }
    }

    [Fact]
    public void SkillsLockEachOther()
    {
        var locks = new SkillLockManager();
        var skill = Man((SkillType.Advance, Skill(null, numbers => numbers.MutexLock = "[[2,0,1500],[1,1,300]]"))).AdvanceSkill!;
        locks.Lock(0, skill.SkillLocks);
        Assert.Equal([(false, false), (true, true), (true, false)],
            new[] { 0, 2, 4 }.Select(type => (locks.IsLocked(0, type), locks.IsLocked(1, type))));
        locks.Update(0.5f);
        locks.LockLevel(2, 0, 0.2f);
        Assert.Equal((1f, false), (MathF.Round(locks.LeftTeamLocks[2], 3), locks.IsLocked(0, 2)));
        // What cannot be read locks nothing.
        foreach (var (text, kept) in new[] { ("[[7,0,1500]]", 0), ("[[1]]", 0), ("no", 0), ("5", 0), ("[[7,0,1500],[1],[2,0,500]]", 1) })
            Assert.Equal(kept, Man((SkillType.Advance, Skill(null, numbers => numbers.MutexLock = text))).AdvanceSkill!.SkillLocks.Length);
    }

    [Fact]
    public void ABuffMayAskForLittleLife()
    {
        var rage = Buff(60000, Buff_Function_Type.Attack_Change_Percent, 5000,
            buff => (buff.BuffTarget, buff.Limitation) = ((int)Target_Team_Type.Team_Type_Self, """{ "6": 3000 }"""));
        var giant = Man((SkillType.Attack1, Skill(At(0, SkillActionFrameEventType.FE_Buff, ("", rage)))));
        // Three tenths of so much life do not fit into 32 bits on the way.
        giant.Health = 2_000_000_000;
        Begin([giant], [In(front)]);
        Steps(10);
        Assert.Equal(1000, Left.Attack);
        Left.Life = 600_000_000;
        Assert.Equal(1500, Left.Attack);
    }
}
