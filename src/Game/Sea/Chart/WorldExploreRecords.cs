namespace Velmora.Game;

[Scripted]
public enum ExplorePointStatus { EXPLORE_MAP_POINT_STATUS_NEW, EXPLORE_MAP_POINT_STATUS_PASS_BY, EXPLORE_MAP_POINT_STATUS_BACK }

/// <summary>Something that can be found at a point.</summary>
[Scripted]
public sealed record ExploreEvent(int event_id, string event_name, int[] args, int[] display_items)
{
    public static ExploreEvent None { get; } = new(0, "", [], []);
}

public sealed partial class ExplorePointInfo : IRecord
{
    [At(0)] public int[] pos = [];
    [At(1)] public int event_id;
    [At(2)] public int status;
    [At(3)] public int visible;
    [At(4)] public JsonValue extra_args = JsonValue.Null;
}

/// <summary>The whole chart, and where the ship is on it.</summary>
public sealed partial class ProtoWorldExplore : ProtoBase
{
    [At(0)] public ExplorePointInfo[] point_infos = [];
    [At(1)] public int[] current_pos = [];
}
