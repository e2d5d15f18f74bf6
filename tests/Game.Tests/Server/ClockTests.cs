using Velmora.Engine;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>Clocks go wrong, and are set. Nobody loses by it, and nobody gets a day twice.</summary>
public sealed class ClockTests : IDisposable
{
    readonly Harbour harbour = Harbour.Grown(40, "mira");
    Sailor Mira => harbour["mira"];

    public void Dispose() => harbour.Dispose();

    int Letters => Mira.Call("email_list")[1].Count;
    int Points => Mira.Call("skill_status")[1].Int(3);
    int Wind { get { harbour.Come("mira"); return Mira.Record.Int("stamina"); } }
    /// <summary>Gulls, glints and gifts that cost nothing, as many as there are. They would all come again with another day.</summary>
    int Free()
    {
        var free = 0;
        while (Took("treasure_lottery", 1)) free++;
        while (Took("activity_use", 1, 0) || Took("gs_get_daily_dice_num") || Took("gold_scene_quickly_fight", 1)) free++;
        return free;

        bool Took(string method, params int[] args)
        {
            var before = harbour.Look(server => server.Store[$"players/{harbour.Ids["mira"]}"]["record"].Int("credits"));
            return Mira.Call(method, JsonValue.ListOf(args.Select(arg => (JsonValue)arg))).Int(0) == 0
                && harbour.Look(server => server.Store[$"players/{harbour.Ids["mira"]}"]["record"].Int("credits")) >= before;
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(40)]
    [InlineData(400)]
    public void AClockThatWasWrongCostsAndBringsNothing(int days)
    {
        harbour.Edit(role => role["record"]["credits"] = 0);
        var (letters, points) = (Letters, Points);
        Assert.True(letters > 0 && points > 0);
        Assert.True(Free() > 0);

        for (var turn = 0; turn < 3; turn++)
        {
            harbour.Ahead = TimeSpan.FromDays(days);
            _ = (Letters, Points, Wind);
            // One day that nobody has had yet.
            if (turn == 0) Assert.True(Free() > 0);
            Assert.Equal(0, Free());
            harbour.Ahead = default;
            Assert.Equal(0, Free());
        }
        Assert.InRange(Letters, letters, int.MaxValue);
        Assert.InRange(Points, points, int.MaxValue);

        // Wind goes on growing, and the next day comes when it is due.
        harbour.Edit(role => role["record"]["stamina"] = 0);
        harbour.Ahead = TimeSpan.FromHours(4);
        Assert.InRange(Wind, 1, int.MaxValue);
        harbour.Ahead = TimeSpan.FromDays(days == 1 ? 2 : 1);
        Assert.True(Free() > 0);
    }

    [Fact]
    public void LampsAreFilledAtFiveAlsoForWhomeverPlaysOn()
    {
        harbour.Edit(role => (role["record"]["energy"], role["record"]["stamina"]) = (3, 500));
        Mira.Call("request_sync_data");
        Mira.Pushes.Clear();
        harbour.Ahead = TimeSpan.FromHours(17.1);
        harbour.Look(server => { foreach (var session in server.Sessions.ToArray()) session.Pass(); return 0; });
        Mira.Call("email_list");
        Assert.Contains(Mira.Pushes, push => push.StartsWith("sync_multicast [8,[500,1"));
    }
}
