using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>Two captains at one table: what one does, the other sees without asking.</summary>
public sealed class TableTests() : Playing(level: 60)
{
    const int ballroom = 1, ankleDeep = 80001, makeKeeper = 13, table = 1;

    static GuildItem Guild => Player.GuildMgr.CurGuildItem!;
    static GuildDungeonItem? Hall => Guild.GulidDungeons.Find(hall => hall.Type == ballroom);

    [Fact]
    public void TwoAtOneTableSeeEachOther()
    {
        BeginAs("Wilma");
        Play(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GuildJoin/Mask/List/GuildInfo0/BtnRequest"), Hand.See("GuildHallUIPage/GrpBuildings"), Until(() => Player.GuildMgr.CurGuildItem is not null));
        Assert.Equal(GuildMemberData.Pos_Vice_Boss, Guild.CurrentMember.Position);

        using var ottie = Meet("Ottie");
        var other = ottie.Record.Long("id");
        int Ask(string method, JsonValue args) => ottie.Call(method, args) is { Kind: JsonKind.List } answer ? answer.Int(0) : 0;
        Assert.Equal(0, Ask("alliance_req", Guild.Id));
        Play(Until(() => Guild.GetMember(other) is not null));

        // Promoted here, told there.
        Play(Until(() => Guild.RequestAssignPos(makeKeeper, other) == 0), Until(() => ottie.Call("alliance_info")[1][3].First(card => card.Long(0) == other).Int(8) == GuildMemberData.Pos_Admin));
        Assert.Contains("sync_multicast [3,3]", ottie.Pushes);

        // A gift from there, seen here.
        var built = Guild.BuildingData.GetBuild(table)!.ContributionValue;
        Assert.Equal(0, Ask("alliance_alms", [table, 1]));
        Play(Until(() => Guild.BuildingData.GetBuild(table)!.ContributionValue == built + 10));

        // The same host for both: what he has lost there, he has lost here.
        Play(Hand.Tap("GuildHallUIPage/GrpBuildings/Scene"), Hand.Tap("ImgOpenBG/BtnOK"), Hand.See("GuildDungeonUIPage/ImgDungeonMap0"), Until(() => Hall?.GuildDungeonInfo.Count > 0));
        var host = Hall!.GuildDungeonInfo[0];
        var crew = JsonValue.ListOf(ottie.Call("get_active_team_common_info", other)[1][0][7][1].Select(hero => hero[0].Copy()));
        var token = ottie.Call("alliance_enter_scene", [ballroom, ankleDeep, ankleDeep * 100 + 1, crew])[1];
        Assert.Equal(0, Ask("alliance_end_scene", [ballroom, ankleDeep, ankleDeep * 100 + 1, 1, crew, token, 5000, 9500, 9500, JsonValue.List(JsonValue.List(host.BossID, 9500)), 0]));
        Play(Until(() => Hall!.GuildDungeonInfo[0].Schedule == 9500));

        // He goes, and his chair is free.
        Assert.Equal(0, Ask("alliance_leave", JsonValue.Null));
        Play(Until(() => Guild.GetMember(other) is null));
        Assert.Empty(Failures);
    }
}
