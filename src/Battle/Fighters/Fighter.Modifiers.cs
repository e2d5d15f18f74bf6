using static Velmora.Tables.Buff_Function_Type;

namespace Velmora.Game;

// How buffs change damage, dealt and taken: each step multiplies by a percentage and adds a value.
partial class Fighter
{
    /// <summary>The functions for one direction. Those for the camps, the captain and the marks follow each other.</summary>
    readonly record struct Modifiers(
        Buff_Function_Type MagicPercent, Buff_Function_Type MagicValue, Buff_Function_Type PhyxPercent, Buff_Function_Type PhyxValue,
        Buff_Function_Type CampPercent, Buff_Function_Type CampValue, Buff_Function_Type CaptainPercent, Buff_Function_Type CaptainValue,
        Buff_Function_Type MalePercent, Buff_Function_Type MaleValue, Buff_Function_Type MarkPercent, Buff_Function_Type MarkValue);

    static readonly Modifiers dealt = new(
        Magic_Damage_Change_Percent, Magic_Damage_Change_Value, Phyx_Damage_Change_Percent, Phyx_Damage_Change_Value,
        Damage_Change_Percent_Pirate, Damage_Change_Value_Pirate, Damage_Change_Percent_Captain, Damage_Change_Value_Captain,
        Damage_Change_Percent_Male, Damage_Change_Value_Male, Damage_Change_Percent_A, Damage_Change_Value_A);
    // The values for magic and for the rest are exchanged. Boons are balanced for that.
    static readonly Modifiers taken = new(
        Be_Hurt_Magic_Change_Percent, Be_Hurt_Phyx_Change_Value, Be_Hurt_Phyx_Change_Percent, Be_Hurt_Magic_Change_Value,
        Be_Hurt_Change_Percent_Pirate, Be_Hurt_Change_Value_Pirate, Be_Hurt_Change_Percent_Captain, Be_Hurt_Change_Value_Captain,
        Be_Hurt_Change_Percent_Male, Be_Hurt_Change_Value_Male, Be_Hurt_Change_Percent_A, Be_Hurt_Change_Value_A);

    float Modify(float damage, Buff_Function_Type percent, Buff_Function_Type value, int place = 0) =>
        V(value + place) + damage * (1 + P(percent + place));

    float Modify(in Modifiers by, float damage, Damage_Type type, Fighter? other)
    {
        damage = type == Damage_Type.Attack_Type_Magic ? Modify(damage, by.MagicPercent, by.MagicValue)
            : Modify(damage, by.PhyxPercent, by.PhyxValue);
        if (other is null) return damage;
        damage = Modify(damage, by.CampPercent, by.CampValue,
            other.Actor.FellowCampID is >= 1 and <= 3 and var camp ? camp - 1 : camps - 1);
        damage = Modify(damage, by.CaptainPercent, by.CaptainValue, other.IsCaptain ? 0 : 1);
        damage = Modify(damage, by.MalePercent, by.MaleValue, other.IsMale ? 0 : 1);
        return other.Actor.RoleMark is >= 1 and <= 4 and var mark ? Modify(damage, by.MarkPercent, by.MarkValue, mark - 1) : damage;
    }

    public float BuffAttackDamage(float damage, Damage_Type damageType, Fighter? target) => Modify(dealt, damage, damageType, target);
    public float BuffHurtDamage(float damage, Damage_Type damageType, Fighter? caster) => Modify(taken, damage, damageType, caster);
    public float BuffBulletHurt(float damage) => damage * (1 + P(Bullet_BeHurt_Change_Percent)) + V(Bullet_BeHurt_Change_Value);
    public float BuffHealDamage(float damage) => damage * (1 + P(Heal_Change_Percent));

    public float BuffComboDamage(float damage, float comboAddPercent, Fighter? target)
    {
        var add = comboAddPercent * (1 + P(Comobo_Damage_Change_Percent));
        return target is null ? damage * (1 + add) + V(Comobo_Damage_Change_Value)
            : damage * (1 + add * (1 + target.P(Be_Hurt_Combo_Change_Percent))) + V(Comobo_Damage_Change_Value)
                + target.V(Be_Hurt_Combo_Change_Value);
    }

    /// <summary>Whoever takes 100 % less, takes nothing.</summary>
    public bool IsImmunity(Damage_Type damageType) => damageType switch
    {
        Damage_Type.Attack_Type_Magic => P(Be_Hurt_Magic_Change_Percent) <= -1,
        Damage_Type.Attack_Type_Physic => P(Be_Hurt_Phyx_Change_Percent) <= -1,
        _ => false,
    };
}
