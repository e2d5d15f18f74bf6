using System.Collections;

namespace Velmora.Game;

/// <summary>The tour through the workshop: <c>./play --workshop --tour FOLDER</c>.</summary>
static class WorkshopStops
{
    [Stop(9000, "workshop")]
    internal static IEnumerator Benches() { yield return Hand.See("UIWorkshopScreen/ImgBg/MaskBench"); }

    [Stop(9010, "skill-events")]
    internal static IEnumerator SkillEvents()
    {
        yield return Workshop.Open("Skill events");
        TestGame.Instance!.checkDuplicateFrameEvent = true;
        yield return Wait.Seconds(1);
    }

    [Stop(9020, "console")]
    internal static IEnumerator Console()
    {
        yield return Workshop.Open("Game masters' console");
        yield return Hand.Tap("Part1/BtnGainAllFour");
        yield return Wait.Seconds(1);
    }

    [Stop(9021, "console-below")]
    internal static IEnumerator ConsoleBelow()
    {
        Hand.Find("GM/ImgBg/ScrollScript")!.Need<ScrollArea>().Position = new(0, 0);
        yield return Wait.Seconds(1);
    }

    [Stop(9030, "free-camera")]
    internal static IEnumerator FreeCamera()
    {
        yield return Hand.Tap("Part5/BtnFreeCamera");
        yield return Wait.Seconds(1);
        var free = World.Current.Scenes.Any<FreeCameraController>()!;
        free.OnFireDrag(new(600, 300), new(500, 260));
        free.enableObjectSwith = true;
        yield return Wait.Seconds(1);
    }

    [Stop(9031, "free-camera-over")]
    internal static IEnumerator FreeCameraOver()
    {
        World.Current.Scenes.Any<FreeCameraController>()!.Enabled = false;
        UIGMPage.SwitchBloom();
        yield return Wait.Seconds(1);
    }
}
