using System.Numerics;
using static Velmora.Tables.Buff_Function_Type;

namespace Velmora.Game;

/// <summary>The attributes with which somebody enters a battle. They stay as they are, whatever the hero learns meanwhile.</summary>
public readonly record struct PlayerActorBattleAttr
{
    public readonly int life, ghost_relive_buff_id, fight_level;
    public readonly float life_steal, attack, magic_attack, defense, magic_defense, penetration, magic_penetration, accuracy, dodge,
        critical, critical_resist;

    public PlayerActorBattleAttr(IBattleActor actor)
    {
        (life, ghost_relive_buff_id, fight_level) = (actor.Life, actor.GhostReliveBuffId, actor.FightLevel);
        life_steal = LogicBattle.SafeToInt(actor.Lifesteal, 0.1f);
        (attack, magic_attack) = (LogicBattle.SafeToInt(actor.Attack, 0.1f), LogicBattle.SafeToInt(actor.MagicAttack, 0.1f));
        (defense, magic_defense) = (LogicBattle.SafeToInt(actor.Defense, 0.1f), LogicBattle.SafeToInt(actor.MagicDefense, 0.1f));
        (penetration, magic_penetration) = (LogicBattle.SafeToInt(actor.ArmorPenetration, 0.001f),
            LogicBattle.SafeToInt(actor.MagicPenetration, 0.001f));
        (accuracy, dodge) = (BattleMath.RoundFloat(actor.Accuracy, 1000), BattleMath.RoundFloat(actor.Dodge, 1000));
        (critical, critical_resist) = (BattleMath.RoundFloat(actor.Crit, 1000), BattleMath.RoundFloat(actor.CritResistance, 1000));
    }
}

partial class Fighter
{
    const int camps = 4;

    // Who he is
    public int Id => Actor.ID;
    public long NpcId => Actor.NPCID;
    public string Name => Actor.Name;
    public int Level => Actor.Level;
    public Position_Type PositionType => Actor.PositionRule;
    /// <summary>His place in the line-up: the lower, the further in front.</summary>
    public int PositionValue => Actor.PositionValue;
    public bool IsFront => PositionType == Position_Type.Position_Front;
    public bool IsMiddle => PositionType == Position_Type.Position_Middle;
    public bool IsBack => PositionType == Position_Type.Position_Back;
    public bool IsPirate => Actor.FellowCampID == 1;
    public bool IsNavy => Actor.FellowCampID == 2;
    public bool IsSeaMonster => Actor.FellowCampID == 3;
    public bool IsLegendary => Actor.FellowCampID == camps;
    public bool IsAttacker => Actor.CharacterType is 0 or 4;
    public bool IsDenfensor => Actor.CharacterType == 1;
    public bool IsHealer => Actor.CharacterType == 2;
    public bool IsAssistor => Actor.CharacterType == 3;
    public bool IsMale => Actor.Sex == 1;
    public bool IsElite => Actor.IsElite;
    public bool IsBoss => Actor.IsBoss;
    public bool IsHero => Actor.IsHero;
    /// <summary>He fights for whoever looks on.</summary>
    public bool IsOwn => TeamSide == Battle.OwnSide;
    public bool IsCaptain => FighterMgr.Captain(TeamSide) == this;
    public bool IsGhost => GhostReliveBuffId > 0;
    public int GhostReliveBuffId => attributes.ghost_relive_buff_id;
    public int FightLevel => attributes.fight_level;
    /// <summary>By slot.</summary>
    public BaseSkill?[] Skills { get; }
    public BaseSkill? GetSkillByType(int type) => Array.Find(Skills, skill => skill?.SkillTypeID == type);

    // What he has
    public int MaxLife { get; private set; }
    public int MaxMana => 1000;
    public int MaxRage => BattleConfig.Instance.teamMaxRage;
    public int Life { get => StateData.Life; set => StateData.Life = Math.Min(value, MaxLife); }
    public int Mana { get => StateData.Mana; set => StateData.Mana = Math.Min(value, MaxMana); }
    public int Rage { get => StateData.Rage; set => StateData.Rage = Math.Min(value, MaxRage); }
    /// <summary>The rage of his side.</summary>
    public int MyCaptainMana => FighterMgr.Captain(TeamSide)?.Rage ?? 0;
    public float LostLifePercent => Life < MaxLife ? (MaxLife - Life) / (float)MaxLife : 0;
    public bool IsUndead { get => StateData.IsUndead; set => StateData.IsUndead = value; }
    public bool IsFixLife { get => StateData.IsFixLife; set => StateData.IsFixLife = value; }
    public bool IsFixMana { get => StateData.IsFixMana; set => StateData.IsFixMana = value; }
    public bool IsFixRage { get => StateData.IsFixRage; set => StateData.IsFixRage = value; }

    // What his buffs make of him
    public float GetBuffFunctionValue(Buff_Function_Type function) => BuffMgr.GetBuffValue(function);
    public float GetBuffPercentValue(Buff_Function_Type function) => BuffMgr.GetBuffValue(function) * 0.0001f;
    public bool HaveBuffFunction(Buff_Function_Type function) => BuffMgr.HasBuffFunction(function);
    public bool HaveBuffType(int type) => BuffMgr.HasBuffType(type);
    float V(Buff_Function_Type function) => BuffMgr.GetBuffValue(function);
    float P(Buff_Function_Type function) => BuffMgr.GetBuffValue(function) * 0.0001f;

    public float Attack => attributes.attack * (1 + P(Attack_Change_Percent)) + V(Attack_Change_Value);
    public float Defense => attributes.defense * (1 + P(Denfense_Change_Percent)) + V(Denfense_Change_Value);
    public float MagicAttack => attributes.magic_attack * (1 + P(Magic_Attack_Change_Percent)) + V(Magic_Attack_Change_Value);
    public float MagicDefense => attributes.magic_defense * (1 + P(Magic_Denfense_Change_Percent)) + V(Magic_Denfense_Change_Value);
    public float Crit => attributes.critical * (1 + P(Crit_Change_Percent)) + P(Crit_Change_Value);
    public float CritResistance => attributes.critical_resist * (1 + P(Crit_Resist_Change_Percent)) + P(Crit_Resist_Change_Value);
    public float HitRate => attributes.accuracy * (1 + P(Accurate_Add_Percent)) + P(Accurate_Add_Value);
    public float DodgeRate => attributes.dodge + P(Dodge_Rate_Change_Value);
    public float IgnoreDefense => attributes.penetration;
    public float MagicPenetration => attributes.magic_penetration;
    public int AbsorbLevel => LogicBattle.SafeToInt(attributes.life_steal + V(Absort_Level_Change_Value), 0.1f);
    public float BeHitFlyRate => 1 + P(Hit_Fly_Ratio_Change);
    public float BeHitBreakRate => 1 + P(Break_Ratio_Change);
    public float AttackCDRate => (1 + P(Attack_CD_Change)) * BattleConfig.Instance.castSkillOption.attackSpeedRate;

    // How he is
    public bool IsAlive => StateData.IsAlive;
    /// <summary>Alive, or about to come back.</summary>
    public bool IsRealAlive => IsAlive || HaveBuffFunction(Relive_After_Dead);
    /// <summary>Who has fallen can still be aimed at for a moment.</summary>
    public bool IsTargetable => IsSpawned && !IsDisposed && (IsAlive || DyingTime <= 2 && !IsDieFly);
    public bool IsUnbeatable => UnbeatableTime > 0 || CurrentSkill is { SkillTypeID: (int)SkillType.Ultra };
    public float UnbeatableTime => StateData.UnbeatableTime;
    public float DyingTime => CurrentStateId == FighterStateType.Die ? StateData.DyingTime : 0;
    public FighterStateType CurrentStateId => StateData.StateId;
    public bool IsIdle => CurrentStateId == FighterStateType.Idle;
    /// <summary>Thrown off the field, dead.</summary>
    public bool IsDieFly => CurrentStateId == FighterStateType.DieFly;
    public bool CanDoTriggerAction(FighterStateTriggerType trigger, int v) =>
        StateData.State?.GetTriggerNextState(trigger, v) is not (null or FighterStateType.None);
    /// <summary>Whether such a hit finds him in the air or down.</summary>
    public bool WillBeComboByHit(int hitLevel) =>
        StateData.State?.GetTriggerNextState(FighterStateTriggerType.BeHit, hitLevel) == FighterStateType.SBeHit;

    public BaseSkill? CurrentSkill => StateData.SkillStateData.Skill;
    public Fighter? CurrentSkillTarget => StateData.SkillStateData.TargetFighter;
    /// <summary>Whom he strikes at this very moment.</summary>
    public Fighter? CurrentHitTarget => StateData.SkillStateData.CurrentHitFighter;
    public float CurrentCommonCD => StateData.SkillStateData.CommonCd;
    public FighterStatistics? Statistics => StateData.SkillStateData.Statistics;

    // Where he is
    public bool IsGround => PassiveMove.IsGround;
    public float FloorY => CurrentBattleField?.FloorCenter.Y ?? Position.Y;
    /// <summary>His middle.</summary>
    public Vector3 FocusPosition => Position + Up * (HitHeight * 0.5f);

    // How he is seen
    public bool IsVisible
    {
        get => Listener?.IsVisible(this) ?? false;
        set => Listener?.SetVisible(this, value);
    }
    public bool IsLoaded => Listener?.IsLoaded(this) ?? true;
}
