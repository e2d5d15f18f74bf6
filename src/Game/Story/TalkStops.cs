using System.Collections;

namespace Velmora.Game;

/// <summary>The tour listens to people.</summary>
static class TalkStops
{
    const int place = 80;

    [Stop(place, "talk")]
    internal static IEnumerator Talk()
    {
        UIManager.Instance.CloseAllOpenedPages();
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
}
