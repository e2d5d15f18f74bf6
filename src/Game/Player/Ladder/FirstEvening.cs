using System.Collections;

namespace Velmora.Game;

/// <summary>The tour plays a newcomer's first chapter as somebody would who lets the game fight for him, and tells what he meets.</summary>
static class FirstEvening
{
    const int place = 1210, fights = 14;

    static LocalPlayerInfoData Player => GameMgr.Player;
    static UIManager Pages => UIManager.Instance;

    [Stop(place, "first-evening", limit: 1500)]
    internal static IEnumerator Play()
    {
        for (var fight = 1; fight <= fights && Player.SceneMgr.GetSceneItem(1, SceneData.FirstChapter) is not { HasPassed: true }; fight++)
        {
            yield return Wait.Seconds(4);
            // Whatever greets him is read and closed.
            while (Pages.ExistPage)
            {
                Console.WriteLine($"   {Pages.CurrentPage?.GetType().Name}");
                Pages.CurrentPage?.Close();
                yield return Wait.Seconds(3);
            }
            Muster();
            Console.WriteLine($"   level {Player.Level}, power {Player.FightPower}, wind {Player.CurrentStamina}: {NextStep.Find()?.Text} / {Ladder.Next()}");
            yield return Hand.Tap("MainCityUIScreen/BtnSail");
            yield return Hand.Tap("DungeonChooseUIPage/GrpChapterDetail/GrpEnemyInfo/BtnBattleBegainAnime/BtnBattleBegain");
            while (!BattleShareData.IsInBattle) yield return null;
            while (!Pages.HasOpenPage(PAGE_ID_BATTLEVICTORYPAGE) && !Pages.HasOpenPage(PAGE_ID_BATTLELOSTPAGE))
            {
                if (BattleSystemNew.Instance?.Battle is { IsAutoCastSkill: false, IsLockAutoMode: false } battle) battle.SwitchAutoMode();
                yield return Wait.Seconds(0.5f);
            }
            var won = Pages.HasOpenPage(PAGE_ID_BATTLEVICTORYPAGE);
            Console.WriteLine($"   {(won ? "won" : "lost")} {Player.SceneMgr.CurSceneItem?.CurrentDungeon?.Name}");
            yield return Wait.Seconds(8);
            // Heroes who come aboard are greeted first.
            while (Pages.CurrentPage is { } top && top.PageID is not (PAGE_ID_BATTLEVICTORYPAGE or PAGE_ID_BATTLELOSTPAGE))
            {
                Console.WriteLine($"   {top.GetType().Name}");
                if (top.IsShow) top.Close();
                yield return Wait.Seconds(4);
            }
            yield return Hand.Tap(won ? "BattleEndVictoryPage/BtnBack" : "GrpButton/BtnBack");
            while (BattleShareData.IsInBattle || !GameMgr.Instance.IsInMainCity) yield return null;
            yield return Wait.Seconds(3);
        }
    }

    /// <summary>Free places are filled, and everybody learns what the tales teach.</summary>
    static void Muster()
    {
        var team = Player.FightTeamData;
        if (Player.FellowInventory.GetAllFellow().Find(hero => !team.IsMember(hero.ID)) is { } idle && Enumerable.Range(0, 5).Any(place => RedPointMgr.Lit(ERD_TEAM_BATTLE_TEAM, place)))
            team.SwitchTeamMember(idle.ID, 0);
        Player.FellowInventory.RequestAutoLevelUpFellowList();
    }
}
