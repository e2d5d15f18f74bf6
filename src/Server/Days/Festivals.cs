using Velmora.Engine;

namespace Velmora.Server;

/// <summary>What is going on in town beside the everyday.</summary>
static class Festivals
{
    /// <summary>[[festival, month and day on which it begins, the same of its end, functions that bring more today] …]</summary>
    [Method("iwatch_get_activity")]
    internal static JsonValue Running(Session session, JsonValue _)
    {
        var (tables, now, all) = (session.Tables, ServerTime.Date, JsonValue.List());
        if (tables.GetFestivalEntry(now) is { } festival)
            all.Add(JsonValue.List(festival.Name ?? "", festival.StartTime ?? "", festival.EndTime ?? "",
                JsonValue.ListOf(tables.MoreDrops(now).Select(drop => (JsonValue)drop.FunctionID))));
        return [0, all];
    }
}
