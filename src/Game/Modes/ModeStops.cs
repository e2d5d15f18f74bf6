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

    [Stop(place + 9, "today-further")]
    internal static IEnumerator Further()
    {
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(PAGE_ID_DAILY_ACTIVITY);
        yield return Hand.See("DailyActivityUIPage/MaskContent");
        yield return Wait.Seconds(1);
        Hand.Find("DailyActivityUIPage/MaskContent")?.Get<ScrollArea>()?.Position = new(1, 0);
        yield return Wait.Seconds(0.5f);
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
        yield return Hand.Tap("RankUIPage/ImgFrame/GrpTap/Tab0");
        yield return Hand.Tap("RankUIPage/ImgFrame/GrpFightRank/Mask/List/Item3");
        yield return Shown("FightRankUIPage/GrpFrame");
    }

    [Stop(place + 30, "loft")]
    internal static IEnumerator Loft()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Hand.Tap("GrpBuilding/BtnArena");
        yield return Shown("ArenaUIPage/AnimeMidRect/GrpLadder/List/Item1");
    }

    [Stop(place + 31, "loft-ladder")]
    internal static IEnumerator Ladder()
    {
        yield return Hand.Tap("ArenaUIPage/AnimeMidRect/GrpDoors/List/BtnLadder");
        yield return Shown("ArenaRankUIPage/ImgFrame/Mask/List/Item1");
    }

    [Stop(place + 32, "loft-prizes")]
    internal static IEnumerator Prizes()
    {
        UIManager.Instance.CloseOpenPage(PAGE_ID_ARENA_LADDER);
        yield return Hand.Tap("ArenaUIPage/AnimeMidRect/GrpDoors/List/BtnPrizes");
        yield return Shown("ArenaRewardUIPage/ImgFrame");
    }

    [Stop(place + 33, "loft-sides")]
    internal static IEnumerator Sides()
    {
        yield return Hand.Tap("ArenaRewardUIPage/ImgFrame/BtnClose");
        yield return Hand.Tap("ArenaUIPage/AnimeMidRect/GrpLadder/List/Item3/BtnFight");
        yield return Hand.See("ArenaStartUIPage/Left/GrpOwn");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 34, "loft-fight", 60)]
    internal static IEnumerator LoftFight()
    {
        while (BattleSystemNew.Instance?.Battle?.CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting, FightingTime: > 3 }) yield return null;
    }

    [Stop(place + 35, "loft-again", 120)]
    internal static IEnumerator LoftAgain()
    {
        while (Hand.Find("BattleEndVictoryPage/BtnBack") is null && Hand.Find("BattleEndDefeatPage/GrpButton/BtnBack") is null) yield return null;
        yield return Wait.Seconds(3);
        yield return Hand.Tap(Hand.Find("BattleEndVictoryPage/BtnBack") is null ? "BattleEndDefeatPage/GrpButton/BtnBack" : "BattleEndVictoryPage/BtnBack");
        yield return Shown("ArenaUIPage/AnimeMidRect/GrpLadder/List/Item1");
    }

    [Stop(place + 36, "loft-visits")]
    internal static IEnumerator Visits()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Hand.Tap("GrpBuilding/BtnArena");
        yield return Shown("ArenaUIPage/AnimeMidRect/GrpLadder/List/Item1");
        yield return Hand.Tap("ArenaUIPage/AnimeMidRect/GrpDoors/List/BtnRecord");
        yield return Shown("ArenaRecordUIPage/ImgFrame");
    }

    /// <summary>The last rival comes once more.</summary>
    [Stop(place + 37, "loft-watched", 60)]
    internal static IEnumerator Watched()
    {
        var (loft, team) = (GameMgr.Player.LoftMgr, GameMgr.Player.FightTeamData.CurrentActiveTeamPrefab!);
        loft.Show((loft.RivalTeam, loft.RivalTeam[0].ID), (team.Actors, team.CaptainID), 1, loft.Rival!.Name);
        yield return LoftFight();
    }

    [Stop(place + 38, "loft-after-watching", 120)]
    internal static IEnumerator AfterWatching() => Shown("ArenaUIPage/AnimeMidRect/GrpLadder/List/Item1");

    [Stop(place + 40, "steps")]
    internal static IEnumerator Steps()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Hand.Tap("GrpBuilding/BtnBeacon");
        yield return Shown("TowerUIPage/AnimeMidRect/GrpFloor");
    }

    [Stop(place + 41, "steps-fight", 60)]
    internal static IEnumerator StepsFight()
    {
        yield return Hand.Tap("TowerUIPage/AnimeMidRect/GrpFloor/GrpClimb/BtnClimb");
        while (BattleSystemNew.Instance?.Battle?.CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting, FightingTime: > 3 }) yield return null;
    }

    [Stop(place + 42, "steps-again", 120)]
    internal static IEnumerator StepsAgain()
    {
        while (Hand.Find("BattleEndVictoryPage/BtnBack") is null && Hand.Find("BattleEndDefeatPage/GrpButton/BtnBack") is null) yield return null;
        yield return Wait.Seconds(3);
        yield return Hand.Tap(Hand.Find("BattleEndVictoryPage/BtnBack") is null ? "BattleEndDefeatPage/GrpButton/BtnBack" : "BattleEndVictoryPage/BtnBack");
        yield return Shown("TowerUIPage/AnimeMidRect/GrpFloor");
    }

    [Stop(place + 45, "doors")]
    internal static IEnumerator Doors()
    {
        UIManager.Instance.CloseAllOpenedPages();
        yield return Hand.Tap("GrpBuilding/BtnBeacon");
        yield return Hand.Tap("TowerUIPage/AnimeMidRect/GrpDoors/List/Door0");
        yield return Shown("ChallengeUIPage/ImgFrame/Mask/List/Item5000101");
    }

    [Stop(place + 46, "room-swept")]
    internal static IEnumerator Swept()
    {
        yield return Hand.Tap("ChallengeUIPage/ImgFrame/Mask/List/Item5000101/BtnSweep");
        yield return Shown("ChallengeUIPage/PopupShed/ImgFrame/List/Item0");
    }

    [Stop(place + 50, "loft-boxes")]
    internal static IEnumerator Boxes()
    {
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(PAGE_ID_RANDOM_BOX, new() { ["boxGroupID"] = 1 });
        yield return Shown("RandomBoxUIPage/GrpBox0");
    }

    [Stop(place + 51, "famous-hero")]
    internal static IEnumerator FamousHero()
    {
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(PAGE_ID_RANK);
        yield return Hand.Tap("RankUIPage/ImgFrame/GrpTap/Tab2");
        yield return Hand.Tap("RankUIPage/ImgFrame/GrpFellowRank/Mask/List/Item3");
        yield return Shown("FellowRankUIPage/GrpFrame");
    }

    static IEnumerator Fought(string page, string touch, string back)
    {
        while (Hand.Find(page) is null && Hand.Find("BattleEndDefeatPage/GrpButton/BtnBack") is null) yield return null;
        yield return Wait.Seconds(4);
        yield return Hand.Tap(Hand.Find(page) is null ? "BattleEndDefeatPage/GrpButton/BtnBack" : touch);
        yield return Shown(back);
    }

    [Stop(place + 60, "after-a-raid", 40)]
    internal static IEnumerator Raid()
    {
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(PAGE_ID_SNATCH_FRAGMENT);
        // The first gem may be whole by now.
        yield return Hand.Tap("GetTreasureUIPage/ImgFrame/ScrollRectContent/List/Item1");
        yield return Hand.Tap("GetTreasureUIPage/ImgEquipment/ImgNoHave0");
        yield return Hand.Tap("RobTreasureUIPage/AnimeMidRect/GrpMid/GridContent/GrpFellow0/BtnGo");
        yield return Fought("TreasureRewardUIPage/ImgFrame", "TreasureRewardUIPage", "GetTreasureUIPage/ImgEquipment");
    }

    [Stop(place + 61, "after-a-room", 40)]
    internal static IEnumerator Room()
    {
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(PAGE_ID_CHALLENGE, new() { ["floor"] = 2 });
        yield return Hand.Tap("ChallengeUIPage/ImgFrame/Mask/List/Item5000303/BtnChallenge");
        yield return Fought("BattleEndVictoryPage/BtnBack", "BattleEndVictoryPage/BtnBack", "ChallengeUIPage/ImgFrame/Mask/List/Item5000301");
    }

    [Stop(place + 62, "after-the-bell", 40)]
    internal static IEnumerator Bell()
    {
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(PAGE_ID_GOLDCLASH);
        yield return Hand.See("NewGoldClashUIPage/ImgFrame/GrpLeft/List/Item0");
        yield return Wait.Seconds(1);
        yield return Hand.Tap("NewGoldClashUIPage/ImgFrame/GrpRight/BtnGo");
        yield return Fought("DunResEndUIPage/ImgFrame", "DunResEndUIPage/ImgBackground", "NewGoldClashUIPage/ImgFrame/GrpLeft/List/Item0");
    }

    [Stop(place + 63, "great-loft")]
    internal static IEnumerator GreatLoft()
    {
        UIManager.Instance.CloseAllOpenedPages();
        UIManager.Instance.OpenPage(PAGE_ID_ARENA_MAIN, new() { ["globalArena"] = 1 });
        yield return Shown("ArenaUIPage/AnimeMidRect/GrpLadder/List/Item1");
    }

    [Stop(place + 64, "great-loft-boxes", 120)]
    internal static IEnumerator GreatWin()
    {
        yield return Hand.Tap("ArenaUIPage/AnimeMidRect/GrpLadder/List/Item3/BtnFight");
        yield return Hand.Tap("BattleEndVictoryPage/BtnBack");
        yield return Shown("RandomBoxUIPage/GrpBox0");
    }

    /// <summary>Rare things glow, and stay in sight.</summary>
    [Stop(3600, "cove-end")]
    internal static IEnumerator Cove()
    {
        const int tale = (int)EItemID.SkillPotionIdMin, hammer = 121, water = 120;
        UIManager.Instance.CloseAllOpenedPages();
        var result = GameMgr.Player.BattleResult;
        result.Clean();
        foreach (var (id, count) in new[] { (hammer, 4), (water, 12), (tale, 3) }) result.Rewards[id] = VirtualItem.Creator(id, 0, count);
        foreach (var badge in BadgeManager.Instance.BadgeItems.DistinctBy(badge => badge.Quality)) result.ExtraRewards[badge.ID] = VirtualItem.Creator(badge.ID, badge.Type, 1);
        UIManager.Instance.OpenPage(PAGE_ID_RESOURCE_DUNGEON_VICTORY, new() { ["sceneType"] = SceneData.SCENE_TYPE_RESOURCE_EXP });
        yield return Shown("DunResEndUIPage/ImgFrame");
    }
}
