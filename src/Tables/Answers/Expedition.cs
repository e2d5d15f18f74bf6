namespace Velmora.Tables;

/// <summary>A fight of the expedition is over.</summary>
public sealed partial class ProtoExpeditionEndDungeon : ProtoBase
{
    /// <summary>Points, and those of them that ships afloat have brought.</summary>
    [At(0)] public int score;
    [At(1)] public int shipScore;
    [At(2)] public ProtoItemInfo[] items = [];
    [At(3)] public ProtoItemInfo[] boxItems = [];
    /// <summary>Its number and what is left of its hull.</summary>
    [At(4)] public int[] ship = [];
    /// <summary>The sea as it is now.</summary>
    [At(5)] public JsonValue nextDungeonInfo = JsonValue.Null;
    public int shipID => ship.ElementAtOrDefault(0);
    public int endurance => ship.ElementAtOrDefault(1);
}
