using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's look at the chapters.</summary>
static class ChapterStops
{
    const int place = 500;
    const string page = "DungeonChooseUIPage/GrpChapterDetail/";

    [Stop(place, "chapter")]
    internal static IEnumerator Chapter()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Hand.Tap("BtnSail");
        yield return Hand.See(page + "GrpEnemyInfo");
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place + 1, "stage-won")]
    internal static IEnumerator Won()
    {
        yield return Hand.Tap(page + "GrpEnemyInfo/BtnBattleBegainAnime/BtnBattleBegain");
        while (GameMgr.Player.SceneMgr.CommonTurn == 1) yield return null;
        yield return Hand.See(page + "GrpEnemyInfo");
        yield return Wait.Seconds(2.5f);
    }
}
