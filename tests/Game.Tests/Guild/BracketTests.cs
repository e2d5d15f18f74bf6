using System.Globalization;
using Velmora.Engine;
using Velmora.Game;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>The Regatta as somebody sees it who sits in its first guild.</summary>
public sealed class BracketTests : TestServer
{
    const int own = 1, other = 2;
    readonly Dictionary<long, int> wins = [];
    GuildBattleData War => Player.GuildBattleData;

    public BracketTests()
    {
        Server.Methods["alliance_war_match_info"] = (_, _) => [0, [RegattaRules.Hour,
            .. from guild in Enumerable.Range(own, RegattaRules.Guilds)
               select (JsonValue)new RegattaGuild { Guild = guild, Name = $"Guild {guild}", Wins = wins.GetValueOrDefault(guild) }]];
        Login();
        Player.GuildID = own;
    }

    static void SetClock(string thursday) => TimeSync.SetServerTime(ServerTime.At(
        Noon.Date.Date.AddDays(DayOfWeek.Thursday - Noon.Date.DayOfWeek) + TimeSpan.Parse(thursday, CultureInfo.InvariantCulture)));

    void Fetch()
    {
        War.RequestGuildBattleInfo(false);
        Until(() => !War.IsRequesting);
    }

    [Fact]
    public void WhoeverWatchesTheEndOfARaceSeesItsWinnerAtOnce()
    {
        for (var guild = own; guild < RegattaRules.Guilds; guild += 2) wins[guild] = guild == own ? 0 : 1;
        SetClock("20:29:00");
        Fetch();
        Assert.True(War.HasGotData);
        SetClock("20:30:00");
        Assert.False(War.HasGotData);
        wins[other] = 1;
        Fetch();
        Assert.Equal((true, DayOfWeek.Friday, false), (War.HasGotData, War.Date, War.IsFightMember));
    }

    [Fact]
    public void WhoeverChangesSidesBeforeTheStartIsSeenThere()
    {
        const int captain = 70;
        SetClock("19:45");
        Fetch();
        void Join(int guild) =>
            War.DealServerMessage((int)Notice.BoatJoined, new BoatJoined { Guild = guild, Captain = captain, Name = "Wren" });
        Join(own);
        War.DealServerMessage((int)Notice.BoatLeft, [own, captain]);
        Join(other);
        Assert.Equal((0, 1), (War.MyGuildData!.Members.Length, War.EnemyGuildItem!.PeopleAlive));
    }

    [Fact]
    public void WhoeverWasCutOffDoesNotWatchAFightThatIsOver()
    {
        const int rival = 70;
        SetClock("20:05");
        Fetch();
        void Tell(Notice kind, JsonValue news) => War.DealServerMessage((int)kind, news);
        Tell(Notice.BoatJoined, new BoatJoined { Guild = own, Captain = Player.ID, Name = "Mira" });
        Tell(Notice.BoatJoined, new BoatJoined { Guild = other, Captain = rival, Name = "Wren" });
        Tell(Notice.BoatState, new BoatState { Captain = Player.ID, State = GuildBattleMemberData.StateFighting });
        Tell(Notice.BoatAttacked, new BoatAttacked { Captain = rival, Chance = 5, Heroes = [1], Ours = [[], [], 0] });
        Tell(Notice.BoatSunk, new BoatSunk { Winner = rival, Loser = Player.ID, Sunk = 1 });
        for (var second = 0; second < 2; second++) World.Step(1);
        Assert.Equal(0, War.EnemyIDUse);
    }
}
