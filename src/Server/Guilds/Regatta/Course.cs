using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The water between two guilds while somebody real is there: { "at": up to when it has been sailed, "first": who sank
/// the first boat, "boats": { captain: { "guild", "state", "sunk", "x", "y", "honour", "ship" } }, "duels": [[one,
/// other, end, crew of one, crew of the other] …] }. Made-up captains sail and fight by themselves.
/// </summary>
sealed class Course(Regatta regatta, int evening, int race)
{
    internal const int Free = 0, Sunk = 1, Fighting = 2, Gone = 4;
    const int boat = 110;
    const int between = 40, lastsAmongThem = 10, patience = 240, hearing = 20, crews = 3, turn = 7, perBoat = 30, quiet = 30,
        mostBoats = 12, firstShip = 6001, ships = 8;
    const int abreast = 4, room = 130, lane = 120, upper = 120, lower = -240;

    readonly string name = Regatta.Race(evening, race);
    JsonValue Kept => regatta.Kept["courses"][name];
    JsonValue Boats => Kept["boats"];
    long Start => regatta.Start(evening);
    /// <summary>The lower number sails from the left.</summary>
    long[] Sides => [.. regatta.Sides(evening, race).Order()];

    internal JsonValue? this[long captain] => Boats[$"{captain}"] is { IsNone: false } found ? found : null;
    /// <summary>Whoever has gathered in time; he may come back.</summary>
    internal bool Holds(long captain) => regatta.Kept["courses"].Has(name) && this[captain] is not null;
    static bool IsAfloat(JsonValue boat) => boat.Int("state") is Free or Fighting;
    IEnumerable<KeyValuePair<string, JsonValue>> Of(long guild) => Boats.Pairs.Where(boat => boat.Value.Long("guild") == guild);
    IEnumerable<long> Idle(long guild) =>
        Of(guild).Select(boat => long.Parse(boat.Key)).Where(captain => MadeUp.Is(captain) && this[captain]!.Int("state") == Free);

    void Tell(Notice kind, JsonValue news, long but = 0)
    {
        foreach (var session in regatta.Server.Sessions.Where(
            session => session.Player != but && session.IsHere && this[session.Player] is { } boat && boat.Int("state") != Gone).ToArray())
            session.Push(kind, news.Copy());
    }

    void Launch(long captain, long guild, int x, int y, int ship) => Boats[$"{captain}"] = new()
    {
        ["guild"] = guild, ["state"] = Free, ["sunk"] = 0, ["x"] = x, ["y"] = y, ["honour"] = 0, ["ship"] = ship,
    };

    internal void Enter(Session session, long guild, int x, int y, int ship)
    {
        if (!regatta.Kept["courses"].Has(name))
        {
            regatta.Kept["courses"][name] = new()
            {
                ["at"] = ServerTime.Now, ["first"] = 0, ["boats"] = JsonValue.Map(), ["duels"] = JsonValue.List(),
            };
            foreach (var (shore, side) in Sides.Index())
                foreach (var (place, captain) in (Guilds.Find(regatta.Server, side)?.Extras.Take(mostBoats) ?? []).Index())
                    Launch(captain, side, (shore == 0 ? RegattaRules.LeftShore : RegattaRules.RightShore) + place % abreast * room,
                        upper - place / abreast * lane, firstShip + (int)(captain % ships));
        }
        if (this[session.Player] is { } own) { if (own.Int("state") == Gone) own["state"] = Free; }
        else
        {
            (x, y) = Berth(x, y);
            Launch(session.Player, guild, x, y, ship);
        }
        Tell(Notice.BoatJoined, [guild, session.Player, session.Record.Text("nick_name"), [x, y], ship], but: session.Player);
        session.Push(Notice.RaceOpen, [Start - RegattaRules.Opens, Kept["first"].Copy(), Card(Sides[0]), Card(Sides[1])]);
        session.Push(Notice.Boats,
            JsonValue.ListOf(Sides.Select(side => JsonValue.ListOf(Of(side).Select(boat => Record(long.Parse(boat.Key)))))));
    }

    JsonValue Card(long guild) =>
        [guild, 0, regatta.NameOf(guild), regatta.Line(guild)?.Int(2) ?? 0, 0, regatta.Line(guild)?.Int(0) ?? 1, 0, 0];
    JsonValue Record(long captain)
    {
        var boat = this[captain]!;
        return [captain, People.Role(regatta.Server, captain)["record"].Text("nick_name"), boat["state"].Copy(), boat["sunk"].Copy(),
            [boat["x"].Copy(), boat["y"].Copy()], boat["honour"].Copy(), Whole, boat["ship"].Copy()];
    }
    static JsonValue Whole => [0, 0, 0, 0, 0];

    void Set(long captain, int to)
    {
        this[captain]!["state"] = to;
        Tell(Notice.BoatState, [captain, to]);
    }
    internal void Move(long captain, int x, int y)
    {
        (this[captain]!["x"], this[captain]!["y"]) = (x, y);
        Tell(Notice.BoatMoved, [captain, [x, y]], but: captain);
    }
    internal void Leave(long captain)
    {
        if (this[captain] is not { } own) return;
        Tell(Notice.BoatLeft, [own["guild"].Copy(), captain]);
        if (IsAfloat(own)) own["state"] = Gone;
    }

    internal bool MayFight(long captain, long other) =>
        ServerTime.Now >= Start && this[captain] is { } own && own.Int("state") == Free && this[other] is { } enemy
            && enemy.Int("state") == Free && own.Long("guild") != enemy.Long("guild");
    internal void Fight(long one, long other, params ReadOnlySpan<JsonValue> crews)
    {
        Kept["duels"].Add(JsonValue.List([one, other, ServerTime.Now + patience, .. crews]));
        Set(one, Fighting);
        Set(other, Fighting);
    }
    internal void Show(long other, JsonValue fight) => regatta.Server.Sessions.FirstOrDefault(
        session => session.Player == other && session.IsHere)?.Push(Notice.BoatAttacked, fight);

    /// <summary>Whoever says that he has won is heard, once. If it doesn't hold, he has lost soon after.</summary>
    internal (JsonValue Ours, JsonValue Theirs)? Judge(long captain, long other)
    {
        if (Kept["duels"].FirstOrDefault(duel => duel.Long(0) == captain && duel.Long(1) == other && duel.Count > crews) is not { } duel)
            return null;
        var (ours, theirs) = (duel[crews].Copy(), duel[crews + 1].Copy());
        Kept["duels"] = JsonValue.ListOf(Kept["duels"].Where(one => one.Long(0) != captain).Select(one => one.Copy())
            .Append(JsonValue.List(captain, other, ServerTime.Now + hearing)));
        return (ours, theirs);
    }

    /// <summary>Whom he has attacked and not yet told anything about.</summary>
    internal long Rival(long captain) =>
        Kept["duels"].FirstOrDefault(duel => duel.Long(0) == captain && duel.Count > crews)?.Long(1) ?? 0;

    /// <returns>False when there was no such fight, or its time is over.</returns>
    internal bool End(long captain, long other, bool won)
    {
        if (!Kept["duels"].Any(duel => duel.Long(0) == captain && duel.Long(1) == other)) return false;
        Sink(won ? captain : other, won ? other : captain);
        return true;
    }

    void Sink(long winner, long loser)
    {
        Kept["duels"] = JsonValue.ListOf(Kept["duels"].Where(duel => duel.Long(0) != winner && duel.Long(0) != loser)
            .Select(duel => duel.Copy()));
        if (Kept.Long("first") == 0) Kept["first"] = winner;
        var boat = this[winner]!;
        (boat["sunk"], boat["honour"], boat["state"], this[loser]!["state"]) =
            (boat.Int("sunk") + 1, boat.Int("honour") + perBoat, Free, Sunk);
        Tell(Notice.BoatSunk, [winner, loser, boat["sunk"].Copy(), boat["honour"].Copy(), Whole]);
        Tell(Notice.BoatState, [winner, Free]);
        Tell(Notice.BoatState, [loser, Sunk]);
    }

    /// <summary>Up to this moment. Gives the winner once there is one.</summary>
    internal long Sail()
    {
        var (from, until) = (Kept.Long("at"), Math.Min(ServerTime.Now, Start + RegattaRules.Lasts));
        for (var now = from + 1; now <= until; now++)
        {
            Kept["at"] = now;
            // Whoever was away for longer sees them where they are now.
            if (until - now < quiet) Steer(now);
            if (now < Start) continue;
            foreach (var duel in Kept["duels"].Where(duel => duel.Long(2) <= now).ToArray()) Settle(duel.Long(0), duel.Long(1));
            if ((now - Start) % between == 0) Meet(now);
            if (Sides.FirstOrDefault(side => !Of(side).Any(boat => IsAfloat(boat.Value))) is > 0 and var beaten)
                return Finish(Sides.First(side => side != beaten));
        }
        if (ServerTime.Now < Start + RegattaRules.Lasts) return 0;
        return Finish(Sides.OrderByDescending(side => Of(side).Count(boat => IsAfloat(boat.Value)))
            .ThenByDescending(side => Of(side).Sum(boat => boat.Value.Int("sunk"))).ThenByDescending(regatta.Might).First());
    }

    /// <summary>Nobody lies there, or sails there. Boats that don't cover each other can be told apart, and touched.</summary>
    bool IsFree(int x, int y, long but) => !Boats.Pairs.Any(other => other.Key != $"{but}" && IsAfloat(other.Value)
        && Math.Abs(other.Value.Int("x") - x) < boat && Math.Abs(other.Value.Int("y") - y) < lane);

    /// <summary>The free place that is nearest, so that nobody hides another.</summary>
    (int X, int Y) Berth(int x, int y) =>
        (from lanes in Enumerable.Range(0, (upper - lower) / lane + 1)
         from rooms in Enumerable.Range(-abreast, 2 * abreast + 1)
         let place = (X: x + rooms * room / 2, Y: upper - lanes * lane)
         where IsFree(place.X, place.Y, but: 0)
         orderby Math.Abs(place.X - x) + Math.Abs(place.Y - y)
         select place).FirstOrDefault((x, y));

    /// <summary>Along a lane or into the next one, never far: on the way nobody gives way.</summary>
    void Steer(long now)
    {
        const int west = RegattaRules.LeftShore, east = RegattaRules.RightShore + RegattaRules.BeachWide;
        var (far, across) = now < Start ? (room - boat, 0) : (2 * boat, 1);
        foreach (var captain in Sides.SelectMany(Idle).Where(captain => (captain + now) % turn == 0).ToArray())
            for (var tries = 6; tries > 0; tries--)
            {
                var (x, y, change) = (this[captain]!.Int("x"), this[captain]!.Int("y"), Random.Shared.Next(-across, across + 1));
                if (change == 0) x = Math.Clamp(x + Random.Shared.Next(-far, far + 1), west, east);
                else y = Math.Clamp(y + change * lane, lower, upper);
                if (!IsFree(x, y, but: captain)) continue;
                Move(captain, x, y);
                break;
            }
    }

    /// <summary>One of them goes alongside the nearest of the others.</summary>
    void Meet(long now)
    {
        if (Idle(Sides[0]).ToArray() is not { Length: > 0 } ours || Idle(Sides[1]).ToArray() is not { Length: > 0 } theirs) return;
        var one = Random.Shared.Pick(ours);
        int Away(long captain, string way) => Math.Abs(this[captain]!.Int(way) - this[one]!.Int(way));
        var other = theirs.MinBy(captain => Away(captain, "x") + Away(captain, "y"));
        var (x, y) = (this[other]!.Int("x"), this[other]!.Int("y"));
        Move(one, IsFree(x - boat, y, but: one) ? x - boat : x + boat, y);
        Fight(one, other);
        Kept["duels"][Kept["duels"].Count - 1][2] = now + lastsAmongThem;
    }

    /// <summary>A captain who doesn't come out of his fight has lost it.</summary>
    void Settle(long one, long other)
    {
        var (first, second) = MadeUp.Is(one) ? (MadeUp.Might(regatta.Server, one), MadeUp.Might(regatta.Server, other)) : (0, 1);
        var won = Random.Shared.NextDouble() * (first + second) < first;
        Sink(won ? one : other, won ? other : one);
    }

    long Finish(long winner)
    {
        foreach (var (captain, boat) in Boats.Pairs)
            if (!MadeUp.Is(long.Parse(captain)) && Guilds.Life(regatta.Server.Store[$"players/{captain}"]) is var life)
                life["honour"] = life.Int("honour") + boat.Int("honour");
        Tell(Notice.RaceOver, [winner, Sides.First(side => side != winner)]);
        return winner;
    }
}
