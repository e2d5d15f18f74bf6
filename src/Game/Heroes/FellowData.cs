namespace Velmora.Game;

/// <summary>The player's heroes.</summary>
[Awaits("the hero model")]
public partial class FellowData
{
    public PlayerActor? GetFellow(int id) => null;
    public void SyncFellowList(JsonValue list) { }
}
