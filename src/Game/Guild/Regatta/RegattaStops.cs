/*
 * Plays a guided walk through the guild race, from the guild page through betting, sailing and one
 * fight to the result. Each Stop is a coroutine with its own number, and each relies on the page
 * the one before it left open, so their order matters. They share Hand.IsLost: Bracket, Bet and
 * Boats raise it when the day or the race doesn't allow the next step, Favourites can lower it
 * again, and End gives up while it is set. The last stops feed in the end of the race themselves
 * instead of waiting for it.
 */
using System.Collections;

namespace Velmora.Game;

/// <summary>The tour of the Regatta. It is played with a clock that shows a Thursday, 19:58.</summary>
static class RegattaStops
{
    /// <summary>
    /// Stops are numbered from here, 3540 to 3552. It must stay a constant, since attributes accept
    /// nothing else.
    /// </summary>
    const int place = 3540;
    static UIManager Pages => UIManager.Instance;
    static GuildBattleData War => GameMgr.Player.GuildBattleData;

    static IEnumerator Shown(int page)
    {
        yield return Hand.See(page);
        yield return Wait.Seconds(1.5f);
    }

    [Stop(place, "regatta-pier")]
    internal static IEnumerator Pier()
    {
        yield return Hand.Home();
        yield return Wait.Seconds(0.5f);
        Pages.OpenPage(PAGE_ID_GUILD);
        // A player without a guild (ID 0) first asks to join the top one in the list, as the next
        // tap needs the guild's hall.
        if (GameMgr.Player.GuildID == 0) yield return Hand.Tap("GuildJoin/Mask/List/GuildInfo0/BtnRequest");
        yield return Hand.Tap("GuildHallUIPage/GrpBuildings/Fight");
        while (Pages.CurrentPage is not { IsShow: true, PageID: PAGE_GUILD_BATTLE_PREPARE or PAGE_GUILD_BATTLE_LIST }) yield return null;
        // Whose guild sails is told a little later.
        yield return Wait.Seconds(3);
    }
    [Stop(place + 1, "regatta-bracket")]
    internal static IEnumerator Bracket()
    {
        // Sunday is 0 in DayOfWeek, so this matches Monday to Wednesday, the days without a
        // WarRound. It runs as soon as Bracket is called, because the method returns an iterator
        // without being one.
        Hand.IsLost |= TimeSync.LocalDateTime.DayOfWeek is > DayOfWeek.Sunday and < DayOfWeek.Thursday;
        return Shown(PAGE_GUILD_BATTLE_LIST);
    }
    [Stop(place + 2, "regatta-bet")]
    internal static IEnumerator Bet()
    {
        // Once boats are on their way it is too late.
        var race = War.BattleFighting ? -1 : Enumerable.Range(0, 8).FirstOrDefault(race => War.GetGuessState(race) == 2, -1);
        // Race 0 is a valid find, so only -1 counts as lost: either boats are sailing or none of
        // races 0 to 7 is in state 2.
        Hand.IsLost |= race < 0;
        yield return Hand.Press(1.2f, $"GrpGuess/BtnGuess{race}");
    }
    [Stop(place + 3, "regatta-bet-placed")]
    internal static IEnumerator Placed() => Hand.Press(1.2f, "GuildFightGuessUIPage/GrpFrame/Guild0/BtnGo");
    [Stop(place + 4, "regatta-favourites")]
    internal static IEnumerator Favourites()
    {
        // The rest is there for whoever could not bet.
        Hand.IsLost &= Pages.CurrentPage is not { PageID: PAGE_GUILD_BATTLE_LIST };
        yield return Hand.Press(1.2f, "GrpTop/BtnRank");
    }
    /// <summary>
    /// Favourites leaves the ranking open, so it is closed before the rules are asked for.
    /// </summary>
    [Stop(place + 5, "regatta-rules")]
    internal static IEnumerator Rules()
    {
        yield return Hand.Press(0.3f, "GuildFightRankUIPage/ImgFrame/BtnClose");
        yield return Hand.Press(1.2f, "GrpTop/BtnInfo");
    }
    [Stop(place + 6, "regatta-boats")]
    internal static IEnumerator Boats()
    {
        Hand.IsLost |= !War.CanEnterBattleField();
        yield return Hand.Press(0.3f, "GuildFightRuleUIPage/GrpFrame/BtnClose");
        yield return Hand.Tap("GrpBattle/BtnGO");
        yield return Shown(PAGE_GUILD_BATTLE_FIGHT);
        yield return Wait.Seconds(3);
    }
    /// <summary>Half an hour passes while somebody watches; in the tour the server's clock does.</summary>
    [Stop(place + 7, "regatta-race", 240)]
    internal static IEnumerator Race()
    {
        while (War.SinceStart < 3) yield return null;
        // ShipCtrl moves a boat frame by frame, so the wait that follows gives the trip time to be
        // seen.
        War.MySelf.SetPos(690, -120);
        yield return Wait.RealSeconds(8);
    }
    [Stop(place + 8, "regatta-fight", 60)]
    internal static IEnumerator Fight()
    {
        // A missing battle or field fails the pattern too, so the loop goes on until a fight has
        // run for more than 3.
        while (BattleSystemNew.Instance?.Battle?.CurrentBattleField is not { CurrentState: LogicBattleFieldStateType.Fighting,
            FightingTime: > 3 })
        {
            // An enemy is picked only while no battle exists. If none is free or the boat isn't on
            // the chart, nothing is clicked and the next turn, about two seconds later, tries
            // again.
            if (BattleSystemNew.Instance?.Battle is null
                && War.EnemyGuildItem?.Members.LastOrDefault(member => member.State == GuildBattleMemberData.StateFree) is { } enemy)
                Hand.Find($"GrpShip/ship{enemy.ID}")?.Get<Button>()?.Click();
            yield return Wait.Seconds(1);
            Hand.Find("GrpFrame/BtnOK")?.Get<Button>()?.Click();
            yield return Wait.Seconds(1);
        }
    }
    [Stop(place + 9, "regatta-fought", 150)]
    internal static IEnumerator Fought()
    {
        // The result of the single fight, not PAGE_GUILD_BATTLE_RESULT, which End brings up for
        // the whole race.
        yield return Shown(PAGE_ID_GUILDBATTLE_RESULT);
        // The flash over the stars goes, and soon the page too.
        yield return Wait.Seconds(0.8f);
    }
    [Stop(place + 10, "regatta-back", 40)] internal static IEnumerator Back() => Shown(PAGE_GUILD_BATTLE_FIGHT);
    [Stop(place + 11, "regatta-end")]
    internal static IEnumerator End()
    {
        // Without a race nobody can have won it.
        if (Hand.IsLost) yield break;
        // Stands in for the server's message, with the player's guild first. Both guilds must be
        // known here, which is why a lost tour leaves above.
        War.DealServerMessage((int)Notice.RaceOver, JsonValue.List(War.MyGuildData!.ID, War.EnemyGuildItem!.ID));
        yield return Hand.See("GuildFightResultUIPage/GrpFrame");
        yield return Wait.Seconds(1.2f);
    }
    [Stop(place + 12, "regatta-ashore")] internal static IEnumerator Ashore() =>
        Hand.Press(1.5f, "GuildFightResultUIPage/GrpFrame/BtnLeft");
}
