using System.Reflection;
using System.Text.RegularExpressions;
using Velmora.Engine;
using Velmora.Server;
using Velmora.Tables;
using Velmora.Wire;

namespace Velmora.Tests;

/// <summary>
/// Captains who call a server of their own, line by line. It has no timers, its clock stands still between the lines, and each line throws
/// dice of its own, so a rule that throws them more often changes only its own lines.
/// </summary>
sealed partial class Evening
{
    const int harbour = 101, team = 5;

    static readonly Lazy<DataTableMgr> tables = new(() =>
    {
        var tables = new DataTableMgr();
        if (!tables.ParseTables(RealTables.Bytes, TableFile.md5Len, common: true).All(whole => whole)) throw new TableException("damaged");
        return tables;
    });

    /// <summary>By their codes: "too poor".</summary>
    static readonly Dictionary<int, string> refusals = typeof(Refusal).GetFields(BindingFlags.Static | BindingFlags.NonPublic)
        .DistinctBy(code => code.GetRawConstantValue())
        .ToDictionary(code => (int)code.GetRawConstantValue()!, code => Capital.Replace(code.Name, " $0").Trim().ToLowerInvariant());
    [GeneratedRegex("[A-Z]")] private static partial Regex Capital { get; }

    readonly GameServer server;
    readonly Dictionary<string, Session> captains = [];
    readonly Dictionary<string, int> times = [];
    readonly Changes changes;

    Evening(GameServer server)
    {
        (this.server, changes) = (server, new(tables.Value, captains));
        server.Store.Changed = changes.Note;
    }

    /// <returns>What comes of each line.</returns>
    public static string[][] Play(IEnumerable<string> lines)
    {
        var (zone, ahead) = (ServerTime.Zone, ServerTime.Ahead);
        // A Wednesday in May, for everybody and for good.
        (ServerTime.Stopped, ServerTime.Zone, ServerTime.Ahead) = (new(2030, 5, 15, 12, 0, 0), TimeZoneInfo.Utc, default);
        try
        {
            using var server = new GameServer(WireKeys.Own, design: new(given: tables.Value));
            var evening = new Evening(server);
            return [.. lines.Select(evening.Try)];
        }
        finally
        {
            (ServerTime.Stopped, ServerTime.Zone, ServerTime.Ahead) = (null, zone, ahead);
            Luck.Dice = null;
        }
    }

    [GeneratedRegex(@"^(\w+) comes at level (\d+)$")] private static partial Regex Coming { get; }
    [GeneratedRegex(@"^(\w+) has (\d+) (.+)$")] private static partial Regex Having { get; }
    [GeneratedRegex(@"^(\w+) pays for offer (\d+)$")] private static partial Regex Paying { get; }
    [GeneratedRegex(@"^wait (\d+) (second|minute|hour|day)s?$")] private static partial Regex Waiting { get; }

    string[] Try(string line)
    {
        try { return Do(line); }
        catch (Exception problem) { throw new InvalidDataException($"{line}: {problem.Message}", problem); }
    }

    string[] Do(string line)
    {
        if (line.Length == 0 || line[0] == '#') return [];
        times[line] = times.GetValueOrDefault(line) + 1;
        Luck.Dice = new(line.Aggregate(times[line], (seed, letter) => unchecked(seed * 31 + letter)));
        changes.Begin();
        if (Coming.Match(line).Groups is [_, var name, var level]) return Come(name.Value, int.Parse(level.Value));
        if (Having.Match(line).Groups is [_, var owner, var held, var thing])
            return Have(Captain(owner.Value), int.Parse(held.Value), thing.Value);
        if (Paying.Match(line).Groups is [_, var payer, var offer]) return Pay(Captain(payer.Value), int.Parse(offer.Value));
        if (Waiting.Match(line).Groups is [_, var count, var unit]) return Wait(int.Parse(count.Value), unit.Value);
        return line.Split(' ', 3) is [var caller, var method, .. var args]
            ? Call(Captain(caller), method, args.FirstOrDefault("[]")) : throw new InvalidDataException("this is no call");
    }

    Session Captain(string name) => captains.GetValueOrDefault(name)
        ?? throw new InvalidDataException($"{name} has to come first, such as \"{name} comes at level 30\"");

    string[] Come(string name, int level)
    {
        server.Run(_ =>
        {
            var session = captains[name] = GrownCaptain.Alone(server);
            session.Enter(Roles.Create(session, name, harbour));
            GrowsAttribute.Grow(session, level);
        });
        // What a game says when it begins.
        server.Answer(captains[name], "request_sync_data", []);
        server.Answer(captains[name], "create_nickname", [$"{char.ToUpperInvariant(name[0])}{name[1..]}"]);
        server.Answer(captains[name], "update_might", [UsualCrew.At(level).Power * team]);
        return [];
    }

    string[] Have(Session session, int count, string what)
    {
        server.Run(_ =>
        {
            var (thing, owned) = (tables.Value.Rows<ItemTable>().FirstOrDefault(item => item.Name == what)
                ?? throw new InvalidDataException($"nothing is called \"{what}\""), session.Belongings);
            var held = owned.Count(thing.ItemType, thing.id);
            if (held > count) owned.Pay(thing.ItemType, thing.id, held - count); else owned.Give(thing.ItemType, thing.id, count - held);
        });
        return [];
    }

    string[] Wait(int count, string unit)
    {
        ServerTime.Stopped += count * unit switch
        {
            "second" => TimeSpan.FromSeconds(1), "minute" => TimeSpan.FromMinutes(1), "hour" => TimeSpan.FromHours(1),
            _ => TimeSpan.FromDays(1),
        };
        server.Run(sessions => { foreach (var session in sessions) session.Pass(); });
        // Some of a new day comes with the first call.
        foreach (var session in captains.Values) server.Answer(session, "email_list", []);
        return [.. changes.Told().Where(change => !Usual.IsMatch(change))];
    }
    // Captains who are made up wave by themselves, and whoever has done nothing all day gets a letter for having been there.
    [GeneratedRegex(@"\b1019\d{4}\b|gifts \[1000 Gulls 5 Glints\]")] private static partial Regex Usual { get; }

    /// <summary>Real money, in the shop that the harbour has instead of a platform's.</summary>
    string[] Pay(Session session, int offer)
    {
        var order = Reading.Record<OrderMade>(server.Answer(session, "get_recharge_credits_orderID", [offer])[1]);
        var paid = HarbourShop.Pay(server, order.Number, $"{session.Player}", $"{order.Price}", order.Seal);
        changes.Begin();
        server.Answer(session, "exchange_android", [paid.Text("receipt")]);
        return changes.Told(session);
    }

    string[] Call(Session session, string method, string args)
    {
        string Ticket() => session.Role.Has("fight") ? session.Role["fight"].Text("token") : "";
        var before = Ticket();
        args = Word.Replace(args, word => word.Value == "TICKET" ? $"\"{before}\""
            : captains.TryGetValue(word.Value, out var named) ? $"{named.Player}" : word.Value);
        var answer = server.Answer(session, method, JsonText.Read(args));
        var code = Refusal.CodeOf(answer);
        if (code != 0) return [$"refused: {(code > FunctionOpenTable.Closed ? "not open yet" : refusals.GetValueOrDefault(code, $"{code}"))}",
            .. changes.Told(session)];
        var told = changes.Told(session);
        if (Ticket() is { Length: > 0 } now && now != before) ServerTime.Stopped += TimeSpan.FromMinutes(1);
        return told.Length > 0 ? told : [changes.Told(answer)];
    }
    [GeneratedRegex(@"(?<!"")\b[a-zA-Z]+\b")] private static partial Regex Word { get; }
}
