using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// Nobody plays alone: each harbour has 200 captains, and those who aren't there yet are made up. Who they are follows from their
/// number, and their level from that of the real captain whom they keep company. Nothing is kept of them but whom they have met:
/// "lists/company HARBOUR" has { made-up captain: real one }, and { real one who has given up: who has taken over his company }.
/// </summary>
static class MadeUp
{
    internal const int Captains = CompanyRules.Captains, Guilds = 16;
    // Above all numbers that real captains get.
    const int first = 90_000, fewest = 6 * Guilds, spread = 8, companions = 4, days = 86_400, firstPortrait = 9001, portraits = 30;

    internal sealed record Guild(string Name, int Icon, long[] Members)
    {
        public long Leader => Members[0];
    }

    public static bool Is(long player) => player % Roles.Room > first;

    /// <summary>There is or was such a captain. Whoever has made room for a real one may still be on the water, or on a list.</summary>
    public static bool HasBeen(long player) => Is(player) && player % Roles.Room <= first + Captains;

    static int Real(GameServer server, int harbour) => server.Store["counts"].Int($"players of {harbour}", 0);

    /// <summary>Real captains replace them one by one, though never all: anybody can make hundreds of accounts.</summary>
    public static IEnumerable<long> In(GameServer server, int harbour) =>
        Enumerable.Range(1, Math.Max(Captains - Real(server, harbour), fewest))
            .Select(number => (long)harbour * Roles.Room + first + number);

    /// <summary>The strongest leads each of them.</summary>
    public static IEnumerable<Guild> GuildsOf(GameServer server, int harbour) =>
        In(server, harbour).GroupBy(player => (int)(player % Guilds)).OrderBy(guild => guild.Key).Select(guild =>
            new Guild(FirstGuild(server, guild.First()), guild.Key,
                [.. guild.OrderByDescending(player => Level(server, player)).ThenBy(player => player)]));

    /// <summary>Where he sits until somebody founds another one.</summary>
    internal static string FirstGuild(GameServer server, long player) =>
        CompanyRules.Joined([.. server.Design.Tables.Rows<RandAllianceNameTable>().Select(row => row.NameList)],
            (int)(player % Guilds) * 7 + (int)(player / Roles.Room));

    static JsonValue Met(GameServer server, long harbour) => server.Store.OrAnew($"lists/company {harbour}");

    /// <summary>Whom a real captain has met grows with him from now on, whoever else lands, until he gives up.</summary>
    internal static void Meet(GameServer server, long player, long captain)
    {
        var met = Met(server, player / Roles.Room);
        if (!met.Has($"{player}") || met.Has($"{met.Long($"{player}")}")) met[$"{player}"] = captain;
    }

    /// <summary>
    /// Whoever comes has his company back, and takes over that of somebody who has given up and was no further. When all of it is taken,
    /// whoever has more shares it with him, or those who come most often would keep it.
    /// </summary>
    internal static void Greet(GameServer server, long captain)
    {
        var (harbour, met) = ((int)(captain / Roles.Room), Met(server, captain / Roles.Room));
        met.Remove($"{captain}");
        var all = Companions(server, harbour).ToArray();
        var taken = all.Where(other => met.Has($"{other}")).ToLookup(other => met.Long($"{other}"));
        // The newest have their own, too.
        int Has(long one) => taken[one].Count() + (all.Take(companions).Contains(one) ? 1 : 0);
        var gone = all.Where(other => !met.Has($"{other}"))
            .Concat(taken.Where(by => People.HasGivenUp(server, by.Key) || Has(by.Key) > Has(captain) + 1).SelectMany(by => by))
            .FirstOrDefault(other => server.Store.CanRead($"players/{other}") && People.HasGivenUp(server, other)
                && People.Document(server, other)["record"].Int("level", 1) <= LevelOf(server, captain));
        if (gone != 0) met[$"{gone}"] = captain;
    }

    /// <summary>The real captains whom those who are made up follow: the newest, and all who have met one.</summary>
    static IEnumerable<long> Companions(GameServer server, int harbour)
    {
        var newest = Real(server, harbour);
        return Enumerable.Range(0, Math.Min(newest, companions)).Select(before => (long)harbour * Roles.Room + newest - before)
            .Concat(Met(server, harbour).Select(captain => captain.Long())).Distinct();
    }

    /// <summary>Changes whenever the level of somebody made up may.</summary>
    public static string Company(GameServer server, int harbour) => $"{harbour} {Real(server, harbour)} {Met(server, harbour).Count}: "
        + string.Join(' ', Companions(server, harbour).Select(captain => LevelOf(server, captain)));

    /// <summary>
    /// A real captain's, or that of whoever has taken over from him. While he can't be read, his company keeps up with the newest of
    /// the others.
    /// </summary>
    static int LevelOf(GameServer server, long captain)
    {
        while (Met(server, captain / Roles.Room).Long($"{captain}", 0) is not 0 and var next) captain = next;
        bool IsKnown(long other) => server.Store.CanRead($"players/{other}");
        if (!IsKnown(captain)) captain = Others().FirstOrDefault(IsKnown);
        return captain == 0 ? 1 : server.Store[$"players/{captain}"]["record"].Int("level", 1);

        IEnumerable<long> Others()
        {
            var harbour = captain / Roles.Room;
            for (var number = Real(server, (int)harbour); number > 0; number--) yield return harbour * Roles.Room + number;
        }
    }

    public static int Level(GameServer server, long player)
    {
        var (harbour, number) = ((int)(player / Roles.Room), (int)(player % Roles.Room) - first);
        // Harbours where nobody has landed yet keep up with the fullest.
        if (Real(server, harbour) == 0)
            harbour = server.Design.Tables.Rows<ServerNameDesTable>().Select(row => row.id).DefaultIfEmpty(harbour)
                .MaxBy(id => Real(server, id));
        var newest = Real(server, harbour);
        // Whoever comes new takes company from one of those before him; the others keep theirs.
        var friend = Met(server, harbour).Long($"{player}",
            (long)harbour * Roles.Room + Math.Max(newest - (newest - number + Captains * companions) % companions, 1));
        var level = newest == 0 ? 1 : LevelOf(server, friend);
        return Math.Clamp(level + number * 5 % (2 * spread + 1) - spread, 1, UsualCrew.HighestLevel);
    }

    public static int Might(GameServer server, long player)
    {
        var number = (int)(player % Roles.Room) - first;
        return Might(Level(server, player), number, Team(server.Design.Tables, number, camp: 0));
    }

    static int Might(int level, int number, RoleTable[] team)
    {
        var usual = UsualCrew.At(level);
        var power = team.Sum(hero => (usual with { Star = Stars(usual, hero) }).PowerOf(hero));
        // Nobody is exactly as strong as his neighbour.
        return power + power * (number * 61 % 97) / 5000;
    }

    /// <summary>Some are born with more than others have at this level.</summary>
    static int Stars(UsualCrew usual, RoleTable hero) => Math.Max(hero.Star, usual.Star);

    /// <summary>What would be kept of a real captain of this number, as far as others see it.</summary>
    public static JsonValue Role(GameServer server, long player)
    {
        var (tables, level, number) = (server.Design.Tables, Level(server, player), (int)(player % Roles.Room) - first);
        var role = Role(tables, player, level, number);
        role["record"]["nick_name"] = NameOf(server, player);
        return role;
    }

    /// <summary>Real captains keep theirs, whoever else would be called so.</summary>
    internal static string NameOf(GameServer server, long player)
    {
        var (harbour, number) = ((int)(player / Roles.Room), (int)(player % Roles.Room) - first);
        var harbours = server.Design.Tables.Rows<ServerNameDesTable>().Select(row => server.Store[$"names/{row.id}"]).ToArray();
        var names = Enumerable.Range(0, 3).Select(turn => CompanyRules.NameOf(server.Design.Tables, harbour, number + turn * Captains));
        return names.FirstOrDefault(name => !harbours.Any(taken => taken.Has(name.ToLowerInvariant()))) ?? names.First();
    }

    /// <summary>The level of a made-up crew that is a match for a captain of this one. Teams grow faster than levels.</summary>
    internal static int Fair(int level) => level <= 40 ? level : level + (level - 40) * 4 / 5;

    /// <summary>
    /// The same for who is there now: a crew that lags behind meets weaker ones, but none
    /// below the captain's own level, whomever he has told to stay below.
    /// </summary>
    internal static int Fair(Session session)
    {
        var (level, might) = (session.Record.Int("level"), session.Record.Int("might", 0));
        var fair = Fair(level);
        // Most made-up crews are a little better than the usual one.
        while (fair > level && UsualCrew.At(fair).Power * 6 > might) fair--;
        return fair;
    }

    /// <param name="number">Chooses the heroes.</param>
    /// <param name="camp">Only heroes of this one; 0 for all.</param>
    /// <param name="rarest">No mark above this one.</param>
    internal static JsonValue Role(DataTableMgr tables, long player, int level, int number, int camp = 0, int rarest = int.MaxValue) =>
        Role(player, level, number, Team(tables, number, camp, rarest));
    internal static JsonValue Role(long player, int level, int number, RoleTable[] team)
    {
        var usual = UsualCrew.At(level);
        var (heroes, equipment, places) = (JsonValue.List(), JsonValue.List(), new List<LineUpPlace>());
        foreach (var (place, hero) in team.Index())
        {
            var skills = Enumerable.Range(0, 4).Select(seq => HeroRules.IsAwake(seq, usual.Quality) ? usual.SkillAt(seq) : 0);
            heroes.Add(new HeroRecord
            {
                Hero = hero.id, Level = usual.Hero, Star = Stars(usual, hero), Quality = usual.Quality, Skills = [.. skills],
            });
            var (worn, items) = (new List<long>(), usual.Equipment(hero));
            foreach (var item in items)
            {
                worn.Add(equipment.Count + 1);
                equipment.Add(new GearRecord { Number = equipment.Count + 1, Item = item, Wearer = hero.id, Level = usual.Gear });
            }
            places.Add(new()
            {
                Hero = hero.id, Leads = place == 0, Equipment = [.. worn], EquipmentItems = [.. items], Gem = [], GemItem = [], Cabins = [],
            });
        }
        return new()
        {
            ["record"] = new JsonValue
            {
                ["id"] = player, ["nick_name"] = "", ["level"] = level, ["vip_level"] = 0,
                ["head_id"] = firstPortrait + (number + (int)(player / Roles.Room)) % portraits, ["head_icon_id"] = 101 + number % 5,
                ["might"] = Might(level, number, team), ["register_time"] = ServerTime.Now - number * days,
            },
            ["heroes"] = heroes, ["equipment"] = equipment, ["gems"] = JsonValue.List(),
            ["ships"] = JsonValue.List(JsonValue.List(), JsonValue.List()),
            ["teams"] = JsonValue.List(new LineUp { Name = "1", Sails = true, Places = [.. places] }),
        };
    }

    /// <summary>Somebody who leads, somebody who stands in front, somebody who heals, and two more.</summary>
    static RoleTable[] Team(DataTableMgr tables, int number, int camp, int rarest = int.MaxValue)
    {
        const int guard = 1, healer = 2, leads = 2;
        var heroes = tables.Rows<RoleTable>().Where(row => HeroRules.IsHero(row.id) && (camp == 0 || row.FellowCampID == camp)
            && row.FellowABS <= rarest).OrderBy(row => row.id).ToArray();
        var team = new List<RoleTable>();
        void Join(int step, Func<RoleTable, bool> fits)
        {
            var choice = heroes.Where(hero => fits(hero) && !team.Contains(hero)).ToArray();
            if (choice.Length > 0) team.Add(choice[number * step % choice.Length]);
        }
        Join(1, hero => hero.FellowABS >= leads && hero.CharacterType is not (guard or healer));
        Join(3, hero => hero.CharacterType == guard);
        Join(5, hero => hero.CharacterType == healer);
        Join(7, hero => hero.CharacterType is not (guard or healer));
        Join(11, hero => hero.CharacterType is not (guard or healer));
        return [.. team];
    }
}
