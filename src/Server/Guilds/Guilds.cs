using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// All guilds of a harbour. "guilds/101" knows them in short, so that thousands can be searched: { "count", "all": { id: [level, name,
/// icon, colour, from, door, fame, members, the most power they ever had together, given, chairs, week, given in it] } }.
/// </summary>
static class Guilds
{
    internal const int Unfit = 181, Shut = 186, NeedsPatron = 254;
    const int day = 86400, pageSize = 50, mostRequests = 10;
    internal const int RoomForGuilds = 10_000;
    internal const int Icon = 2, Colour = 3;
    const int level = 0, name = 1, from = 4, door = 5, fame = 6, members = 7, might = 8, given = 9, chairs = 10,
        lastWeek = 11, honour = 12;

    /// <summary>What belongs to a captain wherever he sits: { "id", "left", "asked", "honour", … }.</summary>
    internal static JsonValue Life(JsonValue role)
    {
        if (!role.Has("guild")) role["guild"] = new() { ["id"] = 0, ["left"] = 0, ["asked"] = JsonValue.List(), ["honour"] = 0 };
        return role["guild"];
    }

    internal static Guild? Find(GameServer server, long id)
    {
        // A number out of the air opens no harbour.
        if (!Harbours.Has(server, id / RoomForGuilds) || !Book(server, id / RoomForGuilds)["all"].Has($"{id}")
            || !server.Store.CanRead($"guilds/{id}")) return null;
        var guild = new Guild(server, server.Store[$"guilds/{id}"]);
        if (guild.Kept.Int("tended", 0) == ServerTime.Today) return guild;
        server.Upkeep.Do($"guilds/{id}", () =>
        {
            MadeUpMembers.Tend(guild);
            Note(guild);
        });
        return guild;
    }
    /// <summary>Whoever has no chair has no guild, whatever his role says: either document may have lost its last change.</summary>
    internal static Guild? Of(Session session) => session.Player != 0
        && Find(session.Server, Life(session.Role).Long("id")) is { } guild && guild.Has(session.Player) ? guild : null;

    /// <summary>Nor does his login tell of one.</summary>
    internal static void Greet(Session session)
    {
        var id = session.Role["guild"].Long("id", 0);
        if (id != 0 && session.Store.CanRead($"guilds/{id}") && !session.Store[$"guilds/{id}"]["members"].Has($"{session.Player}"))
            Guild.Unseat(session.Role, waits: false);
    }

    internal static JsonValue Book(GameServer server, long harbour)
    {
        var book = server.Store[$"guilds/{harbour}"];
        if (!book.Has("all")) (book["count"], book["all"]) = (0, JsonValue.Map());
        if (!book.Has("company") && harbour > 0) MadeUpMembers.Settle(server, harbour, book);
        return book;
    }

    /// <summary>The guilds that made-up captains have founded.</summary>
    internal static IEnumerable<Guild> Company(Guild guild) =>
        Book(guild.Server, guild.Id / RoomForGuilds)["company"].Where(id => id.Long() != guild.Id)
            .Select(id => Find(guild.Server, id.Long())).OfType<Guild>();
    internal static bool IsCompany(Guild guild) =>
        Book(guild.Server, guild.Id / RoomForGuilds)["company"].Holds(guild.Id);

    /// <summary>The guild of a made-up captain, wherever he sits now.</summary>
    internal static string NameFor(GameServer server, long extra)
    {
        if (!MadeUp.Is(extra)) return "";
        // In harbours where nobody has asked for a guild yet there are none.
        if (!server.Store[$"guilds/{extra / Roles.Room}"].Has("company")) return MadeUp.FirstGuild(server, extra);
        var book = Book(server, extra / Roles.Room);
        // Nearly all of them sit at their own tables.
        return book["company"].Select(id => id.Long()).Concat(book["all"].Pairs.Select(guild => long.Parse(guild.Key))).Distinct()
            .Where(id => server.Store.CanRead($"guilds/{id}")).Select(id => server.Store[$"guilds/{id}"])
            .FirstOrDefault(guild => guild["members"].Has($"{extra}"))?.Text("name") ?? "";
    }

    /// <summary>
    /// Whatever has changed in a guild has to be seen in the list of all. The flag rises at once, for it pays those who sit there then.
    /// </summary>
    internal static void Note(Guild guild)
    {
        FameWall.Climb(guild);
        var (all, kept) = (Book(guild.Server, guild.Id / RoomForGuilds)["all"], guild.Kept);
        var most = Math.Max(guild.Might, all[$"{guild.Id}"].Long(might, 0));
        all[$"{guild.Id}"] = JsonValue.List(guild.Level, guild.Name, kept.Int("icon"), kept.Int("colour"), kept.Int("from"),
            kept.Int("door"), kept.Int("fame"), guild.Members.Count, most,
            kept.Int("given"), guild.Limits.MaxMember, ServerTime.Week, Gifts.Week(guild).Int(1));
    }

    internal static int OfTheWeek(JsonValue line) => line.Int(lastWeek, 0) == ServerTime.Week ? line.Int(honour) : 0;

    internal static long NextId(GameServer server, long harbour)
    {
        var book = Book(server, harbour);
        var id = harbour * RoomForGuilds + book.Int("count") + 1;
        book["count"] = book.Int("count") + 1;
        return id;
    }

    internal static Guild Found(GameServer server, long id, string title, int icon, int colour, long leader)
    {
        var kept = server.Store[$"guilds/{id}"];
        (kept["id"], kept["name"], kept["icon"], kept["colour"], kept["frame"], kept["door"], kept["from"], kept["board"]) =
            (id, title, icon, colour, 0, Guild.Free, GuildRules.LowestLevel, "");
        kept["tended"] = ServerTime.Today;
        (kept["fame"], kept["given"], kept["today"], kept["buildings"], kept["members"], kept["asking"]) =
            (1, 0, JsonValue.List(0, 0), JsonValue.Map(), JsonValue.Map(), JsonValue.List());
        var guild = new Guild(server, kept);
        guild.Seat(leader, Guild.Head);
        Note(guild);
        return guild;
    }

    internal static void Dissolve(Guild guild)
    {
        foreach (var player in guild.Players.ToArray()) guild.Rise(player, waits: true);
        foreach (var player in guild.Kept["asking"].ToArray()) guild.TurnAway(player.Long());
        Book(guild.Server, guild.Id / RoomForGuilds)["all"].Remove($"{guild.Id}");
    }

    static void MayJoin(Session session)
    {
        var life = Life(session.Role);
        if (Of(session) is not null) throw new Refusal(GuildRules.HasOne);
        if (life.Long("left") is > 0 and var left && ServerTime.Passed(left) < day) throw new Refusal(GuildRules.LeftToday);
    }

    /// <summary>Somebody who has come that far may found one.</summary>
    [Grows]
    internal static void Grow(Session session, int level)
    {
        const int door = 36;
        if (level >= door) Patrons.Grow(session, GuildRules.Patron);
    }

    /// <summary>[name, emblem, colour, _]</summary>
    [Method("alliance_create", "text number number", Function = FunctionID.Guild)]
    internal static JsonValue Create(Session session, JsonValue args)
    {
        var (title, owned) = (args.Text(0), session.Belongings);
        MayJoin(session);
        if (session.Record.Int("vip_level") < GuildRules.Patron) return NeedsPatron;
        if (Names.Fault(session, title, GuildRules.LongestName) is not 0 and var fault) return fault == Names.Unfit ? Unfit : fault;
        if (Book(session.Server, session.Harbour)["all"]
            .Any(other => string.Equals(other.Text(name), title, StringComparison.OrdinalIgnoreCase))) return GuildRules.NameTaken;
        if (!IsChoice(session, 1, args.Int(1)) || !IsChoice(session, 2, args.Int(2))) return Refusal.NotThere;
        owned.Pay(Money.Glints, GuildRules.Price);
        var guild = Found(session.Server, NextId(session.Server, session.Harbour), title, args.Int(1), args.Int(2), session.Player);
        return [0, new GuildFounded { Gulls = owned.Count(Money.Gulls), Glints = owned.Count(Money.Glints), Guild = guild.Record }];
    }
    internal static bool IsChoice(Session session, int kind, int id) =>
        session.Tables.GetAllianceIconAndColorTable(id)?.EntryType == kind;

    static GuildLine Line(Session session, KeyValuePair<string, JsonValue> entry)
    {
        var (id, guild) = (long.Parse(entry.Key), entry.Value);
        return new()
        {
            Guild = id, Level = guild.Int(level), Name = guild.Text(name), Emblem = guild.Int(Icon), Colour = guild.Int(Colour),
            From = guild.Int(from), Door = guild.Int(door), Fame = guild.Int(fame), Members = guild.Int(members),
            IsAsked = Life(session.Role)["asked"].Holds(id),
        };
    }

    /// <summary>Tables with a free chair come first.</summary>
    [Method("alliance_list", "number")]
    internal static JsonValue List(Session session, JsonValue args)
    {
        var all = Book(session.Server, session.Harbour)["all"];
        var (page, own) = (Math.Max(args.Int(0), 1), session.Record.Int("level"));
        bool HasRoom(JsonValue guild) => guild.Int(door) != Guild.Closed && guild.Int(from) <= own
            && guild.Int(members) < guild.Int(chairs);
        var shown = all.Pairs.OrderByDescending(entry => HasRoom(entry.Value)).ThenByDescending(entry => entry.Value.Int(level))
            .ThenByDescending(entry => entry.Value.Int(members));
        return [0, new GuildPage
        {
            Guilds = [.. shown.Skip((page - 1) * pageSize).Take(pageSize).Select(entry => Line(session, entry))],
            Pages = (all.Count + pageSize - 1) / pageSize,
        }];
    }

    /// <summary>A part of the name, or the whole number.</summary>
    [Method("alliance_search_by_name", "name")]
    internal static JsonValue Search(Session session, JsonValue args)
    {
        var wanted = args[0].IsNumber ? $"{args.Long(0)}" : args.Text(0);
        if (wanted.Length == 0) return Refusal.NotThere;
        return [0, Writing.List(Book(session.Server, session.Harbour)["all"].Pairs
            .Where(entry => entry.Key == wanted || entry.Value.Text(name).Contains(wanted, StringComparison.OrdinalIgnoreCase))
            .Take(pageSize).Select(entry => Line(session, entry)))];
    }

    /// <summary>Sits down where the door is open, and knocks elsewhere. The answer says which: [0, 1] or [0, 0].</summary>
    [Method("alliance_req", "id", Function = FunctionID.Guild)]
    internal static JsonValue Join(Session session, JsonValue args)
    {
        MayJoin(session);
        // Tables of other harbours are too far away: they sail in another Regatta.
        if (args.Long(0) / RoomForGuilds != session.Harbour) return Refusal.NotThere;
        var guild = Find(session.Server, args.Long(0)) ?? throw new Refusal(Refusal.NotThere);
        // The chair may be his all along, and only his document too old to tell.
        var sits = guild.Has(session.Player);
        if (!sits && guild.Kept.Int("door") == Guild.Closed) return Shut;
        if (!sits && session.Record.Int("level") < guild.Kept.Int("from")) return GuildRules.TooLow;
        if (!sits && guild.IsFull) return GuildRules.Full;
        if (sits || guild.Kept.Int("door") == Guild.Free || !guild.HasJudge)
        {
            guild.Seat(session.Player, Guild.Member);
            Note(guild);
            guild.Tell(session.Player, GuildNotice.Joined);
            return [0, 1];
        }
        var (asked, asking) = (Life(session.Role)["asked"], guild.Kept["asking"]);
        if (guild.IsAsked(session.Player)) return [0, 0];
        if (asked.Count >= mostRequests) return Refusal.NotNow;
        asked.Add(guild.Id);
        asking.Add(session.Player);
        guild.Tell(session.Player, GuildNotice.Asked, player => guild.May(player, Guild.Judge));
        return [0, 0];
    }

    /// <summary>Whom a guild sails with: what others may know of it.</summary>
    [Method("getAllianceCommonInfo", "id…?")]
    internal static JsonValue Common(Session session, JsonValue args) =>
        [0, Writing.List(args.Take(pageSize).Select(id => Find(session.Server, id.Long())).OfType<Guild>().Select(guild => new GuildOutside
        {
            Guild = guild.Id, Leader = guild.Leader, Name = guild.Name, Emblem = guild.Kept.Int("icon"), Frame = guild.Kept.Int("frame"),
            Board = guild.Kept.Text("board"), From = guild.Kept.Int("from"), Level = guild.Level, Stores = guild.Kept.Int("stores", 0),
            GivenToday = Gifts.Today(guild).Int(1), Members = guild.Members.Count,
        }))];

    /// <summary>[from, to], places from 1 on. Answers with them and with the own guild's place.</summary>
    [Method("rank_of_alliance_history_max_might_sum", "number number")]
    internal static JsonValue Rank(Session session, JsonValue args)
    {
        if (Of(session) is { } mine) Note(mine);
        var ranked = Book(session.Server, session.Harbour)["all"].Pairs.OrderByDescending(entry => entry.Value.Long(might))
            .ThenBy(entry => entry.Key).ToArray();
        var own = Array.FindIndex(ranked, entry => entry.Key == $"{Of(session)?.Id}");
        var first = Math.Max(args.Int(0), 1);
        var asked = ranked.Skip(first - 1).Take(Math.Clamp(args.Int(1) - first + 1, 0, pageSize)).Select((entry, i) => new GuildRankItem
        {
            rankValue = first + i, guildId = int.Parse(entry.Key), name = entry.Value.Text(name),
            peopleCount = entry.Value.Int(members), maxPeopleCount = entry.Value.Int(chairs),
            fightingValue = Small(entry.Value.Long(might)), activeValue = entry.Value.Int(given),
            guildIconId = entry.Value.Int(Icon), guildColorId = entry.Value.Int(Colour), guildAchievementLevel = entry.Value.Int(fame),
        });
        return [0, new FamePage
        {
            Places = Writing.List(asked), Own = [own + 1, own < 0 ? 0 : Small(ranked[own].Value.Long(might))],
        }];
    }
    static int Small(long number) => (int)Math.Min(number, int.MaxValue);

    [Method("alliance_digest", "id")]
    internal static JsonValue Digest(Session session, JsonValue args)
    {
        var guild = Find(session.Server, args.Long(0)) ?? throw new Refusal(Refusal.NotThere);
        var (kept, short_) = (guild.Kept, Book(session.Server, guild.Id / RoomForGuilds)["all"][$"{guild.Id}"]);
        return [0, new ProtoGuildSummary
        {
            aid = (int)guild.Id, alli_name = guild.Name, icon_id = kept.Int("icon"), color_id = kept.Int("colour"),
            achievement_level = kept.Int("fame"), frame_id = kept.Int("frame"), level = guild.Level,
            len_member = guild.Members.Count, max_len = guild.Limits.MaxMember, min_level = kept.Int("from"),
            total_history_might = Small(short_.Long(might)), contribution = kept.Int("given"), anno = kept.Text("board"),
            requestingFlag = Life(session.Role)["asked"].Holds(guild.Id) ? 1 : 0,
        }];
    }
}
