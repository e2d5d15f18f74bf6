using Velmora.Engine;

namespace Velmora.Server;

/// <summary>
/// Lists that say nothing which the captains don't know themselves. Should one be damaged, it is put together again before anybody comes.
/// </summary>
static class Rescue
{
    internal static void Mend(Store store)
    {
        // Whoever comes back enters his name again.
        foreach (var names in store.All("names")) store.Mend(names);
        if (store.Mend("accounts") | store.Mend("counts")) foreach (var document in store.All("players")) Enter(store, document);
    }

    static void Enter(Store store, string document)
    {
        if (!long.TryParse(document.Split('/')[1], out var player)) return;
        var (harbour, counts) = ((int)(player / Roles.Room), store["counts"]);
        var count = $"players of {harbour}";
        counts[count] = Math.Max(counts.Int(count, 0), (int)(player % Roles.Room));
        try
        {
            var (role, accounts) = (store[document], store["accounts"]);
            var (name, seal) = (role["record"].Text("account").ToLowerInvariant(), role["seal"]);
            if (!accounts.Has(name) && seal.Count == 2)
                accounts[name] = new() { ["salt"] = seal.Text(0), ["password"] = seal.Text(1), ["roles"] = new JsonValue() };
            if (accounts.Has(name)) accounts[name]["roles"].TryAdd($"{harbour}", player);
            else Journal.Warn($"Nobody knows the password of \"{name}\", to whom {document}.json belongs");
        }
        // Nobody else waits for him. His own login says what is wrong.
        catch (Exception problem) when (problem is Refusal or JsonException) { Journal.Warn($"{document}.json: {problem.Message}"); }
    }
}
