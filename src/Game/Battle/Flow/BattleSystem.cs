namespace Velmora.Game;

/// <summary>The older host, of battles that lead over a map. All others have <see cref="BattleSystemNew"/>.</summary>
[Awaits("the battles on maps")]
public partial class BattleSystem
{
    /// <summary>Null outside such a battle.</summary>
    public static BattleSystem? Instance => null;
    public void StartBattle(int scene, int dungeon) { }
}
