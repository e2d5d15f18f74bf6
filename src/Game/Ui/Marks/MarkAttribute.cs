namespace Velmora.Game;

/// <summary>
/// Decides whether a notification mark is lit. The method gives yes or no, or the number of reasons, and takes what it is about: nothing,
/// an id, two ids, or an object that a <see cref="ByIdAttribute"/> finds.
/// <c>[Mark(ERD_FELLOW_SKILL_UP)] internal static bool SkillUp(HeroPlayerActor hero) => hero.Skills.Any(hero.CanSkillUp);</c>
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class MarkAttribute(int id) : RegisterAttribute
{
    public int Id => id;
}

/// <summary>
/// Finds the object that marks are about, or that a page is opened with, by its id. Without one, its marks are
/// dark and its page stays away. <c>[ById] internal static ShipItem? Ship(long id)</c>
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ByIdAttribute : RegisterAttribute;
