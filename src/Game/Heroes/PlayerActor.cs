namespace Velmora.Game;

/// <summary>A hero of the player.</summary>
[Awaits("the hero model")]
public partial class PlayerActor : VirtualItem
{
    public virtual int CombatPower => 0;
    public virtual int FellowState => 0;

    public virtual bool IsARelationHero(int heroId) => false;
    public virtual bool ActivatedRelationItem(int heroId) => false;
}
