namespace Velmora.Tables;

/// <summary>Friends: how many somebody may have, and why a captain doesn't become one.</summary>
public static class FriendRules
{
    public const int Most = 50;
    /// <summary>Captains who could become some, shown at once.</summary>
    public const int Shown = 8;
    /// <summary>Captains whom somebody doesn't want to hear.</summary>
    public const int MostShunned = 50;
    /// <summary>Refusals; their texts stand in the table "error".</summary>
    public const int NobodyCalled = 650, Self = 651, Full = 652, TheyAreFull = 653, Already = 654, Shunned = 655;
    /// <summary>What is told about a friend at once.</summary>
    public const int Nothing = 0, Waves = 1, Welcome = 2, NotNow = 3, Favour = 4;
}
