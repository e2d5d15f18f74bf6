using System.Collections;

namespace Velmora.Game;

/// <summary>The Far Islands, for a captain who has grown.</summary>
static class IsleStops
{
    const int place = 3400;
    const string page = "AdventureUIPage1/";

    static IEnumerator Shown(string path)
    {
        yield return Hand.See(path);
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place, "islands")]
    internal static IEnumerator Chart()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Hand.Tap("GrpEvent/BtnToday");
        yield return Hand.Tap("GrpActivityChallenge/GrpFunction/ButtonGo");
        yield return Shown(page + "Mask/GrpMap/Map0");
    }

    [Stop(place + 1, "island")]
    internal static IEnumerator Island()
    {
        var islands = GameMgr.Player.TheWorldOfAdventureData;
        yield return Hand.Tap(page + $"Mask/GrpMap/Map{islands.GetAdventureSceneItemList().IndexOf(islands.GetCurrentCanEnterSceneItem()!)}");
        yield return Wait.Seconds(4);
        // Whoever waits there has to come first.
        while (Hand.Find("NowPass/GrpEnemy/RawImage")?.Get<LivePortrait>() is null) yield return null;
        yield return Wait.Seconds(1);
    }

    [Stop(place + 2, "island-stage")]
    internal static IEnumerator Stage()
    {
        var islands = GameMgr.Player.TheWorldOfAdventureData;
        var at = islands.GetCurrentCanEnterSceneItem()!.AdventureDungeonItems.IndexOf(islands.GetCurrentCanEnterDungeonItem()!);
        yield return Hand.Tap($"GrpMap/Land/Dun{at}");
        yield return Shown("AdventureDetailUIPage/ImgFrame/Mask/BtnGo");
    }

    [Stop(place + 3, "island-fight", 60)]
    internal static IEnumerator Fight()
    {
        yield return Hand.Tap("AdventureDetailUIPage/ImgFrame/Mask/BtnGo");
        while (BattleSystemNew.Instance?.Battle?.CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting, FightingTime: > 3 }) yield return null;
    }

    [Stop(place + 4, "island-won", 120)]
    internal static IEnumerator Won()
    {
        yield return Shown("AdventureEndUIPage/GrpItem/Ground");
        yield return Wait.Seconds(2);
    }

    [Stop(place + 5, "island-again", 40)]
    internal static IEnumerator Back()
    {
        yield return Hand.Tap("AdventureEndUIPage");
        yield return Shown(page + "GrpBottom/BtnShop");
        yield return Wait.Seconds(3);
    }

    [Stop(place + 6, "island-sweep")]
    internal static IEnumerator Sweep()
    {
        yield return Hand.Tap(page + "TopMenu/BtnBack");
        yield return Hand.Tap(page + "GrpBottom/BtnSweep");
        yield return Hand.Tap("BtnOK");
        yield return Wait.Seconds(4);
    }

    [Stop(place + 7, "island-swept")]
    internal static IEnumerator Swept()
    {
        yield return Hand.Tap(page + "GrpBottom/BtnSweep");
        yield return Wait.Seconds(1.5f);
        yield return Hand.Tap(page + "GrpBottom/BtnSweep");
        yield return Shown("AdventureSweepUIPage/ImgOBJList/Mask/List/RewordItem0");
    }

    [Stop(place + 8, "islands-farthest")]
    internal static IEnumerator Ranks()
    {
        yield return Hand.Tap("AdventureSweepUIPage/ImgBackground");
        yield return Wait.Seconds(1);
        yield return Hand.Tap(page + "GrpBottom/BtnRank");
        yield return Shown("AdventureRankUIPage/ImgFrame/GrpFightRank/Mask/List/Item0");
    }

    [Stop(place + 9, "chart-shop")]
    internal static IEnumerator Shop()
    {
        yield return Hand.Tap("AdventureRankUIPage/ImgFrame/BtnClose");
        yield return Wait.Seconds(1);
        yield return Hand.Tap(page + "GrpBottom/BtnShop");
        yield return Shown("AdventureShopUIPage/ImgFrame/ScrollRectContent/GridItemContent/ItemTemplate0");
    }

    /// <summary>Somebody on holiday is beaten again, for the time.</summary>
    [Stop(place + 10, "holiday", 60)]
    internal static IEnumerator Holiday()
    {
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(PAGE_ID_THE_WORLD_OF_ADVENTURE);
        yield return Hand.See(page + "Mask/GrpMap/Map0");
        Hand.Find(page + "Mask")?.Get<ScrollArea>()?.Position = default;
        yield return Hand.Tap(page + "Mask/GrpMap/Map0");
        yield return Hand.See("GrpMap/Land/Dun14");
        yield return Wait.Seconds(1);
        foreach (var land in World.Current.Scenes.FindActive("GameUIRoot")?.Below<AdventureMapSpeedRate>() ?? []) land.Way = -1280;
        yield return Wait.Seconds(2);
    }

    [Stop(place + 11, "holiday-over", 150)]
    internal static IEnumerator Quickest()
    {
        yield return Hand.Tap("GrpMap/Land/Dun14");
        yield return Hand.Tap("AdventureDetailUIPage/ImgFrame/Mask/BtnGo");
        while (Hand.Find("AdventureEndUIPage") is null && Hand.Find("BattleEndDefeatPage/GrpButton/BtnBack") is null) yield return null;
        yield return Wait.Seconds(4);
        yield return Hand.Tap(Hand.Find("AdventureEndUIPage") is null ? "BattleEndDefeatPage/GrpButton/BtnBack" : "AdventureEndUIPage");
        yield return Shown(page + "GrpBottom/BtnShop");
        yield return Hand.Tap(page + "Mask/GrpMap/Map0");
        yield return Wait.Seconds(3);
    }
}
