using System.Collections;

namespace Velmora.Game;

/// <summary>The ways to play a day, for a captain who has grown.</summary>
static class ModeStops
{
    const int place = 1100;

    static IEnumerator Shown(string path)
    {
        yield return Hand.See(path);
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place, "today")]
    internal static IEnumerator Today()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Hand.Tap("GrpEvent/BtnToday");
        yield return Shown("DailyActivityUIPage/GrpTap");
    }

    [Stop(place + 1, "all-harbours")]
    internal static IEnumerator AllHarbours()
    {
        yield return Hand.Tap("DailyActivityUIPage/GrpTap/Tab1");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 2, "rock")]
    internal static IEnumerator Rock()
    {
        yield return Hand.Tap("DailyActivityUIPage/GrpTap/Tab0");
        yield return Hand.Tap("GrpActivityCoin/GrpFunction/ButtonGo");
        yield return Shown("NewDunResUIPage/ImgFrame/GrpLeft/List/Item0");
    }

    [Stop(place + 3, "rock-fight", 60)]
    internal static IEnumerator Fight()
    {
        yield return Hand.Tap("NewDunResUIPage/ImgFrame/GrpRight/BtnGo");
        while (BattleSystemNew.Instance?.Battle?.CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting, FightingTime: > 3 }) yield return null;
    }

    [Stop(place + 4, "rock-end", 90)]
    internal static IEnumerator End() => Shown("DunResEndUIPage/ImgFrame");

    [Stop(place + 5, "rock-again", 40)]
    internal static IEnumerator Back()
    {
        yield return Hand.Tap("DunResEndUIPage/ImgBackground");
        yield return Shown("NewDunResUIPage/ImgFrame/GrpLeft/List/Item0");
    }

    [Stop(place + 6, "bells")]
    internal static IEnumerator Bells()
    {
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(PAGE_ID_GOLDCLASH);
        yield return Shown("NewGoldClashUIPage/ImgFrame/GrpLeft/List/Item0");
    }

    [Stop(place + 7, "sparks-prizes")]
    internal static IEnumerator Sparks()
    {
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(PAGE_ID_MAGICCLASH);
        yield return Hand.See("NewMagicClashUIPage/ImgFrame/GrpLeft/List/Item0");
        yield return Hand.Tap("NewMagicClashUIPage/ImgFrame/GrpRank/BtnRewardGo");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 10, "gem-parts")]
    internal static IEnumerator Parts()
    {
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(PAGE_ID_SNATCH_FRAGMENT);
        yield return Shown("GetTreasureUIPage/ImgEquipment/ImgNoHave0");
    }

    [Stop(place + 11, "who-has-it")]
    internal static IEnumerator Rivals()
    {
        yield return Hand.Tap("GetTreasureUIPage/ImgEquipment/ImgNoHave0");
        yield return Shown("RobTreasureUIPage/AnimeMidRect/GrpMid/GridContent/GrpFellow0");
    }

    [Stop(place + 12, "looked-about")]
    internal static IEnumerator Look()
    {
        yield return Hand.Tap("RobTreasureUIPage/AnimeMidRect/GrpUp/BtnTen");
        yield return Hand.See("TreasureRewardUIPage/ImgFrame");
        yield return Wait.Seconds(2.5f);
    }

    [Stop(place + 20, "fame")]
    internal static IEnumerator Fame()
    {
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(PAGE_ID_RANK);
        yield return Shown("RankUIPage/ImgFrame/GrpFightRank/Mask/List/Item3");
    }

    [Stop(place + 21, "strong-heroes")]
    internal static IEnumerator Heroes()
    {
        yield return Hand.Tap("RankUIPage/ImgFrame/GrpTap/Tab2");
        yield return Shown("RankUIPage/ImgFrame/GrpFellowRank/Mask/List/Item3");
    }

    [Stop(place + 22, "another-captain")]
    internal static IEnumerator Captain()
    {
        yield return Hand.Tap("RankUIPage/ImgFrame/GrpFellowRank/Mask/List/Item3");
        yield return Shown("FightRankUIPage/GrpFrame");
    }
}
