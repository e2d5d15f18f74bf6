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
    public bool IsOtherPlayer { get; set; }
    public int CombatPower { get; set; }
    public TeamMember?[] TeamActors { get; } = new TeamMember?[5];
    public PlayerActor?[] Actors => Array.ConvertAll(TeamActors, member => member?.Actor);
    public int ActorNumInTeam => Actors.Count(actor => actor is not null);
    /// <summary>Hero id and combat power of each member.</summary>
    public List<int[]> FetchFellowFightPowers() => [];
}

public partial class TeamMember(int id)
{
    /// <summary>The hero; 0 in an empty place.</summary>
    public int ID => id;
    public PlayerActor? Actor { get; set; }
    public bool IsCaptain { get; set; }
}
