using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

/// <summary>An evening of the Regatta from the bets to the letters, with somebody real on the other side.</summary>
public sealed class RaceTests() : Playing(level: 60, ServerTime.Until(Thursday("19:50")))
{
    const string water = "GuildFightBattleUIPage/GrpMiddle/";
    const int races = 8, betOpen = 2, evenings = 4, prizes = 4, wonBets = 6;
    static GuildBattleData War => Player.GuildBattleData;

    static DateTime Thursday(string time) => Noon.Date.Date.AddDays(DayOfWeek.Thursday - Noon.Date.DayOfWeek)
        + TimeSpan.Parse(time, System.Globalization.CultureInfo.InvariantCulture);

    static int Letters(int type) => Player.Mail.MAilList.Count(mail => mail.Type == type);
    static IEnumerator Post(Func<bool> there) => Until(() =>
    {
        if (!there() && !Player.Mail.IsRequesting) Player.Mail.RequestMailList();
        return there();
    });

    /// <summary>Over the guild's pier and among its boats.</summary>
    static IEnumerator[] Board() => [Hand.Tap("GuildHallUIPage/GrpBuildings/Fight"), Hand.See("GuildFightUIPage/GrpGuilds"),
        Until(() => War.EnemyGuildItem is not null), Hand.Tap("GrpBattle/BtnGO"), Hand.See(water + "Own"),
        Until(() => War.EnemyGuildItem!.Members.Length > 5)];
    static IEnumerator[] Board(long guild) => [Until(() => Player.GuildMgr.RequestJionGuild(guild) == 0),
        Until(() => Player.GuildMgr.HasSatDown), Hand.Tap("GrpBuilding/BtnGuildHall"), .. Board()];

    static bool hasWon;
    /// <summary>To its end, which leads back to the water by itself.</summary>
    static IEnumerator FightOn()
    {
        yield return Hand.Fighting(6);
        yield return Hand.Tap("BattleUIScreen/ToggleSkip");
        yield return Hand.See(UIPageIDs.PAGE_ID_GUILDBATTLE_RESULT);
        hasWon = Hand.Find("ImgWin") is not null;
    }
    static GuildBattleMemberData? Boat(long captain) => War.MyGuildData!.GetMember(captain) ?? War.EnemyGuildItem!.GetMember(captain);
    static IEnumerator SeeTheEnd(long winner, long loser) =>
        Until(() => Boat(winner) is { Killed: 1, State: GuildBattleMemberData.StateFree } && !Boat(loser)!.Alive);
    static IEnumerator SeeAfloat(long captain) =>
        Until(() => Boat(captain)!.Alive && Hand.Find($"{water}GrpShip/ship{captain}") is not null);
    static IEnumerator Ashore() => Hand.Tap("GuildFightResultUIPage/GrpFrame/BtnLeft");
    static long Champion()
    {
        War.RequestGuildBattleInfo(true);
        return War.GuildItems.FirstOrDefault(guild => guild.VictorytCount == evenings)?.ID ?? 0;
    }

    [Fact]
    public void ThreeCaptainsSeeOneRegattaThoughALineIsCut()
    {
        BeginAs("Wilma");
        Play([Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GuildJoin/Mask/List/GuildInfo0/BtnRequest"), .. Board()]);
        var (own, other, wilma) = (War.MyGuildData!.ID, War.EnemyGuildItem!.ID, Player.ID);
        // Both halves of the water lead somewhere.
        Assert.All(Hand.Find(water + "GrpShip/ImgBackground")!.Tree().ToArray(), half => Assert.True(half.Get<Graphic>()!.Hit));
        Companion tib = Join("Tib"), ottie = Join("Ottie");
        Play(tib.Does(() => Board(own)), ottie.Does(() => Board(other)));
        var attacker = ottie.Ask(() => Player.ID);
        // Until it begins one can go home, and afterwards only who is sunk.
        bool MayLeave() => Hand.Find(water + "BtnLeft") is { IsActive: true };
        Assert.True(MayLeave());
        PassTime(Thursday("20:00:05") - TimeSync.LocalDateTime);
        Play(Until(() => !MayLeave()));

        // However many real captains a guild has, both are equally strong in number.
        Play(Until(() => War.MyGuildData.Members.Length == War.EnemyGuildItem.Members.Length));

        // Ottie attacks, and his line is cut in the fight. Each of the two sees it from his side, to the same end.
        Play(ottie.Does(() => [Hand.Tap($"GrpShip/ship{wilma}"), Hand.Tap("GrpFrame/BtnOK"), Hand.Fighting(1)]), Hand.Fighting(1));
        ottie.CutLine();
        var his = World.Run(ottie.Does(() => [FightOn()]));
        Play(FightOn(), Until(() => his.Ended));
        var won = hasWon;
        Assert.Equal(!won, ottie.Ask(() => hasWon));
        var (winner, loser) = won ? (wilma, attacker) : (attacker, wilma);
        Play(SeeTheEnd(winner, loser), tib.Does(() => [SeeTheEnd(winner, loser)]), ottie.Does(() => [SeeTheEnd(winner, loser)]));

        // Nobody's evening is over: whoever was sunk sails again, and all see it.
        PassTime(TimeSpan.FromMinutes(2));
        Play(SeeAfloat(loser), tib.Does(() => [SeeAfloat(loser)]), ottie.Does(() => [SeeAfloat(loser)]));

        // The evening has one winner, and so has the week.
        PassTime(Thursday("20:30:02") - TimeSync.LocalDateTime);
        Play(Hand.See("GuildFightResultUIPage/GrpFrame"), tib.Does(() => [Hand.See("GuildFightResultUIPage/GrpFrame")]),
            ottie.Does(() => [Hand.See("GuildFightResultUIPage/GrpFrame")]));
        var lost = War.EnemyGuildItem!.ActiveNow;
        Assert.Equal((lost, !lost), (tib.Ask(() => War.EnemyGuildItem!.ActiveNow), ottie.Ask(() => War.EnemyGuildItem!.ActiveNow)));
        Play(Ashore(), tib.Does(() => [Ashore()]), ottie.Does(() => [Ashore()]));
        PassTime(TimeSpan.FromDays(3));
        Play(Until(() => Champion() > 0), Post(() => Letters(prizes) == 1));
        var champion = Champion();
        foreach (var captain in new[] { tib, ottie })
            Play(captain.Does(() => [Until(() => Champion() == champion), Post(() => Letters(prizes) == 1)]));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverFoundsAGuildOnceTheWeekIsDrawnReadsWhyItDoesNotSail()
    {
        BeginAs("Wilma");
        WhileAway(role => (role["record"]["vip_level"], role["record"]["credits"]) = (3, 600));
        Play(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GuildUIPage/TabAll/Tab2"),
            Hand.Write("GuildCreate/GrpGuildName/ImgNameBG/Name", "Whelks"), Hand.Tap("GuildCreate/BtnFresh"), Hand.Tap("GrpFrame/BtnOK"),
            Hand.Tap("GuildHallUIPage/GrpBuildings/Fight"), Hand.See("GuildFightUIPage/GrpBattle/NotDrawn"));
        Assert.Empty(Failures);
    }

    [Fact]
    public void WhoeverLooksOnAtTheStartIsNoLongerAskedForBets()
    {
        static bool Asks() => Hand.Find("GuildFightUIPage/GrpGuess")!.Children.Any(bet => bet.IsActive);
        BeginAs("Wilma");
        Play(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GuildJoin/Mask/List/GuildInfo0/BtnRequest"),
            Hand.Tap("GuildHallUIPage/GrpBuildings/Fight"), Hand.See("GuildFightUIPage/GrpGuilds"), Until(Asks));
        // He has just heard how things stand, and will hear of it again a minute after the start.
        PassTime(Thursday("19:59:40") - TimeSync.LocalDateTime);
        Play(Until(() => War.HasGotData));
        PassTime(Thursday("20:00:02") - TimeSync.LocalDateTime);
        Play(Until(() => !Asks() || War.SinceStart > 55));
        Assert.False(Asks());
        Assert.Empty(Failures);
    }

    [Fact]
    public void TwoGuildsMeetAndTheRaceGoesOnAfterTheServerHasDied()
    {
        BeginAs("Wilma");
        Play(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GuildJoin/Mask/List/GuildInfo0/BtnRequest"),
            Hand.Tap("GuildHallUIPage/GrpBuildings/Fight"), Hand.See("GuildFightUIPage/GrpGuilds"),
            Until(() => War.EnemyGuildItem is not null));
        var (own, other) = (War.MyGuildData!.ID, War.EnemyGuildItem!.ID);

        // A bet on every race; the first one as a player does it.
        var open = Enumerable.Range(0, races).Where(race => War.GetGuessState(race) == betOpen).ToArray();
        Play(Hand.Tap($"GrpGuess/BtnGuess{open[0]}"), Hand.Tap("GuildFightGuessUIPage/GrpFrame/Guild0/BtnGo"),
            Until(() => War.GetGuessState(open[0]) != betOpen));
        foreach (var race in open.Skip(1))
            Play(Until(() => War.GetGuessState(race) != betOpen || War.RequestGuess(War.GetGuessGuild(race)[0].ID) < 0));
        var backed = War.GuildItems.Where(guild => guild.Support).Select(guild => guild.ID).ToArray();
        Assert.Equal((races, races), (open.Length, backed.Length));

        Play(Hand.Tap("GrpBattle/BtnGO"), Hand.See(water + "Own"), Until(() => War.EnemyGuildItem.Members.Length > 5));
        Assert.All([War.MyGuildData, War.EnemyGuildItem], guild => Assert.Equal(guild.Members.Length, guild.PeopleAlive));

        // Somebody comes to the other shore, and is seen; so is where he sails.
        using (var ottie = Meet("Ottie"))
        {
            var id = ottie.Record.Long("id");
            int Ask(string method, JsonValue args) => ottie.Call(method, args) is var answer && answer.Kind == JsonKind.List
                ? answer.Int(0) : answer.IsNumber ? answer.Int() : 0;
            Assert.Equal(0, Ask("alliance_req", other));
            Assert.Equal(0, Ask("alliance_war_enter_scene", [other, [900, 0], 6001]));
            Play(Until(() => War.EnemyGuildItem.GetMember(id) is not null), Hand.See($"{water}GrpShip/ship{id}"));
            Assert.Equal(0, Ask("alliance_war_move", [other, [700, 20]]));
            Play(Until(() => War.EnemyGuildItem.GetMember(id)!.Pos.X == 700));
            War.MySelf.SetPos(300, 10);
            Play(Until(() => Ask("alliance_info", JsonValue.Null) == 0
                && ottie.Pushes.Contains($"sync_multicast [11,[{Player.ID},[300,10]]]")));
            // At the eastern shore no sign sends her further east.
            War.MySelf.SetPos(1800, 10);
            Play(Until(() => War.MySelf.OldPos.X > 1790 && Hand.Find(water + "LookoutRight") is null));
        }

        // The server dies. Five minutes later both are there again, and some boats have been sunk meanwhile.
        KillServer();
        End();
        Ahead = ServerTime.Until(Thursday("20:05"));
        Start();
        Play(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GuildHallUIPage/GrpBuildings/Fight"), Hand.Tap("GrpBattle/BtnGO"),
            Hand.See(water + "Own"), Until(() => War.EnemyGuildItem?.Members.Length > 5));
        Assert.Equal((own, other), (War.MyGuildData!.ID, War.EnemyGuildItem!.ID));
        Assert.InRange(War.MyGuildData.PeopleDie + War.EnemyGuildItem.PeopleDie, 5, 15);

        // The captain fights the weakest of them. The server fights it again, and comes to the same end.
        Dictionary<long, int> mights;
        using (var tib = Meet("Tib"))
            mights = War.EnemyGuildItem.Members.ToDictionary(member => member.ID,
                member => tib.Call("get_digest_of_some_user", member.ID)[1].Int(4));
        // They go on fighting each other: somebody may have been sunk, or be busy, before he is reached.
        GuildBattleMemberData enemy;
        do
        {
            Play(Until(() => War.EnemyGuildItem.Members.Any(member => member.State == GuildBattleMemberData.StateFree)));
            enemy = War.EnemyGuildItem.Members.Where(member => member.State == GuildBattleMemberData.StateFree)
                .MinBy(member => mights[member.ID])!;
            War.RequestStartFight(enemy.ID);
            Play(Until(() => !Client.Instance.IsWaiting));
        }
        while (War.EnemyIDUse != enemy.ID);
        Play(Hand.Fighting(),
            Until(() => UIManager.Instance.CurrentPage is { IsShow: true, PageID: UIPageIDs.PAGE_ID_GUILDBATTLE_RESULT }));
        var won = LogicBattleRecorder.LastBattleVerifyParam!.Int(1) > 0;
        Play(Hand.See(water + "Own"), Until(() => !War.MySelf.Alive || War.MySelf.Killed > 0));
        Assert.Equal((won, won), (War.MySelf.Alive, !War.EnemyGuildItem.GetMember(enemy.ID)!.Alive));

        // Half past eight, precisely. Whoever has bet on a winner has a letter; on Sunday everybody who was there has one.
        PassTime(Thursday("20:30:02") - TimeSync.LocalDateTime);
        Play(Hand.Tap("GuildFightResultUIPage/GrpFrame/BtnLeft"), Until(() => Hand.Find(water + "Own") is null));
        Play(Until(() => War.RequestGuildBattleInfo(true) < 0 || War.GuildItems.Count(guild => guild.VictorytCount == 1) == races));
        var winners = War.GuildItems.Where(guild => guild.VictorytCount == 1).Select(guild => guild.ID).Intersect(backed).Count();
        Play(Post(() => Letters(wonBets) == winners));
        PassTime(TimeSpan.FromDays(3));
        Play(Post(() => Letters(prizes) == 1));
        Assert.Empty(Failures);
    }
}
