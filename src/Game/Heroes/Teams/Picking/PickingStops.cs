using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's way into a room behind the four doors: who waits there, who comes along, and the kept teams.</summary>
static class PickingStops
{
    const int place = 3210;
    const string page = "DungeonStartPagePVP/";
    static ChallengeSceneData Doors => GameMgr.Player.SceneMgr.ChallengeMgr;
    internal static string Room => $"ChallengeUIPage/ImgFrame/Mask/List/Item{Doors.CurDungeonID}/";

    /// <summary>Behind the door that he has come to.</summary>
    internal static IEnumerator Door()
    {
        yield return Hand.Home();
        Doors.CurDungeonID = 0;
        UIManager.Instance.OpenPage(PAGE_ID_CHALLENGE);
        while (Doors.CurDungeonID == 0) yield return null;
    }

    [Stop(place, "who-waits")]
    internal static IEnumerator Enemies()
    {
        yield return Door();
        yield return Hand.Tap(Room + "ImgBg");
        yield return Hand.Follow("PopupEnemyInfo/GrpLineUp/Hero0");
    }

    [Stop(place + 1, "who-comes-along")] internal static IEnumerator Team() =>
        Hand.Follow("PopupEnemyInfo/BtnGo", page + "GrpHeroListBattle");

    [Stop(place + 2, "new-kept-team")]
    internal static IEnumerator Kept()
    {
        // He has kept two before.
        foreach (var (i, team) in GameMgr.Player.FellowInventory.GetAllFellow().Skip(3).Chunk(5).Take(2).Index())
            GameMgr.Player.TeamMgr.SetPrefabTeam($"{i + 1}", [.. team.Select(hero => hero.ID)], team[0].ID);
        yield return Hand.Tap(page + "GrpTap/BtnTyplePreset");
        yield return Hand.Tap(page + "GrpHeroList/BtnKept");
        yield return Hand.Tap("PresetTeamUIPage/BtnRearTeamBg");
        yield return Hand.See(page + "GrpHeroListBattle/BtnPrefab");
        for (var hero = 0; hero < 4; hero++)
            yield return Hand.Tap(page + $"GrpHeroList/GrpAutoArray/ScrollRectContent/HeroContent/Hero{hero}/Face");
        yield return Hand.Tap(page + "GrpHeroListBattle/BtnCaptain");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 3, "kept-teams")] internal static IEnumerator Teams() =>
        Hand.Follow(page + "GrpHeroListBattle/ImgHero4/Hero0", page + "GrpHeroListBattle/BtnPrefab",
            "PresetTeamUIPage/ImgFrame/ScrollRectContent");
    [Stop(place + 4, "kept-team-chosen")] internal static IEnumerator Chosen() =>
        Hand.Press(1, "PresetTeamUIPage/BtnBack", page + "GrpHeroList/GrpPreTeam/GridContent/GrpTeam0/BtnChoose");
}
