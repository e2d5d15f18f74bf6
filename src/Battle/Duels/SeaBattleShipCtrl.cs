namespace Velmora.Game;

/// <summary>One of the crew of a duelling ship, with his share of her life.</summary>
[Scripted]
public sealed class SeaBattleShipFighter(IBattleActor hero)
{
    public IBattleActor actor => hero;
    public int MaxLife { get; internal set; }
    public int Life { get; internal set; }
}

/// <summary>A ship in a duel: her crew, her life and her guns.</summary>
[Scripted]
public sealed partial class SeaBattleShipCtrl(Duel duel, int side)
{
    readonly List<SeaBattleShipFighter> fighters = [];

    SeaBattleConfig Config => duel.Config;
    public int Side => side;
    public SeaBattleShipCtrl Opponent => side == 0 ? duel.Right : duel.Left;
    public int Id { get; init; }
    public int Level { get; init; }
    public string TeamName { get; init; } = "";
    public string ShipName => DataTableMgr.Instance.GetShipTable(Id)?.InitialName ?? "";
    public string ShipModel => DataTableMgr.Instance.GetShipLevelupConsumptionTable(Id)?.data[Level]?.ShipModel ?? "";

    public float Attack { get; set; }
    public int Life { get; set; }
    public int MaxLife { get; private set; }
    /// <summary>How badly she is hurt, from 0 to 2.</summary>
    public int CurrentDamagedPhase => Life < MaxLife * Config.damage_phase_2 ? 2 : Life < MaxLife * Config.damage_phase_1 ? 1 : 0;

    public List<SeaBattleShipFighter> Fighters => fighters;
    public int FighterCount => fighters.Count;
    public SeaBattleShipFighter? GetFighter(int idx) => fighters.ElementAtOrDefault(idx);
    /// <summary>The first of the crew leads.</summary>
    public int CaptainId => GetFighter(0)?.actor.ID ?? 0;
    public int CalculateFightForce() => fighters.Sum(fighter => fighter.actor.FightForce);

    /// <summary>
    /// The whole crew comes aboard: all have the same part of her life, and her guns are as strong as they are on average.
    /// </summary>
    public void AddFighters(IEnumerable<IBattleActor> crew)
    {
        fighters.AddRange(crew.Select(actor => new SeaBattleShipFighter(actor)));
        if (fighters.Count == 0) return;
        Attack = fighters.Sum(fighter => (float)fighter.actor.Attack + fighter.actor.MagicAttack) / (2 * fighters.Count)
            * (duel.IsFast ? 2 : 1);
        var share = (int)(fighters.Sum(fighter => (double)fighter.actor.Life) / fighters.Count);
        foreach (var fighter in fighters) fighter.Life = fighter.MaxLife = share;
        Life = MaxLife = share * fighters.Count;
    }

    /// <summary>Hits go to one after the other instead of to anybody.</summary>
    public bool SelectHurtFighterByOrder { get; set; }
    int lastHurtIdx = -1;

    /// <param name="captain">It is for the first of the crew, whoever else was hurt last.</param>
    public void Hurt(int life, bool captain = false)
    {
        if (fighters.Count == 0) return;
        var hurt = captain ? 0 : SelectHurtFighterByOrder ? (lastHurtIdx + 1) % fighters.Count : Anybody();
        if (hurt >= 0)
        {
            lastHurtIdx = hurt;
            life = Math.Min(life, fighters[hurt].Life);
            fighters[hurt].Life -= life;
        }
        Life -= life;
    }

    /// <summary>Somebody who still stands; -1 for nobody.</summary>
    int Anybody()
    {
        var start = duel.Random.Next(fighters.Count);
        for (var i = 0; i < fighters.Count; i++)
            if (fighters[(start + i) % fighters.Count].Life > 0) return (start + i) % fighters.Count;
        return -1;
    }
}
