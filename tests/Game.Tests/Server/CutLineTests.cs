using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

/// <summary>What concerns somebody whose line is cut at this moment.</summary>
public sealed class CutLineTests
{
    [Fact]
    public void NewsWaitsForWhoeverIsCutOff()
    {
        using var harbour = new Harbour(new JsonValue { ["level"] = 40, ["vip_level"] = 3, ["credits"] = 2000 }, "wren", "tib");
        var guild = harbour["wren"].Call("alliance_create", ["Whelks", 1, 101, 2])[1][1].Long(0);
        harbour["wren"].Call("alliance_setting", [2, 2, 30]);
        harbour["tib"].Call("request_sync_data");
        harbour["tib"].Call("alliance_req", guild);
        var (tib, cut) = (harbour.Ids["tib"], harbour["tib"]);

        foreach (var (method, args, told) in new (string, JsonValue, string)[]
        {
            ("alliance_join_audit", [tib, 1], "[3,4]"), ("alliance_manager", [13, tib], "[3,3]"), ("alliance_update_anno", ["Soup"], "[3,6]"),
            ("alliance_send_email", ["Soup at eight"], "[2,0]"), ("alliance_clean", [tib], "[3,2]"),
        })
        {
            void Pass() => harbour.Look(server => { foreach (var session in server.Sessions) session.Pass(); return 0; });
            Pass();
            cut.Dispose();
            // Until then the server takes him for somebody who hears.
            SpinWait.SpinUntil(() => harbour.Look(server => server.Sessions.Any(session => session.Player == tib && !session.IsHere)));
            Assert.Equal((method, 0), (method, harbour["wren"].Call(method, args).Int(0)));
            Pass();
            var back = new Sailor(harbour.Ports);
            Assert.Equal(0, back.Return(cut));
            back.Call("heart_beat");
            Assert.Contains($"sync_multicast {told}", back.Pushes);
            cut = back;
        }
        cut.Dispose();
    }

    [Fact]
    public void WhoseMachineIsSwitchedOffIsNotOnDeck()
    {
        using var harbour = Harbour.Grown(20, "wren", "tib");
        foreach (var (patience, answer) in new[] { (TimeSpan.FromHours(1), 0), (TimeSpan.Zero, 42) })
        {
            harbour.Look(server => server.Patience = patience);
            Assert.Equal(answer, harbour["wren"].Call("gs_chat", [3, "Here?", harbour.Ids["tib"]]).Int(0));
        }
        // Nothing is lost when he was only asleep.
        harbour.Look(server => server.Patience = TimeSpan.FromHours(1));
        Assert.Equal("Here?", harbour["tib"].Call("email_list")[1].Last().Text(8).Split('\n')[^1]);
    }
}
