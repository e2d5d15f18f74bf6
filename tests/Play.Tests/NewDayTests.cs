using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>Five in the morning comes while somebody plays.</summary>
public sealed class NewDayTests() : Playing(level: 40, ServerTime.Until(Noon.Date.Date.AddDays(1).AddHours(4.25)))
{
    const int storms = SceneData.SCENE_TYPE_ELITE;

    static GuildItem? Table => Player.GuildMgr.CurGuildItem;
    static GuildTrainingData Yard => Table!.TrainingData;
    static UIManager Pages => UIManager.Instance;
    static SceneData Scenes => Player.SceneMgr;
    static DungeonItem Storm =>
        Scenes.GetSceneItemsByType(storms)!.SelectMany(chapter => chapter.DungeonItems).First(stage => stage is { HasPassed: 1, Star: 3 });

    [Fact]
    public void WhoeverPlaysOnHasTheSameAsWhoeverComesAnew()
    {
        BeginAs("Marlo");
        Play(Hand.Tap("GrpEvent/BtnToday"), Hand.Tap("GrpActivityCoin/GrpFunction/ButtonGo"),
            Hand.Tap("NewDunResUIPage/ImgFrame/GrpLeft/List/Item6"));
        Play(Hand.Tap("NewDunResUIPage/ImgFrame/GrpRight/BtnSweep"), Hand.Tap("SweepRewardsSPage/ImgFrame/BtnOK"));
        Play(Alone());
        Play(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GuildJoin/Mask/List/GuildInfo0/BtnRequest"),
            Hand.See("GuildHallUIPage/GrpBuildings"),
            Until(() => Table is not null),
            Until(() => Table!.IsGetAchievementDailyReward || Table.RequestAllianceReceiveDailyReward() < 0),
            Until(() => Table!.BuildingData.Made > 0 || Table.BuildingData.GetBuild(1)!.RequestDonate(0) < 0));
        Play(Alone());
        Pages.OpenPage(UIPageIDs.PAGE_ID_GUILD_ACCELERATED_TRAINING);
        Play(Hand.Tap("DonatePart/ImgFrame/Scroll/List/Member0/Image/FellowBG/BtnSpeed"), Until(() => Yard.AcceleratedOtherNum == 1));
        Play(Alone());
        Play(Until(() => { Scenes.RequestSceneList(storms); return Scenes.IsGotSceneList(storms); }));
        var (chapter, stage) = (Storm.Id / 100, Storm.Id);
        (Scenes.CurSceneItem = Scenes.GetSceneItem(storms, chapter)!).CurrentDungeon = Storm;
        Play(Until(() => Storm.Rushed > 0 || Scenes.RequestSweep(storms, chapter, stage, 1) < 0));

        PassTime(TimeSpan.FromHours(1));
        Play(Until(() => Storm.Rushed == 0), Until(() => !Table!.IsGetAchievementDailyReward),
            Until(() => Yard.AcceleratedOtherNum == 0), Until(() => Table!.BuildingData.Made == 0), Hand.See("MainCityUIScreen/Dock"),
            AtMost(30, () => false));
        var lit = Lit();
        End();
        Start();
        // Some dots wait for what is asked for on the way in.
        Play(Hand.See("MainCityUIScreen/Dock"), AtMost(60, () => Lit().SequenceEqual(lit)));
        Assert.Equal(lit, Lit());
        Assert.Empty(Failures);
    }

    [Fact]
    public void TheClockOfTheFreeBottleStaysAtZeroUntilTheBottleIsThere()
    {
        const string left = "DiamondDrawPanel/Mask/GrpOn/GrpNoFree/GrpTime/Time";
        BeginAs("Marlo");
        Play(Hand.Tap("GrpBuilding/BtnTavern"), Until(() => Player.Lottery.FreeDiamondCount > 0));
        WhileAway(kept => kept["tavern"]["boxes"][1][1] = 0);
        Play(Hand.Tap("GrpBuilding/BtnTavern"), Until(() => Text(left).StartsWith("00:")));
        PassTime(TimeSync.LocalToday.AddHours(5).AddSeconds(1) - TimeSync.LocalDateTime);
        Play(AtMost(1.5f, () => false));
        Assert.DoesNotMatch("^2[34]:", Text(left));
        Assert.Empty(Failures);
    }

    [Fact]
    public void APageThatStaysOpenShowsTheSameAsOneThatIsOpenedAnew()
    {
        const string rock = "NewDunResUIPage/ImgFrame/";
        const int gold = SceneData.SCENE_TYPE_RESOURCE_GOLD;
        var came = 0;
        BeginAs("Marlo");
        Listening.Listen(this, GameEventIDs.EID_SERVER_TIME_NOTIFY, _ => came++);
        void Open(int page, int type)
        {
            Play(Alone());
            Pages.OpenPage(page, new() { ["sceneType"] = type });
            if (type == gold) Play(Hand.Tap(rock + "GrpLeft/List/Item6"));
            Play(AtMost(5, () => false));
        }

        // Other seas, repairs that were bought, tries that were used up, other sparks, other ports, other lists.
        foreach (var (page, type) in new[] { (UIPageIDs.PAGE_ID_EXPEDITION_CHOOSE_BATTLEFIELD, 0),
            (UIPageIDs.PAGE_ID_EXPEDITION_CHOOSE_SHIP, 0),
            (UIPageIDs.PAGE_ID_RESOURCE_DUNGEON, gold),
            (UIPageIDs.PAGE_ID_MAGICCLASH, SceneData.SCENE_TYPE_MAGICCLASH),
            (UIPageIDs.PAGE_ID_CROSS_SERVICE_RESOURCE_CHOOSE_DIFFICULTY, 0),
            (UIPageIDs.PAGE_ID_CROSS_SERVICE_RESOURCE_SCORE_RANK, 0), (UIPageIDs.PAGE_ID_SAILING_RANK, 0) })
        {
            Open(page, type);
            if (type == gold) Play(Hand.Tap(rock + "GrpRight/BtnSweep"), Hand.Tap("SweepRewardsSPage/ImgFrame/BtnOK"),
                Hand.See(rock + "GrpRight/BtnSweep"));
            if (page == UIPageIDs.PAGE_ID_EXPEDITION_CHOOSE_SHIP)
                Play(Until(() => Player.ExpeditionMgr.BuyRepairNumber > 0 || Player.ExpeditionMgr.RequestBuyShipRepairNum(1) < 0));
            var (before, days) = (Texts(), came);
            PassTime(TimeSpan.FromHours(1));
            Play(Until(() => came > days), AtMost(5, () => false));
            var shown = Texts();
            Assert.NotEqual(before, shown);
            Open(page, type);
            Assert.Equal(Texts(), shown);
            PassTime(TimeSpan.FromHours(23));
        }
        Listening.StopListening(this);
        Assert.Empty(Failures);
    }

    /// <summary>What stands on the page in front. What was chosen last lies over the rest, so the order may be another.</summary>
    static string[] Texts() =>
        [.. Pages.CurrentPage!.Node.Tree(inactive: false).Select(node => node.Get<Label>()?.Text).OfType<string>().Order()];

    static IEnumerator Alone() => Until(() => { Pages.CloseAllOpenedPages(); return !Pages.ExistPage; });
    static IEnumerator AtMost(float seconds, Func<bool> done) { yield return Wait.Until(done, seconds); }

    /// <summary>The names of all dots that are lit.</summary>
    static string[] Lit() => [.. typeof(ERedPointIDs).GetFields()
        .Where(mark => mark.IsLiteral && RedPointMgr.Lit((int)mark.GetRawConstantValue()!)).Select(mark => mark.Name)];
}
