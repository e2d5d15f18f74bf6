using System.Numerics;

namespace Velmora.Game;

public enum AvatarFaceLook { FaceLook_FightIdle = 1, FaceLook_Rage, FaceLook_Hurt, FaceLook_Victory }

/// <summary>Where rage comes from.</summary>
public enum AddRageType { Kill_Award, Skill, Hurt }

/// <summary>What becomes of the fighters. A listener takes what it shows.</summary>
partial interface IBattleListener
{
    // His model
    /// <summary>He will take part; his model can be loaded.</summary>
    void OnCreated(Fighter fighter) { }
    bool IsLoaded(Fighter fighter) => true;
    bool IsVisible(Fighter fighter) => true;
    void SetVisible(Fighter fighter, bool visible) { }
    /// <summary>Where his model stands and looks, a little behind the fight.</summary>
    (Vector3 Position, Vector3 Forward) Pose(Fighter fighter) => (fighter.Position, fighter.Forward);
    void OnSpawned(Fighter fighter) { }
    void OnPaused(Fighter fighter, bool paused) { }
    /// <param name="immediately">He does not fade. Also comes again for whoever is gone but may still be seen.</param>
    void OnDisposed(Fighter fighter, bool immediately) { }

    // What he does
    /// <summary>He has entered a state: its look and its animation begin.</summary>
    void OnState(Fighter fighter, FighterState state) { }
    /// <summary>Comes with every step, to bring back an animation that has drifted away.</summary>
    void KeepState(Fighter fighter, FighterState state) { }
    void OnLifeChanged(Fighter fighter) { }
    void OnManaChanged(Fighter fighter) { }
    void OnRageChanged(Fighter fighter, int difference) { }
    void OnDie(Fighter fighter) { }
    void OnRelive(Fighter fighter) { }
    void OnKillEnemy(Fighter fighter) { }
    void OnAddRage(Fighter fighter, int value, AddRageType type, string? skillName = null) { }

    // Skills and hits
    void OnEnterSkill(Fighter fighter, BaseSkill skill) { }
    /// <summary>What the skill has started ends, and what it has hidden is shown again.</summary>
    void OnLeaveSkill(Fighter fighter, BaseSkill skill) { }
    /// <summary>An event of the skill's timeline that only shows something: an effect, a sound, a move of the camera.</summary>
    void OnSkillEvent(Fighter fighter, SkillActionFrameEvent what, Fighter? target) { }
    void OnBeHit(SkillHitFighterInfo hit) { }
    void OnBuffHurt(Fighter fighter, int damage) { }
    /// <summary>Somebody performs his ultimate skill; null when it is over.</summary>
    void OnSoloMode(Fighter? fighter) { }

    // Buffs
    void OnCastBuff(Fighter caster, BaseSkill? skill, BuffData buff, IBattleBadge? badge) { }
    void OnAddBuff(Fighter fighter, BattleBuff buff) { }
    /// <returns>The instance of the effect; below 1 is none.</returns>
    int PlayBuffEffect(BattleBuff buff) => 0;
    void RemoveEffect(int instance) { }
    void ShowEffect(int instance, bool visible) { }

    // Bullets
    void OnFired(Bullet bullet) { }
    /// <param name="burst">It ends in the field, with its last effect.</param>
    void OnDisposed(Bullet bullet, bool burst) { }
}
