namespace Velmora.Game;

/// <summary>The player's heroes.</summary>
[Awaits("the hero model")]
public partial class FellowData
{
    public PlayerActor? GetFellow(int id) => null;
    public List<int> ExpOverflowFellowIDs { get; } = [];
    public void FillUp(PlayerActor hero)
    {
        if (hero.Exp < hero.ExpMax) return;
        hero.Exp = hero.ExpMax;
        if (!ExpOverflowFellowIDs.Contains(hero.ID)) ExpOverflowFellowIDs.Add(hero.ID);
    }
    public void SyncFellowList(JsonValue list) { }
}
