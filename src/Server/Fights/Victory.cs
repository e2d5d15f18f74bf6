using Velmora.Engine;
using Velmora.Tables;

namespace Velmora.Server;

/// <summary>Victories that a captain's game reports with "balance_scene".</summary>
static class Victory
{
    /// <summary>What counts of one. Game masters are believed, and without a referee everybody is.</summary>
    /// <param name="team">As it was told at the start.</param>
    /// <param name="told">[_, scene, stage, stars, 1, token, _, how it went]</param>
    /// <returns>No stars for what this crew can't have done.</returns>
    internal static (int Stars, Referee.Verdict? Fight) Judge(Session session, JsonValue team, JsonValue told)
    {
        var stars = Math.Clamp(told.Int(3), 1, StageRules.FullStars);
        if (session.IsMaster || session.Server.Referee is not { } referee) return (stars, null);
        var judged = referee.Judge(told.Int(1), told.Int(2), team, told[7], stars);
        if (judged.Stars == 0) Journal.Warn($"{session.Player} reports a victory at stage {told.Int(2)} that his crew can't have won");
        return judged;
    }
}
