using Velmora.Engine;

namespace Velmora.Server;

/// <summary>What somebody has found, met or won is told to his whole harbour. The words stand in the table "broadcast".</summary>
static class News
{
    /// <summary>Somebody has met a rare guest; has come to a place in the loft.</summary>
    internal const int Guest = 2, Climbed = 9;

    internal static void Tell(Session session, int type, params ReadOnlySpan<JsonValue> values)
    {
        var entry = JsonValue.List(type, JsonValue.List([session.Player, session.Record.Text("nick_name"), .. values]));
        foreach (var other in session.Everybody.ToArray()) if (other.Harbour == session.Harbour) other.Push("sync_broadcast", JsonValue.List(entry.Copy()));
    }
}
