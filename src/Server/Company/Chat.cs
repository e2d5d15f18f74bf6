using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>Everybody in a harbour hears the world channel, the writer included: that is how he knows that it was sent.</summary>
static class Chat
{
    const int world = 1, guild = 2, whisper = 3, offline = 42, unfit = 18;

    [Method("gs_chat", "number text id?", Keeps = true)]
    internal static JsonValue Say(Session session, JsonValue args)
    {
        // A line is one line.
        var text = string.Concat(args.Text(1).Select(sign => char.IsControl(sign) ? ' ' : sign)).Trim();
        var (channel, target) = (args.Int(0), args.Long(2));
        if (text.Length is 0 or > CompanyRules.LongestLine || channel is < world or > whisper) return unfit;
        if (session.Babbles()) return Refusal.NotNow;
        var record = session.Record;
        // The guild sees who sits where.
        var table = channel == guild ? Guilds.Of(session) : null;
        var chair = table?[session.Player].Int("chair") ?? 0;
        JsonValue Line() => [session.Player, record.Int("head_id"), record.Int("head_icon_id"), session.Name,
            chair, channel, text];
        if (channel == whisper)
        {
            var role = People.Role(session.Server, target);
            // Whoever isn't heard doesn't learn it.
            if (Friends.Shuns(role, session.Player)) return 0;
            var listener = session.Everybody.FirstOrDefault(other => other.Player == target);
            if (!People.Seen(session.Server, target).Here)
            {
                listener?.KeepWhispers();
                // The letter stays, though the writer is told that nobody heard him.
                if (!MadeUp.Is(target)) Mail.Keep(role, session.Player, session.Name, text);
                return offline;
            }
            // Made-up captains listen, and think about it.
            listener?.Push("sync_chat", Line());
            session.Server.Say(() => listener?.Whispers.Add((session.Player, session.Name, text)));
            return 0;
        }
        bool IsNear(Session other) => channel == world ? other.Harbour == session.Harbour : table?.Has(other.Player) == true;
        // Whom somebody shuns is in his own document: those who are too far away needn't be asked.
        foreach (var other in session.Everybody.Where(other => other == session
            || IsNear(other) && !Friends.Shuns(other.Role, session.Player)).ToArray()) other.Push("sync_chat", Line());
        return 0;
    }
}

partial class Session
{
    /// <summary>As he signs what he writes. Words without a name would be read as the harbour master's.</summary>
    internal string Name => Record.Text("nick_name") is { Length: > 0 } name ? name : "Somebody";

    /// <summary>What was whispered to him since his game has last called. It may have slept since then, with its line open.</summary>
    internal List<(long Writer, string Sender, string Text)> Whispers { get; } = [];

    /// <summary>His game has ended without a word, and will never tell him.</summary>
    internal void KeepWhispers()
    {
        foreach (var (writer, sender, text) in Whispers) Mail.Keep(Role, writer, sender, text);
        server.Say(Whispers.Clear);
    }

    readonly Queue<long> said = [];

    /// <summary>Nobody has so much to say in a minute.</summary>
    internal bool Babbles()
    {
        const int most = 30, minute = 60;
        while (said.TryPeek(out var first) && ServerTime.Passed(first) >= minute) said.Dequeue();
        said.Enqueue(ServerTime.Now);
        return said.Count > most;
    }
}
