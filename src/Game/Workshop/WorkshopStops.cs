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
        yield return Open("Skill events");
        TestGame.Instance!.checkDuplicateFrameEvent = true;
        yield return Wait.Seconds(1);
    }

    /// <summary>Presses a bench by its title.</summary>
    internal static IEnumerator Open(string title)
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Wait.Seconds(0.5f);
        var list = Hand.Find("UIWorkshopScreen/ImgBg/MaskBench")!;
        var place = Registry.Of<BenchAttribute>().OrderBy(bench => ((BenchAttribute)bench.Attribute).Place).ToList().FindIndex(bench => ((BenchAttribute)bench.Attribute).Title == title);
        list.Need<CellList>().ScrollTo(place);
        yield return Hand.Tap($"UIWorkshopScreen/ImgBg/MaskBench/List/Bench{place}");
        yield return Wait.Seconds(1);
    }
}
