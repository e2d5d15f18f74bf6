namespace Velmora.Tables;

/// <summary>A point of the Blank Chart.</summary>
public sealed partial class ExplorePointInfo
{
    [At(0)] public int[] pos = [];
    [At(1)] public int event_id;
    [At(2)] public int status;
    [At(3)] public int visible;
    /// <summary>Of a fight [_, crew].</summary>
    [At(4)] public JsonValue extra_args = JsonValue.Null;
}

/// <summary>The whole chart, and where the ship is on it.</summary>
public sealed partial class ProtoWorldExplore : ProtoBase
{
    [At(0)] public ExplorePointInfo[] point_infos = [];
    [At(1)] public int[] current_pos = [];
}

/// <summary>What a point has brought or taken. Nothing is told where nothing happens.</summary>
public sealed partial class ExploreMoved : ProtoBase
{
    [At(0)] public int? Glints;
    [At(1)] public int? Gulls;
    [At(2, Optional = true)] public ProtoItemInfo[] Changes = [];
}
