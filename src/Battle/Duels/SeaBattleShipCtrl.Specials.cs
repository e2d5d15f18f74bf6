using static Velmora.Game.ShipAccuracyGrade;

namespace Velmora.Game;

// Each ship has a special bomb of her own. What it does takes its time, in the steps of the duel.
partial class SeaBattleShipCtrl
{
    enum Kind { None, FireAll, SpeedUp, CriticalHit, DoubleHit, AccurateHit, DeepSeaHit }

    readonly List<(float At, Action Act)> waiting = [];
    float clock;

    public int SpecialBombId => DataTableMgr.Instance.GetShipTable(Id)?.SpecialBomb ?? 0;
    ShipSpecialBombTable? special;
    public ShipSpecialBombTable? SpecialBomb => special ??= DataTableMgr.Instance.GetShipSpecialBombTable(SpecialBombId);

    void After(float seconds, Action act) => waiting.Add((clock + seconds, act));

    void UpdateSpecials(float deltaTime)
    {
        clock += deltaTime;
        // What comes due may ask for more.
        foreach (var due in waiting.FindAll(step => step.At <= clock).OrderBy(step => step.At).ToArray())
        {
            waiting.Remove(due);
            due.Act();
        }
    }

    public void SpecialFire(ShipAccuracyGrade grade)
    {
        if (SpecialBomb is { } bomb) { duel.Watcher.Special(this, bomb); Start((Kind)(SpecialBombId % 100), bomb, grade); }
        else Fire(grade, fromSpecial: true);
        if (!IsRaging) Encourage(grade, 1);
    }

    void Start(Kind kind, ShipSpecialBombTable bomb, ShipAccuracyGrade grade)
    {
        const float between = 0.1f, rest = 0.2f, whole = 10000;
        switch (kind)
        {
            case Kind.None: Fire(grade, fromSpecial: true); break;
            case Kind.FireAll:
                var count = Opponent.FighterCount;
                for (var i = 0; i < count; i++)
                    After(i * between, () => With(bomb.GetParam(0) / whole, () => Fire(Good, fromSpecial: true)));
                // The hits follow after the flight.
                Aim(count * between + rest + Config.flightTime);
                break;
            case Kind.SpeedUp:
                if (!IsRaging) Rage += bomb.GetParam(0);
                Fire(grade, fromSpecial: true);
                break;
            case Kind.CriticalHit: With(bomb.GetParam(0) / whole, () => Fire(grade, fromSpecial: true)); break;
            case Kind.DoubleHit:
                Fire(grade);
                After(rest, () => Fire(grade, fromSpecial: true));
                break;
            case Kind.AccurateHit:
                Aim(Config.flightTime + rest / 2);
                Fire(grade, fromSpecial: true, atCaptain: true);
                break;
            case Kind.DeepSeaHit:
                Fire(grade, fromSpecial: true);
                var slowed = Opponent;
                slowed.speedAdjust = 1 - bomb.GetParam(0) / whole;
                After(bomb.GetParam(1) / 1000f, () => slowed.speedAdjust = 1);
                break;
        }
    }

    void With(float damage, Action fire)
    {
        attackAdjust = damage;
        try { fire(); }
        finally { attackAdjust = 1; }
    }

    void Aim(float seconds)
    {
        var target = Opponent;
        target.SelectHurtFighterByOrder = true;
        After(seconds, () => target.SelectHurtFighterByOrder = false);
    }
}
