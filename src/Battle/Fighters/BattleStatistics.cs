namespace Velmora.Game;

/// <summary>What one kind of skill has brought.</summary>
public struct SkillStatistics
{
    public int skillType, cnt, breakCnt, damage, comboDamage, heal, absorb, critCnt, beBlockCnt, beDodgeCnt;
}

/// <summary>What a fighter has done and taken. The battle itself never asks.</summary>
public sealed class FighterStatistics
{
    public readonly Fighter fighter;
    public int damage, comboDamage, heal, absorb, maxComboCount, critCnt, blockCnt, dodgeCnt, beCritCnt;
    /// <summary>By the skill's slot.</summary>
    public readonly SkillStatistics[] skillStatistics =
        [.. Enumerable.Range(0, (int)SkillType.TypeCount).Select(slot => new SkillStatistics { skillType = slot })];

    public FighterStatistics(Fighter fighter) => this.fighter = fighter;

    internal void StatHitInfo(SkillHitFighterInfo hit)
    {
        if (hit.Caster != fighter) return;
        ref var skill = ref skillStatistics[hit.Skill.SkillTypeID];
        if (hit.IsImmunity) { skill.beBlockCnt++; return; }
        if (hit.IsDodge) { skill.beDodgeCnt++; return; }
        if (hit.IsCrit)
        {
            critCnt++;
            skill.critCnt++;
        }
        // The hit carries the share of one blow.
        var amount = BattleMath.Round(hit.Damage) * Math.Max(hit.AttackInfo.multiHitCount, 1);
        if (hit.Damage > 0)
        {
            damage += amount;
            skill.damage += amount;
            Count(hit.ComboDamge, ref comboDamage, ref skill.comboDamage);
            Count(hit.Absorb, ref absorb, ref skill.absorb);
            if (hit.IsCombo) maxComboCount = Math.Max(maxComboCount, fighter.Battle.ComboMgr.CountOf(fighter));
        }
        else
        {
            heal -= amount;
            skill.heal -= amount;
        }

        static void Count(float value, ref int total, ref int bySkill)
        {
            if (value <= 0) return;
            total += BattleMath.Round(value);
            bySkill += BattleMath.Round(value);
        }
    }

    internal void StateBeHitInfo(SkillHitFighterInfo hit)
    {
        if (hit.Target != fighter) return;
        if (hit.IsImmunity) blockCnt++;
        else if (hit.IsDodge) dodgeCnt++;
        else if (hit.IsCrit) beCritCnt++;
    }

    internal void StatBuffDamage(Fighter caster, int buffDamage)
    {
        if (caster != fighter) return;
        if (buffDamage > 0) damage += buffDamage; else heal -= buffDamage;
    }

    internal void OnEnterSkill(Fighter fighter, int skillType) => skillStatistics[skillType].cnt++;
    internal void OnBreakSkill(Fighter fighter, int skillType) => skillStatistics[skillType].breakCnt++;
}

/// <summary>What each fighter has done in a battle.</summary>
public sealed class BattleStatistics(LogicBattle battle) : IDisposable
{
    readonly OrderedDictionary<Fighter, FighterStatistics> fighters = [];

    /// <summary>Those of the last decided battle, for the page that shows them.</summary>
    public static BattleStatistics? LastSaveStatistics { get; private set; }
    public static void SaveLastStatistics(BattleStatistics stat)
    {
        ClearLastSaveStatistics();
        LastSaveStatistics = stat;
    }
    public static void ClearLastSaveStatistics()
    {
        LastSaveStatistics?.Dispose();
        LastSaveStatistics = null;
    }

    public int DungeonType { get; } = battle.DungeonType;

    public FighterStatistics GetFighterStatistics(Fighter fighter)
    {
        if (!fighters.TryGetValue(fighter, out var known)) fighters.Add(fighter, known = new(fighter));
        return known;
    }
    /// <summary>In the order in which they joined; none before anybody has.</summary>
    public ICollection<FighterStatistics>? GetAllFighterStatistics() => fighters.Count == 0 ? null : fighters.Values;
    public void Dispose() => fighters.Clear();
}
