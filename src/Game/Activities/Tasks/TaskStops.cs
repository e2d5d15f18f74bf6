using System.Collections;

namespace Velmora.Game;

/// <summary>The Chalkboard on the tour.</summary>
static class TaskStops
{
    const string panel = "ChalkboardUIPage/AnimeMidRect/";

    [Stop(2240, "chalkboard")]
    internal static IEnumerator Today()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Wait.Seconds(0.5f);
        yield return Hand.Tap("Dock/GrpButton/BtnQuests");
        yield return Hand.See(panel + "Panel/MaskTask/List/Item0");
        yield return Wait.Seconds(1.5f);
    }

    [Stop(2241, "claimed")]
    internal static IEnumerator Claimed()
    {
        yield return Hand.Tap(panel + "Panel/MaskTask/List/Item0/GrpReward/BtnGet");
        yield return Wait.Seconds(1);
    }

    [Stop(2242, "chest-of-the-day")]
    internal static IEnumerator Chest()
    {
        yield return Wait.Seconds(3);
        yield return Hand.Tap(panel + "Panel/GrpPoints/GrpBox/BtnBox4");
        yield return Hand.See("TaskRewardUIPage/Image");
        yield return Wait.Seconds(1.5f);
    }

    [Stop(2243, "story")]
    internal static IEnumerator Story()
    {
        yield return Hand.Tap("TaskRewardUIPage/Image/BtnClose");
        yield return Hand.Tap(panel + "GrpTab/TabStory");
        yield return Wait.Seconds(1);
    }
}
