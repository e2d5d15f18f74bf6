namespace Velmora.Game;

/// <summary>The root of the battle scene.</summary>
[Awaits("the battle scene")]
public partial class BattleSystem
{
    /// <summary>Null while no battle scene is loaded.</summary>
    public static BattleSystem? Instance => null;
}
