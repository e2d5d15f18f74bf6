using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>What captains see of each other.</summary>
static class People
{
    /// <summary>Everything that is kept of a captain, real or made up. Only that of a real one can be changed.</summary>
    internal static JsonValue Role(GameServer server, long player)
    {
        // Whoever is asked for may be kept in a list, and there would be no end to the captains of harbours that nobody has built.
        if (MadeUp.Is(player)) return MadeUp.HasBeen(player) && Harbours.Has(server, player / Roles.Room)
            ? MadeUp.Role(server, player) : throw new Refusal(Refusal.NotThere);
        // Each harbour counts its captains, so that a number out of the air opens nothing.
        var known = player % Roles.Room is > 0 and var number
            && number <= server.Store["counts"].Int($"players of {player / Roles.Room}", 0);
        return known ? Document(server, player) : throw new Refusal(Refusal.NotThere);
    }

    /// <summary>
    /// A real captain's, for everybody but himself. Nobody else waits for one whose document can't be read: until it is put back, others
    /// see a newcomer of his name, and nothing that they do with him is kept.
    /// </summary>
    internal static JsonValue Document(GameServer server, long player) => server.Store.CanRead($"players/{player}")
        ? server.Store[$"players/{player}"] : Roles.Newcomer(server, player);
    static JsonValue Find(Session session, JsonValue args) => Loft.Role(session, args.Long(0));

    /// <summary>The captain's hero, and everybody in the line-up that sails.</summary>
    internal static (int Captain, IEnumerable<JsonValue> Heroes) Crew(JsonValue role)
    {
        var members = Teams.Sailing(role);
        return (members.FirstOrDefault(Teams.Leads)?.Int(0) ?? 0,
            members.Select(member => role["heroes"].First(hero => hero.Int(0) == member.Int(0))));
    }

    /// <summary>Its name, of real captains and made-up ones; empty without one.</summary>
    internal static string GuildOf(GameServer server, JsonValue role) =>
        role["record"]["alliance"] is { Count: > 1 } guild ? guild.Text(1) : Guilds.NameFor(server, role["record"].Long("id", 0));

    /// <summary>Whether somebody is in the game, and when he was heard last.</summary>
    internal static (bool Here, long Seen) Seen(GameServer server, long player)
    {
        if (MadeUp.Is(player)) return MadeUpMembers.Seen(player);
        var session = server.Sessions.FirstOrDefault(session => session.Player == player);
        if (session is { IsHere: true }) return (true, ServerTime.Now);
        var kept = Document(server, player);
        // Older versions didn't note it. Of somebody who can't be read nobody knows it.
        var first = server.Store.CanRead($"players/{player}") ? kept["record"].Long("register_time", 0) : 0;
        return (false, Math.Max(session?.Heard ?? 0, kept.Long("seen", first)));
    }

    /// <summary>He hasn't come for a month.</summary>
    internal static bool HasGivenUp(GameServer server, long player)
    {
        const int month = 30 * 86_400;
        return Seen(server, player).Seen <= ServerTime.Now - month;
    }

    /// <summary>{ "came": [captain …] }, whoever came last in front.</summary>
    static JsonValue Latest(Session session) => session.Store.OrAnew($"lists/latest {session.Harbour}");
    internal static void Come(Session session)
    {
        const int most = 20;
        var (latest, count) = (Latest(session), session.Store["counts"].Int($"players of {session.Harbour}"));
        // Older harbours haven't kept it, and begin with the newest.
        var before = latest.Has("came") ? latest["came"].Select(captain => captain.Long())
            : Enumerable.Range(0, Math.Min(count, most)).Select(back => (long)session.Harbour * Roles.Room + count - back);
        latest["came"] = JsonValue.ListOf(before.Where(captain => captain != session.Player).Prepend(session.Player).Take(most)
            .Select(captain => (JsonValue)captain));
    }

    /// <summary>
    /// Captains who are played by somebody: those in the game first, then whoever came last. Never the asker, nor who has given up.
    /// </summary>
    internal static IEnumerable<long> Real(Session session)
    {
        var playing = session.Everybody.Where(other => other.IsHere && other.Harbour == session.Harbour).Select(other => other.Player);
        return playing.Concat(Latest(session)["came"].Select(captain => captain.Long())).Distinct().Where(player => player != session.Player
            && Document(session.Server, player)["record"].Text("nick_name").Length > 0 && !HasGivenUp(session.Server, player)).ToArray();
    }

    /// <summary>Whom somebody means who writes a name or a number; 0 for nobody.</summary>
    internal static long Named(Session session, string text)
    {
        var (server, name) = (session.Server, text.Trim());
        if (long.TryParse(name, out var number))
            return MadeUp.HasBeen(number) || session.Store.Has($"players/{number}") ? number : 0;
        var known = session.Store[$"names/{session.Harbour}"].Long(name.ToLowerInvariant(), 0);
        return known != 0 ? known : MadeUp.In(server, session.Harbour)
            .FirstOrDefault(captain => MadeUp.NameOf(server, captain).Equals(name, StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>[how many]: whom one may meet on the quay, friends and the own guild before others.</summary>
    [Method("quay_company", "number")]
    internal static JsonValue OnQuay(Session session, JsonValue args)
    {
        var (friends, guild) = (Friends.Of(session).ToHashSet(), Guilds.Of(session));
        bool Known(long player) => friends.Contains(player) || guild?.Has(player) == true;
        var there = Real(session).OrderByDescending(player => Seen(session.Server, player).Here).ThenByDescending(Known)
            .Concat(friends.Where(friend => MadeUp.Is(friend) && Seen(session.Server, friend).Here));
        return [0, Writing.List(there.Take(Math.Clamp(args.Int(0), 0, MadeUp.Guilds)).Select(player =>
        {
            var record = Role(session.Server, player)["record"];
            return new QuayCaptain { Player = player, Name = record.Text("nick_name"), Portrait = record.Int("head_id") };
        }))];
    }

    internal static UserSummaryFellowInfo Short(JsonValue hero) => new()
    {
        fellow_id = hero.Int(0), fellow_level = hero.Int(Server.Crew.Level),
        star = hero.Int(Server.Crew.Star), quality = hero.Int(Server.Crew.Quality),
    };

    static JsonValue Parts(JsonValue record, params int[] places) => JsonValue.ListOf(places.Select(place => record[place]));

    [Method("get_digest_of_some_user", "id")]
    internal static JsonValue Digest(Session session, JsonValue args)
    {
        var role = Find(session, args);
        var (record, crew) = (role["record"], Crew(role));
        var heroes = crew.Heroes.ToArray();
        return [0, new ProtoUserSummary
        {
            cid = record.Int("id"), head_id = record.Int("head_id"), head_icon_id = record.Int("head_icon_id"),
            nick_name = record.Text("nick_name"), might = record.Int("might"), level = record.Int("level"),
            rank_of_history_max_might = Fame.PlaceOf(session, record.Long("id")), alli_name = GuildOf(session.Server, role),
            team_fellow_info_li = [.. heroes.Select(Short)],
            chapter_index = Array.FindIndex(heroes, hero => hero.Int(0) == crew.Captain),
        }];
    }

    [Method("get_active_team_common_info", "id")]
    internal static JsonValue Team(Session session, JsonValue args)
    {
        var role = Find(session, args);
        var (record, (captain, heroes)) = (role["record"], Crew(role));
        return [0, new CaptainShown
        {
            Player = record.Int("id"), Name = record.Text("nick_name"), Patron = record.Int("vip_level"), Level = record.Int("level"),
            Power = record.Int("might"), Portrait = record.Int("head_id"), Guild = GuildOf(session.Server, role), Captain = captain,
            Heroes = [.. heroes.Select(Reading.Record<HeroShown>)], Frame = record.Int("head_icon_id"),
        }];
    }

    /// <summary>The crew as it fights.</summary>
    [Method("get_target_team_info", "id")]
    internal static JsonValue Fighters(Session session, JsonValue args)
    {
        var role = Find(session, args);
        return [0, new CrewSeen
        {
            Heroes = Snapshots(role), Ship = Ships.Seen(role), Captain = Crew(role).Captain, Ships = Ships.InFight(role),
        }];
    }

    /// <summary>The heroes who sail, as battles read them.</summary>
    internal static JsonValue Snapshots(JsonValue role) => Snapshots(role, Crew(role).Heroes);
    static JsonValue Snapshots(JsonValue role, IEnumerable<JsonValue> heroes) => JsonValue.ListOf(heroes.Select(hero =>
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
    /// <param name="picked">Who comes along, 0 for nobody. Without anybody the line-up does.</param>
    internal static JsonValue Muster(JsonValue role, JsonValue picked)
    {
        var heroes = picked.Select(id => role["heroes"].FirstOrDefault(hero => hero.Int(0) == id.Int())).OfType<JsonValue>().ToArray();
        return heroes.Length == 0 ? Muster(role) : JsonValue.List(Snapshots(role, heroes), Ships.InFight(role), Crew(role).Captain);
    }

    /// <summary>The harbour comes first.</summary>
    [Method("global_ranksvc_get_oppo_info", "_ id")]
    internal static JsonValue Opponent(Session session, JsonValue args) => Fighters(session, [args[1]]);
}
