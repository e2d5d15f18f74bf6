namespace Velmora.Game;

/// <summary>
/// Runs the skills of one fighter, step by step along their timelines, and keeps his cooldowns and his flying bullets.
/// </summary>
public sealed partial class FighterSkillStateData
{
    const int commonTypes = 4;

    readonly Fighter fighter;
    readonly LogicBattle battle;
    readonly float[] cooldowns = new float[(int)SkillType.TypeCount];
    readonly FrameDelayManager<SkillActionAttackInfo> delayedAttacks;
    readonly FrameDelayManager<SkillHitFighterInfo> delayedHits;
    readonly SkillMoveProcessor movement;
    readonly SkillActionAttackInfo?[]?[] attacks = new SkillActionAttackInfo?[(int)SkillType.TypeCount][];

    SkillActionFrameEvent[] timeline = [];
    SkillActionFrameEvent? fixHurtWord;
    bool updating, leaving, hasAttacked;
    int next, rageGained, run;

    public FighterSkillStateData(Fighter fighter)
    {
        (this.fighter, battle) = (fighter, fighter.Battle);
        (delayedAttacks, delayedHits, movement) = (new(PerformAttackInfo), new(ProcessHitFighter), new(fighter));
        Statistics = battle.BattleStatistics?.GetFighterStatistics(fighter);
    }

    public BaseSkill? Skill { get; private set; }
    /// <summary>Steps since the skill's start.</summary>
    public int Frame { get; private set; }
    /// <summary>The skill has run to its end and waits to be left.</summary>
    public bool IsNormalEnd { get; private set; }
    public Fighter? TargetFighter { get; internal set; }
    /// <summary>Whom he strikes at this very moment.</summary>
    public Fighter? CurrentHitFighter { get; internal set; }
    public BulletManager BulletMgr { get; } = new();
    public SkillHitRange HitRange { get; } = new();
    public FighterStatistics? Statistics { get; }
    public bool IsDisposed { get; private set; }

    // Cooldowns in seconds, ready at 0. The first four skills share one more.
    public float CommonCd { get; private set; }
    public IReadOnlyList<float> SkillCds => cooldowns;
    public float GetCd(int skillTypeId) => skillTypeId < commonTypes ? MathF.Max(cooldowns[skillTypeId], CommonCd)
        : cooldowns[skillTypeId];
    internal void ClearCd(int skillType)
    {
        cooldowns[skillType] = MathF.Min(cooldowns[skillType], 0);
        if (skillType < commonTypes) CommonCd = 0;
    }
    internal void ClearAllCd()
    {
        Array.Clear(cooldowns);
        CommonCd = 0;
    }

    /// <summary>Casts what he brings along, and his passive skills.</summary>
    internal void OnFightingStart()
    {
        foreach (var buff in fighter.Actor.StartBuffs) fighter.CastBuff(null, buff.Id, buff.Badge, buff.Level);

        CommonCd = 0;
        for (var slot = 0; slot < fighter.Skills.Length; slot++)
        {
            if (fighter.Skills[slot] is not { IsEnabled: true } skill) continue;
            cooldowns[slot] = skill.SkillAttributeData.initCd;
            if (skill.IsPassiveSkill) fighter.DoSkill(slot);
        }
        if (fighter.IsGhost) fighter.CastBuff(null, fighter.GhostReliveBuffId, null, 0);
    }

    /// <summary>A ghost comes back with his second skill.</summary>
    internal void OnRelive()
    {
        if (!fighter.IsGhost || fighter.GetSkillByType((int)SkillType.Auto2) is not { IsEnabled: true }) return;
        fighter.ForceIdle();
        fighter.DoSkill((int)SkillType.Auto2);
    }

    internal void OnEnter(BaseSkill skill)
    {
        // Somebody may force a new skill in the middle of a step that has ended the old one.
        if (leaving) Leave();
        if (Skill is not null || IsDisposed) return;
        (Skill, timeline) = (skill, skill.ActionFrameEvents);
        var numbers = skill.SkillAttributeData;
        cooldowns[skill.SkillTypeID] = numbers.cd;
        if (!skill.IsPassiveSkill) CommonCd = MathF.Max(CommonCd, numbers.globalCd);
        (IsNormalEnd, Frame, next, rageGained, hasAttacked) = (false, 0, 0, 0, false);
        run++;
        (predicted, fixHurtWord) = (null, null);

        if (skill.SkillTypeID == (int)SkillType.Ultra) EnterSolo(); else TargetFighter = TrySelect();
        if (TargetFighter is { } target) fighter.LookAt(target.Position, default); else fighter.SetForwardToFieldForward();
        battle.Listener?.OnEnterSkill(fighter, skill);
        if (!skill.IsPassiveSkill) battle.SkillLockMgr.Lock(fighter.TeamSide, skill.SkillLocks);

        fighter.Mana -= BattleMath.Round(skill.ManaCost * (1 + fighter.GetBuffPercentValue(Buff_Function_Type.Consume_Mana_Change)));
        fighter.Rage -= skill.RageCost;
        Statistics?.OnEnterSkill(fighter, skill.SkillTypeID);
        if (!battle.IsPlayRecord && skill.IsManualSkill) battle.Recorder.RecordFighterSkill(fighter, skill.SkillTypeID);
        fighter.BuffMgr.OnStartSkill(skill);
    }

    /// <summary>Everybody steps back to his place and waits.</summary>
    void EnterSolo()
    {
        var all = fighter.FighterMgr.Fighters;
        fighter.FighterMgr.SetSoloFighter(fighter);
        for (var i = 0; i < all.Count; i++)
        {
            all[i].ForceSetFightPosition();
            if (all[i] != fighter) all[i].ForceIdle();
        }
        TargetFighter = TrySelect();
        PredictTargets();
    }

    public void Update(float deltaTime)
    {
        if (IsDisposed) return;
        updating = true;
        var passed = fighter.AttackCDRate * deltaTime;
        CommonCd -= passed;
        for (var slot = 0; slot < cooldowns.Length; slot++) cooldowns[slot] -= passed;
        BulletMgr.Update(deltaTime);
        if (Skill is not null)
        {
            movement.Update(deltaTime);
            UpdateFrame();
        }
        updating = false;
        if (leaving) Leave();
    }

    void UpdateFrame()
    {
        var own = run;
        delayedAttacks.Update();
        delayedHits.Update();
        // A skill that was forced meanwhile begins with the next step.
        while (Playing() && !IsNormalEnd && next < timeline.Length && timeline[next].actionFrame <= Frame) ProcessEvent(next++);
        if (!Playing()) return;
        if (next >= timeline.Length) IsNormalEnd = true;
        Frame++;

        bool Playing() => Skill is not null && run == own && !IsDisposed;
    }

    /// <summary>In the middle of a step it waits for the step's end.</summary>
    internal void OnLeave() { if (updating) leaving = Skill is not null; else Leave(); }

    void Leave()
    {
        leaving = false;
        if (Skill is not { } skill) return;
        delayedAttacks.Clear();
        delayedHits.Clear();
        predicted = null;
        if (skill.SkillTypeID == (int)SkillType.Ultra)
        {
            fighter.FighterMgr.SetSoloFighter(null);
            foreach (var group in new[] { fighter.FighterMgr.LeftGroup, fighter.FighterMgr.RightGroup })
                for (var i = 0; i < group.Count; i++) group[i].ForceSetFightPosition();
        }
        ShowFighters();
        if (skill.IsManualSkill) battle.Listener?.OnAddRage(fighter, rageGained, AddRageType.Skill, skill.SkillName);
        battle.Listener?.OnLeaveSkill(fighter, skill);
        (TargetFighter, fixHurtWord, Skill, timeline) = (null, null, null, []);
    }

    /// <summary>He has no skill and no target any more, and what he has fired is gone without a hit.</summary>
    public void Dispose()
    {
        if (IsDisposed) return;
        BulletMgr.Clear();
        IsDisposed = true;
        if (fighter.FighterMgr.SoloFighter == fighter) fighter.FighterMgr.SetSoloFighter(null);
        delayedAttacks.Clear();
        delayedHits.Clear();
        (Skill, TargetFighter, CurrentHitFighter, predicted, timeline) = (null, null, null, null, []);
    }
}
