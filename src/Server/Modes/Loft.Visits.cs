using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// What happens on the ladder while a captain is away. Made-up captains climb too: now and then one from
/// below tries, and their fights are worked out beside the calls. The last of them can be seen again: the
/// document "loft fights/CAPTAIN" keeps { number: [visitors, own crew, chance] }.
/// </summary>
static partial class Loft
{
    const int longestLog = 20, apart = 6 * 3600, mostVisits = 3, seenAgain = 6;
    const int cameLost = 1, came = 2, stood = 3, stands = 4, who = 7, fight = 8;

    /// <summary>
    /// [when, won, 1 when the other came, from, to, name, portrait, captain, number of the fight or 0], the latest first.
    /// </summary>
    static void Note(JsonValue role, bool great, bool won, bool visit, int from, int to, JsonValue rival, int number = 0, long ago = 0)
    {
        var own = Own(role, great);
        // Whoever is said to have come at night found him where the last note says.
        var when = Math.Max(ServerTime.Now - ago, Math.Min(own["log"][0].Long(0, 0), ServerTime.Now));
        var note = JsonValue.List(when, won ? 1 : 0, visit ? 1 : 0, from, to, rival.Text("nick_name"),
            rival.Int("head_id"), rival.Long("id"), number);
        own["log"] = JsonValue.ListOf(own["log"].Prepend(note).Take(longestLog));
        if (visit) own["visits"] = own.Int("visits", 0) + 1;
    }

    /// <summary>Lets those climb who would have come since the last time.</summary>
    static void Visits(Session session, bool great)
    {
        var own = Own(session.Role, great);
        var waits = (int)Math.Min(ServerTime.Passed(own.Long("seen")) / apart, mostVisits);
        if (waits <= 0) return;
        own["seen"] = ServerTime.Now;
        Visit(session, great, waits);
    }

    static void Visit(Session session, bool great, int waits)
    {
        var place = Place(session, great);
        var below = Math.Min(place + Math.Max(place / 50, 1) + waits - 1, places);
        if (waits <= 0 || place >= places || IsTaken(Ladder(session, great), below)) return;
        var (player, visitor) = Holder(session, great, below);
        var (theirs, ours, chance) = (People.Muster(visitor), People.Muster(session.Role), Luck.Dice.Next(1, int.MaxValue));
        if (session.Server.Referee is { } referee) _ = referee.Decide(theirs, ours, chance, fight => Settle(fight.Won, seen: true));
        else Settle(visitor["record"].Int("might") > session.Record.Int("might"), seen: false);

        void Settle(bool lost, bool seen)
        {
            var ladder = Ladder(session, great);
            // Either may have climbed meanwhile.
            if (Place(session, great) != place || Holder(session, great, below).Player != player) return;
            Note(session.Role, great, !lost, visit: true, place, lost ? below : place, visitor["record"],
                seen ? Keep(session, theirs, ours, chance) : 0, (waits - 1) * apart);
            if (lost)
            {
                PayEvenings(session, great, session.Player);
                (ladder[$"{place}"], ladder[$"{below}"]) = (player, session.Player);
                Choose(session, great, below);
            }
            // He may have read of his old place already. No rungs: of what happened while he was away the log tells.
            session.Server.Tell(session.Player, "loft_moved", [great ? 1 : 0, Place(session, great), JsonValue.List()]);
            Visit(session, great, waits - 1);
        }
    }

    /// <returns>The number under which the fight can be seen again.</returns>
    static int Keep(Session session, JsonValue theirs, JsonValue ours, int chance)
    {
        var kept = session.Store.OrAnew($"loft fights/{session.Player}");
        var number = kept.Int("last", 0) + 1;
        (kept["last"], kept[$"{number}"]) = (number, JsonValue.List(theirs.Copy(), ours.Copy(), chance));
        kept.Remove($"{number - seenAgain}");
        return number;
    }

    /// <summary>
    /// [great]: the notes, each with the number of its fight, and with the captain if one
    /// can get even with him. Whoever has read them knows of all visits.
    /// </summary>
    [Method("loft_log", "number")]
    internal static JsonValue Log(Session session, JsonValue args)
    {
        var great = args.Int(0) == 1;
        var (own, known) = (Own(session.Role, great), $"loft fights/{session.Player}");
        if (own.Int("visits", 0) > 0) own["visits"] = 0;
        return [0, Writing.List(own["log"].Select(note =>
        {
            var (number, rival) = (note.Int(fight, 0), note.Long(who, 0));
            var isKept = number > 0 && session.Store.Has(known) && session.Store.OrAnew(known).Has($"{number}");
            return new LoftNews
            {
                When = note.Long(0), Won = note.Int(1) == 1, Visit = note.Int(2) == 1, From = note.Int(3), To = note.Int(4),
                Name = note.Text(5), Portrait = note.Int(6),
                Fight = isKept ? number : 0, Rival = HasTaken(note) && Even(session, great, rival) > 0 ? rival : 0,
            };
        }))];
    }

    /// <summary>Somebody came and won a place.</summary>
    static bool HasTaken(JsonValue note) => note.Int(cameLost) == 0 && note.Int(came) == 1 && note.Int(stood) != note.Int(stands);

    /// <summary>Where somebody stands who came and won, as long as that is above the captain; otherwise 0.</summary>
    static int Even(Session session, bool great, long rival)
    {
        if (rival == 0 || !Own(session.Role, great)["log"].Any(note => HasTaken(note) && note.Long(who, 0) == rival)) return 0;
        return PlaceOf(Ladder(session, great), rival) is > 0 and var place && place < Place(session, great) ? place : 0;
    }

    /// <summary>[number of the fight] gives [visitors, own crew, chance].</summary>
    [Method("loft_replay", "number")]
    internal static JsonValue Replay(Session session, JsonValue args) =>
        session.Store.Has($"loft fights/{session.Player}")
            && session.Store.OrAnew($"loft fights/{session.Player}")[$"{args.Int(0)}"] is { Kind: JsonKind.List } fight
            ? [0, fight.Copy()] : Refusal.NotThere;
}
