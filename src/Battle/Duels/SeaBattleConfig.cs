namespace Velmora.Game;

/// <summary>How a shot was timed.</summary>
[Scripted]
public enum ShipAccuracyGrade { Perfect, Good, Bad, Miss }

/// <summary>The numbers of the cannon duel.</summary>
public sealed class SeaBattleConfig
{
    /// <summary>Seconds between two bombs, and from the first sight of one to its moment.</summary>
    public float minBombInterval = 0.3f, maxBombInterval = 1.5f, bombTriggerTime = 5;
    /// <summary>How well a ship fires that nobody leads; the rest are misses.</summary>
    public float autoTriggerPerfectRate = 0.2f, autoTriggerGoodRate = 0.5f, autoTriggerBadRate = 0.28f;
    /// <summary>What a shot pushes the ship back, and what a hit rolls her, in degrees.</summary>
    public float recoil = 0.5f, recoilFadeinTime = 0.1f, hitStrength = 5, hitFadeinTime = 0.1f;
    /// <summary>Seconds that a ball is in the air.</summary>
    public float flightTime = 0.6f;
    /// <summary>The part of a ship's attack that each shot does. Strangers have heavier guns, and nobody who aims them.</summary>
    public float attackParam = 0.6f, strangersParam = 1.25f;
    public float seabattleTime = 90;
    /// <summary>How fast both sail while they fight. Until then they are faster.</summary>
    public float fieldFightingMoveSpeed = 10;
    /// <summary>So many perfect shots in a row make a special bomb.</summary>
    public int triggerSpecialCount = 5;
    public int perfectRage = 50, goodRage = 20, badRage = 5, fullRage = 1000;
    public float rageTime = 5, rageModeSpeedChange = 1.5f, rage_bomb_interval = 0.1f;
    /// <summary>Shares of the life below which a ship smokes, and burns.</summary>
    public float damage_phase_1 = 0.7f, damage_phase_2 = 0.4f;
}

/// <summary>Who meets whom. The manager writes it before the duel's place is loaded.</summary>
[Scripted]
public sealed class SeaBattleData
{
    public IBattleActor[] LeftActors { get; set; } = [];
    public IBattleActor[] RightActors { get; set; } = [];
    public int LeftShipId { get; set; }
    public int RightShipId { get; set; }
    public int LeftShipLevel { get; set; }
    public int RightShipLevel { get; set; }
    public string LeftTeamName { get; set; } = "";
    public string RightTeamName { get; set; } = "";
    /// <summary>What is said before; 0 for nothing.</summary>
    public int DialogId { get; set; }
}
