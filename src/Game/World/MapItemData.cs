namespace Velmora.Game;

/// <summary>A map on which fights take place.</summary>
[Awaits("the maps")]
public sealed partial class MapItemData
{
    public int id { get; private init; }

    /// <summary>One record for each id; none without any.</summary>
    public static MapItemData[]? CreateMapItems(JsonValue json) => json["id"] switch
    {
        { IsNone: true } => null,
        { Kind: JsonKind.List } ids => [.. ids.Select(id => new MapItemData { id = id.Int() })],
        var id => [new MapItemData { id = id.Int() }],
    };
}
