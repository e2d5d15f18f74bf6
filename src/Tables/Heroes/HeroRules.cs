namespace Velmora.Tables;

/// <summary>What holds for all heroes while they grow.</summary>
public static class HeroRules
{
    /// <summary>Whoever can come aboard; 9000 is the captain himself.</summary>
    public static bool IsHero(int figure) => figure is > 9000 and <= 9500;

    /// <summary>The qualities with which a hero's second and third skill awake; the others never sleep.</summary>
    public const int SecondSkill = 4, ThirdSkill = 7;

    /// <param name="skill">From 0 on.</param>
    public static bool IsAwake(int skill, int quality) =>
        skill switch { 1 => quality >= SecondSkill, 2 => quality >= ThirdSkill, _ => true };

    /// <summary>The souls that lead to all stars of a hero up to this one; at least one.</summary>
    public static int Souls(DataTableMgr tables, int hero, int star) => Math.Max((tables.GetRoleStarUpAttrTable(hero)?.data ?? [])
        .Where(step => step.Key >= 1 && step.Key <= star)
        .Sum(step => step.Value.ConsumeList.FirstOrDefault(cost => cost.Type == (int)EItemType.SOUL)?.Count ?? 0), 1);
}
