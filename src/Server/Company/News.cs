using Velmora.Engine;

namespace Velmora.Server;

/// <summary>What somebody has found, met or won is told to his whole harbour. The words stand in the table "broadcast".</summary>
static class News
{
    /// <summary>Somebody has met a rare guest; guilds have sailed; somebody has come to a place in a loft.</summary>
    internal const int Guest = 2, Sailed = 8, Climbed = 9, ClimbedAmongAll = 10;

    internal static void Tell(Session session, int type, params ReadOnlySpan<JsonValue> values)
    {
        Spread(session.Everybody, session.Harbour, type, [session.Player, session.Record.Text("nick_name"), .. values]);
    }

    /// <param name="values">First the number of whom it is about, 0 for nobody.</param>
    internal static void Spread(IEnumerable<Session> everybody, long harbour, int type, params ReadOnlySpan<JsonValue> values)
    {
        var entry = JsonValue.List(type, JsonValue.List([.. values]));
        foreach (var other in everybody.ToArray()) if (other.Harbour == harbour)
            other.Push("sync_broadcast", JsonValue.List(entry.Copy()));
    }
}
