namespace Velmora.Game;

/// <summary>A hero or an enemy, as far as battles have to know him.</summary>
public interface IBattleActor
{
    // Who he is
    int ID { get; }
    /// <summary>Of an enemy; 0 for heroes.</summary>
    long NPCID { get; }
    string Name { get; }
    bool IsDisposed { get; }
    bool IsNpc { get; }
    bool IsElite { get; }
    bool IsBoss { get; }
    /// <summary>Some enemies are heroes too.</summary>
    bool IsHero { get; }
    int Sex { get; }
    int CharacterType { get; }
    int FellowCampID { get; }
    int RoleMark { get; }
    Position_Type PositionRule { get; }
    int PositionValue { get; }
    int Level { get; }
    /// <summary>His own, or that of the best thing he wears.</summary>
    int FightLevel { get; }

    // What he can
    /// <summary>How strong he is, in one number.</summary>
    int FightForce { get; }
    int Life { get; }
    float Lifesteal { get; }
    float Attack { get; }
    float MagicAttack { get; }
    float Defense { get; }
    float MagicDefense { get; }
    float ArmorPenetration { get; }
    float MagicPenetration { get; }
    float Accuracy { get; }
    float Dodge { get; }
    float Crit { get; }
    float CritResistance { get; }
    float ManaRegeneration { get; }
    float RageRegeneration { get; }
    /// <summary>By slot.</summary>
    BaseSkill?[]? Skills { get; }
    BaseSkill? UltraSkill { get; }
    bool IsSkillUnLocked(int seq);

    // What he brings along
    int StartMana { get; }
    int StartRage { get; }
    /// <summary>In the order in which he casts them.</summary>
    IReadOnlyList<StartBuff> StartBuffs { get; }
    /// <summary>0 for those who are no ghosts.</summary>
    int GhostReliveBuffId { get; }
    (int Id, int Level)? Ship { get; }

    JsonValue ToJson();
    JsonValue ShipDataToJson();
    void ParseShipData(JsonValue data);
}

/// <summary>A buff that somebody casts when his fight begins.</summary>
/// <param name="Level">Of what he wears; 0 for everything else.</param>
public readonly record struct StartBuff(int Id, int Level = 0, IBattleBadge? Badge = null);

/// <summary>What a badge makes of its buff.</summary>
public interface IBattleBadge
{
    /// <summary>Milliseconds by which the buff lasts longer.</summary>
    int TimeAdd { get; }
    /// <summary>By how much its values grow, in 1/10000.</summary>
    int ValueAdd { get; }
    float EffectRate { get; }
    bool IsDisposed { get; }
}
