namespace Velmora.Tables;

/// <summary>What a captain gets for glints, and what comes by itself.</summary>
public static class PurchaseRules
{
    public const int Wind = 120, Oil = 20, SkillPoints = 10;
    /// <summary>Of all of them, in glints.</summary>
    public const int SkillPointsPrice = 20;
    /// <summary>Rounds of ale that the tavern gives away each day, and bottles.</summary>
    public const int FreeAle = 5, FreeBottles = 1;
    /// <summary>In seconds.</summary>
    public const int WindTime = 360, SkillPointTime = 600;

    /// <param name="bought">How often he has bought some today.</param>
    public static int Gulls(int captainLevel, int bought) => 20_000 + 50 * captainLevel + 1000 * bought;
}
