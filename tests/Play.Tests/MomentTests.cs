using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class MomentTests : Playing
{
    static LogicBattle Battle => BattleSystemNew.Instance!.Battle!;
    static Fighter Hero(int id) => Battle.FighterMgr.AllFighters.Find(fighter => fighter.Id == id)!;
    static int Casts(int hero, SkillType skill) =>
        Battle.BattleStatistics!.GetFighterStatistics(Hero(hero)).skillStatistics[(int)skill].cnt;
    static Node? Lesson(string part) => BattleLead.Instance?.Node.Find(part) is { IsActive: true } found ? found : null;

    static bool IsInSight(Node part)
    {
        var seen = BattleCamera.Instance!.RealCamera.ToViewport(part.Position);
        var speaker = Interface.OnCanvas(Lesson("GrpTooltip")!);
        return seen is { X: > 0 and < 1, Y: > 0 and < 1 } && !speaker.Contains(seen.X * Drawing.Width, (1 - seen.Y) * Drawing.Height);
    }

    /// <summary>The camera needs it, also while the fight stands still.</summary>
    static System.Collections.IEnumerator Moment() { yield return Wait.RealSeconds(2); }
    static System.Collections.IEnumerator Frames(int count) { for (var i = 0; i < count; i++) yield return null; }

    [Fact]
    public void TheUltimateThatANewcomerIsTaughtEndsTheFight()
    {
        BeginAs("Perch");
        Play(Hand.Tap("BtnSail"), Hand.Tap("GrpEnemyInfo/BtnBattleBegainAnime/BtnBattleBegain"));
        Play(Until(() => Lesson("GrpTooltip") is not null));
        // The server believes in no fight that is over at once, and a quick machine plays this one in three seconds.
        PassTime(TimeSpan.FromMinutes(1));
        for (var lesson = 1; lesson <= 3; lesson++)
        {
            Play(Until(() => Lesson("GrpTooltip") is not null));
            Assert.Null(Hand.Find("BattleSkipUIPage"));
            Lesson("bgGrid/area")!.Get<Button>()!.Click();
            Play(Until(() => Lesson("GrpTooltip") is null));
        }
        var foe = Battle.FighterMgr.RightGroup[0];
        Play(Until(() => !foe.IsAlive));
        Assert.Equal(1, Casts(9001, SkillType.Ultra));
        Assert.Equal((int)SkillType.Ultra, Hero(9001).CurrentSkill?.SkillTypeID);
        Play(Hand.Tap("BattleEndVictoryPage/BtnBack"), Until(() => BattleSystemNew.Instance is null));
        Assert.Empty(Failures);
    }

    [Fact]
    public void ABarrelIsStoppedByWhoeverIsTaughtToAndThatFightProvesNothing()
    {
        BeginAs("Dab");
        BattleShareData.LoadAndStart(10001, 1000105);
        Play(Hand.Fighting(), Until(() => Lesson("GrpTooltip") is not null || !BattleShareData.IsFighting));
        Assert.NotNull(Lesson("GrpTooltip"));
        var bully = Hero(8002);
        Assert.Equal((int)SkillType.Advance, bully.CurrentSkill?.SkillTypeID);
        // Whoever speaks of his blow hides neither him nor the club that he has lifted.
        Play(Moment());
        foreach (var part in (string[])["Eyes", "WeaponR"])
            Assert.True(IsInSight(QivHelper.SearchFirstInChildrenByName(bully.Ctrl!.Node, part)!), part);
        Lesson("bgGrid/area")!.Get<Button>()!.Click();
        Play(Until(() => Casts(9001, SkillType.Ultra) > 0));
        Assert.Null(bully.CurrentSkill);
        LogicBattleRecorder.LastBattleVerifyParam = "of another fight";
        Play(Until(() => Battle.CurrentState == LogicBattleStateType.End));
        Assert.Null(LogicBattleRecorder.LastBattleVerifyParam);
        Assert.Empty(Failures);
    }

    [Fact]
    public void ALessonThatIsLeftDoesNotGoOnInTheNextFight()
    {
        BeginAs("Ling");
        BattleShareData.LoadAndStart(10001, 1000105);
        Play(Until(() => BattleLead.Instance is { GuideScript.Length: > 0 }));
        BattleShareData.QuitBattle(0);
        Play(Until(() => BattleSystemNew.Instance is null), Hand.Home());
        // A Barrel Bully stands there too.
        BattleShareData.LoadAndStart(10001, 1000104);
        Play(Hand.Fighting(3));
        Assert.False(Battle.Recorder.IsMeddledWith);
    }

    [Fact]
    public void TheFirstFightTeachesCanBeSkippedAndUltimatesGiveTheScreenBack()
    {
        // He has learnt it with another captain.
        World.Platform.Preferences.Set("knows_fights", "1");
        BeginAs("Pike");

        // The offer to skip it is not taken along into another fight.
        Play(Hand.Tap("BtnSail"), Hand.Tap("GrpEnemyInfo/BtnBattleBegainAnime/BtnBattleBegain"), Hand.See("BattleSkipUIPage/bg"));
        BattleShareData.QuitBattle(0);
        Play(Hand.See(UIPageIDs.PAGE_ID_DUNGEON_SCENE));
        BattleShareData.LoadAndStart(FightStop.FiveAgainstFive());
        Play(Hand.Fighting(3));
        Assert.Null(Hand.Find("BattleSkipUIPage"));
        Play(Hand.Home(), Hand.Tap("BtnSail"), Hand.Tap("GrpEnemyInfo/BtnBattleBegainAnime/BtnBattleBegain"));

        // Hob's skill is pointed at; the fight waits for the touch, and then he strikes.
        Play(Until(() => Lesson("GrpTooltip") is not null));
        var step = Battle.FrameCount;
        Play(Frames(10));
        Assert.Equal((step, 0), (Battle.FrameCount, Casts(9002, SkillType.Advance)));
        Lesson("bgGrid/area")!.Get<Button>()!.Click();
        Play(Until(() => Casts(9002, SkillType.Advance) > 0));

        // Whoever knows all this leaves it, and has won. The server believes in no fight that is over at once.
        PassTime(TimeSpan.FromMinutes(1));
        Play(Hand.Tap("BattleSkipUIPage/bg"), Hand.Tap("BattleEndVictoryPage/BtnBack"), Until(() => BattleSystemNew.Instance is null));
        Assert.Equal(1, Player.SceneMgr.CurSceneItem!.DungeonItems[0].HasPassed);

        BattleShareData.LoadAndStart(FightStop.FiveAgainstFive());
        Play(Hand.Fighting());
        Battle.UnlockAutoMode(true);
        Play(Until(() =>
        {
            Hero(9001).Rage = Hero(9001).MaxRage;
            return World.Scenes.FindActive("ShowSSkill") is not null;
        }));
        Assert.True(Battle.IsPaused && !BattleSystemNew.Instance!.IsBattleUIShow);
        Play(Frames(20));
        World.Scenes.FindActive("ShowSSkill/Front/Skip")!.Get<Button>()!.Click();
        Play(Until(() => World.Scenes.FindActive("ShowSSkill") is null),
            Until(() => !Battle.IsPaused && BattleSystemNew.Instance!.IsBattleUIShow));

        // A curtain that falls for a moment opens by itself.
        var camera = BattleCamera.Instance!;
        camera.PlayBattleTransition();
        Play(Until(() => camera.CurrentBattleTransionState == BattleTransitionState.BTS_In),
            Until(() => camera is { CurrentBattleTransionState: BattleTransitionState.BTS_None, IsBlack: false }));
        BattleShareData.QuitBattle(1);
        Play(Hand.See("MainCityUIScreen/Dock"));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverLeapsForHisUltimateKeepsHisHeadInThePicture()
    {
        BeginAs("Sight");
        List<string> lost = [];
        foreach (var hero in Enumerable.Range(9001, 60).Select(id => PlayerActor.CreatePlayerActor(id, 30)))
        {
            var look = UltimateLook.Of(hero.ID);
            Load<Template> template = look.Page.For(null);
            Load<Node> model = Load.Model("monster/" + hero.AvatarData!.prefab.ToLowerInvariant(), hero.AvatarData.prefab).For(null);
            Play(Until(() => template.Done && model.Done));
            var page = template.Result!.Root.Copy(null);
            look.Fill(page, () => model.Result!.Copy(null), hero.Name, "", "", mirrored: false, []);
            // At first a strip shows his eyes alone.
            Play(Until(() => page.Find("Front/Eyes") is { IsActive: false }));
            var portrait = World.Scenes.FindActive("Portrait")!;
            var (camera, eyes) = (portrait.Below<Camera>().Single(), QivHelper.SearchFirstInChildrenByName(portrait, "Eyes")!);
            var highest = 0f;
            for (; QivHelper.IsPlayingAnim(page, ignoreRepeatMotion: true); PeacefulFrame())
                highest = MathF.Max(highest, camera.ToViewport(eyes.Position).Y);
            if (highest is < 0.4f or > 0.85f) lost.Add($"{hero.Name}: {highest:0.00}");
            page.Destroy();
            model.Result!.Destroy();
        }
        Assert.Empty(lost);
    }
}

/// <summary>Somebody whose crew is a match for a boss.</summary>
public sealed class BossTests() : Playing(level: 12)
{
    [Fact]
    public void ABossWarnsOfHisWorstAndHitsInARowAreWorthMore()
    {
        BeginAs("Bream");
        Play(MomentStops.Boss());
        var boss = BattleSystemNew.Instance!.Battle!.FighterMgr.RightGroup.Find(fighter => fighter.Actor.IsBoss)!;
        Assert.Equal(boss.Actor.UltraSkill!.SkillName,
            World.Scenes.FindActive("BossComeUIPage/GrpAnim/GrpRightU/Name")!.Get<Label>()!.Text);
        Play(MomentStops.Combo());
        // He has come with the last wave, and the banner has said so.
        Assert.True(Hand.Find("BattleUIScreen")!.Find("BattleTimes/GrpBattleThird")!.Active);
        Assert.True(int.Parse(Text("Fight/Hurt/Lbl_HurtNum").TrimEnd('%')) > 100);
        // Whoever tries again knows him, and needn't read it all once more.
        Play(MomentStops.Boss());
        var page = World.Scenes.FindActive("BossComeUIPage")!;
        page.Find("ImgBackground")!.Get<Button>()!.Click();
        World.Step(1);
        Assert.False(page.IsAlive);
        Assert.Empty(Failures);
    }
}
