using Velmora.Game;
using Xunit;
using static Velmora.Tables.Buff_Function_Type;
using static Velmora.Tables.SkillActionFrameEventType;

namespace Velmora.Tests;

/// <summary>
/// Small fights whose numbers were worked out by hand. A plain hit: 1000 − 200 = 800; with 200 defence beside 400 for the level a third is
/// kept off, which leaves 533.3, and a part of a point counts as a whole one.
/// </summary>
public sealed class FightTests : SmallFight
{
    const int full = 10000, hit = 534;

    PlayerActor Striker(params (string, long)[] how) => Man((SkillType.Attack1, Skill(Hit(5, how))));
    /// <summary>Casts a buff on himself when the fight begins.</summary>
    PlayerActor Carrier(int buff) => Man((SkillType.Attack1, Skill(At(0, FE_Buff, ("", buff)))));
    static void OnSelf(RoleBuffTable buff) => (buff.BuffTarget, buff.AvilablePeriod) = ((int)Target_Team_Type.Team_Type_Self, 1);

    [Fact]
    public void AHitTakesLifeAndGivesMana()
    {
        Begin([Striker()], [Man()]);
        // Its event stands at frame 5: the sixth step of the skill, which begins with the second step of the fight.
        Assert.Equal(7, Until(() => Right.Life < full));
        // Of 534 in 10000 whoever stands in front takes 61 parts as mana and 151 as rage.
        Assert.Equal((full - hit, 3, 8), (Right.Life, Right.Mana, Right.Rage));
    }

    [Theory]
    [InlineData(PlayerActor.Attr_Crit, 1, 800, 0)]                  // 533.3 × 1.5
    [InlineData(PlayerActor.Attr_ArmorPenetration, 150, 845, 0)]    // 950, of which 50 in 450 are kept off
    [InlineData(PlayerActor.Attr_Lifesteal, 100, hit, 224)]         // 534 × 100 / (3.7 + 235)
    public void AttributesOfTheStrikerCount(int attribute, float value, int damage, int absorbed)
    {
        var striker = (Person)Striker();
        striker.Attributes[attribute] = value;
        Begin([striker], [Man()]);
        Left.Life = 5000;
        Until(() => Right.Life < full);
        Assert.Equal((full - damage, 5000 + absorbed), (Right.Life, Left.Life));
    }

    [Theory]
    [InlineData(45, 54, false)]
    [InlineData(44, 54, true)]
    [InlineData(54, 64, false)]
    [InlineData(54, 65, true)]
    public void WhoeverIsTooManyLevelsBehindOnlyScratches(int own, int other, bool scratches)
    {
        var (striker, foe) = (Striker(), Man());
        (striker.Level, foe.Level) = (own, other);
        Begin([striker], [foe]);
        Until(() => Right.Life < full);
        Assert.Equal((scratches, scratches), (Right.Life == full - 1, SkillHitFighterInfo.OnlyScratches(own, other)));
    }

    [Fact]
    public void WhoeverEvadesTakesNothing()
    {
        var quick = Man();
        quick.Attributes[PlayerActor.Attr_Dodge] = 5;
        Begin([Striker()], [quick]);
        Steps(30);
        Assert.Equal((full, 1), (Right.Life, Right.Statistics!.dodgeCnt));
    }

    [Theory]
    [InlineData(0, 6000)]
    [InlineData(2500, 6250)]
    public void AHealerGivesLife(int more, int life)
    {
        var heals = Skill(skill => (skill.TargetTeamType, skill.FunctionType) = ((int)Target_Team_Type.Team_Type_Self_Team,
            (int)SkillFunctionType.FT_Cure), null,
            At(0, FE_Buff, ("", Buff(9000, Heal_Change_Percent, more, OnSelf))), At(5, FE_Attack, ("damage", -10000)));
        Begin([Man((SkillType.Attack1, heals))], [Man()]);
        Left.Life = 5000;
        Until(() => Left.Life > 5000);
        Assert.Equal(life, Left.Life);
    }

    [Fact]
    public void AShieldTakesTheBlow()
    {
        Begin([Striker()], [Carrier(Buff(9000, Shield_From_MaxLife, 500, OnSelf))]);
        Until(() => Right.Life < full);
        Assert.Equal((full - (hit - 500), 0, false), (Right.Life, Right.Mana, Right.BuffMgr.BuffList.Any(buff => !buff.HasBeenStop)));
    }

    [Fact]
    public void PoisonWorksWithEverySecond()
    {
        Begin([Striker(("buffid", Buff(3000, Life_Change_Per_Sec, 1000)))], [Man()]);
        Until(() => Right.Life < full);
        List<(int, int)> lost = [];
        var life = Right.Life;
        for (var step = 1; step <= 120; step++)
        {
            Steps(1);
            if (Right.Life != life) lost.Add((step, life - Right.Life));
            life = Right.Life;
        }
        // A tenth of the attack at once and after each second, up to the last. Whoever acts later has had his first step already.
        Assert.Equal([100, 100, 100], lost.Select(entry => entry.Item2));
        Assert.Equal((full - hit - 400, false), (Right.Life, Right.HaveBuffFunction(Life_Change_Per_Sec)));
    }

    [Fact]
    public void WhoeverIsStunnedWaits()
    {
        var strikes = Skill(Hit(30));
        Begin([Striker(("buffid", Buff(2000, UnAction, 0)))], [Man((SkillType.Attack1, strikes))]);
        Until(() => Right.CurrentStateId == FighterStateType.Vertigo);
        Assert.Null(Right.CurrentSkill);
        Assert.Equal((false, full), (Right.CanDoSkill(0), Left.Life));
        Assert.InRange(Until(() => Right.IsIdle), 59, 61);
    }

    [Fact]
    public void HitsInTheAirAreACombo()
    {
        Begin([Man((SkillType.Attack1, Skill(Hit(5, ("fly", 300)), Hit(12), Hit(19))))], [Man()]);
        Steps(30);
        // 533.3, then 1 % and 2 % more.
        Assert.Equal(full - hit - 539 - 544, Right.Life);
        Assert.Equal((2, 539f + 544), (Battle.ComboMgr.ComboCount, Battle.ComboMgr.RecentLeftComboDamageTotal));
        Steps(61);
        Assert.Equal(0, Battle.ComboMgr.ComboCount);
    }

    [Fact]
    public void OneAttackMayStrikeSeveralTimes()
    {
        Begin([Striker(("multihit", 3), ("multihitinterval", 200))], [Man()]);
        HashSet<int> lives = [];
        for (var step = 0; step < 40; step++, Steps(1)) lives.Add(Right.Life);
        Assert.Equal([full, full - 178, full - 356, full - 534], lives);
        Assert.Equal(534, Left.Statistics!.damage);
    }

    [Fact]
    public void ABulletStrikesWhereItArrives()
    {
        Rows.Put(new BulletTable { id = 700, EffectType = (int)EffectType.EffectType_Fly, LifeTime = 3000 });
        Begin([Striker(("bulletid", 700), ("rt", 2), ("rx", 100))], [Man()]);
        Until(() => Left.StateData.SkillStateData.BulletMgr.AllBullets.Count > 0);
        // 2.88 m lie between them, of which the bullet and the target each take half a metre. It flies 0.67 m in a step.
        Assert.Equal((3, full - hit), (Until(() => Right.Life < full), Right.Life));
        Steps(2);
        Assert.Empty(Left.StateData.SkillStateData.BulletMgr.AllBullets);
    }

    [Fact]
    public void WhoeverFallsIsGoneAfterAWhile()
    {
        var weak = Man();
        weak.Health = 500;
        Begin([Striker()], [weak, Man()]);
        var fallen = Right;
        Until(() => !fallen.IsAlive);
        Assert.Equal((350, FighterStateType.Die, true, 1),
            (Left.Rage, fallen.CurrentStateId, fallen.IsTargetable, Battle.FighterMgr.RightGroup.Count));
        Steps(61);
        Assert.False(fallen.IsTargetable);
        Assert.InRange(Until(() => fallen.IsDisposed), 58, 62);
        // The other one still stands, so the fight goes on.
        Steps(5);
        Assert.Equal(LogicBattleFieldStateType.Fighting, Battle.CurrentBattleField!.CurrentState);
    }

    [Fact]
    public void SomeComeBack()
    {
        var ghost = Carrier(Buff(60000, Relive_After_Dead, 5000, OnSelf));
        ((Person)ghost).Health = 500;
        Begin([Striker()], [ghost]);
        Until(() => !Right.IsAlive);
        Assert.True(Right.IsRealAlive);
        Assert.InRange(Until(() => Right.IsAlive), 90, 92);
        Assert.Equal((250, true, false), (Right.Life, Right.IsUnbeatable, Right.HaveBuffFunction(Relive_After_Dead)));
    }

    [Fact]
    public void AnUltimateSkillStopsEverybodyElse()
    {
        var poison = Buff(9000, Life_Change_Per_Sec_Max_Life, -100, OnSelf);
        var ultra = Skill(null, numbers => numbers.CostMP2 = 3000, Hit(40, ("fly", 300)), At(50, FE_Skill_End));
        Begin([Man((SkillType.Ultra, ultra))], [Carrier(poison)]);
        Steps(3);
        Left.Rage = 3000;
        Until(() => Battle.FighterMgr.SoloFighter == Left);
        var (time, life) = (Battle.CurrentBattleField!.FightingTime, Right.Life);
        Steps(39);
        Assert.Equal((0, time, life, false), (Left.Rage, Battle.CurrentBattleField.FightingTime, Right.Life, Right.CanDoSkill(0)));
        Until(() => Battle.FighterMgr.SoloFighter is null);
        Assert.Equal(life - hit, Right.Life);
    }

    /// <summary>Answers a stun with the ultimate skill.</summary>
    sealed class Stubborn : IBattleListener
    {
        void IBattleListener.OnAddBuff(Fighter fighter, BattleBuff buff) => fighter.ForceDoSkill((int)SkillType.Ultra);
    }

    [Fact]
    public void AScriptMayForceASkillInTheMiddleOfAnother()
    {
        var stuns = Skill(At(3, FE_Buff,
            ("", Buff(2000, UnAction, 0, buff => (buff.BuffTarget, buff.BuffType) = ((int)Target_Team_Type.Team_Type_Self, 4)))), Hit(10));
        Begin([Man((SkillType.Attack1, stuns), (SkillType.Ultra, Skill(null, numbers => numbers.CostMP2 = 3000, Hit(5))))],
            [Man()], new Stubborn());
        Until(() => Left.CurrentSkill is { SkillTypeID: (int)SkillType.Ultra });
        // Only the new skill strikes, and it comes to its end.
        Until(() => Left.CurrentSkill is null);
        Assert.Equal((full - hit, null), (Right.Life, Battle.FighterMgr.SoloFighter));
        Until(() => Left.IsIdle);
    }

    [Fact]
    public void TheDeadDoNotDrink()
    {
        Rows.Put(new BulletTable { id = 700, LifeTime = 1000 });
        var vampire = (Person)Striker(("bulletid", 700), ("rt", 1), ("rx", 100));
        vampire.Attributes[PlayerActor.Attr_Lifesteal] = 100;
        Begin([vampire, Man()], [Man()]);
        var fallen = Left;
        Until(() => fallen.StateData.SkillStateData.BulletMgr.AllBullets.Count > 0);
        fallen.ProcessSelfKill();
        Until(() => Right.Life < full);
        Assert.Equal((0, false), (fallen.Life, fallen.IsAlive));
    }
}
