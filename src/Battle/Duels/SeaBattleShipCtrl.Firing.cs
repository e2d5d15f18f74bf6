namespace Velmora.Game;

/// <summary>A bomb on its way to its moment.</summary>
public sealed class SeaBattleShipBomb(float time)
{
    /// <summary>When it was scheduled.</summary>
    public float startTime => time;
    /// <summary>The ship's own special bomb.</summary>
    public bool IsSpecial { get; set; }
}

partial class SeaBattleShipCtrl
{
    sealed class BeHitInfo(ShipAccuracyGrade grade, int gun, float delay, float attack, bool atCaptain)
    {
        public ShipAccuracyGrade Grade => grade;
        public int Gun => gun;
        public float Attack => attack;
        public bool AtCaptain => atCaptain;
        public float Left = delay;
    }

    readonly List<BeHitInfo> hits = [];
    readonly Queue<SeaBattleShipBomb> bombs = [];
    float nextBombTime, nextRageBomb;
    int nextGun;

    /// <summary>Perfect shots in a row. A full row waits for its bomb.</summary>
    public int PerfectComboCount { get; private set; }
    public void ClearPerfectCombo() => PerfectComboCount = 0;
    public int Rage { get; private set; }
    /// <summary>Seconds for which the guns fire as fast as they can.</summary>
    public float RageTime { get; private set; }
    public bool IsRaging => RageTime > 0;
    /// <summary>What special bombs change: the damage of shots fired now, and how soon bombs are due.</summary>
    public float attackAdjust { get; set; } = 1;
    public float speedAdjust { get; set; } = 1;

    public float MinBombInterval => MathF.Max(Config.minBombInterval, 0.1f) / (IsRaging ? Config.rageModeSpeedChange : 1);
    public float MaxBombInterval => IsRaging ? MinBombInterval : MathF.Max(Config.maxBombInterval, 0.1f);
    public float BombTriggerTime => Config.bombTriggerTime * speedAdjust / (IsRaging ? Config.rageModeSpeedChange : 1);
    /// <summary>How many of the shortest intervals fit into the longest.</summary>
    internal int MostIntervals => Math.Max((int)MathF.Round(MaxBombInterval / MinBombInterval), 1);

    /// <param name="fromSpecial">Such shots bring no courage of their own.</param>
    public void Fire(ShipAccuracyGrade grade, bool fromSpecial = false, bool atCaptain = false)
    {
        if (grade == ShipAccuracyGrade.Miss) return;
        duel.Watcher.Fired(this, nextGun, grade);
        Opponent.hits.Add(new(grade, nextGun, Config.flightTime,
            attackAdjust * (Attack * (side == 0 ? Config.attackParam : Config.strangersParam)), atCaptain));
        nextGun++;
        if (IsRaging) return;
        if (grade == ShipAccuracyGrade.Perfect) PerfectComboCount++;
        else if (PerfectComboCount < Config.triggerSpecialCount) PerfectComboCount = 0;
        if (!fromSpecial) Encourage(grade, duel.IsFast ? 2 : 1);
    }

    void Encourage(ShipAccuracyGrade grade, int times) => Rage += times * grade switch
    {
        ShipAccuracyGrade.Perfect => Config.perfectRage, ShipAccuracyGrade.Good => Config.goodRage,
        ShipAccuracyGrade.Bad => Config.badRage, _ => 0,
    };

    public void UpdateFighting(float deltaTime)
    {
        UpdateSpecials(deltaTime);
        if (side == 1) UpdateBombs(deltaTime);
        UpdateBeHit(deltaTime);
        UpdateRage(deltaTime);
    }

    /// <summary>Nobody leads this ship: she fires by herself.</summary>
    void UpdateBombs(float deltaTime)
    {
        if (IsRaging)
        {
            if ((nextRageBomb -= deltaTime) >= 0) return;
            Fire(ShipAccuracyGrade.Perfect);
            nextRageBomb = Config.rage_bomb_interval;
            return;
        }
        if (nextBombTime == 0) nextBombTime = duel.Time;
        while (duel.Time >= nextBombTime)
        {
            bombs.Enqueue(new(nextBombTime));
            nextBombTime += MinBombInterval * duel.Random.Next(1, MostIntervals + 1);
        }
        while (bombs.TryPeek(out var due) && duel.Time - due.startTime >= BombTriggerTime)
        {
            bombs.Dequeue();
            var grade = Luck(duel.Random.NextSingle());
            if (due.IsSpecial && grade != ShipAccuracyGrade.Miss) SpecialFire(grade); else Fire(grade);
        }
        if (PerfectComboCount >= Config.triggerSpecialCount && bombs.Count >= Config.triggerSpecialCount)
        {
            bombs.ElementAt(Config.triggerSpecialCount - 1).IsSpecial = true;
            ClearPerfectCombo();
        }
    }

    internal ShipAccuracyGrade Luck(float drawn) =>
        drawn <= Config.autoTriggerPerfectRate ? ShipAccuracyGrade.Perfect
        : drawn <= Config.autoTriggerPerfectRate + Config.autoTriggerGoodRate ? ShipAccuracyGrade.Good
        : drawn < Config.autoTriggerPerfectRate + Config.autoTriggerGoodRate + Config.autoTriggerBadRate ? ShipAccuracyGrade.Bad
        : ShipAccuracyGrade.Miss;

    void UpdateBeHit(float deltaTime)
    {
        for (var i = hits.Count - 1; i >= 0; i--)
        {
            var hit = hits[i];
            if ((hit.Left -= deltaTime) > 0) continue;
            hits.RemoveAt(i);
            if (hit.Grade != ShipAccuracyGrade.Bad) Hurt((int)hit.Attack, hit.AtCaptain);
            duel.Watcher.Landed(this, hit.Gun, hit.Grade);
        }
    }

    void UpdateRage(float deltaTime)
    {
        if (IsRaging) { RageTime -= deltaTime; return; }
        if (Rage < Config.fullRage) return;
        (Rage, RageTime, nextRageBomb, nextBombTime) = (0, Config.rageTime, Config.rage_bomb_interval, 0);
        bombs.Clear();
    }
}
