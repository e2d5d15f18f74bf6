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
        Play(Until(() => { UIManager.Instance.CloseAllOpenedPages(); return !UIManager.Instance.ExistPage; }));
        Play(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GuildJoin/Mask/List/GuildInfo0/BtnRequest"),
            Hand.See("GuildHallUIPage/GrpBuildings"),
            Until(() => Table is not null),
            Until(() => Table!.IsGetAchievementDailyReward || Table.RequestAllianceReceiveDailyReward() < 0));
        Play(Until(() => { UIManager.Instance.CloseAllOpenedPages(); return !UIManager.Instance.ExistPage; }));
        Play(Until(() => { Scenes.RequestSceneList(storms); return Scenes.IsGotSceneList(storms); }));
        var (chapter, stage) = (Storm.Id / 100, Storm.Id);
        (Scenes.CurSceneItem = Scenes.GetSceneItem(storms, chapter)!).CurrentDungeon = Storm;
        Play(Until(() => Storm.Rushed > 0 || Scenes.RequestSweep(storms, chapter, stage, 1) < 0));

        PassTime(TimeSpan.FromHours(1));
        Play(Until(() => Storm.Rushed == 0), Until(() => !Table!.IsGetAchievementDailyReward), Hand.See("MainCityUIScreen/Dock"),
            AtMost(30, () => false));
        var lit = Lit();
        End();
        Start();
        // Some dots wait for what is asked for on the way in.
        Play(Hand.See("MainCityUIScreen/Dock"), AtMost(60, () => Lit().SequenceEqual(lit)));
        Assert.Equal(lit, Lit());
        Assert.Empty(Failures);
    }

    static IEnumerator AtMost(float seconds, Func<bool> done) { yield return Wait.Until(done, seconds); }

    /// <summary>The names of all dots that are lit.</summary>
    static string[] Lit() => [.. typeof(ERedPointIDs).GetFields()
        .Where(mark => mark.IsLiteral && RedPointMgr.Lit((int)mark.GetRawConstantValue()!)).Select(mark => mark.Name)];
}
