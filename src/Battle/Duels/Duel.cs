namespace Velmora.Game;

/// <summary>Sees what happens in a duel, and decides nothing.</summary>
public interface IDuelWatcher
{
    /// <param name="gun">Counts the ship's shots; the guns take turns.</param>
    void Fired(SeaBattleShipCtrl ship, int gun, ShipAccuracyGrade grade);
    /// <summary>A ball has come down on the ship, or beside her.</summary>
    void Landed(SeaBattleShipCtrl ship, int gun, ShipAccuracyGrade grade);
    void Special(SeaBattleShipCtrl ship, ShipSpecialBombTable bomb);
}

/// <summary>Two ships and their cannons, in fixed steps: <c>while (duel.Result is null) duel.Step(1f / 30)</c>.</summary>
public sealed class Duel
{
    public const int Won = 1, Lost = -1, Undecided = 0;

    sealed class Nobody : IDuelWatcher
    {
        public void Fired(SeaBattleShipCtrl ship, int gun, ShipAccuracyGrade grade) { }
        public void Landed(SeaBattleShipCtrl ship, int gun, ShipAccuracyGrade grade) { }
        public void Special(SeaBattleShipCtrl ship, ShipSpecialBombTable bomb) { }
    }

    /// <param name="fast">Both ships hit twice as hard, for half the time.</param>
    public Duel(SeaBattleData data, bool fast, Random random, SeaBattleConfig? config = null)
    {
        const int strangers = 501;
        (Config, Random, IsFast) = (config ?? new(), random, fast);
        Left = Ship(0, data.LeftShipId, data.LeftShipLevel, data.LeftTeamName, data.LeftActors);
        Right = Ship(1, data.RightShipId, data.RightShipLevel, data.RightTeamName, data.RightActors);
        Track = new(this);

        SeaBattleShipCtrl Ship(int side, int id, int level, string name, IBattleActor[] crew)
        {
            var ship = new SeaBattleShipCtrl(this, side) { Id = id == 0 ? strangers : id, Level = Math.Max(level, 1), TeamName = name };
            ship.AddFighters(crew);
            return ship;
        }
    }

    public SeaBattleConfig Config { get; }
    public Random Random { get; }
    public bool IsFast { get; }
    public IDuelWatcher Watcher { get; set; } = new Nobody();
    public SeaBattleShipCtrl Left { get; }
    public SeaBattleShipCtrl Right { get; }
    /// <summary>The bombs that the player fires.</summary>
    public BombTrack Track { get; }

    public float Length => IsFast ? Config.seabattleTime / 2 : Config.seabattleTime;
    public float Time { get; private set; }
    public int? Result { get; private set; }

    public void Step(float seconds)
    {
        if (Result is not null) return;
        Time += seconds;
        if (Time >= Length) { Result = Undecided; return; }
        Track.Step(seconds);
        Left.UpdateFighting(seconds);
        Right.UpdateFighting(seconds);
        if (Left.Life < 1) Result = Lost; else if (Right.Life < 1) Result = Won;
    }

    /// <summary>Fires every bomb at its best moment to the end: better than this nobody does.</summary>
    public Duel Perfectly()
    {
        const float step = 1f / 30;
        while (Result is null)
        {
            Step(step);
            if (Left.IsRaging || Track.Bombs is [var oldest, ..] && Track.IsPerfect(oldest)) Track.Tap();
        }
        return this;
    }
}
