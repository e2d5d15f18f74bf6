using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.GameEventIDs;
using static Velmora.Game.Listening;

namespace Velmora.Tests;

/// <summary>A battle as it is shown, on an empty map with a camera and models that are boxes.</summary>
public sealed class ViewTests : ResourceTest
{
    const int seed = 5;
    const string box = "<page><box name='Thing'/></page>";

    static readonly int[] strikers = [9006, 9014, 9026, 9033, 9035, 9036, 9039, 9041, 9050, 9053];

    readonly BattleView view;

    public ViewTests()
    {
        RealTables.Load();
        // One of the ten has a model, and one of the effects is there: the rest must hold nobody up.
        packages.Add("map_scene/meadow",
            "scenes/meadow.xml=<page><box name='CameraContainer'><box name='Camera'><Camera/></box></box></page>",
            $"scenes/cave.xml={box}")
            .Add("monster/skin9001", $"Skin9001.xml={box}").Add("fight-effect", $"Fx_Hurt1.xml={box}");
        foreach (var striker in strikers) packages.Add($"monster/skin{striker}", $"Skin{striker}.xml={box}");
        Begin();
        DataMgr.Instance.GetAllMaps()[1] = MapItemData.CreateMapItems(
            JsonText.Read("""
                { "id": 1, "levelname": "meadow", "battle": [{ "field": 1 }, { "field": 1, "interlude": { "type": 4, "accy": "9" } }] }
                """))![0];
        view = new Node("Battle").Add<BattleView>();
    }

    LogicBattle Battle => view.Battle!;
    Fighter Hero => Battle.FighterMgr.AllFighters.First(fighter => fighter.Id == 9001);

    void Fight(LogicBattleStartInfo? info = null)
    {
        view.Begin(info ?? FightStop.FiveAgainstFive(), seed);
        Battle.LockAutoMode(true);
        Until(() => Battle.CurrentBattleField is { CurrentState: LogicBattleFieldStateType.Fighting });
    }

    static string End(LogicBattle battle) =>
        $"{battle.BattleScore}: " + string.Join(' ', battle.FighterMgr.AllFighters.Select(fighter => $"{fighter.Life}/{fighter.MaxLife}"));

    [Fact]
    public void WhoeverWatchesABattleChangesNothing()
    {
        var alone = new LogicBattle(FightStop.FiveAgainstFive());
        alone.Start(seed);
        while (alone.CurrentState != LogicBattleStateType.End) alone.Update(LogicBattle.fixed_delta_time);

        Fight();
        var (hurts, outside) = (0, 0);
        Listen(this, EID_FIGHTER_HURT, _ => hurts++);
        // Great moments stop the fight in the middle of a step, and players pause it.
        Listen(this, EID_BATTLE_NEW_ENTER_SKILL, e =>
        {
            if (e[1] is BaseSkill { SkillTypeID: >= (int)SkillType.Advance }) view.Perform("a moment", Borrowed.Fight, 0.2f, Moment());
        });
        static System.Collections.IEnumerator Moment() { yield return Wait.RealSeconds(0.1f); }
        var camera = BattleCamera.Instance!;
        for (var frame = 0; Battle.CurrentState == LogicBattleStateType.Battle && frame < 6000; frame++)
        {
            view.DoPause(frame % 100 > 95);
            Frames();
            if (Battle.CurrentBattleField is { CurrentState: LogicBattleFieldStateType.Fighting, FightingTime: > 2 })
                outside += Battle.FighterMgr.Fighters.Count(fighter => fighter.Ctrl!.IsVisible
                    && camera.RealCamera.ToViewport(fighter.Ctrl!.Node.Position) is not { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 });
        }
        view.DoPause(false);
        Until(() => Battle.CurrentState == LogicBattleStateType.End);
        Assert.Equal(End(alone), End(Battle));
        Assert.True(hurts > 20 && outside == 0, $"{hurts} hurts, {outside} times outside of the picture");

        view.End();
        Frames(3);
        Assert.True(view.Node.Children.Count == 0 && World.Scenes.Find("meadow") is null && World.Clock.Scale == 1
            && BattleCamera.Instance is null);
    }

    /// <summary>Whatever rule places them: they touch, hide no striker, never tremble, and nobody is suddenly elsewhere.</summary>
    [Fact]
    public void WhoeverStrikesWithHisHandsIsSeenBesideHisFoeAndStandsStillThere()
    {
        const int blow = 14, frames = 400;
        const float visible = 0.01f, leaning = 0.7f, shoulder = 0.4f;
        var people = strikers.Select(hero => PlayerActor.CreatePlayerActor(hero, 30)).ToArray();
        Fight(new(0, 1, people[..5], people[5..], offline: true));
        Dictionary<Fighter, (Vector3 Place, Vector3 Way)> before = [];
        List<float> blows = [], ways = [];
        var (turns, hidden) = (0, 0);
        for (var frame = 0; frame < frames; frame++)
        {
            Frames();
            foreach (var one in Battle.FighterMgr.Fighters)
            {
                var place = one.Ctrl!.Node.Position;
                if (one.CurrentStateId is not (FighterStateType.Idle or FighterStateType.Attack)) { before.Remove(one); continue; }
                if (before.TryGetValue(one, out var last) && place - last.Place is var way)
                {
                    ways.Add(way.Length());
                    if (Vector3.Dot(way, last.Way) < 0 && MathF.Min(way.Length(), last.Way.Length()) > visible) turns++;
                    before[one] = (place, way);
                }
                else before[one] = (place, default);
                if (one is { CurrentSkill.IsNormalAttack: true, StateData.SkillStateData: { Frame: blow, TargetFighter: { } foe } }
                    && foe.CurrentStateId is FighterStateType.Idle or FighterStateType.Attack)
                {
                    blows.Add(Vector3.Distance(place, foe.SeenPlace));
                    var head = place + Vector3.Normalize(foe.SeenPlace - place) * leaning;
                    if (Battle.FighterMgr.Fighters.Exists(other => other != one && other != foe && Hides(other.SeenPlace - head))) hidden++;
                }
            }
        }
        bool Hides(Vector3 way) => BattleCamera.Instance is { } camera && Vector3.Dot(way, camera.Forward) < -visible
            && MathF.Abs(Vector3.Dot(way, camera.Right)) < shoulder;
        var told = $"{blows.Count} blows, {hidden} of them hidden, {blows.Average():0.0} and at most {blows.Max():0.0} m away; "
            + $"{turns} sudden turns; up to {ways.Max():0.00} m in a frame";
        Assert.True(blows.Count > 10 && blows.Average() < 3 && blows.Max() < 5 && hidden < blows.Count / 20, told);
        Assert.True(turns < 50 && ways.Max() < 0.8f, told);
    }

    /// <summary>Nobody lies before the captain in his great moment, and afterwards everybody has what he had.</summary>
    [Fact]
    public void AnUltimateHidesTheFallenAndTheBoonsOfOthersOnlyForItsTime()
    {
        const int sunwarm = 32005;
        var people = strikers.Select(hero => PlayerActor.CreatePlayerActor(hero, 30)).ToArray();
        Fight(new(0, 1, [PlayerActor.CreatePlayerActor(9001, 30), .. people[..4]], people[5..], 9001, 0, offline: true, 0, 0));
        var (mate, fallen) = (Battle.FighterMgr.LeftGroup.First(fighter => fighter != Hero), Battle.FighterMgr.RightGroup[0]);
        mate.BuffMgr.AddBuff(null, null, sunwarm, null, 0);
        fallen.ProcessSelfKill();
        Hero.Rage = Hero.MaxRage;
        bool IsBoonSeen() => mate.BuffMgr.BuffList.Single(buff => buff.BuffId == sunwarm) is { IsHide: false };

        Until(() => !mate.IsVisible);
        Assert.False(fallen.IsVisible || IsBoonSeen());
        Until(() => Battle.FighterMgr.SoloFighter is null);
        Assert.True(mate.IsVisible && fallen.IsVisible && IsBoonSeen());
    }

    [Fact]
    public void TheCameraFliesToTheNextFieldBeforeAnybodyFightsThere()
    {
        Fight();
        var (camera, highest) = (BattleCamera.Instance!, 0f);
        camera.SetCamera(camera.Node.Position + Vector3.UnitZ * 5, camera.Node.Angles, 35);
        foreach (var foe in Battle.FighterMgr.RightGroup.ToArray()) foe.ProcessSelfKill();
        Until(() => camera.IsDoingSpecialCamera);
        var start = camera.Node.Position.Y;
        for (; camera.IsDoingSpecialCamera; Frames())
        {
            highest = MathF.Max(highest, camera.Node.Position.Y - start);
            Assert.True(Battle.CurrentBattleField is { BattleIdx: 1, CurrentState: <= LogicBattleFieldStateType.Interlude });
        }
        Assert.True(highest > 0.001f);
        Until(() => Battle.CurrentState == LogicBattleStateType.End);
    }

    [Fact]
    public void TheCameraStandsBesideWhatItIsToldToLookAt()
    {
        Fight();
        var camera = BattleCamera.Instance!;
        Vector3 focus = new(1, 2, 3), ahead = new(0, 0, 1), near = new(5, 3, 4), far = new(11, 3, 4);
        camera.SetCameraLookAt(focus, ahead, distance: 4, rightOffset: 1, upOffset: 1, fov: 40);
        Assert.True(QivHelper.FEqual(near, camera.Node.Position, 0.001f), $"{camera.Node.Position}");
        camera.TweenToLookAt(focus, ahead, 10, 1, 1, 40, tweenSpeedRate: 1);
        Until(() => !camera.IsDoingSpecialCamera);
        Assert.True(QivHelper.FEqual(far, camera.Node.Position, 0.01f), $"{camera.Node.Position}");

        // Whoever changes the place sees it anew, and the fight goes on there.
        view.Scenery!.ReloadSceneOnly();
        Until(() => BattleCamera.Instance is { } now && now != camera);
        Until(() => Battle.CurrentState == LogicBattleStateType.End);
    }

    [Fact]
    public void WhatIsMissingNamesItselfAndTheFightGoesOn()
    {
        using var log = new Said();
        Fight();
        BattleCamera.Instance!.PlayFbxAnim(Hero.Ctrl!.Node, "NoClip", 0, "", "", smoothIn: false);
        Hero.Ctrl!.PlayFullScreenEffect("NoScene", 1, follow: false, hideSelf: false);
        Hero.Ctrl!.SetFaceLook(AvatarFaceLook.FaceLook_Rage);
        ((IBattleListener)view).OnEnterSkill(Hero, Hero.Actor.UltraSkill!);
        GoesOn();

        DataMgr.Instance.GetMapItemData(1)!.levelname = "cave";
        Fight();
        GoesOn();
        Assert.All(["NoClip", "NoScene", $"The ultimate of {Hero.Actor.Name}", "cave"], missing => Assert.Contains(missing, log.Text));

        void GoesOn()
        {
            var step = Battle.FrameCount;
            Frames(10);
            Assert.InRange(Battle.FrameCount, step + 5, int.MaxValue);
        }
    }

    [Fact]
    public void EffectsEndWithTheirTimeAndTheirOwners()
    {
        Fight();
        const int hit = (int)CommonEffectID.CommonEffectID_CommonBeHurt1;
        var (effects, node) = (EffectManager.Instance, Hero.Ctrl!.Node);
        effects.Clear();
        Assert.Equal(-1, effects.PlayEffect(999999, Hero, Hero));
        for (var i = 0; i < 17; i++) Assert.True(effects.PlayEffect(hit, Hero, Hero) > 0);
        Assert.Equal((15, 15), (effects.GetOwnerEffectCount(node, hit), effects.GetTargetEffectCount(node, hit)));

        // Held still they don't grow older.
        effects.PauseEffectOfOwnerFighter(Hero);
        effects.Update(5);
        Assert.Equal(15, effects.GetOwnerEffectCount(node, hit));
        effects.ResumeEffectOfOwnerFighter(Hero);
        effects.Update(5);
        Assert.Equal(0, effects.GetOwnerEffectCount(node, hit));

        // What a skill has begun ends with it, however much time it had left.
        Do(SkillActionFrameEventType.FE_PlayEffect, ("1", hit));
        Assert.Equal(1, effects.GetOwnerEffectCount(node, hit));
        ((IBattleListener)view).OnLeaveSkill(Hero, Hero.Actor.UltraSkill!);
        Assert.Equal(0, effects.GetOwnerEffectCount(node, hit));

        effects.PlayEffect(hit, Hero, Hero);
        Hero.Dispose(true);
        Assert.Equal(0, effects.GetOwnerEffectCount(node, hit));
    }

    void Do(SkillActionFrameEventType what, params (string Name, long Value)[] with) =>
        ((IBattleListener)view).OnSkillEvent(Hero, new(0)
        {
            eventType = what,
            paramerters = [.. with.Select(one => new FrameEventParam { name = one.Name, nValue = one.Value }),
                new() { name = "node", sValue = "Thing" }],
        }, Battle.FighterMgr.RightGroup[0]);

    [Fact]
    public void AWeaponPointsAtItsTargetWithTheAxisThatItIsTold()
    {
        Fight();
        Battle.IsPaused = true;
        var weapon = QivHelper.SearchFirstInChildrenByName(Hero.Ctrl!.Node, "Thing")!;
        var target = Battle.FighterMgr.RightGroup[0].Ctrl!.Node;
        foreach (var (forward, up, points, rises) in new[] { (0, 0, Vector3.UnitZ, Vector3.UnitY), (1, 0, Vector3.UnitX, Vector3.UnitY),
            (2, 3, Vector3.UnitY, Vector3.UnitZ) })
        {
            Do(SkillActionFrameEventType.FE_Weapon_Rotate_To_Target, ("forward", forward), ("up", up));
            Frames();
            var there = Vector3.Normalize(target.Position + Vector3.UnitY - weapon.Position);
            Assert.True(Vector3.Dot(there, Vector3.Transform(points, weapon.Rotation)) > 0.999f, $"axis {forward}");
            Assert.True(Vector3.Transform(rises, weapon.Rotation).Y > 0, $"axis {up}");
        }
    }

    static Node Words()
    {
        var layer = PageReader.Read("words", """
            <page><box name="Item"><box name="MoveHolder"><box name="BloodBarGreen"/></box>
              <box name="FlyWord"><box name="AttackRedWord"><label><Group/></label></box><box name="Treatment"><label/></box></box>
            </box></page>
            """).Root.Copy();
        layer.Add<BattleFlyWord>();
        return layer;
    }

    [Fact]
    public void NumbersOverOneFighterCanAllBeRead()
    {
        Fight();
        Battle.IsPaused = true;
        var layer = Words();
        Frames();
        for (var i = 0; i < 4; i++) layer.Get<BattleFlyWord>()!.FlyWord(Hero, FlywordType.AttackHurt, "1234", 1.5f, null);
        Frames(10);
        var heights = layer.Below<FighterFlyWord>().Select(word => word.Node.NeedBox().Place.Y).Order().ToArray();
        var apart = layer.Below<Label>().First().FontSize / 2;
        for (var i = 1; i < heights.Length; i++) Assert.True(heights[i] - heights[i - 1] > apart, string.Join(' ', heights));
        Assert.Equal(4, heights.Length);
    }

    [Fact]
    public void WordsOfOneFighterFollowEachOtherAndTheOldestMakesRoom()
    {
        Fight();
        Battle.IsPaused = true;
        var layer = Words();
        Frames();
        string Seen() => string.Join(' ', layer.Below<FighterFlyWord>().Select(word => word.Node.Below<Label>().First().Text));
        var bar = layer.Children.Single(node => node.Name == "LifeBar_9001_L");
        Assert.Equal(0, bar.Get<Group>()!.Alpha);

        for (var i = 1; i <= 3; i++) EventMgr.Raise(EID_FIGHTER_HURT, new UIEventParamFighterHurt(Hero, i, false, 0, null));
        EventMgr.Raise(EID_FIGHTER_HEAL, new object[] { Battle.FighterMgr.RightGroup[0], 7 });
        Assert.Equal("1 +7", Seen());
        Frames(5);
        Assert.Equal("1 +7 2", Seen());
        Hero.Life /= 2;
        Frames(5);
        Assert.Equal("1 +7 2 3", Seen());
        Assert.Equal(1, bar.Get<Group>()!.Alpha);

        for (var i = 0; i < 8; i++) layer.Get<BattleFlyWord>()!.FlyWord(Hero, FlywordType.AttackHurt, "x", 1.5f, null);
        Assert.Equal(10, layer.Below<FighterFlyWord>().Count());
        Assert.Contains("+7", Seen());
        Frames(60);
        Assert.Equal("", Seen());
    }

    [Theory]
    [InlineData(0.25, 0.75), InlineData(0.5, 0.5), InlineData(1.4, 0.5), InlineData(1.75, 0.75), InlineData(2.1, 1)]
    public void SlowMotionGoesDownStaysAndComesBack(double after, double speed)
    {
        var slow = ScaleTimeInfo.Instance;
        slow.Start(0.5f, 1, fadeinSpeed: 2, fadeoutSpeed: 2, canInterrupt: false);
        slow.Start(0, 9, 0, 0, canInterrupt: true);
        World.Step(after);
        slow.Update();
        Assert.Equal(speed, slow.CurrentScale, 3);
        slow.Stop();
    }
}
