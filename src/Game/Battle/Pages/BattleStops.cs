/*
 * Walks through a fight step by step: begins it, pauses it, stages a victory, opens the
 * statistics, shows the defeat and returns to the city. The stops are coroutines numbered upwards
 * from place, and they build on each other: Pause needs the fight that Begin has started, and
 * Statistics the victory page that Victory leaves open. The victory isn't fought out but put
 * together here from the player's own data.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>The tour's way through a battle and the pages around it.</summary>
static class BattleStops
{
    const int place = 700;
    static UIManager Pages => UIManager.Instance;
    static LogicBattle? Battle => BattleSystemNew.Instance?.Battle;

    static IEnumerator Shown(int page, JsonValue? param = null)
    {
        Pages.OpenWhenIdle(page, param);
        yield return Hand.See(page);
    }

    [Stop(place, "battle", 40)]
    internal static IEnumerator Begin()
    {
        yield return Hand.Home();
        BattleShareData.LoadAndStart(FightStop.FiveAgainstFive());
        yield return Hand.Fighting(0.2f);
        Battle!.UnlockAutoMode(true);
        // It isn't the lesson that may be skipped.
        BattleShareData.ForceSkipFirstBattle = false;
        yield return Hand.Fighting(5);
        // Two of them are ready, and so is their captain.
        Battle.UnlockAutoMode(false);
        // Fighters with an even Id get full mana and the others keep theirs. A captain gets full
        // rage, everybody else none.
        foreach (var hero in Battle.FighterMgr.LeftGroup)
            (hero.Mana, hero.Rage) = (hero.Id % 2 == 0 ? hero.MaxMana : hero.Mana, hero.IsCaptain ? hero.MaxRage : 0);
        yield return Wait.Seconds(0.3f);
    }

    [Stop(place + 1, "pause")]
    internal static IEnumerator Pause()
    {
        yield return Hand.Tap("GrpLeft/ImgPause");
        yield return Hand.See("BattlePauseUIPage/ImgBG");
        // Counted in real time, so the wait doesn't hang on the game's clock while the fight is
        // paused.
        yield return Wait.RealSeconds(1);
    }

    [Stop(place + 2, "victory", 30)]
    internal static IEnumerator Victory()
    {
        yield return Hand.Tap("GrpButton/BtnContinue");
        yield return Wait.Seconds(0.5f);
        // The battle itself stays paused and hidden, while the time scale is released for the
        // waits and pages that follow.
        BattleSystemNew.Instance!.DoPause(true);
        BattleSystemNew.Instance.HideBattleUI();
        TimeScaleManager.Instance.DoPause(false);
        var player = GameMgr.Player;
        // Up to four consumables with a quality above 2. The count handed over is what the player
        // holds now plus 3, so 5 becomes 8.
        ProtoItemInfo[] items =
            [.. DataTableMgr.Instance.Rows<ItemTable>().Where(row => row is { Quality: > 2, ItemType: (int)EItemType.CONSUMABLE }).Take(4)
                .Select(row => new ProtoItemInfo(row.id, row.ItemType, player.GetItemCount(row.id, row.ItemType) + 3))];
        ProtoFellowInfo[] heroes = [.. player.FellowInventory.GetAllFellow().Take(5)
            .Select(hero => new ProtoFellowInfo { fellow_id = hero.ID, lv = hero.Level + 1, exp = 40 })];
        // Experience, gold and fame are likewise given as the present amount plus a gain, while
        // the level stays the same.
        player.BattleResult.UpdateResult(new(0), 3, player.Level, player.CurrentExp + 64, player.Gold + 4260, items, heroes,
            player.ShipFame + 12, null, null);
        RewardProcess.ProcessFellows(heroes);
        yield return Shown(PAGE_ID_BATTLEVICTORYPAGE);
        yield return Wait.Seconds(5);
    }

    [Stop(place + 3, "statistics")] internal static IEnumerator Statistics() => Hand.Press(2, "BattleEndVictoryPage/BtnData");

    [Stop(place + 4, "defeat")]
    internal static IEnumerator Defeat()
    {
        // The pages of the victory are still open and would otherwise lie around the defeat.
        Pages.CloseAllOpenedPages();
        yield return Shown(PAGE_ID_BATTLELOSTPAGE);
        yield return Wait.Seconds(1);
    }

    [Stop(place + 5, "after-battle", 30)] internal static IEnumerator Leave() =>
        Hand.Follow(1, "GrpButton/BtnBack", "MainCityUIScreen/Dock");
}
