namespace Velmora.Tables;

/// <summary>Luggage that washes up on the Far Islands: each shovel makes it likelier that everything is still inside.</summary>
public static class LuggageRules
{
    public const int Certain = 100, Price = 10;

    /// <summary>In percent, for each of its things.</summary>
    public static int Chance(int shovels) => Math.Min(40 + 20 * shovels, Certain);
}
