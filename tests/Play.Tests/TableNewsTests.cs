using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>
/// What somebody does at the table is seen by the others within a second of the game's own time, however slow the machine is.
/// </summary>
public sealed class TableNewsTests() : Playing(level: 60)
{
    const int table = 1, tea = 1;

    static GuildItem Guild => Player.GuildMgr.CurGuildItem!;

    /// <summary>The answer to this call comes after everything that the server has told before it. No time passes meanwhile.</summary>
    void HearAll()
    {
        var answered = false;
        new Gate().Send("qiv_ping", null, ended: _ => answered = true);
        for (var tries = 0; !answered; tries++)
        {
            Assert.True(tries < 60_000, "The server is silent");
            World.Step(0);
            Thread.Sleep(1);
        }
    }

    double Wait(Func<bool> seen)
    {
        const double step = 0.05;
        for (var time = 0d; time <= 1; time += step)
        {
            HearAll();
            if (seen()) return time;
            World.Step(step);
        }
        return double.PositiveInfinity;
    }

    [Fact]
    public void TheOthersAreSeenWithinASecond()
    {
        BeginAs("Wilma");
        Play(Hand.Tap("GrpBuilding/BtnGuildHall"), Hand.Tap("GuildJoin/Mask/List/GuildInfo0/BtnRequest"),
            Hand.See("GuildHallUIPage/GrpBuildings"), Until(() => Player.GuildMgr.CurGuildItem is not null));
        using var ottie = Meet("Ottie");
        var other = ottie.Record.Long("id");
        int Built() => Guild.BuildingData.GetBuild(table)!.ContributionValue;
        var built = Built();

        foreach (var (deed, args, seen) in new (string, JsonValue, Func<bool>)[]
        {
            ("alliance_req", Guild.Id, () => Guild.GetMember(other) is not null),
            ("alliance_alms", JsonValue.List(table, tea), () => Built() == built + 10),
            ("alliance_leave", JsonValue.Null, () => Guild.GetMember(other) is null),
        })
        {
            ottie.Call(deed, args);
            Assert.Equal((deed, true), (deed, Wait(seen) <= 1));
        }
        Assert.Empty(Failures);
    }
}
