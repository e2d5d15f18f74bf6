using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at news, passers-by, and what is shouted over a boss.</summary>
static class SocialStops
{
    const int place = 3800;
    static UIManager Pages => UIManager.Instance;

    [Stop(place, "news")]
    internal static IEnumerator News()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(1);
        BroadMessageMgr.Instance.StartNotice(JsonValue.List(JsonValue.List(2, JsonValue.List(1, "Salty Barnacle", 9021, 5))));
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place + 5, "passers-by")]
    internal static IEnumerator Passing()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(10);
    }

    [Stop(place + 3, "shouts")]
    internal static IEnumerator Shouts()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(0.5f);
        Pages.OpenPage(PAGE_ID_THE_WORLD_OF_ADVENTURE);
        yield return Hand.Tap("AdventureUIPage1/Mask/GrpMap/Map1");
        yield return Wait.Seconds(9);
    }

    [Stop(place + 4, "shout-it")]
    internal static IEnumerator Write()
    {
        yield return Hand.Press(1, "GrpDanmu/BtnDanmu");
        yield return Hand.Write("GrpUp/InputField", "I have an umbrella, and no fear.");
    }
}
