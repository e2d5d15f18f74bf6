namespace Velmora.Game;

partial class LocalPlayerInfoData
{
    [Owned(4, Eager = true)] public partial FellowData FellowInventory { get; }
    [Owned(8)] public partial FightTeamData FightTeamData { get; }
    [Owned(40, Relogin.SameRole)] public partial BattleTeamData TeamMgr { get; }

    /// <summary>The model of an owned hero; empty when the player does not have it.</summary>
    public string GetFellowMemberPrefabName(int fellowId) => FellowInventory.GetFellow(fellowId)?.AvatarData?.prefab ?? "";

    /// <summary>Told by whatever may change the strength of a hero, also before there is a player.</summary>
    internal static void PowerChanged() { if (GameMgr.Instance?.LocalPlayerInfo is { } player) player.FightPowerDirty = true; }
}
