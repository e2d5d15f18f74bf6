namespace Velmora.Game;

/// <summary>What could be done for a hero now.</summary>
[Scripted]
public sealed class FellowGuideInfo
{
    public bool[]? equip;
    public bool upstage, upstar;
}

// Hints for the player, and the two heroes whom the tutorial wants at the head of a list.
partial class FellowData
{
    const int fourthMember = 9008, fifthMember = 9020;

    static bool IsNeedSortForTutorial(PlayerActor actor) =>
        GameMgr.Player.FightTeamData.Shown?.ActorNumInTeam switch
        {
            4 => actor.ID == fifthMember,
            3 => actor.ID == fourthMember,
            _ => false,
        };
    static List<PlayerActor> SortForTutorial(List<PlayerActor> list) => list is [.. var others, var last] ? [last, .. others] : [];

    /// <summary>Whoever is not in the line-up.</summary>
    public List<PlayerActor> GetNotPrepareFellows(List<PlayerActor>? allFellows)
    {
        var free = new List<PlayerActor>();
        foreach (var hero in allFellows ?? [])
        {
            if (!hero.PrepareFight) free.Add(hero);
            if (IsNeedSortForTutorial(hero)) free = SortForTutorial(free);
        }
        return free;
    }

    /// <summary>Those who can be recruited now.</summary>
    public List<PlayerActor> GetFellowsNotHavaButSoulEnough()
    {
        var ready = new List<PlayerActor>();
        foreach (var hero in others)
        {
            if (hero.Soul < hero.SoulToFellow) continue;
            ready.Add(hero);
            if (hero.ID == fifthMember && IsNeedSortForTutorial(hero)) ready = SortForTutorial(ready);
        }
        return ready;
    }
}
