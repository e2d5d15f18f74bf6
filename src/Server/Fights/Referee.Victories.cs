using Velmora.Engine;
using Velmora.Game;

namespace Velmora.Server;

// Victories that somebody waits for: one is judged within some milliseconds.
partial class Referee
{
    /// <summary>In millionths.</summary>
    const int half = 500_000;
    const int tries = 8;

    /// <summary>
    /// A record that ends as it is told counts with the stars to which it comes. Where it ends otherwise, a lesson has helped
    /// or the rules have a fault: then the captain is believed as far as his crew gets by itself, when its foes come half beaten.
    /// </summary>
    /// <param name="team">As it was told to the captain at the start.</param>
    /// <param name="stars">Those he reports.</param>
    /// <returns>No stars for what nobody can have won so, and how the fight went where its record holds.</returns>
    internal (int Stars, Verdict? Fight) Judge(int scene, int stage, JsonValue team, JsonValue proof, int stars)
    {
        Prepare();
        try
        {
            if (Again(scene, stage, team, JsonValue.Null, proof) is { Won: true } fight) return (fight.Stars, fight);
        }
        catch (JsonException problem) { Journal.Warn($"The record of a fight cannot be read: {problem.Message}"); }
        var best = 0;
        for (var chance = 1; chance <= tries && best < stars; chance++)
            best = Math.Max(best, AgainstTheWeary(scene, stage, team, chance).Stars);
        return (Math.Min(best, stars), null);
    }

    static Verdict AgainstTheWeary(int scene, int stage, JsonValue team, int chance)
    {
        var heroes = Game.Crew(team, out var captain);
        var info = new LogicBattleStartInfo(scene, stage, heroes, null, captain, 0, true, 0, 0);
        info.InitStartLifeByMillionPercent(null, [.. info.GetRightStartFighters().Select(_ => half)]);
        return Run(new(info), chance);
    }

    /// <summary>The first fight of all takes long, so he has his first one while somebody else fights.</summary>
    internal void Wake(int scene, int stage, JsonValue team) => wakes ??= Try(scene, stage, team.Copy(), _ => { });
    Task? wakes;
}
