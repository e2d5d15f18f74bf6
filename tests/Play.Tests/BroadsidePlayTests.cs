using System.Collections;
using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>A captain answers rude letters.</summary>
public sealed class BroadsidePlayTests() : Playing(level: 40)
{
    static IEnumerator Fire()
    {
        while (SeaBattleCtrl.Instance is { CurrentState: SeaBattleState.Fighting } duel)
        {
            if (duel.LeftShip.IsRaging || duel.Duel.Track.Bombs is [var oldest, ..] && duel.Duel.Track.IsPerfect(oldest) || duel.IsPaused)
                duel.UIScreen!.Fire();
            yield return null;
        }
    }

    static void Hold(Key key, bool down) => World.Current.Input.Post(new InputEvent.Press(key, down));

    [Fact]
    public void ADuelThatWasLeftGoesOnAndEndsAtTheChest()
    {
        BeginAs("Ines");
        Play(Hand.Tap("GrpEvent/BtnToday"), Hand.Tap("GrpActivityShipWar/GrpFunction/ButtonGo"),
            Hand.Tap("ShipWarMainUIPage/ImgFrame/GrpTask0"), Hand.Tap("MissonDetailUIPage/GrpDetail/BtnChange"));
        Play(Until(() => SeaBattleCtrl.Instance is { CurrentState: SeaBattleState.Fighting }));

        // She follows the helm.
        var course = SeaBattleField.Instance!.Node.Forward;
        Hold(Key.Right, true);
        Play(Until(() => Vector3.Dot(SeaBattleField.Instance!.Node.Right, course) < -0.05f));
        Hold(Key.Right, false);
        Play(Hand.Tap("UISeaBattleScreen/Battle/Up/BtnPause"), Hand.Tap("GrpButton/BtnQuit"), Hand.See("MainCityUIScreen/Dock"));

        // Nobody loses an answer by leaving, and by now even the server believes in a victory.
        Ahead += TimeSpan.FromMinutes(5);
        WhileAway(kept =>
        {
            // The referee has found her too weak, but she has grown since.
            kept["letters of war"]["most"] = 9000;
            foreach (var hero in kept["heroes"]) hero[Server.Crew.Level] = hero.Int(Server.Crew.Level) + 1;
        });
        Play(Hand.Tap("GrpEvent/BtnToday"), Hand.Tap("GrpActivityShipWar/GrpFunction/ButtonGo"),
            Until(() => SeaBattleCtrl.Instance is { CurrentState: SeaBattleState.Fighting }));
        Assert.Equal(1, SeaBattleManager.Instance.ActivityNum);
        SeaBattleCtrl.Instance!.LeftShip.Attack *= 9;
        Play(Fire(), Until(() => !SeaBattleManager.Instance.IsUnderWay));
        Assert.Equal((int)SeaBattleManager.ActivityStep.Over, SeaBattleManager.Instance.Step);
        // The free chest comes along, even with those who turn away from it.
        Play(Hand.Tap("SeaBattleVictory/ImgBackground"), Hand.Tap("SeaBattleBoxUIPage/BtnBack"), Hand.Tap("PopupGet"),
            Hand.Tap("SeaBattleBoxUIPage/BtnBack"), Hand.See("ShipWarMainUIPage/ImgFrame/GrpTask0/ImgFinish"));
        // Nobody answers a letter twice.
        Play(Hand.Tap("ShipWarMainUIPage/ImgFrame/GrpTask0"), Until(() => Toasted(KeywordsMgr.T("SEA_BATTLE_TASK_FINISH")) > 0));

        // Whoever is beaten comes back to the letters as well.
        Play(Hand.Tap("ShipWarMainUIPage/ImgFrame/GrpTask1"), Hand.Tap("MissonDetailUIPage/GrpDetail/BtnChange"),
            Until(() => SeaBattleCtrl.Instance is { CurrentState: SeaBattleState.Fighting }));
        SeaBattleCtrl.Instance!.RightShip.Attack *= 99;
        Play(Hand.Tap("BattleEndDefeatPage/GrpButton/BtnBack"), Hand.See("ShipWarMainUIPage/ImgFrame/GrpTask1"));

        // A victory that cannot be true is a defeat for both sides, also for whoever goes another way from there.
        Play(Hand.Tap("ShipWarMainUIPage/ImgFrame/GrpTask2"), Hand.Tap("MissonDetailUIPage/GrpDetail/BtnChange"),
            Until(() => SeaBattleCtrl.Instance is { CurrentState: SeaBattleState.Fighting }));
        Ahead += TimeSpan.FromDays(1);
        WhileAway(kept => kept["letters of war"]["most"] = 9000);
        // Yesterday's letter is not among the new ones, but each of them leads back to it.
        TaskWays.Go(Tables.TaskIDs.TASK_SEA_BATTLE_TIMES, 0);
        Play(Hand.Tap("ShipWarMainUIPage/ImgFrame/GrpTask0"), Hand.Tap("MissonDetailUIPage/GrpDetail/BtnChange"),
            Hand.Tap("PopupAgainOK/GrpFrame/BtnOK"),
            Until(() => SeaBattleCtrl.Instance is { CurrentState: SeaBattleState.Fighting }));
        SeaBattleCtrl.Instance!.LeftShip.Attack *= 9;
        Play(Fire());
        Play(Hand.See("BattleEndDefeatPage/GrpButton/BtnBack"));
        Assert.Null(Hand.Find("BattleEndDefeatPage/GrpButton/BtnData"));
        Play(Hand.Tap("BattleEndDefeatPage/GrpContent/BtnFellow"), Hand.See("MainCityUIScreen/Dock"), Hand.See(UIPageIDs.PAGE_ID_FELLOW));
        Assert.False(SeaBattleManager.Instance.IsUnderWay);
        // Below his heroes lie the letters.
        UIManager.Instance.CurrentPage!.Close();
        Play(Hand.See(UIPageIDs.PAGE_ID_SEA_BATTLE_ACTIVITY));

        // Whoever closes the window in a duel sees it end without a failure.
        Play(Hand.Tap("ShipWarMainUIPage/ImgFrame/GrpTask1"), Hand.Tap("MissonDetailUIPage/GrpDetail/BtnChange"),
            Until(() => SeaBattleCtrl.Instance is { CurrentState: SeaBattleState.Fighting }));
        World.Quit();
        Frame();
        Assert.Empty(Failures);
    }
}
