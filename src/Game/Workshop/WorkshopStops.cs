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

    [Stop(9022, "all-heroes")]
    internal static IEnumerator AllHeroes()
    {
        yield return Hand.Tap("Part2/BtnGainAllYingxiong");
        yield return Wait.Seconds(2);
        yield return Hand.Tap("Part10/GM_ALL_CHAPTERS");
        yield return Wait.Seconds(1.5f);
    }

    [Stop(9025, "still-water")]
    internal static IEnumerator StillWater()
    {
        yield return Hand.Tap("Part5/BtnWaterLevel1");
        yield return Hand.Tap("Part8/BtnAddMail");
        yield return Hand.Write("Part8/Mail", "5");
        yield return Hand.Tap("Part8/BtnAddMail");
        yield return Wait.Seconds(1);
        yield return Workshop.Open("The harbour");
        yield return Hand.Tap("GrpEvent/BtnMail");
        yield return Wait.Seconds(2);
    }

    [Stop(9026, "harbour")]
    internal static IEnumerator Harbour()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Wait.Seconds(2);
    }

    [Stop(9030, "free-camera")]
    internal static IEnumerator FreeCamera()
    {
        World.Current.Scenes.FindActive("WayBack/Sheet/Workshop")!.Get<Button>()!.Click();
        yield return Hand.See(nameof(UIWorkshopScreen));
        yield return Workshop.Open("Game masters' console");
        yield return Hand.Tap("Part5/BtnWaterLevel4");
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
        UIGMPage.SwitchBloom();
    }

    static readonly Type[] small = [typeof(GizmosHelpRenderer), typeof(TestCatmullRom), typeof(ParticleReview), typeof(FPSOnly)];

    [Stop(9040, "axes-and-curve")]
    internal static IEnumerator Gizmos()
    {
        yield return Workshop.Open("Axes");
        foreach (var tool in small) WorkshopScene.Find(tool)!.Enabled = true;
        ((GizmosHelpRenderer)WorkshopScene.Find(typeof(GizmosHelpRenderer))!).drawScale = 4;
        yield return Wait.Seconds(1);
    }

    [Stop(9045, "evening-light")]
    internal static IEnumerator Evening()
    {
        yield return Workshop.Open("Baked light");
        var tool = (TestLightmap)WorkshopScene.Find(typeof(TestLightmap))!;
        (tool.SkyTop, tool.Horizon) = (new(0.25f, 0.12f, 0.35f), new(0.95f, 0.5f, 0.3f));
        yield return Wait.Seconds(1);
    }

    [Stop(9050, "calls")]
    internal static IEnumerator Calls()
    {
        yield return Workshop.Open("Calls");
        var calls = (UIProtocolTest)WorkshopScene.Find(typeof(UIProtocolTest))!;
        calls.Enabled = true;
        foreach (var call in Switch.All(calls).Where(call => call.IsCall)) call.Call();
        yield return Wait.Seconds(2);
    }

    [Stop(9060, "motions")]
    internal static IEnumerator Motions()
    {
        yield return Workshop.Open("Motions of pages");
        yield return Hand.Tap("GrpBottom/TogAnimation");
        yield return Wait.Seconds(0.35f);
    }

    [Stop(9070, "tables")]
    internal static IEnumerator Tables()
    {
        yield return Workshop.Open("Shipped tables");
        var tables = (GenSysTable)WorkshopScene.Find(typeof(GenSysTable))!;
        (tables.Enabled, tables.Folder) = (true, World.Current.Platform.Folders.Saved);
        World.Current.Scenes.FindActive("GenSysTable/Sheet/GenSysTable")!.Get<Button>()!.Click();
        while (tables.downloading) yield return null;
        yield return Wait.Seconds(0.5f);
    }

    [Stop(9900, "console-over-a-fight")]
    internal static IEnumerator Fight()
    {
        yield return Workshop.Open("Without a server");
        while (BattleSystemNew.Instance?.Battle is not { CurrentState: LogicBattleStateType.Battle }) yield return null;
        yield return Wait.Seconds(4);
        yield return Hand.See("BattleUIScreen/BtnGM");
    }

    [Stop(9901, "fight-waits")]
    internal static IEnumerator FightWaits()
    {
        yield return Hand.Tap("BattleUIScreen/BtnGM");
        yield return Hand.See("GM/BtnClose");
        for (var frame = 0; frame < 30; frame++) yield return null;
    }
}
