using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class BattleTests : Playing
{
    const int deck = 1, firstEnemy = 22010000;

    static PlayerActor[] Crew(int level) => [.. new[] { 9001, 9002, 9003 }.Select(id => PlayerActor.CreatePlayerActor(id, level))];
    static PlayerActor[] Enemies(int level) =>
        [.. new[] { 0, 3 }.Select(place => firstEnemy + place * 100 + level).Select(id => PlayerActor.Npc(id)!)];

    static UIBasePage? Page(int id) => UIManager.Instance.CurrentPage is { IsShow: true } page && page.PageID == id ? page : null;

    [Fact]
    public void ABattleIsFoughtWonLostAndLeft()
    {
        BeginAs("Wren");

        // Somebody without heroes fights nobody.
        BattleShareData.PlayBattle(0, deck, [], 0, null, false, isOffline: true);
        Assert.Null(BattleSystemNew.Instance);

        // A battle inside a page leaves the city as it is, also when the page closes before the battle has come.
        BattleShareData.ShowBattle(new(0, deck, Crew(30), Enemies(30), 9001, 0, true, 0, 0), new());
        BattleShareData.CloseShowBattle();
        Play(Wait(10));
        Assert.Null(BattleSystemNew.Instance);
        // Without some seconds to fight, its enemies would fall at once.
        BattleShareData.ShowBattle(new(0, deck, Crew(30), Enemies(30), 9001, 0, true, 0, 0), new() { mShowRemainTime = 30 });
        Play(Hand.Fighting());
        BattleShareData.CloseShowBattle();
        Play(Until(() => BattleSystemNew.Instance is null), Hand.See("MainCityUIScreen/Dock"));

        BattleShareData.LoadAndStart(new LogicBattleStartInfo(0, deck, Crew(30), Enemies(30), 9001, 0, true, 0, 0));
        Play(Hand.See("BattleUIScreen/SkillPanel/Item2"),
            Hand.Fighting());
        // The time that is left runs down, and only the cards of weak or fallen heroes are tinted.
        const string clock = "BattleUIScreen/TopPanel/GrpLeft/ImgTimeLeft/Text";
        var left = Text(clock);
        Play(Until(() => Text(clock) != left));
        Assert.True(string.CompareOrdinal(Text(clock), left) < 0, $"{left}, then {Text(clock)}");
        var hero = BattleSystemNew.Instance!.Battle!.FighterMgr.LeftGroup[0];
        var panel = ((UIBattleScreen)UIManager.Instance.CurrentScreen!).GetSkillPanelOfFighter(hero)!;
        Assert.Equal(Colour.White, panel.Find<Picture>("GrpFellow/ImgFellow")!.Colour);

        // Heroes use their skill when they are told to, and go faster only for those who have come far enough.
        var skill = $"SkillPanel/{panel.Name}/BtnSkill";
        hero.Mana = hero.MaxMana;
        // He hears it also while he is still resting or in the middle of a blow.
        Play(Until(() => !hero.CanDoSkill((int)SkillType.Advance)), Wait(2), Hand.Tap(skill), Until(() => Casts(hero) > 0));
        Play(Hand.Tap("BattleUIScreen/SpeedUp"), Until(() => Toasted("Opens once you reach stage 1-10,") > 0));
        Assert.Equal((false, false), (BattleSystemNew.IsSpeedUp, Hand.Find("BattleUIScreen/SpeedUp")!.Get<Toggle>()!.IsOn));

        // Paused, nothing moves; left, the player is back in the city.
        Play(Hand.Tap("GrpLeft/ImgPause"), Hand.See("BattlePauseUIPage"));
        var frame = BattleSystemNew.Instance.Battle.FrameCount;
        Play(Wait(30));
        Assert.Equal(frame, BattleSystemNew.Instance.Battle.FrameCount);
        Play(Hand.Tap("GrpButton/BtnContinue"), Until(() => BattleSystemNew.Instance.Battle.FrameCount > frame));
        // So it is for whoever turns to something else.
        World.Tell(AppEvent.Paused);
        Play(Hand.See("BattlePauseUIPage"));
        World.Tell(AppEvent.Resumed);
        Play(Hand.Tap("GrpButton/BtnQuit"), Hand.See("MainCityUIScreen/Dock"));
        Assert.Equal((null, 1f), (BattleSystemNew.Instance, World.Clock.Scale));

        // Whoever is being told about the connection just when the battle has come finds it afterwards.
        BattleShareData.LoadAndStart(new LogicBattleStartInfo(0, deck, Crew(30), Enemies(30), 9001, 0, true, 0, 0));
        Play(Until(() => BattleSystemNew.Instance?.Battle is not null));
        UIManager.Instance.IsNetworkWarningPopup = true;
        Play(Until(() => BattleSystemNew.Instance!.Battle!.BattleScene.IsLoaded), Wait(60));
        UIManager.Instance.IsNetworkWarningPopup = false;
        Play(Hand.Fighting());
        BattleShareData.QuitBattle(0);
        Play(Hand.See("MainCityUIScreen/Dock"));

        // One that is decided beforehand ends by itself, but not under somebody who reads who did what.
        BattleShareData.PlayAutoBattle(0, deck, 7, Crew(40), Enemies(1), 9001, 0, 0, 0, "Wren", "Crabs");
        Play(Hand.Fighting());
        BattleSystemNew.Instance!.Skip();
        Play(Hand.Tap("BattleWinUIPage/Button"), Hand.See("BattleSettlementUIPage/ImgFrame"), Wait(200));
        Play(Hand.Tap("BattleSettlementUIPage/ImgFrame/BtnClose"), Hand.See("MainCityUIScreen/Dock"));

        // Whoever logs out takes no battle along.
        BattleShareData.LoadAndStart(new LogicBattleStartInfo(0, deck, Crew(30), Enemies(30), 9001, 0, true, 0, 0));
        Play(Hand.Fighting());
        GameMgr.Instance.HandleLogout();
        Play(Hand.See("GrpHarbour/BtnAccount"), Until(() => BattleSystemNew.Instance is null));
        Assert.Empty(Failures);

        static int Casts(Fighter hero) =>
            hero.Battle.BattleStatistics!.GetFighterStatistics(hero).skillStatistics[(int)SkillType.Advance].cnt;
        static System.Collections.IEnumerator Wait(int frames) { while (frames-- > 0) yield return null; }
    }

    [Fact]
    public void AStageBringsItsRewardsAndLeadsBack()
    {
        BeginAs("Tamsin");
        var scenes = Player.SceneMgr;
        scenes.RequestOpenNewScene(SceneData.SCENE_TYPE_COMMON, 10001);
        Play(Until(() => !scenes.IsRequesting));
        scenes.RequestSceneList(SceneData.SCENE_TYPE_COMMON);
        Play(Until(() => scenes.GetSceneCount(SceneData.SCENE_TYPE_COMMON) > 0));
        scenes.CurSceneItem = scenes.GetSceneItem(SceneData.SCENE_TYPE_COMMON, 10001)!;
        var stage = scenes.CurSceneItem.CurrentDungeon = scenes.CurSceneItem.DungeonItems[0];
        var gold = Player.Gold;

        void Begin()
        {
            var chosen = scenes.CurSceneItem!.CurrentDungeon!;
            Player.BattleStartEndMgr.StartBattle();
            // What he looks at until the answer comes changes nothing.
            scenes.CurSceneItem.CurrentDungeon = scenes.CurSceneItem.DungeonItems[^1];
            Play(Hand.Fighting());
            Assert.Equal(chosen.Id, BattleShareData.StartBattleInfo!.DungeonId);
        }
        Begin();
        PassTime(TimeSpan.FromMinutes(1));
        while (BattleSystemNew.Instance!.Battle!.CurrentState == LogicBattleStateType.Battle)
        {
            BattleSystemNew.Instance.Skip();
            Play(Until(() => BattleSystemNew.Instance.Battle is not { CurrentState: LogicBattleStateType.Battle }
                || BattleSystemNew.Instance.Battle.FighterMgr.RightGroup.Count > 0));
        }
        Play(Until(() => Page(UIPageIDs.PAGE_ID_BATTLEVICTORYPAGE) is not null));
        Assert.Equal((1, true), (stage.HasPassed, Player.Gold > gold));
        // Luck may bring no thing at all; the gulls are told even so.
        Player.BattleResult.Rewards.Clear();
        Play(Hand.See("BattleEndVictoryPage/GrpContent/GrpReward/ImgMoney"));
        Play(Hand.Tap("BattleEndVictoryPage/BtnData"), Hand.See("BattleSettlementUIPage/ImgFrame/GrpOwn/Mask/List/GrpFellw0"),
            Hand.Tap("BattleSettlementUIPage/ImgFrame/BtnClose"));
        // A level that comes with the victory is told at home, where nothing covers it.
        LocalPlayerInfoData.DispatchNotify(JsonText.Read("[1, [1, 2, 60, 100, []]]"));
        Play(Hand.Tap("BattleEndVictoryPage/BtnBack"), Hand.See("MainCityUIScreen/Dock"),
            Until(() => Page(UIPageIDs.PAGE_ID_PLAYER_LEVEL_UP) is not null));
        UIManager.Instance.CloseOpenPage(UIPageIDs.PAGE_ID_PLAYER_LEVEL_UP);

        // Whoever loses is asked what to do about it.
        Begin();
        foreach (var hero in BattleSystemNew.Instance.Battle!.FighterMgr.LeftGroup.ToArray()) hero.ProcessSelfKill();
        Play(Hand.Tap("BattleEndDefeatPage/GrpContent/BtnFellow"), Hand.See("MainCityUIScreen/Dock"),
            Until(() => Page(UIPageIDs.PAGE_ID_FELLOW) is not null));
        // Below lies the chapter, for the next try.
        Page(UIPageIDs.PAGE_ID_FELLOW)!.Close();
        Play(Until(() => Page(UIPageIDs.PAGE_ID_DUNGEON_SCENE) is not null));
        Assert.Empty(Failures);

        // A script that fails at the end leaves nobody on the field.
        GameMgr.Instance.LuaMgr!.Run("BattleStartEndMgr.Mode(1, { finish = function() error('torn') end })");
        Begin();
        foreach (var hero in BattleSystemNew.Instance.Battle!.FighterMgr.LeftGroup.ToArray()) hero.ProcessSelfKill();
        Play(Hand.See("MainCityUIScreen/Dock"));
        Assert.Contains("torn", Assert.Single(Failures));
        // Nor does that fight take the end of a later one for its own.
        Play(Hand.See(UIPageIDs.PAGE_ID_DUNGEON_SCENE));
        EventMgr.Raise(GameEventIDs.EID_BATTLE_END_DUNGEON, 0);
        Play(Hand.Press(1));
        Assert.False(UIManager.Instance.HasOpenPage(UIPageIDs.PAGE_ID_BATTLELOSTPAGE));

        // Whoever has won doesn't read that he has lost when the server can't save it.
        GameMgr.Instance.LuaMgr!.Run("BattleStartEndMgr.Mode(1, { finish = function() "
            + "EventMgr.Instance:DispatchEvent(CoreEvent(GameEventIDs.EID_BATTLE_END_DUNGEON, 5)) end })");
        Begin();
        Play(Until(() =>
        {
            foreach (var foe in BattleSystemNew.Instance?.Battle?.FighterMgr.RightGroup.ToArray() ?? []) foe.ProcessSelfKill();
            return GameMgr.Instance.IsInMainCity;
        }));
    }
}
