using System.Collections;

namespace Velmora.Game;

/// <summary>The tour listens to people.</summary>
static class TalkStops
{
    const int place = 80;

    /// <summary>On the way of every newcomer.</summary>
    [Stop(55, "comic")]
    internal static IEnumerator Comic()
    {
        DialogManager.Silent = false;
        yield return Hand.Tap("GrpFrame/BtnOK");
        for (var picture = 0; picture < 6; picture++)
        {
            yield return Hand.See($"ComicUIPage/Panel{picture}");
            yield return Wait.Seconds(0.5f);
            if (picture < 5) EventMgr.Raise(EID_MODLE_CLICK, 0);
        }
    }

    [Stop(place, "talk")]
    internal static IEnumerator Talk()
    {
        yield return Hand.Home();
        DialogManager.Silent = false;
        UIManager.Instance.PerformDialog(10001011);
        yield return Hand.See("UIDialogNew/BtnNext");
        yield return Wait.Seconds(2.5f);
    }

    [Stop(place + 1, "answer")]
    internal static IEnumerator Answer()
    {
        for (var line = 0; line < 2; line++)
        {
            yield return Hand.Tap("UIDialogNew/BtnNext");
            yield return Wait.Seconds(0.4f);
            yield return Hand.Tap("UIDialogNew/BtnNext");
            yield return Wait.Seconds(3);
        }
    }

    [Stop(place + 2, "silence")]
    internal static IEnumerator Silence()
    {
        yield return Hand.Tap("UIDialogNew/BtnSkip");
        while (UIManager.Instance.IsDoingDialog) yield return null;
        DialogManager.Silent = true;
    }

    const int journey = 3100;

    /// <summary>Between two places somebody sees where he goes.</summary>
    [Stop(journey, "postcard")]
    internal static IEnumerator Postcard()
    {
        // This road has no end, or it would be over before anybody has seen the card.
        GameMgr.Instance.LuaMgr!.Run("""
            Loading.Road('tour', function(loading) loading:Place('maincity', T('PLACE_CITY')) loading:Progress(0.6) end)
            Loading.Open('tour')
            """, "tour");
        yield return Hand.See("LoadingUIScreen/GrpPlace");
        yield return Wait.Seconds(0.3f);
    }

    [Stop(journey + 1, "story-at-sea")]
    internal static IEnumerator StoryAtSea()
    {
        UIManager.Instance.OpenScreen(PAGE_ID_STORY_LOADING_SCREEN, new() { ["to"] = 1, ["loading_text"] = KeywordsMgr.T("COMIC_AFTER") });
        yield return Hand.See("StoryLoadingUIScreen/Lbl_Loading");
    }

    [Stop(journey + 2, "home-again")] internal static IEnumerator HomeAgain() => Hand.Follow(1, "MainCityUIScreen/Dock");

    static IEnumerator Plot(int id, int touches)
    {
        yield return Hand.Home();
        yield return Wait.Seconds(0.5f);
        UIManager.Instance.OpenPage(PAGE_ID_PLOT, new() { ["plot"] = id });
        yield return Hand.See("PlotUIPage/LblContent");
        for (var touch = 0; touch < touches; touch++)
        {
            yield return Hand.Tap("PlotUIPage/BtnNext");
            yield return Wait.Seconds(0.2f);
            yield return Hand.Tap("PlotUIPage/BtnNext");
            yield return Wait.Seconds(0.3f);
            yield return Hand.See("PlotUIPage/LblContent");
        }
        yield return Wait.Seconds(2);
    }

    [Stop(journey + 10, "plot-town")] internal static IEnumerator InTown() => Plot(1, 0);
    [Stop(journey + 11, "plot-answer")] internal static IEnumerator Answered() => Plot(1, 1);
    [Stop(journey + 12, "plot-below")] internal static IEnumerator Below() => Plot(5, 2);
    [Stop(journey + 13, "plot-rocks")] internal static IEnumerator Rocks() => Plot(2, 1);
    [Stop(journey + 14, "plot-ebb")] internal static IEnumerator AtLowTide() => Plot(3, 2);
    [Stop(journey + 15, "plot-fleet")] internal static IEnumerator Fleet() => Plot(4, 3);
    [Stop(journey + 16, "plot-maybe")] internal static IEnumerator Perhaps() => Plot(6, 2);
    [Stop(journey + 17, "plot-ash")] internal static IEnumerator InAshes() => Plot(8, 3);
    [Stop(journey + 18, "plot-narrows")] internal static IEnumerator Narrows() => Plot(9, 0);
    [Stop(journey + 19, "plot-registry")] internal static IEnumerator Registry() => Plot(10, 1);

    [Stop(journey + 20, "hint")]
    internal static IEnumerator Hint()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(1);
        DialogManager.Silent = false;
        StoryTeller.Instance.Forget();
        StoryTeller.Instance.Hint(UIManager.Instance.UIRoot.Find("UIMainScreen/MainCityUIScreen")!);
        yield return Hand.See("SceneTalk/Bottom/txtContent");
        yield return Wait.Seconds(4);
    }

    [Stop(journey + 21, "pointed-out")]
    internal static IEnumerator PointedOut()
    {
        for (var touch = 0; touch < 4 && UIDialogController.Instance is { IsDialogEnd: false } talk; touch++)
        {
            talk.OnClick();
            yield return Wait.Seconds(0.5f);
        }
        yield return Hand.See("PointingHand");
        yield return Wait.Seconds(0.5f);
    }

    [Stop(journey + 22, "touched")]
    internal static IEnumerator Touched()
    {
        StoryTeller.Instance.Tap(9003);
        yield return Hand.See("SceneTalk/Bottom/txtContent");
        yield return Wait.Seconds(4);
        UIDialogController.Instance!.ResetDialog();
        UIDialogController.Instance.Hide();
        StoryTeller.Instance.Tap(9002);
        yield return Hand.See("SceneTalk/Bottom/txtContent");
        yield return Wait.Seconds(4);
    }

    [Stop(journey + 23, "calls-out")]
    internal static IEnumerator CallsOut()
    {
        UIDialogController.Instance!.Hide();
        DialogManager.Silent = true;
        UIManager.Instance.OpenPage(PAGE_ID_FELLOW_DETAIL, new());
        yield return Hand.See("GrpMid/ClickModelBtn");
        yield return Wait.Seconds(8);
        HeroCall.Caption(Hand.Find("GrpMid/ClickModelBtn")!, 9001, CallMoment.Tap);
        yield return Wait.Seconds(1);
    }
}
