using System.Collections;
using System.Numerics;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class StoryTests : Playing
{
    [Fact]
    public void EverybodyIsHeardOnceAndTheFightGoesOn()
    {
        BeginAs("Bess");
        DialogManager.Silent = false;
        const int first = 10001011;
        var ended = 0;
        // Nobody talks, and nothing is left out, while he is told about his connection.
        UIManager.Instance.IsNetworkWarningPopup = true;
        UIManager.Instance.PerformLuaDialog(first, null, (_, id) => ended = id);
        UIManager.Instance.PerformDialog(10001013);
        for (var frame = 0; frame < 5; frame++) Frame();
        Assert.Equal((0, null), (ended, Hand.Find("UIDialogNew")));
        UIManager.Instance.IsNetworkWarningPopup = false;
        // One line after the other; a touch shows the whole text, the next one goes on.
        Play(Hand.See("UIDialogNew/BtnNext"), Until(() => Hand.Find("UIDialogNew/Story/Content")?.Get<Label>() is { Text.Length: > 5 }),
            Hand.Tap("UIDialogNew/BtnNext"), Hand.Tap("UIDialogNew/BtnNext"));
        Play(Hand.See("UIDialogNew/Left/9001talk"), Hand.Tap("UIDialogNew/BtnSkip"), Until(() => ended == first));
        Play(Until(() => UIManager.Instance.IsDoingDialog && Hand.Find("UIDialogNew/BtnSkip") is not null),
            Hand.Tap("UIDialogNew/BtnSkip"), Until(() => !UIManager.Instance.IsDoingDialog));
        // A dialogue that nobody has written holds nobody up.
        UIManager.Instance.PerformDialog(77);
        Play(Until(() => !UIManager.Instance.IsDoingDialog));
        // What was said stays said. Whoever closes the game in the middle of a sentence hears it again.
        const int second = 10001013;
        StoryTeller.Instance.Keep(first);
        HearNews();
        UIManager.Instance.PerformDialog(second);
        StoryTeller.Instance.Keep(second);
        Play(Hand.See("UIDialogNew/BtnNext"));
        HearNews();
        End();
        Start();
        Play(Hand.See("MainCityUIScreen/Dock"));
        Assert.Equal((true, false), (StoryTeller.Instance.HasSaid(first), StoryTeller.Instance.HasSaid(second)));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverTriesAStageAgainHearsItsPeopleAgain()
    {
        BeginAs("Tove");
        DialogManager.Silent = false;
        for (var attempt = 0; attempt < 2; attempt++)
        {
            BattleShareData.LoadAndStart(10001, 1000101);
            Play(Hand.Tap("UIDialogNew/BtnSkip"), Hand.Fighting());
            BattleShareData.QuitBattle(0);
            Play(Hand.See("MainCityUIScreen/Dock"));
        }
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverIsTouchedOnTheQuayAnswers()
    {
        BeginAs("Wren");
        Node? person = null;
        Play(Until(() => (person = Hand.Find("MainCityUIScreen/Person9001")) is { Box.Width: > 5 }));
        DialogManager.Silent = false;
        // The page below takes no touch in its first moment.
        Play(Wait(1));
        Touch(person!.Box!.Place + new Vector2(0, person.Box.Height / 2));
        Play(Hand.See("SceneTalk/Bottom/txtContent"));
        Assert.Null(Hand.Find("MainCityUIScreen/Dock"));
        var talk = UIDialogController.Instance!;
        for (var touch = 0; !talk.IsDialogEnd; touch++)
        {
            Assert.True(touch < 40, "The talk has no end");
            Touch(new(Drawing.Width / 2, Drawing.Height / 2));
            Play(Wait(0.3f));
        }
        Play(Hand.See("MainCityUIScreen/Dock"));
        // Whoever tells of something new points at it.
        Play(TalkStops.Hint(), TalkStops.PointedOut());
        Assert.Empty(Failures);

        void Touch(Vector2 at)
        {
            foreach (var kind in (TouchKind[])[TouchKind.Down, TouchKind.Up]) World.Input.Post(new InputEvent.Touch(kind, at));
        }
        static IEnumerator Wait(float seconds) { yield return Velmora.Engine.Wait.Seconds(seconds); }
    }

    [Theory]
    [InlineData("wick_goes_out", "UIDialogNew/BtnSkip"), InlineData("wick_burns", "BtnSkip")]
    public void OneTouchEndsAWholeFilm(string name, string skip)
    {
        BeginAs("Bess");
        // Where nobody says anything there are pictures alone.
        DialogManager.Silent = skip == "BtnSkip";
        Node? film = null;
        Load.One(name, name).For(UIManager.Instance, made => (film = made)?.Active = true);
        Play(Hand.See(skip));
        if (DialogManager.Silent) Play(Hand.See("Card_c"));
        Play(Hand.Tap(skip), Until(() => Film.Shown is null));
        for (var frame = 0; frame < 30; frame++) Frame();
        Assert.False(film!.Active);
        Assert.False(UIManager.Instance.IsDoingDialog);
        Assert.Null(Hand.Find("BtnSkip"));
        Assert.Null(Hand.Find("Card_c"));
        film.Destroy();
        Assert.Empty(Failures);
    }

    [Theory]
    [InlineData("dialogue"), InlineData("scene"), InlineData("town"), InlineData("film")]
    public void WhoeverLeavesInTheMiddleOfASentenceFindsHisWayBack(string talk)
    {
        BeginAs("Bess");
        DialogManager.Silent = false;
        if (talk == "dialogue") UIManager.Instance.PerformDialog(10001013);
        // Another one waits there for his turn.
        else if (talk == "film") foreach (var id in (int[])[10010103, 10010105])
            new Node("Talk", UIManager.Instance.Node).Need<DialogProxy>().dialogid = id;
        else if (talk == "scene") UIManager.Instance.OpenPage(UIPageIDs.PAGE_ID_PLOT, new() { ["plot"] = 1 });
        else StoryTeller.Instance.Tap(9001);
        Play(Hand.See(talk switch
        {
            "dialogue" or "film" => "UIDialogNew/BtnNext",
            "scene" => "PlotUIPage/LblContent",
            _ => "SceneTalk/Bottom/txtContent",
        }));
        EventMgr.Raise(GameEventIDs.EID_STORY_DOING, 0);
        Assert.True(GameMgr.Instance.IsDoingStory);
        GameMgr.Instance.HandleLogout();
        Play(Hand.See("GrpHarbour/BtnAccount"));
        Assert.False(GameMgr.Instance.IsDoingStory);
        foreach (var page in (string[])["UIDialogNew", "PlotUIPage", "SceneTalk"]) Assert.Null(Hand.Find(page));
        DialogManager.Silent = true;
        Play(Hand.Tap("BtnSail"), Hand.See("MainCityUIScreen/Dock"), Until(() => !UIManager.Instance.IsDoingDialog));
        Assert.Empty(Failures);
    }
}
