using System.Collections;

namespace Velmora.Game;

/// <summary>The Chalkboard on the tour.</summary>
static class TaskStops
{
    const string panel = "ChalkboardUIPage/AnimeMidRect/";

    [Stop(2240, "chalkboard")]
    internal static IEnumerator Today()
    {
        UIMessage.Instance.HideStringInfo();
        yield return Hand.FromHarbour("Dock/GrpButton/BtnQuests", panel + "Panel/MaskTask/List/Item0");
    }
    [Stop(2241, "claimed")] internal static IEnumerator Claimed() => Hand.Press(4, panel + "Panel/MaskTask/List/Item0/GrpReward/BtnGet");

    [Stop(2242, "chest-of-the-day")]
    internal static IEnumerator Chest()
    {
        yield return Hand.Tap(panel + "Panel/GrpPoints/GrpBox/BtnBox4");
        yield return Hand.See("TaskRewardUIPage/Image");
        yield return Wait.Seconds(1.5f);
    }

    [Stop(2243, "story")] internal static IEnumerator Story() =>
        Hand.Press(1, "TaskRewardUIPage/Image/BtnClose", panel + "GrpTab/TabStory");
}
