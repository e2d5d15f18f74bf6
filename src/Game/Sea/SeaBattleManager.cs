namespace Velmora.Game;

/// <summary>The duel of ships and what becomes of their crews.</summary>
[Awaits("the sea battle")]
public partial class SeaBattleManager
{
    public static SeaBattleManager Instance { get; } = new();

    /// <summary>What a member of the crew has left of his life, in 1/10000.</summary>
    public int GetRoleCombatLife(int side, int id, int npcid) => 10000;
}
