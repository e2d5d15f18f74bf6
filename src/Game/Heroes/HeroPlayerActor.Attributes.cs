namespace Velmora.Game;

// The server decides battles with the same numbers, so precision and order of every step count.
partial class HeroPlayerActor
{
    protected override float Attribute(int id) => id switch
    {
        Attr_Power or Attr_Agility or Attr_Intelligence or Attr_Physique or Attr_Perception => Full(id, Grown(id)),
        // Bonds, gear and ships help whoever stands in the line-up.
        Attr_Attack or Attr_Defense or Attr_MagicAttack or Attr_MagicDefense =>
            FellowState == FELLOW_STATE_IN_TEAM ? Full(id, Derived(id), PotentialData.GetAttr(id))
                : Derived(id) + PotentialData.GetAttr(id),
        Attr_Crit => Full(id, Role.GetAttr(id)),
        Attr_Accuracy => Full(id, 0.99f),
        Attr_Dodge or Attr_Counter or Attr_Heal or Attr_MagicPenetration => Full(id, 0),
        Attr_RageRegeneration => Scaled(id, EquipmentNew.GetAttr(id) + AdjutantData.GetAttributeAddValue(id)),
        _ => Scaled(id, EquipmentNew.GetAttr(id)),
    };

    /// <summary>With bonds, adjutants, equipment, gem and ship.</summary>
    float Full(int id, float own, int potential = 0) =>
        Scaled(id, (own + FellowRelation.GetRelationAttributeValue(id)) * (FellowRelation.GetRelationAttributeScale(id) + 1)
            + AdjutantData.GetAttributeAddValue(id) + (EquipmentNew.GetAttr(id) + potential));

    float Scaled(int id, float value)
    {
        if (gem is not null) value += gem.GetAttr(id);
        return (value + ShipAdd!.GetAttValue(id)) * Scale(id);
    }

    float Scale(int id) =>
        EquipmentNew.GetGroupAttScale(id) + 1 + ShipAdd!.GetAttScale(id) + EquipmentNew.GetExclusiveAttScale(id)
            + AdjutantData.GetAttributeAddProportion(id);

    /// <summary>The one attribute in double precision, and whole whatever the hero does. Halves go to the even number.</summary>
    public override int Life
    {
        get
        {
            const int id = Attr_Life;
            if (!Role.valid) return 0;
            double life = Derived(id);
            life += FellowRelation.GetRelationAttributeValue(id);
            life *= FellowRelation.GetRelationAttributeScale(id) + 1;
            life += AdjutantData.GetAttributeAddValue(id);
            life += EquipmentNew.GetAttr(id) + PotentialData.Life;
            if (gem is not null) life += gem.GetAttr(id);
            life += ShipAdd!.GetAttValue(id);
            life *= Scale(id);
            return (int)Math.Round(life, MidpointRounding.ToEven);
        }
    }

    public override int SkillLvUp
    {
        get
        {
            const int id = Attr_SkillLvUp;
            var levels = (int)EquipmentNew.GetAttr(id) + (int)(gem?.GetAttr(id) ?? 0) + (int)ShipAdd!.GetAttValue(id);
            return (int)(levels * Scale(id));
        }
    }

    public override float GetOwnAttr(int id) => id switch
    {
        Attr_Power or Attr_Agility or Attr_Intelligence or Attr_Physique or Attr_Perception => Grown(id),
        Attr_Life or Attr_Attack or Attr_MagicAttack or Attr_Defense or Attr_MagicDefense => Derived(id) + PotentialData.GetAttr(id),
        Attr_Accuracy => 99,
        _ when EquipAttributeDate.IsPercent(id) => (float)Role.GetAttr(id) * 100,
        _ => Role.GetAttr(id),
    };

    int power;
    public override int CombatPower => DataDirty && GameMgr.Player.IsFightMember(ID) ? CompareCombatPower : power;
    public override int CompareCombatPower
    {
        get
        {
            if (DataDirty) (power, DataDirty) = (CalcCombatPower(), false);
            return power;
        }
    }
    public int CalcCombatPower()
    {
        EquipmentNew.RefreshAttr(true);
        // Somebody else's hero keeps the badge that he came with.
        if (IsLocalPlayerFellow) BadgeItem = BadgeManager.Instance.GetEquipBadgeItemByFellowID(ID);
        return SumOfPower();
    }

    // What a growth step has changed, for the pages.
    readonly float[] saved = new float[s_AttrNum + 1], changes = new float[s_AttrNum + 1];
    readonly Dictionary<int, float> changed = [];

    public override void SaveCurrentAttr()
    {
        for (var id = 1; id <= s_AttrNum; id++) (saved[id], changes[id]) = (GetAttr(id), 0);
    }
    public override void CalcDeltaAttr()
    {
        DataDirty = true;
        // The line-up may gain by him though he doesn't sail.
        LocalPlayerInfoData.PowerChanged();
        for (var id = 1; id <= s_AttrNum; id++)
        {
            var now = GetAttr(id);
            (changes[id], saved[id]) = (now - saved[id], now);
        }
    }
    /// <summary>By attribute; less than 1 is not worth showing. Always the same object.</summary>
    public override Dictionary<int, float> CurDeltaAttrs
    {
        get
        {
            changed.Clear();
            for (var id = 1; id <= s_AttrNum; id++)
                if (MathF.Abs(changes[id]) >= 1) changed[id] = changes[id];
            return changed;
        }
    }
}
