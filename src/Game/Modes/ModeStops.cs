using System.Collections;

namespace Velmora.Game;

/// <summary>The ways to play a day, for a captain who has grown.</summary>
static class ModeStops
{
    const int place = 1100;

    [Stop(place, "today")] internal static IEnumerator Today() => Hand.FromHarbour("GrpEvent/BtnToday", "DailyActivityUIPage/GrpTap");
    [Stop(place + 1, "all-harbours")] internal static IEnumerator AllHarbours() => Hand.Press(1, "DailyActivityUIPage/GrpTap/Tab1");

    [Stop(place + 9, "today-further")]
    internal static IEnumerator Further()
    {
        yield return Hand.Home();
        UIManager.Instance.OpenPage(PAGE_ID_DAILY_ACTIVITY);
        yield return Hand.See("DailyActivityUIPage/MaskContent");
        yield return Wait.Seconds(1);
        Hand.Find("DailyActivityUIPage/MaskContent")?.Get<ScrollArea>()?.Position = new(1, 0);
        yield return Wait.Seconds(0.5f);
    }

    [Stop(place + 2, "rock")] internal static IEnumerator Rock() =>
        Hand.Follow("DailyActivityUIPage/GrpTap/Tab0", "GrpActivityCoin/GrpFunction/ButtonGo",
            "NewDunResUIPage/ImgFrame/GrpLeft/List/Item0");
    [Stop(place + 3, "rock-fight", 60)] internal static IEnumerator Fight() => Hand.Fight("NewDunResUIPage/ImgFrame/GrpRight/BtnGo");
    [Stop(place + 4, "rock-end", 90)] internal static IEnumerator End() => Hand.Follow("DunResEndUIPage/ImgFrame");
    [Stop(place + 5, "rock-again", 40)] internal static IEnumerator Back() =>
        Hand.Follow("DunResEndUIPage/ImgBackground", "NewDunResUIPage/ImgFrame/GrpLeft/List/Item0");
    [Stop(place + 6, "bells")] internal static IEnumerator Bells() =>
        Hand.FromPage(PAGE_ID_GOLDCLASH, "NewGoldClashUIPage/ImgFrame/GrpLeft/List/Item0");

    [Stop(place + 7, "sparks-prizes")]
    internal static IEnumerator Sparks()
    {
        yield return Hand.Home();
        UIManager.Instance.OpenPage(PAGE_ID_MAGICCLASH);
        yield return Hand.See("NewMagicClashUIPage/ImgFrame/GrpLeft/List/Item0");
        yield return Hand.Tap("NewMagicClashUIPage/ImgFrame/GrpRank/BtnRewardGo");
        yield return Wait.Seconds(1);
    }

    [Stop(place + 10, "gem-parts")]
    internal static IEnumerator Parts()
    {
        yield return Hand.Alone(PAGE_ID_SNATCH_FRAGMENT);
        Hand.IsLost |= Hand.Find("GetTreasureUIPage/ImgEquipment/ImgNoHave0") is null;
    }
    [Stop(place + 11, "who-has-it")] internal static IEnumerator Rivals() =>
        Hand.Follow("GetTreasureUIPage/ImgEquipment/ImgNoHave0", "RobTreasureUIPage/AnimeMidRect/GrpMid/GridContent/GrpFellow0");

    [Stop(place + 12, "looked-about")]
    internal static IEnumerator Look()
    {
        yield return Hand.Follow(2.5f, "RobTreasureUIPage/AnimeMidRect/GrpUp/BtnTen", "TreasureRewardUIPage/ImgFrame");
        if (GameMgr.Player.SnatchMgr.HasGotFragment) yield break;
        // Luck is rare; for the picture it has come.
        GameMgr.Player.SnatchMgr.HasGotFragment = true;
        yield return Hand.Press(0.5f, "TreasureRewardUIPage");
        UIManager.Instance.OpenPage(PAGE_ID_SEARCH_REWARD, new() { ["overlap"] = true, ["notfrombattle"] = 1 });
        yield return Hand.Follow(2.5f, "TreasureRewardUIPage/ImgFrame");
    }

    [Stop(place + 20, "fame")] internal static IEnumerator Fame() =>
        Hand.FromPage(PAGE_ID_RANK, "RankUIPage/ImgFrame/GrpFightRank/Mask/List/Item3");
    [Stop(place + 21, "strong-heroes")] internal static IEnumerator Heroes() =>
        Hand.Follow("RankUIPage/ImgFrame/GrpTap/Tab2", "RankUIPage/ImgFrame/GrpFellowRank/Mask/List/Item3");
    [Stop(place + 22, "another-captain")] internal static IEnumerator Captain() =>
        Hand.Follow("RankUIPage/ImgFrame/GrpTap/Tab0", "RankUIPage/ImgFrame/GrpFightRank/Mask/List/Item3", "FightRankUIPage/GrpFrame");
    [Stop(place + 30, "loft")]
    internal static IEnumerator Loft()
    {
        yield return Hand.Home();
        Hand.IsLost |= !GameMgr.Player.FunctionOpen.CheckFunction(FunctionID.Arena);
        yield return Hand.Follow("GrpBuilding/BtnArena", "ArenaUIPage/AnimeMidRect/GrpLadder/List/Item1");
    }
    [Stop(place + 31, "loft-ladder")] internal static IEnumerator Ladder() =>
        Hand.Follow("ArenaUIPage/AnimeMidRect/GrpDoors/List/BtnLadder", "ArenaRankUIPage/ImgFrame/Mask/List/Item1");

    [Stop(place + 32, "loft-prizes")]
    internal static IEnumerator Prizes()
    {
        UIManager.Instance.CloseOpenPage(PAGE_ID_ARENA_LADDER);
        yield return Hand.Tap("ArenaUIPage/AnimeMidRect/GrpDoors/List/BtnPrizes");
        yield return Hand.Follow("ArenaRewardUIPage/ImgFrame");
    }

    [Stop(place + 33, "loft-sides")] internal static IEnumerator Sides() =>
        Hand.Follow(1, "ArenaRewardUIPage/ImgFrame/BtnClose", "ArenaUIPage/AnimeMidRect/GrpLadder/List/Item3/BtnFight",
            "ArenaStartUIPage/Left/GrpOwn");
    [Stop(place + 34, "loft-fight", 60)] internal static IEnumerator LoftFight() => Hand.Fight();

    [Stop(place + 35, "loft-again", 120)]
    internal static IEnumerator LoftAgain()
    {
        yield return Hand.Fought();
        yield return Hand.Leave("ArenaUIPage/AnimeMidRect/GrpLadder/List/Item1");
    }

    [Stop(place + 36, "loft-visits")]
    internal static IEnumerator Visits()
    {
        yield return Hand.Home();
        yield return Hand.Tap("GrpBuilding/BtnArena");
        yield return Hand.Follow("ArenaUIPage/AnimeMidRect/GrpLadder/List/Item1");
        yield return Hand.Tap("ArenaUIPage/AnimeMidRect/GrpDoors/List/BtnRecord");
        yield return Hand.Follow("ArenaRecordUIPage/ImgFrame");
        // As after a day on which others have climbed, too.
        var loft = GameMgr.Player.LoftMgr;
        var (low, high) = (loft.Log is [var first, ..] ? first.From : loft.Place, loft.Place);
        (int Ago, bool Won, bool Visit, int From, int To)[] day =
            [(4000, true, true, low, low), (9500, false, true, high, low), (17100, true, false, low, high)];
        loft.Log = [.. loft.Log, .. day.Zip(loft.Shown, (fight, other) => new LoftNews
        {
            When = (long)TimeSync.ServerTimeSeconds - fight.Ago, Won = fight.Won, Visit = fight.Visit, From = fight.From, To = fight.To,
            Name = other.Name, Portrait = other.Portrait, Fight = 1, Rival = fight.Won ? 0 : other.Player,
        })];
        EventMgr.Raise(EID_LOFT_CHANGED, 0);
        yield return Wait.Seconds(1);
    }

    /// <summary>The last rival comes once more.</summary>
    [Stop(place + 37, "loft-watched", 60)]
    internal static IEnumerator Watched()
    {
        var (loft, team) = (GameMgr.Player.LoftMgr, GameMgr.Player.FightTeamData.CurrentActiveTeamPrefab!);
        loft.Show((loft.RivalTeam, loft.RivalTeam[0].ID), (team.Actors, team.CaptainID), 1, loft.Rival!.Name);
        yield return LoftFight();
    }

    [Stop(place + 38, "loft-after-watching", 120)] internal static IEnumerator AfterWatching() =>
        Hand.Follow("ArenaUIPage/AnimeMidRect/GrpLadder/List/Item1");
    [Stop(place + 40, "steps")] internal static IEnumerator Steps() =>
        Hand.FromHarbour("GrpBuilding/BtnBeacon", "TowerUIPage/AnimeMidRect/GrpFloor");
    [Stop(place + 41, "steps-fight", 60)] internal static IEnumerator StepsFight() =>
        Hand.Fight("TowerUIPage/AnimeMidRect/GrpFloor/GrpClimb/BtnClimb");

    [Stop(place + 42, "steps-again", 120)]
    internal static IEnumerator StepsAgain()
    {
        yield return Hand.Fought();
        yield return Hand.Leave("TowerUIPage/AnimeMidRect/GrpFloor");
    }

    [Stop(place + 45, "doors")] internal static IEnumerator Doors() =>
        Hand.FromHarbour(3.5f, "GrpBuilding/BtnBeacon", "TowerUIPage/AnimeMidRect/GrpDoors/List/Door0",
            "ChallengeUIPage/ImgFrame/Mask/List/Item5000101");
    [Stop(place + 46, "room-swept")] internal static IEnumerator Swept() =>
        Hand.Follow("ChallengeUIPage/ImgFrame/Mask/List/Item5000101/BtnSweep", "ChallengeUIPage/PopupShed/ImgFrame/List/Item0");
    [Stop(place + 50, "loft-boxes")] internal static IEnumerator Boxes() =>
        Hand.FromPage(PAGE_ID_RANDOM_BOX, new JsonValue { ["boxGroupID"] = 1 }, "RandomBoxUIPage/GrpBox0");
    [Stop(place + 51, "famous-hero")] internal static IEnumerator FamousHero() =>
        Hand.FromPage(PAGE_ID_RANK, "RankUIPage/ImgFrame/GrpTap/Tab2", "RankUIPage/ImgFrame/GrpFellowRank/Mask/List/Item3",
            "FellowRankUIPage/GrpFrame");

    [Stop(place + 60, "after-a-raid", 40)]
    internal static IEnumerator Raid()
    {
        yield return Hand.Home();
        UIManager.Instance.OpenPage(PAGE_ID_SNATCH_FRAGMENT);
        // The first gem may be whole by now.
        yield return Hand.Tap("GetTreasureUIPage/ImgFrame/ScrollRectContent/List/Item1");
        yield return Hand.Tap("GetTreasureUIPage/ImgEquipment/ImgNoHave0");
        yield return Hand.Tap("RobTreasureUIPage/AnimeMidRect/GrpMid/GridContent/GrpFellow0/BtnGo");
        yield return Hand.Fought("TreasureRewardUIPage");
        yield return Hand.Leave("GetTreasureUIPage/ImgEquipment", "TreasureRewardUIPage");
    }

    [Stop(place + 61, "after-a-room", 40)]
    internal static IEnumerator Room()
    {
        yield return PickingStops.Door();
        yield return Hand.Fight(PickingStops.Room + "BtnChallenge", "GrpHeroListBattle/BtnBattleBegain");
        yield return Hand.Fought();
        yield return Hand.Leave("ChallengeUIPage/ImgFrame/Mask/List");
    }

    [Stop(place + 62, "after-the-bell", 40)]
    internal static IEnumerator Bell()
    {
        yield return Hand.Home();
        Hand.IsLost |= !UIManager.Instance.CheckFunction(FunctionID.GOLDCLASH);
        UIManager.Instance.OpenPage(PAGE_ID_GOLDCLASH);
        yield return Hand.See("NewGoldClashUIPage/ImgFrame/GrpLeft/List/Item0");
        yield return Wait.Seconds(1);
        yield return Hand.Tap("NewGoldClashUIPage/ImgFrame/GrpRight/BtnGo");
        yield return Hand.Fought("DunResEndUIPage/ImgBackground");
        yield return Hand.Leave("NewGoldClashUIPage/ImgFrame/GrpLeft/List/Item0", "DunResEndUIPage/ImgBackground");
    }

    [Stop(place + 63, "great-loft")] internal static IEnumerator GreatLoft() =>
        Hand.FromPage(PAGE_ID_ARENA_MAIN, new JsonValue { ["globalArena"] = 1 }, "ArenaUIPage/AnimeMidRect/GrpLadder/List/Item1");
    [Stop(place + 64, "great-loft-boxes", 120)]
    internal static IEnumerator GreatWin()
    {
        Hand.IsLost |= !UIManager.Instance.CheckFunction(FunctionID.CrossServiceArena);
        yield return Hand.Fight("ArenaUIPage/AnimeMidRect/GrpLadder/List/Item3/BtnFight");
        yield return Hand.Fought();
        yield return Hand.Follow("BattleEndVictoryPage/BtnBack", "RandomBoxUIPage/GrpBox0");
    }

    /// <summary>Rare things glow, and stay in sight.</summary>
    [Stop(place + 65, "cove-end")]
    internal static IEnumerator Cove()
    {
        const int tale = (int)EItemID.SkillPotionIdMin, hammer = 121, water = 120;
        yield return Hand.Home();
        var result = GameMgr.Player.BattleResult;
        result.Clean();
        foreach (var (id, count) in new[] { (hammer, 4), (water, 12), (tale, 3) }) result.Rewards[id] = VirtualItem.Creator(id, 0, count);
        foreach (var badge in BadgeManager.Instance.BadgeItems.DistinctBy(badge => badge.Quality))
            result.ExtraRewards[badge.ID] = VirtualItem.Creator(badge.ID, badge.Type, 1);
        DayFights.Of(SceneData.SCENE_TYPE_RESOURCE_EXP)!.DamageRatio = 87.5f;
        UIManager.Instance.OpenPage(PAGE_ID_RESOURCE_DUNGEON_VICTORY, new() { ["sceneType"] = SceneData.SCENE_TYPE_RESOURCE_EXP });
        yield return Hand.Follow("DunResEndUIPage/ImgFrame");
    }
}
