using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's crossing of the Blank Chart.</summary>
public static class ChartStops
{
    const int place = 3640;
    const string map = "ExploreUIPage/", chest = "ExploreChestUIPage/";

    static WorldExploreData Chart => WorldExploreData.Instance;

    [Stop(place, "blank-chart")] internal static IEnumerator Come() =>
        Hand.FromHarbour("GrpEvent/BtnToday", "GrpActivityExplore/GrpFunction/ButtonGo", map + "Start/ImgFrame/BtnGo");

    [Stop(place + 1, "first-of-nineteen")]
    internal static IEnumerator SetOut()
    {
        yield return Hand.Tap(map + "Start/ImgFrame/BtnGo");
        yield return Wait.Until(() => Chart.HasStart, 20);
        yield return Wait.Seconds(1);
    }

    /// <summary>A way on which nobody has to be beaten.</summary>
    static int Next => ChartRules.WaysFrom(Chart.CurrentPoint)
        .FirstOrDefault(point => Chart.CanMove(point) && Chart.GetEventName(point) is not (ChartRules.Hero or ChartRules.Boss), -1);

    [Stop(place + 2, "under-the-pen")] internal static IEnumerator Sail() => Hand.Press(0.6f, $"{map}GrpPoint/{Next}");

    [Stop(place + 3, "somebodys-chest", 240)]
    internal static IEnumerator Find()
    {
        while (Hand.Find(chest + "GrpBox/btn/BtnBuyTen") is null && Chart.CurrentPoint != ChartRules.End) yield return GoOn();
        yield return Wait.Seconds(1);
    }

    [Stop(place + 4, "what-was-in-it")]
    internal static IEnumerator Open()
    {
        if (Hand.Find(chest + "GrpBox/btn/BtnBuyTen") is null) yield break;
        yield return Hand.Tap(chest + "GrpBox/btn/BtnBuyTen");
        yield return Wait.Seconds(2.5f);
    }

    [Stop(place + 5, "half-a-chart", 240)]
    internal static IEnumerator Half()
    {
        while (Chart.Course.Count < 6 || Hand.Find(map + "MyShip") is null || Hand.Find("PopupGet") is not null
            || Hand.Find("ExploreChestUIPage") is not null || Hand.Find("PoptxtGet") is not null)
            yield return Hand.Find("PoptxtGet") is null ? GoOn() : Wait.Seconds(0.3f);
        yield return Wait.Seconds(0.5f);
    }

    [Stop(place + 6, "edge-of-the-chart", 400)]
    internal static IEnumerator Cross()
    {
        while (Hand.Find(map + "Finish/Btn") is null) yield return GoOn();
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place + 7, "offcuts")]
    internal static IEnumerator Cards()
    {
        // Behind a chart on which there has been a fight there is no city: her way back leads there.
        while (UIManager.Instance.ExistPage)
        {
            UIManager.Instance.GoBack();
            yield return Wait.Seconds(1);
        }
        yield return Hand.Tap("GrpEvent/BtnToday");
        yield return Hand.Tap("GrpActivityExplore/GrpFunction/ButtonGo");
        yield return Hand.Tap(map + "Above/BtnCards");
        yield return Hand.See("ExploreBoardUIPage/GrpCards/card4");
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place + 8, "what-the-card-says")]
    internal static IEnumerator Turn()
    {
        // What the next ones hide is chance, and may be a fight.
        UIManager.Instance.OpenPage(PAGE_ID_EXPLORE_CARD, new() { ["overlap"] = true, ["type"] = ExploreData.Type_Chest });
        yield return Hand.Tap("ExploreCardUIPage/Card");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 9, "she-leaks")]
    internal static IEnumerator Mend()
    {
        UIManager.Instance.CloseOpenPage(PAGE_ID_EXPLORE_CARD);
        GameMgr.Player.Explore.CurDurability = 2;
        EventMgr.Raise(EID_UI_REFRESH, 0);
        UIManager.Instance.OpenOverlapPage(PAGE_ID_EXPLORE_REPAIR);
        yield return Hand.See("ExploreRepairUIPage/BtnRepair");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 10, "who-goes-over-the-rail")]
    internal static IEnumerator Team()
    {
        UIManager.Instance.CloseOpenPage(PAGE_ID_EXPLORE_REPAIR);
        UIManager.Instance.OpenPage(PAGE_ID_EXPLORE_TEAM, new() { ["overlap"] = true, ["fightType"] = ExploreData.Type_Pirate_Ship });
        yield return Hand.See("ExploreTeamUIPage/GrpFrame/BtnGo");
        yield return Wait.Seconds(1);
    }

    /// <summary>One touch, whatever there is to touch.</summary>
    public static IEnumerator GoOn()
    {
        string[] first = BattleShareData.IsInBattle || Chart.WorldExploreInfo is null ? ["BattleUIScreen/ToggleSkip"]
            : ["PopupGet", chest + "BtnBack", chest + "GrpBox/btn/BtnBuyTen"];
        yield return Wait.Seconds(0.3f);
        if (!BattleShareData.IsInBattle && Hand.Find(map + "MyShip") is not null && first.All(path => Hand.Find(path) is null))
            first = [$"{map}GrpPoint/{Next}"];
        var ready = first.Select(Hand.Find).FirstOrDefault(node => node?.Get<Control>() is { Usable: true });
        ready?.Get<Button>()?.Click();
    }
}
