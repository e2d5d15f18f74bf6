using Velmora.Engine;
using Velmora.Tables;
using static Velmora.Tables.Goods;

namespace Velmora.Server;

/// <summary>
/// Heroes who train against partners while their captain does something else. His rings are kept under his guild life:
/// { ring: { "partner", "new", "hero", "since", "time", "gains" } }; captains help each other along.
/// </summary>
static class TrainingYard
{
    const int locked = -1, idle = 0, running = 1, over = 2, certain = 10_000;
    const int help = 600, thanks = 5, helped = 1, helping = 0, longestLog = 20, usedUp = 263, enough = 262, nobodyTrains = 270;

    static JsonValue Yard(JsonValue role)
    {
        var life = Guilds.Life(role);
        if (!life.Has("yard")) life["yard"] = JsonValue.Map();
        return life["yard"];
    }
    static FellowTrainingTable Rules(Guild guild) =>
        guild.Tables.GetFellowTrainingTable(guild.LevelOf(Guild.Yard)) ?? throw new Refusal(Refusal.NotThere);

    static JsonValue Ring(Session session, Guild guild, int id)
    {
        if (guild.Tables.GetFellowTrainingFieldLimitsTable(id) is null) throw new Refusal(Refusal.NotThere);
        var yard = Yard(session.Role);
        if (!yard.Has($"{id}")) yard[$"{id}"] = new() { ["partner"] = Partner(guild), ["new"] = 0, ["hero"] = 0 };
        if (yard[$"{id}"].Has("since")) ServerTime.Begun(yard[$"{id}"], "since");
        return yard[$"{id}"];
    }
    static bool IsOpen(Guild guild, int id) => guild.Tables.GetFellowTrainingFieldLimitsTable(id) is { } needs
        && guild.Level >= needs.NeedCropsLevel && guild.LevelOf(Guild.Yard) >= needs.NeedBuildingLevel;
    static long End(JsonValue ring) => ring.Long("since", 0) + ring.Long("time", 0);
    static bool Trains(JsonValue ring) => ring.Int("hero", 0) != 0 && End(ring) > ServerTime.Now;

    /// <summary>Somebody else than before, if there is anybody. Each list is a pool and its weight.</summary>
    static int Partner(Guild guild, int before = 0)
    {
        IEnumerable<int> Heroes(int pool) => guild.Tables.GetFellowTrainingNpcPoolTable(pool)?.FellowData.Keys ?? (IEnumerable<int>)[];
        var pools = Rules(guild).TrainingNPCPool
            .Select(pool => (Heroes: Heroes(pool[0]).Where(hero => hero != before).ToArray(), Weight: pool.ElementAtOrDefault(1)))
            .Where(pool => pool.Heroes.Length > 0).ToArray();
        return pools.Length == 0 ? before : Luck.Dice.Pick(Luck.Dice.Pick(pools, pool => pool.Weight).Heroes);
    }

    [Method("fellow_training_get_status")]
    internal static JsonValue Status(Session session, JsonValue _)
    {
        var guild = session.Guild;
        Visit(session, guild);
        return [0, Writing.List(guild.Tables.Rows<FellowTrainingFieldLimitsTable>().Select(row => Told(session, guild, row.id)))];
    }

    static TrainingRing Told(Session session, Guild guild, int id)
    {
        var ring = Ring(session, guild, id);
        var (partner, hero) = (ring.Int("partner"), ring.Int("hero"));
        // Whoever trains when the guild has changed may finish.
        if (hero == 0) return new() { State = IsOpen(guild, id) ? idle : locked, Ring = id, Detail = [partner] };
        return Trains(ring) ? new()
        {
            State = running, Ring = id, Detail = new TrainingRuns
            {
                Since = ring.Long("since"), Time = ring.Long("time"), Partner = partner, Hero = hero, Gains = Gains(ring),
            },
        } : new() { State = over, Ring = id, Detail = new TrainingOver { Gains = Gains(ring), Partner = partner, Hero = hero } };
    }
    static ProtoItemInfo[] Gains(JsonValue ring) => ProtoItemInfo.ParseArray(ring["gains"]);

    /// <summary>After a training somebody new comes by himself; another wish costs.</summary>
    [Method("fellow_training_get_or_refresh_one_npc", "number")]
    internal static JsonValue Another(Session session, JsonValue args)
    {
        var (guild, owned) = (session.Guild, session.Belongings);
        var ring = Ring(session, guild, args.Int(0));
        if (ring.Int("hero") != 0 || !IsOpen(guild, args.Int(0))) return Refusal.NotNow;
        if (ring.Int("new", 0) == 0
            && session.Tables.GetFellowTrainingTable(guild.LevelOf(Guild.Yard))?.RefreshNPCCost is { Count: > 0 } price) owned.Pay([price]);
        (ring["partner"], ring["new"]) = (Partner(guild, ring.Int("partner")), 0);
        return [0, new PartnerChanged { Changes = owned.Records, Partner = ring.Int("partner") }];
    }

    /// <summary>[hero, ring]</summary>
    [Method("fellow_training_start", "hero number")]
    internal static JsonValue Start(Session session, JsonValue args)
    {
        var (guild, hero, id, owned) = (session.Guild, args.Int(0), args.Int(1), session.Belongings);
        var (ring, rules) = (Ring(session, guild, id), Rules(guild));
        var all = Yard(session.Role);
        if (ring.Int("hero") != 0 || !IsOpen(guild, id) || all.Any(other => other.Int("hero", 0) == hero))
            return Refusal.NotNow;
        owned.Pay(session.Tables.GetFellowTrainingFieldSchedulingTable(all.Count(Trains) + 1)?.TrainingCost ?? []);
        var partner = ring.Int("partner");
        var beats = guild.Tables.GetFellowOvercomeFellowTable(session.Crew.Role(hero).FellowCampID)?.FellowCampIDOvercomed
            == guild.Tables.GetRoleTable(partner)?.FellowCampID;
        var gains = JsonValue.List(JsonValue.List(soul, partner + keepsake, 1));
        foreach (var gain in rules.DropForCertain) gains.Add(JsonValue.List(gain.Type, gain.ID, gain.Count * (beats ? 2 : 1)));
        // One of those that are only promised, or nothing.
        foreach (var extra in rules.TrainingCost)
            if (Luck.Dice.Next(certain) < extra.Type)
                gains.Add(JsonValue.List(extra.ItemList[0], extra.ItemList[1], extra.ItemList[2]));
        (ring["hero"], ring["since"], ring["time"], ring["gains"]) = (hero, ServerTime.Now, rules.TrainingTimeCost, gains);
        guild.Tell(session.Player, GuildNotice.Changed);
        return [0, new TrainingBegun
        {
            Since = ring.Long("since"), Time = ring.Long("time"), Changes = owned.Records, Gains = Gains(ring),
        }];
    }

    [Method("fellow_training_get_reward", "number")]
    internal static JsonValue Collect(Session session, JsonValue args)
    {
        var (guild, owned) = (session.Guild, session.Belongings);
        var ring = Ring(session, guild, args.Int(0));
        if (ring.Int("hero") == 0 || Trains(ring)) return Refusal.NotNow;
        foreach (var gain in ring["gains"]) owned.Give(gain.Int(0), gain.Int(1), gain.Int(2));
        (ring["hero"], ring["new"], ring["gains"]) = (0, 1, JsonValue.List());
        return [0, owned.Changes];
    }

    /// <summary>Who has helped whom today. Mates write here, too, so it is no part of the captain's own day.</summary>
    static JsonValue Log(JsonValue role)
    {
        var life = Guilds.Life(role);
        if (life["help"].Int("day", 0) != ServerTime.Today)
            life["help"] = new() { ["day"] = ServerTime.Today, ["help"] = 0, ["helped"] = 0, ["log"] = JsonValue.List() };
        return life["help"];
    }

    static TrainingHelp Helping(Session session, Guild guild)
    {
        Visit(session, guild);
        var own = Log(session.Role);
        MadeUpMembers.Train(guild, Rules(guild).TrainingTimeCost);
        return new()
        {
            Given = own.Int("help"), Log = Reading.Records<SpeedUpRecord>(own["log"]),
            Members = [.. guild.Players.Where(player => player != session.Player)
                .Select(player => (Player: player, Ends: Yard(guild.Role(player)).Where(Trains).Select(End).DefaultIfEmpty().Max()))
                .Where(member => member.Ends > 0).Select(member => new TrainingMember
                {
                    Player = member.Player, End = member.Ends, Helped = Log(guild.Role(member.Player)).Int("helped"),
                })],
        };
    }
    [Method("fellow_training_speed_up_info")]
    internal static JsonValue Info(Session session, JsonValue _) => [0, Helping(session, session.Guild)];

    static void Write(JsonValue day, int kind, long who, string name) =>
        day["log"] = JsonValue.ListOf(day["log"].Select(line => line.Copy()).Prepend(JsonValue.List(kind, who, name)).Take(longestLog));

    static void Lend(JsonValue[] rings, JsonValue day, long who, string name)
    {
        foreach (var ring in rings) ring["since"] = ring.Long("since") - help;
        day["helped"] = day.Int("helped") + 1;
        Write(day, helped, who, name);
    }

    /// <summary>About once an hour one of the made-up captains looks in.</summary>
    static void Visit(Session session, Guild guild)
    {
        const int hour = 3600;
        var (day, rings, others) = (Log(session.Role), Yard(session.Role).Where(Trains).ToArray(), guild.Extras.ToArray());
        if (rings.Length == 0 || others.Length == 0) return;
        var hours = (ServerTime.Now - rings.Min(ring => ring.Long("since"))) / hour;
        while (day.Int("helped") < Math.Min(hours, GuildRules.MostHelp))
        {
            var who = others[(ServerTime.Today + day.Int("helped")) % others.Length];
            Lend(rings, day, who, guild.Role(who)["record"].Text("nick_name"));
        }
    }

    [Method("fellow_training_speed_up", "id")]
    internal static JsonValue Help(Session session, JsonValue args)
    {
        var (guild, player, owned) = (session.Guild, args.Long(0), session.Belongings);
        if (player == session.Player) return Refusal.NotThere;
        if (!guild.Has(player)) return GuildRules.Gone;
        var (own, other) = (Log(session.Role), Log(guild.Role(player)));
        if (own.Int("help") >= GuildRules.MostHelp) return usedUp;
        if (other.Int("helped") >= GuildRules.MostHelp) return enough;
        var rings = Yard(guild.Role(player)).Where(Trains).ToArray();
        if (rings.Length == 0) return nobodyTrains;
        own["help"] = own.Int("help") + 1;
        Write(own, helping, player, guild.Role(player)["record"].Text("nick_name"));
        Lend(rings, other, session.Player, session.Record.Text("nick_name"));
        owned.Give(Money.Knots, thanks);
        guild.Server.Tell(player, Notice.Words, $"{session.Record.Text("nick_name")} helps in your yard.");
        guild.Tell(session.Player, GuildNotice.Changed);
        var answer = Helping(session, guild);
        answer.Changes = owned.Records;
        return [0, answer];
    }
}
