using System.Collections;

namespace Velmora.Game;

/// <summary>The tour takes a lamp along.</summary>
static class DarkIsleStops
{
    const int place = 3300;

    [Stop(place, "dark-isles")] internal static IEnumerator Isles() =>
        Hand.FromPage(PAGE_ID_DAILY_ACTIVITY, "GrpActivityBadge/GrpFunction/ButtonGo", "TreasureIslandUIPage/GrpChoose/BtnGo");
    [Stop(place + 1, "dark-caves")] internal static IEnumerator Caves() =>
        Hand.Follow("TreasureIslandUIPage/GrpChoose/BtnGo", "TreasureOutputUIPage/ImgFrame/GrpGo/BtnGo");
    [Stop(place + 2, "dark-fight", 60)] internal static IEnumerator Fight() => Hand.Fight("TreasureOutputUIPage/ImgFrame/GrpGo/BtnGo");
    [Stop(place + 3, "dark-end", 120)] internal static IEnumerator End() => Hand.Fought();
    [Stop(place + 4, "dark-again", 40)] internal static IEnumerator Again() => Hand.Leave("TreasureOutputUIPage/ImgFrame/GrpGo/BtnGo");

    /// <summary>Through caves that are known already.</summary>
    internal static IEnumerator Skip()
    {
        yield return Hand.Tap("TreasureOutputUIPage/ImgFrame/GrpGo/BtnGo");
        yield return Hand.Tap("PopupAgainOK/GrpFrame/BtnOK");
        yield return Hand.Tap("SkipRewardUIPage/BtnGo");
        while (Hand.Find("SkipRewardUIPage") is not null) yield return null;
        yield return LeaveDoor();
    }

    /// <summary>An odd door may stand there now. This is not its day.</summary>
    static IEnumerator LeaveDoor()
    {
        if (GameMgr.Player.SceneMgr.TreasurePlaySceneMgr.CurrentTreasureScene is { MystID: not 0 })
        {
            yield return Hand.Tap("TreasureBossUIPage/BtnBack");
            yield return Hand.Tap("TreasureOutputUIPage/ImgFrame/GrpElite/BtnGiveUp/BtnGo");
            yield return Hand.Tap("PopupAgainOK/GrpFrame/BtnOK");
            while (GameMgr.Player.SceneMgr.TreasurePlaySceneMgr.CurrentTreasureScene is { MystID: not 0 }) yield return null;
        }
    }

    [Stop(place + 10, "dark-skipped", 40)]
    internal static IEnumerator Skipped()
    {
        yield return Hand.Home();
        Hand.IsLost |= GameMgr.Player.SceneMgr.TreasurePlaySceneMgr.GetIsland(2)?.CheckUnlock() is not true;
        UIManager.Instance.OpenPage(PAGE_ID_TREASURE_PLAY_CHOOSE_ISLAND, new());
        yield return Hand.Tap("TreasureIslandUIPage/MaskContent/GrpDungeon/BtnDungeon1");
        yield return Hand.Follow("TreasureOutputUIPage/ImgFrame/GrpGo/BtnGo");
        yield return Hand.Tap("TreasureOutputUIPage/ImgFrame/GrpGo/BtnGo");
        yield return Hand.Tap("PopupAgainOK/GrpFrame/BtnOK");
        yield return Hand.Follow("SkipRewardUIPage/Hint");
    }

    [Stop(place + 11, "dark-deep", 60)]
    internal static IEnumerator Deep()
    {
        yield return Hand.Tap("SkipRewardUIPage/BtnGo");
        while (Hand.Find("SkipRewardUIPage") is not null) yield return null;
        yield return LeaveDoor();
        for (var cave = 0; cave < 4; cave++) yield return Skip();
        yield return Wait.Seconds(2);
    }

    [Stop(place + 12, "dark-seen", 40)]
    internal static IEnumerator Seen()
    {
        yield return Skip();
        yield return Hand.Follow("TreasureFinishUIPage/Btn");
    }

    [Stop(place + 13, "odd-door")]
    internal static IEnumerator Door()
    {
        yield return Hand.Tap("TreasureFinishUIPage/Btn");
        yield return Hand.See("TreasureIslandUIPage/GrpChoose/BtnGo");
        var isle = GameMgr.Player.SceneMgr.TreasurePlaySceneMgr.GetIsland(1)!;
        // As if one had just appeared.
        (isle.MystID, isle.MystOpenTime, isle.IsOpenMyst) = (isle.DungeonIDs[^1] + 1, (long)TimeSync.ServerTimeSeconds - 42, true);
        yield return Hand.Tap("TreasureIslandUIPage/MaskContent/GrpDungeon/BtnDungeon0");
        yield return Hand.Follow("TreasureBossUIPage/BtnBack");
    }

    [Stop(place + 14, "odd-door-clock")] internal static IEnumerator Clock() => Hand.Press(2, "TreasureBossUIPage/BtnBack");

    [Stop(place + 15, "isle-with-a-door")]
    internal static IEnumerator Isle()
    {
        UIManager.Instance.CloseOpenPage(PAGE_ID_TREASURE_PLAY_CHOOSE_DUNGEON);
        yield return Hand.Follow("TreasureIslandUIPage/GrpChoose/BtnGo");
    }

    [Stop(place + 16, "badge-shop")]
    internal static IEnumerator Shop()
    {
        yield return Hand.Tap("TreasureIslandUIPage/GrpChoose/BtnShop");
        while (UIManager.Instance.CurrentPage is not { PageID: PAGE_ID_SHOP, IsShow: true }) yield return null;
        yield return Wait.Seconds(2);
    }
}
