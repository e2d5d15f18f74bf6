using System.Collections;
using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class WorkshopTests() : Playing(workshop: true)
{
    const string content = "GM/ImgBg/ScrollScript/GrpContent/";

    [Fact]
    public void TheConsoleIsObeyed()
    {
        Play(Workshop.Enter(), Workshop.Open("Game masters' console"));
        var (gold, crew) = (Player.Gold, Player.FellowInventory);
        Play(Hand.Tap(content + "Part1/BtnGainJinbi"), Until(() => Player.Gold == gold + 1_000_000));

        // Wrong words change nothing, and the page stays.
        Play(Hand.Tap(content + "Part2/BtnGainWupin"), Hand.Write(content + "Part2/FrameID1", "1"),
            Hand.Write(content + "Part2/FrameShuliang", "two"), Hand.Tap(content + "Part2/BtnGainWupin"));
        Play(Hand.Write(content + "Part2/FrameID1", "200"), Hand.Write(content + "Part2/FrameShuliang", "7"),
            Hand.Tap(content + "Part2/BtnGainWupin"), Until(() => Player.Inventory.GetItemQuantity(200) >= 7));

        var stranger = DataTableMgr.Instance.Rows<RoleTable>()
            .First(row => !crew.ContainsID(row.id) && DataTableMgr.Instance.GetRoleStarUpAttrTable(row.id) is not null).id;
        Play(Hand.Write(content + "Part2/FrameID2", $"{stranger}"), Hand.Write(content + "Part2/FramePinjie", "5"),
            Hand.Write(content + "Part2/FrameXingji", "5"),
            Hand.Tap(content + "Part2/BtnGainYingxiong"), Until(() => crew.GetFellow(stranger) is { Quality: 5 }));
        Play(Hand.Write(content + "Part2/FramePartyLevel", "81"), Hand.Tap(content + "Part2/BtnSettingPartyLevel"),
            Hand.Write(content + "Part2/FramePartyLevel", "40"),
            Hand.Tap(content + "Part2/BtnSettingPartyLevel"), Until(() => Player.Level == 40));
        Play(Hand.Write(content + "Part3/SceneId", "10002"), Hand.Tap(content + "Part3/OpenScene"),
            Until(() => Player.SceneMgr.GetSceneItem(SceneData.SCENE_TYPE_COMMON, 10002) is { HasPassed: true }));
        Play(Hand.Tap(content + "Part10/BtnResetBadgePlay"), Hand.Tap("GM/BtnClose"));
        Play(Workshop.Open("The harbour"), Hand.See("MainCityUIScreen/Dock"),
            Until(() => World.Scenes.FindActive("WayBack/Sheet/Workshop") is not null));
        World.Scenes.FindActive("WayBack/Sheet/Workshop")!.Get<Button>()!.Click();
        Play(Hand.See(nameof(UIWorkshopScreen)));

        // The server has kept all of it, and the workshop opens by itself.
        var star = crew.GetFellow(stranger)!.Star;
        End();
        Start();
        Play(Workshop.Enter());
        Assert.Equal((40, star, 5),
            (Player.Level, Player.FellowInventory.GetFellow(stranger)!.Star, Player.FellowInventory.GetFellow(stranger)!.Quality));
        Assert.Empty(Failures);
    }

    [Fact]
    public void EveryBenchOpensAndEveryToolRuns()
    {
        Play(Workshop.Enter());
        // One goes away to fight.
        foreach (var bench in Registry.Of<BenchAttribute>().Where(bench => bench.Method is null && bench.Type != typeof(BattleTest)))
        {
            Play(Workshop.Open(((BenchAttribute)bench.Attribute).Title), Until(() => UIManager.Instance.CurrentPage is { IsShow: true }));
            var tool = World.Scenes.Find("workshop")!.Roots.SelectMany(root => root.Components)
                .FirstOrDefault(tool => tool.GetType() == bench.Type);
            tool?.Enabled = true;
            Play(Later());
            if (tool is not UIProtocolTest) continue;
            string[] calls = [.. World.Scenes.FindActive("Calls/Sheet")!.Below<Button>().Select(button => button.Node.Name)
                .Where(name => !name.StartsWith("Open"))];
            foreach (var call in calls)
            {
                tool.Enabled = true;
                World.Scenes.FindActive("Calls/Sheet/" + call)!.Get<Button>()!.Click();
                Play(Later());
                UIManager.Instance.CloseAllOpenedPages();
            }
            // What lies over the benches goes with its page.
            Play(Workshop.Open("Calls"));
            tool.Enabled = true;
            UIManager.Instance.CloseAllOpenedPages();
            Assert.False(tool.Enabled);
        }
        Assert.Empty(Failures);

        static System.Collections.IEnumerator Later() { yield return Wait.Seconds(0.6f); }
    }

    [Fact]
    public void AFightNeedsNoServer()
    {
        Play(Workshop.Enter());
        var (name, gold) = (Player.NickName, Player.Gold);
        Play(Workshop.Open("Without a server"),
            Until(() => BattleSystemNew.Instance?.Battle is { CurrentState: LogicBattleStateType.Battle }));
        // The fight waits for the console.
        Play(Hand.Tap("BattleUIScreen/BtnGM"), Hand.See("GM/BtnClose"));
        Assert.Equal(0, World.Clock.Scale);
        Play(Hand.Tap("GM/BtnClose"), Until(() => World.Clock.Scale > 0));
        BattleShareData.QuitBattle(0);
        Play(Until(() => BattleSystemNew.Instance is null), Hand.See(nameof(UIWorkshopScreen)));

        Play(Workshop.Open("Without a server"), Until(() => Player.NickName == name), Hand.See(nameof(UIWorkshopScreen)));
        Assert.Equal((gold, Workshop.Account), (Player.Gold, Player.Name));
        Assert.Empty(Failures);
    }
}

public sealed class TrialTests() : Playing(workshop: true)
{
    static LogicBattle? Battle => BattleSystemNew.Instance?.Battle;

    [Fact]
    public void AFieldThatWasClearedWaitsForOthers()
    {
        Play(Workshop.Enter(), Workshop.Open("Test battle"));
        var tool = World.Scenes.Find("workshop")!.Roots.SelectMany(root => root.Components).OfType<BattleTest>().Single();
        (tool.useSceneMonster, tool.Right, tool.Enabled) = (false, "9001", true);
        Play(Hand.Fighting());
        tool.controller = BattleTestControlFlag.Clear_Fighters;
        Play(Until(() => tool.controller == BattleTestControlFlag.None), Wait2());
        Assert.Equal((0, LogicBattleFieldStateType.Fighting),
            (Battle!.FighterMgr.AllFighters.Count, Battle.CurrentBattleField!.CurrentState));
        (tool.Right, tool.controller) = ("9002,9003", BattleTestControlFlag.Reload_Fighters);
        Play(Until(() => Battle.FighterMgr.RightGroup.Count == 2), Hand.Fighting());
        BattleShareData.QuitBattle(0);
        Play(Until(() => BattleSystemNew.Instance is null), Hand.See(nameof(UIWorkshopScreen)));
        Assert.Empty(Failures);

        static IEnumerator Wait2() { yield return Wait.Seconds(2); }
    }

    /// <summary>What scripts of a map may ask for between two waves.</summary>
    [Fact]
    public void AMapShowsWhatItWantsBetweenItsWaves()
    {
        Play(Workshop.Enter(), Workshop.Open("Test battle"));
        World.Scenes.Find("workshop")!.Roots.SelectMany(root => root.Components).OfType<BattleTest>().Single().Enabled = true;
        Play(Hand.Fighting());
        Assert.Equal("Wave 1/2", Text("TopPanel/GrpMid/Img/Text"));
        var (host, camera) = (BattleSystem.Instance!, BattleCamera.Instance!);

        // A fight doesn't wait for long until it is loaded. On a busy machine it is shown at the next call.
        Play(Until(() =>
        {
            if (!host.IsPlayingInterludePrefab) host.PlayInterludePrefab("wick_burns", hideCurrentCamera: true, autoHide: true);
            return host.GetInterludeGameObject("wick_burns") is { IsActive: true };
        }), Until(() => !camera.RealCamera.Enabled));
        Play(Until(() => !host.IsPlayingInterludePrefab));
        Assert.Equal((null, true), (host.GetInterludeGameObject("wick_burns"), camera.RealCamera.Enabled));

        Play(host.LoadAndPlay("weather:Rain"));
        var rain = World.Scenes.FindActive("Rain");
        Play(host.LoadAndPlay("weather:Rain"));
        Assert.Same(rain, World.Scenes.FindActive("Rain"));
        rain!.Destroy();

        var opening = new MapCameraConfig
        {
            hasStartCamera = true, startSpeed = 1,
            startPositions = [new(0, 4, -20), new(0, 4, -12)], startAngles = [default, default], startFovs = [40, 30],
        };
        Play(host.DoAutoInterludeWithStartCamera(new(AutoInterludeType.AutoInterlude_MoveCameraToNextField_Jump), opening));
        Assert.True(camera.IsDoingStartCamera);
        Play(Until(() => !camera.IsDoingStartCamera));
        Assert.True(Vector3.Distance(camera.Node.Position, opening.startPositions[1]) < 0.1f, $"{camera.Node.Position}");

        var most = BattleConfig.Instance.maxHitFlyHeight;
        host.DecreaseMaxHitFlyHeight();
        host.DecreaseMaxHitFlyHeight();
        Assert.Equal(most * 0.36f, host.CurrentMaxHitFlyHeight, 0.01f);
        Play(Until(() => host.CurrentMaxHitFlyHeight == most));
        BattleShareData.QuitBattle(0);
        Play(Until(() => BattleSystemNew.Instance is null), Hand.See(nameof(UIWorkshopScreen)));
        Assert.Empty(Failures);
    }

    [Fact]
    public void ATrialIsFoughtByThoseWhoWerePicked()
    {
        Play(Workshop.Enter(), Workshop.Open("My crew in the loft"));
        int[] Sailing() => [.. TranscriptTool.GetCurrentTeam()];
        var sailing = Sailing();
        Play(Hand.Tap("DungeonStartPagePVP/GrpHeroListBattle/ImgHero4/Hero0"),
            Hand.Tap("DungeonStartPagePVP/GrpHeroListBattle/BtnBattleBegain"), Hand.Fighting());
        Assert.Equal(sailing.Count(id => id > 0) - 1, Battle!.LeftStartFighters.Count);
        Assert.Equal(sailing, Sailing());
        BattleShareData.QuitBattle(0);
        Play(Until(() => BattleSystemNew.Instance is null), Hand.See(nameof(UIWorkshopScreen)));

        Play(Workshop.Open("Calls"));
        World.Scenes.Find("workshop")!.Roots.SelectMany(root => root.Components).OfType<UIProtocolTest>().Single().Enabled = true;
        World.Scenes.FindActive("Calls/Sheet/DungeonTest")!.Get<Button>()!.Click();
        Play(Hand.See("DungeonStartPagePVP/GrpEnemyHero"), Hand.Tap("DungeonStartPagePVP/GrpHeroListBattle/BtnBattleBegain"),
            Hand.Fighting());
        Assert.Equal(9001, Assert.Single(Battle!.FighterMgr.RightGroup).Id);
        BattleShareData.QuitBattle(0);
        Play(Until(() => BattleSystemNew.Instance is null), Hand.See(nameof(UIWorkshopScreen)));
        Assert.Empty(Failures);
    }
}

public sealed class ClosedWorkshopTests : Playing
{
    [Fact]
    public void NoPlayerFindsTheWorkshop()
    {
        BeginAs("Mira");
        Assert.DoesNotContain(new[] { UIPageIDs.PAGE_ID_GM, UIPageIDs.PAGE_ID_WORKSHOP, UIPageIDs.PAGE_ID_SWITCHES },
            UIManager.Instance.IsRegistered);
        var (gold, answer) = (Player.Gold, -1);
        Client.Instance.DesCall("add_gm_money", [1, 0], reply => answer = reply.Int(0));
        Play(Until(() => answer >= 0));
        Assert.Equal((600, gold), (answer, Player.Gold));
    }

    [Fact]
    public void AFightIsKeptAsItWasFought()
    {
        const int deck = 1, crab = 22010001;
        BeginAs("Piet");
        PlayerActor[] crew = [.. new[] { 9001, 9002, 9003 }.Select(id => PlayerActor.CreatePlayerActor(id, 20))];
        BattleShareData.LoadAndStart(new LogicBattleStartInfo(0, deck, crew, [PlayerActor.Npc(crab)], 9001, 0, true, 0, 0));
        Play(Until(() => KeptFights.All.Length > 0));
        var fight = new BenchFight(CheckRecord.Read(JsonText.Read(File.ReadAllText(KeptFights.All[0]))));
        Assert.True(fight.Expected > 0);
        Assert.Equal(fight.Expected, fight.ToEnd());
    }
}
