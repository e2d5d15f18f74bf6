using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The Regatta of a harbour: sixteen guilds, from Thursday to Sunday, half an hour each. "regatta/101" keeps { "week", "first": Thursday's
/// start, "slots": [guild …], "wins": { guild: races }, "closed": evenings that are over, "bets": [{ player: [guild …] } …], "courses": {
/// race: what happens on the water }, "crew": { captain: [guild, victories before that are his, too, evening], of his last race },
/// "champion" }. All of it follows from the clock, so it goes on wherever the server was.
/// </summary>
sealed class Regatta
{
    internal const int Evenings = 4;
    /// <summary>So many seconds a race lasts at least.</summary>
    internal const int Quickest = 600;
    const int thursday = 4, talked = 3600, day = 86_400, prizes = 4, bets = 6, firstBet = 6001, givenUp = 6005, lineMight = 8;

    internal GameServer Server { get; }
    internal long Harbour { get; }
    internal JsonValue Kept { get; }

    Regatta(GameServer server, long harbour)
    {
        (Server, Harbour, Kept) = (server, harbour, server.Store.OrAnew($"regatta/{harbour}"));
        if (!Kept.Has("wins"))
            (Kept["week"], Kept["closed"], Kept["champion"], Kept["slots"], Kept["wins"]) =
                (0, Evenings, "", JsonValue.List(), JsonValue.Map());
    }

    /// <summary>As it stands at this moment.</summary>
    internal static Regatta Of(GameServer server, long harbour)
    {
        var regatta = new Regatta(server, harbour);
        regatta.GoOn();
        // A clock that was ahead may show a week again whose races are over, or have drawn those of a year to come.
        if (ServerTime.Weekday < thursday || Almanac.IsBehind() || Math.Abs(regatta.Kept.Long("first", 0) - First) < day) return regatta;
        if (server.Upkeep.Do($"The draw of regatta/{harbour}", regatta.Draw)) regatta.GoOn();
        return regatta;
    }
    // One that can't be sailed to its end doesn't keep the next week's from being drawn.
    void GoOn() => Server.Upkeep.Do($"regatta/{Harbour} of week {Kept.Int("week")}", Sail);

    /// <summary>The evening that is sailed or comes next; one more when all are over.</summary>
    internal int Evening => Kept.Int("closed");
    internal int Wins(long guild) => Kept["wins"].Int($"{guild}", 0);
    internal long Start(int evening) => Kept.Long("first") + evening * day;
    internal string NameOf(long guild) => Line(guild)?.Text(1) ?? "";
    internal JsonValue? Line(long guild) => Guilds.Book(Server, Harbour)["all"][$"{guild}"] is { IsNone: false } line ? line : null;
    internal long Might(long guild) => Line(guild)?.Long(lineMight) ?? 0;
    internal IEnumerable<long> Sailing => Kept["slots"].Select(slot => slot.Long()).Where(guild => guild != 0);

    /// <summary>When the first races of this week start.</summary>
    static long First => ServerTime.At(
        ServerTime.Date.AddHours(-DayRules.Begins).Date.AddDays(thursday - ServerTime.Weekday).AddHours(RegattaRules.Hour));

    /// <summary>The sixteen with most honour of the week, drawn anew.</summary>
    void Draw()
    {
        (Kept["week"], Kept["first"]) = (ServerTime.Week, First);
        var chosen = Standing(Server, Harbour).Take(RegattaRules.Guilds).ToArray();
        var races = Enumerable.Range(0, Races(0)).ToArray();
        Luck.Dice.Shuffle(chosen);
        Luck.Dice.Shuffle(races);
        // Whoever is played by somebody doesn't wait in vain for the others.
        var slots = new long[RegattaRules.Guilds];
        foreach (var (place, guild) in chosen.OrderByDescending(guild => Guilds.Find(Server, guild)?.Captains.Any()).Index())
            slots[races[place % races.Length] * 2 + place / races.Length] = guild;
        Kept["slots"] = JsonValue.ListOf(slots.Select(guild => (JsonValue)guild));
        (Kept["wins"], Kept["closed"], Kept["courses"], Kept["crew"]) = (JsonValue.Map(), 0, JsonValue.Map(), JsonValue.Map());
        Kept["bets"] = JsonValue.List(JsonValue.Map(), JsonValue.Map(), JsonValue.Map(), JsonValue.Map());
    }

    /// <summary>All guilds: those of real captains, then the others, and of both those that have done most this week in front.</summary>
    internal static IEnumerable<long> Standing(GameServer server, long harbour)
    {
        var extras = Guilds.Book(server, harbour)["company"].Select(guild => guild.Long()).ToArray()
            .Where(guild => Guilds.Find(server, guild) is { } found && !found.Captains.Any()).ToHashSet();
        return Guilds.Book(server, harbour)["all"].Pairs.OrderBy(line => extras.Contains(long.Parse(line.Key)))
            .ThenByDescending(line => Guilds.OfTheWeek(line.Value))
            .ThenByDescending(line => line.Value.Long(lineMight)).Select(line => long.Parse(line.Key)).ToArray();
    }

    internal static string Race(int evening, int race) => $"{evening}/{race}";
    internal static int Races(int evening) => RegattaRules.Guilds / 2 >> evening;
    IEnumerable<long> Slots(int evening, int race) =>
        Kept["slots"].Skip(race * (2 << evening)).Take(2 << evening).Select(slot => slot.Long());
    /// <summary>
    /// Those who still sail against each other in a race: two, one who has nobody, or none. A guild may be given up at any time.
    /// </summary>
    internal long[] Sides(int evening, int race) =>
        [.. Slots(evening, race).Where(guild => guild != 0 && Wins(guild) >= evening && Line(guild) is not null)];
    internal bool IsDecided(int evening, int race) =>
        Slots(evening, race).Any(guild => Wins(guild) > evening) || Sides(evening, race).Length == 0;
    internal bool IsAshore(long captain) => !Kept["courses"].Any(course => course["boats"].Has($"{captain}"));
    /// <summary>Where a guild sails this evening; -1 when it is out or has nobody to sail against.</summary>
    internal int RaceOf(long guild) => Evening >= Evenings ? -1 : Enumerable.Range(0, Races(Evening))
        .FirstOrDefault(race => Sides(Evening, race) is [var one, var other] && (one == guild || other == guild), -1);

    void Sail()
    {
        while (Evening < Evenings && ServerTime.Now >= Start(Evening) - RegattaRules.Opens)
        {
            var (evening, start) = (Evening, Start(Evening));
            for (var race = 0; race < Races(evening); race++)
                if (!IsDecided(evening, race) && Winner(evening, race, start) is > 0 and var winner)
                    Kept["wins"][$"{winner}"] = evening + 1;
            if (ServerTime.Now < start || Enumerable.Range(0, Races(evening)).Any(race => !IsDecided(evening, race))) return;
            Close(evening);
        }
    }

    long Winner(int evening, int race, long start)
    {
        if (!Kept["courses"].Has(Race(evening, race))) return Unwatched(Sides(evening, race), start);
        var (course, name, winner) = (new Course(this, evening, race), $"Race {Race(evening, race)} of regatta/{Harbour}", 0L);
        if (Server.Upkeep.Do(name, () => winner = course.Sail())) return winner;
        winner = Unwatched(Sides(evening, race), start);
        // Whoever was there takes home the honour that he has.
        if (winner != 0) Server.Upkeep.Do($"{name}, at its end,", () => course.Finish(winner));
        return winner;
    }

    /// <summary>Some are home early.</summary>
    long Unwatched(long[] sides, long start)
    {
        if (ServerTime.Now < start) return 0;
        if (sides.Length == 1) return sides[0];
        var home = start + Quickest + (sides[0] * 37 + sides[1] * 101) % (RegattaRules.Lasts - Quickest);
        return ServerTime.Now >= home
            ? sides[Luck.Dice.NextDouble() * (Might(sides[0]) + Might(sides[1]) + 2) < Might(sides[0]) + 1 ? 0 : 1] : 0;
    }

    void Close(int evening)
    {
        Kept["closed"] = evening + 1;
        Kept["courses"] = JsonValue.Map();
        foreach (var (player, guilds) in Kept["bets"][evening].Pairs)
            foreach (var guild in guilds.Select(guild => guild.Long()))
                if (Wins(guild) > evening) Pay(long.Parse(player), bets, firstBet + evening);
                else if (Line(guild) is null) Pay(long.Parse(player), bets, givenUp);
        Tell(evening);
        if (evening + 1 < Evenings) return;
        foreach (var (captain, wins) in Shares())
        {
            // After a damaged file the same week is sailed again.
            var life = Guilds.Life(People.Document(Server, captain));
            if (life.Int("regatta paid", 0) == Kept.Int("week")) continue;
            life["regatta paid"] = Kept.Int("week");
            Pay(captain, prizes, Math.Min(Evenings + 1 - wins, prizes));
        }
        Kept["champion"] = Sailing.Where(guild => Wins(guild) == Evenings).Select(NameOf).FirstOrDefault("");
    }

    /// <summary>
    /// The victories of each captain. Whoever sits with one of the sixteen has a share in all of them since he came; whoever has sailed for
    /// one and lost his chair since, in those until then.
    /// </summary>
    IEnumerable<(long Captain, int Wins)> Shares()
    {
        var sitting = from guild in Sailing.Select(guild => Guilds.Find(Server, guild)).OfType<Guild>()
                      from captain in guild.Captains
                      select (Captain: captain, Wins: Math.Min(Wins(guild.Id), Shared(guild, captain, Evenings)));
        var sailed = from last in Kept["crew"].Pairs
                     select (Captain: long.Parse(last.Key), Wins: Won(last.Value));
        return sitting.Concat(sailed).GroupBy(share => share.Captain).Select(shares => shares.MaxBy(share => share.Wins)).ToArray();
    }
    /// <summary>How many of the first evenings have begun since a captain came to his guild.</summary>
    int Shared(Guild guild, long captain, int evenings) =>
        Enumerable.Range(0, evenings).Count(evening => Start(evening) > guild[captain].Long("since"));

    /// <summary>Until his last race. Once its evening wasn't noted.</summary>
    int Won(JsonValue last) => last.Int(1) + (Wins(last.Long(0)) > last.Int(2, last.Int(1)) ? 1 : 0);

    /// <summary>A captain gathers with his guild this evening. What he has won with another one stays his.</summary>
    internal void Note(long captain, Guild guild)
    {
        if (!Kept.Has("crew")) Kept["crew"] = JsonValue.Map();
        var last = Kept["crew"][$"{captain}"];
        var won = last.IsNone ? 0 : last.Int(2, -1) == Evening ? last.Int(1) : Won(last);
        Kept["crew"][$"{captain}"] = JsonValue.List(guild.Id, Math.Max(Shared(guild, captain, Evening), won), Evening);
    }

    /// <summary>
    /// Everybody hears how his own guild has sailed; whoever has none there, how the strongest has. An hour later it is no news.
    /// </summary>
    void Tell(int evening)
    {
        if (ServerTime.Now >= Start(evening) + RegattaRules.Lasts + talked) return;
        var races = Enumerable.Range(0, Races(evening)).Select(race => Sides(evening, race)).Where(sides => sides.Length == 2)
            .OrderByDescending(sides => sides.Max(Might)).ToArray();
        if (races.Length == 0) return;
        foreach (var told in Server.Sessions.Where(session => session.IsHere)
            .ToLookup(session => races.FirstOrDefault(sides => sides.Contains(Guilds.Life(session.Role).Long("id")), races[0])))
        {
            var (first, last) = (told.Key.MaxBy(Wins), told.Key.MinBy(Wins));
            News.Spread(told, Harbour, News.Sailed, 0, JsonValue.List(NameOf(first)), JsonValue.List(NameOf(last)));
        }
    }

    void Pay(long player, int type, int number)
    {
        var tables = Server.Design.Tables;
        // Chests are opened before they are sent.
        var gifts = (tables.GetEmailReward(type, number) ?? []).SelectMany(
            gift => tables.GetItemTable(gift.ID)?.ChangeList is { Length: > 0 } inside ? inside : [[gift.Type, gift.ID, gift.Count]]);
        Mail.Send(People.Document(Server, player), Server.Design, type, number,
            JsonValue.ListOf(gifts.Select(gift => JsonValue.List(gift[0], gift[1], gift[2]))));
    }
}
