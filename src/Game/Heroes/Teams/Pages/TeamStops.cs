using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at the line-up.</summary>
static class TeamStops
{
    const int place = 2425;

    [Stop(place, "team")] internal static IEnumerator Team() => Hand.FromHarbour("Dock/GrpButton/BtnTeam", "DungeonTeamUIPage/GrpBottom");
    [Stop(place + 1, "team-choice")] internal static IEnumerator Choice() =>
        Hand.Follow("GridContent/BtnFellow2", "GrpBottom/BtnChange", "FellowChangeUIPage/ImgFrame");

    [Stop(place + 2, "team-grown")]
    internal static IEnumerator Grown()
    {
        yield return Hand.Tap("FellowChangeUIPage/ImgFrame/Mask/List/actor0");
        while (UIManager.Instance.CurrentPage is not UITeamChoosePage) yield return null;
        yield return Hand.Tap("GrpMiddle/BtnReplace");
        yield return Wait.Seconds(2);
    }

    [Stop(place + 3, "captain")] internal static IEnumerator Captain() => Hand.Follow("GrpBottom/BtnCaptain", "CaptainUIPage/ImgFrame");

    [Stop(place + 4, "captain-exchange")]
    internal static IEnumerator Exchange()
    {
        var team = GameMgr.Player.FightTeamData.CurrentActiveTeamPrefab!;
        UIManager.Instance.OpenOverlapPage(UIPageIDs.PAG_ID_EXCHANGE_CAPTAIN,
            new() { ["previd"] = team.CaptainID, ["curid"] = team.Actors[^1].ID });
        yield return Hand.Follow("ChangeCaptainUIPage/ImgFrame");
    }

    [Stop(place + 5, "cabin")]
    internal static IEnumerator Cabin()
    {
        UIManager.Instance.CloseAllPage();
        yield return Hand.Tap("Dock/GrpButton/BtnTeam");
        yield return Hand.Tap("GrpAdjutant/Item1");
        yield return Hand.See("AdjutantAppointmentInfoUIPage/ImgFrame");
        // Somebody lives there.
        if (Hand.Find("BtnCabin/ImgNo") is not null)
            yield return Hand.Press(1, "GrpLeft/BtnCabin", "FellowChangeUIPage/ImgFrame/Mask/List/actor0");
        yield return Hand.Follow("AdjutantAppointmentInfoUIPage/ImgFrame");
    }

    [Stop(place + 6, "cabins-risen")]
    internal static IEnumerator Risen()
    {
        UIManager.Instance.OpenOverlapPage(UIPageIDs.PAGE_ID_TRAIN_MASTER_LEVEL_UP, new() { ["level_before"] = 4, ["level_after"] = 5 });
        yield return Hand.Follow("TrainMasterUpUIPage/ImgFrame");
    }

    [Stop(place + 7, "cabin-raised")]
    internal static IEnumerator Raised()
    {
        yield return Cabin();
        yield return Hand.Follow("GrpRight/NoMax/BtnGo", "CabinUpgradeSuccessfulUIPage/ImgFrame");
    }

    [Stop(place + 8, "cabin-steps")]
    internal static IEnumerator Steps()
    {
        UIManager.Instance.CloseAllPage();
        yield return Hand.Tap("Dock/GrpButton/BtnTeam");
        yield return Hand.Tap("GrpMaster/BtnTrain");
        yield return Hand.Follow("StarAndTrainMasterUIPage/ImgFrame");
    }

    [Stop(place + 9, "team-second")]
    internal static IEnumerator Second()
    {
        UIManager.Instance.CloseAllPage();
        yield return Hand.Tap("Dock/GrpButton/BtnTeam");
        yield return Hand.Tap("GrpWatch/Watch1");
        yield return Wait.Seconds(4);
    }

    [Stop(place + 10, "team-lockers")]
    internal static IEnumerator Lockers()
    {
        UIManager.Instance.OpenOverlapPage(UIPageIDs.PAGE_ID_FELLOW_PREFAB, new() { ["teamindex"] = 0 });
        yield return Hand.Follow("EquipmentListUIPage/GrpDetail");
    }
}
