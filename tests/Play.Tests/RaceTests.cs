using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>An evening of the Regatta on the water, with somebody real on the other side.</summary>
public sealed class RaceTests() : Playing(level: 60, Thursday("19:50") - Noon.Date)
{
    const string water = "GuildFightBattleUIPage/GrpMiddle/";
    static GuildBattleData War => Player.GuildBattleData;

    static DateTime Thursday(string time) => Noon.Date.Date.AddDays(DayOfWeek.Thursday - Noon.Date.DayOfWeek) + TimeSpan.Parse(time, System.Globalization.CultureInfo.InvariantCulture);

    [Fact]
    public void TwoGuildsMeetAndTheRaceGoesOnAfterTheServerWasAway()
    {
        BeginAs("Wilma");
        Play(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GuildJoin/Mask/List/GuildInfo0/BtnRequest"), Hand.Tap("GuildHallUIPage/GrpBuildings/Fight"), Hand.See("GuildFightUIPage/GrpGuilds"), Until(() => War.EnemyGuildItem is not null));
        var (own, other) = (War.MyGuildData!.ID, War.EnemyGuildItem!.ID);
        Play(Hand.Tap("GrpBattle/BtnGO"), Hand.See(water + "Own"), Until(() => War.EnemyGuildItem.Members.Length > 5));
        Assert.All([War.MyGuildData, War.EnemyGuildItem], guild => Assert.Equal(guild.Members.Length, guild.PeopleAlive));

        // Somebody comes to the other shore, and is seen; so is where he sails.
        using (var ottie = Meet("Ottie"))
        {
            var id = ottie.Record.Long("id");
            int Ask(string method, JsonValue args) => ottie.Call(method, args) is var answer && answer.Kind == JsonKind.List ? answer.Int(0) : answer.IsNumber ? answer.Int() : 0;
            Assert.Equal(0, Ask("alliance_req", other));
            Assert.Equal(0, Ask("alliance_war_enter_scene", [other, [900, 0], 6001]));
            Play(Until(() => War.EnemyGuildItem.GetMember(id) is not null), Hand.See($"{water}GrpShip/ship{id}"));
            Assert.Equal(0, Ask("alliance_war_move", [other, [700, 20]]));
            Play(Until(() => War.EnemyGuildItem.GetMember(id)!.Pos.X == 700));
            War.MySelf.SetPos(300, 10);
            Play(Until(() => Ask("alliance_info", JsonValue.Null) == 0 && ottie.Pushes.Contains($"sync_multicast [11,[{Player.ID},[300,10]]]")));
        }

        // Five minutes later: game and server were away, and some boats have been sunk without them.
        End();
        Date = Thursday("20:05");
        Start();
        Play(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GuildHallUIPage/GrpBuildings/Fight"), Hand.Tap("GrpBattle/BtnGO"), Hand.See(water + "Own"), Until(() => War.EnemyGuildItem?.Members.Length > 5));
        Assert.Equal((own, other), (War.MyGuildData!.ID, War.EnemyGuildItem!.ID));
        Assert.InRange(War.MyGuildData.PeopleDie + War.EnemyGuildItem.PeopleDie, 5, 15);

        // The captain fights the weakest of them. The server fights it again, and comes to the same end.
        GuildBattleMemberData enemy;
        using (var tib = Meet("Tib"))
            enemy = War.EnemyGuildItem.Members.Where(member => member.Alive).MinBy(member => tib.Call("get_digest_of_some_user", member.ID)[1].Int(4))!;
        Play(Until(() => enemy.State == GuildBattleMemberData.StateFree));
        War.RequestStartFight(enemy.ID);
        Play(Until(() => BattleSystemNew.Instance?.Battle is { CurrentBattleField.CurrentState: LogicBattleFieldStateType.Fighting }),
            Until(() => UIManager.Instance.CurrentPage is { IsShow: true, PageID: UIPageIDs.PAGE_ID_GUILDBATTLE_RESULT }));
        var won = LogicBattleRecorder.LastBattleVerifyParam!.Int(1) > 0;
        Play(Hand.See(water + "Own"), Until(() => !War.MySelf.Alive || War.MySelf.Killed > 0));
        Assert.Equal((won, won), (War.MySelf.Alive, !War.EnemyGuildItem.GetMember(enemy.ID)!.Alive));

        // The end is told by the server, and there is a way home.
        War.DealServerMessage(20, [own, other]);
        Play(Hand.Tap("GuildFightResultUIPage/GrpFrame/BtnLeft"), Until(() => Hand.Find(water + "Own") is null));
        Assert.Empty(Failures);
    }
}
