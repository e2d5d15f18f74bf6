namespace Velmora.Game;

// For scripts and makers; the game itself needs none of it.

partial class SeaBattleManager
{
    /// <summary>The next reading makes a new one, which knows nothing.</summary>
    public static void ReleaseCurrentInstance() => ownedInstance.Drop();
}
