using static Velmora.Tables.Buff_Function_Type;

namespace Velmora.Game;

/// <summary>The buffs of one fighter, in the order in which they came. Most things go from the newest to the oldest.</summary>
public sealed class FighterBuffManager(Fighter fighter)
{
    /// <summary>The only buff of which somebody can have more than one.</summary>
    const int stacking = 350;
    const int randomClasses = 201, wholeClasses = 203, ids = 300;
    /// <summary>Buffs that last as long as this stay from fight to fight.</summary>
    const float lasting = 120000;

    readonly LogicBattle battle = fighter.Battle;
    readonly List<BattleBuff> buffs = [];
    /// <summary>Functions that one of them may have. Most questions are about others, and are asked in every step.</summary>
    readonly bool[] carried = new bool[byte.MaxValue + 1];

    /// <summary>Those that have just been stopped are still among them.</summary>
    public IReadOnlyList<BattleBuff> BuffList => buffs;

    internal void AddBuff(Fighter? caster, BaseSkill? skill, int buffID, IBattleBadge? badgeItem, int equipBuffLevel)
    {
        var own = caster == fighter;
        if (!own && fighter.IsUnbeatable || BuffData.Of(buffID) is not { } data || IsImmueBuff(buffID, data.buffType)) return;
        if (!own && fighter.IsGhost && data.Has(Relive_After_Dead)) return;
        if (!data.Has(Attack_Random_Trigger))
        {
            var rate = skill?.GetBuffRate(data) ?? data.rate;
            if (rate is > 0.00001f and < 0.99999f && battle.RandomValue(true) > rate) return;
        }
        if (data.Has(Forbidden_Relive))
        {
            RemoveBuffByFunctionType(Relive_After_Dead);
            if (!fighter.IsAlive) fighter.StateData.CompleteDeath();
            return;
        }
        if (buffID != stacking) RemoveBuffByID(buffID);

        var buff = new BattleBuff(data, fighter, caster, skill, badgeItem, equipBuffLevel);
        buffs.Add(buff);
        Carry(buff);
        battle.Listener?.OnAddBuff(fighter, buff);
        if (buff.HaveBuffFunction(Remove_Buff)) RemoveBuffByRemoveType(BattleMath.Round(buff.GetBuffFunctionValue(Remove_Buff)));
        UpdateBuffHideState();
        fighter.StateData.SyncBuffTime();
    }

    public void Update(float deltaTime)
    {
        // What is added meanwhile begins with the next step.
        if (fighter.FighterMgr.SoloFighter is null) for (var i = buffs.Count - 1; i >= 0; i--) buffs[i].FixedUpdate(deltaTime);
        if (buffs.RemoveAll(buff => buff.HasBeenStop) == 0) return;
        Array.Clear(carried);
        buffs.ForEach(Carry);
        UpdateBuffHideState();
    }
    void Carry(BattleBuff buff) { foreach (var function in buff.Data.buffFunctions) carried[(byte)function.functionType] = true; }

    void Each(Action<BattleBuff> act) { for (var i = buffs.Count - 1; i >= 0; i--) act(buffs[i]); }

    // Questions
    public bool HasBuffFunction(Buff_Function_Type function)
    {
        if (!carried[(byte)function]) return false;
        for (var i = buffs.Count - 1; i >= 0; i--) if (buffs[i].HaveBuffFunction(function)) return true;
        return false;
    }
    public bool HasBuffType(int type) => buffs.Exists(buff => !buff.HasBeenStop && buff.BuffType == type);
    public float GetBuffValue(Buff_Function_Type function)
    {
        if (!carried[(byte)function]) return 0;
        float sum = 0;
        for (var i = buffs.Count - 1; i >= 0; i--) sum += buffs[i].GetBuffFunctionValue(function);
        return sum;
    }
    /// <summary>How long the longest of them still lasts.</summary>
    public float GetBuffTime(Buff_Function_Type function)
    {
        if (!carried[(byte)function]) return 0;
        float time = 0;
        foreach (var buff in buffs) if (buff.HaveBuffFunction(function)) time = MathF.Max(time, buff.LeftTime);
        return time;
    }
    /// <summary>Who has taunted him last.</summary>
    public Fighter? GetForceTarget() =>
        buffs.FindLast(buff => buff.Caster is { IsAlive: true } && buff.HaveBuffFunction(Force_Target_Caster))?.Caster;
    public bool IsImmueBuff(int buffId, int buffType) =>
        buffs.Exists(buff => BattleMath.Round(buff.GetBuffFunctionValue(ImmueBuff)) is >= 1 and var value
        && (value == buffId || value < ids && BattleBuffDataMgr.IsMatchType(buffType, value)));

    // Shields: the newest is used up first.
    internal int DamageOnShield(int damage)
    {
        for (var i = buffs.Count - 1; i >= 0 && damage >= 1; i--) damage = buffs[i].DamageOnShield(damage);
        return damage;
    }
    internal int DamageOnTeamShield(int damage)
    {
        for (var i = buffs.Count - 1; i >= 0 && damage >= 1; i--) damage = buffs[i].DamageOnTeamShield(damage);
        return damage;
    }

    // Triggers
    internal void TriggerDeadBuff() => Each(buff => buff.TriggerBuff(CastBuff_After_Dead, autoStop: true));
    internal void TriggerAttackBuffFollowSkill() => Each(buff => buff.RandomAttackTriggerBuffFollowSkill(fighter.CurrentSkill));
    internal void TriggerAttackBuffNotFollowSkill() => Each(buff => buff.RandomAttackTriggerBuffNotFollowSkill(fighter.CurrentSkill));
    internal void TriggerBeHitBuff() => Each(buff => buff.RandomBeHitTriggerBuff(fighter.CurrentSkill));
    internal void OnStartSkill(BaseSkill skill) => Each(buff => buff.OnStartSkill(skill));

    // Removal
    void Stop(Predicate<BattleBuff> which) => Each(buff => { if (which(buff)) buff.Stop(); });
    internal void RemoveBuffByID(int id) => Stop(buff => buff.BuffId == id);
    internal void RemoveBuffByFunctionType(Buff_Function_Type function) => Stop(buff => buff.HaveBuffFunction(function));
    internal void RemoveNegativeBuff() => RemoveBuffByRemoveType(BattleBuffDataMgr.negative_buff_class_id);
    internal void ClearAliveOnlyBuff() => Stop(buff => buff.AvailablePeriod == Buff_Available_Period.Buff_Avilable_Alive);
    public void Clear() => Stop(_ => true);

    /// <param name="removeType">0 for everything that has a type, then a type, one buff at
    /// random of class 201 or 202, a whole class, or the id of a buff.</param>
    internal void RemoveBuffByRemoveType(int removeType)
    {
        switch (removeType)
        {
            case 0: Stop(buff => buff.BuffType != 0); break;
            case >= ids: RemoveBuffByID(removeType); break;
            case >= wholeClasses: Stop(buff => BattleBuffDataMgr.IsMatchType(buff.BuffType, removeType)); break;
            case >= randomClasses:
                var found = buffs.FindAll(buff => BattleBuffDataMgr.IsMatchType(buff.BuffType, removeType));
                if (found.Count > 0) RemoveBuffByID(found[battle.RandomValue(0, found.Count)].BuffId);
                break;
            default: Stop(buff => buff.BuffType == removeType); break;
        }
    }

    internal void OnFightingEnd()
    {
        if (!fighter.IsAlive && HasBuffFunction(Relive_After_Dead))
            fighter.Relive(fighter.GetBuffPercentValue(Relive_After_Dead), force: true);
        Stop(buff => buff.MaxTime < lasting);
    }

    /// <summary>Of the effects in one band only the lowest is seen, and none on somebody who is hidden himself.</summary>
    public void UpdateBuffHideState()
    {
        if (battle.IsLogicOnly) return;
        if (!fighter.IsVisible) { HideAllBuff(); return; }
        for (var band = 1; band <= 3; band++)
        {
            BattleBuff? shown = null;
            foreach (var buff in buffs)
            {
                if (buff.EffectId < 1 || buff.SortValue / 1000 != band) continue;
                if (shown is not null && shown.SortValue <= buff.SortValue) { buff.HideEffect(); continue; }
                shown?.HideEffect();
                shown = buff;
            }
            shown?.UnhideEffect();
        }
        // All others come back with him.
        foreach (var buff in buffs) if (buff.SortValue / 1000 is < 1 or > 3) buff.UnhideEffect();
    }
    public void HideAllBuff() { foreach (var buff in buffs) if (!buff.HasBeenStop && buff.EffectId > 0) buff.HideEffect(); }
}
