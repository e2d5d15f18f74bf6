using Velmora.Engine;

namespace Velmora.Server;

/// <summary>What captains see of each other.</summary>
static class People
{
    /// <summary>Everything that is kept of a captain, real or made up. Only that of a real one can be changed.</summary>
    internal static JsonValue Role(GameServer server, long player)
    {
        if (MadeUp.Is(player)) return MadeUp.HasBeen(player) ? MadeUp.Role(server, player) : throw new Refusal(Refusal.NotThere);
        // Each harbour counts its captains, so that a number out of the air opens nothing.
        var known = player % Roles.Room is > 0 and var number
            && number <= server.Store["counts"].Int($"players of {player / Roles.Room}", 0);
        return known ? server.Store[$"players/{player}"] : throw new Refusal(Refusal.NotThere);
    }
    static JsonValue Find(Session session, JsonValue args) =>
        Loft.Role(session, args.Kind == JsonKind.List ? args.Long(0) : args.Long());

    /// <summary>The captain's hero, and everybody in the line-up that sails.</summary>
    internal static (int Captain, IEnumerable<JsonValue> Heroes) Crew(JsonValue role)
    {
        var members = role["teams"].FirstOrDefault(team => team.Int(2) != 0)?[3].Where(member => member.Int(0) != 0).ToArray() ?? [];
        return (members.FirstOrDefault(member => member.Int(1) == 1)?.Int(0) ?? 0,
            members.Select(member => role["heroes"].First(hero => hero.Int(0) == member.Int(0))));
    }

    /// <summary>Its name; empty without one.</summary>
    internal static string GuildOf(JsonValue role) => role["record"]["alliance"] is { Count: > 1 } guild ? guild.Text(1) : "";

    static JsonValue Parts(JsonValue record, params int[] places) => JsonValue.ListOf(places.Select(place => record[place]));

    [Method("get_digest_of_some_user")]
    internal static JsonValue Digest(Session session, JsonValue args)
    {
        var role = Find(session, args);
        var (record, crew) = (role["record"], Crew(role));
        var heroes = crew.Heroes.ToArray();
        return [0, [record["id"], record["head_id"], record["head_icon_id"], record["nick_name"], record["might"],
            Fame.PlaceOf(session, record.Long("id")), record["level"], 0,
            MadeUp.Is(record.Long("id")) ? Guilds.NameFor(session.Server, record.Long("id")) : GuildOf(role),
            JsonValue.ListOf(heroes.Select(hero => Parts(hero, 0, Server.Crew.Level, Server.Crew.Star, Server.Crew.Quality))),
            Array.FindIndex(heroes, hero => hero.Int(0) == crew.Captain)]];
    }

    [Method("get_active_team_common_info")]
    internal static JsonValue Team(Session session, JsonValue args)
    {
        var role = Find(session, args);
        var (record, (captain, heroes)) = (role["record"], Crew(role));
        return [0, [[record["id"], record["nick_name"], record["vip_level"], record["level"], record["might"], record["head_id"], "",
            [captain, JsonValue.ListOf(heroes.Select(hero => Parts(hero, 0, 1, 2, 3, 4, 5)))]]]];
    }

    /// <summary>The crew as it fights.</summary>
    [Method("get_target_team_info")]
    internal static JsonValue Fighters(Session session, JsonValue args)
    {
        var role = Find(session, args);
        return [0, [Snapshots(role), Ships.Seen(role)]];
    }

    /// <summary>The heroes who sail, as battles read them.</summary>
    internal static JsonValue Snapshots(JsonValue role) => JsonValue.ListOf(Crew(role).Heroes.Select(hero =>
    {
        const int item = 1, wearer = 4, level = 6, enchantment = 7;
        var (equipment, gem, mates) = Teams.Worn(role, hero.Int(0));
        var badge = role["badges"].FirstOrDefault(badge => badge.Int(wearer) == hero.Int(0));
        var partners = hero[Server.Crew.Bonds].Select(partner => role["heroes"].FirstOrDefault(other => other.Int(0) == partner.Int()))
            .OfType<JsonValue>();
        return JsonValue.List(hero[0], Parts(hero, Server.Crew.Level, Server.Crew.Star, 4, Server.Crew.Quality, Server.Crew.Potential,
            Server.Crew.Skills), equipment, gem, mates,
            badge is null ? JsonValue.List() : Parts(badge, item, level, enchantment),
            JsonValue.ListOf(partners.Select(partner => Parts(partner, 0, Server.Crew.Star))));
    }));

    /// <summary>The same with the ships and whoever leads: all that a fight begins with.</summary>
    internal static JsonValue Muster(JsonValue role) => JsonValue.List(Snapshots(role), Ships.InFight(role), Crew(role).Captain);

    /// <summary>The harbour comes first.</summary>
    [Method("global_ranksvc_get_oppo_info")]
    internal static JsonValue Opponent(Session session, JsonValue args) => Fighters(session, args[1]);
}
