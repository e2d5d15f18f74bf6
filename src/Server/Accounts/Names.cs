using System.Text.RegularExpressions;
using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>What the player calls himself, and how he looks to others.</summary>
static class Names
{
    internal const int Unfit = 15, Forbidden = 16;
    const int taken = 14;
    const int faces = 1, frames = 2;

    [Method("create_nickname", "text")]
    internal static JsonValue Create(Session session, JsonValue args) =>
        session.Record.Text("nick_name") is { Length: > 0 } own && own != args.Text(0) ? Refusal.NotNow : Take(session, args.Text(0));

    [Method("change_nickname", "text")]
    internal static JsonValue Change(Session session, JsonValue args)
    {
        // Nobody pays for the name that he has.
        if (args.Text(0) == session.Record.Text("nick_name")) return taken;
        var (changes, owned) = (session.Record.Int("change_nickname_times", 0), session.Belongings);
        owned.Pay(Money.Glints, RenamePrice.After(changes));
        if (Take(session, args.Text(0)) is var refused && refused.Int() != 0) return refused;
        session.Record["change_nickname_times"] = changes + 1;
        return [0, owned.Count(Money.Glints)];
    }

    static JsonValue Take(Session session, string name)
    {
        if (Fault(session, name, CompanyRules.LongestName) is not 0 and var fault) return fault;
        // Names are owned within a harbour.
        var names = session.Store[$"names/{session.Harbour}"];
        var key = name.ToLowerInvariant();
        if (names.Has(key) ? names.Long(key) != session.Player : CompanyRules.HasName(session.Tables, session.Harbour, name)) return taken;
        names.Remove(session.Record.Text("nick_name").ToLowerInvariant());
        names[key] = session.Player;
        session.Record["nick_name"] = name;
        return 0;
    }

    /// <summary>The list of names may have been damaged. Whoever comes back still has his.</summary>
    internal static void Keep(Session session)
    {
        if (session.Record.Text("nick_name") is { Length: > 0 } name)
            session.Store[$"names/{session.Harbour}"].TryAdd(name.ToLowerInvariant(), session.Player);
    }

    /// <summary>By which friends, guilds and ranks know him. The list has it in small letters.</summary>
    internal static string Of(Store store, long player) =>
        store[$"names/{player / Roles.Room}"].Pairs.FirstOrDefault(name => name.Value.Long() == player).Key is { Length: > 0 } known
            ? char.ToUpperInvariant(known[0]) + known[1..] : "";

    /// <summary>0 for a name that a captain or a guild may bear.</summary>
    internal static int Fault(Session session, string name, int longest)
    {
        if (name.Length == 0 || name.Length > longest
            || !name.All(sign => char.IsAsciiLetter(sign) || sign is '.' or (>= '\u4e00' and <= '\u9fff'))) return Unfit;
        return Upsets(session, name) ? Forbidden : 0;
    }
    /// <summary>Shells and a hello are nothing bad: only whole words count. In names they begin with a capital.</summary>
    internal static bool Upsets(Session session, string text)
    {
        const string edge = "(?:(?<![a-zA-Z])|(?![a-zA-Z])|(?<=[a-z])(?=[A-Z]))";
        return session.Tables.GetSensitiveWordList().Any(word =>
            !string.IsNullOrEmpty(word) && Regex.IsMatch(text, $"{edge}(?i:{Regex.Escape(word)}){edge}", RegexOptions.CultureInvariant));
    }

    [Method("change_head_id", "number")]
    internal static JsonValue Portrait(Session session, JsonValue args)
    {
        if (!Open(session, faces, args.Int(0)) && !session.Role["portraits"].Holds(args.Int(0)))
            return Refusal.NotThere;
        session.Record["head_id"] = args.Int(0);
        return [0, 0];
    }
    [Method("change_head_frame", "number")]
    internal static JsonValue Frame(Session session, JsonValue args)
    {
        if (!Open(session, frames, args.Int(0))) return Refusal.NotThere;
        session.Record["head_icon_id"] = args.Int(0);
        return [0, 0];
    }

    static bool Open(Session session, int kind, int id) => session.Tables.GetHeadProtraitOpenTable(kind)?.Items[id] is { } look
        && HeadProtraitOpenTable.IsOpen(look.OpenRequired, look.OpenArgument, session.Record.Int("level"), session.Record.Int("vip_level"),
            kind == faces ? session.Role["heroes"].Count : -1);

    [Method("update_might", "number")]
    internal static JsonValue Power(Session session, JsonValue args)
    {
        var power = Fame.Believed(session.Role, args.Int(0));
        session.Record["might"] = power;
        Fame.Enter(session, power);
        return 0;
    }
}
