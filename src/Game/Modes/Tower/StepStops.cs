using System.Collections;

namespace Velmora.Game;

/// <summary>Landing after landing, without a walk down.</summary>
static class StepStops
{
    const int place = 3420;

    static IEnumerator Fighting()
    {
        while (BattleSystemNew.Instance?.Battle?.CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting, FightingTime: > 2 }) yield return null;
    }

    [Stop(place, "steps-first", 60)]
    internal static IEnumerator First()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Hand.Tap("GrpBuilding/BtnBeacon");
        yield return Hand.Tap("TowerUIPage/AnimeMidRect/GrpFloor/GrpClimb/BtnClimb");
        yield return Fighting();
    }

    [Stop(place + 1, "steps-won", 120)]
    internal static IEnumerator Won()
    {
        while (Hand.Find("BattleEndVictoryPage/BtnNext") is null && Hand.Find("BattleEndDefeatPage/GrpButton/BtnAgain") is null) yield return null;
        yield return Wait.Seconds(4);
    }

    [Stop(place + 2, "steps-further", 60)]
    internal static IEnumerator Next()
    {
        yield return Hand.Tap(Hand.Find("BattleEndVictoryPage/BtnNext") is null ? "BattleEndDefeatPage/GrpButton/BtnAgain" : "BattleEndVictoryPage/BtnNext");
        while (BattleSystemNew.Instance?.Battle?.CurrentBattleField is { CurrentState: LogicBattleFieldStateType.Fighting }) yield return null;
        yield return Fighting();
    }

    [Stop(place + 5, "captain-of-the-list")]
    internal static IEnumerator Captain()
    {
        UIManager.Instance.OpenPage(PAGE_ID_RANK);
        yield return Hand.Tap("RankUIPage/ImgFrame/GrpFightRank/Mask/List/Item3");
        yield return Hand.See("FightRankUIPage/GrpFrame/GrpDown");
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place + 6, "his-crew")]
    internal static IEnumerator Crew()
    {
        yield return Hand.Tap("FightRankUIPage/GrpFrame/GrpDown/GridContent/BtnFellow1/Hero0/SkinFellow");
        yield return Hand.See("DungeonTeamUIPage/GrpBottom/OtherPlayerInfo");
        yield return Wait.Seconds(2);
    }
}
