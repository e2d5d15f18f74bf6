using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>What has been said to a captain, so that nothing is said twice.</summary>
static class Story
{
    internal static JsonValue Said(Session session)
    {
        if (!session.Role.Has("said")) session.Role["said"] = JsonValue.List();
        return session.Role["said"];
    }

    [Method("story_heard", "number")]
    internal static JsonValue Hear(Session session, JsonValue args)
    {
        var (said, id) = (Said(session), args.Int(0));
        if (session.Tables.GetDialogTable(id) is null && session.Tables.GetStoryConfigTable(id) is null) return Refusal.NotThere;
        if (!said.Holds(id)) said.Add(id);
        return 0;
    }

    /// <summary>A grown captain has heard what belongs to the stages behind him, and knows the harbour.</summary>
    [Grows]
    internal static void Grow(Session session, int level)
    {
        foreach (var row in session.Tables.Rows<StoryConfigTable>().Where(Behind).ToArray()) Said(session).Add(row.id);

        bool Behind(StoryConfigTable row) => row switch
        {
            { Param2: "plot" } => Stages.Passed(session, row.Param4, row.Param4 * 100 + 1),
            { Param1: "STORY_TAP" } => false,
            { Param5: 0 } => row.Param1 == "STORY_HINT",
            _ => Stages.Passed(session, row.Param5 / 100, row.Param5),
        };
    }
}
