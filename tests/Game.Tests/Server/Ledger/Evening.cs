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
sealed partial class Evening : IDisposable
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

    readonly (DateTime? Stopped, TimeZoneInfo Zone, TimeSpan Ahead) clock = (ServerTime.Stopped, ServerTime.Zone, ServerTime.Ahead);
    readonly Dictionary<string, Session> captains = [];
    readonly Dictionary<string, int> times = [];
    readonly Dictionary<string, string> documents = [];
    readonly Changes changes;
    GameServer server;

    /// <summary>By their names, also those who are away.</summary>
    public IReadOnlyDictionary<string, Session> Captains => captains;
    public IEnumerable<string> Present => captains.Where(captain => server.Sessions.Contains(captain.Value)).Select(captain => captain.Key);
    /// <summary>When its last line was over.</summary>
    public DateTime? Time { get; private set; }
    /// <summary>What the server keeps in this document. Whoever asked the server for it would have it written anew each time.</summary>
    public JsonValue Kept(string name)
    {
        if (!documents.TryGetValue(name, out var text)) return JsonValue.Map();
        if (!read.TryGetValue(name, out var known) || known.Text != text) read[name] = known = (text, JsonText.Read(text));
        return known.Value;
    }
    readonly Dictionary<string, (string Text, JsonValue Value)> read = [];
    /// <summary>What the server has answered to the last call.</summary>
    public JsonValue Answer { get; private set; } = JsonValue.Null;
    /// <summary>The documents that the last line has changed, as they were and as they are.</summary>
    public IReadOnlyList<(string Name, string Before, string Now)> Changed => changes.Documents;

    /// <param name="before">Goes on from there with a server of its own, and with those who are at play.</param>
    public Evening(Evening? before = null)
    {
        changes = new(tables.Value, captains);
        // A Wednesday in May, for everybody and for good.
        (ServerTime.Stopped, ServerTime.Zone, ServerTime.Ahead) =
            (before?.Time ?? new(2030, 5, 15, 12, 0, 0), TimeZoneInfo.Utc, default);
        foreach (var (name, session) in before?.captains ?? []) captains[name] = session;
        server = Open(before?.documents ?? []);
        foreach (var name in before?.Present.ToArray() ?? []) Play($"{name} comes back");
    }

    /// <returns>What comes of each line.</returns>
    public static string[][] Play(IEnumerable<string> lines)
    {
        using var evening = new Evening();
        return [.. lines.Select(evening.Try)];
    }

    public void Dispose()
    {
        server.Dispose();
        (ServerTime.Stopped, ServerTime.Zone, ServerTime.Ahead) = clock;
        Luck.Dice = null;
    }

    GameServer Open(Dictionary<string, string> kept)
    {
        var opened = new GameServer(WireKeys.Own, design: new(given: tables.Value));
        opened.Upkeep.IsStrict = true;
        opened.Run(_ =>
        {
            foreach (var (name, text) in kept)
                foreach (var (field, value) in JsonText.Read(text).Pairs.ToArray()) opened.Store[name][field] = value;
        });
        foreach (var (name, text) in kept) documents[name] = text;
        opened.Store.Changed = (name, before, now) =>
        {
            documents[name] = now;
            changes.Note(name, before, now);
        };
        return opened;
    }

    [GeneratedRegex(@"^(\w+) comes at level (\d+)$")] private static partial Regex Coming { get; }
    [GeneratedRegex(@"^(\w+) comes back$")] private static partial Regex Returning { get; }
    [GeneratedRegex(@"^(\w+) has (\d+) (.+)$")] private static partial Regex Having { get; }
    [GeneratedRegex(@"^(\w+) pays for offer (\d+)$")] private static partial Regex Paying { get; }
    [GeneratedRegex(@"^wait (\d+) (second|minute|hour|day)s?$")] private static partial Regex Waiting { get; }

    string[] Try(string line)
    {
        try { return Do(line); }
        catch (Exception problem) { throw new InvalidDataException($"{line}: {problem.Message}", problem); }
    }

    /// <summary>Plays a line without looking for words, which would take longer than the play.</summary>
    public void Play(string line)
    {
        tells = false;
        try { Do(line); }
        finally { tells = true; }
    }
    bool tells = true;
    string[] Told(Session? caller = null) => tells ? changes.Told(caller) : [];

    /// <summary>What is different for a captain whose document is this instead of that.</summary>
    public string[] Compare(string captain, string before, string now)
    {
        changes.Begin();
        changes.Note($"players/{captains[captain].Player}", before, now);
        return changes.Told(captains[captain]);
    }

    /// <returns>What comes of it.</returns>
    public string[] Do(string line)
    {
        try { return Find(line); }
        finally { Time = ServerTime.Stopped; }
    }

    string[] Find(string line)
    {
        if (line.Length == 0 || line[0] == '#') return [];
        times[line] = times.GetValueOrDefault(line) + 1;
        Luck.Dice = new(line.Aggregate(times[line], (seed, letter) => unchecked(seed * 31 + letter)));
        changes.Begin();
        if (Coming.Match(line).Groups is [_, var name, var level]) return Come(name.Value, int.Parse(level.Value));
        if (line == "everybody leaves") return Leave();
        if (Returning.Match(line).Groups is [_, var known]) return Return(Captain(known.Value).Player, known.Value);
        if (Having.Match(line).Groups is [_, var owner, var held, var thing])
            return Have(Player(owner.Value), int.Parse(held.Value), thing.Value);
        if (Paying.Match(line).Groups is [_, var payer, var offer]) return Pay(Player(payer.Value), int.Parse(offer.Value));
        if (Waiting.Match(line).Groups is [_, var count, var unit]) return Wait(int.Parse(count.Value), unit.Value);
        return line.Split(' ', 3) is [var caller, var method, .. var args]
            ? Call(Player(caller), method, args.FirstOrDefault("[]")) : throw new InvalidDataException("this is no call");
    }

    Session Captain(string name) => captains.GetValueOrDefault(name)
        ?? throw new InvalidDataException($"{name} has to come first, such as \"{name} comes at level 30\"");
    Session Player(string name) => Captain(name) is var captain && server.Sessions.Contains(captain) ? captain
        : throw new InvalidDataException($"{name} has left, and has to come back first: \"{name} comes back\"");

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

    /// <summary>The server ends, too, and another one goes on with what has been kept.</summary>
    string[] Leave()
    {
        server.Dispose();
        server = Open(new(documents));
        return [];
    }

    string[] Return(long player, string name)
    {
        server.Run(_ => Roles.Arrive(captains[name] = GrownCaptain.Alone(server), player));
        server.Answer(captains[name], "request_sync_data", []);
        return Told(captains[name]);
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
        server.Run(sessions =>
        {
            foreach (var session in sessions) session.Pass();
            // Whatever they have thrown dice for, the same boats win.
            Luck.Dice = new(count);
            Regatta.Of(server, harbour);
        });
        // Some of a new day comes with the first call.
        foreach (var session in server.Sessions.ToArray()) server.Answer(session, "email_list", []);
        return [.. Told().Where(change => !Usual.IsMatch(change))];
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
        return Told(session);
    }

    string[] Call(Session session, string method, string args)
    {
        string Ticket() => session.Role.Has("fight") ? session.Role["fight"].Text("token") : "";
        var before = Ticket();
        args = Word.Replace(args, word => word.Value == "TICKET" ? $"\"{before}\""
            : captains.TryGetValue(word.Value, out var named) ? $"{named.Player}" : word.Value);
        var answer = Answer = server.Answer(session, method, JsonText.Read(args));
        var code = Refusal.CodeOf(answer);
        if (code != 0) return [$"refused: {(code > FunctionOpenTable.Closed ? "not open yet" : refusals.GetValueOrDefault(code, $"{code}"))}",
            .. Told(session)];
        var told = Told(session);
        if (Ticket() is { Length: > 0 } now && now != before) ServerTime.Stopped += TimeSpan.FromMinutes(1);
        return told.Length > 0 || !tells ? told : [changes.Told(answer)];
    }
    [GeneratedRegex(@"(?<!"")\b[a-zA-Z]+\b")] private static partial Regex Word { get; }
}
