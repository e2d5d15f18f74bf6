namespace Velmora.Game;

/// <summary>The tower and its floors.</summary>
[Awaits("the tower")]
public partial class TowerManager
{
    public int FlageCount => 0;
}
