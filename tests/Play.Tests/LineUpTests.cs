using Velmora.Game;
using Velmora.Tables;
using Xunit;

namespace Velmora.Tests;

public sealed class LineUpTests() : Playing(level: 60)
{
    static FightTeamData Teams => Player.FightTeamData;
    static int[] Sailing => [.. Teams.CurrentActiveTeamPrefab!.Actors.Select(hero => hero.ID)];

    /// <summary>A second line-up begins as the first, changes by itself, and both keep their captain and what they wear.</summary>
    [Fact]
    public void LineUpsTakeTurns()
    {
        BeginAs("Watches");
        // Badges count too, and their list comes last.
        Play(Until(() => BadgeManager.Instance.BadgeItems.Count > 0));
        // Others learn how strong he is, though he has grown elsewhere.
        Play(Until(() => Player.Might == Player.FightPower));
        var (first, power, captain) = (Sailing, Player.FightPower, Teams.CurrentActiveTeamPrefab!.CaptainID);
        Play(Hand.Tap("Dock/GrpButton/BtnTeam"), Hand.See("DungeonTeamUIPage/GrpBottom"), Hand.Tap("GrpWatch/Watch1"),
            Until(() => Teams.CurrentActiveTeamPrefab is { TeamIndex: 1, ActorNumInTeam: 5 }));
        Assert.Equal((power, captain), (Player.FightPower, Teams.CurrentActiveTeamPrefab!.CaptainID));

        var (comes, leaves) = (Player.FellowInventory.GetAllFellow().First(hero => !hero.PrepareFight),
            Teams.CurrentActiveTeamPrefab.Actors.First(hero => !hero.IsCaptain));
        Teams.SwitchTeamMember(comes.ID, leaves.ID);
        Play(Until(() => Sailing.Contains(comes.ID)));
        var other = Player.FightPower;
        Assert.NotEqual(power, other);

        Play(Hand.Tap("GrpWatch/Watch0"), Until(() => Teams.CurrentActiveTeamPrefab!.TeamIndex == 0));
        Assert.Equal((power, captain), (Player.FightPower, Teams.CurrentActiveTeamPrefab!.CaptainID));
        Assert.Equal(first, Sailing);
        Assert.False(comes.PrepareFight);
        Play(Hand.Tap("GrpWatch/Watch1"), Until(() => Teams.CurrentActiveTeamPrefab!.TeamIndex == 1 && Sailing.Contains(comes.ID)));
        Assert.Equal((other, captain), (Player.FightPower, Teams.CurrentActiveTeamPrefab!.CaptainID));

        // Whoever sails with the first one can serve a member of the second.
        var host = Teams.CurrentActiveTeamPrefab.Actors[0];
        host.AdjutantData!.RequestEditCabin(1,
            Array.FindIndex(Teams.CurrentActiveTeamPrefab.TeamActors, member => member?.ActorId == host.ID), 0, leaves.ID, 0);
        Play(Until(() => leaves.FellowState == HeroPlayerActor.FELLOW_STATE_AS_ADJUTANT));
        Play(Hand.Tap("GrpWatch/Watch0"), Until(() => leaves.FellowState == HeroPlayerActor.FELLOW_STATE_IN_TEAM && !Teams.Requesting));
        Assert.Equal(power, Player.FightPower);
        Play(Hand.Tap("GrpWatch/Watch1"),
            Until(() => leaves.FellowState == HeroPlayerActor.FELLOW_STATE_AS_ADJUTANT && !Teams.Requesting));
        Assert.Empty(Failures);
    }

    /// <summary>Much makes heroes stronger on pages that tell the server nothing of it.</summary>
    [Fact]
    public void TheListOfHeroesKnowsWhatTheyAreWorthToday()
    {
        BeginAs("Ines");
        var fame = FellowRankDataMgr.Instance;
        Play(Hand.Tap("GrpEvent/BtnRanks"), Hand.Tap("RankUIPage/ImgFrame/GrpTap/Tab2"), Until(() => fame.items.Count > 0));
        Assert.Equal(Player.TeamMembers.Max(hero => hero.CombatPower), fame.myFightingValue);

        // Whoever looks closer sees them as they are: the ships that stay in the harbour help them, too.
        var own = Player.TeamMembers;
        var team = FightTeamPrefab.Of(0, own[0].ID, own.Select(hero => new UserSummaryFellowInfo { fellow_id = hero.ID, fellow_level = 1 }));
        team.RequestTeamInfo(Player.ID);
        fame.RequestFellowRankDetail(Player.ID, own[0].ID);
        Play(Until(() => fame.SelectDetail is not null && team.TeamActors[0]!.Actor!.Level == own[0].Level));
        Assert.Equal([own[0].CombatPower, .. own.Select(hero => hero.CombatPower)],
            [fame.SelectDetail!.CompareCombatPower, .. team.TeamActors.Select(member => member!.Actor!.CompareCombatPower)]);
    }
}
