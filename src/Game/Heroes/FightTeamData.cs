namespace Velmora.Game;

/// <summary>The line-ups that the server knows.</summary>
[Awaits("the line-ups")]
public partial class FightTeamData
{
    /// <summary>The active line-up, if there is one.</summary>
    public FightTeamPrefab? CurrentActiveTeamPrefab => null;
    public FightTeamPrefab[] FightTeamPrefabs => [];

    public bool IsMember(int actorId) => false;
    public void SetActorDataDirty() { }
    public void SyncTeamInfo(JsonValue list) { }
}

/// <summary>One line-up: up to five members.</summary>
[Awaits("the line-ups")]
public partial class FightTeamPrefab
{
    public int CombatPower => 0;
    public TeamMember?[] TeamActors => [];
    public PlayerActor?[] Actors => [];
    public int ActorNumInTeam => Actors.Count(actor => actor is not null);
    /// <summary>Hero id and combat power of each member.</summary>
    public List<int[]> FetchFellowFightPowers() => [];
}

public partial class TeamMember
{
    public PlayerActor? Actor { get; set; }
    public bool IsCaptain { get; set; }
}
