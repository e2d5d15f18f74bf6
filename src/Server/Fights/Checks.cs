using Velmora.Engine;

namespace Velmora.Server;

/// <summary>Whether the server comes to the same end of a fight as those who make the game.</summary>
static class Checks
{
    /// <summary>["check_battle", record]: 0 when it could be fought here, and its end.</summary>
    [Method("transmit_battle_data", "text _", Masters = true)]
    internal static JsonValue Battle(Session session, JsonValue args)
    {
        if (args.Text(0) != "check_battle" || session.Server.Referee is not { } referee) return Refusal.NotThere;
        try { return [0, 0, referee.Replay(args[1])]; }
        catch (JsonException problem)
        {
            Journal.Warn($"A fight cannot be checked: {problem.Message}");
            return [0, 1, 0];
        }
    }
}
