using static Velmora.Game.ShipAccuracyGrade;

namespace Velmora.Game;

/// <summary>
/// The bombs that roll to their moment, for the player to fire. Places are shares of the way: 0 where a bomb appears, 1 at the mark.
/// </summary>
public sealed class BombTrack(Duel duel)
{
    /// <summary>Widths of the good places, in seconds.</summary>
    public float perfectTime = 0.2f, goodTime = 0.3f, badTime = 0.6f;

    public sealed class Bomb
    {
        public float Place { get; internal set; }
        public bool IsSpecial { get; internal set; }
    }

    readonly List<Bomb> bombs = [];
    readonly int[] lastIntervals = new int[4];
    int intervals;
    float next, nextShot;

    SeaBattleShipCtrl Ship => duel.Left;
    /// <summary>The oldest first. While the guns rage they stand still.</summary>
    public IReadOnlyList<Bomb> Bombs => bombs;
    /// <summary>Shots in the present rage.</summary>
    public int RageShots { get; private set; }
    /// <summary>Tells how each bomb went, misses too.</summary>
    public Action<Bomb, ShipAccuracyGrade>? Graded { get; set; }

    float Half(float width) => width / 2 / Ship.BombTriggerTime;
    float Off(Bomb bomb) => MathF.Abs(bomb.Place - 1);
    public bool IsPerfect(Bomb bomb) => Off(bomb) <= Half(perfectTime);

    internal void Step(float seconds)
    {
        if (Ship.IsRaging) { next = MathF.Max(next, duel.Time); return; }
        RageShots = 0;
        foreach (var bomb in bombs) bomb.Place += seconds / Ship.BombTriggerTime;
        while (duel.Time >= next)
        {
            bombs.Add(new() { Place = MathF.Max(duel.Time - next, 0) / Ship.BombTriggerTime });
            next += Ship.MinBombInterval * Interval();
        }
        while (bombs is [var oldest, ..] && oldest.Place > 1 + Half(badTime)) Take(oldest, Miss);
        if (Ship.PerfectComboCount < duel.Config.triggerSpecialCount || bombs.Count < duel.Config.triggerSpecialCount) return;
        bombs[duel.Config.triggerSpecialCount - 1].IsSpecial = Ship.SpecialBomb is not null;
        Ship.ClearPerfectCombo();
    }

    /// <summary>The same pause never comes five times in a row.</summary>
    int Interval()
    {
        var most = Ship.MostIntervals;
        int drawn;
        do drawn = duel.Random.Next(1, most + 1); while (most > 1 && Array.TrueForAll(lastIntervals, last => last == drawn));
        return lastIntervals[intervals++ % lastIntervals.Length] = drawn;
    }

    void Take(Bomb bomb, ShipAccuracyGrade grade)
    {
        bombs.Remove(bomb);
        Graded?.Invoke(bomb, grade);
    }

    /// <summary>The player fires. Too early costs nothing.</summary>
    /// <returns>How well; null when nothing was fired.</returns>
    public ShipAccuracyGrade? Tap()
    {
        if (duel.Result is not null) return null;
        if (Ship.IsRaging)
        {
            // Quicker than the guns nobody fires, however fast he touches.
            if (duel.Time < nextShot) return null;
            nextShot = duel.Time + duel.Config.rage_bomb_interval;
            Ship.Fire(Perfect);
            RageShots++;
            return Perfect;
        }
        if (bombs is not [var oldest, ..] || Off(oldest) > Half(badTime)) return null;
        var grade = IsPerfect(oldest) ? Perfect : Off(oldest) <= Half(goodTime) ? Good : Bad;
        Take(oldest, grade);
        if (oldest.IsSpecial) Ship.SpecialFire(grade == Bad ? Bad : Perfect); else Ship.Fire(grade);
        return grade;
    }
}
