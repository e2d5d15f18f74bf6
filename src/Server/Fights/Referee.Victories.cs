using Velmora.Engine;
using Velmora.Game;

namespace Velmora.Server;

// What somebody waits for: one fight takes some milliseconds.
partial class Referee
{
    /// <summary>In millionths.</summary>
    const int whole = 1_000_000, weary = 300_000;
    const int tries = 8;

    /// <returns>How a victory went whose record ends as it is told. A fight that a lesson has changed comes without one.</returns>
    internal Verdict? Again(Encounter sides, JsonValue proof)
    {
        Prepare();
        try { return Again(sides.Scene, sides.Stage, sides.Crew, sides.Foes, proof) is { Won: true } fight ? fight : null; }
        catch (JsonException problem) { Journal.Warn($"The record of a fight cannot be read: {problem.Message}"); }
        return null;
    }

    /// <summary>
    /// How far a crew gets by itself when its foes come tired. "./bench believed" tells that nobody gets further with good hands.
    /// </summary>
    internal IEnumerable<Verdict> AtBest(Encounter sides, int life = weary)
    {
        Prepare();
        Verdict Try(int chance) => Run(new(Start(sides, life)), chance);
        // Most are believed at once. With the others nobody shall wait for long.
        yield return Try(1);
        foreach (var fight in ParallelEnumerable.Range(2, tries - 1).Select(Try).ToArray()) yield return fight;
    }

    /// <param name="life">Of the foes, in millionths.</param>
    internal static LogicBattleStartInfo Start(Encounter sides, int life)
    {
        var (npcs, other) = (sides.Foes[0][0].IsNumber, 0);
        IBattleActor[] heroes = Game.Crew(sides.Crew, out var captain), rivals = npcs ? [] : Game.Crew(sides.Foes, out other);
        captain = Leader(heroes, sides.CrewLives, captain);
        var info = new LogicBattleStartInfo(sides.Scene, sides.Stage, heroes, rivals, captain, other, true, 0, 0);
        if (npcs) info.overrideRightFighters = [.. sides.Foes.Index().SelectMany(wave => wave.Item.Select(id => Game.Npc(id.Int()))
            .OfType<IBattleActor>().Select(foe => new LogicBattleFighterStartInfo(foe) { wave = wave.Index + 1 }))];
        info.InitStartLifeByMillionPercent(sides.CrewLives, [.. info.GetRightStartFighters().Select((_, place) =>
            (int)((long)life * (place < sides.FoeLives.Length ? sides.FoeLives[place] : whole) / whole))]);
        info.overrideLeftFighters?.Find(hero => hero.isCaptain)?.startRage = sides.Rage;
        return info;
    }

    /// <summary>The first fight of all takes long, so he has his first one while somebody else fights.</summary>
    internal void Wake(Encounter sides)
    {
        if (wakes is not null) return;
        var copy = new Encounter(sides.Kept);
        wakes = Work<Verdict>(() => AtBest(copy).First(), _ => { });
    }
    Task? wakes;
}
