using System.Numerics;

namespace Velmora.Game;

/// <summary>What a fighter does by himself. Each of its draws is part of the battle, so it makes them only where it acts.</summary>
public sealed class FighterAi
{
    const float min_ai_interval = 0.1f, max_ai_interval = 0.3f;
    static readonly Vector3 mAllowFightPositionDiff = new(0.2f, 0.01f, 0.75f);

    readonly Fighter fighter;
    readonly LogicBattle battle;
    float nextActionTime;
    /// <summary>Which of the two plain attacks comes first.</summary>
    int nextAttack;

    /// <summary>
    /// Set by scripts: shown fighters then do only what the player asks for. A battle that is only decided doesn't care.
    /// </summary>
    public static bool global_ai_disable_by_external { get; set; }

    public FighterAi(Fighter fighter)
    {
        (this.fighter, battle) = (fighter, fighter.Battle);
        ChooseAttack();
    }

    public bool Enabled { get; internal set; }

    void ChooseAttack() => nextAttack = battle.RandomValue(0, 1, true);
    void Pause() => nextActionTime = battle.RandomValue(min_ai_interval, max_ai_interval);
    bool Do(SkillType skill) => fighter.DoSkill((int)skill);

    public void Update(float deltaTime)
    {
        if (!Enabled || fighter.ProcessArrangedSkill()) return;
        if (battle.IsPlayRecord && battle.Recorder.ProcessFrameRecord(LogicBattleRecorder.RecordType.FighterSkill, fighter) > 0) return;
        if (global_ai_disable_by_external && !battle.IsLogicOnly) return;
        if (nextActionTime > 0)
        {
            nextActionTime -= deltaTime;
            if (nextActionTime > 0) return;
        }
        fighter.ResetArrangedSkill();

        // For his own side the player decides, and in a replay the record has.
        if (!battle.IsPlayRecord && (fighter.TeamSide == 1 || battle.IsAutoCastSkill || battle.IsLogicOnly) && DoManualSkill()) return;

        if (fighter.AutoRunToFieldFightPosition(mAllowFightPositionDiff) || Do(SkillType.Auto2) || Do(SkillType.Auto1)) Pause();
        else if (nextAttack == 1 ? Do(SkillType.Attack2) || Do(SkillType.Attack1) : Do(SkillType.Attack1) || Do(SkillType.Attack2))
        {
            Pause();
            ChooseAttack();
        }
    }

    bool DoManualSkill()
    {
        bool holdUltra = false, captainReady = false;
        if (BattleConfig.Instance.enable_skill_auto_delay)
        {
            holdUltra = fighter.IsCaptain && fighter.Actor.UltraSkill is { IsEnabled: true }
                && fighter.FighterMgr.Group(fighter.TeamSide)
                    .Exists(mate => mate != fighter && mate.CurrentSkill?.SkillTypeID == (int)SkillType.Advance);
            captainReady = fighter.FighterMgr.Captain(fighter.TeamSide)?.CanDoSkill((int)SkillType.Ultra) ?? false;
        }
        return !holdUltra && fighter.CurrentSkill is not { IsManualSkill: true } && Do(SkillType.Ultra)
            || !captainReady && Do(SkillType.Advance);
    }
}
