using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class DoorTests() : Playing(level: 65)
{
    [Fact]
    public void BehindTheTenthRoomStandsAChest()
    {
        BeginAs("Quill");
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_CHALLENGE, new() { ["floor"] = 0 });
        var doors = Player.SceneMgr.ChallengeMgr;
        Play(Until(() => Player.SceneMgr.IsGotSceneList(SceneData.SCENE_TYPE_CHALLENGE)));
        var scene = Player.SceneMgr.GetSceneItemsByType(SceneData.SCENE_TYPE_CHALLENGE)![0];
        // At this level nine rooms are behind the captain.
        var last = scene.DungeonItems.Single(room => room.HasPassed != 1);
        (Player.SceneMgr.CurSceneItem, scene.CurrentDungeon) = (scene, last);
        var before = Player.GetItemCount(801);
        last.RequestStartDungeon();
        // No fight is over at once.
        var due = DateTime.Now.AddSeconds(5);
        Play(Until(() => !last.IsRequesting && DateTime.Now > due));
        last.RequestEndDungeon(3, 1);
        Play(Until(() => last.HasPassed == 1));
        Assert.Equal((true, true, true), (doors.IsSceneWon, doors.IsEndBattle, Player.GetItemCount(801) >= before + 500));
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_CHALLENGE, new() { ["floor"] = 0 });
        Play(Hand.See("ChallengeUIPage/PopupPass"), Hand.Tap("ChallengeUIPage/PopupShed/ImgFrame/BtnOK"));
        Assert.Equal((false, false), (doors.IsSceneWon, Hand.Find("ChallengeUIPage/ImgFloorAward") is not null));

        // Where he has been he needn't fight again. Without a try left he is told so, and nobody asks for another.
        while (doors.RestChallengeTime > 0) Play(Hand.Tap("BtnSweep"), Hand.Tap("ChallengeUIPage/PopupShed/ImgFrame/BtnOK"));
        Play(Hand.Tap("BtnSweep"), Until(() => Toasted("No tries left") > 0), Until(() => !Client.Instance.IsWaiting));
        Assert.Equal(0, Toasted("Not now"));
        Assert.Empty(Failures);
    }
}
