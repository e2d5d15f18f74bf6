namespace Velmora.Game;

// Attributes and combat power. The server works out the same numbers and replays battles with them: single precision, in this order.
partial class PlayerActor
{
    public const int Attr_Power = 1, Attr_Agility = 2, Attr_Intelligence = 3, Attr_Life = 4, Attr_Attack = 5, Attr_MagicAttack = 6,
        Attr_Defense = 7, Attr_MagicDefense = 8,
        Attr_ArmorPenetration = 9, Attr_Crit = 10, Attr_MagicCrit = 11, Attr_CritResistance = 12, Attr_Dodge = 13, Attr_Accuracy = 14,
        Attr_Lifesteal = 15, Attr_Heal = 16,
        Attr_Counter = 17, Attr_ManaRegeneration = 18, Attr_RageRegeneration = 19, Attr_SkillLvUp = 20, Attr_MagicPenetration = 21,
        Attr_Physique = 22, Attr_Perception = 23,
        s_AttrNum = 23;

    /// <summary>
    /// The value of an attribute; shares are fractions. <see cref="Life"/> and <see cref="SkillLvUp"/> are whole numbers of their own.
    /// </summary>
    protected virtual float Attribute(int id) => 0;

    public float Power => Attribute(Attr_Power);
    public float Agility => Attribute(Attr_Agility);
    public float Intelligence => Attribute(Attr_Intelligence);
    public float Physique => Attribute(Attr_Physique);
    public float Perception => Attribute(Attr_Perception);
    public virtual int Life => 0;
    public float Attack => Attribute(Attr_Attack);
    public float Defense => Attribute(Attr_Defense);
    public float MagicAttack => Attribute(Attr_MagicAttack);
    public float MagicDefense => Attribute(Attr_MagicDefense);
    public float Crit => Attribute(Attr_Crit);
    public float CritResistance => Attribute(Attr_CritResistance);
    public float ArmorPenetration => Attribute(Attr_ArmorPenetration);
    public float MagicCrit => Attribute(Attr_MagicCrit);
    public float Lifesteal => Attribute(Attr_Lifesteal);
    public float Accuracy => Attribute(Attr_Accuracy);
    public float Dodge => Attribute(Attr_Dodge);
    public float Counter => Attribute(Attr_Counter);
    public float Heal => Attribute(Attr_Heal);
    public float ManaRegeneration => Attribute(Attr_ManaRegeneration);
    public float RageRegeneration => Attribute(Attr_RageRegeneration);
    public float MagicPenetration => Attribute(Attr_MagicPenetration);
    public virtual int SkillLvUp => 0;

    /// <summary>An attribute in the numbers of the tables: shares in 1/800, accuracy counted from 99 %.</summary>
    public float GetAttr(int id) => id switch
    {
        Attr_Life => Life,
        Attr_SkillLvUp => SkillLvUp,
        Attr_Accuracy => (Accuracy - 0.99f) * 800,
        < 1 or > s_AttrNum => 0,
        _ when EquipAttributeDate.IsPercent(id) => Attribute(id) * 800,
        _ => Attribute(id),
    };
    /// <summary>Without bonds, adjutants, equipment, gem and ship.</summary>
    public virtual float GetOwnAttr(int id) => 0;

    float Growth(float[]? byStar) => byStar is null ? 0 : byStar[Math.Min(Star, byStar.Length) - 1];
    public float GrowPower => Growth(GrowAttributeData?.power);
    public float GrowAgility => Growth(GrowAttributeData?.agility);
    public float GrowIntelligence => Growth(GrowAttributeData?.intelligence);
    public float GrowPhysique => Growth(GrowAttributeData?.physique);
    public float GrowPerception => Growth(GrowAttributeData?.perception);

    /// <summary>A main attribute as level, quality and star make it.</summary>
    protected float Grown(int id)
    {
        // Enemies of which no quality was stated have no bonus.
        var (growth, bonus) = id switch
        {
            Attr_Power => (GrowPower, quality?.Power),
            Attr_Agility => (GrowAgility, quality?.Agility),
            Attr_Intelligence => (GrowIntelligence, quality?.Magic),
            Attr_Physique => (GrowPhysique, quality?.Physique),
            _ => (GrowPerception, quality?.Perception),
        };
        return Role.GetAttr(id) + growth * (Level - 1) + (bonus ?? 0) + SoulInfo.Instance.GetExtraAttr(ID, Star, id);
    }

    /// <summary>A combat attribute as the role and its main attribute make it.</summary>
    protected float Derived(int id) => Role.GetAttr(id) + id switch
    {
        Attr_Life => Power * RoleMainAttrFactor.Power2Life,
        Attr_Attack => Agility * RoleMainAttrFactor.Agility2PhysicAttack,
        Attr_MagicAttack => Intelligence * RoleMainAttrFactor.Intelligence2MagicAttack,
        Attr_Defense => Physique * RoleMainAttrFactor.Physique2PhysicDefence,
        _ => Perception * RoleMainAttrFactor.Perception2MagicDefence,
    };

    /// <summary>The power may have changed since it was last worked out.</summary>
    public bool DataDirty { get; set; }
    /// <summary>
    /// As last worked out. Heroes outside the line-ups keep an old value; to compare, take <see cref="CompareCombatPower"/>.
    /// </summary>
    public virtual int CombatPower => 0;
    public virtual int CompareCombatPower => 0;

    /// <summary>The weighted attributes, the skills, the badge, the gem and the crystals.</summary>
    protected int SumOfPower()
    {
        var sum = 0f;
        try
        {
            foreach (var (id, weight) in GameMgr.Player.Equip.FightFormula) sum += GetAttr(id) * weight / 10000;
            sum += CalculateRoleMaskCombatPower();
            sum += CalculateBadgeCombatPower();
            sum += CalculateGemLevelCombatPower();
            sum += CalculateEquipEnchantCombatPower();
        }
        catch (NullReferenceException problem) { Log.e("PlayActor::CombatPower{0}", problem); }
        return (int)sum;
    }

    static Keyed<int>? Weights(int row) => DataTableMgr.Instance.GetFightPowerFormulaTable(row)?.data;

    /// <summary>What the skills add.</summary>
    public int CalculateRoleMaskCombatPower()
    {
        if (Weights(2) is not { } weights) return 0;
        var total = 0;
        for (var seq = 0; seq < AUTO_SKILL_COUNT; seq++)
        {
            if (seq == 3 && !EnumInfo.PlayerActorRoleMarkInfo.GreaterThanA(RoleMarkStr)) continue;
            if (GetSkill(seq) is { } skill && IsSkillUnLocked(seq)) total += weights[101 + seq] * skill.Level;
        }
        return total;
    }

    public int CalculateBadgeCombatPower() => PowerOf(BadgeItem);
    /// <summary>What whoever wears it gains.</summary>
    internal static int PowerOf(BadgeItem? worn)
    {
        if (worn is not { } badge || DataTableMgr.Instance.GetBadgeAttrTable(badge.Star) is not { } row) return 0;
        var (power, byStar, byLevel) = ((float)row.BaseValue, row.StarCoefficient / 10000f, row.QualityCoefficient / 10000f);
        for (var star = 1; star < badge.Star; star++) power *= byStar;
        for (var level = 0; level < badge.Level; level++) power *= byLevel;
        return (int)power;
    }

    public int CalculateGemLevelCombatPower() => Gem is not { } gem ? 0
        : DataTableMgr.Instance.Rows<TreasureBaseAttrTable>().Where(row => row.id <= gem.Level).Sum(row => row.BaseValue);

    public int CalculateEquipEnchantCombatPower()
    {
        if (EquipmentNew is not { } equipment || Weights(3) is not { } camps) return 0;
        var weights = GameMgr.Player.Equip.FightFormula;
        var sum = 0f;
        foreach (var bonus in equipment.CurEquipItem.SelectMany(piece => piece?.EnchantData.CampPlusList ?? []))
        {
            var camp = camps.TryGetValue(bonus.CampType, out var own) ? own : camps[0];
            var part = bonus.PlusType == 1 ? Part(Attr_Attack) + Part(Attr_MagicAttack) : Part(Attr_Defense) + Part(Attr_MagicDefense);
            sum += part * (bonus.PlusValue / 10000f) * (camp / 10000f);
        }
        return (int)sum;

        float Part(int id) => Attribute(id) * weights[id] / 10000;
    }

    // Formulas for the scripts.
    float Worn(int id) => EquipmentNew?.GetAttr(id) ?? 0;
    public float GetCrit() => Role.GetAttr(Attr_Crit) + Worn(Attr_Crit);
}
