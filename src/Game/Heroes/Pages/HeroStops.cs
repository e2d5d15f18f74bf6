using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at the heroes.</summary>
static class HeroStops
{
    const int place = 300;

    [Stop(place, "heroes")]
    internal static IEnumerator List()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Hand.Tap("Dock/GrpButton/BtnHeroes");
        yield return Hand.See("NewFellowUIPage/GrpChangeFrame");
        yield return Wait.Seconds(1.5f);
    }
}
