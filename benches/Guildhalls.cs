using Velmora.Engine;
using Velmora.Server;
using Velmora.Tests;
using Velmora.Wire;

namespace Velmora.Bench;

/// <summary>A harbour with 5,000 guilds: what its captains wait for when they look for one.</summary>
static class Guildhalls
{
    const int guilds = 5000, harbour = 101;

    [Bench("guilds", "how long it takes to look for a guild among 5,000")]
    internal static void Run()
    {
        using var store = new Store();
        var book = store[$"guilds/{harbour}"];
        (book["count"], book["company"], book["all"]) = (guilds, JsonValue.List(), JsonValue.Map());
        for (var i = 1; i <= guilds; i++)
            book["all"][$"{harbour * 10_000 + i}"] = JsonValue.List(i % 9 + 1, $"Whelk{(char)('a' + i % 26)}{i / 26}", 1, 101, 1, 1, 1,
                i % 20, i * 1000L, i, 20, 0, 0);
        // Its only session has no line that could be closed.
        var server = new GameServer(WireKeys.Own, store: store);
        var session = GrownCaptain.Alone(server);
        session.Enter(harbour * 100_000 + 1);
        session.Role["record"] = new() { ["level"] = 40 };
        store.Save();
        foreach (var (what, method, args) in new (string, string,
            JsonValue)[] { ("a search among 5,000 guilds", "alliance_search_by_name", ["whelkq"]),
                ("the first page of 5,000 guilds", "alliance_list", [1]) })
        {
            if (server.Answer(session, method, args).Count < 2) throw new InvalidOperationException($"{method} found nothing");
            Figure.AtMost(what, Figure.Milliseconds(() => server.Answer(session, method, args)), 100, "ms");
        }
    }
}
