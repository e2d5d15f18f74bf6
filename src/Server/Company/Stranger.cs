namespace Velmora.Server;

/// <summary>A captain as others meet him at sea or ask him along.</summary>
sealed record Stranger(long Id, string Name, int Level, int Power, int Portrait, string Guild)
{
    /// <summary>Some made-up captains of the harbour, others each day.</summary>
    internal static Stranger[] Near(Session session, int count)
    {
        var all = MadeUp.In(session.Server, session.Harbour).ToArray();
        var start = all.Length == 0 ? 0 : (int)((session.Player * 13 + ServerTime.Today * 17L) % all.Length);
        return [.. Enumerable.Range(0, Math.Min(count, all.Length)).Select(place => Of(session, all[(start + place * 7) % all.Length]))
            .DistinctBy(one => one.Id)];
    }

    /// <summary>Never the one who looks.</summary>
    internal static Stranger? Find(Session session, long player) => player != session.Player ? Of(session, player) : null;

    static Stranger Of(Session session, long player)
    {
        var role = People.Role(session.Server, player);
        var record = role["record"];
        return new(player, record.Text("nick_name"), record.Int("level"), record.Int("might", 0), record.Int("head_id"),
            People.GuildOf(session.Server, role));
    }
}
