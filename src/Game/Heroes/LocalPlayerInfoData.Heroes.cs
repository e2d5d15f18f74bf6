namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    [Owned(4, Eager = true)] public partial FellowData FellowInventory { get; }
    [Owned(8)] public partial FightTeamData FightTeamData { get; }
    [Owned(40, Relogin.SameRole)] public partial BattleTeamData TeamMgr { get; }

    /// <summary>The model of an owned hero; empty when the player does not have it.</summary>
    [Awaits("the heroes")] public string GetFellowMemberPrefabName(int fellowId) => "";
}
