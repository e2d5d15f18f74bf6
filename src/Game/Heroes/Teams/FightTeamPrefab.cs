namespace Velmora.Game;

/// <summary>A line-up of up to five members: one of the player's, or that of somebody else.</summary>
[Scripted]
public sealed partial class FightTeamPrefab : IDisposable
{
    bool disposed;
    int power;

    public string Name { get; private set; } = "";
    public void SetName(string name) => Name = name;
    /// <summary>Its place among the player's line-ups, by which the server knows it.</summary>
    public int TeamIndex { get; private set; }
    public void SetIndex(int index) => TeamIndex = index;

    /// <summary>1 for the one that sails.</summary>
    public int TeamState { get; private set; }
    public bool IsActive => TeamState == 1;
    public void SetActive(bool bActive)
    {
        Mark(bActive);
        foreach (var member in Members)
        {
            // Who leads it is remembered while another one sails.
            var captain = member.IsCaptain;
            if (bActive) member.SwitchMemberOn(); else member.SwitchMemberDown();
            member.IsCaptain = captain;
            if (bActive) member.Actor?.IsCaptain = captain;
        }
    }
    internal void Mark(bool active) => TeamState = active ? 1 : 0;

    public TeamMember?[] TeamActors { get; private set; } = new TeamMember?[5];
    internal IEnumerable<TeamMember> Members => TeamActors.OfType<TeamMember>();
    IEnumerable<PlayerActor> Heroes => Members.Select(member => member.Actor).OfType<PlayerActor>();

    /// <summary>Without the gaps, so not by place.</summary>
    public PlayerActor[] Actors => [.. Heroes];
    public int ActorNumInTeam => Heroes.Count();
    public bool IsNpc => Heroes.Any(hero => hero.NpcData is not null);
    public PlayerActor? Captain => Heroes.FirstOrDefault(hero => hero.IsCaptain);
    public int CaptainID => Captain?.ID ?? 0;
    public bool IsMember(int actorId) => Members.Any(member => member.ActorId == actorId);

    public bool IsOtherPlayer { get; set; }
    /// <summary>Of somebody else's line-up it is as told; the own follows from its heroes.</summary>
    public int CombatPower
    {
        get => IsOtherPlayer ? power : Heroes.Sum(hero => hero.CombatPower);
        set { if (IsOtherPlayer) power = value; }
    }
    public int CompareCombatPower => Heroes.Sum(hero => hero.CompareCombatPower);
    /// <summary>Hero id and combat power of each member.</summary>
    public List<int[]> FetchFellowFightPowers() => [.. Heroes.Select(hero => new[] { hero.ID, hero.CombatPower })];

    /// <summary>The bonds that its heroes have among all partners.</summary>
    public List<int> RelationItemID { get; private set; } = [];
    public bool IsContainsRelationID(int id) => RelationItemID.Contains(id);
    public void SetRelation() => RelationItemID = [.. Heroes.SelectMany(hero => hero.FellowRelation?.CurRelationItems ?? [])
        .Select(bond => bond.RelationItemID).Distinct()];

    /// <summary>A hero comes in (the second id is 0), leaves (the first is 0), or takes another's place.</summary>
    public void SwitchMember(int actorId, int prevActorId)
    {
        GameMgr.Player.FightPowerDirty = true;
        if (prevActorId != 0 && Array.FindIndex(TeamActors, member => member?.ActorId == prevActorId) is >= 0 and var place)
        {
            if (actorId != 0) TeamActors[place]!.SwitchMember(actorId); else Remove(place);
        }
        else if (prevActorId == 0 && actorId != 0 && Array.FindIndex(TeamActors, member => member?.Actor is null) is >= 0 and var free)
            (TeamActors[free] = new(actorId)).SwitchMemberOn();
        SetRelation();
    }

    void Remove(int place)
    {
        var member = TeamActors[place]!;
        member.SwitchMemberDown();
        member.CloseCabins();
        member.Dispose();
        TeamActors = [.. TeamActors.Where(other => other != member), null];
    }

    public void SetCaptain(int actorId, bool isCaptain)
    {
        foreach (var member in Members.Where(member => member.IsCaptain)) Set(member, false);
        foreach (var member in Members.Where(member => member.ActorId == actorId)) Set(member, isCaptain);

        static void Set(TeamMember member, bool captain)
        {
            member.IsCaptain = captain;
            member.Actor?.IsCaptain = captain;
        }
    }

    public void SwitchActorEquipment(int actorId, long equipId, long prevEquipId)
    {
        if (Members.FirstOrDefault(member => member.ActorId == actorId) is not { } wearer) return;
        foreach (var member in Members.Where(member => member != wearer)) member.Forget(equipId, 0);
        wearer.SwitchEquipment(equipId, prevEquipId);
        foreach (var hero in Heroes) hero.DataDirty = true;
    }

    public void EquipGem(int actorId, long gemId)
    {
        if (Members.FirstOrDefault(member => member.ActorId == actorId) is not { } wearer) return;
        foreach (var member in Members.Where(member => member != wearer)) member.Forget(0, gemId);
        wearer.EquipGem(gemId);
        foreach (var hero in Heroes) hero.DataDirty = true;
    }

    /// <summary>Whoever fights at the back comes first. Places without a hero stay.</summary>
    public void Sort()
    {
        for (var i = 0; i < TeamActors.Length; i++)
            for (var j = i + 1; j < TeamActors.Length; j++)
                if (TeamActors[i]?.Actor?.PositionValue < TeamActors[j]?.Actor?.PositionValue)
                    (TeamActors[i], TeamActors[j]) = (TeamActors[j], TeamActors[i]);
    }

    /// <summary>What the line-up would gain if one hero took another's place.</summary>
    public int GetAnalogCalculation(PlayerActor newActor, PlayerActor preActor)
    {
        // The newcomer may leave a cabin of another member.
        var before = CompareCombatPower;
        return Try(() => SwitchMember(newActor.ID, preActor.ID), () => CompareCombatPower, newActor) - before;
    }

    public void Dispose()
    {
        if (disposed) return;
        disposed = true;
        foreach (var member in Members) member.Dispose();
        TeamActors = [];
    }
}
