namespace Velmora.Game;

// What a battle or a sweep leaves the player with. Levels, money and counts are new totals.

partial class LocalPlayerInfoData
{
    /// <summary>The player's new totals after a battle.</summary>
    internal void TakeTotals(int level, int exp, int gold, int stamina, long staminaTime)
    {
        (CurrentExp, Gold, Level, CurrentStamina) = (exp, gold, level, stamina);
        // A second more, so that the next point never comes before the server has it.
        StaminaTimeClock.LastTimeSeconds = staminaTime + 1;
    }
}
