using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>
/// A fight that the captain's game plays and reports. It counts once, for the mode and the stage for which
/// it was begun, no fight is over at once, and nobody has done more in it than his crew can do.
/// <code>
/// // A new one takes the place of one that was never ended.
/// Fight.Begin(session, "rock", stage, new(scene, place, People.Muster(session.Role), foes), about);
/// var fight = Fight.End(session, "rock", stage);           // refuses whatever was not begun
/// if (fight.IsWon(args.Int(1) == 1)) owned.Give(…);        // a victory that isn't believed is a defeat
/// </code>
/// </summary>
sealed class Fight(Session session, Encounter sides)
{
    /// <summary>Seconds.</summary>
    internal const int Shortest = 4;
    /// <summary>By so much may be told more than any try has reached.</summary>
    const int luck = 20;

    /// <summary>What the beginning has told.</summary>
    public JsonValue About { get; private init; } = JsonValue.Null;
    /// <summary>One that was begun before five has cost a try of that day, none of today.</summary>
    public bool IsOfToday { get; private init; } = true;
    public long Since { get; private init; }

    /// <param name="about">What the end has to know.</param>
    public static string Begin(Session session, string mode, long stage, Encounter sides, JsonValue? about = null)
    {
        var token = Guid.NewGuid().ToString("N");
        session.Role["fight"] = new()
        {
            ["mode"] = mode, ["stage"] = stage, ["since"] = ServerTime.Now, ["token"] = token, ["sides"] = sides.Kept,
            ["about"] = about ?? JsonValue.List(), ["day"] = ServerTime.Today,
        };
        session.Server.Referee?.Wake(sides);
        return token;
    }

    /// <summary>Whoever asks twice in one moment would pay twice.</summary>
    public static bool HasJustBegun(Session session, string mode, long stage) =>
        session.Role.Has("fight") && session.Role["fight"] is var fight && fight.Text("mode") == mode && fight.Long("stage") == stage
            && ServerTime.Passed(fight.Long("since")) < Shortest;

    /// <param name="token">For modes whose client sends back what it was given.</param>
    /// <param name="atOnce">Players may skip these fights.</param>
    public static Fight End(Session session, string mode, long stage, string? token = null, bool atOnce = false)
    {
        var role = session.Role;
        if (!role.Has("fight") || role["fight"] is var fight
            && (!fight.Has("sides") || fight.Text("mode") != mode || fight.Long("stage") != stage
            || token is not null && fight.Text("token") != token
            || !atOnce && ServerTime.Passed(fight.Long("since")) < Shortest)) throw new Refusal(Refusal.NotNow);
        role.Remove("fight");
        return new(session, new(fight["sides"]))
        {
            About = fight["about"], IsOfToday = fight.Int("day", ServerTime.Today) == ServerTime.Today, Since = fight.Long("since"),
        };
    }

    // Game masters are believed, and without a referee everybody is.
    Referee? Referee => session.IsMaster ? null : session.Server.Referee;

    /// <summary>Those who have come along.</summary>
    public IEnumerable<int> Heroes => sides.Crew[0].Select(hero => hero.Int(0));

    /// <summary>A victory whose record ends in the same way when it is fought again.</summary>
    public Referee.Verdict? Again(JsonValue proof) => Referee?.Again(sides, proof);

    public bool IsWon(bool told) => told && AtMost(1, fight => fight.Won ? 1 : 0) == 1;
    /// <summary>Good hands may save one hero more.</summary>
    public int Stars(int told) => AtMost(Math.Clamp(told, 1, StageRules.FullStars), fight => fight.Won ? fight.Stars + 1 : 0);
    // In percent. What a boss has lost of his life, all foes of theirs, and what the crew has kept.
    public int Share(int told) => Percent(told, fight => fight.Share);
    public int Harm(int told) => Percent(told, fight => fight.Harm);
    public int Left(int told) => Percent(told, fight => fight.Left);
    int Percent(int told, Func<Referee.Verdict, float> reached) =>
        AtMost(Math.Clamp(told, 0, 100), fight => (int)MathF.Ceiling(reached(fight) * 100) + luck);
    /// <param name="time">In milliseconds.</param>
    public bool IsBeatenWithin(int time) => AtMost(1, fight => fight.Share >= 1 && fight.Milliseconds <= time ? 1 : 0) == 1;

    /// <summary>What is told, as far as this crew comes in one of several tries.</summary>
    int AtMost(int told, Func<Referee.Verdict, int> reached)
    {
        if (told <= 0 || Referee is not { } referee) return told;
        var best = 0;
        try
        {
            foreach (var fight in Tries(referee))
                if ((best = Math.Max(best, reached(fight))) >= told) return told;
        }
        catch (Exception problem)
        {
            // It's nobody's fault who has won.
            Journal.Exception(problem, $"The fight at stage {sides.Stage} cannot be judged");
            return told;
        }
        Journal.Warn($"{session.Player} tells more of a fight at stage {sides.Stage} than his crew can have done");
        return best;
    }

    readonly List<Referee.Verdict> seen = [];
    IEnumerator<Referee.Verdict>? next;
    /// <summary>Each is fought once, whatever is asked of it.</summary>
    IEnumerable<Referee.Verdict> Tries(Referee referee)
    {
        next ??= referee.AtBest(sides).GetEnumerator();
        for (var place = 0; place < seen.Count || next.MoveNext(); place++)
        {
            if (place == seen.Count) seen.Add(next.Current);
            yield return seen[place];
        }
    }
}
