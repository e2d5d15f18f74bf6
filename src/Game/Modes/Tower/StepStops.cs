using System.Collections;

namespace Velmora.Game;

/// <summary>Landing after landing, without a walk down.</summary>
static class StepStops
{
    const int place = 3420;
    /// <summary>Then nobody hides another any more.</summary>
    const float leap = 0.45f;

    [Stop(place, "steps-first", 60)]
    internal static IEnumerator First()
    {
        yield return Hand.Home();
        yield return Hand.Tap("GrpBuilding/BtnBeacon");
        yield return Hand.Fight("TowerUIPage/AnimeMidRect/GrpFloor/GrpClimb/BtnClimb");
        yield return Wait.Seconds(leap);
    }

    [Stop(place + 1, "steps-won", 120)]
    internal static IEnumerator Won()
    {
        while (Hand.Find("BattleEndVictoryPage/BtnNext") is null
            && Hand.Find("BattleEndDefeatPage/GrpButton/BtnAgain") is null) yield return null;
        yield return Wait.Seconds(4);
    }

    [Stop(place + 2, "steps-further", 60)]
    internal static IEnumerator Next()
    {
        yield return Hand.Tap(Hand.Find("BattleEndVictoryPage/BtnNext") is null ? "BattleEndDefeatPage/GrpButton/BtnAgain"
            : "BattleEndVictoryPage/BtnNext");
        while (BattleSystemNew.Instance?.Battle?.CurrentBattleField is { CurrentState: LogicBattleFieldStateType.Fighting })
            yield return null;
        yield return Hand.Fight();
        yield return Wait.Seconds(leap);
    }

    [Stop(place + 5, "captain-of-the-list")]
    internal static IEnumerator Captain()
    {
        yield return Hand.Tap("GrpLeft/ImgPause");
        yield return Hand.See("BattlePauseUIPage/ImgBG");
        yield return Hand.Tap("GrpButton/BtnQuit");
        while (BattleShareData.IsInBattle) yield return null;
        yield return Hand.See("TowerUIPage/AnimeMidRect");
        UIManager.Instance.OpenPage(PAGE_ID_RANK);
        yield return Hand.Tap("RankUIPage/ImgFrame/GrpFightRank/Mask/List/Item3");
        yield return Hand.See("FightRankUIPage/GrpFrame/GrpDown");
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place + 6, "his-crew")] internal static IEnumerator Crew() =>
        Hand.Follow(2, "FightRankUIPage/GrpFrame/GrpDown/GridContent/BtnFellow1/Hero0/SkinFellow",
            "DungeonTeamUIPage/GrpBottom/OtherPlayerInfo");

    [Stop(place + 10, "door-passed")]
    internal static IEnumerator Door()
    {
        yield return Hand.Home();
        var doors = GameMgr.Player.SceneMgr.ChallengeMgr;
        (doors.IsEndBattle, doors.IsSceneWon, doors.IsFirstWon) = (true, true, true);
        UIManager.Instance.OpenPage(PAGE_ID_CHALLENGE, new() { ["floor"] = 2 });
        yield return Hand.See("ChallengeUIPage/PopupPass");
        yield return Wait.Seconds(0.5f);
    }

    [Stop(place + 11, "door-chest")] internal static IEnumerator Chest() => Hand.Follow(1, "ChallengeUIPage/PopupShed");
    [Stop(place + 12, "door")] internal static IEnumerator Rooms() => Hand.Press(1, "ChallengeUIPage/PopupShed/ImgFrame/BtnOK");

    [Stop(place + 13, "bell-fame", 120)]
    internal static IEnumerator Bell()
    {
        yield return ModeStops.Bell();
        UIManager.Instance.OpenPage(PAGE_ID_GOLDCLASH_RANK, new() { ["rank"] = 0 });
        yield return Hand.See("GoldClashRankUIPage/ImgFrame/GrpDown");
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place + 14, "bell-crew")] internal static IEnumerator BellCrew() =>
        Hand.Follow(2, "GoldClashRankUIPage/ImgFrame/GrpDown/GrpFellow/Item0/ImgFrame/SkinFellow1.1",
            "DungeonTeamUIPage/GrpBottom/OtherPlayerInfo");
}
