using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at the harbour as it opens.</summary>
static class LadderStops
{
    const int place = 1200;

    static IEnumerator Home()
    {
        yield return Hand.Home();
        yield return Wait.Until(() => !UIManager.Instance.ExistPage, 5);
        yield return Wait.Seconds(12);
    }

    [Stop(place, "harbour-grown", limit: 40)] internal static IEnumerator Harbour() => Home();

    [Stop(place + 1, "doors-open")]
    internal static IEnumerator Doors()
    {
        Ladder.Forget();
        yield return Hand.Home();
        yield return Wait.Seconds(1);
        if (!Ladder.Announce()) yield break;
        yield return Hand.See("NewFunctionUIPage/ImgBackground");
        yield return Wait.Seconds(6);
        // The rest would greet him at each of the next stops.
        Ladder.TellAll();
    }

    [Stop(place + 2, "chapter-done")]
    internal static IEnumerator ChapterDone()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(1);
        UIManager.Instance.OpenPage(UIChapterDonePage.Id,
            new() { ["scene"] = SceneData.FirstChapter, ["type"] = SceneData.SCENE_TYPE_COMMON });
        yield return Hand.See("ChapterDoneUIPage/Next");
        yield return Wait.Seconds(3);
    }
}
