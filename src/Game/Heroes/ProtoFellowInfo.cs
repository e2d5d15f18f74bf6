namespace Velmora.Game;

/// <summary>A hero's growth after a battle.</summary>
[Scripted]
public partial struct ProtoFellowInfo
{
    [At(0)] public int fellow_id;
    [At(1)] public int lv;
    [At(2)] public int exp;

    public static ProtoFellowInfo[] ParseArray(JsonValue json) => Reading.Array(json, Reading.Record<ProtoFellowInfo>);
}
