namespace Velmora.Game;

[Scripted]
public enum ExplorePointStatus { EXPLORE_MAP_POINT_STATUS_NEW, EXPLORE_MAP_POINT_STATUS_PASS_BY, EXPLORE_MAP_POINT_STATUS_BACK }

/// <summary>Something that can be found at a point.</summary>
[Scripted]
public sealed record ExploreEvent(int event_id, string event_name, int[] args, int[] display_items)
{
    public static ExploreEvent None { get; } = new(0, "", [], []);
}

