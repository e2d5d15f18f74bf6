using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// The water between two guilds while somebody real is there: { "at": up to when it has been sailed, "first": who sank the
/// first boat, "boats": { captain: { "guild", "state", "until": when that ends by itself, "sunk", "x", "y", "honour", "ship", "fought":
/// when he last attacked } },
/// "fights": what Course.Duels.cs says }. Made-up captains sail and fight by themselves.
/// </summary>
sealed partial class Course(Regatta regatta, int evening, int race)
{
    internal const int Free = 0, Sunk = 1, Fighting = 2, Gone = 4, Protected = 8;
    const int boat = 110, between = 40, turn = 7, quiet = 30, mostBoats = 12;
    /// <summary>
    /// Made-up captains of one guild sail ships of one kind, so that both sides are told apart: light sails and dark ones.
    /// </summary>
    static readonly int[] ships = [6002, 6008];
    const int abreast = 4, widest = 32, room = 130, lane = 120, upper = 140, lower = -220;

    readonly string name = Regatta.Race(evening, race);
    JsonValue Kept => regatta.Kept["courses"][name];
    JsonValue Boats => Kept["boats"];
    long Start => regatta.Start(evening);
    /// <summary>The lower number sails from the left.</summary>
    long[] Sides => [.. regatta.Sides(evening, race).Order()];

    internal JsonValue? this[long captain] => Boats[$"{captain}"] is { IsNone: false } found ? found : null;
    /// <summary>Whoever has gathered in time; he may come back.</summary>
    internal bool Holds(long captain) => regatta.Kept["courses"].Has(name) && this[captain] is not null;
    internal bool Holds(long captain, long guild) => Holds(captain) && this[captain]!.Long("guild") == guild;
    static bool IsAfloat(JsonValue boat) => boat.Int("state") is Free or Fighting or Protected;
    IEnumerable<KeyValuePair<string, JsonValue>> Of(long guild) => Boats.Pairs.Where(boat => boat.Value.Long("guild") == guild);
    int Afloat(long guild) => Of(guild).Count(boat => IsAfloat(boat.Value));
    IEnumerable<long> Idle(long guild) =>
        Of(guild).Select(boat => long.Parse(boat.Key)).Where(captain => MadeUp.Is(captain) && this[captain]!.Int("state") == Free);

    void Tell(Notice kind, JsonValue news, long but = 0)
    {
        foreach (var (key, boat) in Boats.Pairs)
            if (long.Parse(key) is var captain && captain != but && !MadeUp.Is(captain) && boat.Int("state") != Gone)
                regatta.Server.Tell(captain, kind, news.Copy());
    }

    void Launch(long captain, long guild, int x, int y, int ship) => Boats[$"{captain}"] = new()
    {
        ["guild"] = guild, ["state"] = Free, ["sunk"] = 0, ["x"] = x, ["y"] = y, ["honour"] = 0, ["ship"] = ship,
    };

    internal void Enter(Session session, long guild, (int X, int Y) at, int ship)
    {
        if (!regatta.Kept["courses"].Has(name))
        {
            regatta.Kept["courses"][name] = new()
            {
                ["at"] = ServerTime.Now, ["first"] = 0, ["boats"] = JsonValue.Map(), ["fights"] = JsonValue.Map(),
            };
            foreach (var (shore, side) in Sides.Index())
                foreach (var (place, captain) in
                    (Guilds.Find(regatta.Server, side)?.Extras.Where(regatta.IsAshore).Take(mostBoats) ?? []).Index())
                    Launch(captain, side, Shore(side) + place % abreast * room, upper - place / abreast * lane, ships[shore]);
            Invite();
        }
        if (this[session.Player] is { } known)
        {
            // Nobody waits at home until the others are sunk.
            if (known.Int("state") == Gone)
                (known["state"], known["until"]) = ServerTime.Now < Start ? (Free, 0L)
                    : (Sunk, known.Long("until", 0) is > 0 and var mended ? mended : ServerTime.Now + RegattaRules.Mends);
        }
        else
        {
            var (x, y) = Berth(at.X, at.Y);
            Launch(session.Player, guild, x, y, ship);
            regatta.Note(session.Player, session.Guild);
        }
        Announce(session.Player);
        if (this[session.Player]!.Int("state") != Free) Tell(Notice.BoatState, State(session.Player), but: session.Player);
        session.Push(Notice.RaceOpen, [Start - RegattaRules.Opens, Kept["first"].Copy(), Card(Sides[0]), Card(Sides[1])]);
        session.Push(Notice.Boats,
            JsonValue.ListOf(Sides.Select(side => Writing.List(Of(side).Select(boat => Record(long.Parse(boat.Key)))))));
        session.Push(Notice.BoatState, State(session.Player));
    }

    void Announce(long captain)
    {
        var (boat, record) = (this[captain]!, People.Role(regatta.Server, captain)["record"]);
        Tell(Notice.BoatJoined, new BoatJoined
        {
            Guild = boat.Long("guild"), Captain = captain, Name = record.Text("nick_name"), X = boat.Int("x"), Y = boat.Int("y"),
            Ship = boat.Int("ship"), Power = record.Int("might"),
        }, but: captain);
    }

    /// <summary>
    /// Captains of other guilds come as guests until both sides are equally many: a small guild has as good an evening as a large one.
    /// </summary>
    void Invite()
    {
        var most = Math.Max(mostBoats, Sides.Max(side => Of(side).Count()));
        var guests = new Queue<long>(MadeUp.In(regatta.Server, (int)regatta.Harbour).Where(regatta.IsAshore)
            .Except(Sides.SelectMany(side => Guilds.Find(regatta.Server, side)?.Extras ?? [])).OrderBy(_ => Luck.Dice.Next()));
        foreach (var (shore, side) in Sides.Index())
            for (var missing = most - Of(side).Count(); missing > 0 && guests.TryDequeue(out var guest); missing--)
            {
                var (x, y) = Berth(Shore(side) + room, upper);
                Launch(guest, side, x, y, ships[shore]);
                Announce(guest);
            }
    }

    int Shore(long guild) => guild == Sides[0] ? RegattaRules.LeftShore : RegattaRules.RightShore;

    JsonValue Card(long guild) =>
        [guild, 0, regatta.NameOf(guild), regatta.Line(guild)?.Int(2) ?? 0, regatta.Line(guild)?.Int(3) ?? 0,
            regatta.Line(guild)?.Int(0) ?? 1, 0, 0];
    BoatRecord Record(long captain)
    {
        var (boat, record) = (this[captain]!, People.Role(regatta.Server, captain)["record"]);
        return new()
        {
            Captain = captain, Name = record.Text("nick_name"), State = boat.Int("state"), Sunk = boat.Int("sunk"), X = boat.Int("x"),
            Y = boat.Int("y"), Honour = boat.Int("honour"), Lives = Whole, Ship = boat.Int("ship"), Power = record.Int("might"),
        };
    }
    static int[] Whole => [0, 0, 0, 0, 0];

    BoatState State(long captain) =>
        new() { Captain = captain, State = this[captain]!.Int("state"), Until = this[captain]!.Long("until", 0) };
    /// <param name="until">When that is over by itself.</param>
    void Set(long captain, int to, long until = 0)
    {
        (this[captain]!["state"], this[captain]!["until"]) = (to, until);
        Tell(Notice.BoatState, State(captain));
    }
    internal void Move(long captain, int x, int y) => Move(captain, x, y, but: captain);
    void Move(long captain, int x, int y, long but)
    {
        (this[captain]!["x"], this[captain]!["y"]) = (x, y);
        Tell(Notice.BoatMoved, new BoatMoved { Captain = captain, X = x, Y = y }, but);
    }
    internal void Leave(long captain)
    {
        if (this[captain] is not { } own) return;
        Tell(Notice.BoatLeft, [own["guild"].Copy(), captain]);
        // A boat that is being mended doesn't sail without its captain, but it will be ready when he is back.
        if (IsAfloat(own)) own["until"] = 0;
        own["state"] = Gone;
    }
    internal void TakeOut(long captain)
    {
        GiveUp(captain);
        Leave(captain);
        Boats.Remove($"{captain}");
    }

    /// <summary>Up to this moment. Gives the winner once there is one.</summary>
    internal long Sail()
    {
        // The others have given up their guild.
        if (Sides is [var last]) return Finish(last);
        var (from, until) = (Kept.Long("at"), Math.Min(ServerTime.Now, Start + RegattaRules.Lasts));
        for (var now = from + 1; now <= until; now++)
        {
            Kept["at"] = now;
            // Whoever was away for longer sees them where they are now.
            if (until - now < quiet) Steer(now);
            if (now < Start) continue;
            if (now == Start) Invite();
            ShowLate(now);
            foreach (var duel in Fights.Where(duel => duel.Long("end") <= now).ToArray()) Settle(duel);
            Mend(now);
            if ((now - Start) % between == 0) Meet(now);
            // Until then those who are being mended count, too.
            var quick = now < Start + Regatta.Quickest;
            bool Sails(KeyValuePair<string, JsonValue> boat) => IsAfloat(boat.Value) || quick && IsMended(boat.Value);
            if (Sides.FirstOrDefault(side => !Of(side).Any(Sails)) is > 0 and var beaten)
                return Finish(Sides.First(side => side != beaten));
        }
        if (ServerTime.Now < Start + RegattaRules.Lasts) return 0;
        return Finish(Sides.OrderByDescending(Afloat)
            .ThenByDescending(side => Of(side).Sum(boat => boat.Value.Int("sunk"))).ThenByDescending(regatta.Might).First());
    }

    /// <summary>
    /// Nobody lies there, is mended there, or sails there. Boats that don't cover each other can be told apart, and touched.
    /// </summary>
    bool IsFree(int x, int y, long but) => !Boats.Pairs.Any(other => other.Key != $"{but}"
        && (IsAfloat(other.Value) || IsMended(other.Value))
        && Math.Abs(other.Value.Int("x") - x) < boat && Math.Abs(other.Value.Int("y") - y) < lane);

    /// <summary>The nearest free place, so that nobody hides another. On full water at least not all lie in one.</summary>
    (int X, int Y) Berth(int x, int y) =>
        (from lanes in Enumerable.Range(0, (upper - lower) / lane + 1)
         from rooms in Enumerable.Range(-widest, 2 * widest + 1)
         let place = (X: x + rooms * room / 2, Y: upper - lanes * lane)
         where place.X is >= Race.West and <= Race.East
         orderby Math.Abs(place.X - x) + Math.Abs(place.Y - y)
         select place).Where(place => IsFree(place.X, place.Y, but: 0))
            .FirstOrDefault((Math.Clamp(x + Luck.Dice.Next(-abreast * room, abreast * room), Race.West, Race.East), y));

    /// <summary>Along a lane or into the next one, never far: on the way nobody gives way.</summary>
    void Steer(long now)
    {
        const int west = RegattaRules.LeftShore, east = RegattaRules.RightShore + RegattaRules.BeachWide;
        var (far, across) = now < Start ? (room - boat, 0) : (2 * boat, 1);
        foreach (var captain in Sides.SelectMany(Idle).Where(captain => (captain + now) % turn == 0).ToArray())
            for (var tries = 6; tries > 0; tries--)
            {
                var (x, y, change) = (this[captain]!.Int("x"), this[captain]!.Int("y"), Luck.Dice.Next(-across, across + 1));
                if (change == 0) x = Math.Clamp(x + Luck.Dice.Next(-far, far + 1), west, east);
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
        var one = Luck.Dice.Pick(ours);
        int Away(long captain, string way) => Math.Abs(this[captain]!.Int(way) - this[one]!.Int(way));
        var other = theirs.MinBy(captain => Away(captain, "x") + Away(captain, "y"));
        var (x, y) = Berth(this[other]!.Int("x") - boat, this[other]!.Int("y"));
        Move(one, x, y);
        Fight(one, other, now + lastsAmongThem);
    }

    internal long Finish(long winner)
    {
        foreach (var (captain, boat) in Boats.Pairs)
            if (!MadeUp.Is(long.Parse(captain)) && Guilds.Life(People.Document(regatta.Server, long.Parse(captain))) is var life)
                life["honour"] = life.Int("honour") + boat.Int("honour");
        Tell(Notice.RaceOver, [winner, Boats.Select(boat => boat.Long("guild")).FirstOrDefault(guild => guild != winner)]);
        return winner;
    }
}
