using Velmora.Wire;

namespace Velmora.Game;

// Another player's line-up: first the heroes by name, then all that makes them.
partial class FightTeamPrefab
{
    readonly Gate details = new(opensOnLoss: true);

    /// <summary>The line-up of a captain as others see him; what makes his heroes can be asked for then.</summary>
    internal static FightTeamPrefab Of(ProtoUserSummary captain) =>
        Of(captain.might, captain.team_fellow_info_li.ElementAtOrDefault(captain.chapter_index).fellow_id, captain.team_fellow_info_li);
    /// <param name="leads">The hero who is captain of it.</param>
    internal static FightTeamPrefab Of(int might, int leads, IEnumerable<UserSummaryFellowInfo> heroes)
    {
        var team = new FightTeamPrefab { IsOtherPlayer = true, CombatPower = might };
        foreach (var (place, seen) in heroes.Take(team.TeamActors.Length).Index())
        {
            if (seen.fellow_id == 0) continue;
            var hero = PlayerActor.CreatePlayerActor(seen.fellow_id, seen.fellow_level);
            (hero.Star, hero.Quality, hero.IsCaptain) = (seen.star, seen.quality, seen.fellow_id == leads);
            team.TeamActors[place] = new(seen.fellow_id) { Actor = hero, IsCaptain = hero.IsCaptain };
        }
        return team;
    }

    public int RequestTeamInfo(long cid) => Ask("get_target_team_info", cid);
    /// <summary>Of a player in any harbour.</summary>
    public int RequestGlobalTeamInfo(int serverID, long cid) => Ask("global_ranksvc_get_oppo_info", [serverID, cid]);
    int Ask(string method, JsonValue args) => details.Send<CrewSeen>(method, args, Take, done: EID_FTEAM_REQUESTINFO, mode: BodyMode.Xor);

    void Take(CrewSeen crew)
    {
        // Empty as soon as the line-up has been disposed of.
        foreach (var (place, member) in TeamActors.Index())
        {
            if (member is not { ActorId: not 0, Actor: { } hero } || crew.Heroes[place] is not { Count: > 0 } snapshot) continue;
            hero.Initialize(snapshot);
            hero.ParseShipData(crew.Ships);
            // [ship, level, [[part, [level, quality]] …]]
            if (crew.Ships.Count > 0 || crew.Ship is not { Count: > 0 } record) continue;
            var ship = new ShipItem(record.Int(0), record.Int(0), record.Int(1))
            {
                IsAction = true, ShipParts = ShipData.Parts(Reading.Records<ShipPartRecord>(record[2])),
            };
            hero.ShipAdd?.SetAtt([ship]);
        }
    }
}
