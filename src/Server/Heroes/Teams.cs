using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The line-ups, each a <see cref="LineUp"/>. What is worn belongs to the place, so heroes change places without undressing.
/// </summary>
static class Teams
{
    const int sails = 2, places = 3, hero = 0, captain = 1, equipment = 2, pieces = 3, gem = 4, stone = 5, cabins = 6;
    const int wearer = 2, captainsMark = 2;

    [Method("team_list")]
    internal static JsonValue List(Session session, JsonValue _) => [0, All(session)];

    static readonly string[] watches = ["Morning Watch", "Noon Watch", "Dog Watch", "Night Watch"];

    /// <summary>Older roles have shorter records, and fewer of them.</summary>
    internal static JsonValue All(Session session)
    {
        foreach (var (i, name) in watches.Index())
            if (session.Role["teams"].Count <= i)
                session.Role["teams"].Add(new LineUp
                {
                    Number = i, Name = name, Sails = i == 0, Places = [Empty, Empty, Empty, Empty, Empty],
                });
            else if (session.Role["teams"][i].Text(1).Length < 2) session.Role["teams"][i][1] = name;
        foreach (var place in session.Role["teams"].SelectMany(team => team[places]))
            while (place.Count <= cabins) place.Add(JsonValue.List());
        return session.Role["teams"];
    }

    static LineUpPlace Empty => new() { Gem = [], GemItem = [], Cabins = [] };

    static JsonValue Team(Session session, JsonValue args) => All(session)[args.Int(0)] is { IsNone: false } team ? team
        : throw new Refusal(Refusal.NotThere);
    static JsonValue Place(JsonValue team, int id) =>
        id != 0 && team[places].FirstOrDefault(place => place.Int(hero) == id) is { } found ? found : throw new Refusal(Refusal.NotThere);

    /// <summary>
    /// One that nobody has filled yet begins as the one that sails. What heroes wear and who serves them follows in the list.
    /// </summary>
    [Method("active_team", "number")]
    internal static JsonValue Sail(Session session, JsonValue args)
    {
        var chosen = Team(session, args);
        if (chosen[places].All(place => place.Int(hero) == 0)
            && session.Role["teams"].FirstOrDefault(team => team.Int(sails) != 0) is { } before) chosen[places] = before[places].Copy();
        foreach (var team in session.Role["teams"]) team[sails] = team == chosen ? 1 : 0;
        foreach (var (at, place) in chosen[places].Index()) if (place.Int(hero) != 0) Furnish(session, place, at);
        foreach (var piece in session.Role["equipment"]) piece[wearer] = 0;
        foreach (var place in chosen[places]) Dress(session, place, place.Int(hero));
        session.Push("sync_send_team_list", All(session));
        return 0;
    }

    /// <summary>What has been paid for cabins is good for the same place of all line-ups.</summary>
    static void Furnish(Session session, JsonValue place, int at)
    {
        foreach (var (position, cabin) in session.Role["teams"].SelectMany(team => team[places][at][cabins].Index()).ToArray())
        {
            while (place[cabins].Count <= position) place[cabins].Add(JsonValue.List(0, 1));
            place[cabins][position][1] = Math.Max(place[cabins][position].Int(1), cabin.Int(1));
        }
    }

    [Method("edit_team_fellow", "number hero? hero?")]
    internal static JsonValue Switch(Session session, JsonValue args)
    {
        var (team, comes, leaves) = (Team(session, args), args.Int(1), args.Int(2));
        if (comes != 0 && team[places].Any(place => place.Int(hero) == comes)) return Refusal.NotNow;
        if (comes == 0)
        {
            // Somebody has to sail the ship.
            if (team[places].Count(place => place.Int(hero) != 0) < 2) return Refusal.NotNow;
            var left = Place(team, leaves);
            Dress(session, left, 0);
            team[places] = JsonValue.ListOf([.. team[places].Where(place => place != left), Empty]);
            return [0, JsonValue.List()];
        }
        var taken = leaves != 0 ? Place(team, leaves)
            : team[places].FirstOrDefault(place => place.Int(hero) == 0) ?? throw new Refusal(Refusal.NotNow);
        foreach (var cabin in team[places].SelectMany(place => place[cabins]))
            if (cabin.Int(0) == comes) cabin[0] = 0;
        if (Array.FindIndex(team[places].ToArray(), place => place == taken) is > 0 and var further)
            Conditions.Need(session, FunctionID.TeamPos2 + further - 1);
        taken[hero] = comes;
        if (!MayLead(session, comes)) taken[captain] = 0;
        Dress(session, taken, comes);
        return [0, JsonValue.List()];
    }

    static bool MayLead(Session session, int id) => session.Crew.Role(id).FellowABS >= captainsMark;

    // Every piece knows who wears it.
    static void Dress(Session session, JsonValue place, int who)
    {
        foreach (var piece in session.Role["equipment"])
            if (place[equipment].Holds(piece.Long(0))) piece[wearer] = who;
    }

    /// <summary>What a hero wears and who serves him, in the form in which heroes travel: equipment, gem, mates.</summary>
    internal static (JsonValue Equipment, JsonValue Gem, JsonValue Mates) Worn(JsonValue role, int id)
    {
        var place = Sailing(role).FirstOrDefault(place => place.Int(hero) == id) ?? JsonValue.List();
        IEnumerable<JsonValue> Owned(JsonValue numbers, string things) =>
            numbers.Select(number => role[things].FirstOrDefault(thing => thing.Long(0) == number.Long())).OfType<JsonValue>();
        return (JsonValue.ListOf(Owned(place[equipment], "equipment").Select(WornPiece)),
            JsonValue.ListOf(Owned(place[gem], "gems").Select(WornGem)),
            JsonValue.ListOf(place[cabins].Select(cabin => Mate(role, cabin))));
    }

    /// <summary>[item, level, refines, breakthroughs, effects of its crystals]</summary>
    static JsonValue WornPiece(JsonValue piece) => JsonValue.List(piece[1], piece[3], piece[4], piece.Int(8, 0),
        piece.Has(Equipment.Effects) ? piece[Equipment.Effects] : JsonValue.List());

    /// <summary>[item, what blessings have added to both attributes, level]</summary>
    static JsonValue WornGem(JsonValue gem) => JsonValue.List(gem[1], JsonValue.List(gem[4][0], gem[4][1]), gem[3]);

    /// <summary>[hero, level of the cabin, his own, quality, stars, potential, level of the cabin]; zeros without a hero.</summary>
    static JsonValue Mate(JsonValue role, JsonValue cabin)
    {
        var (who, level) = (cabin.Int(0), cabin[1]);
        return role["heroes"].FirstOrDefault(hero => hero.Int(0) == who) is { } mate
            ? JsonValue.List(mate[0], level, mate[Crew.Level], mate[Crew.Quality], mate[Crew.Star], mate[Crew.Potential], level)
            : JsonValue.List(0, level, 0, 0, 0, JsonValue.List());
    }

    /// <summary>The places of the line-up that sails, as far as somebody stands there.</summary>
    internal static JsonValue[] Sailing(JsonValue role) =>
        role["teams"].FirstOrDefault(team => team.Int(sails) != 0)?[places].Where(place => place.Int(hero) != 0).ToArray() ?? [];
    internal static bool Leads(JsonValue place) => place.Int(captain) == 1;

    [Method("set_chapter", "number hero")]
    internal static JsonValue Lead(Session session, JsonValue args)
    {
        var team = Team(session, args);
        var chosen = Place(team, args.Int(1));
        if (!MayLead(session, args.Int(1))) return Refusal.NotNow;
        foreach (var place in team[places]) place[captain] = place == chosen ? 1 : 0;
        return 0;
    }

    [Method("edit_fellow_equip", "number hero piece? id?")]
    internal static JsonValue Wear(Session session, JsonValue args)
    {
        var (team, id, takenOff) = (Team(session, args), args.Long(2), args.Long(3));
        var place = Place(team, args.Int(1));
        var owned = session.Role["equipment"];
        var piece = id == 0 ? null : owned.FirstOrDefault(piece => piece.Long(0) == id) ?? throw new Refusal(Refusal.NotThere);
        int? Kind(int item) => session.Tables.GetEquipTable(item)?.Pos;
        // Of what the hero wears, whatever is in the way of the new piece goes.
        bool Fits((JsonValue Piece, JsonValue Item) worn) =>
            worn.Piece.Long() != takenOff && (piece is null || Kind(worn.Item.Int()) != Kind(piece.Int(1)));
        foreach (var other in team[places])
        {
            // A piece is worn once.
            var kept = other[equipment].Zip(other[pieces])
                .Where(worn => worn.First.Long() != id && (other != place || Fits(worn))).ToArray();
            if (kept.Length == other[equipment].Count) continue;
            Dress(session, other, 0);
            (other[equipment], other[pieces]) = (JsonValue.ListOf(kept.Select(worn => worn.First)),
                JsonValue.ListOf(kept.Select(worn => worn.Second)));
            Dress(session, other, other.Int(hero));
        }
        if (piece is null) return 0;
        place[equipment].Add(id);
        place[pieces].Add(piece[1]);
        piece[wearer] = place[hero];
        return 0;
    }

    [Method("edit_treasure", "number hero gem?", Function = FunctionID.Gem)]
    internal static JsonValue Set(Session session, JsonValue args)
    {
        var (team, id) = (Team(session, args), args.Long(2));
        var place = Place(team, args.Int(1));
        var chosen = id == 0 ? null : session.Role["gems"].FirstOrDefault(gem => gem.Long(0) == id) ?? throw new Refusal(Refusal.NotThere);
        foreach (var other in team[places])
            if (other == place || other[gem].Holds(id))
                (other[gem], other[stone]) = (JsonValue.List(), JsonValue.List());
        if (chosen is not null) (place[gem], place[stone]) = (JsonValue.List(id), JsonValue.List(chosen[1]));
        return 0;
    }

    /// <summary>A piece of equipment is no more: no line-up has it.</summary>
    internal static void Forget(Session session, long id)
    {
        foreach (var place in session.Role["teams"].SelectMany(team => team[places]))
        {
            var worn = place[equipment].Select(piece => piece.Long()).ToList().IndexOf(id);
            if (worn < 0) continue;
            JsonValue Without(JsonValue list) => JsonValue.ListOf(list.Where((_, at) => at != worn));
            (place[equipment], place[pieces]) = (Without(place[equipment]), Without(place[pieces]));
        }
    }

    internal static int GemsWorn(Session session) =>
        session.Role["teams"].SelectMany(team => team[places]).Where(place => place[gem].Kind == JsonKind.List)
            .SelectMany(place => place[gem]).Select(worn => worn.Long()).Distinct().Count();

    /// <summary>Somebody who sails wears this gem. The other line-ups do without it.</summary>
    internal static bool Wears(Session session, long id)
    {
        var wearers = session.Role["teams"].SelectMany(team => team[places].Select(place => (Sails: team.Int(sails) != 0, Place: place)))
            .Where(worn => worn.Place[gem].Kind == JsonKind.List && worn.Place[gem].Holds(id)).ToArray();
        if (wearers.Any(worn => worn.Sails)) return true;
        foreach (var (_, place) in wearers) (place[gem], place[stone]) = (JsonValue.List(), JsonValue.List());
        return false;
    }

    static int[] Cabins(Session session) => [.. session.Tables.GetTableByName("adjutant_cabin")?.Keys ?? (IEnumerable<int>)[]];

    /// <summary>[line-up, place, cabin, …]. Cabins that nobody has touched are not kept.</summary>
    static JsonValue Cabin(Session session, JsonValue args)
    {
        var (place, position) = (Team(session, args)[places][args.Int(1)], args.Int(2));
        if (place.Count < 1 || place.Int(hero) == 0 || position < 0 || position >= Cabins(session).Length)
            throw new Refusal(Refusal.NotThere);
        while (place[cabins].Count <= position) place[cabins].Add(JsonValue.List(0, 1));
        return place[cabins][position];
    }

    /// <summary>Whoever serves elsewhere changes places with the one who was here.</summary>
    [Method("edit_fellow_adjutant_cabin", "number number number hero?", Function = FunctionID.Adjutant)]
    internal static JsonValue Appoint(Session session, JsonValue args)
    {
        var (cabin, team, comes) = (Cabin(session, args), Team(session, args), args.Int(3));
        if (comes != 0 && team[places].Any(place => place.Int(hero) == comes)) return Refusal.NotNow;
        if (comes != 0 && team[places].SelectMany(place => place[cabins]).FirstOrDefault(other => other.Int(0) == comes) is { } before)
            before[0] = cabin[0];
        cabin[0] = comes;
        return 0;
    }

    [Method("edit_fellow_adjutant_cabin_level", "number number number", Function = FunctionID.Adjutant)]
    internal static JsonValue Furnish(Session session, JsonValue args)
    {
        var (cabin, owned) = (Cabin(session, args), session.Belongings);
        var level = cabin.Int(1) + 1;
        if (session.Tables.GetAdjutantCabinTable(Cabins(session)[args.Int(2)])?.data[level] is not { } next
            || session.Record.Int("level") < next.OpenLevel) return Refusal.NotNow;
        owned.Pay(next.LvUpCost);
        cabin[1] = level;
        return [0, new ProtoAdjutantLevelUp { level = level, items = owned.Records }];
    }
}
