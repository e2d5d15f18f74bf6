using Velmora.Engine;

namespace Velmora.Server;

/// <summary>Everybody in a harbour hears the world channel, the writer included: that is how he knows that it was sent.</summary>
static class Chat
{
    const int world = 1, guild = 2, whisper = 3, offline = 42, unfit = 18, longest = 200;

    [Method("gs_chat")]
    internal static JsonValue Say(Session session, JsonValue args)
    {
        var (channel, text, target) = (args.Int(0), args.Text(1), args.Long(2, 0));
        if (text.Length is 0 or > longest || channel is < world or > whisper) return unfit;
        var record = session.Record;
        // The guild sees who sits where.
        var chair = channel == guild ? Guilds.Of(session)?[session.Player].Int("chair") ?? 0 : 0;
        JsonValue Line() => [session.Player, record.Int("head_id"), record.Int("head_icon_id"), record.Text("nick_name"),
            chair, channel, text];
        if (channel == whisper)
        {
            // Made-up captains listen, and think about it.
            if (MadeUp.HasBeen(target) && MadeUpMembers.Seen(target).Here) return 0;
            if (session.Everybody.FirstOrDefault(other => other.Player == target) is not { } friend) return offline;
            friend.Push("sync_chat", Line());
            return 0;
        }
        foreach (var other in session.Everybody.ToArray())
            if (other == session || channel == world && other.Harbour == session.Harbour
                || channel == guild && Guilds.Of(session)?.Has(other.Player) == true) other.Push("sync_chat", Line());
        return 0;
    }
}
