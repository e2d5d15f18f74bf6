using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>What captains ask of the Regatta.</summary>
static class Race
{
    const int notTonight = 266, hasBet = 267, tooEarly = 268, busy = 269,
        fallback = 501, stage = RegattaRules.Scene * 100 + 1;

    internal static Regatta Today(Session session) => Regatta.Of(session.Server, session.Harbour);

    [Method("alliance_war_base_info")]
    internal static JsonValue Base(Session session, JsonValue _)
    {
        var regatta = Today(session);
        var standing = new RegattaStanding { Champion = regatta.Kept.Text("champion") };
        if (Guilds.Of(session) is not { } guild) return [0, standing];
        Guilds.Note(guild);
        standing.Honour = Guilds.OfTheWeek(regatta.Line(guild.Id)!);
        standing.Place = Array.IndexOf([.. Regatta.Standing(session.Server, session.Harbour)], guild.Id) + 1;
        return [0, standing];
    }

    /// <summary>The hour, then sixteen times a <see cref="RegattaGuild"/>, empty where nobody sails.</summary>
    [Method("alliance_war_match_info")]
    internal static JsonValue Match(Session session, JsonValue _)
    {
        var (regatta, all) = (Today(session), JsonValue.List(RegattaRules.Hour));
        var sailsWith = Guilds.Of(session) is { } seat && Own(session, regatta)?.Holds(session.Player, seat.Id) == true ? seat.Id : 0;
        for (var slot = 0; slot < RegattaRules.Guilds; slot++)
        {
            var guild = slot < regatta.Kept["slots"].Count ? regatta.Kept["slots"].Long(slot) : 0;
            all.Add(regatta.Line(guild) is not { } line ? JsonValue.List() : new RegattaGuild
            {
                Guild = guild, Name = regatta.NameOf(guild), Power = (int)Math.Min(regatta.Might(guild), int.MaxValue),
                Supporters = Supporters(regatta, guild), Wins = regatta.Wins(guild), Emblem = line.Int(Guilds.Icon),
                Colour = line.Int(Guilds.Colour), IsBacked = Bets(regatta, session.Player).Contains(guild), HasBoat = guild == sailsWith,
            });
        }
        return [0, all];
    }

    static long[] Bets(Regatta regatta, long player) =>
        regatta.Evening < Regatta.Evenings && regatta.Kept["bets"][regatta.Evening][$"{player}"] is { IsNone: false } bets
            ? [.. bets.Select(guild => guild.Long())] : [];
    /// <summary>The harbour has its favourites.</summary>
    static int Supporters(Regatta regatta, long guild) =>
        (int)(Math.Sqrt(regatta.Might(guild)) / 40 + (guild * 7 + regatta.Kept.Int("week")) % 23) + (regatta.Evening < Regatta.Evenings
            ? regatta.Kept["bets"][regatta.Evening].Count(bets => bets.Holds(guild)) : 0);

    [Method("alliance_war_get_supportNum")]
    internal static JsonValue Support(Session session, JsonValue _) => Today(session) is var regatta
        ? [0, Writing.List(regatta.Sailing.Select(guild => new RegattaSupport { Guild = guild, Supporters = Supporters(regatta, guild) }))]
        : 0;

    /// <summary>One bet for each race, before it begins.</summary>
    [Method("alliance_war_guess", "id", Function = FunctionID.GuildCopyPvP)]
    internal static JsonValue Bet(Session session, JsonValue args)
    {
        var (regatta, guild, owned) = (Today(session), args.Long(0), session.Belongings);
        if (regatta.RaceOf(guild) is not (>= 0 and var race)) return notTonight;
        if (ServerTime.Now >= regatta.Start(regatta.Evening)) return RegattaRules.Started;
        var bets = Bets(regatta, session.Player);
        if (regatta.Sides(regatta.Evening, race).Any(bets.Contains)) return hasBet;
        owned.Pay(Money.Gulls, RegattaRules.Stake);
        regatta.Kept["bets"][regatta.Evening][$"{session.Player}"] = JsonValue.ListOf(bets.Append(guild).Select(one => (JsonValue)one));
        return [0, owned.Changes];
    }

    static Course? Own(Session session, Regatta regatta) =>
        session.Guild.Id is var guild && regatta.RaceOf(guild) is >= 0 and var race && !regatta.IsDecided(regatta.Evening, race)
            ? new(regatta, regatta.Evening, race) : null;
    /// <summary>Where the player's boat is. It sails for those with whom it came, also when he has lost his chair meanwhile.</summary>
    static Course? WithBoat(Session session, Regatta regatta) => Enumerable.Range(0, Regatta.Races(regatta.Evening))
        .Where(race => !regatta.IsDecided(regatta.Evening, race)).Select(race => new Course(regatta, regatta.Evening, race))
        .FirstOrDefault(course => course.Holds(session.Player));
    internal static Course Water(Session session, Regatta regatta) => WithBoat(session, regatta) ?? throw new Refusal(notTonight);

    /// <summary>[guild, [x, y], ship]. Whoever was there before the start may come back.</summary>
    [Method("alliance_war_enter_scene", "_ [real real] number", Keeps = true, Function = FunctionID.GuildCopyPvP)]
    internal static JsonValue Enter(Session session, JsonValue args)
    {
        var regatta = Today(session);
        if (Own(session, regatta) is not { } course) return notTonight;
        var start = regatta.Start(regatta.Evening);
        if (ServerTime.Now < start - RegattaRules.Opens) return tooEarly;
        var sails = course.Holds(session.Player, session.Guild.Id);
        if (!sails && ServerTime.Now >= start + ServerTime.OnItsWay) return RegattaRules.Started;
        // Whoever has found another table in time changes sides.
        if (!sails) WithBoat(session, regatta)?.TakeOut(session.Player);
        course.Enter(session, session.Guild.Id, OnWater(args[1]),
            session.Tables.GetShipTable(args.Int(2)) is null ? fallback : args.Int(2));
        // Whoever has closed the game in a fight comes back to its end: his crew went on without him.
        course.End(session.Player, word: false);
        // The server may have ended, too, before it knew the winner.
        Judge(session, course);
        return sails ? RegattaRules.AlreadyThere : 0;
    }

    /// <summary>Wherever a touch can send a boat. Beyond that nobody could touch her.</summary>
    internal const int West = -600, East = 1880;
    static (int X, int Y) OnWater(JsonValue place)
    {
        const int far = 300;
        return ((int)Math.Clamp(place.Real(0), West, East), (int)Math.Clamp(place.Real(1), -far, far));
    }

    /// <summary>[guild, [x, y]]</summary>
    [Method("alliance_war_move", "_ [real real]")]
    internal static JsonValue Move(Session session, JsonValue args)
    {
        var (x, y) = OnWater(args[1]);
        Water(session, Today(session)).Move(session.Player, x, y);
        return 0;
    }

    /// <summary>[guild, captain of the others]</summary>
    [Method("alliance_war_fight", "_ id")]
    internal static JsonValue Fight(Session session, JsonValue args)
    {
        var (course, one, other) = (Water(session, Today(session)), session.Player, args.Long(1));
        if (!course.MayFight(one, other)) return busy;
        var role = People.Role(session.Server, other);
        var (ours, theirs) = (People.Muster(session.Role), People.Muster(role));
        var chance = course.Fight(one, other, ours, theirs);
        Judge(session, course);
        return [0, new RegattaDuel
        {
            Heroes = theirs[0].Copy(), Ship = Ships.Seen(role), Captain = theirs.Int(2), ShipInFight = theirs[1].Copy(), Ours = ours,
            Chance = chance,
        }];
    }

    /// <summary>Has the player's fight worked out, unless it has been.</summary>
    static void Judge(Session session, Course course)
    {
        if (course.Undecided(session.Player) is not { } duel) return;
        var (one, chance) = (duel.Long("one"), duel.Int("chance"));
        _ = session.Server.Referee?.Meet(RegattaRules.Scene, stage, duel["ours"].Copy(), duel["theirs"].Copy(), chance, fight =>
        {
            WithBoat(session, Today(session))?.Decide(one, chance, fight.Won);
        });
    }

    /// <summary>He begins the fight: now the other one sees it, too. Who comes is told by what is kept here.</summary>
    [Method("alliance_war_transmit_fight_msg")]
    internal static JsonValue HandOver(Session session, JsonValue _)
    {
        Water(session, Today(session)).Show(session.Player);
        return 0;
    }

    /// <summary>[guild, captain of the others, 1 when won …], from both captains, as soon as each has seen the end.</summary>
    [Method("alliance_war_fight_end", "_ id number")]
    internal static JsonValue EndFight(Session session, JsonValue args) =>
        Water(session, Today(session)).End(session.Player, args.Int(2) == 1, rival: args.Long(1)) ? 0 : Refusal.NotNow;

    /// <summary>After the race there is no water to leave.</summary>
    [Method("alliance_war_quit")]
    internal static JsonValue Quit(Session session, JsonValue _)
    {
        WithBoat(session, Today(session))?.Leave(session.Player);
        return 0;
    }
}
