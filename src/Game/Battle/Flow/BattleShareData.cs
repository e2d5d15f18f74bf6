namespace Velmora.Game;

/// <summary>What starting, showing and leaving a battle share.</summary>
[Scripted]
public static partial class BattleShareData
{
    /// <summary>The player's line-up as the server knows it; a checked stage is fought with it.</summary>
    public static JsonValue? LastVerifyServerTeamData { get; set; }
}
