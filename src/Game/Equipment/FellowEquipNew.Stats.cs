namespace Velmora.Game;

// The sums under the names that scripts know.
partial class FellowEquipNew
{
    public float Power => sums[PlayerActor.Attr_Power];
    public float Agility => sums[PlayerActor.Attr_Agility];
    public float Intelligence => sums[PlayerActor.Attr_Intelligence];
    public float Physique => sums[PlayerActor.Attr_Physique];
    public float Perception => sums[PlayerActor.Attr_Perception];
    public float Life => sums[PlayerActor.Attr_Life];
    public float Attack => sums[PlayerActor.Attr_Attack];
    public float Defense => sums[PlayerActor.Attr_Defense];
    public float MagicAttack => sums[PlayerActor.Attr_MagicAttack];
    public float MagicDefense => sums[PlayerActor.Attr_MagicDefense];
    public float Crit => sums[PlayerActor.Attr_Crit];
    public float CritResistance => sums[PlayerActor.Attr_CritResistance];
    public float ArmorPenetration => sums[PlayerActor.Attr_ArmorPenetration];
    public float MagicCrit => sums[PlayerActor.Attr_MagicCrit];
    public float Lifesteal => sums[PlayerActor.Attr_Lifesteal];
    public float Accuracy => sums[PlayerActor.Attr_Accuracy];
    public float Dodge => sums[PlayerActor.Attr_Dodge];
    public float Counter => sums[PlayerActor.Attr_Counter];
    public float Heal => sums[PlayerActor.Attr_Heal];
    public float ManaRegeneration => sums[PlayerActor.Attr_ManaRegeneration];
    public float RageRegeneration => sums[PlayerActor.Attr_RageRegeneration];
    public float SkillLvUp => sums[PlayerActor.Attr_SkillLvUp];
    public float MagicPenetration => sums[PlayerActor.Attr_MagicPenetration];
}
