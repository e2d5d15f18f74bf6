using Velmora.Engine;

namespace Velmora.Server;

/// <summary>
/// Lists that say nothing which the captains don't know themselves. Should one be damaged, it is put together again before anybody comes.
/// </summary>
static class Rescue
{
    internal static void Mend(GameServer server)
    {
        var store = server.Store;
        // Whoever comes back enters his name again.
        foreach (var names in store.All("names")) store.Mend(names);
        store.Mend("accounts");
        store.Mend("counts");
        // Either may also be an old copy, put back over the documents of whoever came later.
        var known = store["accounts"].SelectMany(account => account["roles"]).Select(role => role.Long()).ToHashSet();
        bool IsForgotten(string document) => long.TryParse(document.Split('/')[1], out var player)
            && (!known.Contains(player) || player % Roles.Room > store["counts"].Int($"players of {player / Roles.Room}", 0));
        foreach (var document in store.All("players").Where(IsForgotten)) Enter(store, document);
        // Whose document was deleted begins anew, under the number and the name by which friends, guilds and ranks know him.
        foreach (var player in Everybody(store).Where(player => !store.Has($"players/{player}")).ToArray())
        {
            Roles.Begin(server, player, Owner(store, player));
            store[$"players/{player}"]["record"]["nick_name"] = Names.Of(store, player);
        }
        // What is missing counts as damaged: an earlier start may have put it aside and come no further.
        if (store.Mend("paid orders"))
            foreach (var order in store.All("orders")) Try(order, () => Orders.Note(store, order.Split('/')[1], store[order]));
        var guilds = store.All("guilds").Select(document => long.TryParse(document.Split('/')[1], out var id) ? id : 0).ToArray();
        foreach (var harbour in guilds.Select(id => id / Guilds.RoomForGuilds).Distinct().Where(id => Harbours.Has(server, id)))
            Try($"guilds/{harbour}", () =>
            {
                var own = guilds.Where(id => id / Guilds.RoomForGuilds == harbour).ToArray();
                if (store.Mend($"guilds/{harbour}") || own.Max() % Guilds.RoomForGuilds > store[$"guilds/{harbour}"].Int("count", 0))
                    List(server, harbour, own);
                Refound(server, harbour);
            });
    }

    static IEnumerable<long> Everybody(Store store) => store["counts"].Pairs.SelectMany(count =>
        Enumerable.Range(1, count.Value.Int()).Select(number => long.Parse(count.Key.Split(' ')[^1]) * Roles.Room + number));

    static string Owner(Store store, long player) =>
        store["accounts"].Pairs.FirstOrDefault(account => account.Value["roles"].Any(role => role.Long() == player)).Key ?? "";

    // Nobody else waits for it. Whoever needs it hears what is wrong.
    static void Try(string document, Action mend)
    {
        try { mend(); }
        catch (Exception problem) when (problem is Refusal or JsonException) { Journal.Warn($"{document}.json: {problem.Message}"); }
    }

    /// <summary>The list of a harbour's guilds, from their own documents.</summary>
    static void List(GameServer server, long harbour, long[] guilds)
    {
        var book = server.Store[$"guilds/{harbour}"];
        var madeUp = MadeUp.GuildsOf(server, (int)harbour).Select(made => made.Name).ToHashSet();
        (book["count"], book["all"], book["company"]) =
            (guilds.DefaultIfEmpty().Max() % Guilds.RoomForGuilds, JsonValue.Map(), JsonValue.List());
        foreach (var id in guilds.Order()) Try($"guilds/{id}", () =>
        {
            var guild = new Guild(server, server.Store[$"guilds/{id}"]);
            // It was dissolved.
            if (guild.Members.Count == 0) return;
            Guilds.Note(guild);
            if (madeUp.Contains(guild.Name)) book["company"].Add(id);
        });
    }

    /// <summary>Made-up captains found their guild again, unless a real one sits there: nobody can make anew what he has built.</summary>
    static void Refound(GameServer server, long harbour)
    {
        var (store, book) = (server.Store, server.Store[$"guilds/{harbour}"]);
        bool IsPlayed(long guild) => store.All("players").Any(player => store[player]["guild"].Long("id", 0) == guild);
        bool IsLost(long guild) => !store.Has($"guilds/{guild}") || !store.CanRead($"guilds/{guild}");
        var lost = book["company"].Select(id => id.Long()).Where(id => IsLost(id) && !IsPlayed(id)).ToArray();
        // All are put aside first: who founds one looks into the others.
        foreach (var id in lost) store.Mend($"guilds/{id}");
        foreach (var id in lost) MadeUpMembers.Refound(server, id, name: book["all"][$"{id}"].Text(1, ""));
    }

    static void Enter(Store store, string document)
    {
        if (!long.TryParse(document.Split('/')[1], out var player)) return;
        var (harbour, counts) = ((int)(player / Roles.Room), store["counts"]);
        var count = $"players of {harbour}";
        counts[count] = Math.Max(counts.Int(count, 0), (int)(player % Roles.Room));
        Try(document, () =>
        {
            var (role, accounts) = (store[document], store["accounts"]);
            var (name, seal) = (role["record"].Text("account").ToLowerInvariant(), role["seal"]);
            if (role["record"].Text("nick_name") is { Length: > 0 } called)
                store[$"names/{harbour}"].TryAdd(called.ToLowerInvariant(), player);
            if (!accounts.Has(name) && seal.Count == 2)
                accounts[name] = new() { ["salt"] = seal.Text(0), ["password"] = seal.Text(1), ["roles"] = new JsonValue() };
            if (accounts.Has(name)) accounts[name]["roles"].TryAdd($"{harbour}", player);
            else Journal.Warn($"Nobody knows the password of \"{name}\", to whom {document}.json belongs");
        });
    }
}
