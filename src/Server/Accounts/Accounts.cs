using System.Security.Cryptography;
using System.Text;
using Velmora.Engine;

namespace Velmora.Server;

/// <summary>
/// Accounts with their passwords, of which only salted hashes are kept. Whoever proves his password gets a ticket for the game.
/// </summary>
public sealed class Accounts(GameServer game)
{
    const int accepted = 1, refused = -5, taken = -6, unfit = -7, notSaved = -8;
    const int rounds = 100_000, longestName = 24, shortestPassword = 4, longest = 64, devices = 4;

    // They end with the process; the client asks for another one at each login. The latest come first, for an account may be used on
    // several devices, and nobody chooses his harbour at once.
    readonly Dictionary<string, string[]> tickets = [];

    internal void Serve(WebServer web)
    {
        web.On("/openid/openid_login", call => call.Send(Login(call["user"], call["pwd"])));
        web.On("/openid/openid_passwd",
            call => call.Send(new JsonValue { ["return_code"] = Change(call["user"], call["pwd"], call["new"]) }));
        web.On("/openid/openid_regist", call => call.Send(new JsonValue { ["return_code"] = Register(call["user"], call["pwd"]) }));
    }

    internal static JsonValue Account(Store store, string name) => store["accounts"][name.ToLowerInvariant()];

    /// <summary>The account's roles, by harbour.</summary>
    internal static JsonValue Roles(Store store, string name) => Account(store, name)["roles"];

    /// <summary>
    /// A captain knows whose he is, and by which password: should the accounts be damaged, <see cref="Rescue"/> makes them anew.
    /// </summary>
    internal static void Seal(Store store, string name, long player)
    {
        var account = Account(store, name);
        store[$"players/{player}"]["seal"] = JsonValue.List(account.Text("salt"), account.Text("password"));
    }

    bool Fits(string name, string password)
    {
        var account = JsonValue.Null;
        game.Run(_ => account = Account(game.Store, name).Copy());
        // Takes as long for a name that does not exist.
        var hash = Hash(password, account.Text("salt", ""));
        return !account.IsNone && CryptographicOperations.FixedTimeEquals(hash, Convert.FromHexString(account.Text("password")));
    }

    JsonValue Login(string name, string password)
    {
        if (!Fits(name, password)) return new() { ["return_code"] = refused };
        var ticket = RandomNumberGenerator.GetHexString(32, lowercase: true);
        game.Run(_ => tickets[name.ToLowerInvariant()] = [ticket, .. Tickets(name).Take(devices - 1)]);
        return new() { ["return_code"] = accepted, ["sessionkey"] = ticket };
    }

    int Register(string name, string password)
    {
        if (name.Length is 0 or > longestName || !name.All(char.IsLetterOrDigit)
            || password.Length is < shortestPassword or > longest) return unfit;
        var salt = RandomNumberGenerator.GetHexString(32, lowercase: true);
        var hash = Convert.ToHexStringLower(Hash(password, salt));
        var made = false;
        try
        {
            game.Run(_ => made = game.Store["accounts"].TryAdd(name.ToLowerInvariant(),
                new JsonValue { ["salt"] = salt, ["password"] = hash, ["roles"] = new JsonValue() }));
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Journal.Warn($"An account cannot be saved: {problem.Message}");
            return notSaved;
        }
        // Whoever has not heard the answer asks once more, and is no stranger to his own account.
        return made || Fits(name, password) ? accepted : taken;
    }

    int Change(string name, string password, string wanted)
    {
        if (wanted.Length is < shortestPassword or > longest) return unfit;
        if (Fits(name, wanted)) return accepted;
        if (!Fits(name, password)) return refused;
        var salt = RandomNumberGenerator.GetHexString(32, lowercase: true);
        var hash = Convert.ToHexStringLower(Hash(wanted, salt));
        game.Run(_ =>
        {
            var account = Account(game.Store, name);
            (account["salt"], account["password"]) = (salt, hash);
            // Somebody else may have come by the old one.
            tickets.Remove(name.ToLowerInvariant());
            // A captain who can't be read now is sealed when he comes back.
            foreach (var player in account["roles"].Where(player => game.Store.CanRead($"players/{player}")))
                Seal(game.Store, name, player.Long());
        });
        return accepted;
    }

    // Whoever guesses passwords leaves most of the machine to others.
    static readonly SemaphoreSlim hashing = new(Math.Max(Environment.ProcessorCount / 4, 1));

    static byte[] Hash(string password, string salt)
    {
        hashing.Wait();
        try { return Rfc2898DeriveBytes.Pbkdf2(password, Encoding.UTF8.GetBytes(salt), rounds, HashAlgorithmName.SHA256, 32); }
        finally { hashing.Release(); }
    }

    string[] Tickets(string name) => tickets.GetValueOrDefault(name.ToLowerInvariant(), []);

    /// <summary>The ticket was given to this account.</summary>
    internal bool Know(string name, string ticket) => Tickets(name)
        .Any(given => CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(given), Encoding.UTF8.GetBytes(ticket)));
}
