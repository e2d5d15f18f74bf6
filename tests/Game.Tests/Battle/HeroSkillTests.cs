using Velmora.Game;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

/// <summary>The skills of the real heroes do what their words say.</summary>
public sealed class HeroSkillTests : IDisposable
{
    const int fenna = 9001, hob = 9002, tansy = 9003, crumb = 9004, ambrose = 9005, clackett = 9006, sabeth = 9007,
        bess = 9012, dunstan = 9013, ysolt = 9014, poultice = 9016, oakum = 9027;

    readonly RealFights setting = new();
    readonly Ears ears = new();
    LogicBattle battle = null!;

    sealed class Ears : IBattleListener
    {
        public readonly List<BattleBuff> Buffs = [];
        public void OnAddBuff(Fighter fighter, BattleBuff buff) => Buffs.Add(buff);
    }

    /// <summary>The first of each side leads. Nobody acts unless he is told to.</summary>
    void Begin(int[] left, int[] right, int seed = 1, int skills = 1, int badge = 0)
    {
        PlayerActor Hero(int id)
        {
            var hero = PlayerActor.CreatePlayerActor(id, 40);
            hero.Quality = 8;
            if (badge > 0) hero.BadgeItem = new(badge, id, 0);
            foreach (var skill in hero.SkillInSeq) skill!.Level = skills;
            return hero;
        }
        FighterAi.global_ai_disable_by_external = true;
        battle = new(new LogicBattleStartInfo(10001, 1000101, [.. left.Select(Hero)], [.. right.Select(Hero)], left[0], right[0],
            offline: true, 0, 0), ears);
        battle.Start(seed);
        for (var i = 0; i < 900 && battle.CurrentBattleField?.CurrentState != LogicBattleFieldStateType.Fighting; i++) Steps(1);
        Steps(10);
    }
    void Steps(int count) { while (count-- > 0) battle.Update(LogicBattle.fixed_delta_time); }
    Fighter Own(int id) => battle.FighterMgr.GetFighterByID(id, 0, 0)!;
    Fighter Foe(int id) => battle.FighterMgr.GetFighterByID(id, 1, 0)!;
    void Cast(Fighter who, SkillType skill, int steps = 75)
    {
        Assert.True(who.ForceDoSkill((int)skill));
        Steps(steps);
    }

    [Fact]
    public void AHealBringsFocusAndCourage()
    {
        Begin([fenna, crumb], [hob]);
        (Own(crumb).Mana, Own(fenna).Rage) = (500, 500);
        Cast(Own(crumb), SkillType.Auto1);
        Assert.Equal((560, 540), (Own(crumb).Mana, Own(fenna).Rage));
    }

    [Fact]
    public void AnUltimateThatHealsAllAlliesHealsItsCasterToo()
    {
        Begin([crumb, hob], [fenna]);
        (Own(crumb).Life, Own(hob).Life) = (100, 100);
        Cast(Own(crumb), SkillType.Ultra);
        Assert.InRange(Own(crumb).Life, Own(hob).Life / 2, Own(hob).Life * 2);
    }

    [Fact]
    public void AnAnswerToHitsIsThereInEveryFightAndComesInSome()
    {
        const int fights = 20;
        var answers = 0;
        for (var seed = 1; seed <= fights; seed++)
        {
            Begin([clackett], [tansy], seed);
            Assert.True(Own(clackett).HaveBuffFunction(Buff_Function_Type.BeHit_Random_Trigger));
            // Only who is at work answers.
            Cast(Foe(tansy), SkillType.Attack1, 10);
            Cast(Own(clackett), SkillType.Advance, 30);
            if (ears.Buffs.Exists(buff => buff.AttachFighter == Foe(tansy) && buff.Skill?.SkillTypeID == (int)SkillType.Auto2)) answers++;
        }
        Assert.InRange(answers, 1, fights / 2);
    }

    [Theory]
    [InlineData(fenna, SkillType.Advance, Position_Type.Position_Front, new[] { hob, clackett, dunstan, tansy, crumb })]
    [InlineData(sabeth, SkillType.Advance, Position_Type.Position_Back, new[] { hob, clackett, dunstan, ambrose, tansy })]
    public void WhatIsMeantForARowStrikesNobodyBesideIt(int hero, SkillType skill, Position_Type row, int[] foes)
    {
        Begin([hero], foes);
        Cast(Own(hero), skill);
        Assert.Equal(foes.Where(id => Foe(id).PositionType == row), foes.Where(id => Foe(id).LostLifePercent > 0));
    }

    [Fact]
    public void WhatReachesThoseCloseByStrikesWhoStandsBesideTheTarget()
    {
        int[] foes = [hob, clackett, dunstan];
        Begin([fenna, tansy], foes);
        Cast(Own(tansy), SkillType.Advance);
        Assert.Equal([hob, clackett], foes.Where(id => Foe(id).LostLifePercent > 0));
    }

    [Theory]
    [InlineData(poultice, dunstan, hob, "freed of an ill")]
    [InlineData(ambrose, bess, bess, "stripped of a boon")]
    public void WhatTakesAwayOneOfSeveralSaysSo(int hero, int giver, int carrier, string words)
    {
        Begin([hob, hero], [giver]);
        Cast(Foe(giver), SkillType.Ultra);
        var before = (Own(carrier) ?? Foe(carrier)).BuffMgr.BuffList.Where(buff => buff.BuffType > 0).ToArray();
        Cast(Own(hero), SkillType.Ultra);
        Assert.True(before.Length > 1 && before.Count(buff => buff.HasBeenStop) == 1);
        Assert.Contains(words, Own(hero).Skills[(int)SkillType.Ultra]!.SkillDataInfo.skillDesc);
    }

    [Fact]
    public void WhoIsTauntedStillShieldsTheMostWoundedAlly()
    {
        Begin([hob, tansy], [oakum]);
        Cast(Foe(oakum), SkillType.Advance, 25);
        Own(tansy).Life /= 4;
        // A skill that is forced would free him of the taunt.
        Own(hob).ArrangeManualSkill((int)SkillType.Auto2);
        for (var i = 0; i < 100 && Own(hob).CurrentSkill is null; i++) Steps(1);
        Assert.Same(Foe(oakum), Own(hob).CurrentSkillTarget);
        ears.Buffs.Clear();
        Steps(30);
        Assert.Equal(tansy, Assert.Single(ears.Buffs).AttachFighter.Id);
    }

    [Theory]
    [InlineData(bess, SkillType.Auto2, 400), InlineData(ysolt, SkillType.Auto2, 440), InlineData(bess, SkillType.Advance, 200)]
    public void CourageThatIsGainedGoesToTheCaptainAlone(int hero, SkillType skill, int gain)
    {
        Begin([fenna, hero, hob], [hob]);
        Own(hob).Life /= 2;
        var before = battle.FighterMgr.LeftGroup.ToDictionary(one => one.Id, one => one.Rage);
        Cast(Own(hero), skill);
        int Gained(int id) => Own(id).Rage - before[id];
        Assert.Equal((gain, 0, 0), (Gained(fenna), Gained(hero), Gained(hob)));
    }

    [Fact]
    public void TheCourageOfABadgeGoesToTheCaptainAlone()
    {
        const int loudWhistle = 31501;
        Begin([fenna, hob], [hob], badge: loudWhistle);
        Assert.Equal((120, 0), (Own(fenna).Rage, Own(hob).Rage));
    }

    [Fact]
    public void LevelsLengthenWhatHasNoStrength()
    {
        Begin([ambrose], [hob], skills: 21);
        Cast(Own(ambrose), SkillType.Auto1, 30);
        Assert.Equal(3.6f, ears.Buffs[^1].MaxTime, 0.01f);
        Assert.Contains("last longer", Own(ambrose).Skills[(int)SkillType.Auto1]!.SkillDataInfo.skillDesc);
    }

    public void Dispose() => setting.Dispose();
}
