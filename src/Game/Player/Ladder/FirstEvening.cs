using System.Collections;

namespace Velmora.Game;

/// <summary>
/// The tour plays a newcomer's first chapter as somebody would who lets the game fight for him, and tells what he meets.
/// </summary>
static class FirstEvening
{
    const int place = 1210, fights = 14;

    static LocalPlayerInfoData Player => GameMgr.Player;
    static UIManager Pages => UIManager.Instance;

    [Stop(place, "first-evening", limit: 1500)]
    internal static IEnumerator Play()
    {
        // Whoever has grown has had his.
        Hand.IsLost |= Player.SceneMgr.GetSceneItem(1, SceneData.FirstChapter) is { HasPassed: true };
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
            yield return Muster();
            Console.WriteLine($"   level {Player.Level}, power {Player.FightPower}, wind {Player.CurrentStamina}: "
                + $"{NextStep.Find()?.Text} / {Ladder.Next()}");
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

    /// <summary>Free places are filled, and the team puts on and learns whatever is to be had.</summary>
    static IEnumerator Muster()
    {
        var (team, crew) = (Player.FightTeamData, Player.FellowInventory);
        while (crew.GetAllFellow().Find(hero => !team.IsMember(hero.ID)) is { } idle
            && Enumerable.Range(0, 5).Any(place => RedPointMgr.Lit(ERD_TEAM_BATTLE_TEAM, place)))
        {
            team.SwitchTeamMember(idle.ID, 0);
            yield return Wait.Seconds(2);
        }
        foreach (var piece in Player.Equip.AllEquipItem.ToArray())
        {
            if (piece.IsEquipped || Array.Find(Player.TeamMembers,
                hero => hero.EquipmentNew?.CurEquipItem[piece.EquipSeq - 1] is null) is not { } bare) continue;
            team.SwitchActorEquipment(bare.ID, piece.EquipID, 0);
            yield return Wait.Seconds(2);
        }
        foreach (var tale in (int[])[201, 200])
            while (Player.Inventory.GetItemQuantity(tale) > 0 && Player.TeamMembers.MinBy(hero => hero.Level) is { } youngest
                && youngest.Level < Player.Level + 2)
            {
                var known = (youngest.Level, youngest.Exp);
                youngest.RequestUsePotion([VirtualItem.Creator(tale, (int)EItemType.CONSUMABLE, 1)]);
                yield return Wait.Seconds(1);
                if (known == (youngest.Level, youngest.Exp)) break;
            }
        foreach (var hero in Player.TeamMembers)
        {
            hero.RequestQualityUp();
            yield return Wait.Seconds(1);
        }
    }
}
