using Velmora.Engine;

namespace Velmora.Server;

/// <summary>
/// A fight that the captain's game plays and reports. It counts once, for the mode
/// and the stage for which it was begun, and no fight is over at once.
/// <code>
/// Fight.Begin(session, "rock", stage);                     // a new one takes the place of one that was never ended
/// var fight = Fight.End(session, "rock", stage);           // refuses whatever was not begun; gives what Begin was told
/// </code>
/// </summary>
static class Fight
{
    /// <summary>Seconds.</summary>
    const int shortest = 4;

    /// <param name="about">What the end has to know.</param>
    public static string Begin(Session session, string mode, long stage, JsonValue? about = null)
    {
        var token = Guid.NewGuid().ToString("N");
        session.Role["fight"] = new()
        {
            ["mode"] = mode, ["stage"] = stage, ["since"] = ServerTime.Now, ["token"] = token, ["about"] = about ?? JsonValue.List(),
        };
        return token;
    }

    /// <summary>Whoever asks twice in one moment would pay twice.</summary>
    public static bool HasJustBegun(Session session, string mode, long stage) =>
        session.Role.Has("fight") && session.Role["fight"] is var fight && fight.Text("mode") == mode && fight.Long("stage") == stage
            && ServerTime.Passed(fight.Long("since")) < shortest;

    /// <param name="token">For modes whose client sends back what it was given.</param>
    /// <param name="atOnce">Players may skip these fights.</param>
    public static JsonValue End(Session session, string mode, long stage, string? token = null, bool atOnce = false)
    {
        var role = session.Role;
        if (!role.Has("fight") || role["fight"] is var fight
            && (fight.Text("mode") != mode || fight.Long("stage") != stage || token is not null && fight.Text("token") != token
            || !atOnce && ServerTime.Passed(fight.Long("since")) < shortest)) throw new Refusal(Refusal.NotNow);
        role.Remove("fight");
        return fight["about"];
    }
}
